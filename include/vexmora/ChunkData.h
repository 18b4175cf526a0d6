#pragma once

#include <vexmora/Export.h>

#include <cstdint>
#include <memory>

namespace Vexmora {

namespace GenApi {
class INodeMap;
}
class ChunkDataImpl;
class InferenceBoundingBoxResultImpl;

enum InferenceBoxType : int32_t {
    INFERENCE_BOX_TYPE_RECTANGLE = 0,
    INFERENCE_BOX_TYPE_CIRCLE,
    INFERENCE_BOX_TYPE_ROTATED_RECTANGLE
};

/// One object that the camera's neural network found. Only the shape of its type is filled; the camera's manual says what the
/// numbers of a shape mean.
struct InferenceBoundingBox
{
    InferenceBoxType boxType;
    int16_t classId;
    float confidence;
    int16_t rect[4];
    int16_t circle[3];
    int16_t rotatedRect[5];
};

/// The objects that the camera's neural network found in an image. Copies share them.
class VEXMORA_API InferenceBoundingBoxResult
{
public:
    InferenceBoundingBoxResult();
    /// Parses the bytes of a bounding-box chunk; boxes that don't fit into them are left out.
    InferenceBoundingBoxResult(const uint8_t* data, int64_t size);
    InferenceBoundingBoxResult(const InferenceBoundingBoxResult& other);
    ~InferenceBoundingBoxResult();
    InferenceBoundingBoxResult& operator=(const InferenceBoundingBoxResult& other);

    /// Of the chunk's layout.
    int8_t GetVersion() const;
    /// A negative count, as the camera sent it, means no boxes.
    int16_t GetBoxCount() const;
    /// Bytes of a box in the chunk.
    int8_t GetBoxSize() const;
    /// A box, or an empty one where there is none.
    InferenceBoundingBox GetBoxAt(uint16_t index) const;

private:
    friend class ChunkData;
    explicit InferenceBoundingBoxResult(std::shared_ptr<const InferenceBoundingBoxResultImpl> impl);

    std::shared_ptr<const InferenceBoundingBoxResultImpl> m_impl; // null: no boxes
};

/// What the camera says about one image. Values that the camera doesn't send are 0: switch them on with the features
/// ChunkModeActive, ChunkSelector and ChunkEnable. GetX gives the camera's feature ChunkX, in the same unit, and never throws.
///
/// The values are the image's own copy. Those of the features themselves belong to the image that the camera sent last, and hold
/// until it is released.
class VEXMORA_API IChunkData
{
public:
    virtual ~IChunkData() = default;

    /// Reads all values from a node map to which an image's chunk data is attached. Those that it doesn't have stay.
    /// @throws Exception: a chunk feature can't be read or is of another kind than its value here
    virtual void SetChunks(GenApi::INodeMap& nodeMap) = 0;

    /// Offset that the camera adds to the signal.
    virtual double GetBlackLevel() const = 0;
    /// Number of the frame, counted by the camera.
    virtual int64_t GetFrameID() const = 0;
    /// State of all inputs and outputs, one bit each.
    virtual int64_t GetLineStatusAll() const = 0;
    /// Bytes received on the serial port while the image was taken, SerialDataLength of them; null if none.
    virtual uint8_t* GetSerialData() const = 0;
    virtual int64_t GetCurrentDatarate() const = 0;
    /// Exposure time in microseconds.
    virtual double GetExposureTime() const = 0;
    virtual bool GetSerialReceiveOverflow() const = 0;
    /// Time at which the image was taken.
    virtual int64_t GetTimestamp() const = 0;
    virtual bool GetModeActive() const = 0;
    /// State of all inputs and outputs at the end of the exposure.
    virtual int64_t GetExposureEndLineStatusAll() const = 0;
    virtual int64_t GetWidth() const = 0;
    /// Length of the image part in bytes.
    virtual int64_t GetImage() const = 0;
    virtual int64_t GetHeight() const = 0;
    /// Gain of this image.
    virtual double GetGain() const = 0;
    /// Sequencer set that the image was taken with.
    virtual int64_t GetSequencerSetActive() const = 0;
    virtual double GetCompressionRatio() const = 0;
    /// Checksum of the image; IImage::CheckCRC compares it.
    virtual int64_t GetCRC() const = 0;
    virtual int64_t GetOffsetX() const = 0;
    virtual int64_t GetOffsetY() const = 0;
    virtual bool GetEnable() const = 0;
    virtual int64_t GetCompressionMode() const = 0;
    virtual int64_t GetSerialDataLength() const = 0;
    virtual int64_t GetPartSelector() const = 0;
    virtual int64_t GetPixelDynamicRangeMin() const = 0;
    virtual int64_t GetPixelDynamicRangeMax() const = 0;
    virtual int64_t GetTimestampLatchValue() const = 0;
    virtual int64_t GetCounterValue() const = 0;
    virtual double GetTimerValue() const = 0;
    virtual int64_t GetScanLineSelector() const = 0;
    virtual int64_t GetEncoderValue() const = 0;
    virtual int64_t GetLinePitch() const = 0;
    virtual int64_t GetTransferBlockID() const = 0;
    virtual int64_t GetTransferQueueCurrentBlockCount() const = 0;
    virtual int64_t GetStreamChannelID() const = 0;
    virtual double GetScan3dCoordinateScale() const = 0;
    virtual double GetScan3dCoordinateOffset() const = 0;
    virtual bool GetScan3dInvalidDataFlag() const = 0;
    virtual double GetScan3dInvalidDataValue() const = 0;
    virtual double GetScan3dAxisMin() const = 0;
    virtual double GetScan3dAxisMax() const = 0;
    virtual double GetScan3dTransformValue() const = 0;
    virtual double GetScan3dCoordinateReferenceValue() const = 0;
    virtual double GetScan3dFocalLength() const = 0;
    virtual double GetScan3dBaseline() const = 0;
    virtual double GetScan3dPrincipalPointU() const = 0;
    virtual double GetScan3dPrincipalPointV() const = 0;
    virtual int64_t GetStereoWidth() const = 0;
    virtual int64_t GetStereoHeight() const = 0;
    virtual double GetMinZ() const = 0;
    virtual double GetMaxZ() const = 0;
    virtual int64_t GetSmallPenalty() const = 0;
    virtual int64_t GetLargePenalty() const = 0;
    virtual int64_t GetUniquenessRatio() const = 0;
    virtual int64_t GetInferenceFrameId() const = 0;
    virtual int64_t GetInferenceResult() const = 0;
    virtual double GetInferenceConfidence() const = 0;
    /// Boxes that the camera's neural network found.
    virtual Vexmora::InferenceBoundingBoxResult GetInferenceBoundingBoxResult() const = 0;

protected:
    IChunkData() = default;
    IChunkData(const IChunkData&) = default;
    IChunkData& operator=(const IChunkData&) = default;
};

class VEXMORA_API ChunkData : public IChunkData
{
public:
    ChunkData();
    ChunkData(const ChunkData& other);
    ~ChunkData() override;
    ChunkData& operator=(const ChunkData& other);

