#pragma once

#include <image/ImageImpl.h>
#include <image/OutputFile.h>
#include <image/PortableArchive.h>
#include <image/SerializeFields.h>

#include <boost/serialization/string.hpp>

#include <fstream>
#include <ios>
#include <utility>

namespace Vexmora {

class ImageListImpl;

/// What an archive says of a class, in front of its first object.
struct ClassRecord
{
    uint32_t version;
    bool hasIds = false; ///< in front of each object; files of this library never have them
    bool isPassed = false;
};

/// What an archive of images holds; kept with the archive (get_helper).
struct ImageArchiveContents
{
    bool withPixels = true;  ///< else they lie in the caller's memory
    bool isFollowed = false; ///< by another image, else the archive ends with this one
    /// Bytes that loading may still add, for pixels that incomplete images lack.
    uint64_t mostAdded = 1 << 30;

    ClassRecord images{9};
    ClassRecord lists{3};
    uint32_t idCount = 0; ///< ids that were read

    ClassRecord& GetRecord(const ImageImpl&) { return images; }
    ClassRecord& GetRecord(const ImageListImpl&) { return lists; }
};

/// Writes an object to an archive or reads it from one, as the archive's operators do it for classes with a version. Those
/// operators use static objects, which are destroyed when the process ends, while threads may still save and load.
template <class Archive, class Object>
void SerializeObject(Archive& archive, Object& object)
{
    auto& contents = archive.template get_helper<ImageArchiveContents>();
    ClassRecord& record = contents.GetRecord(object);
    if (!std::exchange(record.isPassed, true))
        SerializeFields(archive, record.hasIds, record.version);
    if constexpr (Archive::is_loading::value) {
        if (record.hasIds) {
            uint32_t id = 0;
            archive.load(id);
            archive.Require(id >= contents.idCount++); // else it stands for an earlier object, and nothing follows
        }
    }
    object.serialize(archive, record.version);
}

/// Tests that an image still has what its record holds. Done before a file is opened, it spares an earlier one of that name.
/// @throws Exception VEXMORA_ERR_INVALID_BUFFER
void RequireArchivable(const ImageImpl& image);

/// Makes an object the contents of a new file. All of it has been written when this returns.
/// @throws boost::archive::archive_exception
template <class Object>
void SaveArchive(const char* path, const Object& object)
{
    OutputFile file(path);
    {
        portable_binary_oarchive archive(file, 0);
        SerializeObject(archive, const_cast<Object&>(object)); // only read
    }
    if (!file.Close())
        boost::serialization::throw_exception(
            boost::archive::archive_exception(boost::archive::archive_exception::output_stream_error));
}

/// Reads an object from a file that SaveArchive has written.
/// @throws boost::archive::archive_exception
template <class Object>
void LoadArchive(std::filebuf& file, Object& object)
try {
    portable_binary_iarchive archive(file, 0);
    SerializeObject(archive, object);
} catch (const std::ios_base::failure&) {
    boost::serialization::throw_exception(
        boost::archive::archive_exception(boost::archive::archive_exception::input_stream_error));
}

} // namespace Vexmora
