#include "game/rewards/wheel/SpinningWheelManager.h"
#include "game/social/page/SocialCards.h"
#include "tests/game/map/MapTest.h"

namespace Lexmoor {

using SocialPageTest = MapTest;

TEST_F(SocialPageTest, ACardOfALaterVersionDoesNotKeepTheOthersAway) {
    SwitchOn("social_screen");
    GivePlayer(R"({"social_screen": {"show_tutorial": false}})");
    GiveConfig(R"({"social_screen": {"cards": [
        {"id": "guilds", "type": "guilds", "enabled": true, "display_order": 1},
        {"id": "share", "type": "share", "enabled": true, "display_order": 2}]}})");
    OpenMapAt(60);
    Menu().GoToImmediateAllowSame(ItemIdentifier::Social);
    PlayUntil([] { return !Engine::World::Current().FindComponents<SocialShareCardController>().empty(); });
    EXPECT_EQ(Engine::World::Current().FindComponents<SocialFacebookConnectOfferCardController>().size(), 1u);
}

TEST_F(SocialPageTest, WhatIsOpenStaysSoInAnotherPuzzleLanguage) {
    SwitchOn("social_screen");
    GivePlayer(R"({"campaign_language": "de", "language_progression": {"en": {"level": 100}, "de": {"level": 2}}})");
    Load();
    EXPECT_TRUE(Service<SocialScreenModel>().IsOpen());
    EXPECT_TRUE(Service<SpinningWheelManager>().IsPremiumWheelUnlocked());
}

TEST_F(SocialPageTest, AConfigurationWithoutItsTableLeavesItAsItWas) {
    SwitchOn("social_screen");
    GivePlayerAtLevel(100);
    Load();
    auto& page = Service<SocialScreenModel>();
    const size_t cards = page.SocialCards.size();
    page.Parse(Json(R"({"globals": {}})"));
    EXPECT_TRUE(page.IsOpen());
    EXPECT_EQ(page.SocialCards.size(), cards);
}

} // namespace Lexmoor
