/*
 * Turns five callback interfaces of the library into plain std::function calls, so that a test can
 * write its handler as a lambda. The callback's argument is dropped, and call must be set before
 * the first notification, since an empty std::function throws.
 */
#pragma once

#include <vexmora/Vexmora.h>

#include <functional>

/// Handlers that do what a test tells them.
namespace Vexmora {

using Call = std::function<void()>;

struct OnArrival : DeviceArrivalEventHandler
{
    void OnDeviceArrival(CameraPtr) override { call(); }
    Call call;
};

struct OnRemoval : DeviceRemovalEventHandler
{
    void OnDeviceRemoval(CameraPtr) override { call(); }
    Call call;
};

struct OnEvent : DeviceEventHandler
{
    void OnDeviceEvent(gcstring) override { call(); }
    Call call;
};

struct OnImage : ImageEventHandler
{
    void OnImageEvent(ImagePtr) override { call(); }
    Call call;
};

struct OnMessage : LoggingEventHandler
{
    void OnLoggingEvent(LoggingEventDataPtr) override { call(); }
    Call call;
};

} // namespace Vexmora
