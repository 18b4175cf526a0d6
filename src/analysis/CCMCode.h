#pragma once
// The code of a custom colour-correction matrix: its factors as a list with commas, enciphered with AES-256 in CFB mode, in
// hexadecimal digits. Key and initialisation vector come from the build's two pass phrases. A code has no checksum.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Vexmora {

std::string CcmEncryptToHex(std::string_view plain);

/// The text up to its first zero byte. Every code of even length gives some text, one of odd length gives none.
std::optional<std::string> CcmDecryptFromHex(std::string_view hex);

/// The numbers between the commas of a text, written with a decimal point whatever the locale. Blanks in front of a number and
/// anything behind it are skipped. Gives nothing when an entry isn't a number or doesn't fit a float.
std::optional<std::vector<float>> CcmParseFactors(const std::string& plain);

} // namespace Vexmora
