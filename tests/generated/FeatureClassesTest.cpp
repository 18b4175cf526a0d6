/*
 * Checks that the members of the camera and transport layer classes reach the right nodes of a
 * device. Describe makes the device's XML, a NodeMap loads it, and ForEachMember hands the members
 * to a MemberCheck, which uses each one and compares the outcome with the device's own node. The
 * parameterised tests do this for a complete device and for one with gaps. The tests of
 * CameraMembers look at the binding itself: its order, failures during Init, nodes of the wrong
 * kind and nodes that are gone.
 */
#include <tests/generated/CameraStandIn.h>
#include <tests/generated/Description.h>
#include <tests/generated/Members.h>
#include <tests/support/Failures.h>

#include <gtest/gtest.h>
#include <vexmora/Exception.h>
#include <vexmora/GenApi/GenApi.h>
#include <vexmora/GenApi/NodeMap.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <set>

using namespace Vexmora;
using namespace Vexmora::GenApi;

namespace {

/// A typed enumeration in terms of numbers, so that the checks are compiled once.
class Numbered
{
public:
    virtual ~Numbered() = default;
    virtual void Set(int value) = 0;
    virtual int Get() = 0;
    virtual IEnumEntry* GetEntry(int value) = 0;
};

// Only this thin layer is compiled for each enumeration type. It refers to the member and lives no
// longer than one call of MemberCheck.
template <class EnumT>
class NumberedOf : public Numbered
{
public:
    explicit NumberedOf(IEnumerationT<EnumT>& member)
        : m_member(member)
    {}
    void Set(int value) override { m_member.SetValue(static_cast<EnumT>(value)); }
    int Get() override { return m_member.GetValue(); }
    IEnumEntry* GetEntry(int value) override { return m_member.GetEntry(static_cast<EnumT>(value)); }

private:
    IEnumerationT<EnumT>& m_member;
};

/// Uses the members of a feature class and looks at what arrives in the device's own nodes.
class MemberCheck
{
public:
    // Stores pointers into the list that FeaturesOf keeps for the whole program. The device is
    // only referred to and has to outlive the check.
    MemberCheck(const std::string& className, const NodeMap& device, Has has)
        : m_device(device)
        , m_has(std::move(has))
    {
        for (const Feature& feature : FeaturesOf(className))
            m_features[feature.name] = &feature;
    }
    // Notices features of the table that no member stands for. A copy would run this check too,
    // with its own count, so one object has to see all the members.
    ~MemberCheck() { EXPECT_EQ(m_checked, m_features.size()); }

    void operator()(const char* name, IInteger& member)
    {
        Check(name, member, "7", [&] { member.SetValue(7); });
    }
    void operator()(const char* name, IFloat& member)
    {
        Check(name, member, "0.5", [&] { member.SetValue(0.5); });
    }
    void operator()(const char* name, IBoolean& member)
    {
        Check(name, member, "1", [&] { member.SetValue(true); });
    }
    void operator()(const char* name, IString& member)
    {
        Check(name, member, "text", [&] { member.SetValue("text"); });
    }
    void operator()(const char* name, ICommand& member)
    {
        // A command shows "1" while LastCommand holds its position. Had the member run another
        // command, LastCommand would hold a different number and the node of this name wouldn't
        // show "1".
        Check(name, member, "1", [&] { member.Execute(); });
    }
    void operator()(const char* name, IRegister& member)
    {
        // The empty value skips the comparison of texts; the length of 16 comes from the
        // description.
        Check(name, member, "", [&] { EXPECT_EQ(member.GetLength(), 16); });
    }

    template <class EnumT>
    void operator()(const char* name, IEnumerationT<EnumT>& member)
    {
        NumberedOf<EnumT> numbered(member);
        CheckEnumeration(name, member, numbered);
    }

private:
    /// `use` gives the feature the value that the device's node then shows, if there is one to look at.
    template <class Use>
    void Check(const char* name, INode& member, const char* value, Use&& use)
    {
        SCOPED_TRACE(name);
        ++m_checked;
        // A member without a node must still be there to be asked: it reports NI, and using it
        // throws. A name that isn't in the table makes at() throw.
        if (!m_has(*m_features.at(name), "")) {
            EXPECT_EQ(member.GetAccessMode(), NI);
            // The first 29 characters are the fixed part of the message; the type after them
            // differs from interface to interface.
            EXPECT_EQ(GetFailure(use).substr(0, 29), "-1006 Invalid handle of type ");
            return;
        }
        EXPECT_EQ(member.GetName(), name);
        EXPECT_EQ(GetFailure(use), "");
        if (*value) {
            // Reads through the node map and not through the member, so a member bound to the
            // wrong node is noticed.
            EXPECT_EQ(dynamic_cast<IValue&>(*m_device.GetNode(name)).ToString(), value);
        }
    }

