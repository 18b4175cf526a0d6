// Written by scripts/generate from the tables in data/. Change the tables, not this file.
// clang-format off
#include <GenApi/FeatureSet.h>
#include <vexmora/GenApi/BooleanNode.h>
#include <vexmora/GenApi/CommandNode.h>
#include <vexmora/GenApi/IntegerNode.h>
#include <vexmora/GenApi/StringNode.h>
#include <vexmora/TransportLayerStream.h>

namespace Vexmora {
namespace {

constexpr const char* StreamTypeEntries[] = {
    "GigEVision", "CameraLink", "CameraLinkHS", "CoaXPress", "USB3Vision", "Custom"};
constexpr const char* StreamModeEntries[] = {
    "Socket", "LWF", "DravenixGigeVision"};
constexpr const char* StreamBufferCountModeEntries[] = {
    "Manual"};
constexpr const char* StreamBufferHandlingModeEntries[] = {
    "OldestFirst", "OldestFirstOverwrite", "NewestOnly", "NewestFirst"};

} // namespace

TransportLayerStream::TransportLayerStream()
    : m_features(std::make_unique<FeatureSet>(59))
    , StreamID(m_features->Add<GenApi::StringNode>(0, "StreamID"))
    , StreamType(m_features->Add<StreamTypeEnum>(1, "StreamType", StreamTypeEntries))
    , StreamMode(m_features->Add<StreamModeEnum>(2, "StreamMode", StreamModeEntries))
    , StreamBufferCountManual(m_features->Add<GenApi::IntegerNode>(3, "StreamBufferCountManual"))
    , StreamBufferCountResult(m_features->Add<GenApi::IntegerNode>(4, "StreamBufferCountResult"))
    , StreamBufferCountMax(m_features->Add<GenApi::IntegerNode>(5, "StreamBufferCountMax"))
    , StreamBufferCountMode(m_features->Add<StreamBufferCountModeEnum>(6, "StreamBufferCountMode", StreamBufferCountModeEntries))
    , StreamBufferHandlingMode(m_features->Add<StreamBufferHandlingModeEnum>(7, "StreamBufferHandlingMode", StreamBufferHandlingModeEntries))
    , StreamAnnounceBufferMinimum(m_features->Add<GenApi::IntegerNode>(8, "StreamAnnounceBufferMinimum"))
    , StreamAnnouncedBufferCount(m_features->Add<GenApi::IntegerNode>(9, "StreamAnnouncedBufferCount"))
    , StreamStartedFrameCount(m_features->Add<GenApi::IntegerNode>(10, "StreamStartedFrameCount"))
    , StreamDeliveredFrameCount(m_features->Add<GenApi::IntegerNode>(11, "StreamDeliveredFrameCount"))
    , StreamReceivedFrameCount(m_features->Add<GenApi::IntegerNode>(12, "StreamReceivedFrameCount"))
    , StreamIncompleteFrameCount(m_features->Add<GenApi::IntegerNode>(13, "StreamIncompleteFrameCount"))
    , StreamIncompleteFrameTimeoutCount(m_features->Add<GenApi::IntegerNode>(14, "StreamIncompleteFrameTimeoutCount"))
    , StreamIncompleteFramePacketsMissingUnavailableCount(m_features->Add<GenApi::IntegerNode>(15, "StreamIncompleteFramePacketsMissingUnavailableCount"))
    , StreamIncompleteFramePacketsMissingThresholdOverrunCount(m_features->Add<GenApi::IntegerNode>(16, "StreamIncompleteFramePacketsMissingThresholdOverrunCount"))
    , StreamIncompleteFrameResendRequestQueueOverrunCount(m_features->Add<GenApi::IntegerNode>(17, "StreamIncompleteFrameResendRequestQueueOverrunCount"))
    , StreamIncompleteFrameResendRequestsThresholdOverrunCount(m_features->Add<GenApi::IntegerNode>(18, "StreamIncompleteFrameResendRequestsThresholdOverrunCount"))
    , StreamIncompleteFrameTransferQueueOverrunCount(m_features->Add<GenApi::IntegerNode>(19, "StreamIncompleteFrameTransferQueueOverrunCount"))
    , StreamIncompleteFramePayloadTypeNotSupportedCount(m_features->Add<GenApi::IntegerNode>(20, "StreamIncompleteFramePayloadTypeNotSupportedCount"))
    , StreamIncompleteFramePayloadProcessingFailedCount(m_features->Add<GenApi::IntegerNode>(21, "StreamIncompleteFramePayloadProcessingFailedCount"))
    , StreamLostFrameCount(m_features->Add<GenApi::IntegerNode>(22, "StreamLostFrameCount"))
    , StreamLostFrameTrashedCount(m_features->Add<GenApi::IntegerNode>(23, "StreamLostFrameTrashedCount"))
    , StreamLostFrameReceptionStorageOverrunCount(m_features->Add<GenApi::IntegerNode>(24, "StreamLostFrameReceptionStorageOverrunCount"))
    , StreamLostFrameReceptionQueueOverrunCount(m_features->Add<GenApi::IntegerNode>(25, "StreamLostFrameReceptionQueueOverrunCount"))
    , StreamLostFrameUserMessageQueueOverrunCount(m_features->Add<GenApi::IntegerNode>(26, "StreamLostFrameUserMessageQueueOverrunCount"))
    , StreamDroppedFrameCount(m_features->Add<GenApi::IntegerNode>(27, "StreamDroppedFrameCount"))
    , StreamInputBufferCount(m_features->Add<GenApi::IntegerNode>(28, "StreamInputBufferCount"))
    , StreamOutputBufferCount(m_features->Add<GenApi::IntegerNode>(29, "StreamOutputBufferCount"))
    , StreamIsGrabbing(m_features->Add<GenApi::BooleanNode>(30, "StreamIsGrabbing"))
    , StreamChunkCountMaximum(m_features->Add<GenApi::IntegerNode>(31, "StreamChunkCountMaximum"))
    , StreamBufferAlignment(m_features->Add<GenApi::IntegerNode>(32, "StreamBufferAlignment"))
    , StreamCRCCheckEnable(m_features->Add<GenApi::BooleanNode>(33, "StreamCRCCheckEnable"))
    , StreamReceivedPacketCount(m_features->Add<GenApi::IntegerNode>(34, "StreamReceivedPacketCount"))
    , StreamMissedPacketCount(m_features->Add<GenApi::IntegerNode>(35, "StreamMissedPacketCount"))
    , StreamPacketResendEnable(m_features->Add<GenApi::BooleanNode>(36, "StreamPacketResendEnable"))
    , StreamPacketResendTimeout(m_features->Add<GenApi::IntegerNode>(37, "StreamPacketResendTimeout"))
    , StreamPacketResendMaxRequests(m_features->Add<GenApi::IntegerNode>(38, "StreamPacketResendMaxRequests"))
    , StreamPacketResendRequestCount(m_features->Add<GenApi::IntegerNode>(39, "StreamPacketResendRequestCount"))
    , StreamPacketResendRequestTimeoutCount(m_features->Add<GenApi::IntegerNode>(40, "StreamPacketResendRequestTimeoutCount"))
    , StreamPacketResendRequestedPacketCount(m_features->Add<GenApi::IntegerNode>(41, "StreamPacketResendRequestedPacketCount"))
    , StreamPacketResendReceivedPacketCount(m_features->Add<GenApi::IntegerNode>(42, "StreamPacketResendReceivedPacketCount"))
    , StreamPacketsDuplicatedCount(m_features->Add<GenApi::IntegerNode>(43, "StreamPacketsDuplicatedCount"))
    , StreamPacketsTimeoutCount(m_features->Add<GenApi::IntegerNode>(44, "StreamPacketsTimeoutCount"))
    , StreamPacketsNotYetAvailableCount(m_features->Add<GenApi::IntegerNode>(45, "StreamPacketsNotYetAvailableCount"))
    , StreamPacketsTemporarilyUnavailableCount(m_features->Add<GenApi::IntegerNode>(46, "StreamPacketsTemporarilyUnavailableCount"))
    , StreamPacketsPerFrameCount(m_features->Add<GenApi::IntegerNode>(47, "StreamPacketsPerFrameCount"))
    , StreamPacketsUnavailableCount(m_features->Add<GenApi::IntegerNode>(48, "StreamPacketsUnavailableCount"))
    , StreamPacketsRejectedCount(m_features->Add<GenApi::IntegerNode>(49, "StreamPacketsRejectedCount"))
    , StreamFrameReceptionTimeLast(m_features->Add<GenApi::IntegerNode>(50, "StreamFrameReceptionTimeLast"))
    , StreamFrameReceptionTimeMin(m_features->Add<GenApi::IntegerNode>(51, "StreamFrameReceptionTimeMin"))
    , StreamFrameReceptionTimeMax(m_features->Add<GenApi::IntegerNode>(52, "StreamFrameReceptionTimeMax"))
    , StreamFrameProcessingTimeLast(m_features->Add<GenApi::IntegerNode>(53, "StreamFrameProcessingTimeLast"))
    , StreamFrameProcessingTimeMin(m_features->Add<GenApi::IntegerNode>(54, "StreamFrameProcessingTimeMin"))
    , StreamFrameProcessingTimeMax(m_features->Add<GenApi::IntegerNode>(55, "StreamFrameProcessingTimeMax"))
    , StreamResetCounters(m_features->Add<GenApi::CommandNode>(56, "StreamResetCounters"))
    , StreamLogMessagesEnable(m_features->Add<GenApi::BooleanNode>(57, "StreamLogMessagesEnable"))
    , StreamBlockTransferSize(m_features->Add<GenApi::IntegerNode>(58, "StreamBlockTransferSize"))
{}

TransportLayerStream::TransportLayerStream(GenApi::INodeMap* nodeMap) : TransportLayerStream() { m_features->Bind(nodeMap); }

TransportLayerStream::~TransportLayerStream() = default;

TransportLayerStream& TransportLayerStream::operator=(GenApi::INodeMap& nodeMap)
{
    m_features->Bind(&nodeMap);
    return *this;
}

} // namespace Vexmora
