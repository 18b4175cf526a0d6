#pragma once

#include <kernels/Processor.h>

#include <gtest/gtest.h>

#include <functional>

/// Runs a test once with the loops for each kind of processor, as far as this machine can.
inline void OnEveryProcessor(const std::function<void()>& test)
{
    using enum Vexmora::Kernels::Processor;
    for (const auto processor : {Any, Sse41, Avx2, Avx512}) {
        SCOPED_TRACE("processor " + std::to_string(int(processor)));
        Vexmora::Kernels::newestProcessor = processor;
        test();
    }
}
