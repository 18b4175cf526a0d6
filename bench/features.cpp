// Feature trees: how long a camera's description takes to load, and what finding and reading a feature costs.
// The references are the bare XML parser over the same text, and the port's own time.

#include <platform/features/FeatureBag.h>
#include <tests/features/Fixture.h>
#include <tests/simulator/Client.h>

#include <benchmark/benchmark.h>

using namespace GenApi_3_0;

namespace {

/// Ten nodes as real descriptions have them, all names ending in the given number.
std::string Block(int number)
{
    // Each # stands for the block's number. The eight named nodes and the two enumeration entries
    // make ten. All blocks use the same three register addresses and differ in their names alone.
    // The formula gives a largest width of 4096 for mode 0 and 4080 for mode 1.
    std::string text = R"(
    <Integer Name="Width#" NameSpace="Standard"><ToolTip>Width of the image.</ToolTip>
        <Description>This feature represents the actual image width expelled by the camera (in pixels).</Description>
        <DisplayName>Width</DisplayName><Visibility>Beginner</Visibility><pIsLocked>Locked#</pIsLocked><Streamable>Yes</Streamable>
        <pValue>WidthRegister#</pValue><Min>16</Min><pMax>WidthMax#</pMax><Inc>16</Inc><Representation>Linear</Representation></Integer>
    <IntReg Name="WidthRegister#"><Address>0x100</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort>
        <Sign>Unsigned</Sign><Endianess>BigEndian</Endianess></IntReg>
    <IntSwissKnife Name="WidthMax#"><pVariable Name="OFFSET">Mode#</pVariable><pVariable Name="WIDTH">WidthRegister#</pVariable>
        <Formula>(OFFSET = 2) ? 2048 : 4096 - OFFSET * 16</Formula></IntSwissKnife>
    <MaskedIntReg Name="Locked#"><Address>0x104</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>Device</pPort>
        <Bit>31</Bit><Sign>Unsigned</Sign><Endianess>BigEndian</Endianess></MaskedIntReg>
    <Enumeration Name="Mode#"><ToolTip>Mode of the camera.</ToolTip><DisplayName>Mode</DisplayName>
        <EnumEntry Name="Off"><ToolTip>No mode.</ToolTip><Value>0</Value></EnumEntry>
        <EnumEntry Name="On"><ToolTip>A mode.</ToolTip><Value>1</Value></EnumEntry><pValue>ModeRegister#</pValue></Enumeration>
    <IntReg Name="ModeRegister#"><Address>0x108</Address><Length>4</Length><AccessMode>RW</AccessMode><pPort>Device</pPort>
        <Sign>Unsigned</Sign><Endianess>BigEndian</Endianess></IntReg>
    <Converter Name="Gain#"><pVariable Name="MODE">Mode#</pVariable><FormulaTo>FROM * 10</FormulaTo>
        <FormulaFrom>TO / 10</FormulaFrom><pValue>ModeRegister#</pValue><Unit>dB</Unit><Slope>Increasing</Slope></Converter>
    <Float Name="GainFeature#"><DisplayName>Gain</DisplayName><pValue>Gain#</pValue><Min>0</Min><Max>24</Max></Float>)";
    // Digits never bring in a new #, so the loop ends. Block(500) turns "WidthRegister#" into
    // "WidthRegister500", in the definition and in the references to it alike.
    for (std::size_t at; (at = text.find('#')) != std::string::npos;)
        text.replace(at, 1, std::to_string(number));
    return text;
}

std::string Blocks(int count)
{
    // One port serves the registers of all blocks and must appear once only, so it stands outside
    // Block.
    std::string text = "<Port Name=\"Device\"/>";
    for (int i = 0; i < count; ++i)
        text += Block(i);
    return text;
}

void Report(benchmark::State& state, const NodeMap& map) { state.counters["nodes"] = double(map.GetNumNodes()); }

void ParseXmlAlone(benchmark::State& state)
{
    // The blocks are many elements side by side; the parser gets them inside a single root.
    const std::string text = "<RegisterDescription>" + Blocks(1000) + "</RegisterDescription>";
    for (auto _ : state) {
        pugi::xml_document document;
        // Embedding keeps an element's text in the element itself instead of in a child node,
        // which saves nodes. The document lives for one pass, so freeing it is timed too.
        benchmark::DoNotOptimize(document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_embed_pcdata));
    }
}
BENCHMARK(ParseXmlAlone)->Unit(benchmark::kMillisecond);

void Load10000Nodes(benchmark::State& state)
{
    const std::string blocks = Blocks(1000);
    // The tree is a temporary: each pass times building and destroying it, but not putting the
    // text together.
    for (auto _ : state)
        Report(state, *Tree(blocks).Map());
}
BENCHMARK(Load10000Nodes)->Unit(benchmark::kMillisecond);

