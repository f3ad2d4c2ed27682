#pragma once

#include "framework/Forward.h"

#include <string>
#include <string_view>

namespace Brindle::Cryptography {

class CryptographyUtils {
public:
    /// The SHA-256 digest as 64 lower-case hexadecimal digits.
    static std::string SHA256(std::string_view data);

    static std::string ToBase64(std::string_view data);
    /// Raises a `FormatException` for what is no Base64.
    static std::string FromBase64(std::string_view text);
};

} // namespace Brindle::Cryptography

namespace Brindle {
using Cryptography::CryptographyUtils;
} // namespace Brindle
