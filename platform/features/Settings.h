#pragma once

#include <platform/features/Interfaces.h>

#include <string>

namespace GenApi_3_0 {

class Device;

/// All features that hold settings. Selectors come first: other features may depend on them and not say so.
value_vector SettingsOf(const INodeMap& nodeMap);

/// Names those settings that are locked while the device sends images ("TLParamsLocked"). Empty when it sends none.
std::string LockedWhileStreaming(const Device& device, const INodeMap& nodeMap, const value_vector& settings);

/// The text from which a feature gets the same value again. Floats are told in full, whatever their display precision: a saved
/// exposure time must not come back rounded.
gcstring SettingOf(IValue& feature, bool ignoreCache = false);

} // namespace GenApi_3_0
