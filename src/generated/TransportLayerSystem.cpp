// Written by scripts/generate from the tables in data/. Change the tables, not this file.
// clang-format off
#include <GenApi/FeatureSet.h>
#include <vexmora/GenApi/BooleanNode.h>
#include <vexmora/GenApi/CommandNode.h>
#include <vexmora/GenApi/IntegerNode.h>
#include <vexmora/GenApi/StringNode.h>
#include <vexmora/TransportLayerSystem.h>

namespace Vexmora {
namespace {

constexpr const char* TLTypeEntries[] = {
    "GigEVision", "CameraLink", "CameraLinkHS", "CoaXPress", "USB3Vision", "Mixed", "Custom"};

} // namespace

TransportLayerSystem::TransportLayerSystem()
    : m_features(std::make_unique<FeatureSet>(27))
    , TLID(m_features->Add<GenApi::StringNode>(0, "TLID"))
    , TLVendorName(m_features->Add<GenApi::StringNode>(1, "TLVendorName"))
    , TLModelName(m_features->Add<GenApi::StringNode>(2, "TLModelName"))
    , TLVersion(m_features->Add<GenApi::StringNode>(3, "TLVersion"))
    , TLFileName(m_features->Add<GenApi::StringNode>(4, "TLFileName"))
    , TLDisplayName(m_features->Add<GenApi::StringNode>(5, "TLDisplayName"))
    , TLPath(m_features->Add<GenApi::StringNode>(6, "TLPath"))
    , TLType(m_features->Add<TLTypeEnum>(7, "TLType", TLTypeEntries))
    , GenTLVersionMajor(m_features->Add<GenApi::IntegerNode>(8, "GenTLVersionMajor"))
    , GenTLVersionMinor(m_features->Add<GenApi::IntegerNode>(9, "GenTLVersionMinor"))
    , GenTLSFNCVersionMajor(m_features->Add<GenApi::IntegerNode>(10, "GenTLSFNCVersionMajor"))
    , GenTLSFNCVersionMinor(m_features->Add<GenApi::IntegerNode>(11, "GenTLSFNCVersionMinor"))
    , GenTLSFNCVersionSubMinor(m_features->Add<GenApi::IntegerNode>(12, "GenTLSFNCVersionSubMinor"))
    , GevVersionMajor(m_features->Add<GenApi::IntegerNode>(13, "GevVersionMajor"))
    , GevVersionMinor(m_features->Add<GenApi::IntegerNode>(14, "GevVersionMinor"))
    , InterfaceUpdateList(m_features->Add<GenApi::CommandNode>(15, "InterfaceUpdateList"))
    , InterfaceSelector(m_features->Add<GenApi::IntegerNode>(16, "InterfaceSelector"))
    , InterfaceID(m_features->Add<GenApi::StringNode>(17, "InterfaceID"))
    , InterfaceDisplayName(m_features->Add<GenApi::StringNode>(18, "InterfaceDisplayName"))
    , GevInterfaceMACAddress(m_features->Add<GenApi::IntegerNode>(19, "GevInterfaceMACAddress"))
    , GevInterfaceDefaultIPAddress(m_features->Add<GenApi::IntegerNode>(20, "GevInterfaceDefaultIPAddress"))
    , GevInterfaceDefaultSubnetMask(m_features->Add<GenApi::IntegerNode>(21, "GevInterfaceDefaultSubnetMask"))
    , GevInterfaceDefaultGateway(m_features->Add<GenApi::IntegerNode>(22, "GevInterfaceDefaultGateway"))
    , EnumerateGEVInterfaces(m_features->Add<GenApi::BooleanNode>(23, "EnumerateGEVInterfaces"))
    , EnumerateUSBInterfaces(m_features->Add<GenApi::BooleanNode>(24, "EnumerateUSBInterfaces"))
    , EnumerateGen2Cameras(m_features->Add<GenApi::BooleanNode>(25, "EnumerateGen2Cameras"))
    , GEVAutoAssignIPEnable(m_features->Add<GenApi::BooleanNode>(26, "GEVAutoAssignIPEnable"))
{}

TransportLayerSystem::TransportLayerSystem(GenApi::INodeMap* nodeMap) : TransportLayerSystem() { m_features->Bind(nodeMap); }

TransportLayerSystem::~TransportLayerSystem() = default;

TransportLayerSystem& TransportLayerSystem::operator=(GenApi::INodeMap& nodeMap)
{
    m_features->Bind(&nodeMap);
    return *this;
}

} // namespace Vexmora
