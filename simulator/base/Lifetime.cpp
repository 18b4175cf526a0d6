#include <simulator/base/Lifetime.h>

#include <atomic>
#include <memory>

namespace Simulator::Lifetime {
namespace {

struct Global
{
    void* object;
    void (*destroy)(void*);
    Global* older;
};

std::atomic<Global*> newest;
std::atomic<bool> inUse, processEnds;

/// Tells the end of the process from the unloading of the file: `exit` destroys statics before it calls OnUnload, `dlclose`
/// afterwards.
struct ExitWatch
{
    ~ExitWatch() { processEnds = true; }
} exitWatch;

__attribute__((destructor)) void OnUnload()
{
    if (processEnds && inUse)
        return;
    while (const std::unique_ptr<Global> global{newest.load()}) {
        newest = global->older;
        global->destroy(global->object);
    }
}

} // namespace

void DestroyAtUnload(void* object, void (*destroy)(void*))
{
    auto* global = new Global{object, destroy, newest};
    while (!newest.compare_exchange_weak(global->older, global)) {
    }
}

void SetInUse(bool isInUse) { inUse = isInUse; }

} // namespace Simulator::Lifetime
