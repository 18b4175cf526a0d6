#pragma once

#include <mutex>
#include <utility>

namespace Vexmora {

/// Base of a process-wide service `class T : public Singleton<T>`: made for its first user, deleted with its last.
/// The service is made and deleted under a lock, so neither may ask for itself meanwhile.
template <class T>
class Singleton
{
public:
    virtual ~Singleton() = default;

    /// One more user. When the service can't be made, its exception passes and the next call tries again.
    static T* GetInstance()
    {
        std::lock_guard lock(s_mutex);
        if (!s_instance)
            s_instance = new T;
        ++s_users;
        ++s_arrivals;
        return s_instance;
    }

    /// One user less; nothing when there is none.
    static void ReleaseInstance()
    {
        ReleaseInstance([](T&) {});
    }

    /// The last user first calls `prepare`, without the lock. If that throws, the user is still counted. If a new user arrives
    /// meanwhile, the service is kept for it; if that user has left again too, `prepare` is repeated to clean up after it.
    template <class Prepare>
    static void ReleaseInstance(Prepare&& prepare)
    {
        std::unique_lock lock(s_mutex);
        while (s_users == 1) {
            const unsigned arrivals = s_arrivals;
            T& service = *s_instance;
            lock.unlock();
            prepare(service);
            lock.lock();
            if (arrivals == s_arrivals)
                break;
        }
        if (s_users > 0 && --s_users == 0)
            delete std::exchange(s_instance, nullptr);
    }

    /// One user less, without deleting the service: whoever comes next takes it over.
    static void LeaveInstance()
    {
        std::lock_guard lock(s_mutex);
        --s_users;
    }

private:
    inline static std::mutex s_mutex; // guards what follows, and the making and deleting
    inline static T* s_instance = nullptr;
    inline static int s_users = 0;
    inline static unsigned s_arrivals = 0; // calls of GetInstance so far
};

} // namespace Vexmora
