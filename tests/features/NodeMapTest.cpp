/*
 * Checks what a node map remembers, when it forgets it and whom it tells. Most tests use the
 * fixture NodeMaps: they change a register behind the map's back or write through a node, then
 * compare the values read with the calls noted in heard. A write calls the callbacks of all
 * touched nodes inside the lock first and then again outside it. Other tests cover callbacks that
 * fail, end themselves or end their thread, and the last one reloads a shared map while several
 * threads use it.
 */
#include <tests/features/Fixture.h>

#include <platform/features/NodeMapRef.h>

#include <atomic>
#include <gtest/gtest.h>
#include <pthread.h>
#include <stdexcept>
#include <thread>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

// A callback made from a function object. It deletes itself in Destroy, so it must come from new
// and belongs to the node once it is registered. The type given to the base doesn't restrict the
// calls: the tests hear both types from one callback.
class Callback : public CNodeCallback
{
public:
    using Call = std::function<void(_ECallbackType)>;
    Callback(INode* node, Call call, int* destroyed = nullptr)
        : CNodeCallback(node, _ECallbackType::InsideLock)
        , m_call(std::move(call))
        , m_destroyed(destroyed)
    {}
    void operator()(_ECallbackType type) const override { m_call(type); }
    void Destroy() override
    {
        // The counter is reached through a member, so it has to be raised before the object is
        // gone.
        if (m_destroyed)
            ++*m_destroyed;
        delete this;
    }

private:
    Call m_call;
    int* m_destroyed;
};

// Width feeds PayloadSize through a formula and Counter through an invalidator, Selector affects
// Gain, and Temperature is refreshed by polling. Each register has an address of its own: 0, 4, 8
// and 12.
constexpr const char* camera = R"(
    <Port Name="Device"/>
    <Category Name="Root"><pFeature>Width</pFeature><pFeature>PayloadSize</pFeature></Category>
    <Integer Name="Width"><pValue>WidthRegister</pValue></Integer>
    <IntReg Name="WidthRegister"><Address>0</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <IntSwissKnife Name="PayloadSize"><pVariable Name="W">Width</pVariable><Formula>W * 10</Formula></IntSwissKnife>
    <IntReg Name="Counter"><Address>4</Address><Length>4</Length><pPort>Device</pPort><pInvalidator>Width</pInvalidator></IntReg>
    <Enumeration Name="Selector"><EnumEntry Name="A"><Value>0</Value></EnumEntry><EnumEntry Name="B"><Value>1</Value></EnumEntry>
        <Value>0</Value><pSelected>Gain</pSelected></Enumeration>
    <Integer Name="Gain"><pValue>GainRegister</pValue></Integer>
    <IntReg Name="GainRegister"><Address>8</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
    <Integer Name="Temperature"><pValue>TemperatureRegister</pValue></Integer>
    <IntReg Name="TemperatureRegister"><Address>12</Address><Length>4</Length><pPort>Device</pPort><PollingTime>100</PollingTime></IntReg>)";

struct NodeMaps : testing::Test
{
    // The device must exist before the tree that is connected to it and must be destroyed after
    // it.
    MemoryDevice device;
    Tree tree{camera, &device};
    std::string heard;

    int64_t Hear(const char* name, int* destroyed = nullptr)
    {
        // Each call adds the node's name and the number of the type, so "Width1 " is a call inside
        // the lock and "Width2 " one outside. The result is the handle for DeregisterCallback.
        INode* const node = tree[name];
        return node->RegisterCallback(new Callback(
            node, [this, node](_ECallbackType type) { heard += node->GetName().str() + std::to_string(int(type)) + " "; },
            destroyed));
    }
    int64_t Get(const char* name) { return CPointer<IInteger>(tree[name])->GetValue(); }
    void Set(const char* name, int64_t value) { CPointer<IInteger>(tree[name])->SetValue(value); }
};

