#include <image/InferenceBoundingBoxResultImpl.h>

#include <cstring>

namespace Vexmora {

// The chunk: version, count (16 bits), size of a box, boxes. A box: type, a byte that means nothing, class, confidence, numbers.
static const int64_t headerSize = 4;
static const int64_t boxHeaderSize = 8;

InferenceBoundingBoxResultImpl::InferenceBoundingBoxResultImpl(const uint8_t* data, int64_t size)
{
    if (!data || size < headerSize)
        return;
    m_version = int8_t(data[0]);
    std::memcpy(&m_boxCount, data + 1, sizeof(m_boxCount));
    m_boxSize = int8_t(data[3]);

    int64_t offset = headerSize;
    for (int i = 0; i < m_boxCount; ++i, offset += m_boxSize) {
        InferenceBoundingBox box = {};
        if (offset < headerSize || offset > size - boxHeaderSize)
            break;
        box.boxType = InferenceBoxType(data[offset]);
        std::memcpy(&box.classId, data + offset + 2, sizeof(box.classId));
        std::memcpy(&box.confidence, data + offset + 4, sizeof(box.confidence));
        const Shape shape = GetShape(box);
        const int64_t shapeSize = shape.count * int64_t(sizeof(int16_t));
        if (shapeSize > size - boxHeaderSize - offset)
            break;
        if (shape.count > 0)
            std::memcpy(shape.values, data + offset + boxHeaderSize, size_t(shapeSize));
        m_boxes.push_back(box);
    }
    if (m_boxCount > 0)
        m_boxCount = int16_t(m_boxes.size());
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
