/*
 * Provides the common ground for tests on GenTL modules. LogLines collects the library's messages,
 * and ModulesTest starts the simulated producer, opens its system and hands out handles step by
 * step: OpenDevice opens the interface that its id begins with, and OpenCamera asks a device for
 * its remote port. The collected lines and the cache's environment variable belong to the whole
 * process, so tests in one process can't use them side by side.
 */
#pragma once

#include <core/CPPLogger.h>
#include <gentl/GenTLProducer.h>
#include <gentl/ModuleHandle.h>
#include <tests/support/Failures.h>
#include <tests/support/Folder.h>
#include <tests/support/Simulation.h>

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <mutex>
#include <string>
#include <vector>

namespace Vexmora {

/// What the library logs while this object lives.
class LogLines
{
public:
    // The lines are static because the callback is a static function that gets nothing but the
    // event. They outlive the object, so they are cleared here; a second LogLines would empty
    // those of the first.
    LogLines()
    {
        s_lines.clear();
        CPPLogger::GetLoggerInstance(LOGGER_LIBRARY).RegisterLoggingCallback(Take);
    }
    ~LogLines() { CPPLogger::GetLoggerInstance(LOGGER_LIBRARY).ClearLoggingCallbacks(); }

    // Counts lines and not occurrences: a line that has the text twice counts once.
    int Count(const std::string& text) const
    {
        std::lock_guard lock(s_mutex);
        return int(
            std::count_if(s_lines.begin(), s_lines.end(), [&](const std::string& line) { return line.find(text) != line.npos; }));
    }

private:
    static void Take(const LoggingEventRecord& event)
    {
        std::lock_guard lock(s_mutex);
        s_lines.push_back(event.message);
    }

    inline static std::mutex s_mutex; // guards the lines
    inline static std::vector<std::string> s_lines;
};

/// The simulated producer with its two cameras as after switching on, and an empty folder for the cache.
class ModulesTest : public testing::Test
{
protected:
    // The order matters: the cache folder and the reset come before the producer is initialized,
    // so neither an old cache nor settings of an earlier test reach it. Module needs the producer,
    // so system can be filled only after that.
    ModulesTest()
    {
        ::setenv("XDG_CACHE_HOME", folder.Path("cache").c_str(), 1);
        simulate("reset");
        producer = std::make_shared<GenTLProducer>(simulatorFile);
        EXPECT_EQ(producer->GCInitLib(), GC_ERR_SUCCESS);
        system = Module();
        EXPECT_EQ(producer->TLOpen(&system.handle), GC_ERR_SUCCESS);
    }
    // The reset comes first, so that a fault which a test has left behind can't make the closing
    // fail.
    ~ModulesTest() override
    {
        simulate("reset");
        EXPECT_EQ(producer->GCCloseLib(), GC_ERR_SUCCESS);
    }

    ModuleHandle Module(void* handle = nullptr) const { return {producer, producerId, handle}; }

    /// Interfaces are opened once.
    ModuleHandle OpenInterface(const std::string& id)
    {
        // The reference points into the map, where a new id starts out as null. TLOpenInterface
        // writes the handle straight to its place there, and the next call with this id finds it.
        void*& handle = m_interfaces[id];
        if (!handle) {
            EXPECT_EQ(producer->TLOpenInterface(system.handle, id.c_str(), &handle), GC_ERR_SUCCESS);
        }
        return Module(handle);
    }
    ModuleHandle OpenDevice(const std::string& id)
    {
        ModuleHandle opened = Module();
        // "SimGEV/Cam0" gives the interface "SimGEV"; an id without a slash is taken as a whole.
        const ModuleHandle parent = OpenInterface(id.substr(0, id.find('/')));
        EXPECT_EQ(producer->IFOpenDevice(parent.handle, id.c_str(), DEVICE_ACCESS_CONTROL, &opened.handle), GC_ERR_SUCCESS);
        return opened;
    }
    ModuleHandle OpenCamera(const ModuleHandle& device) const
    {
        ModuleHandle opened = Module();
        EXPECT_EQ(producer->DevGetPort(device.handle, &opened.handle), GC_ERR_SUCCESS);
        return opened;
    }

    const Folder folder;
    const Simulation simulate;
    std::shared_ptr<GenTLProducer> producer;
    std::string producerId = "Vexmora GenTL Producer";
    ModuleHandle system;

private:
    std::map<std::string, void*> m_interfaces;
};

} // namespace Vexmora
