#pragma once

#include <vexmora/GenICam/GCString.h>
#include <vexmora/GenICam/Vector.h>

namespace Vexmora {
namespace GenICam {

extern template class Vector<gcstring>;

/// A list of texts: symbols of an enumeration, names of properties and the like.
/// A text that contains a NUL is cut there when it is copied into a new element. `push_back`, `resize`, `reserve` and `insert`
/// at an iterator raise VEXMORA_ERR_GENICAM_OUT_OF_RANGE or VEXMORA_ERR_GENICAM_BAD_ALLOCATION when the list can't grow.
class VEXMORA_API gcstring_vector : public Vector<gcstring>
{
public:
    using Vector<gcstring>::Vector;
};

} // namespace GenICam
} // namespace Vexmora
