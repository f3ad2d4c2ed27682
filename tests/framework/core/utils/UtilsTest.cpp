/*
 * Checks enum descriptions, a SHA-256 hash, random identifiers, and case changes on text that may
 * hold broken UTF-8.
 */
#include "framework/core/utils/CryptographyUtils.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/Unicode.h"

#include <gmock/gmock.h>

using namespace Brindle;

namespace {

enum class Slot { None, Top, Side = 7 };
ENUM_TEXTS(Slot, (None, ""), (Top, "top_slot"), (Side, "side_slot"))

} // namespace

TEST(EnumUtils, ConvertsDescriptionsBothWays) {
    EXPECT_EQ(EnumUtils::GetDescription(Slot::Side), "side_slot");
    EXPECT_EQ(EnumUtils::GetDescription(Slot::None, "nowhere"), "nowhere");
    // No enumerator has the value 3, so the given default comes back.
    EXPECT_EQ(EnumUtils::GetDescription(static_cast<Slot>(3), "odd"), "odd");
    EXPECT_EQ(EnumUtils::FromDescription<Slot>("side_slot"), Slot::Side);
    // The lookup respects case, and an unknown text gives None instead of an exception.
    EXPECT_EQ(EnumUtils::FromDescription<Slot>("Side_Slot"), Slot::None);
}

TEST(CryptographyUtils, HashesText) {
    EXPECT_EQ(CryptographyUtils::SHA256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(RandomUtils, MakesRandomIdentifiers) {
    const std::string uuid = RandomUtils::GetUuid();
    // The fixed 4 is the version of a random UUID, and the digit from 8 to b holds its variant
    // bits.
    EXPECT_THAT(uuid, testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_NE(uuid, RandomUtils::GetUuid());
    EXPECT_THAT(RandomUtils::GetUuid("N"), testing::MatchesRegex("[0-9a-f]{32}"));
}

TEST(Unicode, ChangesCaseByCharacterAndSurvivesBrokenBytes) {
    // "ß" has no single capital in this mapping; it stays, since one character is exchanged for
    // one.
    EXPECT_EQ(ToUpper("straße, ñ"), "STRAßE, Ñ");
    EXPECT_EQ(ToLower("ÇA ДА"), "ça да");
    // The stray byte gives one replacement character, and the two bytes of a cut-off sequence give
    // one together, not one each.
    EXPECT_EQ(FromCodePoints(ToCodePoints("a\xFF\xE2\x82")), "a\uFFFD\uFFFD");
}
