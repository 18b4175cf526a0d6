#pragma once

#include <vexmora/Vexmora.h>

#include <chrono>
#include <stdexcept>
#include <thread>

/// The first camera that is free.
inline Vexmora::CameraPtr FindFirstCamera(const Vexmora::SystemPtr& system)
{
    const Vexmora::CameraList cameras = system->GetCameras();
    if (cameras.GetSize() == 0)
        throw std::runtime_error("No camera was found");
    return cameras.GetByIndex(0);
}

/// The image itself. Throws when a part of it is missing, which a badly set network makes usual.
inline Vexmora::ImagePtr RequireWhole(const Vexmora::ImagePtr& image)
{
    if (image->IsIncomplete())
        throw std::runtime_error(Vexmora::Image::GetImageStatusDescription(image->GetImageStatus()));
    return image;
}

/// Not every camera has every feature, and not every feature can be changed at any time: ask before you write.
inline bool IsWritable(const Vexmora::GenApi::IBase* feature)
{
    const Vexmora::GenApi::_EAccessMode mode = feature->GetAccessMode();
    return mode == Vexmora::GenApi::RW || mode == Vexmora::GenApi::WO;
}

/// Opens a camera with its maker's settings, but without automatics. It keeps what others have set until it loses power.
inline void InitWithDefaults(const Vexmora::CameraPtr& camera)
{
    camera->Init();
    if (IsWritable(camera->AcquisitionStop))
        camera->AcquisitionStop->Execute(); // after a crash it may still be running
    if (IsWritable(camera->UserSetLoad)) {
        camera->UserSetSelector->SetValue(Vexmora::UserSetSelector_Default);
        camera->UserSetLoad->Execute();
        while (!camera->UserSetLoad->IsDone())
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    if (IsWritable(camera->ExposureAuto))
        camera->ExposureAuto->SetValue(Vexmora::ExposureAuto_Off);
    if (IsWritable(camera->GainAuto))
        camera->GainAuto->SetValue(Vexmora::GainAuto_Off);
    if (IsWritable(camera->BalanceWhiteAuto))
        camera->BalanceWhiteAuto->SetValue(Vexmora::BalanceWhiteAuto_Off);
}
