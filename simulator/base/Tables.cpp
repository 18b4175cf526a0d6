/*
 * Turns tables that are embedded in the binary into lists of features, enumeration entries and
 * pixel formats. Each list is read at its first use, kept in a static reference and destroyed
 * through Lifetime. The rows hold views into the embedded bytes instead of copies, so text costs
 * no allocation and stays valid as long as the binary is loaded. Pixel formats need a second pass,
 * because one code can appear under several names.
 */
#include <simulator/base/Tables.h>

#include <simulator/base/Lifetime.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <utility>

// The files of data/ are compiled in as they are.
#define EMBED(name, file)                                                                                                        \
    asm(".section .rodata\n" #name "Begin: .incbin \"" TABLES "/" file "\"\n" #name "End: .byte 0\n.previous\n");                \
    extern "C" __attribute__((visibility("hidden"))) const char name##Begin[], name##End[];

EMBED(cameraFeatures, "camera_features.tsv")
EMBED(transportFeatures, "transport_features.tsv")
EMBED(enumerations, "enumerations.tsv")
EMBED(pixelFormats, "pixel_formats.tsv")

namespace Simulator {
namespace {

// Cuts the text up to the separator off the front and drops the separator too: "a\tb" gives "a"
// and leaves "b". Without a separator it takes all the rest, so a last line needs no line end.
std::string_view TakeUntil(std::string_view& text, char end)
{
    const size_t position = text.find(end);
    const std::string_view taken = text.substr(0, position);
    text.remove_prefix(position == text.npos ? text.size() : position + 1);
    return taken;
}

/// Calls `use` with these columns of every row. The first line tells the columns' names.
template <size_t count, class Use>
void ForEachRow(const char* begin, const char* end, const std::string_view (&names)[count], Use&& use)
{
    std::string_view text(begin, size_t(end - begin));
    std::array<size_t, count> wanted{};
    std::string_view headings = TakeUntil(text, '\n');
    // Columns are found by their headings, so their order in the table is free and columns that
    // nobody asks for are passed over.
    for (size_t column = 0; !headings.empty(); ++column) {
        const auto name = std::ranges::find(names, TakeUntil(headings, '\t'));
        if (name != std::end(names))
            wanted[size_t(name - names)] = column;
    }
    std::vector<std::string_view> columns;
    while (!text.empty()) {
        std::string_view line = TakeUntil(text, '\n');
        columns.clear();
        while (!line.empty())
            columns.push_back(TakeUntil(line, '\t'));
        std::array<std::string_view, count> row;
        // A line that ends early, or whose last column is empty, yields fewer columns than the
        // headings have. Those columns read as empty texts.
        for (size_t i = 0; i < count; ++i)
            row[i] = wanted[i] < columns.size() ? columns[wanted[i]] : std::string_view();
        use(row);
    }
}

uint64_t Number(std::string_view text)
{
    const int base = text.starts_with("0x") ? 16 : 10;
    if (base == 16)
        text.remove_prefix(2);
    // from_chars leaves the value alone when it finds no digits, so an empty column counts as 0.
    uint64_t value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value, base);
    return value;
}

constexpr uint64_t gevNamespace = 1, pfncNamespace = 4;

std::vector<PixelFormat> ReadPixelFormats(Transport transport)
{
    std::vector<PixelFormat> formats;
    struct Other
    {
        size_t index;
        int64_t value;
    };
    std::vector<Other> others; ///< formats whose name belongs to another transport
    ForEachRow(pixelFormatsBegin, pixelFormatsEnd, {"value", "name", "code", "gev_code", "pfnc_code"}, [&](const auto& row) {
        const auto& [value, name, code, gev, pfnc] = row;
        if (name == "UNKNOWN" || name == "NONE")
            return;
        const bool prefersGev = transport == Transport::GigEVision;
        const std::string_view own = prefersGev ? gev : pfnc;
        PixelFormat& format = formats.emplace_back();
        format.name = name;
        // The transport's own code comes first, then a borrowed one: GigE Vision's, the PFNC's,
        // and at last the general column. If all are empty the code is 0.
        format.code = Number(!own.empty() ? own : !gev.empty() ? gev : !pfnc.empty() ? pfnc : code);
        // The namespace follows the column that the code came from. A USB3 Vision format with
        // nothing but a GigE Vision code therefore gets the GigE Vision namespace.
        format.codeNamespace = (own.empty() ? !gev.empty() : prefersGev) ? gevNamespace : pfncNamespace;
        format.registerValue = format.code ? int64_t(format.code) : int64_t(Number(value));
        if (own.empty() && format.code)
            others.push_back({formats.size() - 1, int64_t(Number(value))});
    });
    // Of two names for one code a camera offers its own transport's.
    for (const Other& other : others) {
        // Codes are cleared while the loop runs, and later formats are counted against what is
        // left. If two borrowed names share a code that no other format has, the first loses it
        // and the second, now alone, keeps it. The loser is still listed, with the table's value
        // in its register so that entries stay distinct.
        PixelFormat& format = formats[other.index];
        if (std::ranges::count(formats, format.code, &PixelFormat::code) > 1) {
            format.sharedCode = std::exchange(format.code, 0);
            format.registerValue = other.value;
        }
    }
    return formats;
}

std::vector<FeatureRow> ReadFeatures()
{
    std::vector<FeatureRow> features;
    ForEachRow(cameraFeaturesBegin, cameraFeaturesEnd, {"member", "interface", "enum_type", "family", "comment"},
               [&](const auto& row) {
                   features.push_back({"Camera", row[0], row[1], row[2], row[3], row[4]});
               });
    ForEachRow(transportFeaturesBegin, transportFeaturesEnd, {"class", "member", "interface", "enum_type", "comment"},
               [&](const auto& row) {
                   features.push_back({row[0], row[1], row[2], row[3], {}, row[4]});
               });
    return features;
}

std::vector<EntryRow> ReadEntries()
{
    std::vector<EntryRow> entries;
    ForEachRow(enumerationsBegin, enumerationsEnd, {"type", "entry", "value"}, [&](const auto& row) {
        entries.push_back({row[0], row[1], int64_t(Number(row[2]))});
    });
    // The binary searches in EntriesOf need this order. The sort must be stable, or the entries of
    // one enumeration would lose the order of the table.
    std::ranges::stable_sort(entries, {}, &EntryRow::enumeration);
    return entries;
}

} // namespace

const std::vector<FeatureRow>& FeatureTable()
{
    static const auto& features = Lifetime::UntilUnload(ReadFeatures);
    return features;
}

std::span<const EntryRow> EntriesOf(std::string_view enumeration)
{
    static const auto& entries = Lifetime::UntilUnload(ReadEntries);
    const auto begin = std::ranges::lower_bound(entries, enumeration, {}, &EntryRow::enumeration);
    // An unknown enumeration gives an empty span, as both searches end at the same place.
    return {begin, std::ranges::upper_bound(begin, entries.end(), enumeration, {}, &EntryRow::enumeration)};
}

const std::vector<PixelFormat>& PixelFormats(Transport transport)
{
    static const auto& gev = Lifetime::UntilUnload([] { return ReadPixelFormats(Transport::GigEVision); });
    static const auto& pfnc = Lifetime::UntilUnload([] { return ReadPixelFormats(Transport::Usb3Vision); });
    // CoaXPress shares the list that was read for USB3 Vision, since ReadPixelFormats treats only
    // GigE Vision differently.
    return transport == Transport::GigEVision ? gev : pfnc;
}

const PixelFormat* FindPixelFormat(Transport transport, int64_t registerValue)
{
    const std::vector<PixelFormat>& formats = PixelFormats(transport);
    const auto found = std::ranges::find(formats, registerValue, &PixelFormat::registerValue);
    return found == formats.end() ? nullptr : &*found;
}

} // namespace Simulator
