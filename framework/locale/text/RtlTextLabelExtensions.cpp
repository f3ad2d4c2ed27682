/*
 * Gives a label its text together with the direction and alignment that suit it. A text counts as
 * right-to-left only when the active language does and it has such a letter outside of tags, so a
 * Latin name in an Arabic game still runs from the left. The manager must be injected before any
 * call that asks for the language.
 */
#include "framework/locale/text/RtlTextLabelExtensions.h"

#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/LanguageCode.h"
#include "framework/locale/table/Localization.h"

#include "engine/ui/canvas/Text.h"

#include <unicode/uchar.h>

namespace Brindle::Locale {
namespace {

bool IsRtlLanguage(const std::string& language) {
    return EnumUtils::FromDescription<LanguageCode>(language) == LanguageCode::ArabicIdentifier;
}

bool IsRtlLetter(char32_t character) {
    const auto code = static_cast<UChar32>(character);
    // Digits and punctuation fail the alphabetic test, so a text made only of them keeps running
    // from the left.
    const UCharDirection direction = u_charDirection(code);
    return u_isalpha(code) && (direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC);
}

} // namespace

void RtlTextLabelExtensions::InjectMembers(Dependency::Injector& injector) { injector.Required(_localizationManager); }

void RtlTextLabelExtensions::SetText(Text& label, const std::string& text,
                                     bool overrideHorizontalAlignmentForRtlTexts) {
    TextStyle style = label.Style();
    style.isRightToLeft = IsRtlText(text);
    const auto wrongSide = style.isRightToLeft ? HorizontalAlignment::Left : HorizontalAlignment::Right;
    // Only a label on the opposite side moves: a left one goes right for an Arabic text and back
    // left for a Latin one, while a centred one stays.
    if (overrideHorizontalAlignmentForRtlTexts && style.horizontal == wrongSide)
        style.horizontal = style.isRightToLeft ? HorizontalAlignment::Right : HorizontalAlignment::Left;
    label.SetStyle(style);
    label.SetText(text);
}

bool RtlTextLabelExtensions::IsRightToLeft() const {
    // There may be no table yet; until then nothing counts as right-to-left.
    const auto* table = _localizationManager->Localization();
    return table && IsRtlLanguage(table->Language);
}

bool RtlTextLabelExtensions::IsRtlText(const std::string& text) const { return IsRightToLeft() && IsRtlInput(text); }

bool RtlTextLabelExtensions::IsRtlInput(std::string_view input) {
    bool isInTag = false;
    for (const char32_t character : ToCodePoints(input)) {
        if (character == '<')
            isInTag = true;
        else if (character == '>')
            isInTag = false;
        else if (!isInTag && IsRtlLetter(character))
            return true;
    }
    return false;
}

} // namespace Brindle::Locale
