/*
 * Holds the chunk values of one image and moves them to and from image files. One set of templates
 * both saves and loads, so the order of the arguments is the file format itself. A caller runs
 * SerializeStart, handles the bytes of the serial data itself, then runs SerializeMiddle and
 * SerializeEnd, giving both the same file version.
 */
#pragma once

#include <image/InferenceBoundingBoxResultImpl.h>
#include <image/SerializeFields.h>

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

namespace Vexmora {

/// What a camera says about one image, one field per chunk feature. A plain value: nothing refers back to the camera.
class ChunkDataImpl
{
public:
    double BlackLevel = 0;
    // Filled from the frame counter chunk when the camera has no readable frame ID chunk.
    int64_t FrameID = 0;
    int64_t LineStatusAll = 0;
    std::vector<uint8_t> SerialData;
    int64_t CurrentDatarate = 0;
    double ExposureTime = 0;
    bool SerialReceiveOverflow = false;
    int64_t Timestamp = 0;
    bool ModeActive = false;
    int64_t ExposureEndLineStatusAll = 0;
    int64_t Width = 0;
    int64_t Image = 0;
    int64_t Height = 0;
    double Gain = 0;
    int64_t SequencerSetActive = 0;
    double CompressionRatio = 0;
    int64_t CRC = 0;
    int64_t OffsetX = 0;
    int64_t OffsetY = 0;
    bool Enable = false;
    int64_t CompressionMode = 0;
    int64_t SerialDataLength = 0; ///< as the camera says it: SerialData is empty when it is negative
    int64_t PartSelector = 0;
    int64_t PixelDynamicRangeMin = 0;
    int64_t PixelDynamicRangeMax = 0;
    int64_t TimestampLatchValue = 0;
    int64_t CounterValue = 0;
    double TimerValue = 0;
    int64_t ScanLineSelector = 0;
    int64_t EncoderValue = 0;
    int64_t LinePitch = 0;
    int64_t TransferBlockID = 0;
    int64_t TransferQueueCurrentBlockCount = 0;
    int64_t StreamChannelID = 0;
    double Scan3dCoordinateScale = 0;
    double Scan3dCoordinateOffset = 0;
    bool Scan3dInvalidDataFlag = false;
    double Scan3dInvalidDataValue = 0;
    double Scan3dAxisMin = 0;
    double Scan3dAxisMax = 0;
    double Scan3dTransformValue = 0;
    double Scan3dCoordinateReferenceValue = 0;
    double Scan3dFocalLength = 0;
    double Scan3dBaseline = 0;
    double Scan3dPrincipalPointU = 0;
    double Scan3dPrincipalPointV = 0;
    int64_t StereoWidth = 0;
    int64_t StereoHeight = 0;
    double MinZ = 0;
    double MaxZ = 0;
    int64_t SmallPenalty = 0;
    int64_t LargePenalty = 0;
    int64_t UniquenessRatio = 0;
    int64_t InferenceFrameId = 0;
    int64_t InferenceResult = 0;
    double InferenceConfidence = 0;
    // Copies of the record share this object, so it is const and is replaced as a whole, never
    // changed in place.
    std::shared_ptr<const InferenceBoundingBoxResultImpl> InferenceBoundingBoxResult; ///< null: no boxes

    // The fields in the order of image files; those that came later only from their version on. The bytes of the serial data
    // stand between the start and the middle, which ends with their length.
    template <class Archive>
    void SerializeStart(Archive& archive)
    {
        SerializeFields(archive, BlackLevel, FrameID, LineStatusAll);
    }
    // The length of the serial data is the last field here, after the bytes themselves, so a
    // loader can't take from it how many bytes to read.
    template <class Archive>
    void SerializeMiddle(Archive& archive, unsigned version);
    template <class Archive>
    void SerializeEnd(Archive& archive, unsigned version);
};

template <class Archive>
void ChunkDataImpl::SerializeMiddle(Archive& archive, unsigned version)
{
    // Files of version 4 and later have these flags, and those from version 6 also the data rate
    // below. A version 5 file thus goes from the flags straight to ExposureTime. Loading an older
    // file leaves the absent fields as they were, which is their defaults in a new record.
    if (version > 3)
        SerializeFields(archive, Scan3dInvalidDataFlag, Enable, ModeActive, SerialReceiveOverflow);
    if (version > 5)
        SerializeFields(archive, CurrentDatarate);
    // The order differs from that of the declarations above. Moving, adding or removing a name
    // without a version check makes existing files load into the wrong fields.
    SerializeFields(archive, ExposureTime, Timestamp, ExposureEndLineStatusAll, Width, Image, Height, Gain, SequencerSetActive,
                    CompressionRatio, CRC, OffsetX, OffsetY, CompressionMode, SerialDataLength);
}

template <class Archive>
void ChunkDataImpl::SerializeEnd(Archive& archive, unsigned version)
{
    SerializeFields(archive, PartSelector, PixelDynamicRangeMin, PixelDynamicRangeMax, TimestampLatchValue, CounterValue,
                    TimerValue, ScanLineSelector, EncoderValue, LinePitch, TransferBlockID, TransferQueueCurrentBlockCount,
                    StreamChannelID, Scan3dCoordinateScale, Scan3dCoordinateOffset, Scan3dInvalidDataValue, Scan3dAxisMin,
                    Scan3dAxisMax, Scan3dTransformValue, Scan3dCoordinateReferenceValue, InferenceFrameId, InferenceResult,
                    InferenceConfidence);
    // Works on a copy, since the shared object is const. A null pointer is written as an empty
    // result, so this part stands in the file in either case and the fields after it keep their
    // place.
    auto boxes = InferenceBoundingBoxResult ? *InferenceBoundingBoxResult : InferenceBoundingBoxResultImpl();
    boxes.serialize(archive);
    // Only loading stores the copy; saving leaves the record unchanged. After loading the pointer
    // is never null, even when the file was written from a record without boxes.
    if constexpr (Archive::is_loading::value)
        InferenceBoundingBoxResult = std::make_shared<InferenceBoundingBoxResultImpl>(std::move(boxes));
    // From version 9 on. A version 8 file ends with the boxes, and the stereo fields keep their
    // values.
    if (version > 8) {
        SerializeFields(archive, LargePenalty, StereoWidth, Scan3dBaseline, MaxZ, UniquenessRatio, MinZ, StereoHeight,
                        Scan3dPrincipalPointU, Scan3dPrincipalPointV, SmallPenalty, Scan3dFocalLength);
    }
}

/// Gives the library access to the record behind a ChunkData.
class ChunkDataInternal
{
public:
    // The ChunkData must have a record, as the pointer isn't checked. The reference is valid only
    // as long as that record.
    static ChunkDataImpl& GetImpl(ChunkData& chunkData) { return *chunkData.m_impl; }
    static const ChunkDataImpl& GetImpl(const ChunkData& chunkData) { return *chunkData.m_impl; }
};

} // namespace Vexmora
