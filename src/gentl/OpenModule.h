#pragma once

#include <gentl/ModuleHandle.h>
#include <platform/gentl/GenTL.h>

#include <chrono>
#include <functional>
#include <memory>
#include <string>

namespace Vexmora {

/// Owns the handle of a system, an interface, a device or a stream.
///
/// A producer frees a stream's buffers when the stream or any module above it is closed, and clients may hold images in these
/// buffers for as long as they like. So each buffer has a Pin, and a module is closed only when its owner has let go and no pin
/// is left below it. Producers refuse to open a module twice: whoever asks for one that pins keep open gets the old handle again.
class OpenModule
{
    struct State;

public:
    /// Whether an opening was refused because the module is open, here or elsewhere.
    static constexpr bool MeansOpenAlready(GC_ERROR code)
    {
        return code == GC_ERR_RESOURCE_IN_USE || code == GC_ERR_ACCESS_DENIED || code == GC_ERR_BUSY;
    }

    enum class Kind { System, Interface, Device, Stream };
    /// Asks the producer to open the module, and fills in its handle.
    using Opener = std::function<GC_ERROR(ModuleHandle& module)>;

    /// Keeps a module open, and all modules above it.
    class Pin
    {
    public:
        explicit Pin(const OpenModule& module);
        ~Pin();
        Pin(const Pin&) = delete;
        Pin& operator=(const Pin&) = delete;

        const ModuleHandle& Get() const;

    private:
        const std::shared_ptr<State> m_state;
    };

    /// Looks at a module without keeping it open.
    class Observer
    {
    public:
        bool IsPinned() const;

    private:
        friend class OpenModule;
        std::weak_ptr<State> m_state;
    };

    /// For the end of the process, once it is cut off: returns when no thread is inside the producer to close a module, or when
    /// the patience is over.
    static void WaitForClosings(std::chrono::milliseconds patience);

    OpenModule() = default;
    ~OpenModule() { Close(); }
    OpenModule(const OpenModule&) = delete;
    OpenModule& operator=(const OpenModule&) = delete;

    /// Closes what was open before and opens a module. Gives the producer's code; the handle may be null even without one.
    /// @param parent the module above; for a system, the producer alone
    GC_ERROR Open(Kind kind, const ModuleHandle& parent, const std::string& id, const Opener& open);
    /// Lets go of the module. It is closed now or with its last pin.
    void Close();
    /// The hardware has gone: nobody gets this handle again.
    void MarkVanished();

    /// The handle is null while nothing is open.
    const ModuleHandle& Get() const { return m_module; }
    /// Whether Open has taken over a handle that pins had kept open.
    bool IsTakenOver() const { return m_isTakenOver; }
    /// The earlier handle of the same module that the last Open met, if any: the one taken over, or the one in the way.
    const Observer& GetPredecessor() const { return m_predecessor; }
    /// Whether the last Open was refused because pins keep the handle from before the hardware vanished.
    bool IsBlocked() const { return m_isBlocked; }

private:
    std::shared_ptr<State> m_state;
    ModuleHandle m_module;
    Observer m_predecessor;
    bool m_isTakenOver = false;
    bool m_isBlocked = false;
};

} // namespace Vexmora
