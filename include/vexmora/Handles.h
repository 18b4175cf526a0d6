#pragma once

#include <vexmora/BasePtr.h>
#include <vexmora/Export.h>

#include <cstddef>

namespace Vexmora {

class Camera;
class ICameraBase;
class IImage;
class IInterface;
class IProducer;
class ISystem;
class LoggingEventData;

// Handles share the object behind them: it lives until its last handle (and the last list that holds it) is gone.
// An empty handle answers IsValid() with false and raises an Exception when it is used.

/// A camera, from System::GetCameras, an interface or a camera list.
class VEXMORA_API CameraPtr : public BasePtr<Camera, ICameraBase>
{
public:
    CameraPtr() {}
    CameraPtr(std::nullptr_t) {}
    CameraPtr(int) {}
    CameraPtr(long) {}
    CameraPtr(const CameraPtr& other)
        : BasePtr(other)
    {}
    ~CameraPtr() override {}
    CameraPtr& operator=(const CameraPtr& other)
    {
        BasePtr::operator=(other);
        return *this;
    }
};

/// An image. While handles to it exist, the camera can't refill its buffer, unless IImage::Release has given it back.
class VEXMORA_API ImagePtr : public BasePtr<IImage, IImage>
{
public:
    ImagePtr() {}
    ImagePtr(std::nullptr_t) {}
    ImagePtr(int) {}
    ImagePtr(long) {}
    ImagePtr(const ImagePtr& other)
        : BasePtr(other)
    {}
    ~ImagePtr() override {}
    virtual ImagePtr& operator=(const ImagePtr& other)
    {
        BasePtr::operator=(other);
        return *this;
    }
};

/// An interface: a network adapter, a USB host controller, a frame grabber port.
class VEXMORA_API InterfacePtr : public BasePtr<IInterface, IInterface>
{
public:
    InterfacePtr() {}
    InterfacePtr(std::nullptr_t) {}
    InterfacePtr(int) {}
    InterfacePtr(long) {}
    InterfacePtr(const InterfacePtr& other)
        : BasePtr(other)
    {}
    ~InterfacePtr() override {}
    InterfacePtr& operator=(const InterfacePtr& other)
    {
        BasePtr::operator=(other);
        return *this;
    }
};

/// A loaded producer: the library that talks to one maker's cameras.
class VEXMORA_API ProducerPtr : public BasePtr<IProducer, IProducer>
{
public:
    ProducerPtr() {}
    ProducerPtr(std::nullptr_t) {}
    ProducerPtr(int) {}
    ProducerPtr(long) {}
    ProducerPtr(const ProducerPtr& other)
        : BasePtr(other)
    {}
    ~ProducerPtr() override {}
    ProducerPtr& operator=(const ProducerPtr& other)
    {
        BasePtr::operator=(other);
        return *this;
    }
};

/// The system, from System::GetInstance.
class VEXMORA_API SystemPtr : public BasePtr<ISystem, ISystem>
{
public:
    SystemPtr() {}
    SystemPtr(std::nullptr_t) {}
    SystemPtr(int) {}
    SystemPtr(long) {}
    SystemPtr(const SystemPtr& other)
        : BasePtr(other)
    {}
    ~SystemPtr() override {}
    SystemPtr& operator=(const SystemPtr& other)
    {
        BasePtr::operator=(other);
        return *this;
    }
};

/// One log message, from LoggingEventHandler::OnLoggingEvent.
class VEXMORA_API LoggingEventDataPtr : public BasePtr<LoggingEventData, LoggingEventData>
{
public:
    LoggingEventDataPtr() {}
    LoggingEventDataPtr(std::nullptr_t) {}
    LoggingEventDataPtr(int) {}
    LoggingEventDataPtr(long) {}
    LoggingEventDataPtr(const LoggingEventDataPtr& other)
        : BasePtr(other)
    {}
    ~LoggingEventDataPtr() override {}
    LoggingEventDataPtr& operator=(const LoggingEventDataPtr& other)
    {
        BasePtr::operator=(other);
        return *this;
    }
};

} // namespace Vexmora
