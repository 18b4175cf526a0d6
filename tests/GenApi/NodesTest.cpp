/*
 * Drives the node wrappers through a Camera, whose node map is built from an XML description and
 * whose device is a block of memory that the tests can read, change and count writes to. A test
 * looks up a feature by name and interface, uses it, and compares the answer with the description
 * or with the bytes in memory. Other tests make wrappers on their own and follow how they are
 * bound, copied and bound again.
 */
#include <tests/GenApi/Fixture.h>

#include <limits>
#include <vexmora/GenApi/BooleanNode.h>
#include <vexmora/GenApi/CommandNode.h>
#include <vexmora/GenApi/EnumEntryNode.h>
#include <vexmora/GenApi/EnumNode.h>
#include <vexmora/GenApi/PortNode.h>
#include <vexmora/GenApi/RegisterNode.h>

using Names = std::vector<std::string>;

// An assignment between interfaces would look like one of values and do nothing.
template <class... Interfaces>
constexpr bool canBeAssigned = (std::is_assignable_v<Interfaces&, Interfaces&> || ...);
// The fold is true as soon as one interface can be assigned to itself, so its negation demands
// that none of the eight can.
static_assert(!canBeAssigned<IValue, IInteger, IFloat, IBoolean, IString, IEnumeration, ICommand, IRegister>);
static_assert(std::is_assignable_v<IntegerNode&, IntegerNode&>);

TEST(Nodes, FeaturesOfEveryKindAreReadAndWritten)
{
    Camera camera;

    auto& width = camera.Get<IInteger>("Width");
    width.SetValue(320);
    EXPECT_EQ(width.GetValue(), 320);
    width = 640;
    EXPECT_EQ(*width, 640);
    // The register keeps the low byte first: 640 is 0x280, so address 0 holds 0x80 and address 1
    // holds 2.
    EXPECT_EQ(camera.device.memory[1], 640 >> 8);
    EXPECT_EQ(width.GetMin(), 16);
    EXPECT_EQ(width.GetMax(), 640);
    EXPECT_EQ(width.GetInc(), 16);
    EXPECT_EQ(width.GetIncMode(), FixedIncrement);
    EXPECT_STREQ(width.GetUnit(), "px");
    width.ImposeMax(320);
    EXPECT_EQ(width.GetMax(), 320);

    auto& exposure = camera.Get<IFloat>("ExposureTime");
    exposure = 1234.5;
    EXPECT_EQ(exposure(), 1234.5);
    EXPECT_FALSE(exposure.HasInc());

    auto& user = camera.Get<IString>("UserID");
    user = "Zürich";
    EXPECT_STREQ(user.GetValue(), "Zürich");
    EXPECT_EQ(user.GetMaxLength(), 16);

    auto& reverse = camera.Get<IBoolean>("ReverseX");
    reverse = true;
    EXPECT_TRUE(reverse());

    auto& reset = camera.Get<ICommand>("Reset");
    reset.Execute();
    EXPECT_FALSE(reset.IsDone());
    // The command counts as running while its register still holds what Execute wrote, so the test
    // clears the byte to play the device finishing.
    camera.device.memory[0x34] = 0;
    EXPECT_TRUE(reset.IsDone());

    auto& table = camera.Get<IRegister>("Table");
    const uint8_t written[8] = {1, 2, 3, 4, 5, 6, 7, 8};
    uint8_t read[8] = {};
    table.Set(written, 8);
    table.Get(read, 8);
    EXPECT_EQ(std::memcmp(read, written, 8), 0);
    EXPECT_EQ(table.GetLength(), 8);
    EXPECT_EQ(table.GetAddress(), 0x50);

    const int64_autovector_t binnings = camera.Get<IInteger>("Binning").GetListOfValidValues();
    ASSERT_EQ(binnings.size(), 3u);
    EXPECT_EQ(binnings[2], 4);

    // numbers and texts in registers of their own also show their bytes
    uint8_t offset[4] = {};
    // Low byte first again: 0x01020304 lies in memory as 4, 3, 2, 1, so the first byte read is 4.
    camera.Get<IInteger>("Offset").SetValue(0x01020304);
    camera.Get<IRegister>("Offset").Get(offset, 4);
    EXPECT_EQ(offset[0], 4);
}

