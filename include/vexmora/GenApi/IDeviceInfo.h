#pragma once

#include <vexmora/Export.h>
#include <vexmora/GenICam/GCString.h>
#include <vexmora/GenICam/Version.h>

#include <cstdint>

namespace Vexmora::GenApi {

/// What a device description says about itself. A node map offers it beside INodeMap.
class VEXMORA_API IDeviceInfo
{
public:
    virtual GenICam::gcstring GetModelName() = 0;
    virtual GenICam::gcstring GetVendorName() = 0;
    virtual GenICam::gcstring GetToolTip() = 0;
    virtual GenICam::gcstring GetStandardNameSpace() = 0;

    virtual void GetGenApiVersion(GenICam::Version_t& version, uint16_t& build) = 0;
    virtual void GetSchemaVersion(GenICam::Version_t& version) = 0;
    virtual void GetDeviceVersion(GenICam::Version_t& version) = 0;

    /// The same for all versions of the description.
    virtual GenICam::gcstring GetProductGuid() = 0;
    /// Another one for each version of the description.
    virtual GenICam::gcstring GetVersionGuid() = 0;
};

} // namespace Vexmora::GenApi
