#pragma once

#include <tests/support/Simulation.h>

#include <filesystem>
#include <memory>
#include <vector>

/// Sets the mono camera to frames of this size, sent as fast as they are fetched. `control` is the producer's SimControl.
inline void SendFullSpeed(int32_t (*control)(const char*), int width, int height)
{
    control("reset");
    const std::string settings[] = {"Width " + std::to_string(width), "Height " + std::to_string(height), "SimulatorUnpaced 1"};
    for (const std::string& setting : settings) {
        if (control(("set SimGEV/Cam0/remote " + setting).c_str()) != 0)
            throw std::runtime_error("refused: " + setting);
    }
}

/// Grabs from the simulated mono camera through the C interface alone, which is the least that any client can do: whatever
/// another client needs more is its own cost. The loop has a copy of the producer to itself and can take turns with the library
/// in one run.
class BareLoop
{
public:
    BareLoop(int width, int height, size_t buffers = 10, bool sendsChunks = false)
        : m_memory(buffers)
        , m_library(LoadCopy())
    {
        SendFullSpeed(m_library->control, width, height);
        if (sendsChunks)
            Require(m_library->control("set SimGEV/Cam0/remote ChunkModeActive 1"));
        Require(m_library->GCInitLib());
        Require(m_library->TLOpen(&m_system));
        IF_HANDLE interface_ = nullptr;
        DEV_HANDLE device = nullptr;
        Require(m_library->TLOpenInterface(m_system, "SimGEV", &interface_));
        Require(m_library->IFOpenDevice(interface_, "SimGEV/Cam0", DEVICE_ACCESS_CONTROL, &device));
        Require(m_library->DevOpenDataStream(device, "Stream0", &m_stream));
        Require(m_library->GCRegisterEvent(m_stream, EVENT_NEW_BUFFER, &m_newBuffer));
        size_t payloadSize = 0, size = sizeof payloadSize;
        INFO_DATATYPE type = INFO_DATATYPE_UNKNOWN;
        Require(m_library->DSGetInfo(m_stream, STREAM_INFO_PAYLOAD_SIZE, &type, &payloadSize, &size));
        for (const uint8_t*& memory : m_memory) {
            BUFFER_HANDLE buffer = nullptr;
            Require(m_library->DSAllocAndAnnounceBuffer(m_stream, payloadSize, &memory, &buffer));
            size = sizeof memory;
            Require(m_library->DSGetBufferInfo(m_stream, buffer, BUFFER_INFO_BASE, &type, &memory, &size));
            Require(m_library->DSQueueBuffer(m_stream, buffer));
        }
        Require(m_library->DSStartAcquisition(m_stream, ACQ_START_FLAGS_DEFAULT, GENTL_INFINITE));
        Require(m_library->control("set SimGEV/Cam0/remote AcquisitionStart 1"));
    }
    ~BareLoop() { m_library->GCCloseLib(); }
    BareLoop(const BareLoop&) = delete;
    BareLoop& operator=(const BareLoop&) = delete;

    /// Waits for the next frame, lets `use` have its bytes and gives the buffer back.
    template <class Use>
    void Grab(Use&& use)
    {
        EVENT_NEW_BUFFER_DATA frame{};
        size_t size = sizeof frame;
        constexpr uint64_t timeoutMs = 5000;
        Require(m_library->EventGetData(m_newBuffer, &frame, &size, timeoutMs));
        use(*static_cast<const uint8_t**>(frame.pUserPointer));
        Require(m_library->DSQueueBuffer(m_stream, frame.BufferHandle));
    }

private:
    static std::unique_ptr<Simulation> LoadCopy()
    {
        char folder[] = "/tmp/bareloop.XXXXXX";
        if (!mkdtemp(folder))
            throw std::runtime_error("no temporary folder");
        const std::string copy = folder + std::string("/copy.cti");
        std::filesystem::copy_file(SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti", copy);
        auto library = std::make_unique<Simulation>(copy);
        std::filesystem::remove_all(folder);
        return library;
    }

    static void Require(GC_ERROR code)
    {
        if (code != GC_ERR_SUCCESS)
            throw std::runtime_error("code " + std::to_string(code));
    }

    /// Where each buffer starts. The producer allocates them, as it does for other clients: the speed of a copy depends on where
    /// its ends lie.
    std::vector<const uint8_t*> m_memory;
    std::unique_ptr<Simulation> m_library;
    TL_HANDLE m_system = nullptr;
    DS_HANDLE m_stream = nullptr;
    EVENT_HANDLE m_newBuffer = nullptr;
};
