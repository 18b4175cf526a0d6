/*
 * Checks that camera settings survive the way from a node map into a CFeatureBag, out as text,
 * back into a bag and into a map. Saved covers the first half and BagOf the parsing, so the tests
 * can compare bags, compare the text itself, or load into a second camera. Each feature takes one
 * line, its name and value parted by a tab, below a header of comment lines.
 */
#include <tests/GenApi/Fixture.h>

#include <sstream>
#include <vexmora/GenApi/Persistence.h>
#include <vexmora/GenApi/PortNode.h>

using Texts = std::vector<std::string>;

namespace {

std::string Saved(NodeMap& map, const char* info = "")
{
    CFeatureBag bag;
    gcstring text = info;
    bag.SetInfo(text);
    bag.StoreToBag(&map);
    std::ostringstream stream;
    stream << bag;
    return stream.str();
}

CFeatureBag BagOf(const std::string& text)
{
    CFeatureBag bag;
    std::istringstream stream(text);
    stream >> bag;
    return bag;
}

const std::string head = "# {05D8C294-F295-4dfb-9D01-096BD04049F4}\n# GenApi persistence file (version 3.0.0)\n# \n";

} // namespace

TEST(Persistence, AConfigurationMovesToAnotherCamera)
{
    const DecimalCommas locale;
    Camera first, second;
    first.Get<IInteger>("Width").SetValue(320);
    first.Get<IInteger>("Offset").SetValue(123456);
    first.Get<IFloat>("ExposureTime").SetValue(1234567.1);
    first.Get<IString>("UserID").SetValue("left # eye");
    // Gain has one value per selector entry, so the file has to carry 5 for Blue and 6 for Red,
    // not just the setting selected at the moment of saving.
    first.Get<IEnumeration>("GainSelector") = "Blue";
    first.Get<IInteger>("Gain").SetValue(5);
    first.Get<IEnumeration>("GainSelector") = "Red";
    first.Get<IInteger>("Gain").SetValue(6);

    gcstring_vector errors;
    errors.push_back("old");
    EXPECT_TRUE(BagOf(Saved(first.map)).LoadFromBag(&second.map, true, &errors));
    EXPECT_TRUE(errors.empty());
    EXPECT_EQ(second.device.memory, first.device.memory);
    EXPECT_EQ(second.Get<IFloat>("ExposureTime").GetValue(), 1234567.1);
}

TEST(Persistence, WhatDoesntFitIsNamedAndTheRestIsSet)
{
    Camera camera;
    // Two of the six lines fit. Offset can't take a word, Temperature refuses writing and 1000 is
    // above the maximum of Width, which keeps the 32 from the first line.
    const CFeatureBag bag = BagOf(head + "Width\t32\nOffset\tfar\nTemperature\t1\nZoom\t2\nReverseX\t1\nWidth\t1000\n");
    gcstring_vector errors;
    EXPECT_FALSE(CFeatureBag(bag).LoadFromBag(&camera.map, true, &errors));
    ASSERT_EQ(errors.size(), 4u);
    const char* const named[] = {"Offset", "Temperature", "Zoom", "Width"};
    for (size_t i = 0; i < 4; ++i)
        EXPECT_EQ(std::string(errors[i].c_str()).find(named[i]), 0u) << errors[i];
    EXPECT_EQ(camera.Get<IInteger>("Width").GetValue(), 32);
    EXPECT_TRUE(camera.Get<IBoolean>("ReverseX").GetValue());
}

TEST(Persistence, TheFileKeepsItsFormat)
{
    Camera camera(R"(<Integer Name="Width"><Streamable>Yes</Streamable><Value>7</Value></Integer>
                     <String Name="Note"><Streamable>Yes</Streamable><Value>a # b</Value></String>)");
    EXPECT_EQ(Saved(camera.map), head + "Width\t7\nNote\ta # b\n");

    std::ostringstream empty;
    empty << CFeatureBag();
    EXPECT_EQ(empty.str(), head);
}

TEST(Persistence, CommentsOfAnyKindAreNoFeatures)
{
    Camera camera(R"(<Integer Name="Width"><Streamable>Yes</Streamable><Value>7</Value></Integer>)");
    const CFeatureBag bag = BagOf(Saved(camera.map));
    // An info text with a line break and a tab could pass for a feature line, as could a very long
    // one cut into pieces; neither may add to the bag.
    EXPECT_EQ(BagOf(Saved(camera.map, "two\nlines\twith a tab")), bag);
    EXPECT_EQ(BagOf(Saved(camera.map, std::string(5000, 'x').c_str())), bag);
    EXPECT_EQ(BagOf("{05D8C294-F295-4dfb-9D01-096BD04049F4}\n# a\nWidth\t7"), bag); // and no line feed at the end
    EXPECT_FALSE(BagOf(head + "Width\t8\n") == bag);
}

TEST(Persistence, FilesWrittenOnWindowsGiveTheSameValues)
{
    EXPECT_EQ(BagOf("# {05D8C294-F295-4dfb-9D01-096BD04049F4}\r\n# \r\nUserID\tleft\r\nWidth\t7"),
              BagOf(head + "UserID\tleft\nWidth\t7\n"));
    // Where the header ends its lines with a bare line feed, a carriage return belongs to the
    // value.
    EXPECT_FALSE(BagOf(head + "UserID\tleft\r\n") == BagOf(head + "UserID\tleft\n"));
}

TEST(Persistence, OtherFilesAreRefused)
{
    ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "missing the magic GUID", [] { BagOf(""); });
    ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "missing the magic GUID",
                  [] { BagOf("# {05d8c294-f295-4DFB-9d01-096bd04049f4}\nWidth\t7\n"); });
    CFeatureBag bag;
    std::istringstream read("x");
    read.get();
    // The first get takes the one character and the second runs into the end, so the stream has
    // failed before the bag reads.
    read.get();
    ExpectFailure(VEXMORA_ERR_GENICAM_RUN_TIME, "GenICam::RuntimeException= The stream is eof", [&] { read >> bag; });

    // An overlong name sets the fail state without throwing, and the feature read before it stays
    // in the bag.
    std::istringstream tooLong(head + "Width\t7\n" + std::string(2000, 'n') + "\t8\n");
    tooLong >> bag;
    EXPECT_TRUE(tooLong.fail());
    EXPECT_EQ(bag, BagOf(head + "Width\t7\n"));

    ExpectFailure(VEXMORA_ERR_GENICAM_INVALID_ARGUMENT, "", [&] { bag.StoreToBag(nullptr); });
}

TEST(Persistence, SingleFeaturesCanBeSaved)
{
    Camera camera;
    camera.Get<IInteger>("Width").SetValue(32);
    CFeatureBag bag;
    bag.PersistFeature(camera.Get<IValue>("Width"));
    EXPECT_EQ(bag, BagOf(head + "Width\t32\n"));
    ValueNode unbound;
    ExpectFailure(VEXMORA_ERR_INVALID_HANDLE, "CFeatureBag", [&] { bag.PersistFeature(unbound); });
}
