// A program that doesn't know the library: it loads and unloads a plug-in that does, again and again.
// transport_host PLUGIN
#include <tests/support/Folder.h>
#include <tests/support/ThreadList.h>

#include <dlfcn.h>

#include <chrono>
#include <cstdint>
#include <iostream>
#include <thread>

static bool HaveNewThreadsEnded(const ThreadList& before)
{
    for (int wait = 0; wait < 60000 && before.CountNewOnes() > 0; ++wait)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return before.CountNewOnes() == 0;
}

int main(int, char** arguments)
{
    const Folder cache;
    setenv("XDG_CACHE_HOME", cache.Path().c_str(), 1);
    std::thread([] {}).join(); // the thread sanitiser starts a thread of its own with the first one
    const ThreadList before;
    for (int round = 0; round < 3; ++round) {
        void* const plugin = dlopen(arguments[1], RTLD_NOW | RTLD_LOCAL);
        if (!plugin) {
            std::cerr << dlerror() << '\n';
            return 1;
        }
        if (before.CountNewOnes() > 0) {
            std::cerr << "Loading has started a thread\n";
            return 1;
        }
        const uint64_t width = reinterpret_cast<uint64_t (*)()>(dlsym(plugin, "Grab"))();
        dlclose(plugin);
        if (!HaveNewThreadsEnded(before)) {
            std::cerr << "Round " << round << ": a thread is left\n";
            return 1;
        }
        const bool isUnloaded = !dlopen(arguments[1], RTLD_NOW | RTLD_NOLOAD);
        if (width != 640 || !isUnloaded) {
            std::cerr << "Round " << round << ": width " << width << (isUnloaded ? "" : ", the plug-in stays loaded") << '\n';
            return 1;
        }
    }
}
