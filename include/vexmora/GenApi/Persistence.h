#pragma once

#include <vexmora/GenApi/INodeMap.h>
#include <vexmora/GenApi/IPersistScript.h>
#include <vexmora/GenICam/GCStringVector.h>

#include <iosfwd>
#include <memory>

namespace GenApi_3_0 {
class CFeatureBag;
}

namespace Vexmora::GenApi {

/// The settings of a camera, to be saved and loaded again, into the same or another camera:
///
///     CFeatureBag bag;
///     bag.StoreToBag(&camera->GetNodeMap());
///     std::ofstream("camera.new") << bag;
///     std::rename("camera.new", "camera.txt");
///
/// The text has no end mark, so a file that was cut off loads like a whole one: write a new file and rename it, as above.
/// examples/SaveSettings.cpp also tests whether there is anything to write, and whether writing and reading have worked.
///
/// Save and load while the camera isn't acquiring: meanwhile features such as the width and the pixel format are locked, and
/// missing from what is saved. The camera says which features are settings. Some cameras name none; others name their IP address
/// and user name too, and loading into a second camera copies these.
///
/// Copies share their content.
class VEXMORA_API CFeatureBag : public IPersistScript
{
public:
    CFeatureBag();

    /// A text of the client's own for the head of the file. It isn't read back.
    void SetInfo(GenICam::gcstring& info) override;
    /// Adds one feature, under every setting of its selectors; nothing where it can't be written, as while it is locked. Throws
    /// Exception when it is unbound or can't be read, after what can be read was added.
    void PersistFeature(IValue& item) override;

    /// Replaces the content with all streamable features that can be read and written, as the device tells them now. Returns the
    /// number of entries, at most maximum unless that is negative. The log has a warning for each feature that the device refuses
    /// to tell, one that names the features which "TLParamsLocked" locks during an acquisition (not what a camera locks in ways
    /// of its own), and one when the camera marks no feature as a setting. Throws Exception without a node map or when the device
    /// stops answering, be it for a second; the content stays as it was then.
    int64_t StoreToBag(INodeMap* nodeMap, int maximum = -1);

    /// Sets all features of the bag. What doesn't fit is named in errors, or without them in the log; the others are set all the
    /// same. True when none failed.
    /// With verify only what differs is written, and all features are read back after the last write, those that differ being set
    /// again: true then means that the camera is as saved. Without it nothing notices when one setting clips another, as binning
    /// does with the width.
    /// Throws Exception without a node map or when the device stops answering, be it for a second; some features are set then.
    bool LoadFromBag(INodeMap* nodeMap, bool verify = true, GenICam::gcstring_vector* errors = nullptr);

    /// Whether both hold the same features with the same values.
    bool operator==(const CFeatureBag& other) const;

    /// The GenApi layer's own bag.
    void* GetFeatureBagHandle() const;

private:
    std::shared_ptr<GenApi_3_0::CFeatureBag> m_bag;
};

/// Writes the bag as text, one feature per line. A value with a line feed in it can't be read back.
VEXMORA_API std::ostream& operator<<(std::ostream& stream, const CFeatureBag& bag);
/// Replaces the bag's content. Throws Exception when the stream doesn't begin like a saved bag. A last line that was cut off
/// before its value is left out, and the stream has failed then.
VEXMORA_API std::istream& operator>>(std::istream& stream, CFeatureBag& bag);

/// Skips lines that begin with "#".
VEXMORA_API std::istream& EatComments(std::istream& stream);

} // namespace Vexmora::GenApi
