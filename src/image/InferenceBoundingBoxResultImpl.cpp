#include <image/InferenceBoundingBoxResultImpl.h>

#include <core/ByteReader.h>

namespace Vexmora {

// The chunk: version, count (16 bits), size of a box, boxes. A box: type, a byte that means nothing, class, confidence, numbers.
InferenceBoundingBoxResultImpl::InferenceBoundingBoxResultImpl(const uint8_t* data, int64_t size)
{
    const int64_t headerSize = 4;
    if (!data || size < headerSize)
        return;
    ByteReader chunk(std::span(data, size_t(size)));
    m_version = chunk.Read<int8_t>();
    m_boxCount = chunk.Read<int16_t>();
    m_boxSize = chunk.Read<int8_t>();
    try {
        for (int64_t i = 0; i < m_boxCount; ++i)
            m_boxes.push_back(ReadBox(chunk.At(uint64_t(i * m_boxSize)))); // a negative size leads outside too
    } catch (const ByteReader::Overrun&) {
        m_boxCount = int16_t(m_boxes.size()); // the boxes that fit are kept
    }
}

InferenceBoundingBox InferenceBoundingBoxResultImpl::ReadBox(ByteReader bytes)
{
    InferenceBoundingBox box = {};
    box.boxType = InferenceBoxType(bytes.Read<uint8_t>());
    bytes.Skip(1);
    box.classId = bytes.Read<int16_t>();
    box.confidence = bytes.Read<float>();
    const Shape shape = GetShape(box);
    for (int i = 0; i < shape.count; ++i)
        shape.values[i] = bytes.Read<int16_t>();
    return box;
}

InferenceBoundingBox InferenceBoundingBoxResultImpl::GetBoxAt(uint16_t index) const
{
    return index < m_boxes.size() ? m_boxes[index] : InferenceBoundingBox{};
}

InferenceBoundingBoxResultImpl::Shape InferenceBoundingBoxResultImpl::GetShape(InferenceBoundingBox& box)
{
    switch (box.boxType) {
    case INFERENCE_BOX_TYPE_RECTANGLE:
        return {box.rect, 4};
    case INFERENCE_BOX_TYPE_CIRCLE:
        return {box.circle, 3};
    case INFERENCE_BOX_TYPE_ROTATED_RECTANGLE:
        return {box.rotatedRect, 5};
    }
    return {nullptr, 0};
}

} // namespace Vexmora
