// Features of one node map are used inside the lock of another.
#include <tests/support/CameraTest.h>

#include <mutex>
#include <thread>

namespace {

/// Runs a call once inside the lock of a feature's node map, as a client's callback does.
class InsideLock
{
public:
    InsideLock(GenApi::INode* feature, std::function<void()> call)
        : m_call(std::move(call))
        , m_handle(GenApi::Register(feature, *this, &InsideLock::Run, GenApi::PostInsideLock))
    {
        feature->InvalidateNode();
    }
    ~InsideLock() { GenApi::Deregister(m_handle); }

private:
    void Run(GenApi::INode*) { std::call_once(m_once, m_call); }

    const std::function<void()> m_call;
    std::once_flag m_once;
    const int64_t m_handle;
};

struct FeatureLocks : CameraTest
{
    FeatureLocks() { InitWithTrigger(); }
};

} // namespace

/// Another thread changes the camera meanwhile, which reads and writes features of the other node maps.
TEST_F(FeatureLocks, CallbacksOfOtherNodeMapsMayUseTheCamera)
{
    const InterfacePtr interface_ = system->GetInterfaces().GetByInterfaceID("SimGEV");
    const std::pair<GenApi::INodeMap*, const char*> features[] = {
        {&camera->GetTLStreamNodeMap(), "StreamBufferCountMax"},
        {&interface_->GetTLNodeMap(), "HostAdapterVendor"},
        {&camera->GetTLDeviceNodeMap(), "DeviceMulticastMonitorMode"},
    };
    const std::function<void()> changes[] = {
        [&] { camera->Width->SetValue(camera->Width->GetValue() == 64 ? 128 : 64); },
        [&] { camera->BeginAcquisition(); },
    };
    for (const auto& [nodeMap, feature] : features)
        for (const auto& change : changes) {
            std::thread other;
            const InsideLock callback(nodeMap->GetNode(feature), [&] {
                other = std::thread([&] { EXPECT_EQ(GetFailure(change), ""); });
                std::this_thread::sleep_for(std::chrono::milliseconds(100)); // the other comes to wait for this lock
                EXPECT_GE(camera->Width->GetValue(), 64);
                EXPECT_EQ(camera->GetActiveNumDataStreams(), 1u);
                GetFailure([&] { camera->GetGuiXml(); });
                GetFailure([&] { camera->GetNextImage(0); });
            });
            other.join();
            if (camera->IsStreaming())
                camera->EndAcquisition();
        }
}
