#include <core/ProcessEnd.h>

#include <algorithm>
#include <utility>

namespace Vexmora {

using Clock = std::chrono::steady_clock;

static std::atomic<bool> hasBegun = false; // set after the other two are written
static std::thread::id exitingThread;
static Clock::time_point deadline;

void ProcessEnd::Begin(std::chrono::milliseconds forCallbacks)
{
    exitingThread = std::this_thread::get_id();
    deadline = Clock::now() + forCallbacks;
    hasBegun = true;
}

std::optional<std::chrono::milliseconds> ProcessEnd::GetTimeLeft()
{
    constexpr std::chrono::milliseconds none(0);
    if (IsCutOff())
        return none;
    if (!hasBegun)
        return std::nullopt;
    return std::max(std::chrono::ceil<std::chrono::milliseconds>(deadline - Clock::now()), none);
}

bool ProcessEnd::IsExiting(std::thread::id thread) { return hasBegun && thread == exitingThread; }

void ProcessEnd::Abandon(std::shared_ptr<void> object)
{
    struct Link
    {
        std::shared_ptr<void> object;
        Link* next;
    };
    static std::atomic<Link*> abandoned = nullptr; // a list, so that leak checkers see an owner
    Link* const link = new Link{std::move(object), nullptr};
    link->next = abandoned.exchange(link);
}

} // namespace Vexmora
