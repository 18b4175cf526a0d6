/*
 * Tests CEnumerationTRef on a small device description that the fixture loads from a string. Bind
 * points a reference at TriggerMode and gives each enumerator an entry name, so the tests move
 * between three things: the enumerator (0, 1, ...), the entry's name and the device's value (5, 9
 * or 12). They cover the texts and function names of failures, entries that share a value, the
 * operators, and copies that share one table of entries.
 */
#include <tests/support/Failures.h>

#include <gtest/gtest.h>
#include <vexmora/CameraEnumerations.h>
#include <vexmora/GenApi/CEnumerationTRef.h>
#include <vexmora/GenApi/IInteger.h>
#include <vexmora/GenApi/NodeMap.h>

#include <optional>

using namespace Vexmora;
using namespace Vexmora::GenApi;
using Vexmora::GenICam::gcstring;

/// A device with the feature "TriggerMode". While "Streaming" is 1, it can't be changed; "Later" can never be chosen, nor
/// can "Formerly", which has the value of "Off" and "AlsoOff".
class TypedEnumeration : public testing::Test
{
protected:
    TypedEnumeration()
    {
        // The device values 5, 9 and 12 can't be mistaken for the enumerators 0 to 3 that the
        // tests bind, so mixing up the two would show. TriggerMode starts at 9, which reads as Off
        // or AlsoOff.
        m_device.LoadXMLFromString(R"(<?xml version="1.0"?>
<RegisterDescription ModelName="Model" VendorName="Vendor" StandardNameSpace="None" SchemaMajorVersion="1" SchemaMinorVersion="1"
    SchemaSubMinorVersion="0" MajorVersion="1" MinorVersion="0" SubMinorVersion="0" ProductGuid="P" VersionGuid="V">
<Integer Name="Never"><Value>0</Value></Integer>
<Integer Name="Streaming"><Value>0</Value></Integer>
<Enumeration Name="TriggerMode">
    <pIsLocked>Streaming</pIsLocked>
    <EnumEntry Name="On"><Value>5</Value></EnumEntry>
    <EnumEntry Name="Off"><Value>9</Value></EnumEntry>
    <EnumEntry Name="Later"><pIsAvailable>Never</pIsAvailable><Value>12</Value></EnumEntry>
    <EnumEntry Name="Formerly"><pIsImplemented>Never</pIsImplemented><Value>9</Value></EnumEntry>
    <EnumEntry Name="AlsoOff"><Value>9</Value></EnumEntry>
    <Value>9</Value>
</Enumeration>
</RegisterDescription>)");
    }

    INode* Feature(const char* name) { return m_device.GetNode(name); }

    // The order of the names is the mapping: the name at position i becomes enumerator i. The
    // number of enumerators is set before the names are filled in. A name that the device lacks,
    // such as "Missing", is accepted here and fails only when it is used.
    template <class EnumT>
    void Bind(IEnumerationT<EnumT>& enumeration, std::initializer_list<const char*> entries)
    {
        enumeration.SetReference(Feature("TriggerMode"));
        enumeration.SetNumEnums(int(entries.size()));
        int index = 0;
        for (const char* entry : entries)
            enumeration.SetEnumReference(index++, entry);
    }

    NodeMap m_device;
};

TEST_F(TypedEnumeration, TellsWrongUseApart)
{
    CEnumerationTRef<int> mode;
    const auto setting = [&](int value) { return GetFailure([&] { mode.SetValue(value); }); };
    // Nothing is bound yet, so the failure concerns the reference and not the value.
    EXPECT_EQ(setting(0), "-2006 GenICam::AccessException= Feature not present (reference not valid)");

    Bind(mode, {"Off", "On", "Later", "Missing"});
    EXPECT_EQ(setting(1), "");
    EXPECT_EQ(setting(2), "-2006 GenICam::AccessException= Entry Later of TriggerMode is not available");
    // 3 is bound to a name that the device lacks, 4 is one past the last enumerator and -1 lies
    // before the first; they share one text, which gives the number since there is no entry to
    // name.
    for (int absent : {3, 4, -1})
        EXPECT_EQ(setting(absent), "-2006 GenICam::AccessException= EnumEntry " + std::to_string(absent) + " not present");
    // Streaming locks TriggerMode through pIsLocked. Off would be a valid choice, so the refusal
    // comes from the node and not from the entry.
    dynamic_cast<IInteger&>(*Feature("Streaming")).SetValue(1);
    EXPECT_EQ(setting(0), "-2006 GenICam::AccessException= Node TriggerMode is not writable");
    // A locked feature can still be read, and it still has the value of the one successful setting
    // above.
    EXPECT_EQ(mode.GetValue(), 1);
}

