#pragma once

#include <vexmora/Export.h>
#include <vexmora/GenICam/GCString.h>

#include <cstdint>

namespace GenApi_3_0 {
class CLock;
}

namespace Vexmora {
namespace GenICam {

/// A lock that its thread may take again; it must be released as often as it was taken.
class VEXMORA_API CLock
{
public:
    CLock();
    ~CLock();
    CLock(const CLock&) = delete;
    CLock& operator=(const CLock&) = delete;

    void Lock();
    bool TryLock(); ///< false when another thread holds it
    void Unlock();

protected:
    explicit CLock(GenApi_3_0::CLock* lock); ///< another's lock, which must live longer

    GenApi_3_0::CLock* m_lock;

private:
    bool m_owned;
};

/// A lock that tells how it is held.
class VEXMORA_API CLockEx : public CLock
{
public:
    int64_t GetLockCount() const;      ///< the same as GetRecursionCount
    int64_t GetRecursionCount() const; ///< how often the owning thread holds the lock; 0 when it is free
};

/// A mutex between the processes of one user, found by its name; one without a name is nobody else's. Its thread may take
/// it again. When the owner's process or thread has ended, the next one who waits gets the lock. It doesn't keep containers
/// apart that share /dev/shm but number their processes each for itself.
class VEXMORA_API CGlobalLock
{
public:
    explicit CGlobalLock(const gcstring& name);
    explicit CGlobalLock(const char* name);
    explicit CGlobalLock(const wchar_t* name);
    ~CGlobalLock();
    CGlobalLock(const CGlobalLock&) = delete;
    CGlobalLock& operator=(const CGlobalLock&) = delete;

    bool IsValid() const;                         ///< false when the system refused the mutex: it can't be taken then
    bool Lock(unsigned int timeout = 0xFFFFFFFF); ///< milliseconds; all bits set: for ever. False when it wasn't taken.
    bool TryLock();
    void Unlock(); ///< does nothing for a thread that doesn't hold it

private:
    void* m_handle;
};

/// Releases a lock that the caller has taken.
class VEXMORA_API CGlobalLockUnlocker
{
public:
    explicit CGlobalLockUnlocker(CGlobalLock& lock);
    ~CGlobalLockUnlocker();
    CGlobalLockUnlocker(const CGlobalLockUnlocker&) = delete;
    CGlobalLockUnlocker& operator=(const CGlobalLockUnlocker&) = delete;

    void UnlockEarly(); ///< now, and not again at the end

private:
    CGlobalLock& m_lock;
    bool m_held;
};

} // namespace GenICam
} // namespace Vexmora
