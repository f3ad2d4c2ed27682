/*
 * Ties three things together for the language code: an enumeration for settings, the short texts
 * that stand for its values elsewhere, and the culture that goes with such a text.
 * `LanguagesMapping` turns the values into these texts once and from then on compares strings, so
 * a value without a text of its own couldn't be told apart there. A new language needs an
 * enumerator and a text, and an entry in the table behind `CultureOf` if its culture is to be
 * fixed.
 */
#pragma once

#include "framework/core/utils/Culture.h"

#include "engine/base/Enum.h"

#include <string>

namespace Brindle::Locale {

enum class LanguageCode {
    // The numbers are written out and have gaps, 14 to 31 and 41 to 50, so a new enumerator in
    // between doesn't shift the others.
    EnglishIdentifier = 0,
    SpanishIdentifier = 1,
    GermanIdentifier = 2,
    FrenchIdentifier = 3,
    TurkishIdentifier = 4,
    ItalianIdentifier = 5,
    PortugueseIdentifier = 6,
    RussianIdentifier = 7,
    JapaneseIdentifier = 8,
    KoreanIdentifier = 9,
    // This one and the next have the texts "zh" and "tw"; the default fallbacks lead the other
    // Chinese codes to them.
    SimplifiedChineseServerIdentifier = 10,
    TraditionalChineseServerIdentifier = 11,
    DutchIdentifier = 12,
    IndonesianIdentifier = 13,
    ArabicIdentifier = 14,
    BrasilianIdentifier = 31,
    GalicianIdentifier = 32,
    BasqueIdentifier = 33,
    CatalanIdentifier = 34,
    SimplifiedChineseIdentifier = 35,
    TraditionalChineseIdentifier = 36,
    SimplifiedChineseChinaIdentifier = 37,
    TraditionalChineseTaiwanIdentifier = 38,
    TraditionalChineseHongKongIdentifier = 39,
    SimplifiedChineseSingaporeIdentifier = 40,
    TraditionalChineseMacaoIdentifier = 41,
    SpanishMexicoIdentifier = 50,
};
/// The texts are the codes that files, devices and the translations server use.
ENUM_TEXTS(LanguageCode, (EnglishIdentifier, "en"), (SpanishIdentifier, "es"), (GermanIdentifier, "de"),
           (FrenchIdentifier, "fr"), (TurkishIdentifier, "tr"), (ItalianIdentifier, "it"), (PortugueseIdentifier, "pt"),
           (RussianIdentifier, "ru"), (JapaneseIdentifier, "ja"), (KoreanIdentifier, "ko"),
           (SimplifiedChineseServerIdentifier, "zh"), (TraditionalChineseServerIdentifier, "tw"),
           (DutchIdentifier, "nl"), (IndonesianIdentifier, "id"), (ArabicIdentifier, "ar"),
           (BrasilianIdentifier, "pt-br"), (GalicianIdentifier, "gl"), (BasqueIdentifier, "eu"),
           (CatalanIdentifier, "ca"), (SimplifiedChineseIdentifier, "zh-Hans"),
           (TraditionalChineseIdentifier, "zh-Hant"), (SimplifiedChineseChinaIdentifier, "zh-CN"),
           (TraditionalChineseTaiwanIdentifier, "zh-TW"), (TraditionalChineseHongKongIdentifier, "zh-HK"),
           (SimplifiedChineseSingaporeIdentifier, "zh-SG"), (TraditionalChineseMacaoIdentifier, "zh-MO"),
           (SpanishMexicoIdentifier, "es-MX"))

/// How a language writes numbers; unknown codes count as English.
Culture CultureOf(const std::string& languageCode);

} // namespace Brindle::Locale
