#include <GenApi/Features.h>

#include <GenApi/Binding.h>
#include <platform/features/NodeMap.h>

namespace Vexmora::GenApi {

void WriteReadOnly(const INodeMap* nodeMap, const char* name, int64_t value)
{
    const CIntegerPtr feature = Find<IInteger>(nodeMap, name);
    if (!feature)
        return;
    dynamic_cast<Gc::NodeMap&>(*LayerOf(nodeMap)).Change([&] {
        feature->ImposeAccessMode(RW);
        feature->SetValue(value);
        feature->ImposeAccessMode(RO);
    });
}

} // namespace Vexmora::GenApi
