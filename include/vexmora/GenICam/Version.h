#pragma once

#include <cstdint>

namespace Vexmora {
namespace GenICam {

struct Version_t
{
    uint16_t Major;
    uint16_t Minor;
    uint16_t SubMinor;
};

} // namespace GenICam
} // namespace Vexmora
