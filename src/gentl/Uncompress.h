#pragma once

#include <string>

namespace Vexmora {

/// The text in a zip archive with one file, or in a zlib stream. It may come from a camera.
/// @throws Exception: it is damaged, cut or far too large
std::string UncompressGenICamXML(const std::string& data);

} // namespace Vexmora
