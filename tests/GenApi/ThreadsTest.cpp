/*
 * Puts nodes and wrappers under load from many threads while their node map is reloaded or
 * destroyed. A Crowd repeats each job on a thread of its own, counts the rounds that succeed,
 * ignores the expected error codes and keeps the first few other messages. The first test
 * exchanges the description 60 times under eight such jobs; the second destroys a camera 50 times
 * while pointers to its nodes are in use. Failures may be read only after Stop, which joins the
 * threads.
 */
#include <tests/GenApi/Fixture.h>

#include <chrono>
#include <set>
#include <thread>
#include <vexmora/GenApi/FloatNode.h>
#include <vexmora/GenApi/IntegerNode.h>

using namespace std::chrono_literals;

namespace {

/// Runs work again and again on threads until it goes out of scope. Failures that aren't in `allowed` are kept.
class Crowd
{
public:
    explicit Crowd(std::set<int> allowed)
        : m_allowed(std::move(allowed))
    {}
    // Joins before the members go, since destroying a running std::thread ends the program.
    // Declare a Crowd after the objects its jobs refer to, so that it stops first even when a test
    // leaves early.
    ~Crowd() { Stop(); }

    void Add(std::function<void()> work)
    {
        // The job is copied into the thread, but what it captured by reference must live until
        // Stop. Only the library's Exception is caught; any other type would end the program.
        m_threads.emplace_back([this, work] {
            while (!m_isStopped) {
                try {
                    work();
                    ++m_successes;
                } catch (const Exception& failure) {
                    if (!m_allowed.count(failure.GetError()))
                        Keep(failure.GetFullErrorMessage());
                }
            }
        });
    }

    void Stop()
    {
        // Each thread finishes its current round before it sees the flag. Clearing the list makes
        // a second call, such as the destructor's, harmless.
        m_isStopped = true;
        for (std::thread& thread : m_threads)
            thread.join();
        m_threads.clear();
    }

    std::vector<std::string> failures; ///< complete after Stop()
    int Successes() const { return m_successes; }

private:
    void Keep(const char* text)
    {
        std::lock_guard lock(m_mutex);
        // Five messages are enough, as a job that keeps failing would otherwise fill the memory.
        if (failures.size() < 5)
            failures.emplace_back(text);
    }

    // Never changes after construction, so the threads read it without a lock.
    const std::set<int> m_allowed;
    std::atomic<bool> m_isStopped{false};
    std::atomic<int> m_successes{0};
    std::mutex m_mutex; // guards failures
    std::vector<std::thread> m_threads;
};

} // namespace

TEST(Threads, ReadersWritersCallbacksAndPollingSurviveReloads)
{
    struct Watcher
    {
        std::atomic<int> calls{0};
        void OnChange(INode* node)
        {
            // Callbacks may arrive on several threads at once, hence the atomic counter. The call
            // below makes them enter the node map again.
            ++calls;
            node->GetAccessMode();
        }
    } watcher;
    Camera camera;
    // Both pointers are fetched once and used across all reloads, so a reloaded description must
    // fill the same node objects again.
    INode* const width = camera.map.GetNode("Width");
    INode* const offset = camera.map.GetNode("Offset");
    IntegerNode member; // rebound by one thread, used by others, as a camera's members are
    FloatNode exposure;
    exposure.SetReference(camera.map.GetNode("ExposureTime"));

    // What may fail while the description is exchanged: unbound nodes, a node map without nodes, ports not connected yet.
    Crowd crowd({VEXMORA_ERR_INVALID_HANDLE, VEXMORA_ERR_GENICAM_ACCESS, VEXMORA_ERR_GENICAM_LOGICAL});
    crowd.Add([&] { CIntegerPtr(width)->GetValue(); });
    crowd.Add([&] { CIntegerPtr(width)->SetValue(32); });
    crowd.Add([&] { CIntegerPtr(offset)->SetValue(CIntegerPtr(offset)->GetValue() + 1); });
    crowd.Add([&] { member.SetReference(camera.map.GetNode("Offset")); });
    crowd.Add([&] {
        member.IsValueUpdated();
        exposure.SetValue(1.5);
    });
    crowd.Add([&] {
        node_vector nodes;
        camera.map.GetNodes(nodes);
        node_vector children;
        width->GetChildren(children);
    });
    crowd.Add([&] {
        const int64_t handle = Register(width, watcher, &Watcher::OnChange, PostOutsideLock);
        std::this_thread::yield();
        // If the node no longer knows the handle, the callback is removed by the handle alone.
        if (!width->DeregisterCallback(handle))
            Deregister(handle);
    });
    crowd.Add([&] {
        camera.map.Poll(100);
        camera.map.DisableAutoPoll();
        camera.map.EnableAutoPoll(1);
    });
    Watcher polled;
    for (int i = 0; i < 60; ++i) {
        // Taken before registering, so each round needs a fresh call to go on.
        const int before = polled.calls;
        Register(camera.map.GetNode("Temperature"), polled, &Watcher::OnChange);
        EXPECT_TRUE(Eventually([&] { return polled.calls > before; }));
        std::this_thread::sleep_for(2ms);
        camera.map.Destroy();
        camera.map.LoadXMLFromString(Describe(CameraElements()).c_str());
        camera.map.Connect(&camera.device);
    }
    // One of the jobs switches polling on again and again, so it must have ended before polling is
    // switched off for good.
    crowd.Stop();
    camera.map.DisableAutoPoll();
    EXPECT_EQ(crowd.failures, std::vector<std::string>{});
    EXPECT_GT(crowd.Successes(), 0);
    CIntegerPtr(width)->SetValue(64);
    EXPECT_EQ(CIntegerPtr(width)->GetValue(), 64);
}

TEST(Threads, AWrapperOutlivesItsNodeMapOnAnotherThread)
{
    for (int i = 0; i < 50; ++i) {
        // Declared before the camera and therefore still alive after it.
        IntegerNode width;
        auto camera = std::make_unique<Camera>();
        width.SetReference(camera->map.GetNode("Width"));
        const CEnumerationPtr selector = camera->map.GetNode("GainSelector");
        // No description is reloaded here, so the logical error that the other test allows counts
        // as a failure.
        Crowd crowd({VEXMORA_ERR_INVALID_HANDLE, VEXMORA_ERR_GENICAM_ACCESS});
        crowd.Add([&] { selector->GetCurrentEntry(); });
        crowd.Add([&] { width.GetValue(false, true); });
        crowd.Add([&] { width.GetNodeMap(); });
        // Makes sure that at least one job has worked on the living camera before it is destroyed
        // under them.
        EXPECT_TRUE(Eventually([&] { return crowd.Successes() > 0; }));
        camera.reset();
        crowd.Stop();
        EXPECT_EQ(crowd.failures, std::vector<std::string>{});
        // The wrapper itself remains usable and reports its missing node as not implemented.
        EXPECT_EQ(width.GetAccessMode(), NI);
    }
}
