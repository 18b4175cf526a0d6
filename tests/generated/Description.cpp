/*
 * Turns the project's tab-separated tables into lists of features and entries, and these into the
 * XML of a GenICam device. FeaturesOf and EntriesOf read their tables at the first call and keep
 * them for the rest of the program. Describe goes through the features of a class, asks has about
 * each one and then about the entries of the enumerations it keeps. Unknown classes and
 * enumerations end in std::out_of_range.
 */
#include <tests/generated/Description.h>

#include <fstream>
#include <sstream>
#include <stdexcept>

namespace {

using Row = std::map<std::string, std::string>;

// An empty last column is dropped, since getline finds nothing after the final tab: "a\tb\t" gives
// two columns.
std::vector<std::string> Split(const std::string& line)
{
    std::vector<std::string> columns;
    std::istringstream stream(line);
    for (std::string column; std::getline(stream, column, '\t');)
        columns.push_back(column);
    return columns;
}

std::vector<Row> ReadTable(const std::string& name)
{
    std::ifstream file(TEST_DATA "/../../data/" + name);
    std::string line;
    // Catches a file that can't be opened as well as one without a line of headings.
    if (!std::getline(file, line))
        throw std::runtime_error("No table " + name);
    const std::vector<std::string> headings = Split(line);
    std::vector<Row> rows;
    while (std::getline(file, line)) {
        const std::vector<std::string> columns = Split(line);
        Row& row = rows.emplace_back();
        // Fills up the columns that Split has dropped, so each heading has a value in each row.
        // Columns beyond the headings are ignored.
        for (size_t i = 0; i < headings.size(); ++i)
            row[headings[i]] = i < columns.size() ? columns[i] : "";
    }
    return rows;
}

std::string DescribeEnumeration(const Feature& feature, const Has& has)
{
    const std::string nodePrefix = "EnumEntry_" + feature.name + "_"; // some entries are known by the names of their nodes
    std::string text;
    int value = 1000;
    for (const std::string& entry : EntriesOf(feature.enumeration)) {
        // Counts down even for entries that are left out, so a value doesn't depend on what the
        // device has: the first entry is 993, the second 986.
        value -= 7;
        if (!has(feature, entry))
            continue;
        // For a feature "Gain", the entry "EnumEntry_Gain_Auto" would become "Auto".
        const std::string symbolic = entry.rfind(nodePrefix, 0) == 0 ? entry.substr(nodePrefix.size()) : entry;
        text += "<EnumEntry Name=\"" + symbolic + "\"><Value>" + std::to_string(value) + "</Value></EnumEntry>";
    }
    // No entry has the value 0, because 1000 isn't a multiple of 7. A fresh device therefore has
    // no current entry.
    return text + "<Value>0</Value>";
}

std::string Element(const std::string& kind, const std::string& name, const std::string& content)
{
    return "<" + kind + " Name=\"" + name + "\">" + content + "</" + kind + ">\n";
}

std::string DescribeFeature(const Feature& feature, const Has& has)
{
    static const std::map<std::string, std::pair<std::string, std::string>> kinds = {
        {"IInteger", {"Integer", "<Value>0</Value>"}},
        {"IFloat", {"Float", "<Value>0</Value>"}},
        {"IBoolean", {"Boolean", "<Value>0</Value>"}},
        {"IString", {"String", "<Value></Value>"}},
        {"IRegister", {"Register", "<Address>0</Address><Length>16</Length><AccessMode>RW</AccessMode><pPort>Device</pPort>"}},
    };
    // Enumerations and commands come first because their content depends on the feature; the
    // others share a fixed content per kind. An interface missing from that table makes at()
    // throw.
    if (feature.interface == "IEnumerationT")
        return Element("Enumeration", feature.name, DescribeEnumeration(feature, has));
    // Each command writes its own position to the shared LastCommand, which starts at -1 so that
    // position 0 can be told apart from no command at all.
    if (feature.interface == "ICommand")
        return Element("Command", feature.name,
                       "<pValue>LastCommand</pValue><CommandValue>" + std::to_string(feature.position) + "</CommandValue>");
    const auto& [kind, content] = kinds.at(feature.interface);
    return Element(kind, feature.name, content);
}

} // namespace

const std::vector<Feature>& FeaturesOf(const std::string& className)
{
    // The references handed out stay valid because the map is never changed after it has been
    // built.
    static const auto classes = [] {
        std::map<std::string, std::vector<Feature>> classes;
        for (Row& row : ReadTable("camera_features.tsv"))
            classes["Camera"].push_back({row["member"], row["interface"], row["enum_type"], std::stoul(row["position"])});
        for (Row& row : ReadTable("transport_features.tsv")) {
            std::vector<Feature>& features = classes[row["class"]];
            // The position is the number of features that the class has so far, so its third row
            // gets 2. For "Camera" it comes from the table instead.
            features.push_back({row["member"], row["interface"], row["enum_type"], features.size()});
        }
        return classes;
    }();
    return classes.at(className);
}

const std::vector<std::string>& EntriesOf(const std::string& enumeration)
{
    static const auto enumerations = [] {
        std::map<std::string, std::vector<std::string>> enumerations;
        for (Row& row : ReadTable("enumerations.tsv"))
            if (!row["enumerator"].empty()) // else the number is kept free
                enumerations[row["type"]].push_back(row["entry"]);
        return enumerations;
    }();
    return enumerations.at(enumeration);
}

std::string Describe(const std::string& className, const Has& has)
{
    std::string text = R"(<?xml version="1.0"?>
<RegisterDescription ModelName="Model" VendorName="Vendor" StandardNameSpace="None" SchemaMajorVersion="1" SchemaMinorVersion="1"
    SchemaSubMinorVersion="0" MajorVersion="1" MinorVersion="0" SubMinorVersion="0" ProductGuid="P" VersionGuid="V">
<Port Name="Device"/>
<Integer Name="LastCommand"><Value>-1</Value></Integer>
)";
    for (const Feature& feature : FeaturesOf(className))
        if (has(feature, ""))
            text += DescribeFeature(feature, has);
    return text + "</RegisterDescription>\n";
}
