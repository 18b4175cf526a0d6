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

/// Settings and figures of a data stream, each feature as a typed member.
///
/// A feature that isn't there answers GetAccessMode() with GenApi::NI and throws Exception when it is used.
class VEXMORA_API TransportLayerStream
{
    std::unique_ptr<FeatureSet> m_features; // owns the objects behind the members

public:
    /// Ties the members to the features of a node map. Null leaves them without any.
    explicit TransportLayerStream(GenApi::INodeMap* nodeMap);
    ~TransportLayerStream();

    /// Identifier of the stream.
    GenApi::IString* const StreamID;
    /// The transport standard of the stream.
    GenApi::IEnumerationT<StreamTypeEnum>* const StreamType;
    /// How packets reach the library: through a socket or a filter driver.
    GenApi::IEnumerationT<StreamModeEnum>* const StreamMode;
    /// Number of buffers that BeginAcquisition allocates.
    GenApi::IInteger* const StreamBufferCountManual;
    /// Number of buffers that are used.
    GenApi::IInteger* const StreamBufferCountResult;
    /// The most buffers that there can be.
    GenApi::IInteger* const StreamBufferCountMax;
    /// Who decides on the number of buffers.
    GenApi::IEnumerationT<StreamBufferCountModeEnum>* const StreamBufferCountMode;
    /// Which image comes next, and which is given up when no buffer is free.
    GenApi::IEnumerationT<StreamBufferHandlingModeEnum>* const StreamBufferHandlingMode;
    /// The fewest buffers with which the stream works.
    GenApi::IInteger* const StreamAnnounceBufferMinimum;
    /// Number of buffers that the stream has.
    GenApi::IInteger* const StreamAnnouncedBufferCount;
    /// Number of images that have begun to arrive.
    GenApi::IInteger* const StreamStartedFrameCount;
    /// Number of images that were handed out.
    GenApi::IInteger* const StreamDeliveredFrameCount;
    /// Number of images that arrived, whole or not.
    GenApi::IInteger* const StreamReceivedFrameCount;
    /// Number of images that arrived with data missing.
    GenApi::IInteger* const StreamIncompleteFrameCount;
    /// Of these: the rest didn't come in time.
    GenApi::IInteger* const StreamIncompleteFrameTimeoutCount;
    /// Of these: the camera no longer had the missing packets.
    GenApi::IInteger* const StreamIncompleteFramePacketsMissingUnavailableCount;
    /// Of these: too many packets were missing.
    GenApi::IInteger* const StreamIncompleteFramePacketsMissingThresholdOverrunCount;
    /// Of these: too many packets waited to be asked for again.
    GenApi::IInteger* const StreamIncompleteFrameResendRequestQueueOverrunCount;
    /// Of these: packets were asked for again too often.
    GenApi::IInteger* const StreamIncompleteFrameResendRequestsThresholdOverrunCount;
    /// Of these: the transfer queue was full.
    GenApi::IInteger* const StreamIncompleteFrameTransferQueueOverrunCount;
    /// Of these: the kind of data isn't known.
    GenApi::IInteger* const StreamIncompleteFramePayloadTypeNotSupportedCount;
    /// Of these: the data couldn't be read.
    GenApi::IInteger* const StreamIncompleteFramePayloadProcessingFailedCount;
    /// Number of images that were lost because no buffer was free.
    GenApi::IInteger* const StreamLostFrameCount;
    /// Number of images that gave way to newer ones.
    GenApi::IInteger* const StreamLostFrameTrashedCount;
    /// Number of images that were lost because the receiver had no room.
    GenApi::IInteger* const StreamLostFrameReceptionStorageOverrunCount;
    /// Number of images that were lost because the receiver's queue was full.
    GenApi::IInteger* const StreamLostFrameReceptionQueueOverrunCount;
    /// Number of images that were lost because the queue to the application was full.
    GenApi::IInteger* const StreamLostFrameUserMessageQueueOverrunCount;
    /// Number of images of which nothing arrived.
    GenApi::IInteger* const StreamDroppedFrameCount;
    /// Number of buffers that wait to be filled.
    GenApi::IInteger* const StreamInputBufferCount;
    /// Number of filled buffers that wait to be fetched.
    GenApi::IInteger* const StreamOutputBufferCount;
    /// Whether the stream runs.
    GenApi::IBoolean* const StreamIsGrabbing;
    /// The most pieces of chunk data that an image can have.
    GenApi::IInteger* const StreamChunkCountMaximum;
    /// Buffers must begin at a multiple of this, in bytes.
    GenApi::IInteger* const StreamBufferAlignment;
    /// Whether the checksum of every image is tested.
    GenApi::IBoolean* const StreamCRCCheckEnable;
    /// Number of packets that arrived.
    GenApi::IInteger* const StreamReceivedPacketCount;
    /// Number of packets that didn't.
    GenApi::IInteger* const StreamMissedPacketCount;
    /// Whether missing packets are asked for again.
    GenApi::IBoolean* const StreamPacketResendEnable;
    /// How long to wait for a packet that was asked for again.
    GenApi::IInteger* const StreamPacketResendTimeout;
    /// How often packets of one image are asked for again at most.
    GenApi::IInteger* const StreamPacketResendMaxRequests;
    /// Number of requests for missing packets.
    GenApi::IInteger* const StreamPacketResendRequestCount;
    /// Number of requests that weren't answered in time.
    GenApi::IInteger* const StreamPacketResendRequestTimeoutCount;
    /// Number of packets that were asked for again.
    GenApi::IInteger* const StreamPacketResendRequestedPacketCount;
    /// Number of packets that arrived after being asked for again.
    GenApi::IInteger* const StreamPacketResendReceivedPacketCount;
    /// Number of packets that arrived twice.
    GenApi::IInteger* const StreamPacketsDuplicatedCount;
    /// Number of packets that didn't come in time.
    GenApi::IInteger* const StreamPacketsTimeoutCount;
    /// Number of packets that were asked for before the camera had them.
    GenApi::IInteger* const StreamPacketsNotYetAvailableCount;
    /// Number of packets that the camera couldn't send just then.
    GenApi::IInteger* const StreamPacketsTemporarilyUnavailableCount;
    /// Number of packets of an image.
    GenApi::IInteger* const StreamPacketsPerFrameCount;
    /// Number of packets that the camera no longer had.
    GenApi::IInteger* const StreamPacketsUnavailableCount;
    /// Number of packets that belonged to no image.
    GenApi::IInteger* const StreamPacketsRejectedCount;
    /// How long the latest image took to arrive.
    GenApi::IInteger* const StreamFrameReceptionTimeLast;
    /// The shortest time that an image took to arrive.
    GenApi::IInteger* const StreamFrameReceptionTimeMin;
    /// The longest time that an image took to arrive.
    GenApi::IInteger* const StreamFrameReceptionTimeMax;
    /// How long the latest image took to be processed.
    GenApi::IInteger* const StreamFrameProcessingTimeLast;
    /// The shortest time that an image took to be processed.
    GenApi::IInteger* const StreamFrameProcessingTimeMin;
    /// The longest time that an image took to be processed.
    GenApi::IInteger* const StreamFrameProcessingTimeMax;
    /// Sets the counters of the stream to 0.
    GenApi::ICommand* const StreamResetCounters;
    /// Whether the stream writes to the log.
    GenApi::IBoolean* const StreamLogMessagesEnable;
    /// Size of the pieces in which images are fetched from the USB bus, in bytes.
    GenApi::IInteger* const StreamBlockTransferSize;

private:
    // The classes that hold a view by value make it unbound, and the library binds it. Each copy of them has a view of its own,
    // so assigning a view changes nothing.
    friend class CameraInternal;
    friend class ICameraBase;
    TransportLayerStream();
    TransportLayerStream& operator=(GenApi::INodeMap& nodeMap);
    TransportLayerStream& operator=(const TransportLayerStream&) { return *this; }
};

} // namespace Vexmora
