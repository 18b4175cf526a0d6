/*
 * Follows feature nodes that a client keeps while their camera is closed, opened again and finally
 * destroyed with its system. DeInit only makes them unavailable; the end of the system unbinds
 * them for good.
 */
#include <tests/support/SystemTest.h>

using namespace Vexmora;
using namespace Vexmora::GenApi;

namespace {

class HeldNodes : public SystemTest
{};

} // namespace

TEST_F(HeldNodes, AreUnboundOnceTheirCameraAndTheSystemHaveGone)
{
    CameraPtr camera = GetCamera("SimGEV/Cam0");
    camera->Init();
    // The same feature is held in three ways: looked up by name, taken from the camera's member,
    // and referenced by a node of the client's own.
    const CIntegerPtr found = camera->GetNodeMap().GetNode("Width");
    const CIntegerPtr member = camera->Width;
    IntegerNode own;
    own.SetReference(camera->GetNodeMap().GetNode("Width"));
    const CStringPtr ofTheDevice = camera->GetTLDeviceNodeMap().GetNode("DeviceID");

    camera->DeInit();
    EXPECT_EQ(found->GetAccessMode(), NA);
    camera->Init();
    // The pointer from before DeInit works again without a new lookup.
    EXPECT_EQ(found->GetValue(), 640);
    EXPECT_EQ(member->GetValue(), 640);

    camera->DeInit();
    camera = nullptr;
    system->ReleaseInstance();
    system = System::GetInstance();
    // A new system exists by now, but the old nodes must not attach themselves to it.
    for (IInteger* width : std::initializer_list<IInteger*>{found, member, &own}) {
        EXPECT_EQ(width->GetAccessMode(), NI);
        EXPECT_EQ(GetFailure([&] { width->SetValue(320); }), "-1006 Invalid handle of type IntegerNode.");
    }
    EXPECT_EQ(GetFailure([&] { ofTheDevice->GetValue(); }), "-1006 Invalid handle of type String.");
}
