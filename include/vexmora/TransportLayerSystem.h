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
class IProducer;
class ISystem;
class ProducerInternal;
class System;

/// What a producer tells about itself and its interfaces, each feature as a typed member.
///
/// A feature that isn't there answers GetAccessMode() with GenApi::NI and throws Exception when it is used.
class VEXMORA_API TransportLayerSystem
{
    std::unique_ptr<FeatureSet> m_features; // owns the objects behind the members

public:
    /// Ties the members to the features of a node map. Null leaves them without any.
    explicit TransportLayerSystem(GenApi::INodeMap* nodeMap);
    ~TransportLayerSystem();

    /// Identifier of the producer.
    GenApi::IString* const TLID;
    /// The producer's maker.
    GenApi::IString* const TLVendorName;
    /// Name of the producer.
    GenApi::IString* const TLModelName;
    /// Version of the producer.
    GenApi::IString* const TLVersion;
    /// Name of the producer's file.
    GenApi::IString* const TLFileName;
    /// Name of the producer for a user interface.
    GenApi::IString* const TLDisplayName;
    /// Path of the producer's file.
    GenApi::IString* const TLPath;
    /// The transport standard of the producer's interfaces; Mixed when there are several.
    GenApi::IEnumerationT<TLTypeEnum>* const TLType;
    /// Major version of the GenTL standard that the producer follows.
    GenApi::IInteger* const GenTLVersionMajor;
    /// Minor version of the GenTL standard that the producer follows.
    GenApi::IInteger* const GenTLVersionMinor;
    /// Major version of the standard feature names that the producer follows.
    GenApi::IInteger* const GenTLSFNCVersionMajor;
    /// Minor version of the standard feature names that the producer follows.
    GenApi::IInteger* const GenTLSFNCVersionMinor;
    /// Sub-minor version of the standard feature names that the producer follows.
    GenApi::IInteger* const GenTLSFNCVersionSubMinor;
    /// Major version of the GigE Vision standard that the producer follows.
    GenApi::IInteger* const GevVersionMajor;
    /// Minor version of the GigE Vision standard that the producer follows.
    GenApi::IInteger* const GevVersionMinor;
    /// Looks for interfaces. ISystem::UpdateInterfaceList does it for you.
    GenApi::ICommand* const InterfaceUpdateList;
    /// Chooses the interface that the following features tell of.
    GenApi::IInteger* const InterfaceSelector;
    /// Identifier of the interface.
    GenApi::IString* const InterfaceID;
    /// Name of the interface for a user interface.
    GenApi::IString* const InterfaceDisplayName;
    /// MAC address of the interface.
    GenApi::IInteger* const GevInterfaceMACAddress;
    /// First address of the interface.
    GenApi::IInteger* const GevInterfaceDefaultIPAddress;
    /// First subnet mask of the interface.
    GenApi::IInteger* const GevInterfaceDefaultSubnetMask;
    /// First gateway of the interface.
    GenApi::IInteger* const GevInterfaceDefaultGateway;
    /// Whether GigE Vision interfaces are looked for.
    GenApi::IBoolean* const EnumerateGEVInterfaces;
    /// Whether USB3 Vision interfaces are looked for.
    GenApi::IBoolean* const EnumerateUSBInterfaces;
    /// Whether cameras of the second generation are looked for.
    GenApi::IBoolean* const EnumerateGen2Cameras;
    /// Whether cameras on a wrong subnet are given an address that fits.
    GenApi::IBoolean* const GEVAutoAssignIPEnable;

private:
    // The classes that hold a view by value make it unbound, and the library binds it. Each copy of them has a view of its own,
    // so assigning a view changes nothing.
    friend class IProducer;
    friend class ISystem;
    friend class ProducerInternal;
    friend class System;
    TransportLayerSystem();
    TransportLayerSystem& operator=(GenApi::INodeMap& nodeMap);
    TransportLayerSystem& operator=(const TransportLayerSystem&) { return *this; }
};

} // namespace Vexmora
