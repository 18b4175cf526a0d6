// One verdict for each part on a belt. A picture belongs to the part that passed when it was taken, so the verdicts stay right
// when pictures are lost or late, and a part without a picture is rejected. Each camera has a station and a thread.
//
//   InspectParts [seconds, 0 for years] [serial number ...]

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <iostream>
#include <iterator>
#include <list>
#include <mutex>
#include <string>
#include <thread>
#include <unistd.h>
#include <vector>

using namespace Vexmora;
using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock; // nobody sets this one

constexpr auto exposureTime = 5ms;
constexpr auto patience = 1s;     // a part whose picture hasn't come by then is rejected
constexpr auto messageTime = 0ms; // so long after the trigger the program may hear of the part: a PLC or a fieldbus takes time
constexpr auto tolerance = 10ms;  // between the clocks; parts are further apart than an exposure and twice this

std::atomic<bool> isEnding{false}; // no more parts come
std::atomic<bool> hasEnded{false}; // all have their verdicts

class Station
{
public:
    explicit Station(const std::string& serial)
        : m_serial(serial)
    {
        m_statistics.EnableGreyOnly();
    }

    /// A part has triggered the camera: now, or earlier when the program hears of it late. To be called within messageTime, from
    /// any thread.
    void Expect(int part, Clock::time_point passed = Clock::now())
    {
        const std::lock_guard<std::mutex> lock(m_mutex);
        m_parts.push_back({part, passed});
    }

    /// Whether parts wait for their pictures. Rejects those that have waited for too long, so call it often.
    bool IsExpecting()
    {
        const std::lock_guard<std::mutex> lock(m_mutex);
        while (!m_parts.empty() && m_parts.front().passed + patience < Clock::now()) {
            Judge(m_parts.front().number, "rejected, there is no picture");
            m_parts.pop_front();
        }
        return !m_parts.empty();
    }

    /// Finds the camera and grabs from it, again and again until the program ends.
    void Run(const SystemPtr& system)
    {
        while (!hasEnded) {
            try {
                if (const CameraPtr camera = system->GetCameras().GetBySerial(m_serial); camera.IsValid())
                    Grab(camera);
                else
                    std::cerr << "Waiting for camera " << m_serial << '\n';
            } catch (const Exception& e) {
                std::cerr << "Waiting for camera " << m_serial << ": " << e.what() << '\n';
            }
            std::this_thread::sleep_for(500ms);
        }
    }

private:
    struct Part
    {
        int number;
        Clock::time_point passed;
    };

    /// Throws when the camera has to be started anew.
    void Grab(const CameraPtr& camera)
    {
        if (camera->IsStreaming())
            camera->EndAcquisition();
        camera->DeInit();
        InitWithDefaults(camera);
        camera->ExposureTime->SetValue(std::chrono::duration<double, std::micro>(exposureTime).count());
        camera->TriggerSelector->SetValue(TriggerSelector_FrameStart);
        camera->TriggerSource->SetValue(TriggerSource_Software); // in a machine TriggerSource_Line0
        camera->TriggerMode->SetValue(TriggerMode_On);
        camera->streamView.StreamBufferCountManual->SetValue(50); // so many pictures can wait for the program
        CompareClocks(*camera.get());
        camera->BeginAcquisition();

        while (!hasEnded) {
            try {
                if (m_compared + 1s < Clock::now())
                    CompareClocks(*camera.get()); // a camera that was lost refuses this
                Inspect(camera->GetNextImage(100));
            } catch (const Exception& e) { // a time-out: no part came, or the network has lost an answer
                if (e != VEXMORA_ERR_TIMEOUT || m_compared + 5s < Clock::now())
                    throw;
            }
        }
        camera->EndAcquisition();
        camera->DeInit();
    }

    void CompareClocks(Camera& camera)
    {
        const Clock::time_point before = Clock::now();
        camera.TimestampLatch->Execute();
        m_compared = Clock::now();
        if (m_compared - before < tolerance)
            m_cameraStart = before - std::chrono::nanoseconds(camera.TimestampLatchValue->GetValue());
        else // the old comparison is the better one
            std::cerr << m_serial << ": the camera answers too slowly to compare the clocks\n";
    }

