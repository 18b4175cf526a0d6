#pragma once

#include <string>
#include <string_view>

namespace Simulator {

/// A zip archive with one compressed file.
std::string Zip(std::string_view fileName, std::string_view content);

} // namespace Simulator
