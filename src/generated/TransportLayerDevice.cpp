// Written by scripts/generate from the tables in data/. Change the tables, not this file.
// clang-format off
#include <GenApi/FeatureSet.h>
#include <vexmora/GenApi/BooleanNode.h>
#include <vexmora/GenApi/CommandNode.h>
#include <vexmora/GenApi/IntegerNode.h>
#include <vexmora/GenApi/StringNode.h>
#include <vexmora/TransportLayerDevice.h>

namespace Vexmora {
namespace {

constexpr const char* DeviceTypeEntries[] = {
    "GigEVision", "CameraLink", "CameraLinkHS", "CoaXPress", "USB3Vision", "Custom"};
constexpr const char* DeviceAccessStatusEntries[] = {
    "Unknown", "ReadWrite", "ReadOnly", "NoAccess", "Busy", "OpenReadWrite", "OpenReadOnly"};
constexpr const char* GenICamXMLLocationEntries[] = {
    "Device", "Host"};
constexpr const char* GUIXMLLocationEntries[] = {
    "Device", "Host"};
constexpr const char* GevCCPEntries[] = {
    "EnumEntry_GevCCP_OpenAccess", "EnumEntry_GevCCP_ExclusiveAccess", "EnumEntry_GevCCP_ControlAccess"};
constexpr const char* DeviceEndianessMechanismEntries[] = {
    "Legacy", "Standard"};
constexpr const char* DeviceCurrentSpeedEntries[] = {
    "UnknownSpeed", "LowSpeed", "FullSpeed", "HighSpeed", "SuperSpeed"};

} // namespace

TransportLayerDevice::TransportLayerDevice()
    : m_features(std::make_unique<FeatureSet>(46))
    , DeviceID(m_features->Add<GenApi::StringNode>(0, "DeviceID"))
    , DeviceSerialNumber(m_features->Add<GenApi::StringNode>(1, "DeviceSerialNumber"))
    , DeviceUserID(m_features->Add<GenApi::StringNode>(2, "DeviceUserID"))
    , DeviceVendorName(m_features->Add<GenApi::StringNode>(3, "DeviceVendorName"))
    , DeviceModelName(m_features->Add<GenApi::StringNode>(4, "DeviceModelName"))
    , DeviceVersion(m_features->Add<GenApi::StringNode>(5, "DeviceVersion"))
    , DeviceBootloaderVersion(m_features->Add<GenApi::IntegerNode>(6, "DeviceBootloaderVersion"))
    , DeviceType(m_features->Add<DeviceTypeEnum>(7, "DeviceType", DeviceTypeEntries))
    , DeviceDisplayName(m_features->Add<GenApi::StringNode>(8, "DeviceDisplayName"))
    , DeviceAccessStatus(m_features->Add<DeviceAccessStatusEnum>(9, "DeviceAccessStatus", DeviceAccessStatusEntries))
    , DeviceLinkSpeed(m_features->Add<GenApi::IntegerNode>(10, "DeviceLinkSpeed"))
    , DeviceDriverVersion(m_features->Add<GenApi::StringNode>(11, "DeviceDriverVersion"))
    , DeviceIsUpdater(m_features->Add<GenApi::BooleanNode>(12, "DeviceIsUpdater"))
    , GenICamXMLLocation(m_features->Add<GenICamXMLLocationEnum>(13, "GenICamXMLLocation", GenICamXMLLocationEntries))
    , GenICamXMLPath(m_features->Add<GenApi::StringNode>(14, "GenICamXMLPath"))
    , GUIXMLLocation(m_features->Add<GUIXMLLocationEnum>(15, "GUIXMLLocation", GUIXMLLocationEntries))
    , GUIXMLPath(m_features->Add<GenApi::StringNode>(16, "GUIXMLPath"))
    , GevCCP(m_features->Add<GevCCPEnum>(17, "GevCCP", GevCCPEntries))
    , GevDeviceMACAddress(m_features->Add<GenApi::IntegerNode>(18, "GevDeviceMACAddress"))
    , GevDeviceIPAddress(m_features->Add<GenApi::IntegerNode>(19, "GevDeviceIPAddress"))
    , GevDeviceSubnetMask(m_features->Add<GenApi::IntegerNode>(20, "GevDeviceSubnetMask"))
    , GevDeviceGateway(m_features->Add<GenApi::IntegerNode>(21, "GevDeviceGateway"))
    , GevVersionMajor(m_features->Add<GenApi::IntegerNode>(22, "GevVersionMajor"))
    , GevVersionMinor(m_features->Add<GenApi::IntegerNode>(23, "GevVersionMinor"))
    , GevDeviceModeIsBigEndian(m_features->Add<GenApi::BooleanNode>(24, "GevDeviceModeIsBigEndian"))
    , GevDeviceReadAndWriteTimeout(m_features->Add<GenApi::IntegerNode>(25, "GevDeviceReadAndWriteTimeout"))
    , GevDeviceMaximumRetryCount(m_features->Add<GenApi::IntegerNode>(26, "GevDeviceMaximumRetryCount"))
    , GevDevicePort(m_features->Add<GenApi::IntegerNode>(27, "GevDevicePort"))
    , GevDeviceDiscoverMaximumPacketSize(m_features->Add<GenApi::CommandNode>(28, "GevDeviceDiscoverMaximumPacketSize"))
    , GevDeviceMaximumPacketSize(m_features->Add<GenApi::IntegerNode>(29, "GevDeviceMaximumPacketSize"))
    , GevDeviceIsWrongSubnet(m_features->Add<GenApi::BooleanNode>(30, "GevDeviceIsWrongSubnet"))
    , GevDeviceAutoForceIP(m_features->Add<GenApi::CommandNode>(31, "GevDeviceAutoForceIP"))
    , GevDeviceForceIP(m_features->Add<GenApi::CommandNode>(32, "GevDeviceForceIP"))
    , GevDeviceForceIPAddress(m_features->Add<GenApi::IntegerNode>(33, "GevDeviceForceIPAddress"))
    , GevDeviceForceSubnetMask(m_features->Add<GenApi::IntegerNode>(34, "GevDeviceForceSubnetMask"))
    , GevDeviceForceGateway(m_features->Add<GenApi::IntegerNode>(35, "GevDeviceForceGateway"))
    , DeviceMulticastMonitorMode(m_features->Add<GenApi::BooleanNode>(36, "DeviceMulticastMonitorMode"))
    , DeviceEndianessMechanism(m_features->Add<DeviceEndianessMechanismEnum>(37, "DeviceEndianessMechanism", DeviceEndianessMechanismEntries))
    , DeviceReset(m_features->Add<GenApi::CommandNode>(38, "DeviceReset"))
    , StreamSelector(m_features->Add<GenApi::IntegerNode>(39, "StreamSelector"))
    , StreamID(m_features->Add<GenApi::StringNode>(40, "StreamID"))
    , DeviceInstanceId(m_features->Add<GenApi::StringNode>(41, "DeviceInstanceId"))
    , DeviceLocation(m_features->Add<GenApi::StringNode>(42, "DeviceLocation"))
    , DeviceCurrentSpeed(m_features->Add<DeviceCurrentSpeedEnum>(43, "DeviceCurrentSpeed", DeviceCurrentSpeedEntries))
    , DeviceU3VProtocol(m_features->Add<GenApi::BooleanNode>(44, "DeviceU3VProtocol"))
    , DevicePortId(m_features->Add<GenApi::StringNode>(45, "DevicePortId"))
{}

TransportLayerDevice::TransportLayerDevice(GenApi::INodeMap* nodeMap) : TransportLayerDevice() { m_features->Bind(nodeMap); }

TransportLayerDevice::~TransportLayerDevice() = default;

TransportLayerDevice& TransportLayerDevice::operator=(GenApi::INodeMap& nodeMap)
{
    m_features->Bind(&nodeMap);
    return *this;
}

} // namespace Vexmora
