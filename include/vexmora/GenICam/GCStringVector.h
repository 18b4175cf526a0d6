#pragma once

#include <vexmora/GenICam/GCString.h>
#include <vexmora/GenICam/Vector.h>

namespace Vexmora {
namespace GenICam {

extern template class Vector<gcstring>;

/// A list of texts: symbols of an enumeration, names of properties and the like.
/// A text that contains a NUL is cut there when it is copied into a new element.
class VEXMORA_API gcstring_vector : public Vector<gcstring>
{
public:
    using Vector<gcstring>::Vector;
};

} // namespace GenICam
} // namespace Vexmora
