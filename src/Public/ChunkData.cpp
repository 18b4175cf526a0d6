/*
 * Holds the values that came with an image as chunks and hands them out one by one. SetChunks
 * fills the implementation from a node map through ChunkFeatures; the getters then return the
 * stored fields without going back to the map. They therefore show the state at the last
 * SetChunks, not that of the camera now. Each object owns its implementation, and copying an
 * object copies the values.
 */
#include <core/Failure.h>
#include <image/ChunkDataImpl.h>
#include <image/ChunkFeatures.h>
#include <vexmora/ChunkData.h>

namespace Vexmora {

static const Place here{"Public\\ChunkData.cpp", "Vexmora::ChunkData::"};

// Creates the implementation at once, because the getters use it without a check, even before
// SetChunks is called.
ChunkData::ChunkData()
    : m_impl(std::make_unique<ChunkDataImpl>())
{}

ChunkData::ChunkData(const ChunkData& other)
    : IChunkData(other)
    , m_impl(std::make_unique<ChunkDataImpl>(*other.m_impl))
{}

ChunkData::~ChunkData() = default;

ChunkData& ChunkData::operator=(const ChunkData& other)
{
    // Assigning an object to itself would only copy the values needlessly. Otherwise the new copy
    // is made before the old one is released, so a failed copy changes nothing.
    if (this != &other)
        m_impl = std::make_unique<ChunkDataImpl>(*other.m_impl);
    return *this;
}

void ChunkData::SetChunks(GenApi::INodeMap& nodeMap)
{
    // Writes into the existing implementation. Copies made earlier have their own and don't change
    // with it.
    Forward(here, "SetChunks", [&] { ChunkFeatures(nodeMap).Read(*m_impl); });
}

// Null when there is no serial data. Otherwise the pointer leads into this object's own storage,
// so it must not be used after the object is assigned to or destroyed, nor kept across SetChunks.
uint8_t* ChunkData::GetSerialData() const { return m_impl->SerialData.empty() ? nullptr : m_impl->SerialData.data(); }

InferenceBoundingBoxResult ChunkData::GetInferenceBoundingBoxResult() const
{
    // The result shares a parsed implementation that is constant, so it stays usable after this
    // object has changed or gone.
    return Vexmora::InferenceBoundingBoxResult(m_impl->InferenceBoundingBoxResult);
}

double ChunkData::GetBlackLevel() const { return m_impl->BlackLevel; }
int64_t ChunkData::GetFrameID() const { return m_impl->FrameID; }
int64_t ChunkData::GetLineStatusAll() const { return m_impl->LineStatusAll; }
int64_t ChunkData::GetCurrentDatarate() const { return m_impl->CurrentDatarate; }
double ChunkData::GetExposureTime() const { return m_impl->ExposureTime; }
bool ChunkData::GetSerialReceiveOverflow() const { return m_impl->SerialReceiveOverflow; }
// Returned as stored, with no conversion of units; so are the other times here.
int64_t ChunkData::GetTimestamp() const { return m_impl->Timestamp; }
bool ChunkData::GetModeActive() const { return m_impl->ModeActive; }
int64_t ChunkData::GetExposureEndLineStatusAll() const { return m_impl->ExposureEndLineStatusAll; }
int64_t ChunkData::GetWidth() const { return m_impl->Width; }
// A number like the other chunks, not a pointer to pixels.
int64_t ChunkData::GetImage() const { return m_impl->Image; }
int64_t ChunkData::GetHeight() const { return m_impl->Height; }
double ChunkData::GetGain() const { return m_impl->Gain; }
int64_t ChunkData::GetSequencerSetActive() const { return m_impl->SequencerSetActive; }
double ChunkData::GetCompressionRatio() const { return m_impl->CompressionRatio; }
// Only the stored value: nothing is computed or compared with the image here.
int64_t ChunkData::GetCRC() const { return m_impl->CRC; }
int64_t ChunkData::GetOffsetX() const { return m_impl->OffsetX; }
int64_t ChunkData::GetOffsetY() const { return m_impl->OffsetY; }
bool ChunkData::GetEnable() const { return m_impl->Enable; }
int64_t ChunkData::GetCompressionMode() const { return m_impl->CompressionMode; }
// A field of its own, not the size of the buffer behind GetSerialData. Whether that pointer is
// null depends on the buffer, not on this number.
int64_t ChunkData::GetSerialDataLength() const { return m_impl->SerialDataLength; }
// Reports which part was selected when the chunks were read. Reading it, or the scan line selector
// below, selects nothing.
int64_t ChunkData::GetPartSelector() const { return m_impl->PartSelector; }
int64_t ChunkData::GetPixelDynamicRangeMin() const { return m_impl->PixelDynamicRangeMin; }
int64_t ChunkData::GetPixelDynamicRangeMax() const { return m_impl->PixelDynamicRangeMax; }
// Stored apart from Timestamp; neither is derived from the other here.
int64_t ChunkData::GetTimestampLatchValue() const { return m_impl->TimestampLatchValue; }
int64_t ChunkData::GetCounterValue() const { return m_impl->CounterValue; }
double ChunkData::GetTimerValue() const { return m_impl->TimerValue; }
int64_t ChunkData::GetScanLineSelector() const { return m_impl->ScanLineSelector; }
int64_t ChunkData::GetEncoderValue() const { return m_impl->EncoderValue; }
int64_t ChunkData::GetLinePitch() const { return m_impl->LinePitch; }
int64_t ChunkData::GetTransferBlockID() const { return m_impl->TransferBlockID; }
int64_t ChunkData::GetTransferQueueCurrentBlockCount() const { return m_impl->TransferQueueCurrentBlockCount; }
int64_t ChunkData::GetStreamChannelID() const { return m_impl->StreamChannelID; }
// Scale and offset are handed out for the caller to use; no getter here applies them to other
// values.
double ChunkData::GetScan3dCoordinateScale() const { return m_impl->Scan3dCoordinateScale; }
double ChunkData::GetScan3dCoordinateOffset() const { return m_impl->Scan3dCoordinateOffset; }
bool ChunkData::GetScan3dInvalidDataFlag() const { return m_impl->Scan3dInvalidDataFlag; }
// Returned whatever GetScan3dInvalidDataFlag says, so the flag has to be asked separately.
double ChunkData::GetScan3dInvalidDataValue() const { return m_impl->Scan3dInvalidDataValue; }
double ChunkData::GetScan3dAxisMin() const { return m_impl->Scan3dAxisMin; }
double ChunkData::GetScan3dAxisMax() const { return m_impl->Scan3dAxisMax; }
double ChunkData::GetScan3dTransformValue() const { return m_impl->Scan3dTransformValue; }
double ChunkData::GetScan3dCoordinateReferenceValue() const { return m_impl->Scan3dCoordinateReferenceValue; }
double ChunkData::GetScan3dFocalLength() const { return m_impl->Scan3dFocalLength; }
double ChunkData::GetScan3dBaseline() const { return m_impl->Scan3dBaseline; }
double ChunkData::GetScan3dPrincipalPointU() const { return m_impl->Scan3dPrincipalPointU; }
double ChunkData::GetScan3dPrincipalPointV() const { return m_impl->Scan3dPrincipalPointV; }
int64_t ChunkData::GetStereoWidth() const { return m_impl->StereoWidth; }
int64_t ChunkData::GetStereoHeight() const { return m_impl->StereoHeight; }
double ChunkData::GetMinZ() const { return m_impl->MinZ; }
double ChunkData::GetMaxZ() const { return m_impl->MaxZ; }
int64_t ChunkData::GetSmallPenalty() const { return m_impl->SmallPenalty; }
int64_t ChunkData::GetLargePenalty() const { return m_impl->LargePenalty; }
int64_t ChunkData::GetUniquenessRatio() const { return m_impl->UniquenessRatio; }
// Separate from GetFrameID: compare the two before matching a result to an image.
int64_t ChunkData::GetInferenceFrameId() const { return m_impl->InferenceFrameId; }
int64_t ChunkData::GetInferenceResult() const { return m_impl->InferenceResult; }
double ChunkData::GetInferenceConfidence() const { return m_impl->InferenceConfidence; }

} // namespace Vexmora
