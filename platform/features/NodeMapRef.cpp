/*
 * Builds a node map from plain or zipped XML, in a file or in memory, and hands out shares of it.
 * The loaders differ in the factory they make and the device name they pass; Load does the rest.
 * The mutex is held briefly around the members, while building and releasing a map run outside it.
 */
#include <platform/features/NodeMapRef.h>

namespace GenApi_3_0 {

using GenICam_3_0::AccessException;
using GenICam_3_0::RuntimeException;

namespace {

constexpr const char* otherName = "Device"; // for all maps that don't get the reference's own name

CNodeMapFactory FromFile(const gcstring& file) { return {ContentType::Xml, file}; }
CNodeMapFactory FromText(const gcstring& text) { return {ContentType::Xml, text.c_str(), text.size()}; }

CNodeMapFactory Join(CNodeMapFactory target, CNodeMapFactory injected)
{
    target.AddInjectionData(injected);
    return target;
}

} // namespace

template <class MakeFactory>
void CNodeMapRef::Load(const gcstring& deviceName, MakeFactory&& makeFactory)
{
    const auto requireNone = [this] {
        if (m_map)
            Throw<RuntimeException>("Node map already created");
    };
    {
        // A first check, so that a load that can't succeed fails before the slow work.
        const std::lock_guard lock(m_mutex);
        requireNone();
    }
    auto map = makeFactory().CreateNodeMap(deviceName, m_lock); // slow, so it runs without the mutex
    // Another thread may have loaded a map meanwhile, so the check is repeated under the mutex
    // that covers the assignment. The later map is then dropped.
    const std::lock_guard lock(m_mutex);
    requireNone();
    m_map = std::move(map);
}

void CNodeMapRef::LoadXMLFromFile(const gcstring& file)
{
    Load(DeviceName(), [&] { return FromFile(file); });
}

void CNodeMapRef::LoadXMLFromFileInject(const gcstring& file, const gcstring& injected)
{
    Load(otherName, [&] { return Join(FromFile(file), FromFile(injected)); });
}

void CNodeMapRef::LoadXMLFromString(const gcstring& text)
{
    Load(DeviceName(), [&] { return FromText(text); });
}

void CNodeMapRef::LoadXMLFromStringInject(const gcstring& text, const gcstring& injected)
{
    Load(otherName, [&] { return Join(FromText(text), FromText(injected)); });
}

void CNodeMapRef::LoadXMLFromZIPData(const void* data, std::size_t size)
{
    Load(otherName, [&] { return CNodeMapFactory(ContentType::ZippedXml, data, size); });
}

void CNodeMapRef::LoadXMLFromZIPFile(const gcstring& file)
{
    Load(otherName, [&] { return CNodeMapFactory(ContentType::ZippedXml, file); });
}

void CNodeMapRef::Release()
{
    std::shared_ptr<NodeMap> map;
    {
        const std::lock_guard lock(m_mutex);
        // Of two concurrent calls one gets the map; the other finds null and does nothing.
        map.swap(m_map);
        if (map)
            m_deviceName = otherName;
    }
    if (map)
        map->Release();
}

std::shared_ptr<NodeMap> CNodeMapRef::Share() const
{
    const std::lock_guard lock(m_mutex);
    return m_map;
}

std::shared_ptr<NodeMap> CNodeMapRef::operator->() const
{
    // The returned share keeps the map alive for the whole expression, even if another thread
    // releases the reference meanwhile.
    auto map = Share();
    if (!map)
        Throw<AccessException>("Feature not present (reference not valid)");
    return map;
}

gcstring CNodeMapRef::DeviceName() const
{
    const std::lock_guard lock(m_mutex);
    return m_deviceName;
}

} // namespace GenApi_3_0
