#pragma once

// Texts are UTF-8. These give access to their characters.

#include "framework/Forward.h"

#include <string>
#include <string_view>

namespace Brindle {

/// Broken bytes become U+FFFD.
std::u32string ToCodePoints(std::string_view text);
std::string FromCodePoints(std::u32string_view codePoints);

/// Changes the case character by character, by the same rules on every device.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

} // namespace Brindle