TEST_F(NodeMaps, TellEachDependantOnceOfAChange)
{
    for (const char* name : {"Width", "PayloadSize", "Counter", "Gain"})
        Hear(name);
    EXPECT_EQ(Get("PayloadSize"), 0);
    EXPECT_EQ(Get("Counter"), 0);
    // The map still remembers 0 for Counter. The new value shows after Width is written, because
    // Width is named as its invalidator.
    device.Set(4, 1);
    Set("Width", 5);
    // All nodes hear the first type before one of them hears the second, and Gain, which doesn't
    // depend on Width, stays silent.
    EXPECT_EQ(heard, "Width1 PayloadSize1 Counter1 Width2 PayloadSize2 Counter2 ");
    EXPECT_EQ(Get("PayloadSize"), 50);
    EXPECT_EQ(Get("Counter"), 1);

    heard.clear();
    // Nothing was read from Gain before, so the 7 still arrives; the 9 below comes too late and
    // stays hidden until the selector moves.
    device.Set(8, 7);
    EXPECT_EQ(Get("Gain"), 7);
    device.Set(8, 9); // the selector shows another gain at the same address
    *CPointer<IEnumeration>(tree["Selector"]) = "B";
    EXPECT_EQ(heard, "Gain1 Gain2 ");
    EXPECT_EQ(Get("Gain"), 9);

    heard.clear();
    tree.Map()->InvalidateNodes();
    tree.Map()->Connect(&device, "Device");
    EXPECT_EQ(heard, "") << "nobody wrote anything";
}

TEST_F(NodeMaps, PollWhatChangesByItself)
{
    Hear("Temperature");
    EXPECT_EQ(Get("Temperature"), 0);
    device.Set(12, 30);
    // Only 60 of the 100 units have passed, so the remembered 0 stays. The second call makes 120
    // and drops it.
    tree.Map()->Poll(60);
    EXPECT_EQ(Get("Temperature"), 0);
    tree.Map()->Poll(60);
    EXPECT_EQ(heard, "Temperature1 Temperature2 ");
    EXPECT_EQ(Get("Temperature"), 30);
    // The count began anew when the value was dropped, and 60 more aren't enough.
    tree.Map()->Poll(60);
    EXPECT_EQ(heard, "Temperature1 Temperature2 ");
}

TEST_F(NodeMaps, LetCallbacksEndThemselvesAndEachOther)
{
    int destroyed = 0;
    INode* const width = tree["Width"];
    // The function refers to both handles by reference, since they aren't known until the
    // registrations return.
    int64_t own = 0, other = 0;
    own = width->RegisterCallback(new Callback(
        width,
        [&](_ECallbackType) {
            heard += "own ";
            EXPECT_TRUE(width->DeregisterCallback(own));
            EXPECT_TRUE(tree["PayloadSize"]->DeregisterCallback(other));
        },
        &destroyed));
    other = Hear("PayloadSize", &destroyed);
    Set("Width", 1);
    // The callback of PayloadSize was removed before its turn came, so it isn't called although
    // the write had already begun.
    EXPECT_EQ(heard, "own ");
    EXPECT_EQ(destroyed, 2);
    EXPECT_FALSE(width->DeregisterCallback(own));

    const int64_t last = Hear("Width", &destroyed);
    // A handle works just at the node that gave it out.
    EXPECT_FALSE(tree["Counter"]->DeregisterCallback(last));
    tree.Release();
    EXPECT_EQ(destroyed, 3);
    EXPECT_FALSE(width->DeregisterCallback(last));
}

TEST_F(NodeMaps, LetFailuresOfCallbacksAndDevicesReachTheWriter)
{
    INode* const width = tree["Width"];
    width->RegisterCallback(new Callback(width, [](_ECallbackType type) {
        if (type == _ECallbackType::InsideLock)
            throw std::runtime_error("no memory for this size");
    }));
    Hear("PayloadSize");
    EXPECT_THROW(Set("Width", 5), std::runtime_error);
    EXPECT_EQ(heard, "PayloadSize1 PayloadSize2 ") << "the others hear of it all the same";
    EXPECT_EQ(Get("PayloadSize"), 50) << "the write stands";
    // A lock left behind by the exception would block other threads from here on.
    EXPECT_EQ(tree.Map()->GetLock().GetRecursionCount(), 0);

    heard.clear();
    // The device changes its register to 77 and then fails. No callback is told, but the
    // remembered 5 must go as well, so the next read yields 77 * 10.
    device.onWrite = [&](int64_t) {
        device.Set(0, 77);
        throw std::runtime_error("cable pulled");
    };
    EXPECT_THROW(Set("Width", 6), std::runtime_error);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(Get("PayloadSize"), 770) << "nobody knows what arrived";
    EXPECT_EQ(tree.Map()->GetLock().GetRecursionCount(), 0);
}

