#pragma once
// Plain loops, compiled once for each kind of processor. All copies give the same bytes.

#include <algorithm>

namespace Vexmora::Kernels {

/// Kinds of processors, each with longer vectors than the one before.
enum class Processor { Any, Sse41, Avx2, Avx512 };

/// The newest kind whose copies are used. Tests lower it to see the others at work.
inline Processor newestProcessor = Processor::Avx512;

inline Processor ThisProcessor()
{
#if defined(__x86_64__)
    const Processor found = __builtin_cpu_supports("avx512vbmi") ? Processor::Avx512
                            : __builtin_cpu_supports("avx2")     ? Processor::Avx2
                            : __builtin_cpu_supports("sse4.1")   ? Processor::Sse41
                                                                 : Processor::Any;
    return std::min(found, newestProcessor);
#else
    return Processor::Any;
#endif
}

template <auto Function>
struct Copies;

/// The copies of one function. "flatten" brings everything that the function calls into the copy, so that the compiler
/// makes vectors of all of it for that processor.
template <class... Arguments, void (*Function)(Arguments...)>
struct Copies<Function>
{
    static void Any(Arguments... arguments) { Function(arguments...); }
#if defined(__x86_64__)
    [[gnu::target("sse4.1"), gnu::flatten]] static void Sse41(Arguments... arguments) { Function(arguments...); }
    [[gnu::target("avx2"), gnu::flatten]] static void Avx2(Arguments... arguments) { Function(arguments...); }
    [[gnu::target("avx512bw,avx512vl,avx512vbmi"), gnu::flatten]] static void Avx512(Arguments... arguments)
    {
        Function(arguments...);
    }
#endif
};

/// The copy of a function for this machine's processor. Where they are given, it is `WideFunction` if the processor's vectors
/// have 64 bytes, and `MediumFunction` if they have 32.
template <auto Function, auto WideFunction = Function, auto MediumFunction = Function>
auto ForThisProcessor()
{
    switch (ThisProcessor()) {
#if defined(__x86_64__)
    case Processor::Avx512:
        return Copies<WideFunction>::Avx512;
    case Processor::Avx2:
        return Copies<MediumFunction>::Avx2;
    case Processor::Sse41:
        return Copies<Function>::Sse41;
#endif
    default:
        return Copies<Function>::Any;
    }
}

} // namespace Vexmora::Kernels
