/*
 * Copies the chunk features of a node map into the plain record of an image. The constructor looks
 * the nodes up by name once and pairs most of them with the field they fill, using a fixed table;
 * Read then goes through these pairs for an image. Features that need more than a plain copy are
 * handled by name: the frame ID with its substitute, the serial data with its length, and the
 * bounding boxes. A feature that isn't readable leaves its field alone.
 */
#include <image/ChunkFeatures.h>

#include <GenApi/Access.h>
#include <core/Failure.h>
#include <image/ChunkDataImpl.h>

#include <algorithm>
#include <limits>

namespace Vexmora {

using namespace GenApi;
using GenICam::gcstring;

static const Place here{"ChunkFeatures.cpp", "Vexmora::ChunkDataImpl::"};

namespace {

// Ties a node's name to the field it fills. The type of the field also selects the kind of node
// that is looked up, so a new row needs a field whose type suits the feature.
struct Row
{
    gcstring name;
    std::variant<double ChunkDataImpl::*, int64_t ChunkDataImpl::*, bool ChunkDataImpl::*> field;
};

/// The chunk features in the order in which they are read. After a failure the later fields keep their values.
const std::vector<Row>& GetTable()
{
    // Never destroyed: images may come until the process ends
    static const auto& rows = *new std::vector<Row>{
        {"ChunkCurrentDatarate", &ChunkDataImpl::CurrentDatarate},
        {"ChunkExposureTime", &ChunkDataImpl::ExposureTime},
        {"ChunkSerialReceiveOverflow", &ChunkDataImpl::SerialReceiveOverflow},
        {"ChunkTimestamp", &ChunkDataImpl::Timestamp},
        {"ChunkModeActive", &ChunkDataImpl::ModeActive},
        {"ChunkExposureEndLineStatusAll", &ChunkDataImpl::ExposureEndLineStatusAll},
        {"ChunkWidth", &ChunkDataImpl::Width},
        {"ChunkImage", &ChunkDataImpl::Image},
        {"ChunkHeight", &ChunkDataImpl::Height},
        {"ChunkGain", &ChunkDataImpl::Gain},
        {"ChunkSequencerSetActive", &ChunkDataImpl::SequencerSetActive},
        {"ChunkCompressionRatio", &ChunkDataImpl::CompressionRatio},
        {"ChunkCRC", &ChunkDataImpl::CRC},
        {"ChunkOffsetX", &ChunkDataImpl::OffsetX},
        {"ChunkOffsetY", &ChunkDataImpl::OffsetY},
        {"ChunkEnable", &ChunkDataImpl::Enable},
        {"ChunkCompressionMode", &ChunkDataImpl::CompressionMode},
        {"ChunkPartSelector", &ChunkDataImpl::PartSelector},
        {"ChunkPixelDynamicRangeMin", &ChunkDataImpl::PixelDynamicRangeMin},
        {"ChunkPixelDynamicRangeMax", &ChunkDataImpl::PixelDynamicRangeMax},
        {"ChunkTimestampLatchValue", &ChunkDataImpl::TimestampLatchValue},
        {"ChunkCounterValue", &ChunkDataImpl::CounterValue},
        {"ChunkTimerValue", &ChunkDataImpl::TimerValue},
        {"ChunkScanLineSelector", &ChunkDataImpl::ScanLineSelector},
        {"ChunkEncoderValue", &ChunkDataImpl::EncoderValue},
        {"ChunkLinePitch", &ChunkDataImpl::LinePitch},
        {"ChunkTransferBlockID", &ChunkDataImpl::TransferBlockID},
        {"ChunkTransferQueueCurrentBlockCount", &ChunkDataImpl::TransferQueueCurrentBlockCount},
        {"ChunkStreamChannelID", &ChunkDataImpl::StreamChannelID},
        {"ChunkScan3dCoordinateScale", &ChunkDataImpl::Scan3dCoordinateScale},
        {"ChunkScan3dCoordinateOffset", &ChunkDataImpl::Scan3dCoordinateOffset},
        {"ChunkScan3dInvalidDataFlag", &ChunkDataImpl::Scan3dInvalidDataFlag},
        {"ChunkScan3dInvalidDataValue", &ChunkDataImpl::Scan3dInvalidDataValue},
        {"ChunkScan3dAxisMin", &ChunkDataImpl::Scan3dAxisMin},
        {"ChunkScan3dAxisMax", &ChunkDataImpl::Scan3dAxisMax},
        {"ChunkScan3dTransformValue", &ChunkDataImpl::Scan3dTransformValue},
        {"ChunkScan3dCoordinateReferenceValue", &ChunkDataImpl::Scan3dCoordinateReferenceValue},
        {"ChunkScan3dFocalLength", &ChunkDataImpl::Scan3dFocalLength},
        {"ChunkScan3dBaseline", &ChunkDataImpl::Scan3dBaseline},
        {"ChunkScan3dPrincipalPointU", &ChunkDataImpl::Scan3dPrincipalPointU},
        {"ChunkScan3dPrincipalPointV", &ChunkDataImpl::Scan3dPrincipalPointV},
        {"ChunkStereoWidth", &ChunkDataImpl::StereoWidth},
        {"ChunkStereoHeight", &ChunkDataImpl::StereoHeight},
        {"ChunkMinZ", &ChunkDataImpl::MinZ},
        {"ChunkMaxZ", &ChunkDataImpl::MaxZ},
        {"ChunkSmallPenalty", &ChunkDataImpl::SmallPenalty},
        {"ChunkLargePenalty", &ChunkDataImpl::LargePenalty},
        {"ChunkUniquenessRatio", &ChunkDataImpl::UniquenessRatio},
        {"ChunkInferenceFrameId", &ChunkDataImpl::InferenceFrameId},
        {"ChunkInferenceResult", &ChunkDataImpl::InferenceResult},
        {"ChunkInferenceConfidence", &ChunkDataImpl::InferenceConfidence},
    };
    return rows;
}

// Reads as many bytes as the register has, but at most maxLength. With a limit of 16, a register
// of 40 bytes gives 16; a negative length counts as zero and gives an empty vector without a read.
std::vector<uint8_t> ReadRegister(const CRegisterPtr& chunk, int64_t maxLength)
{
    std::vector<uint8_t> bytes(size_t(std::clamp<int64_t>(chunk->GetLength(), 0, maxLength)));
    if (!bytes.empty())
        chunk->Get(bytes.data(), int64_t(bytes.size()), false, false);
    return bytes;
}

} // namespace

template <class Interface>
bool ChunkFeatures::Feature<Interface>::IsReadable() const
{
    // The namespace must be named, because the member function of the same name hides the free
    // one.
    return GenApi::IsReadable(node);
}

// Gives false and leaves the value untouched when the node isn't readable, which lets callers try
// another node or keep what they have. Readability is asked on each call, as it can change from
// image to image.
template <class Interface>
template <class T>
bool ChunkFeatures::Feature<Interface>::Read(T& value) const
{
    if (!IsReadable())
        return false;
    value = typed->GetValue(false, false);
    return true;
}

// The features refer to nodes that the node map owns, so the node map must outlive this object.
ChunkFeatures::ChunkFeatures(INodeMap& nodeMap)
    : m_blackLevel(nodeMap, "ChunkBlackLevel")
    , m_frameID(nodeMap, "ChunkFrameID")
    , m_frameCounter(nodeMap, "ChunkFrameCounter")
    , m_lineStatusAll(nodeMap, "ChunkLineStatusAll")
    , m_serialData(nodeMap, "ChunkSerialData")
    , m_serialDataLength(nodeMap, "ChunkSerialDataLength")
    , m_boundingBoxes(nodeMap, "ChunkInferenceBoundingBoxResult")
{
    // Deduces the value type from the member pointer: the row for Gain gives a Source of double,
    // the one for Width a Source of int64_t. The name and field stay paired under that one type.
    const auto add = [&]<class T>(const gcstring& name, T ChunkDataImpl::*field) {
        m_others.push_back(Source<T>{{nodeMap, name}, field});
    };
    // Keeps the order of the table, which is thus the order of reading.
    for (const Row& row : GetTable())
        std::visit([&](auto field) { add(row.name, field); }, row.field);
}

// Fields without a readable chunk keep what the record held before, so a record used again can
// still show values of an earlier image.
void ChunkFeatures::Read(ChunkDataImpl& chunkData) const
{
    Forward(here, "SetChunks", [&] {
        m_blackLevel.Read(chunkData.BlackLevel);
        // The frame counter is only a substitute: it isn't read when the frame ID is readable.
        if (!m_frameID.Read(chunkData.FrameID))
            m_frameCounter.Read(chunkData.FrameID);
        m_lineStatusAll.Read(chunkData.LineStatusAll);
        ReadSerialData(chunkData);
        // Each entry carries its own value type, so the visit reads into a field of just that
        // type, with no conversion.
        for (const auto& other : m_others)
            std::visit([&](const auto& source) { source.feature.Read(chunkData.*source.field); }, other);
        if (m_boundingBoxes.IsReadable()) {
            const std::vector<uint8_t> bytes = ReadRegister(m_boundingBoxes.typed, std::numeric_limits<uint32_t>::max());
            // A new object is made for each image, so records that share the earlier result keep
            // it unchanged. A readable but empty register gives a result made from zero bytes, not
            // a null pointer.
            chunkData.InferenceBoundingBoxResult =
                std::make_shared<InferenceBoundingBoxResultImpl>(bytes.data(), int64_t(bytes.size()));
        }
    });
}

void ChunkFeatures::ReadSerialData(ChunkDataImpl& chunkData) const
{
    // Starts from the length in the record, which remains in use when the data chunk is readable
    // but the length chunk isn't.
    int64_t length = chunkData.SerialDataLength;
    // The length is read first, whatever the state of the data chunk. Only when neither is
    // readable does the record keep its old serial data.
    if (!m_serialDataLength.Read(length) && !m_serialData.IsReadable())
        return;
    chunkData.SerialData.clear(); // after a failure there is none, rather than that of an earlier image
    chunkData.SerialDataLength = 0;
    // Zero and negative lengths skip the read. A length of -1 is stored as it is, beside empty
    // data.
    if (length > 0) {
        chunkData.SerialData = ReadRegister(m_serialData.IsReadable() ? m_serialData.typed : CRegisterPtr(),
                                            std::min<int64_t>(length, std::numeric_limits<uint32_t>::max()));
        // The length follows the bytes really read: if the camera says 100 but the register has
        // 64, both the data and the stored length are 64.
        length = int64_t(chunkData.SerialData.size());
    }
    // Stored last, so that a read that throws leaves a length of zero, in keeping with the emptied
    // data.
    chunkData.SerialDataLength = length;
}

} // namespace Vexmora
