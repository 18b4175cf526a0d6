#pragma once

#include <tests/support/Failures.h>
#include <tests/support/Folder.h>
#include <tests/support/Simulation.h>
#include <tests/support/Waiting.h>
#include <vexmora/Vexmora.h>

#include <gtest/gtest.h>

#include <string>

/// The library finds the simulated producer and no other, and keeps descriptions in a folder that goes with the process.
inline void SetUpEnvironment()
{
    static const Folder cache;
    setenv("XDG_CACHE_HOME", cache.Path().c_str(), 1);
    setenv("VEXMORA_GENTL64_CTI_VS140", simulatorFile, 1);
    unsetenv("GENICAM_GENTL64_PATH");
}

/// The system over the simulated cameras, which are as after switching on. Each test has to let go of all that it takes from it.
class SystemTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { SetUpEnvironment(); }

    SystemTest()
    {
        simulate("reset");
        system = Vexmora::System::GetInstance();
    }
    ~SystemTest() override
    {
        EXPECT_EQ(GetFailure([&] { system->ReleaseInstance(); }), "");
    }

    Vexmora::CameraPtr GetCamera(const std::string& id) { return system->GetCameras().GetByDeviceID(id); }

    const Simulation simulate;
    Vexmora::SystemPtr system;
};
