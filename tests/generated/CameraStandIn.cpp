/*
 * Implements the general half of a camera, CameraBase, on top of a given node map and a callable.
 * The CameraStandIn constructor puts both into m_impl, from where Init and GetNodeMap take them.
 * The operations from DeInit to ForceIP throw std::logic_error, so a test that strays into them
 * fails visibly.
 */
#include <tests/generated/CameraStandIn.h>

#include <stdexcept>

namespace Vexmora {

// The node map is only borrowed and has to outlive the camera. The class stands outside the
// unnamed namespace because m_impl points to this very type.
class CameraBaseImpl
{
public:
    GenApi::INodeMap& nodeMap;
    std::function<void()> init;
};

namespace {

// Being noreturn, it lets the functions below do without a return statement, even those that would
// have to return a reference or an object.
[[noreturn]] void NotThere() { throw std::logic_error("The stand-in has no such operation"); }

} // namespace

// clang-format off
CameraBase::CameraBase() = default;
CameraBase::~CameraBase() = default;
// Calls the callable on each Init, and what it throws reaches the caller. An empty std::function
// would throw std::bad_function_call, hence the default that does nothing.
void CameraBase::Init() { m_impl->init(); }
GenApi::INodeMap& CameraBase::GetNodeMap() const { return m_impl->nodeMap; }

void CameraBase::DeInit() { NotThere(); }
bool CameraBase::IsInitialized() { NotThere(); }
bool CameraBase::IsValid() { NotThere(); }
GenApi::INodeMap& CameraBase::GetTLDeviceNodeMap() const { NotThere(); }
GenApi::INodeMap& CameraBase::GetTLStreamNodeMap(uint64_t) const { NotThere(); }
ProducerPtr CameraBase::GetProducer() const { NotThere(); }
GenApi::_EAccessMode CameraBase::GetAccessMode() const { NotThere(); }
void CameraBase::ReadPort(uint64_t, void*, uint64_t) { NotThere(); }
void CameraBase::WritePort(uint64_t, const void*, uint64_t) { NotThere(); }
void CameraBase::BeginAcquisition() { NotThere(); }
void CameraBase::EndAcquisition() { NotThere(); }
BufferOwnership CameraBase::GetBufferOwnership() const { NotThere(); }
void CameraBase::SetBufferOwnership(BufferOwnership) { NotThere(); }
uint64_t CameraBase::GetUserBufferCount() const { NotThere(); }
uint64_t CameraBase::GetUserBufferSize() const { NotThere(); }
uint64_t CameraBase::GetUserBufferTotalSize() const { NotThere(); }
void CameraBase::SetUserBuffers(void** const, uint64_t, uint64_t) { NotThere(); }
void CameraBase::SetUserBuffers(void* const, uint64_t) { NotThere(); }
ImagePtr CameraBase::GetNextImage(uint64_t, uint64_t) { NotThere(); }
ImageList CameraBase::GetNextImageSync(uint64_t) { NotThere(); }
gcstring CameraBase::GetDeviceID() { NotThere(); }
gcstring CameraBase::GetUniqueID() { NotThere(); }
bool CameraBase::IsStreaming() const { NotThere(); }
gcstring CameraBase::GetGuiXml() const { NotThere(); }
void CameraBase::RegisterEventHandler(ImageEventHandler&, uint64_t) { NotThere(); }
void CameraBase::RegisterEventHandler(DeviceEventHandler&, const gcstring&) { NotThere(); }
void CameraBase::RegisterEventHandler(EventHandler&) { NotThere(); }
void CameraBase::UnregisterEventHandler(EventHandler&) { NotThere(); }
void CameraBase::UnregisterAllLoggingEventHandlers() { NotThere(); }
unsigned int CameraBase::GetNumImagesInUse() { NotThere(); }
unsigned int CameraBase::GetActiveNumDataStreams() { NotThere(); }
unsigned int CameraBase::GetNumDataStreams() { NotThere(); }
unsigned int CameraBase::DiscoverMaxPacketSize() { NotThere(); }
void CameraBase::ForceIP() { NotThere(); }
// clang-format on

} // namespace Vexmora

CameraStandIn::CameraStandIn(Vexmora::GenApi::INodeMap& nodeMap, std::function<void()> init)
{
    // The base's default constructor leaves m_impl without these parts, so it is filled here,
    // before anyone can call Init. The struct is built with braces because its reference member
    // needs a value from the start.
    m_impl = std::make_shared<Vexmora::CameraBaseImpl>(Vexmora::CameraBaseImpl{nodeMap, std::move(init)});
}
