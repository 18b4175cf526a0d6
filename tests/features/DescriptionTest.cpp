/*
 * Loads descriptions from text, zip archives and pairs of documents and checks the resulting node
 * maps or the exact error messages. Small helpers wrap elements in a root element, repeat text and
 * pack archives, and one turns a failed load into its message for comparison. The limits on size,
 * depth and counts are tested just beyond their bounds, or far beyond them where the offset in the
 * message shows the bound. The last test follows one reference through loading, release and
 * loading again.
 */
#include <tests/features/Fixture.h>
#include <tests/support/Failures.h>
#include <tests/support/Folder.h>

#include <platform/features/NodeMapRef.h>

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <minizip/zip.h>

using namespace GenApi_3_0;
using namespace GenICam_3_0;

namespace {

// The opening tag has 21 characters, so the name of the first inner element stands at offset 22,
// the place several of the expected messages give.
std::string Document(const std::string& elements) { return "<RegisterDescription>" + elements + "</RegisterDescription>"; }

std::string Repeat(const std::string& text, int count)
{
    std::string result;
    for (int i = 0; i < count; ++i)
        result += text;
    return result;
}

// Goes straight to the factory instead of a node map reference, so that either content type can be
// passed with its raw bytes, which may include zeros.
std::string Failure(const std::string& data, ContentType content = ContentType::Xml)
{
    return GetFailure<RuntimeException>([&] { CNodeMapFactory(content, data.data(), data.size()).CreateNodeMap("Device"); });
}

// Level 0 stores the entries uncompressed and other levels deflate them, so a reader has to handle
// both methods.
std::string Zip(const std::vector<std::pair<const char*, std::string>>& entries, int level)
{
    const Folder folder;
    const zipFile archive = zipOpen(folder.Path("description.zip").c_str(), APPEND_STATUS_CREATE);
    for (const auto& [name, text] : entries) {
        zipOpenNewFileInZip(archive, name, nullptr, nullptr, 0, nullptr, 0, nullptr, level ? Z_DEFLATED : 0, level);
        zipWriteInFileInZip(archive, text.data(), unsigned(text.size()));
        zipCloseFileInZip(archive);
    }
    zipClose(archive, nullptr);
    return folder.Read("description.zip");
}

TEST(Descriptions, ThatAreWrongSayWhere)
{
    struct Case
    {
        std::string text;
        const char* message;
    };
    std::string manyEntries;
    // Each of the 200 enumerations brings itself and 1000 entries, 200200 nodes altogether. This
    // also shows that the limit of 200 entries in one node does not apply to enumerations.
    for (int i = 0; i < 200; ++i)
        manyEntries +=
            "<Enumeration Name=\"E" + std::to_string(i) + "\">" + Repeat("<EnumEntry Name=\"A\"/>", 1000) + "</Enumeration>";
    // The nesting offset can be worked out: 21 characters of the root, 100 times the 7 of
    // "<Group>" and one bracket make 722, so the 101st group is refused. The two million empty
    // tags exceed their limit only together with the root. The text of 33 MiB holds nothing but
    // blanks, so its size has to be checked before it is parsed, or the message would be that of
    // the missing element.
    const Case cases[] = {
        {"", "The description is no valid XML at offset 0: No document element found"},
        {"<RegisterDescription><Integer Name=\"A",
         "The description is no valid XML at offset 36: Error parsing element attribute"},
        {"<Other/>", "The description begins with Other instead of RegisterDescription"},
        {Document(Repeat("<Group>", 5000) + Repeat("</Group>", 5000)), "The description is nested too deeply at offset 722"},
        {Document(manyEntries), "The description has more than 200000 nodes"},
        {Document("<StructReg>" + Repeat("<StructEntry Name=\"A\"/>", 201) + "</StructReg>"),
         "The description has more than 200 entries in one node at offset 22"},
        {Document("<Node Name=\"" + std::string(256, 'A') + "\"/>"), "The description has a name of 256 characters at offset 22"},
        {Document(Repeat("<a/>", 2'000'000)), "The description has more than 2000000 tags"},
        {std::string(33 << 20, ' '), "The description is larger than 33554432 bytes"},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Failure(each.text), std::string("RuntimeException: ") + each.message);
    EXPECT_THROW(ReadDescriptionFile("/no/such/file.xml", ContentType::Xml), RuntimeException);
}

// The prefix g has to be ignored in every tag, and groups may be nested. B stands inside an
// extension and does not become a node, hence the count of 1.
TEST(Descriptions, MayHaveAByteOrderMarkPrefixesGroupsAndEntities)
{
    const std::string text =
        "\xEF\xBB\xBF<?xml version=\"1.0\" encoding=\"utf-8\"?><g:RegisterDescription xmlns:g=\"http://x\">"
        "<g:Group><g:Group><g:Integer Name=\"A\"><g:ToolTip>1 &lt; <!-- less -->2</g:ToolTip><g:Value> 0x10 </g:Value>"
        "</g:Integer></g:Group></g:Group><g:Extension><g:Integer Name=\"B\"/></g:Extension></g:RegisterDescription>";
    CNodeMapRef reference("Camera");
    reference.LoadXMLFromString(text);
    ASSERT_EQ(reference->GetNumNodes(), 1u);
    // The node is also found by its name qualified with a namespace, and the blanks around its
    // value are skipped.
    const CPointer<IInteger> a(reference->GetNode("Cust::A"));
    EXPECT_EQ(a->GetValue(), 16);
    // The comment splits the text in two, and both pieces have to be joined after the entity is
    // replaced.
    EXPECT_EQ(a->GetNode()->GetToolTip(), "1 < 2");
    EXPECT_EQ(reference->GetDeviceName(), "Camera");
}

// The three pieces make "1 << 4 + 1e1". Addition binds more tightly than the shift, and 1e1 is 10,
// so the result is 1 << 14. Losing a piece would change the formula.
TEST(Descriptions, KeepTheTextAroundACdataSection)
{
    const Tree tree("<IntSwissKnife Name=\"A\"><Formula>1 <![CDATA[<<]]> 4 + 1e1</Formula></IntSwissKnife>");
    EXPECT_EQ(CPointer<IInteger>(tree["A"])->GetValue(), 1 << 14);
}

TEST(Descriptions, AreFoundInZipArchives)
{
    // The 10000 further nodes make the text about 160 KB long, so that it does not fit a small
    // buffer in one go. They all share one name, which is no error.
    const std::string text = Document("<Integer Name=\"A\"><Value>5</Value></Integer>" + Repeat("<Node Name=\"B\"/>", 10'000));
    for (const int level : {0, 9}) {
        // The description is neither the first entry nor has it a lower-case extension, so it
        // cannot be found by place or by an exact comparison with ".xml".
        const std::string archive = Zip({{"readme.txt", "no XML"}, {"Camera.XML", text}}, level);
        CNodeMapRef reference("Camera");
        reference.LoadXMLFromZIPData(archive.data(), archive.size());
        EXPECT_EQ(CPointer<IInteger>(reference->GetNode("A"))->GetValue(), 5);
        EXPECT_EQ(reference->GetDeviceName(), "Device");

        // A zip archive has its directory at the end, so half of it lacks the list of entries.
        EXPECT_NE(Failure(archive.substr(0, archive.size() / 2), ContentType::ZippedXml), "");
        std::string damaged = archive;
        // The first match is the name in the entry's local header. The name has 10 characters, so
        // 60 bytes further lies within the entry's data, where a single bit is flipped.
        damaged[damaged.find("Camera.XML") + 60] ^= 1;
        EXPECT_NE(Failure(damaged, ContentType::ZippedXml), "");
    }
    // 40 MiB of blanks shrink to a small archive, so the limit has to apply to the unpacked bytes
    // and not to the archive.
    EXPECT_EQ(Failure(Zip({{"bomb.xml", std::string(40 << 20, ' ')}}, 9), ContentType::ZippedXml),
              "RuntimeException: The zipped description holds more than 33554432 bytes");
    EXPECT_EQ(Failure("", ContentType::ZippedXml), "RuntimeException: The zipped description is no zip archive (0 bytes)");
}

// For A both sides have the same priority and the injected node wins, giving 10. B's own node has
// the higher priority and keeps 2. C exists only in the injected document. The two categories are
// merged, and B, listed in both, appears once.
TEST(Descriptions, TakeInNodesOfOthers)
{
    const std::string own = Document(R"(
        <Category Name="Root"><pFeature>A</pFeature><pFeature>B</pFeature></Category>
        <Integer Name="A"><Value>1</Value></Integer>
        <Integer Name="B" MergePriority="1"><Value>2</Value></Integer>)");
    const std::string injected = Document(R"(
        <Category Name="Root"><pFeature>B</pFeature><pFeature>C</pFeature></Category>
        <Integer Name="A"><Value>10</Value></Integer>
        <Integer Name="B"><Value>20</Value></Integer>
        <Integer Name="C"><Value>30</Value></Integer>)");
    CNodeMapRef reference;
    reference.LoadXMLFromStringInject(own, injected);
    value_vector features;
    CPointer<ICategory>(reference->GetNode("Root"))->GetFeatures(features);
    std::string found;
    for (IValue* feature : features)
        found += feature->GetNode()->GetName().str() + "=" + feature->ToString().str() + " ";
    EXPECT_EQ(found, "A=10 B=2 C=30 ");
}

TEST(Descriptions, ReplaceEachOtherOnlyAfterARelease)
{
    CNodeMapRef reference("Camera");
    EXPECT_EQ(reference.Share(), nullptr);
    EXPECT_THROW(reference->GetNumNodes(), AccessException);
    // A failed load must leave the reference empty, or the next one would be refused as a second
    // load.
    EXPECT_THROW(reference.LoadXMLFromString("<wrong"), RuntimeException);
    reference.LoadXMLFromString(Document("<Integer Name=\"A\"><Value>1</Value></Integer>"));
    CLock& lock = reference->GetLock();
    EXPECT_THROW(reference.LoadXMLFromString(Document("")), RuntimeException);

    INode* const old = reference->GetNode("A");
    // Holds the released node map, so that the old node can still be asked below and answers that
    // it is gone instead of being a dangling pointer.
    const auto share = reference.Share();
    reference.Release();
    EXPECT_EQ(old->GetAccessMode(), NI);
    EXPECT_THROW(CPointer<IInteger>(old)->GetValue(), AccessException);
    EXPECT_THROW(old->GetNodeMap()->GetNode("A"), AccessException);

    reference.LoadXMLFromString(Document("<Integer Name=\"A\"><Value>2</Value></Integer>"));
    EXPECT_EQ(CPointer<IInteger>(reference->GetNode("A"))->GetValue(), 2);
    // The lock belongs to the reference's successive node maps alike, so a caller may keep the
    // address over a release and a new load.
    EXPECT_EQ(&reference->GetLock(), &lock);
    EXPECT_EQ(reference->GetDeviceName(), "Device");
}

} // namespace
