/*
 * Times reading an integer and finding a node by name, both directly in the GenICam layer and
 * through the library's wrappers, so that the difference is what the wrappers add. Each benchmark
 * builds its own Device, which loads a small description and connects it to a port without
 * hardware. The layer's map is taken from the library's own, so both ways use nodes made in the
 * same manner. Setting up stays outside the timed loops.
 */
#include <platform/genapi/NodeMapRef.h>
#include <platform/genapi/Pointer.h>
#include <vexmora/GenApi/IntegerNode.h>
#include <vexmora/GenApi/NodeMap.h>
#include <vexmora/GenApi/Pointer.h>
#include <vexmora/GenApi/PortImpl.h>

#include <benchmark/benchmark.h>

#include <cstring>

// What the library's nodes add to the GenICam layer below them. The value read is cached: no register is accessed.

namespace {

constexpr const char* description = R"(<?xml version="1.0"?>
<RegisterDescription ModelName="Model" VendorName="Vendor" StandardNameSpace="None" SchemaMajorVersion="1" SchemaMinorVersion="1"
    SchemaSubMinorVersion="0" MajorVersion="1" MinorVersion="0" SubMinorVersion="0" ProductGuid="P" VersionGuid="V">
<Port Name="Device"/>
<Integer Name="Width"><pValue>WidthReg</pValue><Min>16</Min><Max>4096</Max></Integer>
<IntReg Name="WidthReg"><Address>0</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort></IntReg>
</RegisterDescription>)";

class Registers : public Vexmora::GenApi::CPortImpl
{
public:
    Vexmora::GenApi::_EAccessMode GetAccessMode() const override { return Vexmora::GenApi::RW; }
    // Every byte reads as 1, whatever the address, so no memory has to stand behind the registers.
    void Read(void* buffer, int64_t, int64_t length) override { std::memset(buffer, 1, static_cast<size_t>(length)); }
    void Write(const void*, int64_t, int64_t) override {}
};

struct Device
{
    Device()
    {
        // The port named in the description exists only once it is loaded, so connecting comes
        // second.
        map.LoadXMLFromString(description);
        map.Connect(&registers);
    }
    GenApi_3_0::INodeMap& Layer() { return *static_cast<GenApi_3_0::INodeMap*>(map.GetNodeMapHandle()); }

    // Declared before the map, so it is destroyed after it: the map was given its address.
    Registers registers;
    Vexmora::GenApi::NodeMap map;
};

} // namespace

static void ReadInTheLayer(benchmark::State& state)
{
    Device device;
    GenApi_3_0::CPointer<GenApi_3_0::IInteger> width(device.Layer().GetNode("Width"));
    for (auto _ : state)
        benchmark::DoNotOptimize(width->GetValue());
}
BENCHMARK(ReadInTheLayer);

static void ReadThroughANode(benchmark::State& state)
{
    Device device;
    Vexmora::GenApi::CIntegerPtr width = device.map.GetNode("Width");
    for (auto _ : state)
        benchmark::DoNotOptimize(width->GetValue());
}
BENCHMARK(ReadThroughANode);

static void ReadThroughAMember(benchmark::State& state) // as those of Camera: bound to another node
{
    Device device;
    Vexmora::GenApi::IntegerNode width;
    // Binding happens once, before the loop, so only the call through the member is timed.
    width.SetReference(device.map.GetNode("Width"));
    for (auto _ : state)
        benchmark::DoNotOptimize(width.GetValue());
}
BENCHMARK(ReadThroughAMember);

static void FindInTheLayer(benchmark::State& state)
{
    Device device;
    // Built before the loop, so that making the string doesn't count as searching.
    const GenICam_3_0::gcstring name("Width");
    for (auto _ : state)
        benchmark::DoNotOptimize(device.Layer().GetNode(name));
}
BENCHMARK(FindInTheLayer);

static void FindANode(benchmark::State& state)
{
    Device device;
    const Vexmora::GenICam::gcstring name("Width");
    for (auto _ : state)
        benchmark::DoNotOptimize(device.map.GetNode(name));
}
BENCHMARK(FindANode);

BENCHMARK_MAIN();
