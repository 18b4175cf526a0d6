#include <simulator/features/Traits.h>

#include <algorithm>

namespace Simulator {
namespace {

using Kind = Feature::Kind;

constexpr std::string_view writable = R"(
    InterfaceSelector EnumerateGEVInterfaces EnumerateUSBInterfaces EnumerateGen2Cameras GEVAutoAssignIPEnable
    GevInterfaceGatewaySelector GevInterfaceSubnetSelector GevActionDeviceKey GevActionGroupKey GevActionGroupMask GevActionTime
    GevActionAckRequired DeviceUnlock DeviceSelector IncompatibleDeviceSelector GevDeviceForceIPAddress GevDeviceForceSubnetMask
    GevDeviceForceGateway GevDeviceDiscoveryEnabled DeviceUserID GevDeviceReadAndWriteTimeout GevDeviceMaximumRetryCount
    DeviceEndianessMechanism StreamSelector StreamMode StreamBufferCountManual StreamBufferCountMax StreamBufferCountMode
    StreamBufferHandlingMode StreamCRCCheckEnable StreamPacketResendEnable StreamPacketResendTimeout StreamPacketResendMaxRequests
    StreamLogMessagesEnable StreamBlockTransferSize)";

/// The features whose values change by themselves, so that clients must not cache them.
constexpr std::string_view changing = R"(
    DeviceCount StreamAnnouncedBufferCount StreamStartedFrameCount StreamDeliveredFrameCount StreamReceivedFrameCount
    StreamIncompleteFrameCount StreamLostFrameCount StreamLostFrameTrashedCount StreamInputBufferCount
    StreamOutputBufferCount StreamIsGrabbing StreamReceivedPacketCount StreamPacketsPerFrameCount)";

constexpr Trait traits[] = {
    {.name = "InterfaceSelector", .minimum = 0, .maximumFrom = "InterfaceSelectorLimit"},
    {.name = "DeviceSelector", .minimum = 0, .maximumFrom = "DeviceSelectorLimit"},
    {.name = "StreamSelector", .minimum = 0, .maximumFrom = "StreamSelectorLimit"},

    {.name = "TLVendorName", .text = "Vexmora"},
    {.name = "TLModelName", .text = "Simulator"},
    {.name = "TLVersion", .text = "1.0"},
    {.name = "TLFileName", .text = "Vexmora_GenTL_v140.cti"},
    {.name = "TLDisplayName", .text = "Simulated cameras"},
    {.name = "TLType", .initial = 5},
    {.name = "GenTLVersionMajor", .initial = 1},
    {.name = "GenTLVersionMinor", .initial = 5},
    {.name = "GenTLSFNCVersionMajor", .initial = 1},
    {.name = "GenTLSFNCVersionMinor", .initial = 1},
    {.name = "EnumerateGEVInterfaces", .initial = 1},
    {.name = "EnumerateUSBInterfaces", .initial = 1},

    {.name = "GevInterfaceSubnetIPAddress", .initial = 0xA9FE0101},
    {.name = "GevInterfaceSubnetMask", .initial = 0xFFFF0000},
    {.name = "GevInterfaceTransmitLinkSpeed", .initial = 1e9, .unit = "bps"},
    {.name = "GevInterfaceReceiveLinkSpeed", .initial = 1e9, .unit = "bps"},
    {.name = "GevInterfaceMTU", .initial = 9000, .unit = "B"},
    {.name = "GevInterfaceIsIPConflict", .volatile_ = true},
    {.name = "HostAdapterName", .text = "Simulated adapter"},
    {.name = "HostAdapterVendor", .text = "Vexmora", .volatile_ = true},
    {.name = "GevDeviceDiscoveryEnabled", .initial = 1},

    {.name = "DeviceAccessStatus", .initial = 1, .volatile_ = true},
    {.name = "DeviceUserID", .volatile_ = true},
    {.name = "DeviceBootloaderVersion", .initial = 1, .volatile_ = true},
    {.name = "DeviceIsUpdater", .volatile_ = true},
    {.name = "DeviceU3VProtocol", .initial = 1, .volatile_ = true},
    {.name = "DeviceLinkSpeed", .initial = 1000, .unit = "Mbps"},
    {.name = "GenICamXMLLocation", .volatile_ = true},
    {.name = "GenICamXMLPath", .volatile_ = true},
    {.name = "GUIXMLLocation", .volatile_ = true},
    {.name = "GUIXMLPath", .volatile_ = true},
    {.name = "GevDeviceIsWrongSubnet", .volatile_ = true},
    {.name = "GevDeviceModeIsBigEndian", .initial = 1},
    {.name = "GevDeviceIPAddress", .initial = 0xA9FE0102},
    {.name = "GevDeviceSubnetMask", .initial = 0xFFFF0000},
    {.name = "GevDeviceMaximumPacketSize", .initial = 576, .unit = "B", .volatile_ = true},
    {.name = "DeviceMulticastMonitorMode", .volatile_ = true},
    {.name = "DeviceCurrentSpeed", .initial = 4},

    {.name = "StreamBufferCountManual", .initial = 10, .minimum = 3, .maximumFrom = "StreamBufferCountMax"},
    {.name = "StreamBufferCountMax", .initial = 1024},
    {.name = "StreamBufferCountResult",
     .changedBy = "StreamBufferCountManual StreamBufferCountMode StreamBufferCountMax",
     .volatile_ = true},
    {.name = "StreamBufferAlignment", .initial = 64, .unit = "B"},
    {.name = "StreamChunkCountMaximum", .initial = 2},
    {.name = "StreamPacketResendEnable", .initial = 1},
};

