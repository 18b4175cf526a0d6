#pragma once

#include <image/SerializeFields.h>
#include <vexmora/ChunkData.h>

#include <cstdint>
#include <vector>

namespace Vexmora {

class ByteReader;

/// The parsed bounding-box chunk. It doesn't change once it was handed out.
class InferenceBoundingBoxResultImpl
{
public:
    InferenceBoundingBoxResultImpl() = default;
    InferenceBoundingBoxResultImpl(const uint8_t* data, int64_t size);

    int8_t GetVersion() const { return m_version; }
    int16_t GetBoxCount() const { return m_boxCount; }
    int8_t GetBoxSize() const { return m_boxSize; }
    InferenceBoundingBox GetBoxAt(uint16_t index) const;

    /// The fields in the order of image files.
    template <class Archive>
    void serialize(Archive& archive)
    {
        SerializeFields(archive, m_boxCount, m_version, m_boxSize);
        if (Archive::is_loading::value)
            m_boxes.clear();
        for (int i = 0; i < m_boxCount; ++i) {
            if (Archive::is_loading::value)
                m_boxes.push_back({});
            InferenceBoundingBox& box = m_boxes[i];
            int32_t type = box.boxType;
            SerializeFields(archive, type, box.classId, box.confidence);
            box.boxType = InferenceBoxType(type);
            const Shape shape = GetShape(box);
            for (int value = 0; value < shape.count; ++value)
                SerializeFields(archive, shape.values[value]);
            if constexpr (Archive::is_loading::value)
                if (archive.HasFailed())
                    break;
        }
    }

private:
    struct Shape
    {
        int16_t* values;
        int count;
    };
    /// The numbers that a box of its type has.
    static Shape GetShape(InferenceBoundingBox& box);
    static InferenceBoundingBox ReadBox(ByteReader bytes);

    int8_t m_version = 0;
    int16_t m_boxCount = 0; ///< as many boxes follow, none when it is negative
    int8_t m_boxSize = 0;
    std::vector<InferenceBoundingBox> m_boxes;
};

} // namespace Vexmora
