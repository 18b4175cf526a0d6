#pragma once

#include <simulator/hardware/Camera.h>

namespace Simulator {

/// An interface with the cameras that are, or were, plugged into it.
class Interface
{
public:
    struct Model
    {
        std::string id;
        Transport transport = Transport::GigEVision;
        HotPlug hotPlug = HotPlug::Event;

        bool operator==(const Model&) const = default;
    };

    explicit Interface(Model model);

    const Model& About() const { return m_model; }
    Port& ThePort() { return m_port; }

    struct Place
    {
        std::shared_ptr<Camera> camera;
        bool isPlugged = true;
    };
    /// Null when no camera was ever plugged in under this path.
    Place* Find(std::string_view path);
    std::vector<std::string> PluggedCameras() const;

    std::vector<Place> places;
    bool isPlugged = true;

private:
    void SetBehaviour();

    Model m_model;
    Port m_port;
};

} // namespace Simulator
