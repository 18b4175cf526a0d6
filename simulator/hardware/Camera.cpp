#include <simulator/hardware/Camera.h>

#include <simulator/base/Habits.h>
#include <simulator/base/Numbers.h>
#include <simulator/features/Description.h>
#include <simulator/hardware/AutomaticFeatures.h>
#include <simulator/hardware/Counters.h>
#include <simulator/hardware/Lines.h>
#include <simulator/hardware/LookUpTable.h>
#include <simulator/hardware/StereoFeatures.h>
#include <simulator/picture/Compression.h>

#include <algorithm>
#include <cmath>
#include <zlib.h>

namespace Simulator {
namespace {

constexpr int64_t on = 1; ///< value of the entry "On"

std::string ModelName(const Camera::Model& model)
{
    if (model.streams > 1)
        return "Sim QZ Stereo";
    return model.transport == Transport::Usb3Vision ? "Sim 5MP Color" : "Sim 5MP Mono";
}

Port::Identity Identify(const Camera::Model& model, const std::string& path, std::string module, std::string name)
{
    const bool isCamera = name == "Device";
    return {path,    model.path, std::move(module), std::move(name), ModelName(model), std::string(ShortName(model.transport)),
            isCamera};
}

Duration Microseconds(double value)
{
    return std::chrono::duration_cast<Duration>(std::chrono::duration<double, std::micro>(value));
}

size_t ChunkSize(const FeatureSet& features)
{
    uint64_t end = 0;
    for (const Feature& feature : features.All()) {
        if (feature.place == Feature::Place::Chunk)
            end = std::max(end, feature.address + feature.length);
    }
    return (end + 7) / 8 * 8;
}

} // namespace

size_t Frame::PayloadSize() const
{
    if (change.bytes)
        return change.bytes->size();
    return imageSize + (chunk.empty() ? 0 : chunk.size() + 2 * trailerSize);
}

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
        Port& stream = m_streams.emplace_back(new Stream{Port(std::move(identity), features, false)})->port;
        SetStreamModule(stream.registers, id);
        stream.KeepAsInitial();
    }
    DescribeItself();
    SetLimits();
    SetPixelFormatFacts();
    SetStatus();
    LookUpTable::Connect(m_remote.registers);
    Counters::Connect(m_remote.registers);
    Lines::Connect(m_remote.registers, [this](std::string_view signal) {
        return (signal == "ExposureActive" && m_clock.IsExposing(Clock::now())) ||
               (signal == "FrameTriggerWait" && m_clock.AwaitsTrigger());
    });
    SetCommands();
    SetTime();
    SetDeviceModule();
    PlaceGuiDescription();
    m_device.KeepAsInitial();
    m_remote.KeepAsInitial();
}

