/*
 * Checks when an interstitial is due, with tiers read from inline JSON and the time passed in as a
 * number, so no test has to wait. Ended levels, shown adverts and the time since the restart
 * decide the answer.
 */
#include "game/adverts/config/InterstitialsFrequencyModel.h"
#include "game/adverts/interstitial/InterstitialPacing.h"
#include "game/model/utils/Documents.h"
#include "tests/support/Warnings.h"

#include <gtest/gtest.h>

namespace {

using namespace Lexmoor;

InterstitialsFrequencyModel Tiers(const std::string& json) {
    return InterstitialsFrequencyModel(Documents::FromJson(json).AsList());
}

TEST(PacingTest, IntervalsGrowAndTheLastOneStays) {
    const auto tiers = Tiers(R"([{"levels": [1, 50], "cooldown": 0, "frequency": [1, 3]}])");
    InterstitialPacing pacing;
    pacing.Restart(&tiers, 20, 0);
    // True acts as one more ended level: 0 + 1 reaches the first interval of 1.
    EXPECT_TRUE(pacing.IsDue(&tiers, 20, 0, true));
    EXPECT_FALSE(pacing.IsDue(&tiers, 20, 1'000'000, false)); // no cooldown means never by time alone
    pacing.OnLevelEnded();
    EXPECT_TRUE(pacing.IsDue(&tiers, 20, 0, false));

    // The second interval, 3, holds for each later advert: two ended levels are too few unless the
    // flag adds the third.
    for (int advert = 0; advert < 3; ++advert) {
        pacing.OnShown(&tiers, 20, 0);
        pacing.OnLevelEnded();
        pacing.OnLevelEnded();
        EXPECT_FALSE(pacing.IsDue(&tiers, 20, 0, false));
        EXPECT_TRUE(pacing.IsDue(&tiers, 20, 0, true));
        pacing.OnLevelEnded();
        EXPECT_TRUE(pacing.IsDue(&tiers, 20, 0, false));
    }
}

TEST(PacingTest, ACooldownLetsAnAdvertComeSooner) {
    const auto tiers = Tiers(R"([{"levels": [1, 50], "cooldown": 240, "frequency": [3]}])");
    InterstitialPacing pacing;
    pacing.Restart(&tiers, 20, 1000);
    // No level has ended, so time alone decides: 1000 + 240 = 1240.
    EXPECT_FALSE(pacing.IsDue(&tiers, 20, 1239, false));
    EXPECT_TRUE(pacing.IsDue(&tiers, 20, 1240, false));
}

TEST(PacingTest, ALevelWithoutATierIsLoggedAndPacedAllTheSame) {
    const auto tiers = Tiers(R"([{"levels": [1, 50], "cooldown": 0, "frequency": []}])");
    // An empty frequency list falls back to an interval of 3.
    EXPECT_EQ(tiers.GetVideoShowInterval(5, 50), 3);
    const Tests::ExpectedLog warning("Interstitial tier for level 51 was not found. Return default Interstitial Tier.");
    EXPECT_EQ(tiers.GetCooldown(51), 240);
}

} // namespace
