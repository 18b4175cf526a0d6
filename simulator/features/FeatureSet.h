#pragma once

#include <simulator/base/Tables.h>

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Simulator {

enum class Access : uint8_t { ReadOnly, WriteOnly, ReadWrite };

struct Entry
{
    std::string name;
    int64_t value = 0;
    bool implemented = true;
};

/// One feature of a module and the register behind it.
struct Feature
{
    enum class Kind : uint8_t { Integer, Float, Boolean, Command, Enumeration, String, Register };
    enum class Place : uint8_t { Memory, Chunk, Event, Host }; ///< Host: a value kept by the client's feature tree

    std::string name, category, visibility, toolTip;
    Kind kind = Kind::Integer;
    Place place = Place::Memory;
    Access access = Access::ReadWrite;
    uint64_t address = 0;
    uint32_t length = 4;
    std::string event; ///< name of the event that carries it
    std::vector<Entry> entries;
    double initial = 0;
    std::string initialText;
    std::optional<double> minimum, maximum;
    std::string maximumFrom;   ///< the register that holds the present maximum
    std::string availableFrom; ///< the register that tells whether the feature is there
    double increment = 0;
    std::string unit;
    std::string shows;                  ///< the feature whose value this one shows in steps of its own
    double steps = 1;                   ///< how many of its steps are one unit of that value
    std::vector<std::string> selected;  ///< features that show another value when this one changes
    std::vector<std::string> changedBy; ///< features whose change changes this one
    std::string lockedBy;               ///< the feature that forbids changes of this one while it isn't 0
    bool volatile_ = false;             ///< changes by itself
    bool littleEndian = false;          ///< whatever the camera's byte order
    bool hidden = false;                ///< left out of the description
    bool isFeature = true;              ///< false: a register that only serves others

    bool IsNumber() const { return kind != Kind::String && kind != Kind::Register; }
    bool IsReadable() const { return access != Access::WriteOnly; }
};

/// An event of a camera: its name, as "EventSelector" lists it, and its number.
struct DeviceEvent
{
    std::string name;
    uint16_t id = 0;
};

/// Lets a map with std::string keys be searched with a string_view.
struct TextHash
{
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

/// All features of one kind of module, with their registers laid out.
class FeatureSet
{
public:
    /// Adds a feature and gives it an address. Features of chunks and events keep the address that they have.
    void Add(Feature feature);

    const std::vector<Feature>& All() const { return m_features; }
    Feature* Find(std::string_view name);
    const Feature* Find(std::string_view name) const { return const_cast<FeatureSet*>(this)->Find(name); }

    /// Index of the feature whose register holds this address; none in a gap.
    std::optional<size_t> IndexAt(uint64_t address) const;
    size_t IndexOf(const Feature& feature) const { return size_t(&feature - m_features.data()); }
    uint64_t End() const { return m_end; }

    static constexpr uint64_t firstAddress = 0x1000;

private:
    std::vector<Feature> m_features;
    std::vector<size_t> m_byAddress; ///< features with a register, ascending
    std::unordered_map<std::string, size_t, TextHash, std::equal_to<>> m_byName;
    uint64_t m_end = firstAddress;
};

/// How clients hear that an interface's device list changed.
enum class HotPlug { Event, ModuleEvent, Poll };

enum class ModuleKind { System, Interface, Device, Stream, Camera };

std::shared_ptr<const FeatureSet> ModuleFeatures(ModuleKind kind, Transport transport, HotPlug hotPlug);
std::shared_ptr<const FeatureSet> CameraFeatures(Transport transport);

/// The camera's events, with the numbers that its description gives them.
const std::vector<DeviceEvent>& DeviceEvents();

/// Features of a camera that a frame grabber has as well.
inline constexpr const char* mirroredFeatures[] = {"Width", "Height", "OffsetX", "OffsetY"};

/// Number of the module event by which an interface tells of a changed device list.
inline constexpr uint64_t deviceListChangedEvent = 0x9101;

} // namespace Simulator
