#include <GenApi/LockNodes.h>

#include <GenApi/Access.h>
#include <GenApi/Binding.h>
#include <vexmora/GenApi/Pointer.h>

#include <algorithm>
#include <set>
#include <sstream>
#include <string_view>

namespace Vexmora::GenApi {

namespace {

using Names = std::set<std::string>;

/// Features that lock half the camera for a moment. Users don't unlock anything with them.
bool IsExcluded(const CNodePtr& node)
{
    constexpr std::string_view excluded[] = {"SequencerConfigurationMode", "SequencerMode", "SequencerSetLoad", "UserSetLoad",
                                             "UserSetSave"};
    return std::ranges::count(excluded, std::string_view(node->GetName().c_str())) != 0;
}

std::string NameOf(const INode& node) { return node.GetName().c_str(); }

std::string PropertyOf(INode& node, const char* name)
{
    GenICam::gcstring value, attribute;
    node.GetProperty(name, value, attribute);
    return value.c_str();
}

/// Names the node itself when it is a feature, otherwise the features that read it, except those that it locks.
Names NearestFeatures(const LoadedMap& map, const std::string& name)
{
    Names features;
    INode* node = map.Find(name);
    if (!IsReadable(node))
        return features;
    if (node->IsFeature() && !IsExcluded(node))
        return {NameOf(*node)};
    node_vector parents;
    node->GetParents(parents);
    for (INode* parent : parents) {
        if (parent && parent->IsFeature() && !IsExcluded(parent) && PropertyOf(*parent, "pIsLocked") != name)
            features.insert(NameOf(*parent));
    }
    return features;
}

/// Walks from the lock to the features behind it. The descriptions of devices link nodes thousands deep and in circles.
class Walk
{
public:
    Walk(const LoadedMap& map, std::string start)
        : m_map(map)
        , m_pending{std::move(start)}
    {}

    Names Run()
    {
        while (!m_pending.empty()) {
            const std::string name = std::move(m_pending.back());
            m_pending.pop_back();
            if (m_visited.insert(name).second)
                Expand(name);
        }
        return std::move(m_features);
    }

private:
    void Expand(const std::string& name)
    {
        INode* node = m_map.Find(name);
        if (!IsReadable(node))
            return;
        const std::string invalidators = PropertyOf(*node, "pInvalidator");
        if (!invalidators.empty())
            return FollowInvalidators(invalidators);
        node_vector children;
        node->GetChildren(children, InvalidatingChildren);
        bool leadsOn = false;
        for (INode* child : children) {
            if (!child || child->GetPrincipalInterfaceType() == TypePort) // a register ends there
                continue;
            leadsOn = true;
            Follow(child);
        }
        if (!leadsOn)
            m_features.merge(NearestFeatures(m_map, name));
    }

    void FollowInvalidators(const std::string& names)
    {
        std::istringstream words(names);
        for (std::string name; words >> name;) {
            Names nearest = NearestFeatures(m_map, name);
            if (nearest.empty() && !m_visited.count(name))
                Follow(m_map.Find(name));
            m_features.merge(nearest);
        }
    }

    void Follow(const CNodePtr& node)
    {
        if (!IsExcluded(node))
            m_pending.push_back(NameOf(*node));
    }

    const LoadedMap& m_map;
    std::vector<std::string> m_pending;
    Names m_visited{"Device"}; // the port, which everything would lead to
    Names m_features;
};

} // namespace

std::vector<INode*> FindLockNodes(const LoadedMap& map, const std::string& lock)
{
    std::vector<INode*> nodes;
    const INode* start = lock.empty() ? nullptr : map.Find(lock);
    if (!IsReadable(start))
        return nodes;
    for (const std::string& name : Walk(map, NameOf(*start)).Run())
        nodes.push_back(map.Find(name));
    return nodes;
}

} // namespace Vexmora::GenApi