TEST(Nodes, AFloatTellsAUserInterfaceHowToShowIt)
{
    Camera camera(R"(<Float Name="Gamma" NameSpace="Standard"><DocuURL>gamma.html</DocuURL><IsDeprecated>Yes</IsDeprecated>
        <Value>1</Value><Min>0.25</Min><Max>4</Max><Inc>0.25</Inc><Representation>Logarithmic</Representation>
        <DisplayNotation>Scientific</DisplayNotation><DisplayPrecision>2</DisplayPrecision></Float>)");
    auto& gamma = camera.Get<IFloat>("Gamma");
    EXPECT_EQ(gamma.GetIncMode(), FixedIncrement);
    EXPECT_EQ(gamma.GetInc(), 0.25);
    EXPECT_EQ(gamma.GetRepresentation(), Logarithmic);
    EXPECT_EQ(gamma.GetDisplayNotation(), Scientific);
    EXPECT_EQ(gamma.GetDisplayPrecision(), 2);
    EXPECT_EQ(gamma.GetNameSpace(), Standard);
    EXPECT_STREQ(gamma.GetDocuURL(), "gamma.html");
    EXPECT_TRUE(gamma.IsDeprecated());

    // Both imposed limits lie inside the declared range of 0.25 to 4, so they take its place.
    gamma.ImposeMin(0.5);
    gamma.ImposeMax(2);
    gamma.ImposeVisibility(Guru);
    EXPECT_EQ(std::pair(gamma.GetMin(), gamma.GetMax()), std::pair(0.5, 2.0));
    EXPECT_EQ(gamma.GetVisibility(), Guru);
}

TEST(Nodes, EnumerationsGiveTheNodeMapsEntries)
{
    Camera camera;
    auto& selector = camera.Get<IEnumeration>("GainSelector");

    selector = "Blue";
    EXPECT_EQ(selector.GetIntValue(), 1);
    EXPECT_STREQ(*selector, "Blue");
    selector.SetIntValue(0);

    // The comparisons are of pointers: each way to Red has to end at the same entry object of the
    // node map, not at an equal copy.
    IEnumEntry* red = selector.GetCurrentEntry();
    EXPECT_EQ(red, selector.GetEntryByName("Red"));
    EXPECT_EQ(red, selector.GetEntry(0));
    EXPECT_EQ(red, dynamic_cast<IEnumEntry*>(camera.map.GetNode("EnumEntry_GainSelector_Red")));
    EXPECT_STREQ(red->GetSymbolic(), "Red");
    EXPECT_EQ(red->GetNumericValue(), 1.5);
    EXPECT_EQ(selector.GetEntryByName("Green"), nullptr);
    // An integer without an entry makes GetEntry throw, whereas an unknown name above just gives a
    // null pointer.
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "Invalid handle of type EnumNode.", [&] { selector.GetEntry(7); });

    gcstring_vector symbolics;
    // GetSymbolics appends: the old element stays at index 0, Red and Blue follow at 1 and 2,
    // which makes three.
    symbolics.push_back("before");
    selector.GetSymbolics(symbolics);
    ASSERT_EQ(symbolics.size(), 3u);
    EXPECT_STREQ(symbolics[2], "Blue");
    // GetEntries replaces instead, so the three elements put in beforehand give way to the two
    // entries.
    node_vector entries(3);
    selector.GetEntries(entries);
    EXPECT_EQ(NamesOf(entries), (Names{"EnumEntry_GainSelector_Red", "EnumEntry_GainSelector_Blue"}));
}

