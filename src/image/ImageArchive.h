#pragma once

#include <image/ImageImpl.h>
#include <image/OutputFile.h>
#include <image/PortableArchive.h>

#include <boost/serialization/string.hpp>
#include <boost/serialization/tracking.hpp>
#include <boost/serialization/version.hpp>

#include <fstream>
#include <ios>

// Tracked classes would be written with object ids, which no reader of these files expects.
BOOST_CLASS_TRACKING(Vexmora::ImageImpl, boost::serialization::track_never)
BOOST_CLASS_VERSION(Vexmora::ImageImpl, 9)

namespace Vexmora {

/// What an archive of images holds; kept with the archive (get_helper).
struct ImageArchiveContents
{
    bool withPixels = true;  ///< else they lie in the caller's memory
    bool isFollowed = false; ///< by another image, else the archive ends with this one
};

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
        archive << object;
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
    archive >> object;
} catch (const std::ios_base::failure&) {
    boost::serialization::throw_exception(
        boost::archive::archive_exception(boost::archive::archive_exception::input_stream_error));
}

} // namespace Vexmora
