#pragma once

#include "framework/locale/text/LocalizeTextKey.h"

#include <string>
#include <string_view>

namespace Lexmoor {

/// The rules for players' names. Lengths count UTF-16 units, as the server's do; no character is cut in two.
class UserNameUtils {
public:
    static constexpr int kMinNameLength = 3;
    static constexpr int kMaxNameLength = 15;
    static constexpr int kShortDisplayLength = 11;

    static bool IsValidName(std::string_view name) { return !name.empty(); }
    /// What a player may type in.
    static bool ValidInputName(std::string_view name);
    /// Tells the player how long a name may be.
    static Brindle::Locale::LocalizeTextKey LengthRule();
    /// A longer name ends in "...".
    static std::string GetShortDisplayName(std::string_view name);

    /// "Guest" and the beginning of the id.
    static std::string GuestName(std::string_view id);
    /// What follows "Guest" in such a name; empty for any other.
    static std::string GuestIdOf(std::string_view name);
};

} // namespace Lexmoor
