#pragma once

#include <platform/features/Interfaces.h>

#include <cstdint>

namespace GenApi_3_0 {

class Device;

/// The settings of a camera as pairs of names and texts, to be saved and loaded into the same or another camera.
/// A feature under selectors has an entry for each of their settings. The selectors have entries as well: first where they stand,
/// then every move, also those that put them back. So every feature is loaded under the settings that it was saved under,
/// whether or not its description names the selectors that it depends on.
class CFeatureBag
{
public:
    void SetInfo(const gcstring& info) { m_info = info; }

    /// Adds one feature, under every setting of its selectors. Raises what can't be read, after the rest was added.
    void PersistFeature(IValue& feature);

    /// Fills the bag with all streamable features that can be read and written, as the device tells them now. Returns the number
    /// of entries, at most `limit` unless that is negative. What can't be stored gives a message that begins with the feature's
    /// name, and one message names all that is locked while the device streams; the rest is stored all the same. Raises a failure
    /// when the device stops answering, be it for a second, and leaves the bag as it was.
    int64_t StoreToBag(INodeMap* nodeMap, int limit = -1, gcstring_vector* errors = nullptr);

    /// Sets the features in the order of the entries, and in further rounds those that failed: limits depend on each other.
    /// With `verify` what reads as saved isn't written, and all features are read back after the last write of a round, so that
    /// one which a later entry has changed is set again too; true then means that the camera is as saved. Without it, true means
    /// that no write failed. Every entry that fails for good gives a message that begins with its name; the others are set all
    /// the same. A selector ends on its last entry; it stands where it stood before when that fails, or when the bag moves it
    /// only to reach other features. Raises a failure when the device stops answering.
    bool LoadFromBag(INodeMap* nodeMap, bool verify = true, gcstring_vector* errors = nullptr);

    /// Whether both hold the same entries.
    bool operator==(const CFeatureBag& other) const { return m_names == other.m_names && m_values == other.m_values; }

    // The content, for those who write and read it as a stream: entry i of the values belongs to entry i of the names.

    gcstring_vector& Names() { return m_names; }
    gcstring_vector& Values() { return m_values; }
    const gcstring_vector& Names() const { return m_names; }
    const gcstring_vector& Values() const { return m_values; }
    const gcstring& Info() const { return m_info; }

private:
    gcstring Save(IValue& feature, const Device& device);
    void Add(IValue& feature);

    gcstring_vector m_names;
    gcstring_vector m_values;
    gcstring m_info;
    std::size_t m_bytes = 0; // that the present saving has gone through, kept or not
};

} // namespace GenApi_3_0
