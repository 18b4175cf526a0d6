#pragma once

#include <vexmora/Camera.h>

#include <functional>

/// Camera over a general half that needs no system and no device: a node map, and what happens when the camera is initialised.
class CameraStandIn : public Vexmora::Camera
{
public:
    explicit CameraStandIn(
        Vexmora::GenApi::INodeMap& nodeMap, std::function<void()> init = [] {});
};