TEST_F(TypedEnumeration, ReadsAsTheLowestAvailableOneOfSeveralEntriesWithOneValue)
{
    CEnumerationTRef<int> mode;
    for (const auto& names : {std::pair("Off", "AlsoOff"), std::pair("AlsoOff", "Off")}) { // however the device orders them
        Bind(mode, {"Formerly", "On", names.first, names.second});
        // The device's value 9 belongs to enumerators 0, 2 and 3. Formerly at 0 is not implemented
        // and is passed over, which leaves 2 as the lowest, whichever of the two names stands
        // there.
        EXPECT_EQ(mode.GetValue(), 2) << names.first;
    }
}

TEST_F(TypedEnumeration, ReadsAndWritesByEnumeratorNameAndDeviceValue)
{
    CEnumerationTRef<TriggerModeEnums> mode;
    // The names have to follow the order of TriggerModeEnums, since their positions are cast to
    // its enumerators.
    Bind<TriggerModeEnums>(mode, {"Off", "On"});
    // Assigning through the interface reaches its own operator=. The copy assignment of a derived
    // class hides an inherited operator= unless a using declaration brings it in.
    IEnumerationT<TriggerModeEnums>& member = mode;

    EXPECT_EQ(member.GetValue(), TriggerMode_Off);
    member = TriggerMode_On;
    EXPECT_EQ(member.GetIntValue(), 5);
    EXPECT_EQ(member(), TriggerMode_On);
    member = gcstring("Off");
    EXPECT_EQ(member(), TriggerMode_Off);
    EXPECT_EQ(member.GetCurrentEntry(), Feature("EnumEntry_TriggerMode_Off"));
    EXPECT_EQ(member.GetEntry(TriggerMode_On), Feature("EnumEntry_TriggerMode_On"));
    // An int64_t selects the overload that looks for the device's value, so 5 finds On, while
    // TriggerMode_On in the line before is an enumerator.
    EXPECT_EQ(member.GetEntry(int64_t(5)), Feature("EnumEntry_TriggerMode_On"));
    // A negative count is accepted without a failure but leaves no enumerator to match, so the
    // device's 9, which read as Off until now, becomes an unknown value.
    EXPECT_EQ(GetFailure([&] { member.SetNumEnums(-1); }), "");
    EXPECT_EQ(GetFailure([&] { member(); }), "-2006 GenICam::AccessException= Unknown IntValue 9");
}

TEST_F(TypedEnumeration, ReportsFailuresUnderItsOwnName)
{
    CEnumerationTRef<TriggerModeEnums> mode;
    CEnumerationTRef<int> number;
    // Gives an empty string when nothing is thrown, so a call that unexpectedly succeeds fails the
    // comparison too.
    const auto functionOf = [](auto&& call) -> std::string {
        try {
            call();
        } catch (const Exception& failure) {
            return failure.GetFunctionName();
        }
        return {};
    };
    // Both references are unbound, so both calls throw. The expected names include the template
    // argument, with "enum" before an enumeration type but nothing before int.
    EXPECT_EQ(functionOf([&] { mode.SetValue(TriggerMode_On); }),
              "Vexmora::GenApi::CEnumerationTRef<enum Vexmora::TriggerModeEnums>::SetValue");
    EXPECT_EQ(functionOf([&] { number(); }), "Vexmora::GenApi::CEnumerationTRef<int>::operator ()");
}

TEST_F(TypedEnumeration, SharesItsEntriesWithCopiesUntilOneOfThemGoes)
{
    // The optional lets the test destroy the original while its copies live on.
    std::optional<CEnumerationTRef<TriggerModeEnums>> original(std::in_place);
    CEnumerationTRef<TriggerModeEnums> copy(*original), assigned;
    assigned = copy;
    // Binding happens after copying and through one copy only. That the other two can then set and
    // read the feature shows that they share the node and the entries.
    Bind<TriggerModeEnums>(copy, {"Off", "On"});
    original->SetValue(TriggerMode_On);
    EXPECT_EQ(assigned.GetValue(), TriggerMode_On);

    // The entries go with the original. Calls on the copies that need them now fail with -1006,
    // while GetIntValue and SetReference need only the node and go on working; 5 is still the
    // value of On from above.
    original.reset();
    const std::string detached = "-1006 Invalid handle of type CEnumerationTRef.";
    EXPECT_EQ(GetFailure([&] { copy.GetValue(); }), detached);
    EXPECT_EQ(GetFailure([&] { assigned.SetEnumReference(0, "Off"); }), detached);
    EXPECT_EQ(copy.GetIntValue(), 5);
    EXPECT_EQ(GetFailure([&] { copy.SetReference(nullptr); }), "");
}
