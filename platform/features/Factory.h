#pragma once

#include <platform/features/NodeMap.h>

namespace GenApi_3_0 {

/// Makes node maps from one description, which may take in others first. Descriptions are read when they are given.
class CNodeMapFactory
{
public:
    CNodeMapFactory(ContentType content, const gcstring& file)
        : m_description(ReadDescriptionFile(file.str(), content))
    {}
    CNodeMapFactory(ContentType content, const void* data, std::size_t size)
        : m_description(ReadDescription({static_cast<const std::byte*>(data), size}, content))
    {}

    /// Takes the nodes of the other factory's description, which is empty afterwards.
    void AddInjectionData(CNodeMapFactory& injected) { Inject(m_description, std::exchange(injected.m_description, {})); }
    /// Hands the description over to the map: a factory makes one.
    std::shared_ptr<NodeMap> CreateNodeMap(const gcstring& deviceName, std::shared_ptr<CLock> lock = std::make_shared<CLock>())
    {
        return std::make_shared<NodeMap>(std::exchange(m_description, {}), deviceName, std::move(lock));
    }

    static void GetSupportedSchemaVersions(gcstring_vector& versions) { versions = {"1.0", "1.1"}; }
    /// Descriptions load faster than a cache of them could be searched, so there is none to clear.
    static bool ClearCache() { return true; }

private:
    Description m_description;
};

} // namespace GenApi_3_0
