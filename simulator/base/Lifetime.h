#pragma once

/// The life of the simulator's global objects. They are not ordinary statics, because the end of the process would destroy those
/// while a client's threads are still fetching frames. They are destroyed when the file is unloaded instead.
namespace Simulator::Lifetime {

/// Objects are destroyed in the reverse order of these calls.
void DestroyAtUnload(void* object, void (*destroy)(void*));

/// Makes a global object: `static const Picture& bars = Lifetime::UntilUnload(PaintColourBars);`
template <class Make>
auto& UntilUnload(Make make)
{
    using Kind = decltype(make());
    Kind* object = new Kind(make());
    DestroyAtUnload(object, [](void* made) { delete static_cast<Kind*>(made); });
    return *object;
}

/// Says whether a client has the producer open. If the process ends meanwhile, nothing is destroyed.
void SetInUse(bool isInUse);

} // namespace Simulator::Lifetime
