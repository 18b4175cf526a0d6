/*
 * Follows node callbacks from their registration to their end, whichever side goes first: the
 * callback, a wrapper around the node, the description or the whole node map. Watcher notes the
 * names of the nodes it is told about, and Counter tallies calls and destructions in variables of
 * the test, which can still be read once the object is gone. The later tests let callbacks act on
 * the node map from inside: they deregister themselves, throw, or set a feature that changes the
 * one they watch.
 */
#include <tests/GenApi/Fixture.h>

#include <optional>
#include <vexmora/GenApi/IntegerNode.h>

namespace {

struct Watcher
{
    void OnChange(INode* node) { changed.push_back(node->GetName().c_str()); }
    std::vector<std::string> changed;
};

/// Counts how often it was called and destroyed.
class Counter : public CNodeCallback
{
public:
    // The counts are held by reference and have to outlive the registration, so the tests declare
    // them before the camera.
    Counter(INode* node, int& calls, int& destroyed, _ECallbackType type = PostInsideLock)
        : CNodeCallback(node, type)
        , m_calls(calls)
        , m_destroyed(destroyed)
    {}
    void operator()(_ECallbackType) const override { ++m_calls; }
    // An ended callback is handed back through this call, which frees it. A registered Counter
    // therefore has to come from `new`.
    void Destroy() override
    {
        ++m_destroyed;
        delete this;
    }

private:
    int& m_calls;
    int& m_destroyed;
};

} // namespace

TEST(Callbacks, TellOfEveryChangeUntilTheyAreEnded)
{
    Camera camera;
    INode* const width = camera.map.GetNode("Width");
    INode* const offset = camera.map.GetNode("Offset");
    Watcher first, second;
    const int64_t one = Register(width, first, &Watcher::OnChange);
    const int64_t two = Register(width, second, &Watcher::OnChange, PostOutsideLock);
    EXPECT_NE(one, two);

    // Width takes its value from this register, so writing the register changes Width too and has
    // to reach its callbacks.
    camera.Get<IInteger>("WidthReg").SetValue(32); // behind the feature's back
    EXPECT_EQ(first.changed, std::vector<std::string>{"Width"});
    EXPECT_EQ(second.changed.size(), 1u);

    // A handle counts only at the node that issued it. Offset refuses it and leaves the
    // registration in place, so the next call still succeeds.
    EXPECT_FALSE(offset->DeregisterCallback(one));
    EXPECT_TRUE(width->DeregisterCallback(one));
    EXPECT_FALSE(width->DeregisterCallback(one));
    EXPECT_FALSE(width->DeregisterCallback(0));
    camera.Get<IInteger>("Width").SetValue(48);
    EXPECT_EQ(first.changed.size(), 1u);
    EXPECT_EQ(second.changed.size(), 2u);

    // This function needs no node, and it ignores a handle that has ended or was never given out.
    Deregister(two);
    Deregister(two);
    Deregister(12345678);
    camera.Get<IInteger>("Width").SetValue(64);
    EXPECT_EQ(second.changed.size(), 2u);
}

TEST(Callbacks, AreDestroyedOnceWhoeverGoesFirst)
{
    int calls = 0, destroyed = 0;
    {
        // Declared before the camera and so destroyed after it: the copy outlives the node map
        // that it is bound to.
        std::optional<IntegerNode> copy;
        Camera camera;
        {
            IntegerNode width;
            width.SetReference(camera.map.GetNode("Width"));
            const int64_t ended = width.RegisterCallback(new Counter(&width, calls, destroyed));
            // This one names the node of the map and not the wrapper. It can therefore live on in
            // the copy when the wrapper goes, unlike a callback that names the wrapper itself.
            width.RegisterCallback(new Counter(camera.map.GetNode("Width"), calls, destroyed));
            copy = width;
            EXPECT_TRUE(copy->DeregisterCallback(ended));
            EXPECT_EQ(destroyed, 1);
        }
        copy->SetValue(32); // the copy keeps the other one alive
        EXPECT_EQ(calls, 1);
        camera.map.GetNode("Width")->RegisterCallback(new Counter(nullptr, calls, destroyed));
    }
    // The first ended with its handle; the other two, one registered through the wrapper and one
    // at the node itself, ended with the camera and the copy. More than 3 would mean that one was
    // destroyed twice.
    EXPECT_EQ(destroyed, 3);

    // a wrapper that goes first takes its callbacks along
    Camera camera;
    {
        IntegerNode width;
        width.SetReference(camera.map.GetNode("Width"));
        width.RegisterCallback(new Counter(&width, calls, destroyed));
    }
    EXPECT_EQ(destroyed, 4);
    calls = 0;
    camera.Get<IInteger>("Width").SetValue(64);
    EXPECT_EQ(calls, 0);
}

