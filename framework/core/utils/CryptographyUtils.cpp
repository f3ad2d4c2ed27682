#include "framework/core/utils/CryptographyUtils.h"

#include <openssl/sha.h>

namespace Brindle::Cryptography {

std::string CryptographyUtils::SHA256(std::string_view data) {
    constexpr std::string_view kDigits = "0123456789abcdef";
    unsigned char digest[SHA256_DIGEST_LENGTH];
    ::SHA256(reinterpret_cast<const unsigned char*>(data.data()), data.size(), digest);
    std::string text;
    for (const unsigned char byte : digest)
        text.append(1, kDigits[byte >> 4]).append(1, kDigits[byte & 15]);
    return text;
}

} // namespace Brindle::Cryptography