TEST(Nodes, NamesTextsAndPropertiesComeFromTheDescription)
{
    Camera camera;
    auto& width = camera.Get<INode>("Width");
    EXPECT_STREQ(width.GetName(true), "Cust::Width");
    EXPECT_STREQ(width.GetToolTip(), "Columns");
    EXPECT_STREQ(width.GetDescription(), "Columns of the image");
    EXPECT_STREQ(width.GetDisplayName(), "Width");
    EXPECT_STREQ(width.GetDeviceName(), "Device");
    EXPECT_EQ(width.GetVisibility(), Expert);
    EXPECT_EQ(width.GetPrincipalInterfaceType(), TypeInteger);
    EXPECT_TRUE(width.IsFeature());
    EXPECT_TRUE(width.IsStreamable());
    EXPECT_EQ(camera.Get<INode>("Temperature").GetPollingTime(), 100);

    // Both texts start filled, so that the failed look-up of pMin can be seen to empty them rather
    // than leave stale content.
    gcstring value = "old", attribute = "old";
    EXPECT_TRUE(width.GetProperty("pValue", value, attribute));
    EXPECT_STREQ(value, "WidthReg");
    EXPECT_FALSE(width.GetProperty("pMin", value, attribute));
    EXPECT_TRUE(value.empty() && attribute.empty());

    width.ImposeAccessMode(RO);
    EXPECT_EQ(width.GetAccessMode(), RO);
    width.ImposeAccessMode(RW);
    EXPECT_EQ(width.GetAccessMode(), RW);
}

TEST(Nodes, BadInputIsRefusedWithItsReasonAndChangesNothing)
{
    Camera camera;
    auto& width = camera.Get<IInteger>("Width");
    width = 320;
    // Counting starts after the set-up write of 320, so the closing check sees writes from the
    // refused calls only.
    camera.device.writes = 0;
    const uint8_t bytes[9] = {};

    // Width runs from 16 to 640 in steps of 16: 648 lies above the maximum, and 321 lies inside
    // the range but off the grid, as 321 - 16 = 305 is no multiple of 16. The last two rows look
    // up a misspelt name and the wrong interface; the look-up sits inside the lambda, so that a
    // failure there counts as part of the call.
    const struct
    {
        Error code;
        const char* reason;
        std::function<void()> call;
    } cases[] = {
        {VEXMORA_ERR_GENICAM_OUT_OF_RANGE, "Width", [&] { width.SetValue(648); }},
        {VEXMORA_ERR_GENICAM_OUT_OF_RANGE, "Width", [&] { width.SetValue(321); }},
        {VEXMORA_ERR_GENICAM_INVALID_ARGUMENT, "wide", [&] { width.FromString("wide"); }},
        {VEXMORA_ERR_GENICAM_ACCESS, "Temperature", [&] { camera.Get<IInteger>("Temperature").SetValue(1); }},
        {VEXMORA_ERR_GENICAM_INVALID_ARGUMENT, "Green", [&] { camera.Get<IEnumeration>("GainSelector") = "Green"; }},
        {VEXMORA_ERR_GENICAM_OUT_OF_RANGE, "Table", [&] { camera.Get<IRegister>("Table").Set(bytes, 9); }},
        {VEXMORA_ERR_GENICAM_LOGICAL, "NULL pointer", [&] { camera.Get<IInteger>("Wdth").SetValue(320); }},
        {VEXMORA_ERR_GENICAM_LOGICAL, "NULL pointer", [&] { camera.Get<IFloat>("Width").SetValue(320); }},
    };
    for (const auto& bad : cases)
        ExpectFailure(bad.code, bad.reason, bad.call);
    EXPECT_EQ(width.GetValue(), 320);
    EXPECT_EQ(camera.device.writes, 0);
}

