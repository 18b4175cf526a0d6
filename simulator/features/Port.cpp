/*
 * Presents a module's memory to clients as blocks of bytes laid over its registers. Reads look in
 * the blocks first and fall through to the registers, while writes go straight to the registers.
 * The description of the features is such a block: Url makes it on demand, places it at a fixed
 * address and answers where it lies. Changing a feature drops the URL, so the next call to Url
 * writes the description anew. Compressed descriptions are kept in a list that ports share, which
 * is why the producer's lock must be held.
 */
#include <simulator/features/Port.h>

#include <platform/os/LetterCase.h>
#include <simulator/base/Failure.h>
#include <simulator/base/Habits.h>
#include <simulator/base/Lifetime.h>
#include <simulator/base/Numbers.h>
#include <simulator/features/Description.h>
#include <simulator/features/Zip.h>

#include <algorithm>

namespace Simulator {
namespace {

constexpr uint64_t descriptionAddress = 0x40000000;

/// A hash of a description for its file name. Clients cache descriptions by that name, so another content needs another name.
uint64_t Fingerprint(std::string_view text)
{
    uint64_t hash = 0xCBF29CE484222325;
    for (const char c : text)
        hash = (hash ^ uint8_t(c)) * 0x100000001B3;
    return hash;
}

// Hides the absent features in a copy, since other ports may share the set. The name comes back
// through the last parameter.
std::string DescriptionFile(const Registers& registers, const Port::Identity& about, std::string& name)
{
    FeatureSet features = registers.Features();
    for (std::string_view feature : Habits::AbsentFeatures(about.module)) {
        if (Feature* absent = features.Find(feature))
            absent->hidden = true;
    }
    const std::string text = WriteDescription(features, {about.model, about.name, registers.IsBigEndian()});
    name = Os::ToLower("sim_" + about.transportType + "_" + Hex(Fingerprint(text)));
    return about.zipped ? Zip(name + ".xml", text) : text;
}

/// Cameras of one kind share their description: it is written and compressed once.
std::string CameraDescriptionFile(const Registers& registers, const Port::Identity& about, std::string& name)
{
    struct Kept
    {
        // Weak, so that a kept file doesn't keep its feature set alive.
        std::weak_ptr<const FeatureSet> features;
        uint32_t habits;
        std::string model, name, file;
    };
    static auto& kept = Lifetime::UntilUnload([] { return std::vector<Kept>(); }); // guarded by the producer's lock
    std::erase_if(kept, [](const Kept& one) { return one.features.expired(); });
    const uint32_t habits = Habits::ThatHideFeatures();
    const auto found = std::ranges::find_if(kept, [&](const Kept& one) {
        // Sets are compared by address, not by content. ChangeFeature makes a new set, so a
        // changed port never gets the file of its unchanged siblings.
        return one.features.lock().get() == &registers.Features() && one.model == about.model && one.habits == habits;
    });
    if (found == kept.end()) {
        std::string file = DescriptionFile(registers, about, name);
        kept.push_back({registers.SharedFeatures(), habits, about.model, name, file});
        return file;
    }
    name = found->name;
    return found->file;
}

} // namespace

// The parameter is empty once it is moved into the registers, so the initial set is fetched back
// from them. This relies on the registers being declared before the other members.
Port::Port(Identity identity, std::shared_ptr<const FeatureSet> features, bool bigEndian)
    : registers(std::move(features), bigEndian)
    , m_identity(std::move(identity))
    , m_initialFeatures(registers.SharedFeatures())
    , m_initial(registers.Save())
{}

// A given URL is forgotten too: with m_url empty, Url makes the description again, and that also
// clears m_hasGivenUrl.
void Port::Reset()
{
    registers.Describe(m_initialFeatures);
    registers.Unpin();
    registers.Restore(m_initial);
    m_url.reset();
    m_blocks.clear();
}

std::string Port::Url()
{
    // A description made under other habits is out of date. A URL from SetUrl is kept whatever the
    // habits are.
    if (!m_url || (!m_hasGivenUrl && m_habits != Habits::ThatHideFeatures()))
        MakeDescription();
    return *m_url;
}

void Port::SetUrl(std::string url)
{
    m_url = std::move(url);
    m_hasGivenUrl = true;
}

void Port::MakeDescription()
{
    std::string name;
    std::string file =
        m_identity.zipped ? CameraDescriptionFile(registers, m_identity, name) : DescriptionFile(registers, m_identity, name);
    m_url = "local:" + name + (m_identity.zipped ? ".zip;" : ".xml;") + Hex(descriptionAddress) + ";" + Hex(file.size());
    m_blocks[descriptionAddress] = std::move(file);
    m_habits = Habits::ThatHideFeatures();
    m_hasGivenUrl = false;
}

size_t Port::Read(uint64_t address, std::span<uint8_t> bytes)
{
    const auto after = m_blocks.upper_bound(address);
    if (after != m_blocks.begin()) {
        const auto& [begin, block] = *std::prev(after);
        // With a block of 1000 bytes, a read of 64 bytes at offset 992 gets the last 8 and answers
        // 8.
        if (address - begin < block.size()) {
            const size_t size = std::min<size_t>(bytes.size(), block.size() - (address - begin));
            std::copy_n(block.data() + (address - begin), size, bytes.begin());
            return size;
        }
    }
    registers.Read(address, bytes);
    return bytes.size();
}

void Port::Write(uint64_t address, std::span<const uint8_t> bytes) { registers.Write(address, bytes); }

void Port::PlaceBytes(uint64_t address, std::string bytes) { m_blocks[address] = std::move(bytes); }

// Edits a copy and hands it over at the end, so a refused change leaves the port as it was.
// Addresses and lengths stay the same, as Describe needs.
void Port::ChangeFeature(std::string_view name, std::string_view change)
{
    auto features = std::make_shared<FeatureSet>(registers.Features());
    Feature* feature = features->Find(name);
    if (!feature)
        Refuse(GC_ERR_INVALID_ID, "No such feature: " + std::string(name));
    constexpr std::string_view entries = "entries=";
    if (change == "hide") {
        feature->hidden = true;
    } else if (change == "RO" || change == "WO" || change == "RW") {
        feature->access = change == "RO" ? Access::ReadOnly : change == "WO" ? Access::WriteOnly : Access::ReadWrite;
    } else if (change.starts_with(entries) && feature->kind == Feature::Kind::Enumeration) {
        std::vector<Entry> chosen;
        // "entries=A,B" has 11 characters: A is taken at 8, B at 10, and 12 ends the loop.
        for (size_t begin = entries.size(); begin <= change.size();) {
            const size_t end = std::min(change.find(',', begin), change.size());
            const std::string_view entry = change.substr(begin, end - begin);
            const auto known = std::ranges::find(feature->entries, entry, &Entry::name);
            // An unknown name gets a number by its place: with 3 entries before, a new name in
            // second place gets 4.
            const auto value = int64_t(feature->entries.size() + chosen.size());
            chosen.push_back(known == feature->entries.end() ? Entry{std::string(entry), value} : *known);
            begin = end + 1;
        }
        feature->entries = std::move(chosen);
    } else {
        Refuse(GC_ERR_INVALID_PARAMETER, "Unknown change: " + std::string(change));
    }
    registers.Describe(std::move(features));
    m_url.reset();
}

} // namespace Simulator