template <class Work>
void WithSimulatedCamera(Work&& work)
{
    Simulation library;
    TL_HANDLE system = nullptr;
    library.GCInitLib();
    library.TLOpen(&system);
    // The camera is a temporary that lives until the work returns, so it is gone before the
    // library is closed. Work must not keep a reference to it.
    work(library, Camera(library, system, "SimGEV/Cam0"));
    library.GCCloseLib();
}

/// The whole start of a feature tree: the zipped description comes through the camera's port.
void LoadSimulatedCamera(benchmark::State& state)
{
    // Builds new features from the remote port in every pass, rather than using the ones the
    // camera already holds.
    WithSimulatedCamera([&](Simulation& library, const Camera& camera) {
        for (auto _ : state)
            Report(state, *Features(library, camera.remote).map.Share());
    });
}
BENCHMARK(LoadSimulatedCamera)->Unit(benchmark::kMillisecond);

void SaveSettings(benchmark::State& state)
{
    WithSimulatedCamera([&](Simulation&, const Camera& camera) {
        const auto map = camera.features->map.Share();
        for (auto _ : state) {
            // A new bag for each pass, so that every store starts from an empty one.
            GenApi_3_0::CFeatureBag settings;
            settings.StoreToBag(map.get());
            state.counters["entries"] = double(settings.Names().size());
        }
    });
}
BENCHMARK(SaveSettings)->Unit(benchmark::kMillisecond);

void LoadSettings(benchmark::State& state)
{
    WithSimulatedCamera([&](Simulation&, const Camera& camera) {
        const auto map = camera.features->map.Share();
        GenApi_3_0::CFeatureBag settings;
        // The settings come from the very tree they are loaded into, and storing them is not
        // timed.
        settings.StoreToBag(map.get());
        for (auto _ : state)
            settings.LoadFromBag(map.get());
    });
}
BENCHMARK(LoadSettings)->Unit(benchmark::kMillisecond);

struct Camera10000
{
    // Must stay ahead of the tree, which gets its address: members are destroyed in reverse order,
    // so the device outlives the tree.
    MemoryDevice device;
    Tree tree{Blocks(1000), &device};
};

void FindByName(benchmark::State& state)
{
    const Camera10000 camera;
    std::vector<gcstring> names;
    // 7 and 1000 have no common factor, so each of the 1000 names occurs once, in the order 0, 7,
    // 14 and so on; after 994 comes 1. Lookups thus don't follow the order of the description.
    for (int i = 0; i < 1000; ++i)
        names.emplace_back("GainFeature" + std::to_string(i * 7 % 1000));
    std::size_t next = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(camera.tree.Map()->GetNode(names[next++ % names.size()]));
}
BENCHMARK(FindByName);

// The reference for the uncached reads: four bytes from 0x100, the address of every width
// register.
void PortAlone(benchmark::State& state)
{
    MemoryDevice device;
    IPort* port = &device;
    // Makes the compiler forget which class the pointer leads to, so that the read stays a virtual
    // call as it is for a node.
    benchmark::DoNotOptimize(port);
    int32_t value = 0;
    for (auto _ : state) {
        port->Read(&value, 0x100, sizeof value);
        benchmark::DoNotOptimize(value);
    }
}
BENCHMARK(PortAlone);

// The node is looked up before the loop, so only the read counts. The first argument of GetValue
// turns verification off; the second decides whether the cache is passed over.
void ReadInteger(benchmark::State& state, const char* name, bool ignoreCache)
{
    const Camera10000 camera;
    const CPointer<IInteger> integer(camera.tree[name]);
    for (auto _ : state)
        benchmark::DoNotOptimize(integer->GetValue(false, ignoreCache));
}
// The cases climb through one block: the register, the feature whose value is that register, and
// the formula, which takes its variables from the mode and the register.
BENCHMARK_CAPTURE(ReadInteger, CachedRegister, "WidthRegister500", false);
BENCHMARK_CAPTURE(ReadInteger, CachedFeature, "Width500", false);
BENCHMARK_CAPTURE(ReadInteger, CachedFormula, "WidthMax500", false);
BENCHMARK_CAPTURE(ReadInteger, UncachedRegister, "WidthRegister500", true);
BENCHMARK_CAPTURE(ReadInteger, UncachedFeature, "Width500", true);

void WriteInteger(benchmark::State& state)
{
    const Camera10000 camera;
    const CPointer<IInteger> integer(camera.tree["Width500"]);
    // The value alternates between 16 and 0, so no write repeats the one before. Verification is
    // off, which leaves out the range check; 0 lies below the feature's minimum of 16.
    int64_t value = 0;
    for (auto _ : state)
        integer->SetValue(value ^= 16, false);
}
BENCHMARK(WriteInteger);

} // namespace

BENCHMARK_MAIN();
