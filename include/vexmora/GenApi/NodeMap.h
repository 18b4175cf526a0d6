#pragma once

#include <vexmora/GenApi/IDeviceInfo.h>
#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/GenICam/GCStringVector.h>

#include <memory>

namespace GenApi_3_0 {
struct INodeMap;
}

namespace Vexmora::GenApi {

/// A node map made from a device description (GenApi XML).
///
/// It can let go of its description and load another. Its nodes are the same objects then: those whose names are missing are
/// unbound. While nothing is loaded, the operations throw Exception. Any thread may use it at any time.
class VEXMORA_API NodeMap : virtual public INodeMap, virtual public IDeviceInfo
{
public:
    explicit NodeMap(GenICam::gcstring deviceName = "Device");
    virtual ~NodeMap();
    NodeMap(const NodeMap&) = delete;
    NodeMap& operator=(const NodeMap&) = delete;

    // Each throws Exception, and changes nothing, when the description can't be read or another one is loaded.
    void LoadXMLFromFile(GenICam::gcstring fileName);
    void LoadXMLFromZIPFile(GenICam::gcstring fileName);
    void LoadXMLFromString(const GenICam::gcstring& xml);
    void LoadXMLFromZIPData(const void* data, uint64_t size);
    // The nodes of a second description join the first.
    void LoadXMLFromFileInject(GenICam::gcstring fileName, GenICam::gcstring injectFileName);
    void LoadXMLFromStringInject(const GenICam::gcstring& xml, const GenICam::gcstring& injectXml);

    /// Lets go of the description. Automatic polling goes on with the next one.
    void Destroy();

    void GetNodes(node_vector& nodes) const override;
    INode* GetNode(const GenICam::gcstring& name) const override;
    void InvalidateNodes() const override;
    bool Connect(IPort* port) const override;
    bool Connect(IPort* port, const GenICam::gcstring& portName) const override;
    GenICam::gcstring GetDeviceName() override;
    void Poll(int64_t elapsedTime) override;
    void EnableAutoPoll(int64_t period) override;
    void DisableAutoPoll() override;
    CLock& GetLock() const override;
    uint64_t GetNumNodes() const override;

    GenICam::gcstring GetModelName() override;
    GenICam::gcstring GetVendorName() override;
    GenICam::gcstring GetToolTip() override;
    GenICam::gcstring GetStandardNameSpace() override;
    void GetGenApiVersion(GenICam::Version_t& version, uint16_t& build) override;
    void GetSchemaVersion(GenICam::Version_t& version) override;
    void GetDeviceVersion(GenICam::Version_t& version) override;
    GenICam::gcstring GetProductGuid() override;
    GenICam::gcstring GetVersionGuid() override;

    /// Adds the versions of the description language that can be loaded.
    virtual void GetSupportedSchemaVersions(GenICam::gcstring_vector& versions);

    /// The GenApi layer's own node map, for the adapters of this library; null while nothing is loaded.
    void* GetNodeMapHandle() const;

    /// Always true: the GenApi layer keeps no loaded descriptions on disk.
    static bool ClearXMLCache();

private:
    friend std::shared_ptr<GenApi_3_0::INodeMap> LayerOf(const INodeMap* nodeMap);

    struct Impl;
    const std::unique_ptr<Impl> m_impl;
};

} // namespace Vexmora::GenApi
