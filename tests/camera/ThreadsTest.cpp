/*
 * Lets three threads make random calls on one shared camera while the main thread unplugs it and
 * plugs it in again. Each client has its own handlers and held image, and failures are swallowed,
 * because any call may come at a bad moment. Once the clients have ended, a normal acquisition
 * must succeed, with one stream and with two.
 */
#include <tests/support/CameraTest.h>

#include <cstdlib>
#include <random>

namespace {

// Copying reads the pixels, so an image whose memory had gone would be noticed in the handler.
struct Copier : ImageEventHandler
{
    void OnImageEvent(ImagePtr image) override { Image::Create(image); }
};

} // namespace

/// Clients who don't know of each other call whatever comes to their minds, while the cable is pulled again and again. Calls may
/// be refused; none hangs or touches what has gone, and the camera works afterwards. ROUNDS=1000 makes it a long run.
TEST_F(CameraTest, SurvivesClientsWhoCallAnythingAtAnyTime)
{
    // A text that isn't a number counts as 0 rounds.
    const char* const wanted = std::getenv("ROUNDS");
    const int rounds = wanted ? std::atoi(wanted) : 4;
    const auto client = [&](const std::stop_token& stopping, unsigned seed) {
        Copier images;
        ImageLists lists;
        ImagePtr held;
        // One is picked at random, so a call that is listed twice comes twice as often: 2 times in
        // 17.
        const std::function<void()> calls[] = {
            [&] { camera->Init(); },
            [&] { camera->BeginAcquisition(); },
            [&] { camera->BeginAcquisition(); },
            [&] { camera->EndAcquisition(); },
            [&] { camera->DeInit(); },
            [&] { held = camera->GetNextImage(2); },
            [&] { camera->GetNextImageSync(2); },
            [&] { Image::Create(held); },
            [&] { camera->GetNumImagesInUse(); },
            [&] { camera->TriggerSoftware->Execute(); },
            [&] { camera->TriggerSoftware->Execute(); },
            [&] { camera->streamView.StreamLostFrameCount->GetValue(); },
            [&] { camera->RegisterEventHandler(images, 0); },
            [&] { camera->UnregisterEventHandler(images); },
            [&] { camera->UnregisterEventHandler(images); },
            [&] { camera->UnregisterEventHandler(lists); },
            [&] { camera->UnregisterEventHandler(lists); },
        };
        // A fixed seed repeats a client's choices, though not how the threads interleave.
        for (std::minstd_rand random(seed); !stopping.stop_requested(); std::this_thread::yield()) {
            GetFailure(calls[random() % std::size(calls)]);
            // About once in 64 rounds. The handler is registered just after an attempt to
            // unregister it was refused.
            if (random() % 64 == 0 && !GetFailure([&] { camera->UnregisterEventHandler(lists); }).empty())
                GetFailure([&] { camera->RegisterEventHandler(lists); });
        }
        // Both handlers live on this thread's stack and must be unregistered before it returns.
        GetFailure([&] { camera->UnregisterEventHandler(images); });
        GetFailure([&] { camera->UnregisterEventHandler(lists); });
    };

    for (const int streams : {1, 2}) {
        const std::string id = "SimGEV/Shaken" + std::to_string(streams);
        Plug(id, "streams=" + std::to_string(streams));
        InitWithTrigger();
        camera->ChunkModeActive->SetValue(true);
        {
            // At the end of the block each jthread asks its client to stop and joins it, so the
            // calls below have the camera to themselves.
            std::vector<std::jthread> clients;
            for (unsigned seed = 1; seed <= 3; ++seed)
                clients.emplace_back(client, seed);
            for (int round = 0; round < rounds; ++round) {
                std::this_thread::sleep_for(std::chrono::milliseconds(100));
                Unplug();
                simulate("plug " + id);
                EXPECT_TRUE(Eventually([&] { return camera->IsValid(); }));
            }
        }
        // The clients may have left the camera in any state, so this may fail.
        GetFailure([&] { camera->EndAcquisition(); });
        camera->Init();
        camera->BeginAcquisition();
        Trigger();
        EXPECT_EQ(camera->GetNextImageSync(30000).GetSize(), unsigned(streams));
        camera->EndAcquisition();
        camera->DeInit();
    }
}
