#pragma once

#include <vexmora/GenICam/Lock.h>

namespace Vexmora {
namespace GenApi {

/// The lock of a node map (INodeMap::GetLock), or one of its own.
class VEXMORA_API CLock : public GenICam::CLock
{
public:
    CLock();
    explicit CLock(void* lock); ///< a lock of the GenApi layer, which must live longer
};

class VEXMORA_API CLockEx : public GenICam::CLockEx
{};

} // namespace GenApi
} // namespace Vexmora
