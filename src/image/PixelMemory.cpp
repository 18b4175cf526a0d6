#include <image/PixelMemory.h>

#include <kernels/OwnThreads.h>

#include <pthread.h>
#include <sys/mman.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <mutex>
#include <new>
#include <optional>
#include <span>
#include <thread>
#include <utility>

namespace Vexmora {

namespace {

using Clock = std::chrono::steady_clock;

// Memory that is used again would hide from the address sanitiser who still reads a freed image.
#ifdef __SANITIZE_ADDRESS__
constexpr size_t smallestLarge = SIZE_MAX;
#else
constexpr size_t smallestLarge = size_t(1) << 20;
#endif
constexpr size_t pageSize = size_t(1) << 16; ///< a multiple of any kernel's, which takes back only whole pages
constexpr size_t largePageSize = size_t(1) << 21;
constexpr size_t mostKept = size_t(1) << 29; ///< bytes
constexpr std::chrono::milliseconds keepingTime(1000);

/// Memory from the operating system.
struct Block
{
    uint8_t* bytes = nullptr;
    size_t capacity = 0;
    Clock::time_point letGo;
    bool isOffered = false; ///< to the system, which takes the pages when memory gets short
};

void Free(const Block& block) { munmap(block.bytes, block.capacity); }

/// A new block that starts where a large page can.
Block Fetch(size_t size)
{
    if (size > SIZE_MAX / 2)
        throw std::bad_alloc();
    const size_t capacity = (size + pageSize - 1) / pageSize * pageSize, length = capacity + largePageSize;
    void* const found = mmap(nullptr, length, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (found == MAP_FAILED)
        throw std::bad_alloc();
    auto* const start = static_cast<uint8_t*>(found);
    const size_t before = -reinterpret_cast<uintptr_t>(start) % largePageSize, after = length - before - capacity;
    if (before > 0)
        munmap(start, before);
    if (after > 0)
        munmap(start + before + capacity, after);
    madvise(start + before, capacity, MADV_HUGEPAGE); // refused, it only costs time
    return {start + before, capacity, {}};
}

/// The large blocks that were let go lately. There is no destructor: clients' static images can be the last to go.
class KeptBlocks
{
public:
    /// The smallest block that is large enough, unless more than a quarter of it would lie idle. Else an empty one: the caller
    /// fetches new memory, and as much of what is kept no longer counts against a memory limit.
    Block Take(size_t size)
    {
        std::unique_lock lock = TryToLock();
        if (!lock)
            return {};
        Block* best = nullptr;
        for (Block& block : All())
            if (block.capacity >= size && block.capacity / 4 * 3 <= size && (!best || block.capacity < best->capacity))
                best = &block;
        if (best)
            return Remove(*best);
        Offer(size, std::move(lock));
        return {};
    }

    /// Keeps a block until a while after it was let go. Older ones make room for it.
    void Keep(Block block)
    {
        if (block.capacity > mostKept)
            return Free(block);
        const Kernels::Scheduling caller = Kernels::GetScheduling();
        for (;;) {
            std::unique_lock lock = TryToLock();
            if (!lock || !HasCleaner(caller))
                break;
            if (m_count < m_blocks.size() && m_size + block.capacity <= mostKept) {
                m_blocks[m_count++] = block;
                m_size += block.capacity;
                m_lastKept = block.letGo;
                return;
            }
            FreeOldest(std::move(lock));
        }
        Free(block);
    }

    /// Frees the blocks that were let go before this time.
    void FreeUntil(Clock::time_point time)
    {
        for (;;) {
            std::unique_lock lock(m_mutex);
            if (m_count == 0 || Oldest().letGo >= time)
                return;
            FreeOldest(std::move(lock));
        }
    }

    /// For a forked child: it has no cleaner, and another thread may have held the lock. What the parent kept would stay in
    /// memory for as long as the child lives.
    void StartAnew()
    {
        if (m_mutex.try_lock()) {
            std::ranges::for_each(All(), Free);
            m_mutex.unlock();
        }
        new (this) KeptBlocks;
    }

private:
    using Cleaner = std::optional<Kernels::Scheduling>;

    /// The lock, unless its holder doesn't let go: threads of a higher priority have its core, and images can be made without
    /// kept memory.
    std::unique_lock<std::mutex> TryToLock()
    {
        std::unique_lock lock(m_mutex, std::defer_lock);
        for (int tries = 0; tries < 1000 && !lock.try_lock();)
            ++tries;
        return lock;
    }

    std::span<Block> All() { return std::span(m_blocks).first(m_count); }
    Block& Oldest() { return *std::ranges::min_element(All(), {}, &Block::letGo); }

    Block Remove(Block& block)
    {
        const Block removed = std::exchange(block, m_blocks[m_count - 1]);
        --m_count;
        m_size -= removed.capacity;
        return removed;
    }

    void FreeOldest(std::unique_lock<std::mutex> lock)
    {
        const Block oldest = Remove(Oldest());
        lock.unlock(); // to free a block takes as long as some conversions
        Free(oldest);
    }

    /// Offers blocks of this size together to the system. More would cost too much time, and so would the same ones again.
    void Offer(size_t size, std::unique_lock<std::mutex> lock)
    {
        for (size_t offered = 0; lock && offered < size; lock = TryToLock()) {
            const auto found = std::ranges::find(All(), false, &Block::isOffered);
            if (found == All().end())
                return;
            Block block = Remove(*found); // pixels that are written meanwhile would be lost
            lock.unlock();
            madvise(block.bytes, block.capacity, MADV_FREE);
            block.isOffered = true;
            offered += block.capacity;
            Keep(block);
        }
    }

    /// Starts the thread that frees what is kept too long, unless one like the caller runs already: others may have to wait for a
    /// core that a real-time thread keeps busy. It ends soon after the last image was let go.
    bool HasCleaner(const Kernels::Scheduling& caller)
    {
        const auto end = m_cleaners.end(), unused = std::find(m_cleaners.begin(), end, std::nullopt);
        if (unused == end || std::find(m_cleaners.begin(), end, caller) != end)
            return true;
        if (Kernels::StartThread([this, unused] { Clean(*unused); }))
            *unused = caller;
        return unused->has_value();
    }

    void Clean(Cleaner& self)
    {
        do {
            std::this_thread::sleep_for(keepingTime / 4);
            FreeUntil(Clock::now() - keepingTime);
        } while (IsNeeded(self));
    }

    /// When nothing was let go for a while, the cleaner leaves.
    bool IsNeeded(Cleaner& cleaner)
    {
        const std::lock_guard lock(m_mutex);
        if (m_count == 0 && Clock::now() - m_lastKept >= keepingTime)
            cleaner.reset();
        return cleaner.has_value();
    }

    std::mutex m_mutex; ///< guards all that follows
    std::array<Block, 32> m_blocks = {};
    size_t m_count = 0;
    size_t m_size = 0; ///< bytes of all blocks
    Clock::time_point m_lastKept;
    std::array<Cleaner, 8> m_cleaners = {};
};

constinit KeptBlocks keptBlocks;

[[maybe_unused]] const int forkHandler = pthread_atfork(nullptr, nullptr, [] { keptBlocks.StartAnew(); });

Block FetchOrMakeRoom(size_t size)
{
    try {
        return Fetch(size);
    } catch (const std::bad_alloc&) {
        keptBlocks.FreeUntil(Clock::time_point::max());
        return Fetch(size);
    }
}

} // namespace

void PixelMemoryReturn::operator()(uint8_t* bytes) const
{
    if (capacity == 0)
        delete[] bytes;
    else
        keptBlocks.Keep({bytes, capacity, Clock::now()});
}

PixelMemory TakePixelMemory(size_t size)
{
    if (size < smallestLarge)
        return PixelMemory(new uint8_t[size]);
    Block block = keptBlocks.Take(size);
    if (!block.bytes)
        block = FetchOrMakeRoom(size);
    return PixelMemory(block.bytes, {block.capacity});
}

} // namespace Vexmora
