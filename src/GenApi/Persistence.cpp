/*
 * Keeps feature values outside the device: CFeatureBag collects names and values from a node map
 * or puts them back, and the stream operators write and read them as text. The work on node maps
 * is done by a GenICam bag held in a shared pointer. The text begins with a line that carries
 * `magic`, goes on with comment lines that start with '#', and then has one line per feature, name
 * and value parted by a tab. Reading relies on this order.
 */
#include <vexmora/GenApi/Persistence.h>

#include <GenApi/Features.h>
#include <GenApi/Forwarder.h>
#include <platform/features/FeatureBag.h>
#include <vexmora/GenApi/ValueNode.h>

#include <algorithm>
#include <cstring>
#include <istream>
#include <limits>
#include <ostream>
#include <string_view>

namespace Vexmora::GenApi {

namespace {

constexpr Forwarder<Gc::CFeatureBag> features{"CFeatureBag", "GenApi\\Persistence.cpp", "Vexmora::GenApi::CFeatureBag::"};
constexpr Place here{"GenApi\\Persistence.cpp", "Vexmora::GenApi::"};

constexpr char magic[] = "{05D8C294-F295-4dfb-9D01-096BD04049F4}";
// Limits a feature name to 1023 characters plus the terminator; values are read into a std::string
// and have no such limit.
constexpr int lineSize = 1024;

Gc::CFeatureBag& LayerBag(const CFeatureBag& bag) { return *static_cast<Gc::CFeatureBag*>(bag.GetFeatureBagHandle()); }

/// For callers who don't get the list.
void LogProblems(const Site& site, const std::string& what, const INodeMap* nodeMap, const Gc::gcstring_vector& problems)
{
    gcstring serialNumber;
    try {
        // The serial number is read only when there is something to report.
        if (!problems.empty())
            serialNumber = Read<IString>(nodeMap, "DeviceSerialNumber").value_or("");
    } catch (const Exception&) {
        // They are told all the same.
    }
    for (const Gc::gcstring& problem : problems)
        LogTrace(site, Priority::Warning, what + problem.str(), VEXMORA_ERR_NOT_AVAILABLE, serialNumber.c_str());
}

/// The info text as comment lines: what stood behind a line feed would be read back as a feature.
std::string AsComment(std::string_view info)
{
    // "a\nb" becomes "# a\n# b", and an empty text still gives "# ".
    std::string comment = "# ";
    for (char letter : info) {
        comment += letter;
        if (letter == '\n')
            comment += "# ";
    }
    return comment;
}

void SkipComments(std::istream& stream)
{
    while (stream.good() && stream.peek() == '#')
        stream.ignore(std::numeric_limits<std::streamsize>::max(), '\n');
}

} // namespace

CFeatureBag::CFeatureBag()
    : m_bag(std::make_shared<Gc::CFeatureBag>())
{}

void CFeatureBag::SetInfo(gcstring& info) { features.Call(m_bag, "SetInfo", &Gc::CFeatureBag::SetInfo, info); }

void CFeatureBag::PersistFeature(IValue& item)
{
    const std::shared_ptr<const BoundNode> bound = BoundNodeOf(&dynamic_cast<ValueNode&>(item));
    // This is a bare pointer into the node that `bound` holds, so `bound` has to live until the
    // bag is done. It is null when the wrapper has no node at present.
    auto* value = InterfaceOf<Gc::IValue>(bound);
    if (!value)
        features.RaiseUnbound("PersistFeature");
    features.Run(m_bag, "PersistFeature", [&](Gc::CFeatureBag& bag, const auto&) { bag.PersistFeature(*value); });
}

int64_t CFeatureBag::StoreToBag(INodeMap* nodeMap, int maximum)
{
    return features.Run(m_bag, "StoreToBag", [&](Gc::CFeatureBag& bag, const auto&) {
        Gc::gcstring_vector problems;
        // The temporary from LayerOf lives until the call returns and so holds the description for
        // the whole run.
        const int64_t count = bag.StoreToBag(LayerOf(nodeMap).get(), maximum, &problems);
        LogProblems(features.At("StoreToBag"), "Not saved: ", nodeMap, problems);
        return count;
    });
}

bool CFeatureBag::LoadFromBag(INodeMap* nodeMap, bool verify, gcstring_vector* errors)
{
    // Cleared before the call, so that old entries don't pass for new ones if it throws.
    if (errors)
        errors->clear();
    return features.Run(m_bag, "LoadFromBag", [&](Gc::CFeatureBag& bag, const auto&) {
        Gc::gcstring_vector found;
        const bool isComplete = bag.LoadFromBag(LayerOf(nodeMap).get(), verify, &found);
        if (errors)
            GCConversionUtil::ConvertToVexoGCStringVector(found, *errors);
        else
            LogProblems(features.At("LoadFromBag"), "Not loaded: ", nodeMap, found);
        return isComplete;
    });
}

bool CFeatureBag::operator==(const CFeatureBag& other) const
{
    return features.Run(m_bag, "operator ==", [&](const Gc::CFeatureBag& bag, const auto&) { return bag == *other.m_bag; });
}

void* CFeatureBag::GetFeatureBagHandle() const { return m_bag.get(); }

std::ostream& operator<<(std::ostream& stream, const CFeatureBag& bag)
{
    const Gc::CFeatureBag& content = LayerBag(bag);
    stream << "# " << magic << "\n# GenApi persistence file (version 3.0.0)\n" << AsComment(content.Info().c_str()) << '\n';
    // With 3 names and 2 values, 2 lines are written, so neither list is read past its end.
    const size_t count = std::min(content.Names().size(), content.Values().size());
    for (size_t i = 0; i < count; ++i)
        stream << content.Names()[i].c_str() << '\t' << content.Values()[i].c_str() << '\n';
    return stream;
}

std::istream& operator>>(std::istream& stream, CFeatureBag& bag)
{
    return Translate(here.At("operator >>"), [&]() -> std::istream& {
        if (stream.eof())
            GenICam_3_0::Throw<GenICam_3_0::RuntimeException>("The stream is eof");
        Gc::CFeatureBag& content = LayerBag(bag);
        // The bag is emptied before the first line is checked: a stream without the magic text
        // throws and leaves it empty.
        content.Names().clear();
        content.Values().clear();

        char line[lineSize] = "";
        stream.getline(line, sizeof line);
        if (!std::strstr(line, magic))
            GenICam_3_0::Throw<GenICam_3_0::RuntimeException>(
                "The stream is not a GenApi feature stream since it is missing the magic GUID in the first line");

        const bool isFromWindows = std::string_view(line).ends_with('\r'); // its lines end so, which is no part of the values
        SkipComments(stream);
        std::string value;
        // SkipComments peeks, which sets eof at the end of the text, so the loop stops before a
        // getline could fail. From "Gain\t12\r\n" in a Windows file come the name "Gain" and the
        // value "12".
        while (!stream.eof() && stream.getline(line, sizeof line, '\t') && std::getline(stream, value)) {
            if (isFromWindows && value.ends_with('\r'))
                value.pop_back();
            content.Names().push_back(line);
            content.Values().push_back(value);
            SkipComments(stream);
        }
        return stream;
    });
}

// Has the signature of a stream manipulator, so it can be used as `stream >> EatComments`.
std::istream& EatComments(std::istream& stream)
{
    SkipComments(stream);
    return stream;
}

} // namespace Vexmora::GenApi
