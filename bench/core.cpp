/*
 * Times what an error report costs: raising and catching with a log line, throwing and catching
 * the same kind of exception alone, and a log call under the level the file takes. The three
 * benchmarks share one constant place and differ only in the call they repeat. Before they run,
 * main has to write the logger's properties into a fresh folder and log once from there, because
 * the settings are picked up through the working directory.
 */
#include <core/Failure.h>
#include <core/LoggerWrapper.h>

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

using namespace Vexmora;

// What reporting costs, with a log file that takes warnings and worse.

static const Place here{"Stream.cpp", "Vexmora::Stream::"};

static void RaiseAndCatchWithLogLine(benchmark::State& state)
{
    for (auto _ : state) {
        try {
            Raise(here.At("StartStream"), VEXMORA_ERR_NO_DATA, "No buffers.");
        } catch (const Exception& caught) {
            benchmark::DoNotOptimize(caught.GetError());
        }
    }
}
BENCHMARK(RaiseAndCatchWithLogLine);

static void ThrowAndCatchAlone(benchmark::State& state) // for comparison
{
    for (auto _ : state) {
        try {
            throw Exception(1, here.file, here.scope, "No buffers.", VEXMORA_ERR_NO_DATA);
        } catch (const Exception& caught) {
            benchmark::DoNotOptimize(caught.GetError());
        }
    }
}
BENCHMARK(ThrowAndCatchAlone);

// Debug ranks below the WARN set in main, so this is the price of a message that is turned down.
static void LogBelowTheThreshold(benchmark::State& state)
{
    for (auto _ : state)
        LogTrace(here.At("GetNextImage"), Priority::Debug, "An image has come.", VEXMORA_ERR_SUCCESS);
}
BENCHMARK(LogBelowTheThreshold);

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);

    namespace fs = std::filesystem;
    const fs::path start = fs::current_path();
    std::string folder = fs::temp_directory_path() / "vexmora-bench-XXXXXX";
    // mkdtemp writes the final name over the six X in place, so the string must be mutable and
    // holds the real path afterwards.
    if (!::mkdtemp(folder.data()))
        return 1;
    fs::current_path(folder);
    std::ofstream("log4cpp.vexmora.property") << "log4cpp.rootCategory=WARN\n"
                                                 "log4cpp.category.Vexmora=WARN, file\n"
                                                 "log4cpp.appender.file=RollingFileAppender\n"
                                                 "log4cpp.appender.file.fileName=vexmora.log\n"
                                                 "log4cpp.appender.file.layout=BasicLayout\n";
    LoggerWrapper::LoggingError("The logger reads its properties now.");
    // Back before the benchmarks run, so that a relative path given for their output file is
    // resolved where the program was started.
    fs::current_path(start);

    benchmark::RunSpecifiedBenchmarks();
    fs::remove_all(folder);
}
