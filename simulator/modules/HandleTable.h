#pragma once

#include <simulator/base/Failure.h>

#include <memory>
#include <vector>

namespace Simulator {

/// Whatever a client holds a handle of.
class Object : public std::enable_shared_from_this<Object>
{
public:
    virtual ~Object() = default;
    void* handle = nullptr;
};

template <class Kind>
std::shared_ptr<Kind> Share(Kind& object)
{
    return std::static_pointer_cast<Kind>(object.shared_from_this());
}

/// Gives objects their handles. A handle is never used again, so that an old one is always recognised.
class HandleTable
{
public:
    template <class Kind>
    std::shared_ptr<Kind> Add(std::shared_ptr<Kind> object)
    {
        if (m_free.empty()) {
            m_free.push_back(m_slots.size());
            m_slots.emplace_back();
        }
        const size_t index = m_free.back();
        m_free.pop_back();
        Slot& slot = m_slots[index];
        object->handle = reinterpret_cast<void*>(++slot.uses << slotBits | (index + 1));
        slot.object = object;
        return object;
    }

    /// The object behind a handle. Raises Failure when the handle is unknown, closed or of another kind.
    template <class Kind>
    Kind& Find(void* handle) const
    {
        const size_t index = Index(handle);
        Object* object = index < m_slots.size() ? m_slots[index].object.get() : nullptr;
        Kind* wanted = object && object->handle == handle ? dynamic_cast<Kind*>(object) : nullptr;
        if (!wanted)
            Refuse(GC_ERR_INVALID_HANDLE, "Invalid handle");
        return *wanted;
    }

    void Remove(const Object& object)
    {
        const size_t index = Index(object.handle);
        m_free.push_back(index);
        m_slots[index].object.reset();
    }

private:
    static constexpr int slotBits = 24;

    struct Slot
    {
        std::shared_ptr<Object> object;
        uintptr_t uses = 0;
    };

    static size_t Index(void* handle) { return (reinterpret_cast<uintptr_t>(handle) & ((uintptr_t{1} << slotBits) - 1)) - 1; }

    std::vector<Slot> m_slots;
    std::vector<size_t> m_free;
};

} // namespace Simulator
