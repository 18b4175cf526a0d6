#pragma once

#include <simulator/features/Registers.h>

#include <memory>

namespace Simulator {

/// The memory of one module as clients reach it: registers, the description of the features, and blocks of other bytes.
/// Whoever holds the producer's lock may use it.
class Port
{
public:
    struct Identity
    {
        std::string path; ///< how commands name the module: "SimGEV/Cam0/remote"
        std::string id, module, name, model, transportType;
        bool zipped = false; ///< cameras send their description compressed
    };

    Port(Identity identity, std::shared_ptr<const FeatureSet> features, bool bigEndian);

    const Identity& About() const { return m_identity; }

    /// Where the description is: "local:NAME;ADDRESS;LENGTH". Makes it when it is asked for first.
    std::string Url();

    /// Fills what it can of the bytes, answers how many.
    size_t Read(uint64_t address, std::span<uint8_t> bytes);
    void Write(uint64_t address, std::span<const uint8_t> bytes);

    void SetUrl(std::string url);
    void PlaceBytes(uint64_t address, std::string bytes);
    /// Changes the description: "hide", "RO", "WO", "RW" or "entries=A,B".
    void ChangeFeature(std::string_view feature, std::string_view change);

    /// Takes the present values as those after switching on.
    void KeepAsInitial() { m_initial = registers.Save(); }
    const Registers::Snapshot& Initial() const { return m_initial; }
    /// Everything as after switching on, whatever clients and commands did.
    void Reset();

    Registers registers;

private:
    void MakeDescription();

    Identity m_identity;
    std::shared_ptr<const FeatureSet> m_initialFeatures;
    Registers::Snapshot m_initial;
    std::optional<std::string> m_url;
    uint32_t m_habits = 0; ///< those under which the description was made
    bool m_hasGivenUrl = false;
    std::map<uint64_t, std::string> m_blocks;
};

} // namespace Simulator
