/*
 * Binds the generic list operations Find, RemoveFirst and RemoveAll to cameras. Each call passes
 * the place for error reports and a function that reads the key to compare. Searches by device ID
 * compare the ID the camera was opened with, while removals by ID or by camera go through
 * ReadIdentity, which also gets the feature from the device view.
 */
#include <transport/CameraListImpl.h>

namespace Vexmora {

static constexpr const Place& here = CameraKind::here;

static std::string OpenedAs(ICameraBase& camera) { return camera.GetDeviceID().c_str(); }

static std::string SerialNumber(ICameraBase& camera)
{
    return ReadIdentity(camera, camera.deviceView.DeviceSerialNumber,
                        static_cast<CameraBase&>(camera).GetDeviceSerialNumber().c_str());
}

static std::string DeviceID(ICameraBase& camera) { return ReadIdentity(camera, camera.deviceView.DeviceID, OpenedAs(camera)); }

CameraListImpl::Entry CameraListImpl::GetBySerial(const std::string& serial) const
{
    return Find(here.At("GetBySerial"), "serial number", SerialNumber, serial);
}

CameraListImpl::Entry CameraListImpl::GetByDeviceID(const std::string& id) const
{
    return Find(here.At("GetByDeviceID"), "device ID", OpenedAs, id);
}

void CameraListImpl::Remove(const Entry& camera) { RemoveAll(here.At("Remove"), camera, DeviceID); }

void CameraListImpl::RemoveByIndex(unsigned index)
{
    // Erasing at or past the end is undefined, so with 3 entries 2 is the last index accepted, and
    // an empty list refuses 0.
    if (index >= m_entries.size())
        Raise(here.At("RemoveByIndex"), VEXMORA_ERR_INVALID_PARAMETER, "Index is out of range");
    m_entries.erase(m_entries.begin() + index);
}

void CameraListImpl::RemoveBySerial(const std::string& serial)
{
    RemoveFirst(here.At("RemoveBySerial"), "serial", "serial number", SerialNumber, serial);
}

void CameraListImpl::RemoveByDeviceID(const std::string& id)
{
    RemoveFirst(here.At("RemoveByDeviceID"), "device ID", "device ID", DeviceID, id);
}

} // namespace Vexmora
