// Attaching the chunks of one image: 60 features behind 60 chunk ports, as often as a camera sends images.
// The reference is a bare loop that finds the same chunks in the buffer and notes where they are.

#include <platform/features/Chunks.h>
#include <tests/features/Fixture.h>

#include <atomic>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>
#include <unordered_map>

using namespace GenApi_3_0;

static std::atomic<int64_t> allocations{0};

// Out of line, or the compiler takes free for the wrong counterpart of new.
[[gnu::noinline]] void* operator new(std::size_t size)
{
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

constexpr int features = 60;

std::string Description()
{
    std::string text;
    for (int i = 0; i < features; ++i) {
        const std::string name = "Chunk" + std::to_string(i), id = std::to_string(1000 + i);
        text += "<Integer Name='" + name + "'><pValue>" + name + "Register</pValue></Integer><IntReg Name='" + name +
                "Register'><Address>0</Address><Length>4</Length><AccessMode>RO</AccessMode><pPort>" + name +
                "Port</pPort></IntReg><Port Name='" + name + "Port'><ChunkID>" + id + "</ChunkID></Port>";
    }
    return text;
}

struct Image
{
    Image()
    {
        for (int i = 0; i < features; ++i) {
            const uint32_t id = uint32_t(std::strtoul(std::to_string(1000 + i).c_str(), nullptr, 16));
            list.push_back({id, int64_t(bytes.size()), 4});
            for (uint32_t number : {uint32_t(i), id, 4u}) {
                const auto part = BytesOf(number);
                bytes.insert(bytes.end(), part.begin(), part.end());
            }
        }
    }
    std::vector<uint8_t> bytes;
    std::vector<SingleChunkData_t> list;
};

/// Times the work for one image and counts its allocations, from the second image on.
template <class Work>
void Repeat(benchmark::State& state, Work&& work)
{
    work();
    const int64_t before = allocations;
    for (auto _ : state)
        work();
    const int64_t count = allocations - before;
    state.counters["allocations"] = double(count);
}

void BareLoop(benchmark::State& state)
{
    Image image;
    std::unordered_map<uint32_t, const uint8_t*> places;
    for (const SingleChunkData_t& chunk : image.list)
        places[uint32_t(chunk.ChunkID)] = nullptr;
    for (auto _ : state) {
        for (auto& [id, place] : places)
            place = nullptr;
        for (std::size_t end = image.bytes.size(); end > 0;) {
            uint32_t trailer[2];
            std::memcpy(trailer, &image.bytes[end - 8], 8);
            end -= 8 + trailer[1];
            if (const auto found = places.find(trailer[0]); found != places.end())
                found->second = &image.bytes[end];
        }
        benchmark::DoNotOptimize(places);
    }
}
BENCHMARK(BareLoop);

void AttachTrailers(benchmark::State& state)
{
    Tree tree(Description());
    CChunkAdapterU3V adapter(tree.Map());
    Image image;
    Repeat(state, [&] { adapter.AttachBuffer(image.bytes.data(), int64_t(image.bytes.size())); });
}
BENCHMARK(AttachTrailers);

void AttachList(benchmark::State& state)
{
    Tree tree(Description());
    CChunkAdapterGeneric adapter(tree.Map());
    Image image;
    Repeat(state, [&] { adapter.AttachBuffer(image.bytes.data(), image.list.data(), features); });
}
BENCHMARK(AttachList);

/// The whole way of an image's chunk data: attach, then look up, test and read every feature.
void AttachAndReadAll(benchmark::State& state)
{
    Tree tree(Description());
    CChunkAdapterGeneric adapter(tree.Map());
    Image image;
    std::vector<gcstring> names;
    for (int i = 0; i < features; ++i)
        names.push_back("Chunk" + std::to_string(i));
    Repeat(state, [&] {
        adapter.AttachBuffer(image.bytes.data(), image.list.data(), features);
        int64_t sum = 0;
        for (const gcstring& name : names)
            if (INode* node = tree.Map()->GetNode(name); node->GetAccessMode() == RO)
                sum += dynamic_cast<IInteger&>(*node).GetValue();
        if (sum != features * (features - 1) / 2)
            state.SkipWithError("wrong values");
    });
}
BENCHMARK(AttachAndReadAll);

} // namespace

BENCHMARK_MAIN();
