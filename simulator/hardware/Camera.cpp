/*
 * Builds a simulated camera and brings it back to known states. The constructor makes the ports of
 * the device, the remote camera and the streams, writes their identity, connects computed values
 * and commands, and then keeps the result as the initial state. Reset returns to that state;
 * SwitchOn starts the camera's clock anew and loads the default user set.
 */
#include <simulator/hardware/Camera.h>

#include <simulator/base/Habits.h>
#include <simulator/base/Numbers.h>
#include <simulator/hardware/Counters.h>
#include <simulator/hardware/Lines.h>
#include <simulator/hardware/LookUpTable.h>
#include <simulator/hardware/StereoFeatures.h>

#include <algorithm>
#include <zlib.h>

namespace Simulator {
namespace {

std::string ModelName(const Camera::Model& model)
{
    // The number of streams decides before the transport does: a USB camera with two streams is a
    // stereo model.
    if (model.streams > 1)
        return "Sim QZ Stereo";
    return model.transport == Transport::Usb3Vision ? "Sim 5MP Color" : "Sim 5MP Mono";
}

Port::Identity Identify(const Camera::Model& model, const std::string& path, std::string module, std::string name)
{
    // The remote port alone has this name; the others are "DevicePort" and "StreamPort".
    const bool isCamera = name == "Device";
    return {path,    model.path, std::move(module), std::move(name), ModelName(model), std::string(ShortName(model.transport)),
            isCamera};
}

} // namespace

Camera::Camera(Model model)
    : m_model(std::move(model))
    , m_device(Identify(m_model, m_model.path, "TLDevice", "DevicePort"),
               ModuleFeatures(ModuleKind::Device, m_model.transport, HotPlug::Event), false)
    , m_remote(Identify(m_model, m_model.path + "/remote", "Device", "Device"), CameraFeatures(m_model.transport),
               m_model.transport == Transport::GigEVision)
{
    for (int i = 0; i < m_model.streams; ++i) {
        const std::string id = "Stream" + std::to_string(i);
        Port::Identity identity = Identify(m_model, m_model.path + "/" + id, "TLDataStream", "StreamPort");
        identity.id = id;
        const auto features = ModuleFeatures(ModuleKind::Stream, m_model.transport, HotPlug::Event);
        // Each Stream has its own place on the heap, so its port doesn't move when the vector
        // grows.
        Port& stream = m_streams.emplace_back(new Stream{Port(std::move(identity), features, false)})->port;
        ConnectStreamModule(stream.registers, id);
        stream.KeepAsInitial();
    }
    DescribeItself();
    ConnectLimits();
    ConnectPixelFormatFacts();
    ConnectStatus();
    LookUpTable::Connect(m_remote.registers);
    Counters::Connect(m_remote.registers);
    // The first callback asks the frame clock whether a signal is active at this moment, and
    // answers false for signals other than these two. The second treats a user output as a trigger
    // source. Both hold `this`, so a Camera has to stay where it was built.
    Lines::Connect(
        m_remote.registers,
        [this](std::string_view signal) {
            return (signal == "ExposureActive" && m_clock.IsExposing(Clock::now())) ||
                   (signal == "FrameTriggerWait" && m_clock.AwaitsTrigger());
        },
        [this](std::string_view userOutput) { Trigger(Clock::now(), userOutput); });
    ConnectCommands();
    ConnectTime();
    ConnectDeviceModule();
    PlaceGuiDescription();
    // Follows the connecting above on purpose: LoadUserSet falls back on this state, so a setting
    // written later wouldn't belong to it.
    m_device.KeepAsInitial();
    m_remote.KeepAsInitial();
}

// Stops the frames before the registers change under them, and drops pending frame changes and
// saved user sets. The start time isn't touched here; SwitchOn sets it.
void Camera::Reset()
{
    StopSending();
    m_device.Reset();
    m_remote.Reset();
    for (const std::unique_ptr<Stream>& stream : m_streams) {
        stream->port.Reset();
        stream->changes.clear();
    }
    m_userSets.clear();
    PlaceGuiDescription();
}

void Camera::DescribeItself()
{
    const bool hasDepth = m_model.streams >= StereoFeatures::allStreams;
    const bool hasColour = m_model.transport == Transport::Usb3Vision || hasDepth;
    // The part behind the first slash. Without a slash, npos + 1 wraps to 0 and the whole path is
    // the name.
    const std::string name = m_model.path.substr(m_model.path.find('/') + 1);
    for (Registers* registers : {&m_device.registers, &m_remote.registers}) {
        registers->Set("DeviceID", m_model.path);
        registers->Set("DeviceSerialNumber", m_model.serial);
        registers->Set("DeviceVendorName", "Vexmora");
        registers->Set("DeviceModelName", ModelName(m_model));
        registers->Set("DeviceUserID", name);
    }
    m_device.registers.Compute("DeviceID", [this] { return Habits::GivenId(m_model.path); });
    m_device.registers.Set("DeviceDisplayName", ModelName(m_model) + " (" + m_model.serial + ")");
    m_device.registers.Set("DeviceType", TransportEntry(m_model.transport));
    // The selector counts from 0, so two streams give a limit of 1.
    m_device.registers.Compute("StreamSelectorLimit", [this] { return int64_t{m_model.streams} - 1; });
    m_device.registers.Compute("StreamID", [this] {
        // A negative selector turns into a huge size_t, so the one comparison below catches both
        // ends of the range and gives an empty ID.
        const auto selected = size_t(m_device.registers.Integer("StreamSelector"));
        return selected < m_streams.size() ? m_streams[selected]->port.registers.Text("StreamID") : std::string();
    });

    Registers& registers = m_remote.registers;
    registers.Set("DeviceTLType", TransportEntry(m_model.transport));
    registers.Set("DeviceRegistersEndianness", int64_t{registers.IsBigEndian()});
    registers.Set("DeviceStreamChannelCount", int64_t{m_model.streams});
    registers.Set("SourceCount", int64_t{hasDepth ? 2 : 1});
    registers.Set("DeviceSensorChroma", int64_t{hasColour});
    registers.Set("PixelColorFilter", int64_t{hasColour});
    registers.Set("PixelFormat", EntryValue(registers, "PixelFormat", hasDepth ? "RGB8" : hasColour ? "BayerRG8" : "Mono8"));
    const auto address = [&](const char* feature) { return int64_t(registers.Features().Find(feature)->address); };
    for (const char* feature : {"Width", "Height", "AcquisitionMode", "AcquisitionStart", "AcquisitionStop", "PixelFormat"})
        registers.Set(std::string(feature) + "Address", address(feature));

    StereoFeatures::RouteComponents(registers, m_model.streams);
    // Passes a function instead of a picture, because the settings may change later; CurrentImage
    // reads them again when they have.
    if (m_model.streams > 1)
        StereoFeatures::Calibrate(registers, [this]() -> const ImageSettings& { return CurrentImage(); });
}

void Camera::SwitchOn()
{
    m_switchedOn = m_started = Clock::now();
    LoadUserSet(EntryName(m_remote.registers, "UserSetDefault"));
}

// Restores a set of registers and then writes back the three that must outlive it. They are read
// beforehand, since Restore overwrites them.
void Camera::LoadUserSet(std::string_view wanted)
{
    Registers& registers = m_remote.registers;
    const auto saved = m_userSets.find(wanted);
    const std::string name = registers.Text("DeviceUserID"); // these belong to the camera, not to its settings
    const int64_t atStart = registers.Integer("UserSetDefault"), isLocked = registers.Integer("TLParamsLocked");
    // A name without a saved set loads the initial state. That is the case for every name while
    // m_userSets is empty, as after Reset.
    registers.Restore(saved == m_userSets.end() ? m_remote.Initial() : saved->second);
    registers.Set("DeviceUserID", name);
    registers.Set("UserSetDefault", atStart);
    registers.Set("TLParamsLocked", isLocked);
    // The frame clock works with its own copy of the timing, so it has to be told of the restored
    // exposure, frame rate and trigger modes.
    ChangePace();
}

uint64_t Camera::Nanoseconds(TimePoint now) const
{
    // A time before the clock's zero counts as 0; as an unsigned number, the negative difference
    // would be huge.
    return uint64_t(std::chrono::nanoseconds(std::max(now, m_started) - m_started).count());
}

/// A second description that a camera may carry: pages for a graphical client, found through a small directory.
void Camera::PlaceGuiDescription()
{
    constexpr uint64_t directoryAddress = 0x50000000, fileAddress = 0x50001000;
    const std::string file = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<Gui Model=\"" + ModelName(m_model) +
                             "\">\n<Page Name=\"Image\"><Feature>ExposureTime</Feature><Feature>Gain</Feature></Page>\n</Gui>\n";
    const bool bigEndian = m_remote.registers.IsBigEndian();
    // Takes 52 bytes: 8 for the number of entries, then 4 + 4 + 8 + 8 + 20 for the one entry. The
    // file begins 0x1000 = 4096 bytes behind the directory's start, so they don't overlap.
    std::string directory;
    const auto put = [&](uint64_t value, size_t size) { directory += NumberBytes(value, size, bigEndian); };
    put(1, 8); // entries
    put(0x00010000, 4);
    put(0x01010000, 4); // plain text
    put(fileAddress, 8);
    put(file.size(), 8);
    // Five checksums of the same file, 4 bytes each, fill the entry's last 20 bytes. Each starts
    // from another number, 0 to 4.
    for (uint64_t part = 0; part < 5; ++part)
        put(crc32(part, reinterpret_cast<const Bytef*>(file.data()), static_cast<uInt>(file.size())), 4);
    m_remote.registers.Set("GuiXmlManifestAddress", int64_t(directoryAddress));
    m_remote.PlaceBytes(directoryAddress, std::move(directory));
    m_remote.PlaceBytes(fileAddress, file);
}

} // namespace Simulator