/// Whoever undoes something then writes features as well.
TEST(NodeMapsOfEndingThreads, CallNobody)
{
    for (const auto type : {_ECallbackType::InsideLock, _ECallbackType::OutsideLock}) {
        MemoryDevice device;
        const Tree tree(camera, &device);
        const CPointer<IInteger> width(tree["Width"]);
        int calls = 0;
        OnChange(tree["Width"], type, [&] {
            ++calls;
            // With glibc this unwinds the stack like an exception and passes through the catch
            // (...) of the thread, which writes once more.
            pthread_exit(nullptr);
        });
        std::thread([&] {
            try {
                width->SetValue(5);
            } catch (...) {
                width->SetValue(6);
                // An unwinding begun by pthread_exit must be passed on; glibc aborts the program
                // if it is swallowed.
                throw;
            }
        }).join();
        // The second write reaches the device but calls nobody, or pthread_exit would start again
        // in the middle of unwinding.
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(device.Get<int32_t>(0), 6);
    }
}

TEST_F(NodeMaps, WaitForACallbackBeforeItsOwnerIsGone)
{
    INode* const width = tree["Width"];
    std::atomic<bool> isInside = false, isOver = false;
    const int64_t handle = width->RegisterCallback(new Callback(width, [&](_ECallbackType type) {
        if (type != _ECallbackType::OutsideLock)
            return;
        isInside = true;
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        // Reading here would hang if DeregisterCallback kept the lock of the map while it waits.
        Get("Width");
        isOver = true;
    }));
    std::thread writer([&] { Set("Width", 1); });
    // Removal must meet the callback while it runs, or the test would prove nothing.
    while (!isInside)
        std::this_thread::yield();
    width->DeregisterCallback(handle);
    EXPECT_TRUE(isOver);
    writer.join();
}

TEST_F(NodeMaps, ForgetRegistersThatWereWrittenPastTheirNodes)
{
    Set("Width", 5);
    const CPointer<IPort> port(tree["Device"]);
    const int32_t value = 6;
    // This write goes to the address of Width without its node, so the map has to drop what it
    // remembers of the registers behind the port.
    port->Write(&value, 0, 4);
    EXPECT_EQ(Get("PayloadSize"), 60);
}

/// What a camera program does all at once: reading, writing, polling, listening, and closing the camera under all of them.
TEST(NodeMapReferences, AreReloadedWhileEverybodyWorks)
{
    const std::string text = "<RegisterDescription>" + std::string(camera) + "</RegisterDescription>";
    CNodeMapRef reference;
    MemoryDevice device; // outlives every map
    std::atomic<bool> isOver = false;
    std::atomic<int> calls = 0, heard = 0;
    // Makes a thread that repeats the call until isOver is set and counts the successes. Another
    // exception than AccessException would leave the thread and end the program.
    const auto repeat = [&](auto call) {
        return std::thread([&, call]() mutable {
            while (!isOver)
                try {
                    call();
                    ++calls;
                } catch (const AccessException&) { // the only failure that anybody may see
                    std::this_thread::yield();
                }
        });
    };
    std::thread threads[] = {
        repeat([&] {
            // Share may give null between two maps. While the shared pointer is held, a Release on
            // the main thread can't destroy the map in use.
            const auto map = reference.Share();
            if (map)
                CPointer<IInteger>(map->GetNode("PayloadSize"))->GetValue();
        }),
        repeat([&, i = int64_t{0}]() mutable {
            const auto map = reference.Share();
            if (map)
                CPointer<IInteger>(map->GetNode("Width"))->SetValue(++i & 0xFFFF);
        }),
        repeat([&] { reference->Poll(50); }),
        repeat([&] {
            const auto map = reference.Share();
            if (!map)
                return;
            INode* const node = map->GetNode("PayloadSize");
            // If the registration throws, the callback is still owned here and gets deleted; after
            // it, the node is the owner.
            auto callback = std::make_unique<Callback>(node, [&](_ECallbackType) { ++heard; });
            const int64_t handle = node->RegisterCallback(callback.get());
            callback.release(); // now it is the node's
            node->GetAccessMode();
            node->DeregisterCallback(handle);
        }),
    };
    for (int i = 0; i < 200; ++i) {
        reference.LoadXMLFromString(text);
        reference->Connect(&device, "Device");
        // Each map stays until 20 more calls have succeeded, so a round can't pass without real
        // work.
        const int before = calls;
        while (calls < before + 20)
            std::this_thread::yield();
        reference.Release();
    }
    isOver = true;
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(reference.GetLock().GetRecursionCount(), 0);
}

} // namespace
