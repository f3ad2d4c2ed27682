/*
 * Checks how a mapping leads language codes to supported ones, which settings it refuses and which
 * culture goes with a code. Codes without a usable fallback end at English.
 */
#include "framework/locale/LanguagesMapping.h"

#include "engine/base/Exception.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Locale;
using enum LanguageCode;
using testing::ElementsAre;

TEST(LanguagesMapping, LeadsEveryLanguageToASupportedOne) {
    const LanguagesMapping mapping({EnglishIdentifier, SpanishIdentifier, BrasilianIdentifier},
                                   {{PortugueseIdentifier, BrasilianIdentifier}, {BasqueIdentifier, FrenchIdentifier}});
    EXPECT_EQ(mapping.GetFallback("pt"), "pt-br");
    EXPECT_EQ(mapping.GetFallback("eu"), "en") << "the fallback itself isn't supported";
    EXPECT_EQ(mapping.FindFallback({"sv-SE", "sv"}), "en");
    EXPECT_EQ(mapping.FindFallback({"pt-BR", "pt"}), "pt-br");
    // Both "pt" and "pt-br" lead to "pt-br", which is listed once, at the place of the first.
    EXPECT_THAT(mapping.GetFallbacks({"pt", "es", "pt-br"}), ElementsAre("pt-br", "es"));

    const LanguagesMapping usual({EnglishIdentifier, SpanishIdentifier},
                                 LanguagesMapping::DefaultConfiguredFallbackLanguages());
    EXPECT_EQ(usual.GetFallback("eu"), "es");
}

TEST(LanguagesMapping, RefusesConfusingSettings) {
    EXPECT_THROW(LanguagesMapping({EnglishIdentifier, EnglishIdentifier}, {}), Exception);
    EXPECT_THROW(LanguagesMapping({}, {}), Exception);
    // Two entries for one language are refused even when they name the same fallback.
    EXPECT_THROW(LanguagesMapping({SpanishIdentifier},
                                  {{BasqueIdentifier, SpanishIdentifier}, {BasqueIdentifier, SpanishIdentifier}}),
                 Exception);
}

TEST(LanguageCode, KnowsHowLanguagesWriteNumbers) {
    EXPECT_EQ(CultureOf("de").DecimalSign, ",");
    EXPECT_EQ(CultureOf("xx").Name, "en-US");
    // This code takes the current culture, while an unknown one such as "xx" gets "en-US".
    EXPECT_EQ(CultureOf("zh-CN").Name, Culture::Current().Name);
}
