/*
 * Follows popups from the condition that brings them to what they leave behind: announcements, a
 * gift from a link and the list of a draw. The game gets its settings and its player first and is
 * loaded after that, since the features decide from both. Time is moved by setting the date, and
 * the popups are then watched through the script steps or asked for directly at their services.
 */
#include "game/contracts/features/Features.h"
#include "game/features/popups/RewardPopupSpotFeature.h"
#include "tests/game/map/MapTest.h"

using namespace Lexmoor;

using SmallPopupsTest = MapTest;

TEST_F(SmallPopupsTest, AnAnnouncementGoesWithItsTimeOrLeadsToALevel) {
    SetDate("2027-03-02T12:00");
    SwitchOn("feature_announcement_popup");
    // The first end time is 12:10 UTC on the day set above, so ten minutes are left. The second
    // entry has no end, and so shows no counter although it asks for a timer.
    GiveConfig(R"({"feature_announcement_popup": {
        "popup_visuals": {"timer": {"rect": [0, 0, 300, 80], "rotation": [0, 0, 0]}},
        "announcements": [
            {"id": "today", "enabled": true, "popup_visual": "events", "frequency": "only_once",
             "redirection": "play_level", "show_timer": true, "end_ts": 1803989400},
            {"id": "later", "enabled": true, "popup_visual": "events", "frequency": "only_once",
             "redirection": "play_level", "show_timer": true}]}})");
    GivePlayerAtLevel(80);
    Load();
    Play("wait AnnouncementPopup/counter\nframes 30");
    // Exactly the end time: the announcement is over at that second and not one later. From here
    // on only "later" can be shown.
    SetDate("2027-03-02T12:10");
    Play("gone AnnouncementPopup");
    WaitForMap();
    EXPECT_TRUE(Service<IAnnouncementPopupFeature>().TryShowAnnouncementPopup({}, false));
    Play("wait AnnouncementPopup\nframes 30");
    EXPECT_FALSE(IsShown("AnnouncementPopup/counter"));
    Play("tap AnnouncementPopup/go");
    WaitForWheel();
}

TEST_F(SmallPopupsTest, AnAnnouncementOfEachDayComesThoughTheClockWasAhead) {
    SetDate("2027-03-02T12:00"); // a month before what was noted
    SwitchOn("feature_announcement_popup");
    GiveConfig(R"({"feature_announcement_popup": {"announcements": [
        {"id": "daily", "enabled": true, "popup_visual": "events", "frequency": "once_per_day"}]}})");
    // Noted 31 days ahead of the set date. The entry still counts as shown today, but must not
    // block the days up to April.
    GivePlayer(R"({"announcement_popup": {"last_shown": {"daily": 1806667200}}})");
    OpenMapAt(80);
    auto& announcements = Service<IAnnouncementPopupFeature>();
    EXPECT_FALSE(announcements.TryShowAnnouncementPopup({}, false));
    SetDate("2027-03-03T12:01");
    EXPECT_TRUE(announcements.TryShowAnnouncementPopup({}, false));
}

TEST_F(SmallPopupsTest, AGiftLinkIsForWhoeverOpenedIt) {
    GivePlayerAtLevel(70);
    Load();
    const AttrDic table = BalancedGameData()["config"].AsDic()["feature_reward_popup_spot"].AsDic();
    auto& gifts = Service<RewardPopupSpotFeature>();
    // Does what loading a player does, in that order: the saved document first, then the table,
    // then the attempt to show. An empty document stands for a player with nothing saved, so a
    // gift can come only from the link kept in the feature.
    const auto loadPlayer = [&](const AttrDic& document) {
        gifts.Parse(document);
        gifts.InitWithConfig(table);
        return gifts.TryShowRewardPopup({}, OfferPopupSpotType::OnOpenMap, true);
    };
    gifts.HandleDeepLink({.Action = "reward", .Parameters = TextDictionary::FromQuery("spot-id=link")});
    EXPECT_TRUE(loadPlayer({})) << "a restart may come before it is taken";
    // Taking the gift uses up the link, so the next player loaded on this device does not get it.
    gifts.OnGiven("link");
    EXPECT_FALSE(loadPlayer({})) << "another account";
}

TEST_F(SmallPopupsTest, ADrawTellsWhatTakesThePlaceOfATileThatIsOwned) {
    SwitchOn("feature_gacha");
    GivePlayer(R"({"resources": {"tile_heather": 1}})");
    OpenMapAt(60);
    Service<IGachaFeature>().ShowEntries({{"gacha_tiles", 1}});
    Play("wait GachaPoolEntryListPopup/rows/2\nframes 30");
    // The tile already owned is marked and shows 15 of its substitute, while the next row keeps
    // its own prize.
    EXPECT_TRUE(IsShown("rows/1/owned"));
    EXPECT_EQ(TextOf("rows/1/amount"), "15");
    EXPECT_FALSE(IsShown("rows/2/owned"));
    Play("tap GachaPoolEntryListPopup/close\ngone GachaPoolEntryListPopup");
    WaitForMap();
}