    void CheckEnumeration(const char* name, INode& member, Numbered& numbered)
    {
        SCOPED_TRACE(name);
        ++m_checked;
        const Feature& feature = *m_features.at(name);
        const std::string failure = "-2006 GenICam::AccessException= ";
        if (!m_has(feature, "")) {
            EXPECT_EQ(member.GetAccessMode(), NI);
            EXPECT_EQ(GetFailure([&] { numbered.Get(); }), failure + "Feature not present (reference not valid)");
            return;
        }
        // The described value 0 belongs to no entry, so the first read has to fail. Which message
        // it gives depends on whether the device has at least one entry of the enumeration.
        const bool hasEntries =
            std::ranges::any_of(EntriesOf(feature.enumeration), [&](const auto& entry) { return m_has(feature, entry); });
        EXPECT_EQ(GetFailure([&] { numbered.Get(); }),
                  failure + (hasEntries ? "Unknown IntValue 0" : "Node " + feature.name + " is not readable"));
        // Stands for the enumerator's number and equals the entry's place in the table. The device
        // uses other values, such as 993 for the first entry, so a member that passed its number
        // straight on would fail here.
        int value = 0;
        for (const std::string& entry : EntriesOf(feature.enumeration)) {
            SCOPED_TRACE(entry);
            if (m_has(feature, entry)) {
                EXPECT_EQ(GetFailure([&] { numbered.Set(value); }), "");
                EXPECT_EQ(numbered.Get(), value);
                IEnumEntry* const current = dynamic_cast<IEnumeration&>(*m_device.GetNode(name)).GetCurrentEntry();
                // Compares addresses: the member must return the device's own entry, not one that
                // merely looks alike.
                EXPECT_EQ(numbered.GetEntry(value), current);
                // Some entries are listed in the table by the names of their nodes, which Describe
                // shortens to the symbolic name, so either of the two may match.
                EXPECT_TRUE(current->GetSymbolic() == entry.c_str() || current->GetName() == entry.c_str());
            } else {
                EXPECT_EQ(GetFailure([&] { numbered.Set(value); }),
                          failure + "EnumEntry " + std::to_string(value) + " not present");
                EXPECT_EQ(numbered.GetEntry(value), nullptr);
            }
            // Counts absent entries too, otherwise the later ones would be checked under the wrong
            // number.
            ++value;
        }
    }

    const NodeMap& m_device;
    Has m_has;
    std::map<std::string, const Feature*> m_features;
    size_t m_checked = 0;
};

/// A node map that notes what is looked up and can fail at a name.
class RecordingMap : public NodeMap
{
public:
    INode* GetNode(const gcstring& name) const override
    {
        // Throws before noting the name, so a lookup that fails doesn't appear in the list.
        if (name == failAt.c_str())
            throw Exception(0, "", "", "lookup", VEXMORA_ERR_IO);
        lookups.push_back(name.c_str());
        return NodeMap::GetNode(name);
    }

    // Mutable because GetNode is const.
    mutable std::vector<std::string> lookups;
    std::string failAt;
};

const Has everything = [](const Feature&, const std::string&) { return true; };

/// Lacks every third feature, and every other entry of the enumerations that it has.
const Has halfOfIt = [](const Feature& feature, const std::string& entry) {
    // Positions 0, 3, 6 and so on are missing. Entries are chosen by the hash of their name, so
    // the selection stays the same within a run but may differ between standard libraries, and an
    // enumeration may end up with no entry at all.
    return entry.empty() ? feature.position % 3 != 0 : std::hash<std::string>()(entry) % 2 != 0;
};

} // namespace

// The node map is a member so that it outlives the views and checks that refer to it.
class FeatureClasses : public testing::TestWithParam<Has>
{
protected:
    /// A device with the features of a class, as far as the parameter lets it have them.
    NodeMap& Device(const std::string& className)
    {
        m_device.LoadXMLFromString(Describe(className, GetParam()).c_str());
        return m_device;
    }

    template <class View>
    void CheckView(const std::string& className)
    {
        // The device has to be loaded before the view is made, because no Init follows that could
        // bind the members later.
        const View view(&Device(className));
        ForEachMember(view, MemberCheck(className, m_device, GetParam()));
    }

private:
    NodeMap m_device;
};

TEST_P(FeatureClasses, EveryCameraMemberWorksAsFarAsTheDeviceHasIt)
{
    NodeMap& device = Device("Camera");
    CameraStandIn camera(device);
    camera.Init();
    ForEachMember(camera, MemberCheck("Camera", device, GetParam()));
}

TEST_P(FeatureClasses, EverySystemMemberWorksAsFarAsTheModuleHasIt) { CheckView<TransportLayerSystem>("TransportLayerSystem"); }
TEST_P(FeatureClasses, EveryInterfaceMemberWorksAsFarAsTheModuleHasIt)
{
    CheckView<TransportLayerInterface>("TransportLayerInterface");
}
TEST_P(FeatureClasses, EveryDeviceMemberWorksAsFarAsTheModuleHasIt) { CheckView<TransportLayerDevice>("TransportLayerDevice"); }
TEST_P(FeatureClasses, EveryStreamMemberWorksAsFarAsTheModuleHasIt) { CheckView<TransportLayerStream>("TransportLayerStream"); }

