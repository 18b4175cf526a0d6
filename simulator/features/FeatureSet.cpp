#include <simulator/features/FeatureSet.h>

#include <algorithm>

namespace Simulator {

void FeatureSet::Add(Feature feature)
{
    const size_t index = m_features.size();
    if (feature.place == Feature::Place::Memory) {
        feature.address = m_end;
        m_end += (feature.length + 7) / 8 * 8;
        m_byAddress.push_back(index);
    }
    m_byName.emplace(feature.name, index);
    m_features.push_back(std::move(feature));
}

Feature* FeatureSet::Find(std::string_view name)
{
    const auto found = m_byName.find(name);
    return found == m_byName.end() ? nullptr : &m_features[found->second];
}

std::optional<size_t> FeatureSet::IndexAt(uint64_t address) const
{
    auto after = std::ranges::upper_bound(m_byAddress, address, {}, [this](size_t index) { return m_features[index].address; });
    if (after == m_byAddress.begin())
        return {};
    const Feature& feature = m_features[*--after];
    return address < feature.address + feature.length ? std::optional(*after) : std::nullopt;
}

} // namespace Simulator
