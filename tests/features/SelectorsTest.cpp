/*
 * Checks how CSelectorSet steps a feature's selectors through their possible values and puts the
 * old ones back. Each test tree is built from one description, Walk drives SetFirst and SetNext
 * and notes the selector text after each step, and Restore ends the walk.
 */
#include <tests/features/Fixture.h>

#include <platform/features/SelectorSet.h>

#include <gtest/gtest.h>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

/// "Bank" selects "Channel", whose entry C only exists in bank 1; both select "Value".
constexpr const char* description = R"(
    <Integer Name="Bank"><Value>1</Value><Min>0</Min><Max>2</Max><Inc>1</Inc><pSelected>Channel</pSelected><pSelected>Value</pSelected></Integer>
    <Enumeration Name="Channel">
        <EnumEntry Name="A"><Value>10</Value></EnumEntry>
        <EnumEntry Name="B"><pIsAvailable>IsBank1</pIsAvailable><Value>20</Value></EnumEntry>
        <Value>20</Value><pSelected>Value</pSelected>
    </Enumeration>
    <IntSwissKnife Name="IsBank1"><pVariable Name="BANK">Bank</pVariable><Formula>BANK = 1</Formula></IntSwissKnife>
    <Integer Name="Value"><Value>0</Value></Integer>
    <Integer Name="Plain"><Value>0</Value></Integer>
    <Integer Name="Wide"><Value>3</Value><pSelected>Indexed</pSelected></Integer>
    <Integer Name="Indexed"><Value>0</Value></Integer>
    <Integer Name="Ring1"><Value>0</Value><Min>0</Min><Max>1</Max><pSelected>Ring2</pSelected></Integer>
    <Integer Name="Ring2"><Value>0</Value><Min>0</Min><Max>1</Max><pSelected>Ring1</pSelected></Integer>)";

std::vector<std::string> Walk(CSelectorSet& set)
{
    std::vector<std::string> steps;
    for (bool more = set.SetFirst(); more; more = set.SetNext())
        steps.push_back(set.ToString().str());
    return steps;
}

TEST(Selectors, AreWalkedThroughInAllPossibleCombinationsAndRestored)
{
    using Steps = std::vector<std::string>;
    Tree tree(description);
    CSelectorSet set(tree["Value"]);
    EXPECT_FALSE(set.IsEmpty());
    // Bank is the outer wheel and Channel the inner one. B is available only while the formula
    // BANK = 1 holds, so banks 0 and 2 contribute a single step each.
    EXPECT_EQ(Walk(set), (Steps{"Bank=0, Channel=A", "Bank=1, Channel=A", "Bank=1, Channel=B", "Bank=2, Channel=A"}));
    // The walk ends at Bank=2, where B doesn't exist, so Channel can only return to B once Bank is
    // 1 again.
    set.Restore();
    EXPECT_EQ(set.ToString(), "Bank=1, Channel=B");

    // Three steps lead to "Bank=1, Channel=B". The last one left Bank alone, so the list of
    // changed selectors holds just Channel.
    set.SetFirst();
    set.SetNext();
    set.SetNext();
    value_vector changed;
    set.GetSelectorList(changed, true);
    ASSERT_EQ(changed.size(), 1u);
    EXPECT_EQ(changed[0]->GetNode()->GetName(), "Channel");

    // Ring1 and Ring2 select each other; the walk has to end in spite of the cycle and must not
    // count Ring1 as its own selector.
    const std::pair<const char*, Steps> others[] = {
        {"Plain", {""}},         // one round without a selector
        {"Indexed", {"Wide=3"}}, // too many values to walk through
        {"Ring1", {"Ring2=0", "Ring2=1"}},
    };
    for (const auto& [name, steps] : others) {
        CSelectorSet other(tree[name]);
        EXPECT_EQ(Walk(other), steps) << name;
        other.Restore();
    }
    EXPECT_TRUE(CSelectorSet(nullptr).IsEmpty());
}

} // namespace
