#pragma once

// Texts are UTF-8. These give access to their characters.

#include "framework/Forward.h"

#include <string>
#include <string_view>
#include <vector>

namespace Brindle {

/// Broken bytes become U+FFFD.
std::u32string ToCodePoints(std::string_view text);
std::string FromCodePoints(std::u32string_view codePoints);

/// The characters as a reader sees them: a letter with its accents is one, and so is a flag or a family of emoji.
std::vector<std::string> SplitCharacters(std::string_view text);
size_t CountCharacters(std::string_view text);
/// At most `count` of these from the start.
std::string FirstCharacters(std::string_view text, size_t count);

/// Changes the case character by character, by the same rules on every device.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

bool IsLetter(char32_t character);
/// "Straße" is "Strasse", and "Élan" is "Elan".
std::string WithoutAccents(std::string_view text);

} // namespace Brindle
