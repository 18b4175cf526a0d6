#pragma once

#include <vexmora/GenApi/INode.h>

namespace Vexmora::GenApi {

/// A node with a value that has a text form.
///
/// Reading and writing throw Exception: VEXMORA_ERR_GENICAM_ACCESS when the feature's access mode forbids it, …_OUT_OF_RANGE for
/// a value beyond its limits or between its steps, …_INVALID_ARGUMENT for a text that is no value, and the device's own code when
/// that refuses. For all kinds of values, verify and ignoreCache mean what they mean here, and the operators =, () and * write
/// with verification and read from the cache.
class VEXMORA_API IValue : virtual public INode
{
public:
    /// The same object as a node.
    virtual INode* GetNode() { return this; }

    /// The value as a text that FromString() accepts. verify also tests it against its limits, ignoreCache reads the device anew.
    virtual GenICam::gcstring ToString(bool verify = false, bool ignoreCache = false) = 0;
    /// Throws Exception, and changes nothing, for a text that is no valid value.
    virtual void FromString(const GenICam::gcstring& value, bool verify = true) = 0;

    /// Whether the next read can be answered without the device.
    virtual bool IsValueCacheValid() const = 0;

    /// Reads the value and tells whether it differs from the one read before through this object. True for the first read and
    /// for values that aren't compared, false when the value can't be read.
    virtual bool IsValueUpdated() = 0;

protected:
    /// Interfaces can't be assigned to each other, since they have no value of their own to copy. `*width = height->GetValue()`
    /// sets one feature to the value of another.
    IValue& operator=(const IValue&) = default;
};

} // namespace Vexmora::GenApi