constexpr Selection selections[] = {
    {"InterfaceSelector", "InterfaceID InterfaceDisplayName"},
    {"DeviceSelector", "DeviceID DeviceVendorName DeviceModelName DeviceSerialNumber DeviceAccessStatus GevDeviceIPAddress "
                       "GevDeviceSubnetMask GevDeviceGateway GevDeviceMACAddress"},
    {"StreamSelector", "StreamID"},
};

std::string_view OwnerName(ModuleKind kind)
{
    switch (kind) {
    case ModuleKind::System:
        return "TransportLayerSystem";
    case ModuleKind::Interface:
        return "TransportLayerInterface";
    case ModuleKind::Device:
        return "TransportLayerDevice";
    default:
        return "TransportLayerStream";
    }
}

/// Some interfaces tell of a changed device list by a module event that clients switch on and hear through the feature tree.
void AddModuleEvent(FeatureSet& features)
{
    Feature selector = MakeFeature("EventSelector", "EventControl", Kind::Enumeration);
    selector.entries = {{"DeviceListChanged", 0}};
    features.Add(selector);
    Feature notification = MakeFeature("EventNotification", "EventControl", Kind::Enumeration);
    notification.entries = {{"Off", 0}, {"On", 1}};
    features.Add(notification);
    Feature event = MakeFeature("EventDeviceListChanged", "EventControl", Kind::Integer, Access::ReadOnly);
    event.place = Feature::Place::Host;
    event.initial = deviceListChangedEvent;
    event.event = "DeviceListChanged";
    features.Add(event);
}

/// A frame grabber mirrors the camera features that shape the image and can read them anew.
void AddFrameGrabber(FeatureSet& features)
{
    for (const char* name : mirroredFeatures) {
        Feature mirrored = MakeFeature(name, "DeviceAcquisitionControl", Kind::Integer);
        mirrored.changedBy = {"ResyncWithRemoteDevice"};
        features.Add(mirrored);
    }
    Feature automatic = MakeFeature("ResyncWithRemoteDeviceAuto", "FrameGrabberControl", Kind::Enumeration);
    automatic.entries = {{"Off", 0}, {"On", 1}};
    automatic.initial = 1;
    features.Add(automatic);
    features.Add(MakeFeature("ResyncWithRemoteDevice", "FrameGrabberControl", Kind::Command, Access::WriteOnly));
}

} // namespace

std::shared_ptr<const FeatureSet> ModuleFeatures(ModuleKind kind, Transport transport, HotPlug hotPlug)
{
    const NameList writableNames(writable), changingNames(changing);
    auto features = std::make_shared<FeatureSet>();
    for (const FeatureRow& row : FeatureTable()) {
        if (row.owner != OwnerName(kind))
            continue;
        Feature feature = MakeFeature(row);
        feature.category = feature.name.starts_with("Gev") ? "GigEVision" : std::string(row.owner.substr(14)) + "Information";
        feature.visibility = "Beginner";
        if (feature.kind == Kind::Integer)
            feature.length = 8;
        if (feature.name == "InterfaceID" || feature.name == "DeviceID" || feature.name == "StreamID")
            feature.length = 512;
        if (feature.kind != Kind::Command && !writableNames.Holds(feature.name))
            feature.access = Access::ReadOnly;
        feature.volatile_ = changingNames.Holds(feature.name);
        if (feature.name.starts_with("Gev") && transport != Transport::GigEVision && kind != ModuleKind::System)
            continue;
        if (feature.name == "StreamType" && transport == Transport::CoaXPress)
            std::ranges::find(feature.entries, "CoaXPress", &Entry::name)->name = "CXP";
        if (feature.name == "StreamBufferCountMode")
            feature.entries.push_back({"Auto", 1});
        features->Add(std::move(feature));
    }
    if (kind == ModuleKind::System)
        features->Add(MakeFeature("SimulatorPlugStereoCamera", "SimulatorControl", Kind::Command, Access::WriteOnly));
    if (kind == ModuleKind::Interface && hotPlug == HotPlug::ModuleEvent)
        AddModuleEvent(*features);
    if (kind == ModuleKind::Device && transport == Transport::CoaXPress)
        AddFrameGrabber(*features);
    if (kind == ModuleKind::Device)
        features->Add(MakeFeature("isVexmora", "DeviceInformation", Kind::Integer));
    for (const Selection& selection : selections) {
        if (features->Find(selection.selector))
            features->Add(LimitRegister(std::string(selection.selector) + "Limit"));
    }
    Apply(traits, *features);
    Apply(selections, *features);
    for (const Selection& selection : selections) { // the lists behind the selectors grow and shrink
        const Feature* selector = features->Find(selection.selector);
        for (const std::string& name : selector ? selector->selected : std::vector<std::string>())
            features->Find(name)->volatile_ = true;
    }
    return features;
}

} // namespace Simulator
