#include <platform/features/NodeMapRef.h>
#include <platform/features/Pointer.h>
#include <vexmora/GenApi/IntegerNode.h>
#include <vexmora/GenApi/NodeMap.h>
#include <vexmora/GenApi/Pointer.h>
#include <vexmora/GenApi/PortImpl.h>

#include <benchmark/benchmark.h>

#include <cstring>
#include <string>
#include <thread>
#include <vector>

// What the library's nodes add to the GenApi layer below them. The value read is cached: no register is accessed.
// Aims: a read costs at most 50 ns more than in the layer; finding all features of a camera takes at most 0.2 ms.

namespace {

constexpr int featureCount = 936; // as many as Camera has members

std::string FeatureName(int index) { return "AcquisitionFeature" + std::to_string(index); }

/// Features with a register each.
std::string Description()
{
    std::string text = R"(<?xml version="1.0"?>
<RegisterDescription ModelName="Model" VendorName="Vendor" StandardNameSpace="None" SchemaMajorVersion="1" SchemaMinorVersion="1"
    SchemaSubMinorVersion="0" MajorVersion="1" MinorVersion="0" SubMinorVersion="0" ProductGuid="P" VersionGuid="V">
<Port Name="Device"/>)";
    for (int i = 0; i < featureCount; ++i) {
        const std::string name = FeatureName(i);
        text += "<Integer Name='" + name + "'><pValue>" + name + "Reg</pValue><Min>16</Min><Max>4096</Max></Integer>";
        text += "<IntReg Name='" + name + "Reg'><Address>" + std::to_string(4 * i) +
                "</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>";
    }
    return text + "</RegisterDescription>";
}

class Registers : public Vexmora::GenApi::CPortImpl
{
public:
    Vexmora::GenApi::_EAccessMode GetAccessMode() const override { return Vexmora::GenApi::RW; }
    void Read(void* buffer, int64_t, int64_t length) override { std::memset(buffer, 1, size_t(length)); }
    void Write(const void*, int64_t, int64_t) override {}
};

struct Device
{
    Device()
    {
        map.LoadXMLFromString(Description().c_str());
        map.Connect(&registers);
    }
    GenApi_3_0::INodeMap& Layer() { return *static_cast<GenApi_3_0::INodeMap*>(map.GetNodeMapHandle()); }

    Registers registers;
    Vexmora::GenApi::NodeMap map;
};

} // namespace

static void ReadInTheLayer(benchmark::State& state)
{
    Device device;
    GenApi_3_0::CPointer<GenApi_3_0::IInteger> width(device.Layer().GetNode(FeatureName(0).c_str()));
    for (auto _ : state)
        benchmark::DoNotOptimize(width->GetValue());
}
BENCHMARK(ReadInTheLayer);

static void ReadThroughANode(benchmark::State& state)
{
    Device device;
    Vexmora::GenApi::CIntegerPtr width = device.map.GetNode(FeatureName(0).c_str());
    for (auto _ : state)
        benchmark::DoNotOptimize(width->GetValue());
}
BENCHMARK(ReadThroughANode);

static void ReadThroughAMember(benchmark::State& state) // as those of Camera: bound to another node
{
    Device device;
    Vexmora::GenApi::IntegerNode width;
    width.SetReference(device.map.GetNode(FeatureName(0).c_str()));
    for (auto _ : state)
        benchmark::DoNotOptimize(width.GetValue());
}
BENCHMARK(ReadThroughAMember);

/// With plain texts, as clients write them.
template <class Map>
static void FindAll(benchmark::State& state, const Map& map)
{
    std::vector<std::string> names;
    for (int i = 0; i < featureCount; ++i)
        names.push_back(FeatureName(i));
    for (auto _ : state) {
        for (const std::string& name : names)
            benchmark::DoNotOptimize(map.GetNode(name.c_str()));
    }
}

static void FindAllInTheLayer(benchmark::State& state) { FindAll(state, Device().Layer()); }
BENCHMARK(FindAllInTheLayer)->Unit(benchmark::kMicrosecond);

static void FindAllNodes(benchmark::State& state) { FindAll(state, Device().map); }
BENCHMARK(FindAllNodes)->Unit(benchmark::kMicrosecond);

int main(int argc, char** argv)
{
    std::thread([] {}).join(); // locks and counts are cheaper in a program that never had a thread; none with a camera is such
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
