#pragma once

#include <vexmora/Export.h>
#include <vexmora/Handles.h>

#include <memory>
#include <string>

namespace Vexmora {

class CameraList;
class CameraListImpl;

/// Cameras in order. A copy shares the cameras, not the list. One list must not be used by two threads at once.
/// A list keeps its cameras in use: clear it before ISystem::ReleaseInstance.
class VEXMORA_API ICameraList
{
public:
    virtual ~ICameraList() = default;

    /// The same as GetByIndex.
    virtual CameraPtr operator[](unsigned int index) = 0;
    virtual unsigned int GetSize() const = 0;

    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: no such index
    virtual CameraPtr GetByIndex(unsigned int index) const = 0;

    /// The camera with this serial number, or an empty handle.
    virtual CameraPtr GetBySerial(std::string serial) const = 0;
    /// The camera with this device ID, or an empty handle.
    virtual CameraPtr GetByDeviceID(std::string id) const = 0;

    virtual void Clear() = 0;
    /// At the end, also when the camera is in the list already.
    virtual void Add(CameraPtr camera) = 0;
    /// Takes out every entry of this camera. Later entries move up.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: it isn't in the list, or the handle is empty
    virtual void Remove(CameraPtr camera) = 0;
    /// Takes out the first camera with this serial number.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: there is none
    virtual void RemoveBySerial(std::string serial) = 0;
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: no such index
    virtual void RemoveByIndex(unsigned int index) = 0;
    /// Takes out the first camera with this device ID.
    /// @throws Exception VEXMORA_ERR_INVALID_PARAMETER: there is none
    virtual void RemoveByDeviceID(std::string id) = 0;
    /// Adds all cameras of the other list, which may be this one.
    virtual void Append(const CameraList& other) = 0;

protected:
    ICameraList() = default;
    ICameraList(const ICameraList&) = default;
    ICameraList& operator=(const ICameraList&) = default;
};

class VEXMORA_API CameraList : public ICameraList
{
public:
    CameraList();
    CameraList(const CameraList& other);
    ~CameraList() override;
    CameraList& operator=(const CameraList& other);

    CameraPtr operator[](unsigned int index) override;
    unsigned int GetSize() const override;
    CameraPtr GetByIndex(unsigned int index) const override;
    CameraPtr GetBySerial(std::string serial) const override;
    CameraPtr GetByDeviceID(std::string id) const override;
    void Clear() override;
    void Add(CameraPtr camera) override;
    void Remove(CameraPtr camera) override;
    void RemoveBySerial(std::string serial) override;
    void RemoveByIndex(unsigned int index) override;
    void RemoveByDeviceID(std::string id) override;
    void Append(const CameraList& other) override;

private:
    std::unique_ptr<CameraListImpl> m_impl;
};

} // namespace Vexmora