// A default-made wrapper has no binding, and the message tells which layer missed it. One object
// can give several answers: integer reports Node for GetName, Value for ToString and IntegerNode
// for GetValue.
TEST(Nodes, UnboundNodesNameTheirKind)
{
    IntegerNode integer;
    FloatNode number;
    StringNode text;
    BooleanNode boolean;
    CommandNode command;
    EnumNode enumeration;
    EnumEntryNode entry;
    CategoryNode category;
    RegisterNode memory;
    PortNode port;
    PortReplay replay;
    PortRecorder recorder;
    value_vector features(1);

    const struct
    {
        // Need not match the wrapper's class: FloatNode answers with Float, CommandNode with
        // ICommand, and Replay on a PortRecorder with PortReplay.
        const char* kind;
        std::function<void()> call;
    } cases[] = {
        {"Node", [&] { integer.GetName(); }},
        {"Node", [&] { integer.IsSelector(); }},
        {"Node", [&] { integer.SetNodeHandle(number.GetNodeHandle()); }},
        {"Node", [&] { number.GetIntAlias(); }},
        {"Value", [&] { integer.ToString(); }},
        {"Value", [&] { integer.GetNode(); }},
        {"IntegerNode", [&] { integer.GetValue(); }},
        {"Float", [&] { number.GetMin(); }},
        {"String", [&] { text = "x"; }},
        {"BooleanNode", [&] { boolean(); }},
        {"ICommand", [&] { command(); }},
        {"EnumNode", [&] { *enumeration; }},
        {"EnumEntry", [&] { entry.GetSymbolic(); }},
        {"selector", [&] { category.GetFeatures(features); }},
        {"RegisterNode", [&] { memory.GetLength(); }},
        {"PortNode", [&] { port.Read(nullptr, 0, 0); }},
        {"PortReplay", [&] { replay.Replay(nullptr); }},
        {"PortReplay", [&] { recorder.Replay(nullptr); }},
        {"PortRecorder", [&] { recorder.GetAccessMode(); }},
    };
    for (const auto& unbound : cases)
        ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, std::string("Invalid handle of type ") + unbound.kind + ".", unbound.call);

    // Some calls still answer without a binding: the access mode is NI, the node map is null, and
    // IsValueUpdated gives false for the integer but true for the register.
    EXPECT_EQ(integer.GetAccessMode(), NI);
    EXPECT_EQ(replay.GetAccessMode(), NI);
    // Comparing with 0 asks whether the wrapper is unbound; another number, such as the 1 below,
    // raises an invalid parameter error.
    EXPECT_TRUE(integer == 0);
    EXPECT_FALSE(integer != 0);
    EXPECT_EQ(integer.GetNodeMap(), nullptr);
    EXPECT_FALSE(integer.IsValueUpdated());
    EXPECT_TRUE(memory.IsValueUpdated());
    EXPECT_EQ(features.size(), 1u);
    ExpectFailure(VEXMORA_ERR_INVALID_PARAMETER, "operator ==Invalid parameter nMustBeNull = 1 Expected value = 0.",
                  [&] { (void)(integer == 1); });
}

TEST(Nodes, ANodeBoundToAnotherKindAnswersWhatAllNodesAnswer)
{
    Camera camera;
    IntegerNode integer;
    // ExposureTime is a float, so the binding gives the integer wrapper a node but no integer
    // behind it: name, access mode and text work, while GetValue is refused.
    integer.SetReference(camera.map.GetNode("ExposureTime"));
    EXPECT_STREQ(integer.GetName(), "ExposureTime");
    EXPECT_EQ(integer.GetAccessMode(), RW);
    EXPECT_STREQ(integer.ToString(), "0");
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "IntegerNode", [&] { integer.GetValue(); });

    // the node map's own wrappers as well
    IReference& width = camera.Get<IReference>("Width");
    // The look-up by the name Width still finds this wrapper after it has been bound to the string
    // node, which is why the integer call now fails.
    width.SetReference(camera.map.GetNode("UserID"));
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "IntegerNode", [&] { camera.Get<IInteger>("Width").GetValue(); });
}

TEST(Nodes, CopiesShareTheirBinding)
{
    Camera camera;
    camera.Get<IInteger>("Width").SetValue(320);
    camera.Get<IInteger>("Offset").SetValue(8);

    IntegerNode first;
    // Copied before there is a binding: what the two share is the binding itself, so binding first
    // afterwards also binds second.
    IntegerNode second(first);
    first.SetReference(camera.map.GetNode("Width"));
    EXPECT_EQ(second.GetValue(), 320);
    second.SetReference(&second); // neither unbinds nor hangs
    EXPECT_EQ(first.GetValue(), 320);

    IntegerNode offset;
    offset.SetReference(camera.map.GetNode("Offset"));
    // Assignment moves second over to the binding of offset and leaves first on Width.
    second = offset;
    EXPECT_EQ(second.GetValue(), 8);
    EXPECT_EQ(first.GetValue(), 320);
    second.SetNodeHandle(first.GetNodeHandle());
    EXPECT_EQ(second.GetValue(), 320);

    first.SetReference(nullptr);
    EXPECT_TRUE(first == 0);
    EXPECT_EQ(first.GetNodeMap(), nullptr);
}

