// Written by scripts/generate from data/transport_features.tsv. Change the table, not this file.
#pragma once

#include <vexmora/Export.h>
#include <vexmora/GenApi/IBoolean.h>
#include <vexmora/GenApi/ICommand.h>
#include <vexmora/GenApi/IEnumerationT.h>
#include <vexmora/GenApi/IInteger.h>
#include <vexmora/GenApi/IString.h>
#include <vexmora/TransportLayerEnumerations.h>

#include <memory>

namespace Vexmora {

namespace GenApi {
class INodeMap;
}

class FeatureSet;
class IInterface;
class InterfaceInternal;

/// What an interface tells about itself and its cameras, each feature as a typed member.
///
/// A feature that isn't there answers GetAccessMode() with GenApi::NI and throws Exception when it is used.
class VEXMORA_API TransportLayerInterface
{
    std::unique_ptr<FeatureSet> m_features; // owns the objects behind the members

public:
    /// Ties the members to the features of a node map. Null leaves them without any.
    explicit TransportLayerInterface(GenApi::INodeMap* nodeMap);
    ~TransportLayerInterface();

    /// Identifier of the interface.
    GenApi::IString* const InterfaceID;
    /// Name of the interface for a user interface.
    GenApi::IString* const InterfaceDisplayName;
    /// The transport standard of the interface.
    GenApi::IEnumerationT<InterfaceTypeEnum>* const InterfaceType;
    /// Chooses the gateway that GevInterfaceGateway tells of.
    GenApi::IInteger* const GevInterfaceGatewaySelector;
    /// The selected gateway.
    GenApi::IInteger* const GevInterfaceGateway;
    /// MAC address of the interface.
    GenApi::IInteger* const GevInterfaceMACAddress;
    /// Chooses the subnet that the following two features tell of.
    GenApi::IInteger* const GevInterfaceSubnetSelector;
    /// Address of the interface on the selected subnet.
    GenApi::IInteger* const GevInterfaceSubnetIPAddress;
    /// Mask of the selected subnet.
    GenApi::IInteger* const GevInterfaceSubnetMask;
    /// Speed at which the interface sends.
    GenApi::IInteger* const GevInterfaceTransmitLinkSpeed;
    /// Speed at which the interface receives.
    GenApi::IInteger* const GevInterfaceReceiveLinkSpeed;
    /// The largest packet that the interface takes, in bytes.
    GenApi::IInteger* const GevInterfaceMTU;
    /// Whether another interface of the computer is on the same subnet.
    GenApi::IBoolean* const GevInterfaceIsIPConflict;
    /// Whether the interface powers its cameras (Power over Ethernet).
    GenApi::IEnumerationT<POEStatusEnum>* const POEStatus;
    /// Whether the Zelt filter driver works on the interface.
    GenApi::IEnumerationT<ZeltFilterDriverStatusEnum>* const ZeltFilterDriverStatus;
    /// Whether the Dravenix GigE Vision filter driver works on the interface.
    GenApi::IEnumerationT<DravenixGigeVisionFilterDriverStatusEnum>* const DravenixGigeVisionFilterDriverStatus;
    /// Key that cameras must have to act on ActionCommand.
    GenApi::IInteger* const GevActionDeviceKey;
    /// Key of the group that is to act.
    GenApi::IInteger* const GevActionGroupKey;
    /// Which members of the group are to act, as bits.
    GenApi::IInteger* const GevActionGroupMask;
    /// Camera time at which to act; 0: at once.
    GenApi::IInteger* const GevActionTime;
    /// Whether the cameras must answer the command.
    GenApi::IBoolean* const GevActionAckRequired;
    /// Sends the action command to all cameras of the interface.
    GenApi::ICommand* const ActionCommand;
    /// Unlocks cameras that only open with a code.
    GenApi::IString* const DeviceUnlock;
    /// Looks for cameras. IInterface::UpdateCameras does it for you.
    GenApi::ICommand* const DeviceUpdateList;
    /// Number of cameras on the interface.
    GenApi::IInteger* const DeviceCount;
    /// Chooses the camera that the following features tell of.
    GenApi::IInteger* const DeviceSelector;
    /// Identifier of the selected camera.
    GenApi::IString* const DeviceID;
    /// Maker of the selected camera.
    GenApi::IString* const DeviceVendorName;
    /// Model of the selected camera.
    GenApi::IString* const DeviceModelName;
    /// Serial number of the selected camera.
    GenApi::IString* const DeviceSerialNumber;
    /// Whether the selected camera can be opened, and by whom it is used.
    GenApi::IEnumerationT<DeviceAccessStatusEnum>* const DeviceAccessStatus;
    /// Address of the selected camera.
    GenApi::IInteger* const GevDeviceIPAddress;
    /// Subnet mask of the selected camera.
    GenApi::IInteger* const GevDeviceSubnetMask;
    /// Gateway of the selected camera.
    GenApi::IInteger* const GevDeviceGateway;
    /// MAC address of the selected camera.
    GenApi::IInteger* const GevDeviceMACAddress;
    /// Number of devices on the interface that the library can't use.
    GenApi::IInteger* const IncompatibleDeviceCount;
    /// Chooses the device that the following features tell of.
    GenApi::IInteger* const IncompatibleDeviceSelector;
    /// Identifier of the selected device.
    GenApi::IString* const IncompatibleDeviceID;
    /// Maker of the selected device.
    GenApi::IString* const IncompatibleDeviceVendorName;
    /// Model of the selected device.
    GenApi::IString* const IncompatibleDeviceModelName;
    /// Address of the selected device.
    GenApi::IInteger* const IncompatibleGevDeviceIPAddress;
    /// Subnet mask of the selected device.
    GenApi::IInteger* const IncompatibleGevDeviceSubnetMask;
    /// MAC address of the selected device.
    GenApi::IInteger* const IncompatibleGevDeviceMACAddress;
    /// Gives the selected camera the following address, until it restarts.
    GenApi::ICommand* const GevDeviceForceIP;
    /// The address to give.
    GenApi::IInteger* const GevDeviceForceIPAddress;
    /// The subnet mask to give.
    GenApi::IInteger* const GevDeviceForceSubnetMask;
    /// The gateway to give.
    GenApi::IInteger* const GevDeviceForceGateway;
    /// Gives all cameras on a wrong subnet an address that fits, until they restart.
    GenApi::ICommand* const GevDeviceAutoForceIP;
    /// Whether cameras are looked for on the interface.
    GenApi::IBoolean* const GevDeviceDiscoveryEnabled;
    /// Begins to look for cameras on the interface.
    GenApi::ICommand* const GevDeviceEnableDiscovery;
    /// Stops looking for cameras on the interface.
    GenApi::ICommand* const GevDeviceDisableDiscovery;
    /// Name of the adapter behind the interface.
    GenApi::IString* const HostAdapterName;
    /// Maker of the adapter.
    GenApi::IString* const HostAdapterVendor;
    /// Version of the adapter's driver.
    GenApi::IString* const HostAdapterDriverVersion;

private:
    // The classes that hold a view by value make it unbound, and the library binds it. Each copy of them has a view of its own,
    // so assigning a view changes nothing.
    friend class IInterface;
    friend class InterfaceInternal;
    TransportLayerInterface();
    TransportLayerInterface& operator=(GenApi::INodeMap& nodeMap);
    TransportLayerInterface& operator=(const TransportLayerInterface&) { return *this; }
};

} // namespace Vexmora
