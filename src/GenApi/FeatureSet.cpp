#include <GenApi/FeatureSet.h>

#include <GenApi/Binding.h>

namespace Vexmora {

FeatureSet::~FeatureSet()
{
    for (Feature& feature : m_features) { // first to last: clients see the order when their callbacks are destroyed
        if (feature.object)
            EndCallbacks(*feature.object);
        feature.object.reset();
    }
}

void FeatureSet::Keep(size_t position, const char* name, GenApi::Node* object, GenApi::IEnumReference* enumeration,
                      Entries entries)
{
    m_features[position] = {name, std::shared_ptr<GenApi::Node>(object), enumeration, entries};
}

void FeatureSet::Bind(const GenApi::INodeMap* nodeMap)
{
    for (const Feature& feature : m_features) {
        feature.object->SetReference(nodeMap ? nodeMap->GetNode(feature.name) : nullptr);
        if (!feature.enumeration)
            continue;
        const int count = int(feature.entries.size());
        feature.enumeration->SetNumEnums(count);
        for (int i = 0; i < count; ++i)
            feature.enumeration->SetEnumReference(i, feature.entries[i]);
    }
}

} // namespace Vexmora
