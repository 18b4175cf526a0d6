#include <tests/generated/CameraStandIn.h>
#include <tests/generated/Description.h>
#include <tests/generated/Members.h>

#include <gtest/gtest.h>
#include <tests/GenApi/SimulatedCamera.h>
#include <vexmora/GenApi/GenApi.h>

using namespace Vexmora;
using namespace Vexmora::GenApi;

namespace {

/// Looks for members and enumerators that stand for nothing.
class Unbound
{
public:
    void operator()(const char* name, INode& member) { Check(name, member); }

    // Enumerators are taken to count up from 0 in the order of EntriesOf, so the entry at position
    // n has to be what GetEntry returns for the value n.
    template <class EnumT>
    void operator()(const char* name, IEnumerationT<EnumT>& member)
    {
        // An unbound enumeration is reported once under its own name; its entries are neither
        // looked up nor counted.
        if (!Check(name, member))
            return;
        int value = 0;
        // at() throws for a member that FeaturesOf("Camera") doesn't list, so such a member fails
        // the test instead of being skipped.
        for (const std::string& entry : EntriesOf(m_enumerations.at(name))) {
            const IEnumEntry* const found = member.GetEntry(static_cast<EnumT>(value++));
            if (!found || found->GetSymbolic() != entry.c_str())
                names.push_back(name + ("_" + entry));
            ++enumerators;
        }
    }

    int members = 0, enumerators = 0;
    std::vector<std::string> names;

private:
    static std::map<std::string, std::string> Enumerations()
    {
        std::map<std::string, std::string> enumerations;
        for (const Feature& feature : FeaturesOf("Camera"))
            enumerations[feature.name] = feature.enumeration;
        return enumerations;
    }

    bool Check(const char* name, const INode& member)
    {
        ++members;
        // The comparison with 0 comes first, so a member without a node is never asked for its
        // name.
        const bool isBound = member != 0 && member.GetName() == name;
        if (!isBound)
            names.push_back(name);
        return isBound;
    }

    const std::map<std::string, std::string> m_enumerations = Enumerations();
};

} // namespace

TEST(SimulatedCameraMembers, StandForItsFeaturesAndEntries)
{
    SimulatedProducer::Get()("reset");
    SimulatedCamera device("SimGEV/Cam0");
    CameraStandIn camera(device.map);
    camera.Init();
    Unbound unbound;
    ForEachMember(camera, unbound);
    // No camera has the first one, and the camera calls the second RGB8.
    EXPECT_EQ(unbound.names, (std::vector<std::string>{"PixelFormat_UNKNOWN", "ChunkPixelFormat_RGB8Packed"}));
    // The lower bounds catch a walk that leaves members out, which the list of names alone would
    // not show.
    EXPECT_GE(unbound.members, 936);
    EXPECT_GE(unbound.enumerators, 1709);
}

TEST(SimulatedCameraMembers, SetAndReadItsFeatures)
{
    SimulatedProducer::Get()("reset");
    SimulatedCamera device("SimU3V/Cam0");
    CameraStandIn camera(device.map);
    camera.Init();
    camera.ExposureTime->SetValue(5000.0);
    EXPECT_EQ(camera.ExposureTime->GetValue(), 5000.0);
    // Two different formats can't both be the one the camera starts with, so a SetValue without
    // effect would fail here.
    for (const PixelFormatEnums format : {PixelFormat_Mono16, PixelFormat_BayerRG8}) {
        camera.PixelFormat->SetValue(format);
        EXPECT_EQ(camera.PixelFormat->GetValue(), format);
    }
    EXPECT_EQ(camera.TriggerMode->GetValue(), TriggerMode_Off);
}
