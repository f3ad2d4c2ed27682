/*
 * Checks how versions are read, compared, hashed and written, and how presets are found by key and
 * type. Text that is no version gives the zero version instead of an exception. A version read
 * from text keeps that text for writing, while comparing and hashing go by its numbers.
 */
#include "framework/core/utils/AppVersion.h"
#include "framework/core/utils/RuntimeSettings.h"

#include <gtest/gtest.h>

#include <unordered_set>

using namespace Brindle;

TEST(AppVersion, ReadsTwoToFourNumbers) {
    // An empty part counts as 0, but signs, spaces, letters, a lone number, a fifth part and a
    // number too large for an int make the whole text invalid.
    const std::pair<const char*, AppVersion> cases[] = {
        {"1.2.3.4", {1, 2, 3, 4}},
        {"1.2", {1, 2}},
        {"1..2", {1, 0, 2}},
        {".5", {0, 5}},
        {"1.2.", {1, 2}},
        {"5", {}},
        {"", {}},
        {"1.2.3.4.5", {}},
        {"1.2b", {}},
        {" 1.2", {}},
        {"1.+2", {}},
        {"1.-2", {}},
        {"1.99999999999", {}},
    };
    for (const auto& [text, version] : cases) {
        EXPECT_EQ(AppVersion(text), version) << text;
        // The text comes back as it was read: "1..2" equals 1.0.2 and is still written "1..2".
        EXPECT_EQ(AppVersion(text).ToString(), version == AppVersion() ? "0.0" : text);
    }
    // Numbers decide, not characters: 10 is above 9, and missing parts count as 0.
    EXPECT_GT(AppVersion("1.10"), AppVersion("1.9.5"));
    EXPECT_TRUE(AppVersion(1, 10) > "1.9.5" && AppVersion(1, 10) == "1.10.0.0");
}

TEST(AppVersion, TheZeroVersionStaysWhatItIs) {
    EXPECT_EQ(AppVersion(1, 0).Parse("2.0").ToString(), "2.0");
    // Parsing on the zero version gives the zero version, whatever the text says.
    EXPECT_EQ(AppVersion().Parse("2.0"), AppVersion());
}

TEST(AppVersion, IsAKeyByItsNumbers) {
    // Equal versions must share a hash, so it cannot be taken from the kept text.
    EXPECT_TRUE((std::unordered_set<AppVersion>{AppVersion(1, 2)}.contains(AppVersion("1.2.0"))));
}

TEST(AppVersion, WritesTextThatReadsBack) {
    for (const AppVersion& version : {AppVersion(1, 2, 0, 4), AppVersion(1, 2, 3), AppVersion(3, 0), AppVersion(-1, 2)})
        EXPECT_EQ(AppVersion(version.ToString()), version);
    // The zero in the middle must be written, or the 4 would be read back as the third number.
    EXPECT_EQ(AppVersion(1, 2, 0, 4).ToString(), "1.2.0.4");
}

TEST(RuntimeSettings, GivesPresetsByType) {
    EXPECT_EQ(RuntimeSettings::Get("key", 3), 3);
    RuntimeSettings::SetDefault("key", 7);
    RuntimeSettings::Set("key", 9);
    EXPECT_EQ(RuntimeSettings::Get("key", 3), 7);
    // An int preset is not turned into a bool; the type's default comes back. A double does serve
    // a request for a float, as the last check shows.
    EXPECT_EQ(RuntimeSettings::Get<bool>("key"), false);

    RuntimeSettings::SetDefault("server", "x");
    RuntimeSettings::SetDefault("speed", 1.5);
    EXPECT_EQ(RuntimeSettings::Get<std::string>("server"), "x");
    EXPECT_EQ(RuntimeSettings::Get("server", "local"), "x");
    EXPECT_EQ(RuntimeSettings::Get("client", "local"), "local");
    EXPECT_EQ(RuntimeSettings::Get<float>("speed"), 1.5f);
}
