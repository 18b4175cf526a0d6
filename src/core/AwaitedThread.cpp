/*
 * Turns the calling thread's current mark into the text of a VEXMORA_ERR_BUSY error, so the advice
 * fits the kind of callback that made the call.
 */
#include <core/AwaitedThread.h>

namespace Vexmora {

static const char* Explain(AwaitedThread::Reason reason)
{
    switch (reason) {
    case AwaitedThread::Reason::FeatureLock:
        return "it runs inside the lock of a node map. Register it as PostOutsideLock, or leave the call to another thread.";
    case AwaitedThread::Reason::LibraryWork:
        return "it runs in the middle of the library's own work. Leave the call to another thread.";
    // Callback ends here, and so does None, when Refuse is called on an unmarked thread.
    default:
        return "the call would have to wait for the callback's end. Leave the call to another thread.";
    }
}

void AwaitedThread::Refuse(const Site& site, std::string_view serial)
{
    Raise(site, VEXMORA_ERR_BUSY, std::string(site.operation) + " is not possible in this callback: " + Explain(s_reason),
          serial);
}

} // namespace Vexmora
