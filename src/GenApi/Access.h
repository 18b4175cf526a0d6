#pragma once

#include <vexmora/GenApi/IBase.h>

/// The questions that the library asks before it uses a feature. A missing feature, given as null or as an unbound node, can do
/// nothing.
namespace Vexmora::GenApi {

inline bool IsReadable(_EAccessMode mode) { return mode == RO || mode == RW; }
inline bool IsWritable(_EAccessMode mode) { return mode == WO || mode == RW; }

inline bool IsReadable(const IBase* node) { return node && IsReadable(node->GetAccessMode()); }
inline bool IsWritable(const IBase* node) { return node && IsWritable(node->GetAccessMode()); }

} // namespace Vexmora::GenApi
