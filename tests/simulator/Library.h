/*
 * Loads a GenTL producer at run time and binds its exported functions to members of the same
 * names, so that tests can call them like linked ones until the object goes away.
 */
#pragma once

#include "platform/gentl/GenTL.h"

#include <dlfcn.h>

#include <stdexcept>
#include <string>

/// A loaded producer: its functions under their own names, and its steering.
struct Library
{
    explicit Library(const std::string& file = SIMULATOR_FOLDER "/Vexmora_GenTL_v140.cti")
        : handle(dlopen(file.c_str(), RTLD_NOW | RTLD_LOCAL))
    {
        if (!handle)
            throw std::runtime_error(dlerror());
// A name the producer lacks gives null, so check an optional function before calling it.
#define LOAD(name, params, args) name = reinterpret_cast<GC_ERROR(*) params>(dlsym(handle, #name));
        GENTL_REQUIRED(LOAD)
        GENTL_OPTIONAL(LOAD)
#undef LOAD
        control = reinterpret_cast<int32_t (*)(const char*)>(dlsym(handle, "SimControl"));
    }
    ~Library() { dlclose(handle); }
    // A copy would close the same handle a second time.
    Library(const Library&) = delete;
    Library& operator=(const Library&) = delete;

#define POINTER(name, params, args) GC_ERROR(*name) params;
    GENTL_REQUIRED(POINTER)
    GENTL_OPTIONAL(POINTER)
#undef POINTER
    int32_t (*control)(const char*);
    void* handle;
};
