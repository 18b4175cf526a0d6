/*
 * Gives the generic object list its camera type, the place and the words for its messages, and
 * adds searches by serial number and device ID, and removals by these, by index or by camera.
 */
#pragma once

#include <transport/ObjectList.h>
#include <vexmora/CameraBase.h>

namespace Vexmora {

struct CameraKind
{
    using Object = ICameraBase;
    static constexpr Place here{"CameraListImpl.cpp", "Vexmora::CameraListImpl::"};
    static constexpr const char* name = "camera";
    static constexpr const char* isNull = "Camera pointer is NULL";
};

/// The cameras behind a CameraList.
class CameraListImpl : public ObjectList<CameraKind>
{
public:
    Entry GetBySerial(const std::string& serial) const;
    Entry GetByDeviceID(const std::string& id) const;
    void Remove(const Entry& camera);
    void RemoveByIndex(unsigned index);
    void RemoveBySerial(const std::string& serial);
    void RemoveByDeviceID(const std::string& id);
};

} // namespace Vexmora
