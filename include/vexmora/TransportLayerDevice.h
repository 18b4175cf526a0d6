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
class CameraInternal;
class ICameraBase;

/// What the transport layer knows of a camera, each feature as a typed member.
///
/// A feature that isn't there answers GetAccessMode() with GenApi::NI and throws Exception when it is used.
class VEXMORA_API TransportLayerDevice
{
    std::unique_ptr<FeatureSet> m_features; // owns the objects behind the members

public:
    /// Ties the members to the features of a node map. Null leaves them without any.
    explicit TransportLayerDevice(GenApi::INodeMap* nodeMap);
    ~TransportLayerDevice();

    /// Identifier of the camera.
    GenApi::IString* const DeviceID;
    /// Serial number of the camera.
    GenApi::IString* const DeviceSerialNumber;
    /// The name that the user gave the camera.
    GenApi::IString* const DeviceUserID;
    /// Maker of the camera.
    GenApi::IString* const DeviceVendorName;
    /// Model of the camera.
    GenApi::IString* const DeviceModelName;
    /// Version of the camera.
    GenApi::IString* const DeviceVersion;
    /// Version of the program that starts the camera.
    GenApi::IInteger* const DeviceBootloaderVersion;
    /// The transport standard that the camera speaks.
    GenApi::IEnumerationT<DeviceTypeEnum>* const DeviceType;
    /// Name of the camera for a user interface.
    GenApi::IString* const DeviceDisplayName;
    /// Whether the camera can be opened, and by whom it is used.
    GenApi::IEnumerationT<DeviceAccessStatusEnum>* const DeviceAccessStatus;
    /// Speed of the link to the camera.
    GenApi::IInteger* const DeviceLinkSpeed;
    /// Version of the driver that serves the camera.
    GenApi::IString* const DeviceDriverVersion;
    /// Whether the camera waits for new firmware and can do nothing else.
    GenApi::IBoolean* const DeviceIsUpdater;
    /// Whether the description of the camera's features comes from the camera or from GenICamXMLPath.
    GenApi::IEnumerationT<GenICamXMLLocationEnum>* const GenICamXMLLocation;
    /// File with the description of the camera's features.
    GenApi::IString* const GenICamXMLPath;
    /// Whether the description of a user interface comes from the camera or from GUIXMLPath.
    GenApi::IEnumerationT<GUIXMLLocationEnum>* const GUIXMLLocation;
    /// File with the description of a user interface.
    GenApi::IString* const GUIXMLPath;
    /// Who controls the camera and whether others may read it.
    GenApi::IEnumerationT<GevCCPEnum>* const GevCCP;
    /// MAC address of the camera.
    GenApi::IInteger* const GevDeviceMACAddress;
    /// Address of the camera.
    GenApi::IInteger* const GevDeviceIPAddress;
    /// Subnet mask of the camera.
    GenApi::IInteger* const GevDeviceSubnetMask;
    /// Gateway of the camera.
    GenApi::IInteger* const GevDeviceGateway;
    /// Major version of the GigE Vision standard that the camera follows.
    GenApi::IInteger* const GevVersionMajor;
    /// Minor version of the GigE Vision standard that the camera follows.
    GenApi::IInteger* const GevVersionMinor;
    /// Whether the camera's registers have the high byte first.
    GenApi::IBoolean* const GevDeviceModeIsBigEndian;
    /// How long to wait for the answer to a read or a write.
    GenApi::IInteger* const GevDeviceReadAndWriteTimeout;
    /// How often a read or a write is tried again.
    GenApi::IInteger* const GevDeviceMaximumRetryCount;
    /// Port at which the camera takes commands.
    GenApi::IInteger* const GevDevicePort;
    /// Finds GevDeviceMaximumPacketSize out. ICameraBase::DiscoverMaxPacketSize does it for you.
    GenApi::ICommand* const GevDeviceDiscoverMaximumPacketSize;
    /// The largest packet that reaches this computer whole, in bytes.
    GenApi::IInteger* const GevDeviceMaximumPacketSize;
    /// Whether the camera's address doesn't fit its interface.
    GenApi::IBoolean* const GevDeviceIsWrongSubnet;
    /// Gives the camera an address that fits, until it restarts. ICameraBase::ForceIP does it for you.
    GenApi::ICommand* const GevDeviceAutoForceIP;
    /// Gives the camera the following address, until it restarts.
    GenApi::ICommand* const GevDeviceForceIP;
    /// The address to give.
    GenApi::IInteger* const GevDeviceForceIPAddress;
    /// The subnet mask to give.
    GenApi::IInteger* const GevDeviceForceSubnetMask;
    /// The gateway to give.
    GenApi::IInteger* const GevDeviceForceGateway;
    /// Whether the camera is only listened to, while another computer controls it.
    GenApi::IBoolean* const DeviceMulticastMonitorMode;
    /// How the byte order of the camera's registers is found out.
    GenApi::IEnumerationT<DeviceEndianessMechanismEnum>* const DeviceEndianessMechanism;
    /// Restarts the camera.
    GenApi::ICommand* const DeviceReset;
    /// Chooses the stream that StreamID tells of.
    GenApi::IInteger* const StreamSelector;
    /// Identifier of the selected stream.
    GenApi::IString* const StreamID;
    /// The camera's name in the operating system.
    GenApi::IString* const DeviceInstanceId;
    /// Where the camera is connected.
    GenApi::IString* const DeviceLocation;
    /// Speed of the USB connection.
    GenApi::IEnumerationT<DeviceCurrentSpeedEnum>* const DeviceCurrentSpeed;
    /// Whether the camera speaks USB3 Vision.
    GenApi::IBoolean* const DeviceU3VProtocol;
    /// The port that the camera is connected to.
    GenApi::IString* const DevicePortId;

private:
    // The classes that hold a view by value make it unbound, and the library binds it. Each copy of them has a view of its own,
    // so assigning a view changes nothing.
    friend class CameraInternal;
    friend class ICameraBase;
    TransportLayerDevice();
    TransportLayerDevice& operator=(GenApi::INodeMap& nodeMap);
    TransportLayerDevice& operator=(const TransportLayerDevice&) { return *this; }
};

} // namespace Vexmora
