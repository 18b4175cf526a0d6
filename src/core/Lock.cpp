/*
 * Wraps two kinds of lock: one forwarding to a GenApi_3_0::CLock, which it may own or borrow, and
 * a named one kept as an untyped handle to an Os::GlobalMutex. A separate guard releases a named
 * lock once, at the latest in its destructor.
 */
#include <vexmora/GenApi/Lock.h>

#include <core/Text.h>

#include <platform/features/Lock.h>
#include <platform/os/GlobalMutex.h>

#include <utility>

namespace Vexmora::GenICam {

CLock::CLock()
    : m_lock(new GenApi_3_0::CLock)
    , m_owned(true)
{}

// A borrowed lock isn't deleted and must outlive this object.
CLock::CLock(GenApi_3_0::CLock* lock)
    : m_lock(lock)
    , m_owned(false)
{}

CLock::~CLock()
{
    if (m_owned)
        delete m_lock;
}

void CLock::Lock() { m_lock->Lock(); }
bool CLock::TryLock() { return m_lock->TryLock(); }
void CLock::Unlock() { m_lock->Unlock(); }

int64_t CLockEx::GetLockCount() const { return m_lock->GetLockCount(); }
int64_t CLockEx::GetRecursionCount() const { return m_lock->GetRecursionCount(); }

static Os::GlobalMutex* Mutex(void* handle) { return static_cast<Os::GlobalMutex*>(handle); }

// The handle may be null; then IsValid() and Lock() give false and Unlock() does nothing.
CGlobalLock::CGlobalLock(const char* name)
    : m_handle(Os::GlobalMutex::Open(name ? name : "").release())
{}

CGlobalLock::CGlobalLock(const gcstring& name)
    : CGlobalLock(name.c_str())
{}

CGlobalLock::CGlobalLock(const wchar_t* name)
    : CGlobalLock(ToUtf8(name ? name : L"").c_str())
{}

// Needs the cast back to the real type, as deleting a void pointer would run no destructor.
CGlobalLock::~CGlobalLock() { delete Mutex(m_handle); }

bool CGlobalLock::IsValid() const { return m_handle != nullptr; }
bool CGlobalLock::Lock(unsigned int timeout) { return m_handle && Mutex(m_handle)->Lock(timeout); }
bool CGlobalLock::TryLock() { return Lock(0); }

void CGlobalLock::Unlock()
{
    if (m_handle)
        Mutex(m_handle)->Unlock();
}

// Doesn't lock: the caller must hold the lock already.
CGlobalLockUnlocker::CGlobalLockUnlocker(CGlobalLock& lock)
    : m_lock(lock)
    , m_held(true)
{}

CGlobalLockUnlocker::~CGlobalLockUnlocker() { UnlockEarly(); }

void CGlobalLockUnlocker::UnlockEarly()
{
    // Clearing the flag first makes a second call, or the destructor after an early unlock, do
    // nothing.
    if (std::exchange(m_held, false))
        m_lock.Unlock();
}

} // namespace Vexmora::GenICam

namespace Vexmora::GenApi {

CLock::CLock() = default;

// The cast is unchecked, so the pointer must really be a GenApi_3_0::CLock.
CLock::CLock(void* lock)
    : GenICam::CLock(static_cast<GenApi_3_0::CLock*>(lock))
{}

} // namespace Vexmora::GenApi