// The names go by index, so they have to follow the order of the values.
INSTANTIATE_TEST_SUITE_P(Devices, FeatureClasses, testing::Values(everything, halfOfIt),
                         [](const auto& info) { return info.index == 0 ? "Complete" : "Partial"; });

TEST(CameraMembers, AreLookedUpOnceEachInTheirFixedOrder)
{
    RecordingMap device;
    device.LoadXMLFromString(Describe("Camera").c_str());
    CameraStandIn camera(device);
    // Creating the camera looks nothing up; the binding is left to Init.
    EXPECT_TRUE(device.lookups.empty());
    camera.Init();

    // Sorts the names by position. A position beyond the number of features throws, and a gap
    // would leave an empty name that no lookup matches.
    std::vector<std::string> order(FeaturesOf("Camera").size());
    for (const Feature& feature : FeaturesOf("Camera"))
        order.at(feature.position) = feature.name;
    // Comparing the whole list also rules out repeated and additional lookups.
    EXPECT_EQ(device.lookups, order);
    EXPECT_EQ(order.front(), "AcquisitionLineRate");
    EXPECT_EQ(order.back(), "WriteParamsLocked");
}

TEST(CameraMembers, KeepTheirBindingWhenInitFails)
{
    // Captured by reference, so the test can switch the failure on and off between calls of Init.
    bool fail = true;
    NodeMap device;
    device.LoadXMLFromString(Describe("Camera").c_str());
    CameraStandIn camera(device, [&] {
        if (fail)
            throw Exception(0, "", "", "no camera", VEXMORA_ERR_IO);
    });
    EXPECT_EQ(GetFailure([&] { camera.Init(); }), "-1010 no camera");
    // A first Init that fails leaves the members without nodes.
    EXPECT_EQ(camera.Width->GetAccessMode(), NI);

    fail = false;
    camera.Init();
    fail = true;
    // A later failure must not undo the binding made by the successful Init in between, so Width
    // can still be set.
    EXPECT_EQ(GetFailure([&] { camera.Init(); }), "-1010 no camera");
    EXPECT_EQ(GetFailure([&] { camera.Width->SetValue(640); }), "");
}

TEST(CameraMembers, AreBoundUpToALookupThatFails)
{
    RecordingMap device;
    device.LoadXMLFromString(Describe("Camera").c_str());
    device.failAt = "Width";
    CameraStandIn camera(device);
    EXPECT_EQ(GetFailure([&] { camera.Init(); }), "-1010 lookup");
    // The first and the last feature in binding order. The failure at Width lies between them, so
    // one is bound and the other is not.
    EXPECT_EQ(camera.AcquisitionLineRate->GetAccessMode(), RW);
    EXPECT_EQ(camera.WriteParamsLocked->GetAccessMode(), NI);
}

TEST(CameraMembers, RefuseFeaturesOfAnotherKind)
{
    // Leaves out all features, so that the two nodes inserted next are the only ones with such
    // names.
    std::string description = Describe("Camera", [](const Feature&, const std::string&) { return false; });
    // The last "</" begins the closing tag of the whole description, so the nodes land just inside
    // it.
    description.insert(description.rfind("</"), R"(<String Name="Width"><Value>wide</Value></String>
        <Integer Name="TriggerMode"><Value>1</Value></Integer>)");
    NodeMap device;
    device.LoadXMLFromString(description.c_str());
    CameraStandIn camera(device);
    camera.Init();
    // The binding itself succeeds in spite of the wrong kind: what any node can answer works, such
    // as name and access mode. Only the use of a value fails, with the messages of an absent
    // feature.
    EXPECT_EQ(camera.Width->GetName(), "Width");
    EXPECT_EQ(camera.TriggerMode->GetAccessMode(), RW);
    EXPECT_EQ(GetFailure([&] { camera.Width->GetValue(); }).substr(0, 29), "-1006 Invalid handle of type ");
    EXPECT_EQ(GetFailure([&] { camera.TriggerMode->GetValue(); }),
              "-2006 GenICam::AccessException= Feature not present (reference not valid)");
}

TEST(CameraMembers, MayOutliveTheNodesTheyStoodFor)
{
    NodeMap device;
    device.LoadXMLFromString(Describe("Camera").c_str());
    CameraStandIn camera(device);
    camera.Init();
    // Removes the nodes while the camera still has members bound to them. The members must notice
    // this and fail with an exception.
    device.Destroy();
    EXPECT_EQ(camera.Width->GetAccessMode(), NI);
    EXPECT_NE(GetFailure([&] { camera.Width->GetValue(); }), "");
    EXPECT_NE(GetFailure([&] { camera.TriggerMode->SetValue(TriggerMode_On); }), "");

    device.LoadXMLFromString(Describe("Camera").c_str());
    // Loading the description again doesn't revive the members by itself as far as this test
    // relies on it; Init binds them to the new nodes.
    camera.Init();
    camera.TriggerMode->SetValue(TriggerMode_On);
    EXPECT_EQ(camera.TriggerMode->ToString(), "On");
}
