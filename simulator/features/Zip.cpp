#include <simulator/features/Zip.h>

#include <simulator/base/Failure.h>
#include <simulator/base/Numbers.h>

#include <zlib.h>

namespace Simulator {
namespace {

std::string Deflate(std::string_view content)
{
    constexpr int rawDeflate = -MAX_WBITS, defaultMemory = 8;
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, rawDeflate, defaultMemory, Z_DEFAULT_STRATEGY) != Z_OK)
        Refuse(GC_ERR_OUT_OF_MEMORY, "Can't compress the description");
    std::string out(deflateBound(&stream, content.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(content.data()));
    stream.avail_in = static_cast<uInt>(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(out.data());
    stream.avail_out = static_cast<uInt>(out.size());
    deflate(&stream, Z_FINISH);
    out.resize(stream.total_out);
    deflateEnd(&stream);
    return out;
}

} // namespace

std::string Zip(std::string_view fileName, std::string_view content)
{
    const auto put = [](std::string& out, uint64_t value, size_t size) { out += NumberBytes(value, size, false); };
    constexpr uint64_t localFile = 0x04034b50, directoryEntry = 0x02014b50, directoryEnd = 0x06054b50;
    constexpr uint64_t version = 20, deflated = 8, noTime = 0x00210000;
    const std::string data = Deflate(content);
    const uLong checksum = crc32(0, reinterpret_cast<const Bytef*>(content.data()), static_cast<uInt>(content.size()));

    std::string about; // what the file's head and its entry in the directory have in common
    put(about, version, 2);
    put(about, 0, 2);
    put(about, deflated, 2);
    put(about, noTime, 4);
    put(about, checksum, 4);
    put(about, data.size(), 4);
    put(about, content.size(), 4);
    put(about, fileName.size(), 2);
    put(about, 0, 2);

    std::string archive;
    put(archive, localFile, 4);
    archive.append(about).append(fileName).append(data);
    const size_t directory = archive.size();
    put(archive, directoryEntry, 4);
    put(archive, version, 2);
    archive += about;
    archive.append(2 + 2 + 2 + 4 + 4, '\0'); // comment, disk, attributes, offset of the file
    archive += fileName;
    const size_t directorySize = archive.size() - directory;
    put(archive, directoryEnd, 4);
    put(archive, 0, 2 + 2);
    put(archive, 1, 2);
    put(archive, 1, 2);
    put(archive, directorySize, 4);
    put(archive, directory, 4);
    put(archive, 0, 2);
    return archive;
}

} // namespace Simulator
