/*
 * Ties the camera's features to its state and to one another. Values that follow from others are
 * registered as functions with Compute, the effects of a feature as handlers with React, and a few
 * values are set at once. The callbacks hold references to the registers or to the camera and read
 * them, the clock and the streams when they run, so both must stay in place as long as the
 * callbacks exist. Sensor size, binning and decimation lead to the largest image, which bounds
 * sizes and offsets; frame rate and payload lead to the throughput.
 */
#include <simulator/hardware/Camera.h>

#include <simulator/base/Habits.h>
#include <simulator/picture/Compression.h>

#include <algorithm>

namespace Simulator {

void Camera::ConnectStreamModule(Registers& registers, const std::string& id)
{
    // The id is copied into the lambda because the caller's string may be gone when the value is
    // read.
    registers.Compute("StreamID", [id] { return Habits::GivenId(id); });
    registers.Set("StreamType", TransportEntry(m_model.transport));
    registers.Compute("StreamAnnounceBufferMinimum",
                      [] { return int64_t(Habits::Has(Habits::BufferLimits) ? Habits::fewestBuffers : 1); });
    // The chosen count, but at most the maximum: automatic mode with a maximum of 6 gives 6, and a
    // manual 25 with a maximum of 100 gives 25.
    registers.Compute("StreamBufferCountResult", [&registers] {
        constexpr int64_t automatic = 10, manualMode = 0;
        const bool isManual = registers.Integer("StreamBufferCountMode") == manualMode;
        return std::min(isManual ? registers.Integer("StreamBufferCountManual") : automatic,
                        registers.Integer("StreamBufferCountMax"));
    });
}

/// Pixels of the sensor behind one pixel of the image.
int64_t Camera::SensorPixels(const char* direction) const
{
    const std::string suffix = direction;
    return m_remote.registers.Integer("Binning" + suffix) * m_remote.registers.Integer("Decimation" + suffix);
}

void Camera::ConnectLimits()
{
    Registers& registers = m_remote.registers;
    const auto integer = [&registers](const char* feature) { return registers.Integer(feature); };
    // Integer division rounds the width down to a multiple of 8 and the height to a multiple of 2.
    // A sensor 1940 wide with binning 2 and decimation 1 gives 970, then 121 * 8 = 968. Binning
    // and decimation must be at least 1, as their product is a divisor.
    registers.Compute("WidthMax", [=, this] { return integer("SensorWidth") / SensorPixels("Horizontal") / 8 * 8; });
    registers.Compute("HeightMax", [=, this] { return integer("SensorHeight") / SensorPixels("Vertical") / 2 * 2; });
    // Size and offset share the maximum, so each one's limit is what the other leaves: with 968
    // columns and an offset of 200, the width may reach 768.
    registers.Compute("WidthLimit", [=] { return integer("WidthMax") - integer("OffsetX"); });
    registers.Compute("HeightLimit", [=] { return integer("HeightMax") - integer("OffsetY"); });
    registers.Compute("OffsetXLimit", [=] { return integer("WidthMax") - integer("Width"); });
    registers.Compute("OffsetYLimit", [=] { return integer("HeightMax") - integer("Height"); });
    // A coarser step lowers the maxima, and a size or offset chosen before may no longer fit.
    for (const char* feature : {"BinningHorizontal", "BinningVertical", "DecimationHorizontal", "DecimationVertical"})
        registers.React(feature, [this] { FitImageToSensor(); });

    // The exposure time is in microseconds, and a frame can't follow faster than one exposure: a
    // wanted rate of 50 with 40000 µs gives 25. Without a wanted rate the cap is 1000, even if the
    // exposure would allow more.
    registers.Compute("AcquisitionResultingFrameRate", [&registers] {
        const double wanted = registers.Integer("AcquisitionFrameRateEnable") ? registers.Float("AcquisitionFrameRate") : 1000.;
        return std::min(wanted, 1e6 / registers.Float("ExposureTime"));
    });
    registers.Compute("AcquisitionTransferFrameRate",
                      [&registers] { return registers.Float("DeviceLinkSpeed") / registers.Float("PayloadSize"); });
    registers.Compute("DeviceLinkCurrentThroughput",
                      [&registers] { return registers.Float("AcquisitionResultingFrameRate") * registers.Float("PayloadSize"); });
    for (const char* feature :
         {"AcquisitionFrameRate", "AcquisitionFrameRateEnable", "ExposureTime", "TriggerMode", "SimulatorUnpaced"})
        registers.React(feature, [this] { ChangePace(); });

    // The largest payload among the streams, not their sum; 0 without streams.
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

void Camera::ConnectPixelFormatFacts()
{
    Registers& registers = m_remote.registers;
    // Multiplying before dividing keeps the half bytes of packed formats: 1000 pixels of 12 bits
    // make 1500 bytes, while 12 / 8 first would make 1000.
    registers.Compute("LinePitch", [this] { return int64_t(CurrentImage().width) * CurrentImage().format->BitsPerPixel() / 8; });
    registers.Compute("PixelSize", [this, &registers] {
        return EntryValue(registers, "PixelSize", "Bpp" + std::to_string(CurrentImage().format->BitsPerPixel()));
    });
    // Looks at the format before compression, since a compressed one doesn't tell the range of the
    // pixels. Without a known layout both ends are 0.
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
void Camera::ConnectStatus()
{
    // The order must match the entry values of "AcquisitionStatusSelector", because the switch
    // compares these names with the register's integer.
    enum State { AcquisitionTriggerWait, AcquisitionActive, AcquisitionTransfer, FrameTriggerWait, FrameActive, ExposureActive };
    m_remote.registers.Compute("AcquisitionStatus", [this] {
        switch (m_remote.registers.Integer("AcquisitionStatusSelector")) {
        case AcquisitionTriggerWait:
            return int64_t{m_clock.AwaitsRelease()};
        case AcquisitionActive:
        case AcquisitionTransfer:
            return int64_t{m_clock.IsActive()};
        case FrameTriggerWait:
            return int64_t{m_clock.AwaitsTrigger()};
        // FrameActive and ExposureActive share this answer: a frame is active just while it is
        // exposed.
        default:
            return int64_t{m_clock.IsExposing(Clock::now())};
        }
    });
}

// Shrinks the image to the current maxima and never enlarges it. The size goes first, as the
// offset gets only the room that the new size leaves, which then can't be negative. When
// "WidthMax" falls to 968, a width of 800 at offset 400 keeps its width and moves to 168; a width
// of 1200 becomes 968 at offset 0.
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

void Camera::ConnectCommands()
{
    Registers& registers = m_remote.registers;
    registers.React("AcquisitionStart", [this] { StartSending(); });
    // The event goes out before Stop, since afterwards the clock no longer counts as running. An
    // acquisition that has already ended gets no second event here.
    const auto abort = [this] {
        if (m_clock.IsRunning())
            Notify("AcquisitionEnd", m_clock.LastFrame());
        m_clock.Stop();
    };
    registers.React("AcquisitionAbort", abort);
    // A frame under exposure may still finish: the clock then ends by itself after it, and abort
    // isn't called. Otherwise the acquisition ends at once.
    registers.React("AcquisitionStop", [this, abort] {
        if (!m_clock.EndWithExposure(Clock::now()))
            abort();
    });
    registers.React("TriggerSoftware", [this, &registers] {
        Trigger(Clock::now(), "Software", EntryName(registers, "TriggerSelector")); // the others don't hear it
    });
    registers.React("TestEventGenerate", [this] { SendEvent("Test", {}); });
    registers.React("TriggerEventTest", [this] { SendEvent("Test", {}); });
    registers.React("UserSetSave",
                    [this, &registers] { m_userSets[std::string(EntryName(registers, "UserSetSelector"))] = registers.Save(); });
    registers.React("UserSetLoad", [this, &registers] { LoadUserSet(EntryName(registers, "UserSetSelector")); });
    registers.React("FactoryReset", [this] {
        // The saved sets go first, so that one saved under "Default" isn't there any more when
        // that name is loaded.
        m_userSets.clear();
        LoadUserSet("Default");
    });
    // Looks at onRestart only when the command comes, so it can be set or replaced after
    // connecting.
    const auto restart = [this] {
        if (onRestart)
            onRestart();
    };
    registers.React("DeviceReset", restart);
    m_device.registers.React("DeviceReset", restart);
}

void Camera::ConnectTime()
{
    Registers& registers = m_remote.registers;
    for (const char* uptime : {"DeviceUptime", "LinkUptime"}) {
        registers.Compute(uptime, [this] {
            return int64_t{std::chrono::duration_cast<std::chrono::seconds>(Clock::now() - m_switchedOn).count()};
        });
    }
    registers.Compute("Timestamp", [this] { return int64_t(Nanoseconds(Clock::now())); });
    registers.Compute("TimestampLatchValue", [this] { return int64_t(m_latched); });
    // Resetting the timestamp moves m_started but leaves the latched value alone until the next
    // latch.
    registers.React("TimestampLatch", [this] { m_latched = Nanoseconds(Clock::now()); });
    registers.React("TimestampReset", [this] { m_started = Clock::now(); });
}

void Camera::ConnectDeviceModule()
{
    Registers& registers = m_device.registers;
    registers.Compute("DeviceAccessStatus", [this] { return accessStatus; });
    Registers& remote = m_remote.registers;
    // Each module passes its user ID on to the other. This needs Set not to run handlers itself,
    // or the two would keep calling each other. `registers` and `remote` are references, so the
    // handlers refer to the members behind them and not to locals of this method.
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
        // The device module holds copies of these remote features, which can fall behind until a
        // resync. Copying once here makes both sides start out equal, so the remote values must be
        // in place before this method runs.
        const auto mirror = [this, &registers] {
            for (const char* feature : mirroredFeatures)
                registers.Set(feature, m_remote.registers.Integer(feature));
        };
        registers.React("ResyncWithRemoteDevice", mirror);
        mirror();
    }
}

} // namespace Simulator
