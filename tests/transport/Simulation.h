#pragma once

#include "core/Folder.h"

#include <vexmora/Vexmora.h>

#include <dlfcn.h>
#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <string>
#include <thread>

/// The file of the simulated producer, with its cameras as after switching on. The library loads the same one.
class Simulation
{
public:
    explicit Simulation(const std::string& file = SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti")
        : m_library(dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL))
        , m_control(reinterpret_cast<int32_t (*)(const char*)>(m_library ? dlsym(m_library, "SimControl") : nullptr))
    {
        EXPECT_NE(m_control, nullptr) << dlerror();
        (*this)("reset");
    }
    ~Simulation() { dlclose(m_library); }
    Simulation(const Simulation&) = delete;
    Simulation& operator=(const Simulation&) = delete;

    int32_t operator()(const std::string& command) const
    {
        const int32_t answer = m_control(command.c_str());
        EXPECT_GE(answer, 0) << command;
        return answer;
    }

private:
    void* m_library;
    int32_t (*m_control)(const char*);
};

/// What a call fails with: code and message, "" when it doesn't.
inline std::string GetFailure(const std::function<void()>& call)
{
    try {
        call();
    } catch (const Vexmora::Exception& failure) {
        return std::to_string(failure.GetError()) + " " + failure.GetErrorMessage();
    }
    return "";
}

/// Gives whether it came true in time. While devices come and go, asking may fail: that counts as "not yet".
inline bool Eventually(const std::function<bool()>& condition, std::chrono::seconds limit = std::chrono::seconds(60))
{
    const auto end = std::chrono::steady_clock::now() + limit;
    for (;;) {
        bool isTrue = false;
        GetFailure([&] { isTrue = condition(); });
        if (isTrue || std::chrono::steady_clock::now() > end)
            return isTrue;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

/// The library finds the simulated producer and no other, and keeps descriptions in a folder that goes with the process.
inline void SetUpEnvironment()
{
    static const Folder cache;
    setenv("XDG_CACHE_HOME", cache.Path().c_str(), 1);
    setenv("VEXMORA_GENTL64_CTI_VS140", SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti", 1);
    unsetenv("GENICAM_GENTL64_PATH");
}

/// The system over the simulated cameras. Each test has to let go of all that it takes from it.
class SystemTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { SetUpEnvironment(); }

    ~SystemTest() override
    {
        EXPECT_EQ(GetFailure([&] { system->ReleaseInstance(); }), "");
    }

    Vexmora::CameraPtr GetCamera(const std::string& id) { return system->GetCameras().GetByDeviceID(id); }

    Simulation simulate;
    Vexmora::SystemPtr system = Vexmora::System::GetInstance();
};
