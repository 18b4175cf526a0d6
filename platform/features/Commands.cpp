#include <platform/features/Commands.h>

#include <platform/features/Exceptions.h>

#include <algorithm>
#include <thread>

namespace GenApi_3_0 {

void ExecuteAndWait(ICommand& command, std::chrono::milliseconds patience)
{
    using Clock = std::chrono::steady_clock;
    using namespace std::chrono_literals;

    command.Execute();
    const auto end = Clock::now() + patience;
    for (auto pause = 100us; !command.IsDone(); pause = std::min(2 * pause, 10'000us)) {
        if (Clock::now() >= end)
            GenICam_3_0::Throw<GenICam_3_0::TimeoutException>("The device didn't finish the command ",
                                                              command.GetNode()->GetName());
        std::this_thread::sleep_for(pause);
    }
}

} // namespace GenApi_3_0
