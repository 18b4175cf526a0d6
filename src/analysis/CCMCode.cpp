/*
 * Turns the text of a matrix into hexadecimal digits and back, and reads the numbers out of that
 * text. Both directions share one template, which derives key and vector from the pass phrases on
 * each call. Apart from an odd length, decryption notices no damage to a code: a caller learns of
 * it from the parser, or from the count of numbers it gives.
 */
#include <analysis/CCMCode.h>

#include <analysis/CCMPhrases.h>

#include <cryptopp/aes.h>
#include <cryptopp/modes.h>
#include <cryptopp/sha.h>

#include <array>
#include <cerrno>
#include <clocale>
#include <cstdlib>

namespace Vexmora {

namespace {

using Cipher = CryptoPP::CFB_Mode<CryptoPP::AES>;
using Digest = std::array<CryptoPP::byte, CryptoPP::SHA256::DIGESTSIZE>;

Digest DigestOf(std::string_view phrase)
{
    Digest digest;
    CryptoPP::SHA256().CalculateDigest(digest.data(), reinterpret_cast<const CryptoPP::byte*>(phrase.data()), phrase.size());
    return digest;
}

/// `Direction` is Cipher::Encryption or Cipher::Decryption.
template <class Direction>
std::string Process(std::string_view input)
{
    const Digest key = DigestOf(ccmKeyPhrase), vector = DigestOf(ccmVectorPhrase); // of which the cipher takes 16 bytes
    Direction cipher(key.data(), key.size(), vector.data());
    std::string output(input.size(), '\0');
    if (!input.empty())
        cipher.ProcessData(reinterpret_cast<CryptoPP::byte*>(output.data()),
                           reinterpret_cast<const CryptoPP::byte*>(input.data()), input.size());
    return output;
}

locale_t ClassicLocale()
{
    static const locale_t classic = newlocale(LC_ALL_MASK, "C", nullptr);
    return classic;
}

} // namespace

std::string CcmEncryptToHex(std::string_view plain)
{
    constexpr std::string_view digits = "0123456789abcdef";
    std::string hex;
    // The byte is unsigned because a negative one would index in front of the digits. 0xA7 gives
    // 10 and 7, hence "a7".
    for (const unsigned char byte : Process<Cipher::Encryption>(plain))
        hex += {digits[byte / 16], digits[byte % 16]};
    return hex;
}

std::optional<std::string> CcmDecryptFromHex(std::string_view hex)
{
    if (hex.size() % 2 != 0)
        return std::nullopt;
    std::string bytes;
    for (size_t i = 0; i < hex.size(); i += 2) {
        const char pair[] = {hex[i], hex[i + 1], '\0'};
        bytes += char(strtol_l(pair, nullptr, 16, ClassicLocale()));
    }
    const std::string plain = Process<Cipher::Decryption>(bytes);
    return plain.substr(0, plain.find('\0'));
}

std::optional<std::vector<float>> CcmParseFactors(const std::string& plain)
{
    std::vector<float> factors;
    // Empty entries are skipped: "1,,2" gives two numbers, and an empty text gives an empty list,
    // which isn't a failure.
    for (size_t at = plain.find_first_not_of(','); at != plain.npos; at = plain.find_first_not_of(',', plain.find(',', at))) {
        const char* entry = &plain[at];
        char* end = nullptr;
        // strtof_l never sets errno back to 0, so an old ERANGE would look like a failure of this
        // entry.
        errno = 0;
        const float factor = strtof_l(entry, &end, ClassicLocale());
        if (end == entry || errno == ERANGE)
            return std::nullopt;
        factors.push_back(factor);
    }
    return factors;
}

} // namespace Vexmora
