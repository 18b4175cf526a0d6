/*
 * Keeps a list of cameras in a CameraListImpl that each CameraList owns alone. Lookups and
 * removals run through Forward under their own names, while size, clearing and adding go straight
 * to the implementation. PtrInternal converts between the public CameraPtr and the shared pointer
 * that the implementation works with.
 */
#include <core/Failure.h>
#include <core/PtrInternal.h>
#include <transport/CameraListImpl.h>
#include <vexmora/CameraList.h>

namespace Vexmora {

static const Place here{"Public\\CameraList.cpp", "Vexmora::CameraList::"};

CameraList::CameraList()
    : m_impl(std::make_unique<CameraListImpl>())
{}

// Copies the implementation, so adding to or clearing one list leaves the other as it was.
CameraList::CameraList(const CameraList& other)
    : ICameraList(other)
    , m_impl(std::make_unique<CameraListImpl>(*other.m_impl))
{}

CameraList::~CameraList() = default;

CameraList& CameraList::operator=(const CameraList& other)
{
    // The copy is complete before the old implementation is released, so if copying throws, this
    // list keeps its cameras.
    if (this != &other)
        m_impl = std::make_unique<CameraListImpl>(*other.m_impl);
    return *this;
}

CameraPtr CameraList::operator[](unsigned int index)
{
    // GetByIndex forwards once more under its own name, so both forms of access find cameras the
    // same way.
    return Forward(here, "operator []", [&] { return GetByIndex(index); });
}

unsigned int CameraList::GetSize() const { return m_impl->GetSize(); }
void CameraList::Clear() { m_impl->Clear(); }
void CameraList::Add(CameraPtr camera) { m_impl->Add(PtrInternal<CameraPtr>::Share(camera)); }
void CameraList::Append(const CameraList& other) { m_impl->Append(*other.m_impl); }

CameraPtr CameraList::GetByIndex(unsigned int index) const
{
    // The lambda returns a PtrInternal, which becomes a plain CameraPtr on return.
    return Forward(here, "GetByIndex", [&] { return PtrInternal<CameraPtr>(m_impl->GetByIndex(index)); });
}

CameraPtr CameraList::GetBySerial(std::string serial) const
{
    return Forward(here, "GetBySerial", [&] { return PtrInternal<CameraPtr>(m_impl->GetBySerial(serial)); });
}

CameraPtr CameraList::GetByDeviceID(std::string id) const
{
    return Forward(here, "GetByDeviceID", [&] { return PtrInternal<CameraPtr>(m_impl->GetByDeviceID(id)); });
}

void CameraList::Remove(CameraPtr camera)
{
    // The camera is identified by the shared pointer inside the CameraPtr, not by serial number or
    // ID.
    Forward(here, "Remove", [&] { m_impl->Remove(PtrInternal<CameraPtr>::Share(camera)); });
}

void CameraList::RemoveBySerial(std::string serial)
{
    Forward(here, "RemoveBySerial", [&] { m_impl->RemoveBySerial(serial); });
}

void CameraList::RemoveByIndex(unsigned int index)
{
    Forward(here, "RemoveByIndex", [&] { m_impl->RemoveByIndex(index); });
}

void CameraList::RemoveByDeviceID(std::string id)
{
    Forward(here, "RemoveByDeviceID", [&] { m_impl->RemoveByDeviceID(id); });
}

} // namespace Vexmora
