#include <simulator/features/Description.h>

#include <simulator/base/Lifetime.h>
#include <simulator/base/Numbers.h>
#include <simulator/features/Traits.h>

#include <algorithm>
#include <charconv>

namespace Simulator {
namespace {

using Kind = Feature::Kind;
using Place = Feature::Place;

std::string Text(double value)
{
    char buffer[64];
    return {buffer,
            std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed).ptr}; // integers take no exponent
}

std::string Escape(std::string_view text)
{
    std::string escaped;
    for (const char c : text)
        escaped += c == '&' ? "&amp;" : c == '<' ? "&lt;" : std::string(1, c);
    return escaped;
}

std::string_view AccessText(Access access)
{
    return access == Access::ReadOnly ? "RO" : access == Access::WriteOnly ? "WO" : "RW";
}

std::string_view Representation(const Feature& feature)
{
    const std::string_view name = feature.name;
    const auto has = [name](std::string_view part) { return name.find(part) != name.npos; };
    if (has("Selector"))
        return {};
    if (has("IPAddress") || has("SubnetMask") || has("Gateway"))
        return "IPV4Address";
    if (has("MACAddress"))
        return "MACAddress";
    return has("Address") || has("Key") ? "HexNumber" : std::string_view();
}

/// A text as the schema of descriptions wants names: without blanks.
std::string Name(std::string text)
{
    std::ranges::replace(text, ' ', '_');
    return text;
}

/// Locks, the connection to this host, the camera's identity, running counts, windows into its memory and tests can be written
/// too, but loading them from a file would harm the camera that gets it.
constexpr std::string_view noSettings = R"(
    TLParamsLocked WriteParamsLocked DeviceUnlock SequencerConfigurationMode GevCCP GevPrimaryApplicationSwitchoverKey
    GevHeartbeatTimeout GevGVCPHeartbeatDisable DeviceLinkHeartbeat* GevMC* GevSCDA GevSCPHostPort GevSCPInterfaceIndex
    ConnectionReset ConnectionConfig MasterHostConnectionID DeviceUserID GevCurrentIPConfiguration* GevPersistent*
    GevDeviceForce* GevActionTime CounterValue* TimerValue EncoderValue* LUTValue UserOutputValueAll File* UserSet*
    SensorRegister* FPGA_Register* DeviceData* DefectPixelWrite* LF_FF_RawSetData GevSCPSFireTestPacket CxpConnectionTest*
    TestMode TestPendingAck Test0001 ElectricalCompliancyTest BuiltInTest)";

/// Whether the feature belongs in a file of saved settings. A value that two features show is saved once.
bool IsSetting(const Feature& feature)
{
    static const auto& others = Lifetime::UntilUnload([] { return NameList(noSettings); });
    return feature.isFeature && feature.place == Place::Memory && feature.access == Access::ReadWrite && feature.shows.empty() &&
           !others.Holds(feature.name);
}

class Writer
{
public:
    Writer(const FeatureSet& features, const DescriptionSettings& settings)
        : m_features(features)
        , m_settings(settings)
    {
        m_xml.reserve(1 << 20);
    }

    std::string Write()
    {
        m_xml = R"(<?xml version="1.0" encoding="utf-8"?>
<RegisterDescription ModelName=")" +
                Name(m_settings.modelName) +
                R"(" VendorName="Vexmora" ToolTip="Simulated device" StandardNameSpace="None")"
                R"( SchemaMajorVersion="1" SchemaMinorVersion="1" SchemaSubMinorVersion="0" MajorVersion="1" MinorVersion="0")"
                R"( SubMinorVersion="0" ProductGuid="6D0B9E4C-5F54-4E0B-9D0C-0E5A5B6F2A11")"
                R"( VersionGuid="B3C6A6B2-2F0E-4C5D-8E57-7A3E1C9D4F20" xmlns="http://www.genicam.org/GenApi/Version_1_1">)"
                "\n";
        WriteCategories();
        for (const Feature& feature : m_features.All()) {
            if (!feature.hidden)
                WriteFeature(feature);
        }
        WritePorts();
        m_xml += "</RegisterDescription>\n";
        return std::move(m_xml);
    }