void Camera::SetStreamModule(Registers& registers, const std::string& id)
{
    registers.Compute("StreamID", [id] { return Habits::GivenId(id); });
    registers.Set("StreamType", TransportEntry(m_model.transport));
    registers.Compute("StreamAnnounceBufferMinimum",
                      [] { return int64_t(Habits::Has(Habits::BufferLimits) ? Habits::fewestBuffers : 1); });
    registers.Compute("StreamBufferCountResult", [&registers] {
        constexpr int64_t automatic = 10, manualMode = 0;
        const bool isManual = registers.Integer("StreamBufferCountMode") == manualMode;
        return std::min(isManual ? registers.Integer("StreamBufferCountManual") : automatic,
                        registers.Integer("StreamBufferCountMax"));
    });
}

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
    m_device.registers.Compute("StreamSelectorLimit", [this] { return int64_t{m_model.streams} - 1; });
    m_device.registers.Compute("StreamID", [this] {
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
    if (m_model.streams > 1)
        StereoFeatures::Calibrate(registers, [this]() -> const ImageSettings& { return CurrentImage(); });
}

/// Pixels of the sensor behind one pixel of the image.
int64_t Camera::SensorPixels(const char* direction) const
{
    const std::string suffix = direction;
    return m_remote.registers.Integer("Binning" + suffix) * m_remote.registers.Integer("Decimation" + suffix);
}

void Camera::SetLimits()
{
    Registers& registers = m_remote.registers;
    const auto integer = [&registers](const char* feature) { return registers.Integer(feature); };
    registers.Compute("WidthMax", [=, this] { return integer("SensorWidth") / SensorPixels("Horizontal") / 8 * 8; });
    registers.Compute("HeightMax", [=, this] { return integer("SensorHeight") / SensorPixels("Vertical") / 2 * 2; });
    registers.Compute("WidthLimit", [=] { return integer("WidthMax") - integer("OffsetX"); });
    registers.Compute("HeightLimit", [=] { return integer("HeightMax") - integer("OffsetY"); });
    registers.Compute("OffsetXLimit", [=] { return integer("WidthMax") - integer("Width"); });
    registers.Compute("OffsetYLimit", [=] { return integer("HeightMax") - integer("Height"); });
    for (const char* feature : {"BinningHorizontal", "BinningVertical", "DecimationHorizontal", "DecimationVertical"})
        registers.React(feature, [this] { FitImageToSensor(); });

    registers.Compute("AcquisitionResultingFrameRate", [&registers] {
        const double wanted = registers.Integer("AcquisitionFrameRateEnable") ? registers.Float("AcquisitionFrameRate") : 1000.;
        return std::min(wanted, 1e6 / registers.Float("ExposureTime"));
    });
    registers.Compute("AcquisitionTransferFrameRate",
                      [&registers] { return registers.Float("DeviceLinkSpeed") / registers.Float("PayloadSize"); });
    registers.Compute("DeviceLinkCurrentThroughput",
                      [&registers] { return registers.Float("AcquisitionResultingFrameRate") * registers.Float("PayloadSize"); });
    for (const char* feature : {"AcquisitionFrameRate", "AcquisitionFrameRateEnable", "ExposureTime", "TriggerMode"})
        registers.React(feature, [this] { ChangePace(); });

    registers.Compute("PayloadSize", [this] {
        size_t largest = 0;
        for (size_t stream = 0; stream < m_streams.size(); ++stream)
            largest = std::max(largest, PayloadSize(stream));
        return int64_t(largest);
    });
    registers.Compute("ComponentActiveCount", [this] {
        int64_t used = 0;
        for (size_t i = 0; i < m_streams.size(); ++i)
            used += IsStreamUsed(i);
        return used;
    });
}

void Camera::SetPixelFormatFacts()
{
    Registers& registers = m_remote.registers;
    registers.Compute("LinePitch", [this] { return int64_t(CurrentImage().width) * CurrentImage().format->BitsPerPixel() / 8; });
    registers.Compute("PixelSize", [this, &registers] {
        return EntryValue(registers, "PixelSize", "Bpp" + std::to_string(CurrentImage().format->BitsPerPixel()));
    });
    const auto range = [this] {
        const std::optional<PixelLayout> layout = PixelLayout::Of(*BeforeCompression(CurrentImage()).format);
        return layout ? layout->Range() : std::pair<int64_t, int64_t>();
    };
    registers.Compute("PixelDynamicRangeMin", [range] { return range().first; });
    registers.Compute("PixelDynamicRangeMax", [range] { return range().second; });
    registers.Compute("PixelFormatInfoID", [this, &registers] {
        const std::vector<PixelFormat>& formats = PixelFormats(m_model.transport);
        const auto format = std::ranges::find(formats, EntryName(registers, "PixelFormatInfoSelector"), &PixelFormat::name);
        return format == formats.end() ? int64_t{0} : int64_t(format->code);
    });
}

/// What "AcquisitionStatus" tells of each state.
void Camera::SetStatus()
{
    enum State { AcquisitionTriggerWait, AcquisitionActive, AcquisitionTransfer, FrameTriggerWait, FrameActive, ExposureActive };
    m_remote.registers.Compute("AcquisitionStatus", [this] {
        const bool isWaiting = m_clock.AwaitsTrigger();
        const bool hasBegun = !isWaiting || IsTriggerOn("FrameStart") || IsTriggerOn("FrameBurstStart");
        switch (m_remote.registers.Integer("AcquisitionStatusSelector")) {
        case AcquisitionTriggerWait:
            return int64_t{!hasBegun};
        case AcquisitionActive:
        case AcquisitionTransfer:
            return int64_t{hasBegun && m_clock.IsRunning()};
        case FrameTriggerWait:
            return int64_t{hasBegun && isWaiting};
        default:
            return int64_t{m_clock.IsExposing(Clock::now())};
        }
    });
}

void Camera::FitImageToSensor()
{
    Registers& registers = m_remote.registers;
    const auto fit = [&](const char* size, const char* offset, const char* most) {
        const int64_t limit = registers.Integer(most);
        registers.Set(size, std::min(registers.Integer(size), limit));
        registers.Set(offset, std::min(registers.Integer(offset), limit - registers.Integer(size)));
    };
    fit("Width", "OffsetX", "WidthMax");
    fit("Height", "OffsetY", "HeightMax");
}

/// Tells the clock of a new frame rate, exposure or trigger mode.
void Camera::ChangePace()
{
    m_clock.Change(Clock::now(), ReadTiming());
    if (onWake)
        onWake();
}

FrameClock::Timing Camera::ReadTiming() const
{
    const Registers& registers = m_remote.registers;
    FrameClock::Timing timing;
    timing.exposure = Microseconds(registers.Float("ExposureTime"));
    if (registers.Integer("AcquisitionFrameRateEnable"))
        timing.period = Microseconds(1e6 / registers.Float("AcquisitionResultingFrameRate"));
    for (const Entry& trigger : EntriesOf(registers, "TriggerSelector"))
        timing.isTriggered |= IsTriggerOn(trigger.name);
    return timing;
}

bool Camera::IsTriggerOn(std::string_view trigger) const
{
    const Registers& registers = m_remote.registers;
    return registers.IntegerFor("TriggerMode", {{"TriggerSelector", EntryValue(registers, "TriggerSelector", trigger)}}) == on;
}

void Camera::StartSending()
{
    const Registers& registers = m_remote.registers;
    const int64_t mode = registers.Integer("AcquisitionMode");
    std::optional<uint64_t> frames;
    if (mode == EntryValue(registers, "AcquisitionMode", "SingleFrame"))
        frames = 1;
    else if (mode == EntryValue(registers, "AcquisitionMode", "MultiFrame"))
        frames = uint64_t(registers.Integer("AcquisitionFrameCount"));
    m_clock.Start(Clock::now(), ReadTiming(), frames);
    Notify("AcquisitionStart", 0);
    if (onWake)
        onWake();
}

void Camera::StopSending()
{
    m_clock.Stop();
    m_remote.registers.Set("TLParamsLocked", int64_t{0});
}

void Camera::Trigger(TimePoint now, std::string_view source)
{
    const Registers& registers = m_remote.registers;
    const std::pair<std::string_view, std::optional<uint64_t>> released[] = {
        {"FrameStart", 1}, {"FrameBurstStart", registers.Integer("AcquisitionBurstFrameCount")}, {"AcquisitionStart", {}}};
    for (const auto& [trigger, frames] : released) {
        const Registers::Selection selection = {{"TriggerSelector", EntryValue(registers, "TriggerSelector", trigger)}};
        if (!IsTriggerOn(trigger) ||
            registers.IntegerFor("TriggerSource", selection) != EntryValue(registers, "TriggerSource", source))
            continue;
        m_clock.Trigger(now + Microseconds(registers.FloatFor("TriggerDelay", selection)), frames);
        break;
    }
    if (onWake)
        onWake();
}

bool Camera::AcceptsAction(uint32_t deviceKey, uint32_t groupKey, uint32_t groupMask) const
{
    const Registers& registers = m_remote.registers;
    return registers.Integer("ActionDeviceKey") == deviceKey && registers.Integer("ActionGroupKey") == groupKey &&
           (registers.Integer("ActionGroupMask") & groupMask) != 0;
}

void Camera::SetCommands()
{
    Registers& registers = m_remote.registers;
    registers.React("AcquisitionStart", [this] { StartSending(); });
    const auto stop = [this] {
        if (m_clock.IsRunning())
            Notify("AcquisitionEnd", m_clock.LastFrame());
        m_clock.Stop();
    };
    registers.React("AcquisitionStop", stop);
    registers.React("AcquisitionAbort", stop);
    registers.React("TriggerSoftware", [this] { Trigger(Clock::now(), "Software"); });
    registers.React("TestEventGenerate", [this] { SendEvent("Test", {}); });
    registers.React("TriggerEventTest", [this] { SendEvent("Test", {}); });
    registers.React("UserSetSave",
                    [this, &registers] { m_userSets[std::string(EntryName(registers, "UserSetSelector"))] = registers.Save(); });
    registers.React("UserSetLoad", [this, &registers] { LoadUserSet(EntryName(registers, "UserSetSelector")); });
    registers.React("FactoryReset", [this] {
        m_userSets.clear();
        LoadUserSet("Default");
    });
    const auto restart = [this] {
        if (onRestart)
            onRestart();
    };
    registers.React("DeviceReset", restart);
    m_device.registers.React("DeviceReset", restart);
}

void Camera::SwitchOn()
{
    m_switchedOn = m_started = Clock::now();
    LoadUserSet(EntryName(m_remote.registers, "UserSetDefault"));
}

void Camera::LoadUserSet(std::string_view wanted)
{
    Registers& registers = m_remote.registers;
    const auto saved = m_userSets.find(wanted);
    const std::string name = registers.Text("DeviceUserID"); // these belong to the camera, not to its settings
    const int64_t atStart = registers.Integer("UserSetDefault"), isLocked = registers.Integer("TLParamsLocked");
    registers.Restore(saved == m_userSets.end() ? m_remote.Initial() : saved->second);
    registers.Set("DeviceUserID", name);
    registers.Set("UserSetDefault", atStart);
    registers.Set("TLParamsLocked", isLocked);
    ChangePace();
}

uint64_t Camera::Nanoseconds(TimePoint now) const
{
    return uint64_t(std::chrono::nanoseconds(std::max(now, m_started) - m_started).count());
}

void Camera::SetTime()
{
    Registers& registers = m_remote.registers;
    for (const char* uptime : {"DeviceUptime", "LinkUptime"}) {
        registers.Compute(uptime, [this] {
            return int64_t{std::chrono::duration_cast<std::chrono::seconds>(Clock::now() - m_switchedOn).count()};
        });
    }
    registers.Compute("Timestamp", [this] { return int64_t(Nanoseconds(Clock::now())); });
    registers.Compute("TimestampLatchValue", [this] { return int64_t(m_latched); });
    registers.React("TimestampLatch", [this] { m_latched = Nanoseconds(Clock::now()); });
    registers.React("TimestampReset", [this] { m_started = Clock::now(); });
}

void Camera::SetDeviceModule()
{
    Registers& registers = m_device.registers;
    registers.Compute("DeviceAccessStatus", [this] { return accessStatus; });
    Registers& remote = m_remote.registers;
    remote.React("DeviceUserID", [&] { registers.Set("DeviceUserID", remote.Text("DeviceUserID")); });
    registers.React("DeviceUserID", [&] { remote.Set("DeviceUserID", registers.Text("DeviceUserID")); });
    if (m_model.transport == Transport::GigEVision) {
        registers.React("GevDeviceDiscoverMaximumPacketSize",
                        [&registers] { registers.Set("GevDeviceMaximumPacketSize", int64_t{9000}); });
        const auto correctAddress = [&registers] { registers.Set("GevDeviceIsWrongSubnet", int64_t{0}); };
        registers.React("GevDeviceAutoForceIP", correctAddress);
        registers.React("GevDeviceForceIP", correctAddress);
    }
    if (m_model.transport == Transport::CoaXPress) {
        const auto mirror = [this, &registers] {
            for (const char* feature : mirroredFeatures)
                registers.Set(feature, m_remote.registers.Integer(feature));
        };
        registers.React("ResyncWithRemoteDevice", mirror);
        mirror();
    }
}

ImageSettings Camera::ReadImage() const
{
    const Registers& registers = m_remote.registers;
    static constexpr PixelFormat other{.name = "Unknown", .code = 0x01080000, .codeNamespace = 1};
    const auto integer = [&registers](const char* feature) { return int(registers.Integer(feature)); };
    const auto balance = [&registers](const char* colour) {
        return registers.FloatFor("BalanceRatio",
                                  {{"BalanceRatioSelector", EntryValue(registers, "BalanceRatioSelector", colour)}});
    };
    const auto blackLevel = [&registers](const char* stage) {
        return registers.FloatFor("BlackLevel", {{"BlackLevelSelector", EntryValue(registers, "BlackLevelSelector", stage)}});
    };
    const auto added = [&registers](const std::string& direction) { // pixels whose light is added up
        const int64_t sum = EntryValue(registers, "Binning" + direction + "Mode", "Sum");
        return registers.Integer("Binning" + direction + "Mode") == sum ? registers.Float("Binning" + direction) : 1;
    };
    const PixelFormat* format = FindPixelFormat(m_model.transport, registers.Integer("PixelFormat"));
    return {
        .format = format ? format : &other,
        .pattern = static_cast<TestPattern>(integer("TestPattern")),
        .width = integer("Width"),
        .height = integer("Height"),
        .offsetX = integer("OffsetX"),
        .offsetY = integer("OffsetY"),
        .stepX = int(SensorPixels("Horizontal")),
        .stepY = int(SensorPixels("Vertical")),
        .reverseX = integer("ReverseX") != 0,
        .reverseY = integer("ReverseY") != 0,
        .hasColour = integer("DeviceSensorChroma") == 1,
        .hasCrosstalk = integer("DeviceSensorChroma") == 1 && integer("SimulatorColorCrosstalk") != 0,
        .brightness = registers.Float("ExposureTime") / AutomaticFeatures::usualExposure *
                      std::pow(10, registers.Float("Gain") / 20) * added("Horizontal") * added("Vertical"),
        .blackLevel = (blackLevel("All") + blackLevel("Analog") + blackLevel("Digital")) / 100,
        .gamma = integer("GammaEnable") ? registers.Float("Gamma") : 1,
        .red = balance("Red"),
        .blue = balance("Blue"),
        .lookUpTable = LookUpTable::Entries(registers),
        .jpegQuality = integer("ImageCompressionQuality"),
    };
}

/// Reading the registers costs more than a small frame, so the images are read again only when a register has changed.
void Camera::RefreshImages()
{
    const Registers& registers = m_remote.registers;
    if (m_imageVersion == registers.Version())
        return;
    m_image = ReadImage();
    for (size_t i = 0; i < m_streams.size(); ++i) {
        const std::optional<View> view = m_streams.size() == 1 ? View::FirstSensor : StereoFeatures::ViewOfStream(registers, i);
        Stream& stream = *m_streams[i];
        stream.isUsed = view.has_value();
        stream.image = view == View::Disparity ? StereoFeatures::DisparityImage(registers, m_image) : m_image;
        stream.image.view = view.value_or(View::FirstSensor);
        stream.imageRoom = RoomFor(stream.image);
    }
    m_adjusts = AutomaticFeatures::AreOn(registers);
    m_counts = Counters::AreOn(registers);
    m_imageVersion = registers.Version();
}

const ImageSettings& Camera::CurrentImage()
{
    RefreshImages();
    return m_image;
}

bool Camera::IsStreamUsed(size_t index)
{
    RefreshImages();
    return m_streams[index]->isUsed;
}

size_t Camera::PayloadSize(size_t stream)
{
    RefreshImages();
    const size_t image = m_streams[stream]->imageRoom;
    return m_remote.registers.Integer("ChunkModeActive")
               ? image + ChunkSize(m_remote.registers.Features()) + 2 * Frame::trailerSize
               : image;
}

uint64_t Camera::PacketCount(size_t payloadSize) const
{
    if (m_model.transport != Transport::GigEVision)
        return 0;
    constexpr int64_t headers = 36; // of IP, UDP and GVSP
    constexpr size_t leaderAndTrailer = 2;
    const auto room = size_t(std::max<int64_t>(m_remote.registers.Integer("GevSCPSPacketSize") - headers, 1));
    return leaderAndTrailer + (payloadSize + room - 1) / room;
}

std::optional<FrameClock::Frame> Camera::NextDue(TimePoint now)
{
    std::optional<FrameClock::Frame> frame = m_clock.Take(now);
    if (frame)
        Announce(*frame);
    return frame;
}

std::optional<FrameClock::Frame> Camera::NextFree(TimePoint now)
{
    std::optional<FrameClock::Frame> frame = m_clock.TakeFree(now);
    if (frame)
        Announce(*frame);
    return frame;
}

void Camera::Announce(const FrameClock::Frame& frame)
{
    RefreshImages();
    if (m_adjusts && AutomaticFeatures::Adjust(m_remote.registers))
        ChangePace();
    if (m_counts)
        Counters::Count(m_remote.registers);
    Notify("ExposureEnd", frame.id);
    if (!m_clock.IsRunning())
        Notify("AcquisitionEnd", frame.id); // it was the last one
}

/// Sends an event that clients can switch on.
void Camera::Notify(std::string_view event, uint64_t frame)
{
    if (IsNotified(event))
        SendEvent(event, NumberBytes(frame, 8, false));
}

Frame Camera::Expose(const FrameClock::Frame& due, size_t stream)
{
    RefreshImages();
    Stream& source = *m_streams[stream];
    Frame frame;
    frame.id = due.id;
    frame.timestamp = Nanoseconds(due.time);
    frame.stream = stream;
    frame.image = source.image;
    frame.imageSize = source.imageRoom;
    if (!source.changes.empty()) {
        frame.change = std::move(source.changes.front());
        source.changes.pop_front();
    }
    if (m_remote.registers.Integer("ChunkModeActive") && !frame.change.bytes)
        MakeChunk(frame);
    return frame;
}

void Camera::MakeChunk(Frame& frame)
{
    const Registers& registers = m_remote.registers;
    std::vector<uint8_t>& chunk = frame.chunk;
    chunk.assign(ChunkSize(registers.Features()), 0);
    for (const Feature& feature : registers.Features().All()) {
        if (feature.place != Feature::Place::Chunk)
            continue;
        const auto wanted = frame.change.chunks.find(feature.name);
        const bool isWanted = wanted != frame.change.chunks.end();
        if (feature.name == "ChunkCRC" && !isWanted && IsChunkEnabled("CRC")) // made only on demand: it costs more than the frame
            frame.checksumAt = feature.address;
        if (feature.name == "ChunkImage" && !isWanted)
            frame.imageSizeAt = feature.address;
        PutValue(std::span(chunk).subspan(feature.address, feature.length), feature,
                 isWanted ? ParseValue(feature, wanted->second) : ChunkValue(feature, frame), registers.IsBigEndian());
    }
}

bool Camera::IsChunkEnabled(std::string_view chunk) const
{
    const Registers& registers = m_remote.registers;
    return registers.IntegerFor("ChunkEnable", {{"ChunkSelector", EntryValue(registers, "ChunkSelector", chunk)}}) != 0;
}

/// Most chunk values are those of the camera's feature with the same name.
Value Camera::ChunkValue(const Feature& feature, const Frame& frame) const
{
    const Registers& registers = m_remote.registers;
    std::string_view name = std::string_view(feature.name).substr(std::string_view("Chunk").size());
    if (name == "FrameID" || name == "FrameCounter" || name == "InferenceFrameId")
        return int64_t(frame.id);
    if (name == "Timestamp")
        return int64_t(frame.timestamp);
    if (name == "PixelFormat" && frame.image.view == View::Disparity)
        return frame.image.format->registerValue;
    if (!feature.isFeature) {
        name.remove_suffix(std::string_view("Sent").size());
        return int64_t{IsChunkEnabled(name)};
    }
    const Feature* source = registers.Features().Find(name);
    if (!source || source->place != Feature::Place::Memory || source->IsNumber() != feature.IsNumber())
        return int64_t{0};
    if (!feature.IsNumber())
        return registers.Text(name);
    return feature.kind == Feature::Kind::Float ? Value(registers.Float(name)) : Value(registers.Integer(name));
}

size_t Camera::MakeFrame(const Frame& frame, std::span<uint8_t> memory)
{
    if (const std::optional<std::string>& bytes = frame.change.bytes) {
        std::copy_n(bytes->data(), std::min(memory.size(), bytes->size()), memory.begin());
        return bytes->size();
    }
    const size_t imageSize = m_streams[frame.stream]->maker.Write(frame.image, frame.id, memory);
    if (frame.chunk.empty() || memory.size() < imageSize + frame.chunk.size() + 2 * Frame::trailerSize)
        return imageSize;

    const bool bigEndian = m_remote.registers.IsBigEndian();
    uint8_t* end = memory.data() + imageSize;
    const auto putTrailer = [&](uint64_t id, size_t length) {
        PutNumber({end, 4}, id, bigEndian);
        PutNumber({end + 4, 4}, length, bigEndian);
        end += Frame::trailerSize;
    };
    putTrailer(imageChunkId, imageSize);
    uint8_t* chunk = end;
    end = std::ranges::copy(frame.chunk, end).out;
    if (frame.imageSizeAt)
        PutNumber({chunk + *frame.imageSizeAt, 8}, imageSize, bigEndian);
    if (frame.checksumAt) {
        const uLong checksum = crc32(0, memory.data(), static_cast<uInt>(imageSize));
        PutNumber({chunk + frame.checksumAt, 8}, checksum, bigEndian);
    }
    putTrailer(valuesChunkId, frame.chunk.size());
    return imageSize;
}

bool Camera::IsNotified(std::string_view event) const
{
    const Registers& registers = m_remote.registers;
    return registers.IntegerFor("EventNotification", {{"EventSelector", EntryValue(registers, "EventSelector", event)}}) == on;
}

void Camera::SendEvent(std::string_view name, std::string_view payload)
{
    const uint16_t id = std::ranges::find(DeviceEvents(), name, &DeviceEvent::name)->id;
    const bool isGev = m_model.transport == Transport::GigEVision;
    const std::string reserved(2, '\0'), channelAndBlock(isGev ? 4 : 0, '\0');
    const std::string time = NumberBytes(Nanoseconds(Clock::now()), 8, isGev);
    if (onEvent)
        onEvent(reserved + NumberBytes(id, 2, isGev) + channelAndBlock + time + std::string(payload));
}

/// A second description that a camera may carry: pages for a graphical client, found through a small directory.
void Camera::PlaceGuiDescription()
{
    constexpr uint64_t directoryAddress = 0x50000000, fileAddress = 0x50001000;
    const std::string file = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<Gui Model=\"" + ModelName(m_model) +
                             "\">\n<Page Name=\"Image\"><Feature>ExposureTime</Feature><Feature>Gain</Feature></Page>\n</Gui>\n";
    const bool bigEndian = m_remote.registers.IsBigEndian();
    std::string directory;
    const auto put = [&](uint64_t value, size_t size) { directory += NumberBytes(value, size, bigEndian); };
    put(1, 8); // entries
    put(0x00010000, 4);
    put(0x01010000, 4); // plain text
    put(fileAddress, 8);
    put(file.size(), 8);
    for (uint64_t part = 0; part < 5; ++part)
        put(crc32(part, reinterpret_cast<const Bytef*>(file.data()), static_cast<uInt>(file.size())), 4);
    m_remote.registers.Set("GuiXmlManifestAddress", int64_t(directoryAddress));
    m_remote.PlaceBytes(directoryAddress, std::move(directory));
    m_remote.PlaceBytes(fileAddress, file);
}

} // namespace Simulator
