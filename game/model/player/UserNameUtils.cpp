/*
 * Checks the length of typed names, shortens names for display, and builds and recognises guest
 * names. Lengths are counted in UTF-16 units through UnitsOf, while the guest functions count
 * bytes.
 */
#include "game/model/player/UserNameUtils.h"

#include "framework/core/utils/Unicode.h"

namespace Lexmoor {
namespace {

constexpr std::string_view kGuest = "Guest";
constexpr size_t kGuestIdLength = 6;

int UnitsOf(std::string_view text) {
    int units = 0;
    // A code point above 0xFFFF takes a surrogate pair, so three letters and U+1F600 count 5.
    for (const char32_t codePoint : Brindle::ToCodePoints(text))
        units += codePoint > 0xFFFF ? 2 : 1;
    return units;
}

} // namespace

bool UserNameUtils::ValidInputName(std::string_view name) {
    const int length = UnitsOf(name);
    return length >= kMinNameLength && length <= kMaxNameLength;
}

Brindle::Locale::LocalizeTextKey UserNameUtils::LengthRule() {
    return Brindle::Locale::LocalizeTextKey("profile.name_error")
        .AddParamValue(kMinNameLength)
        .AddParamValue(kMaxNameLength);
}

std::string UserNameUtils::GetShortDisplayName(std::string_view name) {
    // A name is saved in its short form, which must not grow each time.
    if (name.ends_with("...") && UnitsOf(name) <= kShortDisplayLength + 3)
        return std::string(name);
    // Ten letters and a two-unit emoji show why a short form is returned as it is: the cut gives
    // ten letters and "...", 13 units, and another pass through this loop would add a dot.
    std::string shown;
    int length = 0;
    for (const auto& character : Brindle::SplitCharacters(name)) {
        length += UnitsOf(character);
        if (length > kShortDisplayLength)
            return shown + "...";
        shown += character;
    }
    return shown;
}

std::string UserNameUtils::GuestName(std::string_view id) {
    return std::string(kGuest).append(id.substr(0, kGuestIdLength));
}

std::string UserNameUtils::GuestIdOf(std::string_view name) {
    // Exactly six lower-case hex digits must follow: "Guest12ab9f" gives "12ab9f", "Guest12AB9F"
    // gives nothing.
    const bool isGuest = name.starts_with(kGuest) && name.size() == kGuest.size() + kGuestIdLength &&
                         name.find_first_not_of("0123456789abcdef", kGuest.size()) == name.npos;
    return isGuest ? std::string(name.substr(kGuest.size())) : "";
}

} // namespace Lexmoor
