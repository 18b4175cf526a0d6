/*
 * Stores integers as a count byte and the bytes of the magnitude, and builds strings, class names
 * and the header on that. The writer's constructor writes the header and a byte of byte-order
 * flags; the reader's takes its byte order from that byte, not from its caller. Failures go
 * through Fail, which throws, or in a trial remembers the first one until Restart. MemoryStreamBuf
 * lets an archive work on a plain block of memory.
 */
#include <image/PortableArchive.h>

#include <boost/archive/impl/basic_binary_iprimitive.ipp>
#include <boost/archive/impl/basic_binary_oprimitive.ipp>

#include <algorithm>
#include <bit>
#include <cstring>
#include <utility>

namespace boost::archive {

// Instantiated here, as the .ipp files above hold the members' definitions.
template class basic_binary_oprimitive<Vexmora::portable_binary_oarchive, char, std::char_traits<char>>;
template class basic_binary_iprimitive<Vexmora::portable_binary_iarchive, char, std::char_traits<char>>;

} // namespace boost::archive

namespace Vexmora {

using boost::archive::archive_exception;

// save_impl and load_impl need it too: a magnitude's first bytes in memory must be its lowest.
static_assert(std::endian::native == std::endian::little, "floating-point values are stored as they are in memory");

static const char signature[] = "serialization::archive";
static const uint16_t libraryVersion = 19; // of the files, whatever version of Boost reads and writes them
static const size_t maxClassName = BOOST_SERIALIZATION_MAX_KEY_SIZE - 1;

portable_binary_oarchive_exception::portable_binary_oarchive_exception()
    : archive_exception(archive_exception::other_exception)
{}

portable_binary_iarchive_exception::portable_binary_iarchive_exception()
    : archive_exception(archive_exception::other_exception)
{}

portable_binary_oarchive::portable_binary_oarchive(std::streambuf& buffer, unsigned flags)
    : Primitive(buffer, flags & boost::archive::no_codecvt)
    , Base(flags)
    , m_flags(flags & (big_endian_flag | little_endian_flag))
{
    init(flags);
}

void portable_binary_oarchive::init(unsigned flags)
{
    // Tested before anything is written. With neither flag, integers are stored as with
    // little_endian_flag.
    if (m_flags == (big_endian_flag | little_endian_flag))
        boost::serialization::throw_exception(portable_binary_oarchive_exception());
    if (!(flags & boost::archive::no_header)) {
        save(std::string(signature));
        save(libraryVersion);
    }
    // Written even without a header, since the reader expects it: 0x40 for big_endian_flag, 0x80
    // for little_endian_flag.
    const char stored = char(m_flags >> 8);
    save_binary(&stored, 1);
}

void portable_binary_oarchive::save(const std::string& text)
{
    save(uint64_t(text.size()));
    save_binary(text.data(), text.size());
}

void portable_binary_oarchive::save_impl(int64_t value)
{
    // Subtracted as unsigned, so that the lowest int64_t doesn't overflow. For -300 the magnitude
    // is 300, whose 9 bits take (9 + 7) / 8 = 2 bytes: stored are -2, 0x2C, 0x01, or -2, 0x01,
    // 0x2C with big_endian_flag. 0 becomes a single zero byte.
    const uint64_t magnitude = value < 0 ? 0 - uint64_t(value) : uint64_t(value);
    const int count = (std::bit_width(magnitude) + 7) / 8;
    char bytes[1 + sizeof(magnitude)];
    bytes[0] = char(value < 0 ? -count : count);
    std::memcpy(bytes + 1, &magnitude, sizeof(magnitude));
    if (m_flags & big_endian_flag)
        std::reverse(bytes + 1, bytes + 1 + count);
    save_binary(bytes, 1 + count);
}

portable_binary_iarchive::portable_binary_iarchive(std::streambuf& buffer, unsigned flags)
    : Primitive(buffer, flags & boost::archive::no_codecvt)
    , Base(flags)
    , m_isTrial(false)
{
    // Must come before init, which tests the signature's size against m_end. A buffer that can't
    // seek gives 0 here, and then CheckedSize refuses every size but 0.
    const auto start = m_sb.pubseekoff(0, std::ios_base::cur, std::ios_base::in);
    m_end = uint64_t(std::max<std::streamoff>(m_sb.pubseekoff(0, std::ios_base::end, std::ios_base::in), 0));
    m_sb.pubseekpos(start, std::ios_base::in);
    init(flags);
}

portable_binary_iarchive::portable_binary_iarchive(std::streambuf& buffer, const portable_binary_iarchive& codedLike, Trial)
    : Primitive(buffer, true)
    , Base(0)
    , m_flags(codedLike.m_flags)
    , m_end(uint64_t(m_sb.pubseekoff(0, std::ios_base::end, std::ios_base::in)))
    , m_isTrial(true)
{
    // Measuring the end moved the position there. No header is read: codedLike gives the byte
    // order.
    Restart(0);
}

void portable_binary_iarchive::Restart(size_t offset)
{
    m_sb.pubseekpos(std::streamoff(offset), std::ios_base::in);
    m_failed = m_hasRunOut = false;
}

void portable_binary_iarchive::init(unsigned flags)
{
    if (!(flags & boost::archive::no_header)) {
        std::string found;
        load(found);
        if (found != signature)
            Fail(archive_exception(archive_exception::invalid_signature));
        uint16_t version = 0;
        load(version);
        if (version > libraryVersion)
            Fail(archive_exception(archive_exception::unsupported_version));
    }
    // Up to here m_flags is 0, yet a big-endian header reads the same: the signature's length, 22,
    // and the version, 19, take one byte each, which has no order.
    uint8_t stored = 0;
    Read(&stored, 1);
    m_flags = stored << 8;
}

void portable_binary_iarchive::load(std::string& text)
{
    uint64_t size = 0;
    load(size);
    text.resize(CheckedSize(size));
    Read(text.data(), text.size());
}

void portable_binary_iarchive::load_override(boost::archive::class_name_type& name)
{
    std::string text;
    load(text);
    if (text.size() > maxClassName)
        Fail(archive_exception(archive_exception::invalid_class_name));
    std::memcpy(name.t, text.c_str(), text.size() + 1);
}

void portable_binary_iarchive::load_impl(int64_t& value, char width)
{
    int8_t stored = 0;
    Read(&stored, 1);
    const int count = stored < 0 ? -stored : stored;
    uint64_t magnitude = 0;
    // Keeps the count within the type asked for, and so within the 8 bytes of magnitude. In a
    // trial Fail returns, and value stays unchanged.
    if (count > width) {
        Fail(portable_binary_iarchive_exception());
        return;
    }
    Read(&magnitude, count);
    if (m_flags & big_endian_flag)
        std::reverse(reinterpret_cast<char*>(&magnitude), reinterpret_cast<char*>(&magnitude) + count);
    value = int64_t(stored < 0 ? 0 - magnitude : magnitude);
}

void portable_binary_iarchive::Read(void* data, size_t size)
{
    // In a trial, callers go on after a failure; their data then stays as it was.
    if (m_failed)
        return;
    if (size_t(m_sb.sgetn(static_cast<char*>(data), std::streamsize(size))) != size)
        Fail(archive_exception(archive_exception::input_stream_error));
}

void portable_binary_iarchive::Require(bool isConsistent)
{
    if (!isConsistent)
        Fail(archive_exception(archive_exception::input_stream_error));
}

size_t portable_binary_iarchive::CheckedSize(uint64_t size)
{
    const bool fits = size <= GetRemainingSize();
    Require(fits);
    // In a trial a refused size becomes 0, so load leaves the text empty.
    return fits ? size_t(size) : 0;
}

uint64_t portable_binary_iarchive::GetRemainingSize()
{
    const std::streamoff position = m_sb.pubseekoff(0, std::ios_base::cur, std::ios_base::in);
    return position >= 0 && uint64_t(position) < m_end ? m_end - uint64_t(position) : 0;
}

std::vector<char> portable_binary_iarchive::Peek(size_t size)
{
    // Cut to what is left, so that looking ahead near the end is no failure.
    std::vector<char> bytes(std::min<uint64_t>(size, GetRemainingSize()));
    const auto position = m_sb.pubseekoff(0, std::ios_base::cur, std::ios_base::in);
    Read(bytes.data(), bytes.size());
    m_sb.pubseekpos(position, std::ios_base::in);
    return bytes;
}

void portable_binary_iarchive::Skip(size_t size) { m_sb.pubseekoff(std::streamoff(size), std::ios_base::cur, std::ios_base::in); }

template <class Failure>
void portable_binary_iarchive::Fail(const Failure& failure)
{
    // In a trial, later failures may only follow from the first, which alone sets m_hasRunOut.
    if (!std::exchange(m_failed, true))
        m_hasRunOut = failure.code == archive_exception::input_stream_error;
    if (!m_isTrial)
        boost::serialization::throw_exception(failure);
}

MemoryStreamBuf::MemoryStreamBuf(void* data, size_t size)
{
    char* start = static_cast<char*>(data);
    setg(start, start, start + size);
    setp(start, start + size);
}

std::streambuf::pos_type MemoryStreamBuf::seekoff(off_type offset, std::ios_base::seekdir from, std::ios_base::openmode which)
{
    const off_type base = from == std::ios_base::cur ? gptr() - eback() : from == std::ios_base::end ? egptr() - eback() : 0;
    return seekpos(base + offset, which);
}

std::streambuf::pos_type MemoryStreamBuf::seekpos(pos_type position, std::ios_base::openmode which)
{
    const off_type offset = position;
    // The position right behind the last byte is allowed: archives seek there to measure their
    // end. Only the read position moves, and a refused seek leaves it where it was.
    if (!(which & std::ios_base::in) || offset < 0 || offset > egptr() - eback())
        return off_type(-1);
    setg(eback(), eback() + offset, egptr());
    return position;
}

} // namespace Vexmora
