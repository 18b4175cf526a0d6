#pragma once

namespace Vexmora {

/// Writes fields to an archive or reads them from one, in the given order.
template <class Archive, class... Fields>
void SerializeFields(Archive& archive, Fields&... fields)
{
    (archive & ... & fields);
}

} // namespace Vexmora
