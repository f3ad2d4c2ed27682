/*
 * Finds the number culture for a language code in two steps: the text becomes a `LanguageCode`,
 * and a fixed table turns that into a culture name. Several languages share a culture, as
 * Galician, Basque and Catalan do with "es-ES".
 */
#include "framework/locale/LanguageCode.h"

#include "framework/core/utils/EnumUtils.h"

#include <map>

namespace Brindle::Locale {
namespace {

const std::map<LanguageCode, const char*>& CultureInfoIdentifier() {
    using enum LanguageCode;
    // Built on the first call and deliberately not deleted, so the reference stays good even while
    // other statics are being destroyed.
    static const auto& names = *new std::map<LanguageCode, const char*>{
        {EnglishIdentifier, "en-US"},
        {SpanishIdentifier, "es-ES"},
        {GermanIdentifier, "de-DE"},
        {FrenchIdentifier, "fr-FR"},
        {TurkishIdentifier, "tr-TR"},
        {ItalianIdentifier, "it-IT"},
        {PortugueseIdentifier, "pt-PT"},
        {RussianIdentifier, "ru-RU"},
        {JapaneseIdentifier, "ja-JP"},
        {KoreanIdentifier, "ko-KR"},
        {SimplifiedChineseServerIdentifier, "zh-CN"},
        {TraditionalChineseServerIdentifier, "zh-CN"},
        {DutchIdentifier, "nl-NL"},
        {IndonesianIdentifier, "id-ID"},
        {ArabicIdentifier, "ar-SA"},
        {BrasilianIdentifier, "pt-BR"},
        {GalicianIdentifier, "es-ES"},
        {BasqueIdentifier, "es-ES"},
        {CatalanIdentifier, "es-ES"},
        {SimplifiedChineseIdentifier, "zh-CN"},
        {TraditionalChineseIdentifier, "zh-CN"},
        {SpanishMexicoIdentifier, "es-MX"},
    };
    return names;
}

} // namespace

Culture CultureOf(const std::string& languageCode) {
    const auto name = CultureInfoIdentifier().find(EnumUtils::FromDescription<LanguageCode>(languageCode));
    // "es-MX" gives the culture of that name. "zh-TW" is a known code without an entry in the
    // table, so it gets the current culture.
    return name == CultureInfoIdentifier().end() ? Culture::Current() : Culture::FromName(name->second);
}

} // namespace Brindle::Locale