TEST(Callbacks, AreNeverGivenANodeThatIsGone)
{
    Camera camera;
    auto& width = dynamic_cast<IntegerNode&>(camera.Get<INode>("Width"));
    Watcher watcher;
    IntegerNode copy, assigned;
    {
        IntegerNode first(width), second(width);
        // Each callback is tied to the wrapper it is registered with, and would be handed that
        // wrapper's address.
        Register(&first, watcher, &Watcher::OnChange);
        Register(&second, watcher, &Watcher::OnChange);
        copy = first;
        first = copy; // takes nothing away
        assigned = second;
        // Binding `second` anew ends its callback, although `assigned` still shares the old node.
        // Only the callback of `first` is left, hence one call below.
        second = IntegerNode();
        width.SetValue(32);
        EXPECT_EQ(watcher.changed.size(), 1u);
    }
    // Both wrappers are gone now. Their copies are still bound to the node, but calling on their
    // behalf would pass on the address of a destroyed wrapper.
    width.SetValue(48);
    EXPECT_EQ(watcher.changed.size(), 1u);
}

TEST(Callbacks, ThatHoldTheirNodeEndWithTheNodeMap)
{
    struct Holder : Counter
    {
        using Counter::Counter;
        // The base class has stored the node before this is initialised. The pointer closes a
        // circle, as the node owns the callback and the callback holds the node. If that kept the
        // description alive, the count would remain 0.
        CNodePtr node = m_node;
    };
    int calls = 0, destroyed = 0;
    {
        Camera camera;
        INode* const width = camera.map.GetNode("Width");
        width->RegisterCallback(new Holder(width, calls, destroyed));
    }
    EXPECT_EQ(destroyed, 1);
}

TEST(Callbacks, HandlesOfAnOldDescriptionDoNoHarm)
{
    Camera camera;
    int calls = 0, destroyed = 0;
    INode* const width = camera.map.GetNode("Width");
    const int64_t handle = width->RegisterCallback(new Counter(width, calls, destroyed));
    // The description goes while the handle is still registered. The handle has to be dead from
    // here on, even though `width` is used again after the next description has brought the node
    // back.
    camera.map.Destroy();
    Deregister(handle);
    camera.map.LoadXMLFromString(Describe(CameraElements()).c_str());
    camera.map.Connect(&camera.device);
    camera.Get<IInteger>("Width").SetValue(32);
    EXPECT_EQ(calls, 0);
    EXPECT_FALSE(width->DeregisterCallback(handle));
    Deregister(handle);
}

TEST(Callbacks, ARefusedRegistrationLeavesTheObjectToTheCaller)
{
    int calls = 0, destroyed = 0;
    // This one lives on the stack, so a call of Destroy would delete memory that never came from
    // `new`. A refused registration must not take ownership.
    Counter counter(nullptr, calls, destroyed);
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "Node", [&] { IntegerNode().RegisterCallback(&counter); });
    Camera camera;
    ExpectFailure(VEXMORA_ERR_GENICAM_INVALID_ARGUMENT, "NULL", [&] { camera.map.GetNode("Width")->RegisterCallback(nullptr); });
    EXPECT_EQ(destroyed, 0);

    Watcher watcher;
    // The misspelt name gives a null node, which is refused before anything is registered.
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "Node", [&] { Register(camera.map.GetNode("Wdth"), watcher, &Watcher::OnChange); });
}

TEST(Callbacks, MayEndThemselvesAndThrow)
{
    struct Once
    {
        int64_t handle = 0;
        int calls = 0;
        void OnChange(INode* node)
        {
            ++calls;
            // The handle is stored only after Register has returned. That is early enough, as the
            // first change comes later.
            node->DeregisterCallback(handle);
            throw std::runtime_error("enough");
        }
    };
    for (const _ECallbackType type : {PostInsideLock, PostOutsideLock}) {
        Camera camera;
        Once once;
        once.handle = Register(camera.map.GetNode("Width"), once, &Once::OnChange, type);
        // The exception passes through to whoever sets the value, for both types of callback.
        EXPECT_THROW(camera.Get<IInteger>("Width").SetValue(32), std::runtime_error);
        EXPECT_EQ(camera.Get<IInteger>("Width").GetValue(), 32); // the change stands
        camera.Get<IInteger>("Width").SetValue(48);
        EXPECT_EQ(once.calls, 1);
    }
}

TEST(Callbacks, MaySetFeaturesThatDependOnTheirOwn)
{
    struct Centring // of the region that is read from a sensor of 640 columns
    {
        Camera& camera;
        int calls = 0;
        void OnWidth(INode*)
        {
            ++calls;
            camera.Get<IInteger>("OffsetX").SetValue((640 - camera.Get<IInteger>("Width").GetValue()) / 2);
        }
    };
    for (const _ECallbackType type : {PostInsideLock, PostOutsideLock}) {
        Camera camera(R"(
            <Integer Name="Width"><Value>640</Value><pMax>WidthMax</pMax></Integer>
            <Integer Name="OffsetX"><Value>0</Value></Integer>
            <IntSwissKnife Name="WidthMax"><pVariable Name="X">OffsetX</pVariable><Formula>640 - X</Formula></IntSwissKnife>)");
        Centring centring{camera};
        Register(camera.map.GetNode("Width"), centring, &Centring::OnWidth, type);
        // Width 64 moves OffsetX to (640 - 64) / 2 = 288, which lowers WidthMax to 352. That limit
        // belongs to Width, so its callback runs a second time. It then sets 288 again, which
        // changes nothing, and the chain ends after two calls.
        camera.Get<IInteger>("Width").SetValue(64);
        EXPECT_EQ(camera.Get<IInteger>("OffsetX").GetValue(), 288);
        EXPECT_EQ(centring.calls, 2);
    }
}
