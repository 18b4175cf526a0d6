#pragma once

#include <cstddef>
#include <new>
#include <sys/mman.h>
#include <unistd.h>

/// Memory between two pages that nobody may touch: whoever reads or writes a byte beyond it crashes. Pages that are never
/// written cost nothing.
class GuardedBuffer
{
public:
    enum class At { Begin, End }; ///< the side that touches its guard exactly

    GuardedBuffer(std::size_t size, At side)
        : m_page(std::size_t(sysconf(_SC_PAGESIZE)))
        , m_inner((size + m_page - 1) / m_page * m_page)
    {
        m_mapping = mmap(nullptr, m_inner + 2 * m_page, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
        if (m_mapping == MAP_FAILED || mprotect(Inner(), m_inner, PROT_READ | PROT_WRITE) != 0)
            throw std::bad_alloc();
        m_data = side == At::Begin ? Inner() : Inner() + m_inner - size;
    }
    ~GuardedBuffer() { munmap(m_mapping, m_inner + 2 * m_page); }
    GuardedBuffer(const GuardedBuffer&) = delete;
    GuardedBuffer& operator=(const GuardedBuffer&) = delete;

    template <class Element>
    Element* As() const
    {
        return reinterpret_cast<Element*>(m_data);
    }

private:
    std::byte* Inner() const { return static_cast<std::byte*>(m_mapping) + m_page; }

    std::size_t m_page;
    std::size_t m_inner;
    void* m_mapping;
    std::byte* m_data;
};
