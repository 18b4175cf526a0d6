/*
 * Presents an interface as a port whose features describe it and the cameras plugged into it. The
 * constructor sets the fixed values, keeps them as the initial ones and then lets SetBehaviour
 * install the computed ones. Those read `places` through `this`, so they follow plugging and
 * unplugging, and the object must stay where it was built.
 */
#include <simulator/hardware/Interface.h>

#include <platform/gentl/GenTL.h>
#include <simulator/base/Habits.h>

#include <algorithm>

namespace Simulator {

Interface::Interface(Model model)
    : m_model(std::move(model))
    , m_port({m_model.id, m_model.id, "TLInterface", "InterfacePort", "Simulated interface",
              std::string(ShortName(m_model.transport))},
             ModuleFeatures(ModuleKind::Interface, m_model.transport, m_model.hotPlug), false)
{
    m_port.registers.Set("InterfaceDisplayName", "Simulated " + m_model.id);
    m_port.registers.Set("InterfaceType", TransportEntry(m_model.transport));
    m_port.KeepAsInitial();
    SetBehaviour();
}

/// The interface's list of devices can be read through a selector.
void Interface::SetBehaviour()
{
    Registers& registers = m_port.registers;
    // The selector counts plugged cameras only, so an index can mean another camera after one is
    // unplugged. A negative index turns into a huge one and gives null like any other beyond the
    // end.
    const auto selected = [this]() -> Camera* {
        const std::vector<std::string> cameras = PluggedCameras();
        const auto index = size_t(m_port.registers.Integer("DeviceSelector"));
        return index < cameras.size() ? Find(cameras[index])->camera.get() : nullptr;
    };
    registers.Compute("InterfaceID", [this] { return Habits::GivenId(m_model.id); });
    registers.Compute("DeviceCount", [this] { return int64_t(PluggedCameras().size()); });
    // With three cameras the limit is 2; without any it stays 0 instead of -1.
    registers.Compute("DeviceSelectorLimit", [this] { return std::max<int64_t>(int64_t(PluggedCameras().size()) - 1, 0); });
    for (const std::string& feature : registers.Features().Find("DeviceSelector")->selected) {
        registers.Compute(feature, [selected, feature, isNumber = registers.Features().Find(feature)->IsNumber()]() -> Value {
            Camera* camera = selected();
            // Without a selected camera, or if its device module lacks the feature, the answer is
            // 0 or an empty text, depending on the feature's type.
            if (!camera || !camera->Device().registers.Features().Find(feature))
                return isNumber ? Value(int64_t{0}) : Value(std::string());
            const Registers& device = camera->Device().registers;
            return isNumber ? Value(device.Integer(feature)) : Value(device.Text(feature));
        });
    }
}

// Finds unplugged cameras too. The pointer leads into `places` and is no longer valid once that
// vector reallocates.
Interface::Place* Interface::Find(std::string_view path)
{
    const auto found = std::ranges::find_if(places, [path](const Place& place) { return place.camera->About().path == path; });
    return found == places.end() ? nullptr : &*found;
}

std::vector<std::string> Interface::PluggedCameras() const
{
    std::vector<std::string> paths;
    for (const Place& place : places) {
        if (place.isPlugged)
            paths.push_back(place.camera->About().path);
    }
    return paths;
}

} // namespace Simulator
