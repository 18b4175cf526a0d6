#pragma once

#include <vexmora/GenApi/IEnumerationT.h>
#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/GenApi/Node.h>

#include <memory>
#include <mutex>
#include <span>
#include <vector>

namespace Vexmora {

/// The objects behind the feature members of a class: makes them, ties them to the features of a node map by name and destroys
/// them, each time in the order of their positions.
class FeatureSet
{
public:
    /// The names of a device's entries for the enumerators 0, 1, …
    using Entries = std::span<const char* const>;

    explicit FeatureSet(size_t count)
        : m_features(count)
    {}
    ~FeatureSet();

    template <class Wrapper>
    Wrapper* Add(size_t position, const char* name)
    {
        auto* const member = new Wrapper;
        Keep(position, name, member);
        return member;
    }

    /// Instantiated with the enumerations' node classes, see FeatureSetBodies.h.
    template <class EnumT>
    GenApi::IEnumerationT<EnumT>* Add(size_t position, const char* name, Entries entries);

    /// Without a node map, and where it lacks a feature, members end up unbound. A failure leaves the features from there on as
    /// they were.
    void Bind(const GenApi::INodeMap* nodeMap);

    std::mutex initMutex; ///< held while a camera is initialised: its node map must not change while features are bound to it

private:
    struct Feature
    {
        const char* name = nullptr;
        std::shared_ptr<GenApi::Node> object;          // shared with the CPointers of clients
        GenApi::IEnumReference* enumeration = nullptr; // null for features of other kinds
        Entries entries;
    };

    void Keep(size_t position, const char* name, GenApi::Node* object, GenApi::IEnumReference* enumeration = nullptr,
              Entries entries = {});

    std::vector<Feature> m_features;
};

} // namespace Vexmora
