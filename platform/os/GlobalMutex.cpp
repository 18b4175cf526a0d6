#include <platform/os/GlobalMutex.h>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <ctime>
#include <map>
#include <mutex>

namespace Os {

namespace {

/// Names may hold any character and have any length: the shared memory is called after their hash (FNV-1a). Each user has a lock
/// of their own under a name.
std::string MemoryName(const std::string& name)
{
    uint64_t hash = 0xcbf29ce484222325;
    for (const unsigned char byte : name)
        hash = (hash ^ byte) * 0x100000001b3;
    char text[50];
    std::snprintf(text, sizeof text, "/vexmora-lock-%u-%016llx", ::geteuid(), static_cast<unsigned long long>(hash));
    return text;
}

void Initialise(pthread_mutex_t& mutex)
{
    pthread_mutexattr_t attributes;
    ::pthread_mutexattr_init(&attributes);
    ::pthread_mutexattr_setpshared(&attributes, PTHREAD_PROCESS_SHARED);
    ::pthread_mutexattr_settype(&attributes, PTHREAD_MUTEX_RECURSIVE);
    ::pthread_mutexattr_setrobust(&attributes, PTHREAD_MUTEX_ROBUST);
    ::pthread_mutex_init(&mutex, &attributes);
    ::pthread_mutexattr_destroy(&attributes);
}

} // namespace

/// Maps a shared-memory object, or anonymous memory when given -1. New memory is all zeros, so `ready` is false.
GlobalMutex::Shared* GlobalMutex::Map(int memory)
{
    void* const place =
        ::mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | (memory < 0 ? MAP_ANONYMOUS : 0), memory, 0);
    if (place == MAP_FAILED)
        return nullptr;
    auto* const shared = static_cast<Shared*>(place);
    if (!shared->ready) {
        Initialise(shared->mutex);
        shared->ready = true;
    }
    return shared;
}

GlobalMutex::Shared* GlobalMutex::MapNamed(const std::string& name)
{
    static std::mutex mutex; // guards the mappings
    static auto& mappings = *new std::map<std::string, Shared*>;
    std::lock_guard lock(mutex);
    Shared*& shared = mappings[name];
    if (shared)
        return shared;

    const int memory = ::shm_open(MemoryName(name).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Whoever can write to a mutex can have those who take it write anywhere in their memory: another user's isn't taken.
    struct stat status;
    if (::fstat(memory, &status) != 0 || status.st_uid != ::geteuid()) {
        ::close(memory);
        return nullptr;
    }
    while (::flock(memory, LOCK_EX) != 0 && errno == EINTR) {
    }                                                      // one process initialises the mutex
    if (::posix_fallocate(memory, 0, sizeof(Shared)) == 0) // ftruncate would succeed on a full system, and the first use crash
        shared = Map(memory);
    ::flock(memory, LOCK_UN); // close() wouldn't unlock it: the mapping keeps the file open
    ::close(memory);
    return shared;
}

std::unique_ptr<GlobalMutex> GlobalMutex::Open(const std::string& name)
{
    Shared* const shared = name.empty() ? Map(-1) : MapNamed(name);
    return std::unique_ptr<GlobalMutex>(shared ? new GlobalMutex(shared, !name.empty()) : nullptr);
}

GlobalMutex::~GlobalMutex()
{
    if (!m_isNamed && m_taken == 0)
        ::munmap(m_shared, sizeof(Shared));
}

bool GlobalMutex::Lock(unsigned milliseconds)
{
    int result;
    if (milliseconds == ~0u) {
        result = ::pthread_mutex_lock(&m_shared->mutex);
    } else {
        timespec end;
        ::clock_gettime(CLOCK_MONOTONIC, &end);
        const long long nanoseconds = end.tv_nsec + milliseconds % 1000 * 1'000'000ll;
        end.tv_sec += milliseconds / 1000 + nanoseconds / 1'000'000'000;
        end.tv_nsec = nanoseconds % 1'000'000'000;
        result = ::pthread_mutex_clocklock(&m_shared->mutex, CLOCK_MONOTONIC, &end);
    }
    if (result == EOWNERDEAD)
        result = ::pthread_mutex_consistent(&m_shared->mutex);
    if (result != 0)
        return false;
    ++m_taken;
    return true;
}

void GlobalMutex::Unlock()
{
    if (::pthread_mutex_unlock(&m_shared->mutex) == 0) // refused for a thread that doesn't own it
        --m_taken;
}

} // namespace Os