    void Inspect(const ImagePtr& image)
    {
        const Clock::time_point taken = m_cameraStart + std::chrono::nanoseconds(image->GetTimeStamp());
        // Somebody may have set the camera's clock, to years ahead: the next comparison will tell.
        std::this_thread::sleep_until(std::min(taken, Clock::now()) + messageTime + tolerance);
        const int part = TakePart(taken);
        if (part == 0)
            std::cerr << m_serial << ": a picture belongs to no part, or could be of two\n";
        else
            Judge(part, IsGood(image) ? "good" : "rejected");
    }

    /// The part that passed when the picture was taken. 0 when there is none, or when it could be one of two. Some cameras tell
    /// when the exposure began, others when it ended.
    int TakePart(Clock::time_point taken)
    {
        const auto fits = [&](const Part& part) {
            return part.passed - tolerance < taken && taken < part.passed + exposureTime + tolerance;
        };
        const std::lock_guard<std::mutex> lock(m_mutex);
        const auto part = std::find_if(m_parts.begin(), m_parts.end(), fits);
        if (part == m_parts.end() || std::find_if(std::next(part), m_parts.end(), fits) != m_parts.end())
            return 0;
        const int number = part->number;
        m_parts.erase(part);
        return number;
    }

    /// Looks at the brightness.
    bool IsGood(const ImagePtr& image)
    {
        try {
            ImageProcessor().Convert(image, PixelFormat_Mono8)->CalculateStatistics(m_statistics);
            float mean = 0;
            m_statistics.GetMean(STATISTICS_CHANNEL_GREY, &mean);
            return !image->IsIncomplete() && mean > 20 && mean < 230;
        } catch (const Exception& e) { // the part gets its verdict all the same
            std::cerr << m_serial << ": " << e.what() << '\n';
            return false;
        }
    }

    void Judge(int part, const char* verdict)
    {
        std::cout << m_serial + ": part " + std::to_string(part) + " is " + verdict + "\n" << std::flush;
    }

    const std::string m_serial;
    Clock::time_point m_cameraStart; // when the camera's clock stood at 0
    Clock::time_point m_compared;
    ImageStatistics m_statistics; // clearing a new one for each picture would cost more than the picture
    std::mutex m_mutex;           // guards the parts
    std::list<Part> m_parts;
};

/// Stands in for the machine, where a sensor triggers the camera by a line.
void Trigger(const SystemPtr& system, const std::string& serial)
{
    try {
        const CameraPtr camera = system->GetCameras(false, false).GetBySerial(serial);
        if (camera.IsValid() && camera->IsStreaming())
            camera->TriggerSoftware->Execute();
    } catch (const Exception&) { // it was just unplugged: the part gets no picture
    }
}

int main(int count, char** arguments)
{
    for (int signal : {SIGTERM, SIGINT, SIGALRM, SIGPIPE})
        std::signal(signal, [](int) { isEnding = true; });
    alarm(count > 1 ? unsigned(std::atoi(arguments[1])) : 1);
    std::vector<std::string> serials(arguments + std::min(count, 2), arguments + count);
    if (serials.empty())
        serials = {"23010001", "23010002"}; // the simulated cameras
    try {
        SystemPtr system = System::GetInstance();
        std::list<Station> stations(serials.begin(), serials.end());
        std::vector<std::thread> threads;
        for (Station& station : stations)
            threads.emplace_back([&] { station.Run(system); });

        for (int part = 1; !isEnding; ++part) {
            auto serial = serials.begin();
            for (Station& station : stations) {
                station.Expect(part);
                Trigger(system, *serial++);
                station.IsExpecting();
            }
            std::this_thread::sleep_for(100ms);
        }
        for (Station& station : stations)
            while (station.IsExpecting()) // the last pictures are on their way
                std::this_thread::sleep_for(10ms);
        hasEnded = true;
        for (std::thread& thread : threads)
            thread.join();
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}
