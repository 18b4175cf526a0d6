// All settings of the simulated cameras, saved, changed and loaded again.

#include <tests/support/CameraTest.h>
#include <vexmora/GenApi/Persistence.h>
#include <vexmora/GenApi/SelectorSet.h>

#include <map>
#include <sstream>

using namespace Vexmora::GenApi;

namespace {

// Moves a number to its lower limit, or to the upper one if it is there already: within 4 to 1000,
// 640 becomes 4 and 4 becomes 1000. When both limits are equal, the value stays.
template <class Number>
void Change(Number& number)
{
    number.SetValue(number.GetValue() == number.GetMin() ? number.GetMax() : number.GetMin());
}

// Takes the first entry that can be read and isn't the current one. An enumeration with no such
// entry keeps its value without a failure.
void Change(IEnumeration& enumeration)
{
    node_vector entries;
    enumeration.GetEntries(entries);
    for (const CEnumEntryPtr entry : entries)
        if (entry->GetAccessMode() == RO && entry->GetValue() != enumeration.GetIntValue())
            return enumeration.SetIntValue(entry->GetValue());
}

// Finds the kind of a feature by trying one interface after another: each smart pointer is null
// when the node lacks that interface. A register is filled with sevens over its full length, and
// what fits no branch is set as text.
void Change(IValue& value)
{
    if (const CIntegerPtr integer = &value)
        Change(*integer);
    else if (const CFloatPtr number = &value)
        Change(*number);
    else if (const CBooleanPtr boolean = &value)
        boolean->SetValue(!boolean->GetValue());
    else if (const CEnumerationPtr enumeration = &value)
        Change(*enumeration);
    else if (const CRegisterPtr bytes = &value)
        bytes->Set(std::vector<uint8_t>(size_t(bytes->GetLength()), 7).data(), bytes->GetLength());
    else
        value.FromString("another");
}

struct AllSettings : CameraTest
{
    /// Calls a function for every feature that settings are saved of, under each setting of its selectors.
    template <class Function>
    void ForEach(Function&& function)
    {
        node_vector nodes;
        camera->GetNodeMap().GetNodes(nodes);
        for (INode* node : nodes) {
            const CValuePtr value = node;
            if (!value || !node->IsStreamable())
                continue;
            // Some features have one value for each setting of their selectors, so the function is
            // called once per combination.
            CSelectorSet selectors(node);
            // The access mode is asked again in each round, because it may differ from one
            // selector setting to the next.
            for (bool more = selectors.SetFirst(); more; more = selectors.SetNext())
                if (node->GetAccessMode() == RW)
                    function(*value, std::string(node->GetName().c_str()) + " " + selectors.ToString().c_str());
            // Selectors are features too. Left at their last setting, they would make the walk
            // itself a change.
            selectors.Restore();
        }
    }

    // The key holds the name and the selector settings, so a selected feature has several entries.
    // The second argument of ToString passes by the cache, so that the values are the camera's.
    std::map<std::string, std::string> Read()
    {
        std::map<std::string, std::string> values;
        ForEach([&](IValue& value, const std::string& place) { values[place] = value.ToString(false, true).c_str(); });
        return values;
    }

    /// How often the features have been written, but for selectors.
    int CountWrites()
    {
        // Selectors are left out since walking through the features writes them, even if no
        // setting differs.
        int writes = 0;
        node_vector nodes;
        camera->GetNodeMap().GetNodes(nodes);
        for (INode* node : nodes)
            if (node->IsStreamable() && !dynamic_cast<ISelector&>(*node).IsSelector())
                writes += simulate("count GCWritePort:" + std::string(node->GetName().c_str()));
        return writes;
    }

    bool Load(const std::string& saved)
    {
        CFeatureBag bag;
        std::istringstream text(saved);
        text >> bag;
        GenICam::gcstring_vector problems;
        const bool isAsSaved = bag.LoadFromBag(&camera->GetNodeMap(), true, &problems);
        // The message is evaluated only when the expectation fails, and then there is a first
        // problem to show.
        EXPECT_EQ(problems.size(), 0u) << problems[0];
        return isAsSaved;
    }
};

TEST_F(AllSettings, ComeBackAndAreOnlyWrittenWhenTheyDiffer)
{
    Plug("SimGEV/Stereo");
    for (const char* id : {"SimGEV/Cam0", "SimU3V/Cam0", "SimGEV/Stereo"}) {
        SCOPED_TRACE(id);
        camera = GetCamera(id);
        camera->Init();
        const auto before = Read();
        std::ostringstream saved;
        CFeatureBag bag;
        EXPECT_GT(bag.StoreToBag(&camera->GetNodeMap()), 400);
        saved << bag;

        // Counted after the features were stored, right before loading. An equal count afterwards
        // means that values which agreed weren't written again.
        const int writes = CountWrites();
        EXPECT_TRUE(Load(saved.str()));
        EXPECT_EQ(CountWrites(), writes);
        EXPECT_EQ(Read(), before);

        ForEach([](IValue& value, const std::string&) { GetFailure([&] { Change(value); }); }); // the limits forbid some
        const auto changed = Read();
        // Looks for the same place with the same value. A feature that is no longer writable is
        // missing from the second map and counts as changed.
        const auto isAsBefore = [&](const auto& setting) { return std::ranges::count(changed, setting) > 0; };
        EXPECT_LT(std::ranges::count_if(before, isAsBefore), 10);
        EXPECT_TRUE(Load(saved.str()));
        EXPECT_EQ(Read(), before);
        camera->DeInit();
    }
}

TEST_F(AllSettings, AreSavedButForWhatTheCameraRefusesToTell)
{
    camera->Init();
    CFeatureBag all, others;
    const int64_t count = all.StoreToBag(&camera->GetNodeMap());
    Log log(system, VEXMORA_LOG_LEVEL_WARN);
    // Without this, ExposureTime could come from the cache, and the fault on reading it wouldn't
    // be met.
    camera->GetNodeMap().InvalidateNodes();
    simulate("fail GCReadPort:ExposureTime -1005 0");
    EXPECT_EQ(others.StoreToBag(&camera->GetNodeMap()), count - 1);
    EXPECT_EQ(log.Count("Not saved: ExposureTime: "), 1);
}

TEST_F(AllSettings, StayInTheBagWhenTheCameraHasGone)
{
    camera->Init();
    CFeatureBag bag, before;
    bag.StoreToBag(&camera->GetNodeMap());
    // A second bag with the same content, to compare with after the refused calls.
    before.StoreToBag(&camera->GetNodeMap());
    simulate("unplug SimGEV/Cam0");
    EXPECT_THROW(bag.StoreToBag(&camera->GetNodeMap()), Vexmora::Exception);
    EXPECT_THROW(bag.LoadFromBag(&camera->GetNodeMap()), Vexmora::Exception);
    GetFailure([&] { camera->DeInit(); });
    EXPECT_THROW(bag.StoreToBag(&camera->GetNodeMap()), Vexmora::Exception);
    EXPECT_TRUE(bag == before);
}

} // namespace
