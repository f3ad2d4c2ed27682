#include "tests/support/Warnings.h"

#include "framework/core/logging/Error.h"
#include "framework/locale/table/Localization.h"
#include "framework/locale/table/LocalizedStringFormatter.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Locale;

namespace {

using Options = Localization::Options;

class LocalizationTest : public testing::Test {
protected:
    LocalizationTest() {
        table.Language = "en";
        table.Set("play", "Play");
        table.Set("empty", "");
        table.Set("score", "{1}: {0} points");
    }

    Localization table;
};

TEST_F(LocalizationTest, LooksTextsUpInEveryDecoration) {
    const struct {
        Options options;
        const char* key;
        const char* defaultText;
        const char* text;
        bool isFound;
    } cases[] = {
        {Options::None, "play", "Start", "Play", true},
        {Options::None, "none", "Start", "Start", false},
        {Options::None, "none", "", "none", false},
        {Options::None, "", "", "", false},
        {Options::None, "empty", "Start", "", true},
        {Options::ShowKeys, "play", "", "en<play>", true},
        {Options::ShowKeys, "none", "Start", "en<none>", true},
        {Options::ShowKeys, "empty", "", "", true},
        {Options::ShowPlaceholderMarkers, "play", "", "Play", true},
        {Options::ShowPlaceholderMarkers, "none", "", "!none!", false},
        {Options::ShowPadding, "play", "", "WWWWWW", true},
    };
    for (const auto& expected : cases) {
        table.FormatOptions = expected.options;
        std::string text;
        EXPECT_EQ(table.TryGet(expected.key, text, expected.defaultText), expected.isFound) << expected.key;
        EXPECT_EQ(text, expected.text) << expected.key;
    }
}

TEST_F(LocalizationTest, PaddingLeavesRoomForLongerLanguages) {
    EXPECT_EQ(LocalizedStringFormatter::Padding("0123456789").size(), 13u);
    EXPECT_EQ(LocalizedStringFormatter::Padding("é").size(), 2u);
    EXPECT_EQ(LocalizedStringFormatter::Padding("😀").size(), 3u);
}

TEST_F(LocalizationTest, ReportsMissingKeysWhenAsked) {
    EXPECT_EQ(table.Get("none"), "none"); // silently
    table.ReportMissingKeys = true;
    const Tests::ExpectedLog log("[Localization] Localization not set for key 'none' in language 'en'");
    EXPECT_EQ(table.Get("none"), "none");
}

TEST_F(LocalizationTest, FillsPlaceholders) {
    EXPECT_EQ(table.GetWithParams("score", {1200, "Ann"}), "Ann: 1200 points");
    std::vector<std::string> params{"7", "play"};
    EXPECT_EQ(table.GetWithLocalizedParams("score", params), "Play: 7 points");
    EXPECT_THROW(table.GetWithParams("score", {1}), FormatException);
}

TEST_F(LocalizationTest, TellsThePlayerOfErrors) {
    ErrorHandling::Error error("for the log");
    error.ClientMsg = "It broke";
    EXPECT_EQ(table.Get(error, "Oops"), "Oops");
    error.ClientLocalize = "none";
    EXPECT_EQ(table.Get(error, "Oops"), "It broke");
    error.ClientLocalize = "play";
    EXPECT_EQ(table.Get(error, "Oops"), "Play");
}

} // namespace