TEST(Nodes, NameTheNodeMapTheyWereGivenUntilTheyAreBoundAnew)
{
    Camera camera, other;
    IntegerNode width, follower;
    width.SetReference(camera.map.GetNode("Width"));
    // The given map takes precedence over the one the node belongs to, and follower picks it up by
    // being bound to width.
    width.SetNodeMap(&other.map);
    follower.SetReference(static_cast<INode*>(&width));
    EXPECT_EQ(follower.GetNodeMap(), &other.map);
    // A new binding discards the given map, so the node's own is named again.
    width.SetReference(camera.map.GetNode("Offset"));
    EXPECT_EQ(width.GetNodeMap(), &camera.map);
}

TEST(Nodes, AChangedValueIsReportedOnce)
{
    Camera camera;
    auto& offset = camera.Get<IInteger>("Offset");
    EXPECT_TRUE(offset.IsValueUpdated()); // the first read
    EXPECT_FALSE(offset.IsValueUpdated());
    offset.SetValue(3);
    EXPECT_TRUE(offset.IsValueUpdated());
    EXPECT_FALSE(offset.IsValueUpdated());
    offset.SetValue(4);
    offset(); // reads without noting
    EXPECT_TRUE(offset.IsValueUpdated());
    offset.SetValue(5);
    offset.GetValue(); // the client knows it already
    EXPECT_FALSE(offset.IsValueUpdated());

    auto& exposure = camera.Get<IFloat>("ExposureTime");
    // NaN compares unequal to itself, so each check finds a difference. The call after it uses up
    // the report of a first read, which leaves the second one to prove the point.
    exposure.SetValue(std::numeric_limits<double>::quiet_NaN(), false);
    exposure.IsValueUpdated();
    EXPECT_TRUE(exposure.IsValueUpdated());
}

TEST(Nodes, LinksLeadToTheNodeMapsOwnNodes)
{
    Camera camera;
    auto& width = camera.Get<INode>("Width");
    node_vector nodes;
    width.GetChildren(nodes);
    EXPECT_EQ(NamesOf(nodes), Names{"WidthReg"});
    EXPECT_EQ(nodes[0], camera.map.GetNode("WidthReg"));
    // The links run both ways: Width names WidthReg as its child, and WidthReg names Width as its
    // parent. The same vector is filled twice and holds one node each time, so its old content is
    // replaced.
    camera.Get<INode>("WidthReg").GetParents(nodes);
    EXPECT_EQ(NamesOf(nodes), Names{"Width"});

    EXPECT_EQ(width.GetAlias(), nullptr);
    EXPECT_EQ(width.GetCastAlias(), camera.map.GetNode("WidthAsFloat"));
    EXPECT_NE(dynamic_cast<IntegerNode&>(width).GetFloatAlias(), nullptr);

    value_vector features;
    camera.Get<ICategory>("Root").GetFeatures(features);
    EXPECT_EQ(features.size(), 11u);
    EXPECT_EQ(features[0], dynamic_cast<IValue*>(&width));

    // The list held eleven features a moment ago and now holds one; a selector and the feature it
    // selects name each other.
    camera.Get<INode>("GainSelector").GetSelectedFeatures(features);
    EXPECT_EQ(NamesOf(features), Names{"Gain"});
    camera.Get<INode>("Gain").GetSelectingFeatures(features);
    EXPECT_EQ(NamesOf(features), Names{"GainSelector"});
    EXPECT_TRUE(camera.Get<INode>("GainSelector").IsSelector());
    EXPECT_FALSE(width.IsSelector());
}
