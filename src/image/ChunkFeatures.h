#pragma once

#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/GenApi/Pointer.h>

#include <cstdint>
#include <type_traits>
#include <variant>
#include <vector>

namespace Vexmora {

class ChunkDataImpl;

/// The chunk features of a node map, which has to outlive them. Finding them takes longer than reading them: whoever reads many
/// images keeps them.
class ChunkFeatures
{
public:
    explicit ChunkFeatures(GenApi::INodeMap& nodeMap);

    /// Reads those that the camera has and sends with the present image; the other fields keep their values.
    void Read(ChunkDataImpl& chunkData) const;

private:
    /// Kind of the features that hold such a value.
    template <class T>
    using InterfaceOf = std::conditional_t<std::is_same_v<T, double>, GenApi::IFloat,
                                           std::conditional_t<std::is_same_v<T, bool>, GenApi::IBoolean, GenApi::IInteger>>;

    template <class Interface>
    struct Feature
    {
        Feature(GenApi::INodeMap& nodeMap, const GenICam::gcstring& name)
            : node(nodeMap.GetNode(name))
            , typed(node)
        {}
        bool IsReadable() const;
        /// Gives whether there was a value to read.
        template <class T>
        bool Read(T& value) const;

        GenApi::INode* node;               // null when the camera lacks the feature
        GenApi::CPointer<Interface> typed; // null also when the feature is of another kind
    };

    template <class T>
    struct Source
    {
        Feature<InterfaceOf<T>> feature;
        T ChunkDataImpl::*field;
    };

    void ReadSerialData(ChunkDataImpl& chunkData) const;

    Feature<GenApi::IFloat> m_blackLevel;
    Feature<GenApi::IInteger> m_frameID, m_frameCounter, m_lineStatusAll;
    Feature<GenApi::IRegister> m_serialData;
    Feature<GenApi::IInteger> m_serialDataLength;
    std::vector<std::variant<Source<double>, Source<int64_t>, Source<bool>>> m_others;
    Feature<GenApi::IRegister> m_boundingBoxes;
};

} // namespace Vexmora
