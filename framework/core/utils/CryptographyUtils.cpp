/*
 * Wraps OpenSSL's SHA-256 and Base64 functions for strings of arbitrary bytes, with the results in
 * new strings.
 */
#include "framework/core/utils/CryptographyUtils.h"

#include "engine/base/Exception.h"

#include <openssl/evp.h>
#include <openssl/sha.h>

namespace Brindle::Cryptography {

std::string CryptographyUtils::SHA256(std::string_view data) {
    constexpr std::string_view kDigits = "0123456789abcdef";
    unsigned char digest[SHA256_DIGEST_LENGTH];
    ::SHA256(reinterpret_cast<const unsigned char*>(data.data()), data.size(), digest);
    std::string text;
    // The upper four bits come first: the byte 0x3A is written "3a".
    for (const unsigned char byte : digest)
        text.append(1, kDigits[byte >> 4]).append(1, kDigits[byte & 15]);
    return text;
}

std::string CryptographyUtils::ToBase64(std::string_view data) {
    // Each started group of three bytes takes four characters, so 4 bytes need 8. The NUL that
    // OpenSSL adds falls on the string's own terminator.
    std::string text((data.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(data.data()),
                    static_cast<int>(data.size()));
    return text;
}

std::string CryptographyUtils::FromBase64(std::string_view text) {
    // Four characters hold at most three bytes, so the length of the text is always enough.
    std::string data(text.size(), '\0');
    // For "TWE=" the call returns 3; one padding sign is taken off below, which leaves the 2 bytes
    // "Ma".
    const int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(data.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    if (size < 0)
        throw FormatException("The text is no Base64");
    // The library counts the padding.
    data.resize(static_cast<size_t>(size) - (text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0));
    return data;
}

} // namespace Brindle::Cryptography
