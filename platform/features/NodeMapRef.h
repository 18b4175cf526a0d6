#pragma once

#include <platform/features/Factory.h>

#include <mutex>

namespace GenApi_3_0 {

/// Holds a node map, or none. `reference->GetNode("Width")` reaches it and raises AccessException while there is none.
/// The lock belongs to the reference: it stays valid, and the same, across releases and loads.
class CNodeMapRef
{
public:
    explicit CNodeMapRef(const gcstring& deviceName = "Device")
        : m_deviceName(deviceName)
    {}
    ~CNodeMapRef() { Release(); }
    CNodeMapRef(const CNodeMapRef&) = delete;
    CNodeMapRef& operator=(const CNodeMapRef&) = delete;

    // Whatever is wrong with a description raises RuntimeException and changes nothing, and so does a load while a map is held.

    void LoadXMLFromFile(const gcstring& file);
    void LoadXMLFromFileInject(const gcstring& file, const gcstring& injected);
    void LoadXMLFromString(const gcstring& text);
    void LoadXMLFromStringInject(const gcstring& text, const gcstring& injected);
    void LoadXMLFromZIPData(const void* data, std::size_t size);
    void LoadXMLFromZIPFile(const gcstring& file);

    /// Cuts the map's connections, ends its callbacks and gives it up. Nodes that others still share raise AccessException.
    void Release();

    /// The map, null while there is none. Hold it beside every plain pointer to a node that may outlive a release.
    std::shared_ptr<NodeMap> Share() const;
    std::shared_ptr<NodeMap> operator->() const;
    CLock& GetLock() const { return *m_lock; }

    static void GetSupportedSchemaVersions(gcstring_vector& versions) { CNodeMapFactory::GetSupportedSchemaVersions(versions); }

private:
    template <class MakeFactory>
    void Load(const gcstring& deviceName, MakeFactory&& makeFactory);
    gcstring DeviceName() const;

    const std::shared_ptr<CLock> m_lock = std::make_shared<CLock>(); // of the node maps
    mutable std::mutex m_mutex;                                      // guards the members below
    gcstring m_deviceName;
    std::shared_ptr<NodeMap> m_map;
};

} // namespace GenApi_3_0
