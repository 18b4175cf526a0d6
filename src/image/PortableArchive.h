#pragma once

#include <boost/archive/basic_binary_iprimitive.hpp>
#include <boost/archive/basic_binary_oprimitive.hpp>
#include <boost/archive/detail/common_iarchive.hpp>
#include <boost/archive/detail/common_oarchive.hpp>

#include <cstdint>
#include <streambuf>
#include <string>
#include <type_traits>
#include <vector>

namespace Vexmora {

// Archives of Boost.Serialization whose files read the same on every machine. Integers are stored as a count of bytes, negative
// for negative numbers, followed by the bytes of the magnitude; floating-point values as they are in memory.

enum ArchiveEndianFlags : unsigned {
    big_endian_flag = 0x4000, ///< the bytes of integers are stored most significant first
    little_endian_flag = 0x8000
};

class portable_binary_oarchive_exception : public virtual boost::archive::archive_exception
{
public:
    portable_binary_oarchive_exception();
    const char* what() const noexcept override { return "cannot be both big and little endian"; }
};

class portable_binary_iarchive_exception : public virtual boost::archive::archive_exception
{
public:
    portable_binary_iarchive_exception();
    const char* what() const noexcept override { return "integer cannot be represented"; }
};

/// Types that Boost writes around objects, and the integers that they are stored as.
template <class T>
struct ArchiveRecord
{
    using Number = uint32_t; // versions, object ids
};
template <>
struct ArchiveRecord<boost::archive::tracking_type>
{
    using Number = bool;
};
template <>
struct ArchiveRecord<boost::archive::class_id_type>
{
    using Number = int16_t;
};
template <>
struct ArchiveRecord<boost::archive::class_id_reference_type>
{
    using Number = int16_t;
};

class portable_binary_oarchive
    : public boost::archive::basic_binary_oprimitive<portable_binary_oarchive, char, std::char_traits<char>>,
      public boost::archive::detail::common_oarchive<portable_binary_oarchive>
{
    using Primitive = boost::archive::basic_binary_oprimitive<portable_binary_oarchive, char, std::char_traits<char>>;
    using Base = boost::archive::detail::common_oarchive<portable_binary_oarchive>;

public:
    /// Writes the header.
    portable_binary_oarchive(std::streambuf& buffer, unsigned flags);

    template <class T>
    void save(const T& value)
    {
        if constexpr (std::is_floating_point_v<T>)
            save_binary(&value, sizeof(value));
        else if constexpr (std::is_integral_v<T>)
            save_impl(int64_t(value));
        else
            save_impl(typename ArchiveRecord<T>::Number(value));
    }
    void save(const std::string& text);

private:
    friend class boost::archive::detail::common_oarchive<portable_binary_oarchive>;
    friend class boost::archive::detail::interface_oarchive<portable_binary_oarchive>;
    friend class boost::archive::save_access;

    using Base::save_override;
    void save_override(const boost::archive::class_id_optional_type&) {}
    void save_override(const boost::archive::class_name_type& name) { save(std::string(name)); }

    void init(unsigned flags);
    void save_impl(int64_t value);

    unsigned m_flags = 0;
};

class portable_binary_iarchive
    : public boost::archive::basic_binary_iprimitive<portable_binary_iarchive, char, std::char_traits<char>>,
      public boost::archive::detail::common_iarchive<portable_binary_iarchive>
{
    using Primitive = boost::archive::basic_binary_iprimitive<portable_binary_iarchive, char, std::char_traits<char>>;
    using Base = boost::archive::detail::common_iarchive<portable_binary_iarchive>;

public:
    /// Reads and checks the header.
    portable_binary_iarchive(std::streambuf& buffer, unsigned flags);

    /// Tries out whether bytes can be read in some way: a failure is only remembered.
    struct Trial
    {};
    portable_binary_iarchive(std::streambuf& buffer, const portable_binary_iarchive& codedLike, Trial);
    bool HasFailed() const { return m_failed; }
    /// Whether the failure was that the bytes ended.
    bool HasRunOut() const { return m_hasRunOut; }
    /// Fails when what was read contradicts itself.
    void Require(bool isConsistent);
    void Restart(size_t offset); ///< reads on from there

    template <class T>
    void load(T& value)
    {
        if constexpr (std::is_floating_point_v<T>) {
            Read(&value, sizeof(value));
        } else if constexpr (std::is_integral_v<T>) {
            int64_t number = 0;
            load_impl(number, sizeof(T));
            value = T(number);
        } else {
            typename ArchiveRecord<T>::Number number = 0;
            load(number);
            value = T(number);
        }
    }
    void load(std::string& text);
    void load_binary(void* data, size_t size) { Read(data, size); }

    /// A count of bytes that stands in the archive. What is longer than the archive is refused before memory is asked for.
    size_t CheckedSize(uint64_t size);

    uint64_t GetRemainingSize();
    /// Up to `size` of the next bytes, which stay unread.
    std::vector<char> Peek(size_t size);
    void Skip(size_t size);

private:
    friend class boost::archive::detail::common_iarchive<portable_binary_iarchive>;
    friend class boost::archive::detail::interface_iarchive<portable_binary_iarchive>;
    friend class boost::archive::load_access;

    using Base::load_override;
    void load_override(boost::archive::class_id_optional_type&) {}
    void load_override(boost::archive::class_name_type& name);

    void init(unsigned flags);
    void load_impl(int64_t& value, char width);
    void Read(void* data, size_t size);
    template <class Failure>
    void Fail(const Failure& failure);

    unsigned m_flags = 0;
    uint64_t m_end = 0; ///< position behind the last byte
    const bool m_isTrial;
    bool m_failed = false;
    bool m_hasRunOut = false;
};

/// A block of somebody's memory as a stream: it doesn't grow and owns nothing.
class MemoryStreamBuf : public std::streambuf
{
public:
    MemoryStreamBuf(void* data, size_t size);

protected:
    pos_type seekoff(off_type offset, std::ios_base::seekdir from, std::ios_base::openmode which) override;
    pos_type seekpos(pos_type position, std::ios_base::openmode which) override;
};

} // namespace Vexmora
