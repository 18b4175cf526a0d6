#include <gentl/OpenModule.h>

#include <core/Failure.h>
#include <gentl/GenTLProducer.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <vector>

namespace Vexmora {

static const Place here{"OpenModule.cpp", "Vexmora::ProducerImpl::"};

/// One handle of a producer's, shared by its owner, its pins and the modules below it.
struct OpenModule::State
{
    enum class Use {
        Owned,
        LeftOpen, ///< by its owner, for the sake of pins
        Vanished
    };

    /// All handles of the process that aren't closed yet.
    struct Table
    {
        struct Entry
        {
            const State* state; // valid until it has closed its handle, also when `share` has expired
            std::weak_ptr<State> share;
        };

        static Table& Get()
        {
            static Table& table = *new Table; // never destroyed: clients may hold images until the very end
            return table;
        }

        /// Waits for those among them that another thread is closing just now.
        std::vector<std::shared_ptr<State>> Find(const std::function<bool(const State&)>& matches);

        std::mutex mutex; // guards the entries; no producer is called under it
        std::condition_variable closed;
        std::vector<Entry> entries;
    };

    ~State();
    void CloseHandle() const;
    void CountPins(int step);

    const Kind kind;
    const ModuleHandle module;
    const std::string path; // the IDs from the interface down
    const std::shared_ptr<State> parent;
    std::atomic<Use> use = Use::Owned;
    std::atomic<int> pins = 0; // of this module and of those below
};

auto OpenModule::State::Table::Find(const std::function<bool(const State&)>& matches) -> std::vector<std::shared_ptr<State>>
{
    std::vector<std::shared_ptr<State>> found; // outlives the lock: the last share takes it
    std::unique_lock lock(mutex);
    closed.wait(lock, [&] {
        return std::ranges::all_of(entries, [&](const Entry& entry) {
            return !matches(*entry.state) || found.emplace_back(entry.share.lock()) != nullptr;
        });
    });
    std::erase(found, nullptr);
    return found;
}

OpenModule::State::~State()
{
    const LogEventHold hold; // a logging handler may open the module again
    CloseHandle();
    Table& table = Table::Get();
    std::lock_guard lock(table.mutex);
    std::erase_if(table.entries, [this](const Table::Entry& entry) { return entry.state == this; });
    table.closed.notify_all();
}

void OpenModule::State::CloseHandle() const
{
    const GenTLProducer& producer = *module.producer;
    switch (kind) {
    case Kind::Stream:
        producer.DSClose(module.handle);
        break;
    case Kind::Device:
        producer.DevClose(module.handle);
        break;
    case Kind::Interface:
        producer.IFClose(module.handle);
        break;
    case Kind::System:
        if (producer.TLClose(module.handle))
            LogTrace(here.At("~ProducerImpl"), Priority::Debug, "Error closing system module", VEXMORA_ERR_NOT_AVAILABLE);
        if (producer.GCCloseLib())
            LogTrace(here.At("~ProducerImpl"), Priority::Debug, "Error closing GenTL module", VEXMORA_ERR_NOT_AVAILABLE);
    }
}

void OpenModule::State::CountPins(int step)
{
    for (State* each = this; each; each = each->parent.get())
        each->pins += step;
}

// Pins

OpenModule::Pin::Pin(const OpenModule& module)
    : m_state(module.m_state)
{
    m_state->CountPins(+1);
}

OpenModule::Pin::~Pin() { m_state->CountPins(-1); }

const ModuleHandle& OpenModule::Pin::Get() const { return m_state->module; }

bool OpenModule::Observer::IsPinned() const
{
    const std::shared_ptr<State> state = m_state.lock();
    return state && state->pins > 0;
}

// Opening and closing

void OpenModule::WaitForClosings(std::chrono::milliseconds patience)
{
    State::Table& table = State::Table::Get();
    std::unique_lock lock(table.mutex);
    table.closed.wait_for(lock, patience, [&] {
        return std::ranges::none_of(table.entries, [](const State::Table::Entry& entry) { return entry.share.expired(); });
    });
}

GC_ERROR OpenModule::Open(Kind kind, const ModuleHandle& parent, const std::string& id, const Opener& open)
{
    Close();
    State::Table& table = State::Table::Get();
    const auto isOfProducer = [&](const State& state) { return state.module.producer->IsSameLibrary(*parent.producer); };
    const auto parents = table.Find([&](const State& state) {
        return int(state.kind) + 1 == int(kind) && isOfProducer(state) && state.module.handle == parent.handle;
    });
    const std::shared_ptr<State> above = parents.empty() ? nullptr : parents.front();
    const std::string path = above ? above->path + '\n' + id : id;
    const auto predecessors = table.Find([&](const State& state) {
        return state.kind == kind && isOfProducer(state) && state.path == path && state.use != State::Use::Owned;
    });

    ModuleHandle opened{parent.producer, parent.producerId, nullptr};
    const GC_ERROR code = open(opened);
    for (const std::shared_ptr<State>& earlier : predecessors) {
        const bool isSameHandle = !code && earlier->module.handle == opened.handle; // some producers answer so
        const bool isUsable = earlier->use == State::Use::LeftOpen && earlier->parent == above;
        if (isSameHandle || (isUsable && MeansOpenAlready(code)))
            m_state = earlier;
    }
    m_isTakenOver = m_state != nullptr;
    m_isBlocked = !m_state && !predecessors.empty() && MeansOpenAlready(code);
    m_predecessor.m_state = m_isBlocked ? predecessors.front() : m_state;

    if (m_isTakenOver) {
        m_state->use = State::Use::Owned;
        m_module = m_state->module;
        return GC_ERR_SUCCESS;
    }
    if (code || !opened.handle)
        return code;
    m_state.reset(new State{kind, opened, path, above});
    m_module = opened;
    std::lock_guard lock(table.mutex);
    table.entries.push_back({m_state.get(), m_state});
    return GC_ERR_SUCCESS;
}

void OpenModule::Close()
{
    if (m_state && m_state->use == State::Use::Owned)
        m_state->use = State::Use::LeftOpen;
    m_state.reset();
    m_module.handle = nullptr;
}

void OpenModule::MarkVanished()
{
    if (m_state)
        m_state->use = State::Use::Vanished;
}

} // namespace Vexmora