    void SetChunks(GenApi::INodeMap& nodeMap) override;
    double GetBlackLevel() const override;
    int64_t GetFrameID() const override;
    int64_t GetLineStatusAll() const override;
    uint8_t* GetSerialData() const override;
    int64_t GetCurrentDatarate() const override;
    double GetExposureTime() const override;
    bool GetSerialReceiveOverflow() const override;
    int64_t GetTimestamp() const override;
    bool GetModeActive() const override;
    int64_t GetExposureEndLineStatusAll() const override;
    int64_t GetWidth() const override;
    int64_t GetImage() const override;
    int64_t GetHeight() const override;
    double GetGain() const override;
    int64_t GetSequencerSetActive() const override;
    double GetCompressionRatio() const override;
    int64_t GetCRC() const override;
    int64_t GetOffsetX() const override;
    int64_t GetOffsetY() const override;
    bool GetEnable() const override;
    int64_t GetCompressionMode() const override;
    int64_t GetSerialDataLength() const override;
    int64_t GetPartSelector() const override;
    int64_t GetPixelDynamicRangeMin() const override;
    int64_t GetPixelDynamicRangeMax() const override;
    int64_t GetTimestampLatchValue() const override;
    int64_t GetCounterValue() const override;
    double GetTimerValue() const override;
    int64_t GetScanLineSelector() const override;
    int64_t GetEncoderValue() const override;
    int64_t GetLinePitch() const override;
    int64_t GetTransferBlockID() const override;
    int64_t GetTransferQueueCurrentBlockCount() const override;
    int64_t GetStreamChannelID() const override;
    double GetScan3dCoordinateScale() const override;
    double GetScan3dCoordinateOffset() const override;
    bool GetScan3dInvalidDataFlag() const override;
    double GetScan3dInvalidDataValue() const override;
    double GetScan3dAxisMin() const override;
    double GetScan3dAxisMax() const override;
    double GetScan3dTransformValue() const override;
    double GetScan3dCoordinateReferenceValue() const override;
    double GetScan3dFocalLength() const override;
    double GetScan3dBaseline() const override;
    double GetScan3dPrincipalPointU() const override;
    double GetScan3dPrincipalPointV() const override;
    int64_t GetStereoWidth() const override;
    int64_t GetStereoHeight() const override;
    double GetMinZ() const override;
    double GetMaxZ() const override;
    int64_t GetSmallPenalty() const override;
    int64_t GetLargePenalty() const override;
    int64_t GetUniquenessRatio() const override;
    int64_t GetInferenceFrameId() const override;
    int64_t GetInferenceResult() const override;
    double GetInferenceConfidence() const override;
    Vexmora::InferenceBoundingBoxResult GetInferenceBoundingBoxResult() const override;

private:
    friend class ChunkDataInternal; // the library's way to the record

    std::unique_ptr<ChunkDataImpl> m_impl;
};

} // namespace Vexmora
