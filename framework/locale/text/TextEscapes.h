#pragma once

#include "framework/Forward.h"

#include <string>
#include <string_view>

namespace Brindle::Locale {

/// Replaces what translators write for characters: \a \b \e \f \n \r \t \v, \x41, \u0041, \cA and \101, and a backslash
/// in front of a sign, which stands for the sign. Any other backslash stays.
std::string Unescape(std::string_view text);
/// The text that `Unescape` turns into this one.
std::string EscapeBackslashes(std::string_view text);

} // namespace Brindle::Locale
