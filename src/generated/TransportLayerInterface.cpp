// Written by scripts/generate from the tables in data/. Change the tables, not this file.
// clang-format off
#include <GenApi/FeatureSet.h>
#include <vexmora/GenApi/BooleanNode.h>
#include <vexmora/GenApi/CommandNode.h>
#include <vexmora/GenApi/IntegerNode.h>
#include <vexmora/GenApi/StringNode.h>
#include <vexmora/TransportLayerInterface.h>

namespace Vexmora {
namespace {

constexpr const char* InterfaceTypeEntries[] = {
    "GigEVision", "CameraLink", "CameraLinkHS", "CoaXPress", "USB3Vision", "Custom"};
constexpr const char* POEStatusEntries[] = {
    "NotSupported", "PowerOff", "PowerOn"};
constexpr const char* ZeltFilterDriverStatusEntries[] = {
    "NotSupported", "Disabled", "Enabled"};
constexpr const char* DravenixGigeVisionFilterDriverStatusEntries[] = {
    "NotSupported", "Disabled", "Enabled"};
constexpr const char* DeviceAccessStatusEntries[] = {
    "Unknown", "ReadWrite", "ReadOnly", "NoAccess", "Busy", "OpenReadWrite", "OpenReadOnly"};

} // namespace

TransportLayerInterface::TransportLayerInterface()
    : m_features(std::make_unique<FeatureSet>(54))
    , InterfaceID(m_features->Add<GenApi::StringNode>(0, "InterfaceID"))
    , InterfaceDisplayName(m_features->Add<GenApi::StringNode>(1, "InterfaceDisplayName"))
    , InterfaceType(m_features->Add<InterfaceTypeEnum>(2, "InterfaceType", InterfaceTypeEntries))
    , GevInterfaceGatewaySelector(m_features->Add<GenApi::IntegerNode>(3, "GevInterfaceGatewaySelector"))
    , GevInterfaceGateway(m_features->Add<GenApi::IntegerNode>(4, "GevInterfaceGateway"))
    , GevInterfaceMACAddress(m_features->Add<GenApi::IntegerNode>(5, "GevInterfaceMACAddress"))
    , GevInterfaceSubnetSelector(m_features->Add<GenApi::IntegerNode>(6, "GevInterfaceSubnetSelector"))
    , GevInterfaceSubnetIPAddress(m_features->Add<GenApi::IntegerNode>(7, "GevInterfaceSubnetIPAddress"))
    , GevInterfaceSubnetMask(m_features->Add<GenApi::IntegerNode>(8, "GevInterfaceSubnetMask"))
    , GevInterfaceTransmitLinkSpeed(m_features->Add<GenApi::IntegerNode>(9, "GevInterfaceTransmitLinkSpeed"))
    , GevInterfaceReceiveLinkSpeed(m_features->Add<GenApi::IntegerNode>(10, "GevInterfaceReceiveLinkSpeed"))
    , GevInterfaceMTU(m_features->Add<GenApi::IntegerNode>(11, "GevInterfaceMTU"))
    , GevInterfaceIsIPConflict(m_features->Add<GenApi::BooleanNode>(12, "GevInterfaceIsIPConflict"))
    , POEStatus(m_features->Add<POEStatusEnum>(13, "POEStatus", POEStatusEntries))
    , ZeltFilterDriverStatus(m_features->Add<ZeltFilterDriverStatusEnum>(14, "ZeltFilterDriverStatus", ZeltFilterDriverStatusEntries))
    , DravenixGigeVisionFilterDriverStatus(m_features->Add<DravenixGigeVisionFilterDriverStatusEnum>(15, "DravenixGigeVisionFilterDriverStatus", DravenixGigeVisionFilterDriverStatusEntries))
    , GevActionDeviceKey(m_features->Add<GenApi::IntegerNode>(16, "GevActionDeviceKey"))
    , GevActionGroupKey(m_features->Add<GenApi::IntegerNode>(17, "GevActionGroupKey"))
    , GevActionGroupMask(m_features->Add<GenApi::IntegerNode>(18, "GevActionGroupMask"))
    , GevActionTime(m_features->Add<GenApi::IntegerNode>(19, "GevActionTime"))
    , GevActionAckRequired(m_features->Add<GenApi::BooleanNode>(20, "GevActionAckRequired"))
    , ActionCommand(m_features->Add<GenApi::CommandNode>(21, "ActionCommand"))
    , DeviceUnlock(m_features->Add<GenApi::StringNode>(22, "DeviceUnlock"))
    , DeviceUpdateList(m_features->Add<GenApi::CommandNode>(23, "DeviceUpdateList"))
    , DeviceCount(m_features->Add<GenApi::IntegerNode>(24, "DeviceCount"))
    , DeviceSelector(m_features->Add<GenApi::IntegerNode>(25, "DeviceSelector"))
    , DeviceID(m_features->Add<GenApi::StringNode>(26, "DeviceID"))
    , DeviceVendorName(m_features->Add<GenApi::StringNode>(27, "DeviceVendorName"))
    , DeviceModelName(m_features->Add<GenApi::StringNode>(28, "DeviceModelName"))
    , DeviceSerialNumber(m_features->Add<GenApi::StringNode>(29, "DeviceSerialNumber"))
    , DeviceAccessStatus(m_features->Add<DeviceAccessStatusEnum>(30, "DeviceAccessStatus", DeviceAccessStatusEntries))
    , GevDeviceIPAddress(m_features->Add<GenApi::IntegerNode>(31, "GevDeviceIPAddress"))
    , GevDeviceSubnetMask(m_features->Add<GenApi::IntegerNode>(32, "GevDeviceSubnetMask"))
    , GevDeviceGateway(m_features->Add<GenApi::IntegerNode>(33, "GevDeviceGateway"))
    , GevDeviceMACAddress(m_features->Add<GenApi::IntegerNode>(34, "GevDeviceMACAddress"))
    , IncompatibleDeviceCount(m_features->Add<GenApi::IntegerNode>(35, "IncompatibleDeviceCount"))
    , IncompatibleDeviceSelector(m_features->Add<GenApi::IntegerNode>(36, "IncompatibleDeviceSelector"))
    , IncompatibleDeviceID(m_features->Add<GenApi::StringNode>(37, "IncompatibleDeviceID"))
    , IncompatibleDeviceVendorName(m_features->Add<GenApi::StringNode>(38, "IncompatibleDeviceVendorName"))
    , IncompatibleDeviceModelName(m_features->Add<GenApi::StringNode>(39, "IncompatibleDeviceModelName"))
    , IncompatibleGevDeviceIPAddress(m_features->Add<GenApi::IntegerNode>(40, "IncompatibleGevDeviceIPAddress"))
    , IncompatibleGevDeviceSubnetMask(m_features->Add<GenApi::IntegerNode>(41, "IncompatibleGevDeviceSubnetMask"))
    , IncompatibleGevDeviceMACAddress(m_features->Add<GenApi::IntegerNode>(42, "IncompatibleGevDeviceMACAddress"))
    , GevDeviceForceIP(m_features->Add<GenApi::CommandNode>(43, "GevDeviceForceIP"))
    , GevDeviceForceIPAddress(m_features->Add<GenApi::IntegerNode>(44, "GevDeviceForceIPAddress"))
    , GevDeviceForceSubnetMask(m_features->Add<GenApi::IntegerNode>(45, "GevDeviceForceSubnetMask"))
    , GevDeviceForceGateway(m_features->Add<GenApi::IntegerNode>(46, "GevDeviceForceGateway"))
    , GevDeviceAutoForceIP(m_features->Add<GenApi::CommandNode>(47, "GevDeviceAutoForceIP"))
    , GevDeviceDiscoveryEnabled(m_features->Add<GenApi::BooleanNode>(48, "GevDeviceDiscoveryEnabled"))
    , GevDeviceEnableDiscovery(m_features->Add<GenApi::CommandNode>(49, "GevDeviceEnableDiscovery"))
    , GevDeviceDisableDiscovery(m_features->Add<GenApi::CommandNode>(50, "GevDeviceDisableDiscovery"))
    , HostAdapterName(m_features->Add<GenApi::StringNode>(51, "HostAdapterName"))
    , HostAdapterVendor(m_features->Add<GenApi::StringNode>(52, "HostAdapterVendor"))
    , HostAdapterDriverVersion(m_features->Add<GenApi::StringNode>(53, "HostAdapterDriverVersion"))
{}

TransportLayerInterface::TransportLayerInterface(GenApi::INodeMap* nodeMap) : TransportLayerInterface() { m_features->Bind(nodeMap); }

TransportLayerInterface::~TransportLayerInterface() = default;

TransportLayerInterface& TransportLayerInterface::operator=(GenApi::INodeMap& nodeMap)
{
    m_features->Bind(&nodeMap);
    return *this;
}

} // namespace Vexmora
