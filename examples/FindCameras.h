#pragma once

#include <vexmora/Vexmora.h>

#include <iostream>

/// The cameras that are free. When another program has one, GetCameras says so by an exception, but it has found the others: they
/// are in the list of the last search.
inline Vexmora::CameraList FindCameras(const Vexmora::SystemPtr& system)
{
    try {
        return system->GetCameras();
    } catch (const Vexmora::Exception& e) {
        std::cerr << e.what() << '\n';
        return system->GetCameras(false, false);
    }
}
