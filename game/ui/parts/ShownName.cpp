#include "game/ui/parts/ShownName.h"

#include "game/model/player/PlayerModel.h"
#include "game/model/player/UserNameUtils.h"

#include "framework/core/utils/StringUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/locale/text/RtlTextLabelExtensions.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/ui/canvas/Text.h"

#include <unordered_map>

namespace Lexmoor {
namespace {

constexpr const char* kDots = "..."; // where a long name was cut

/// A keycap's frame would lie on the next letter. What was found out is kept: a list of friends is sorted by these
/// names.
bool IsShowable(const std::string& text) {
    static std::unordered_map<std::string, bool> known;
    const auto [entry, isNew] = known.try_emplace(text);
    if (isNew)
        entry->second = CanShow(text) && text.find("\u20e3") == std::string::npos;
    return entry->second;
}

/// What is left of a character that the fonts can't show: of an emoji nothing, of a letter with a rare mark the letter.
std::string RestOf(const std::string& character) {
    const std::u32string letter = ToCodePoints(character).substr(0, 1);
    return IsLetter(letter[0]) && CanShow(FromCodePoints(letter)) ? FromCodePoints(letter) : "";
}

std::string WithoutBoxes(const std::string& name) {
    if (IsShowable(name))
        return name;
    std::string shown;
    for (const std::string& character : SplitCharacters(name))
        if (character != " " || !shown.ends_with(' '))
            shown += IsShowable(character) ? character : RestOf(character);
    shown = StringUtils::Trim(shown);
    return shown.empty() || shown == kDots ? Locale::LocalizeTextKey("profile.nameless").Localize() : shown;
}

} // namespace

void ShowName(Text& label, const std::string& name) {
    Locale::TextLabelExtensions::Set(label, EscapeMarkup(ShownName(name)), false); // its place has chosen the side
}

void ShowPlayerName(Text& label) { ShowName(label, Service<PlayerModel>().Name()); }

std::string ShownName(const std::string& name) {
    std::string shown = WithoutBoxes(TypedName(name));
    // Among texts that run the other way, dots at the end would stand at the beginning.
    const bool isRightToLeft = Locale::RtlTextLabelExtensions::IsRtlInput(shown);
    if (shown.ends_with(kDots) && isRightToLeft != Locale::TextLabelExtensions::IsRightToLeft())
        shown += isRightToLeft ? "\u200f" : "\u200e";
    return shown;
}

std::string TypedName(const std::string& name) {
    const std::string guestId = UserNameUtils::GuestIdOf(name);
    return guestId.empty() ? name : Locale::LocalizeTextKey("profile.guest").AddParamText(guestId).Localize();
}

} // namespace Lexmoor
