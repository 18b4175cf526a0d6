#pragma once

#include <platform/gentl/GenTL.h>

#include <dlfcn.h>

#include <stdexcept>
#include <string>

inline constexpr const char* simulatorFile = SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti";

/// The simulated producer, loaded from the same file as the library loads: its steering, and its functions under their own names.
/// The commands are listed in the simulator's README.
class Simulation
{
public:
    explicit Simulation(const std::string& file = simulatorFile)
        : handle(dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL))
    {
        if (!handle)
            throw std::runtime_error(dlerror());
#define LOAD(name, params, args) name = reinterpret_cast<GC_ERROR(*) params>(dlsym(handle, #name));
        GENTL_REQUIRED(LOAD)
        GENTL_OPTIONAL(LOAD)
#undef LOAD
        control = reinterpret_cast<int32_t (*)(const char*)>(dlsym(handle, "SimControl"));
    }
    ~Simulation() { dlclose(handle); }
    Simulation(const Simulation&) = delete;
    Simulation& operator=(const Simulation&) = delete;

    /// Runs a command and gives its answer: `simulate("count DSQueueBuffer")`. Throws when the simulator refuses the command.
    int32_t operator()(const std::string& command) const
    {
        const int32_t answer = control(command.c_str());
        if (answer < 0)
            throw std::runtime_error("the simulator answers " + std::to_string(answer) + " to: " + command);
        return answer;
    }

#define POINTER(name, params, args) GC_ERROR(*name) params;
    GENTL_REQUIRED(POINTER)
    GENTL_OPTIONAL(POINTER)
#undef POINTER
    int32_t (*control)(const char*); ///< the bare steering: it answers a refused command with a negative code
    void* const handle;
};