private:
    void Open(std::string_view element, std::string_view name) { Add("<", element, " Name=\"", name, "\">\n"); }
    void Close(std::string_view element) { Add("</", element, ">\n"); }
    void Put(std::string_view element, std::string_view text) { Add("<", element, ">", text, "</", element, ">\n"); }
    void PutIfAny(std::string_view element, std::string_view text)
    {
        if (!text.empty())
            Put(element, text);
    }

    template <class... Parts>
    void Add(const Parts&... parts)
    {
        ((m_xml += parts), ...);
    }

    bool Exists(std::string_view name) const
    {
        const Feature* feature = m_features.Find(name);
        return feature && !feature->hidden;
    }

    void PutLinks(std::string_view element, const std::vector<std::string>& names)
    {
        for (const std::string& name : names) {
            if (Exists(name))
                Put(element, name);
        }
    }

    void WriteCategories()
    {
        std::vector<std::string_view> categories;
        for (const Feature& feature : m_features.All()) {
            if (feature.isFeature && !feature.hidden && std::ranges::find(categories, feature.category) == categories.end())
                categories.push_back(feature.category);
        }
        Open("Category", "Root");
        for (std::string_view category : categories)
            Put("pFeature", category);
        Close("Category");
        for (std::string_view category : categories) {
            Open("Category", category);
            for (const Feature& feature : m_features.All()) {
                if (feature.isFeature && !feature.hidden && feature.category == category)
                    Put("pFeature", feature.name);
            }
            Close("Category");
        }
    }

    /// A number without limits is described as a register. Any other feature reads its register through a second node.
    void WriteFeature(const Feature& feature)
    {
        switch (feature.kind) {
        case Kind::Integer:
        case Kind::Float:
            WriteNumber(feature);
            break;
        case Kind::Enumeration:
            WriteEnumeration(feature);
            break;
        case Kind::Boolean:
        case Kind::Command:
            WriteSwitch(feature);
            break;
        case Kind::String:
            WriteRegister("StringReg", feature, feature.name);
            break;
        case Kind::Register:
            WriteRegister("Register", feature, feature.name);
            break;
        }
    }

    void WriteNumber(const Feature& feature)
    {
        const bool isFloat = feature.kind == Kind::Float;
        const bool isLimited = feature.minimum || feature.maximum || !feature.maximumFrom.empty() || feature.increment != 0;
        if (!isLimited && feature.place != Place::Host)
            return WriteRegister(isFloat ? "FloatReg" : "IntReg", feature, feature.name);

        const char* element = isFloat ? "Float" : "Integer";
        Open(element, feature.name);
        WriteCommon(feature);
        WriteSource(feature);
        if (feature.minimum)
            Put("Min", Text(*feature.minimum));
        if (Exists(feature.maximumFrom))
            Put("pMax", feature.maximumFrom);
        else if (feature.maximum)
            Put("Max", Text(*feature.maximum));
        if (feature.increment != 0)
            Put("Inc", Text(feature.increment));
        PutIfAny("Unit", feature.unit);
        PutLinks("pSelected", feature.selected);
        Close(element);
        WriteSourceRegister(feature);
    }

    void WriteEnumeration(const Feature& feature)
    {
        Open("Enumeration", feature.name);
        WriteCommon(feature);
        for (const Entry& entry : feature.entries) {
            Open("EnumEntry", entry.name);
            if (!entry.implemented) {
                Put("pIsImplemented", "NotImplemented");
                m_usesNotImplemented = true;
            }
            Put("Value", std::to_string(entry.value));
            Close("EnumEntry");
        }
        WriteSource(feature);
        PutLinks("pSelected", feature.selected);
        Close("Enumeration");
        WriteSourceRegister(feature);
    }

    void WriteSwitch(const Feature& feature)
    {
        const bool isCommand = feature.kind == Kind::Command;
        const char* element = isCommand ? "Command" : "Boolean";
        Open(element, feature.name);
        WriteCommon(feature);
        WriteSource(feature);
        if (isCommand)
            Put("CommandValue", "1");
        PutLinks("pSelected", feature.selected);
        Close(element);
        WriteSourceRegister(feature);
    }

    void WriteCommon(const Feature& feature)
    {
        PutIfAny("ToolTip", Escape(feature.toolTip));
        PutIfAny("Visibility", feature.isFeature ? std::string_view(feature.visibility) : "Invisible");
        if (feature.place == Place::Host && !feature.event.empty())
            Put("EventID", Hex(deviceListChangedEvent));
        if (Exists(feature.availableFrom))
            Put("pIsAvailable", feature.availableFrom);
        if (Exists(feature.lockedBy))
            Put("pIsLocked", feature.lockedBy);
        if (IsSetting(feature))
            Put("Streamable", "Yes");
    }

    static std::string SourceName(const Feature& feature) { return feature.name + "Reg"; }

    void WriteSource(const Feature& feature)
    {
        if (feature.place != Place::Host)
            return Put("pValue", SourceName(feature));
        Put("Value", Text(feature.initial));
        if (feature.access == Access::ReadOnly)
            Put("ImposedAccessMode", "RO");
    }

    void WriteSourceRegister(const Feature& feature)
    {
        if (feature.place != Place::Host)
            WriteRegister(feature.kind == Kind::Float ? "FloatReg" : "IntReg", feature, SourceName(feature));
    }

    void WriteRegister(std::string_view element, const Feature& feature, const std::string& name)
    {
        Open(element, name);
        const bool isFeature = name == feature.name;
        if (isFeature)
            WriteCommon(feature);
        else
            Put("Visibility", "Invisible");
        Put("Address", "0x" + Hex(feature.address));
        Put("Length", std::to_string(feature.length));
        Put("AccessMode", AccessText(feature.access));
        Put("pPort", PortOf(feature));
        if (feature.volatile_ && feature.place == Place::Memory) {
            Put("Cachable", "NoCache");
            Put("PollingTime", "500"); // ms
        }
        PutLinks("pInvalidator", feature.changedBy);
        if (element == "IntReg")
            Put("Sign", feature.length == 8 ? "Signed" : "Unsigned");
        if (element == "IntReg" || element == "FloatReg")
            Put("Endianess", m_settings.bigEndian && !feature.littleEndian ? "BigEndian" : "LittleEndian");
        if (isFeature && element != "StringReg" && element != "Register")
            PutIfAny("Unit", feature.unit);
        if (isFeature && element == "IntReg")
            PutIfAny("Representation", Representation(feature));
        if (isFeature)
            PutLinks("pSelected", feature.selected);
        Close(element);
    }

    std::string PortOf(const Feature& feature) const
    {
        if (feature.place == Place::Chunk)
            return "ChunkPort";
        return feature.place == Place::Event ? "Event" + feature.event + "Port" : m_settings.portName;
    }

    void WritePorts()
    {
        const auto uses = [this](Place place) {
            return std::ranges::any_of(m_features.All(), [place](const Feature& feature) { return feature.place == place; });
        };
        if (m_usesNotImplemented) {
            Open("IntSwissKnife", "NotImplemented");
            Put("Visibility", "Invisible");
            Put("Formula", "0");
            Close("IntSwissKnife");
        }
        // These commands may change any register, so they invalidate the port that all registers are read through. Their own
        // registers do: a command also counts as changed when it is locked.
        Open("Port", m_settings.portName);
        for (const char* command : {"UserSetLoad", "FactoryReset"}) {
            if (Exists(command))
                Put("pInvalidator", SourceName(*m_features.Find(command)));
        }
        Close("Port");
        if (uses(Place::Chunk))
            WritePort("ChunkPort", "ChunkID", "0" + Hex(valuesChunkId)); // whole bytes
        if (uses(Place::Event)) {
            for (const DeviceEvent& event : DeviceEvents())
                WritePort("Event" + event.name + "Port", "EventID", Hex(event.id));
        }
        for (const Feature& feature : m_features.All()) {
            if (feature.place == Place::Host && !feature.event.empty())
                WritePort(feature.name + "Port", "EventID", Hex(deviceListChangedEvent));
        }
    }

    void WritePort(std::string_view name, std::string_view element, std::string_view text)
    {
        Open("Port", name);
        PutIfAny(element, text);
        Close("Port");
    }

    const FeatureSet& m_features;
    const DescriptionSettings& m_settings;
    std::string m_xml;
    bool m_usesNotImplemented = false;
};

} // namespace

std::string WriteDescription(const FeatureSet& features, const DescriptionSettings& settings)
{
    return Writer(features, settings).Write();
}

} // namespace Simulator
