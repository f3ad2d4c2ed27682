/*
 * Checks which seasonal skin the game wears on a given date, and which splash screen and logo the
 * device keeps for its next start. Most of the tests give a config or a player, set the date, load
 * the game and then ask the model or EventSkinManager. What has to be ready before the load is
 * therefore given first. The last test also reads the stored preferences directly, because they
 * outlast a run.
 */
#include "game/events/skins/EventSkinManager.h"
#include "game/events/skins/EventsSkinsModel.h"
#include "game/ui/loading/SkeletalLoader.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "engine/base/Preferences.h"

using namespace Lexmoor;

namespace {

class SkinsTest : public Tests::LoadedGameTest {
protected:
    static const EventSkinData& Skin() { return Service<IEventsSkinsModel>().CurrentSkinData(); }
};

} // namespace

TEST_F(SkinsTest, DressTheGameForItsSeasonsInAnyYear) {
    SetDate("2045-12-24T12:00");
    Load();
    EXPECT_EQ(Skin().Id, "winter_2045");
    EXPECT_EQ(Skin().SquirrelAssetData->Json, "seasons/squirrel_winter");
    // Goes week by week and stops after 20, so a skin that never ended would fail the check below
    // instead of looping forever.
    for (int weeks = 0; weeks < 20 && Skin().Id == "winter_2045"; ++weeks)
        LetDaysPass(7);
    EXPECT_NE(Skin().Id, "winter_2045") << "it ends";
}

TEST_F(SkinsTest, OpenByThePlayersOwnClockAndTheFirstRowFirst) {
    // 2027-03-01 00:00, as a clock on the wall shows it.
    GiveConfig(R"({"liveops_skin": {"liveops_skin": [
        {"id": "never", "rules": {"start_time": {"timestamp": 1}}},
        {"id": "spring", "rules": {"start_time": {"timestamp": 1803859200, "local": true}, "end_time": {"timestamp": 1903859200}}},
        {"id": "always", "rules": {"end_time": {"timestamp": 1903859200}}},
        {"id": "default", "logo": "mine"}]}})");
    SetDate("2027-02-28T23:59");
    Load();
    EXPECT_EQ(Service<IEventsSkinsModel>().DefaultSkinData().Logo, "mine");
    EXPECT_EQ(Skin().Id, "always");
    // One day on it is 23:59 on March 1, so the local start at midnight has passed.
    LetDaysPass(1);
    EXPECT_EQ(Skin().Id, "spring");
}

TEST(EventsSkinsModelTest, AnIdStandsOnce) {
    EventsSkinsModel skins;
    // Two rows with the id "default" make the whole table invalid, so parsing throws rather than
    // keeping one of them.
    EXPECT_THROW(
        skins.Parse(Documents::FromJson(R"({"liveops_skin": {"liveops_skin": [{"id": "default"}, {"id": "default"}]}})")
                        .AsDic()),
        InvalidDataException);
}

TEST_F(SkinsTest, TheTitleScreenShowsTheWorldOfWhoeverPlaysNow) {
    const auto picture = [] { return EventSkinManager().SplashScreen().Id; };
    GivePlayerAtLevel(20);
    Load();
    Player().LevelCompleted(20, 3);
    Load();
    const std::string first = picture();
    for (const int level : {300, 2001}) { // of other accounts; the last one has won all levels
        GivePlayerAtLevel(level);
        SaveGivenPlayer();
        Load();
        EXPECT_NE(picture(), first) << level;
    }
}

TEST_F(SkinsTest, TheDeviceRemembersThemForTheNextStart) {
    // A key that was not stored yet reads as an empty object, so polling can begin before the game
    // has written anything.
    const auto picture = [](const char* key) {
        return Json(Preferences::GetText(key).value_or("{}"))["splash_screen"].AsDic().GetValue("id").ToString();
    };
    // The window is 140,800 seconds long, from March 1 00:00 to March 2 15:06 UTC. Noon on March 1
    // lies inside it, and three days later it is over.
    GiveConfig(R"({"liveops_skin": {"liveops_skin": [{"id": "default"},
        {"id": "spring", "splash_screen": "worlds/garden_dawn", "logo": "worlds/garden_noon", "rules": {
            "start_time": {"timestamp": 1803859200}, "end_time": {"timestamp": 1804000000}}}]}})");
    GivePlayerAtLevel(20);
    SetDate("2027-03-01T12:00");
    Load();
    PlayUntil([&] { return picture("event_skin") == "worlds/garden_dawn"; });
    Player().LevelCompleted(20, 3);
    const std::string world = picture("default_event_skin");
    EXPECT_NE(world, "");
    // While the season runs its own pictures go before the player's world, which is kept under the
    // other key.
    EXPECT_EQ(EventSkinManager().SplashScreen().Id, "worlds/garden_dawn");
    EXPECT_EQ(EventSkinManager().Logo().Id, "worlds/garden_noon");
    Player().SetCampaignLanguage("de");
    EXPECT_NE(picture("default_event_skin"), world) << "the German journey begins in the first world";
    Player().SetCampaignLanguage("en");
    EXPECT_EQ(picture("default_event_skin"), world);

    LetDaysPass(3);
    PlayUntil([&] { return picture("event_skin") == world; });
    EXPECT_EQ(EventSkinManager().SplashScreen().Id, world) << "between the seasons it is the player's world";
    Preferences::SetText("event_skin", "{");
    // Has to exist before the call that logs. Broken text then gives a logo without an id instead
    // of an error.
    const Tests::ExpectedLog log("What the device knows of the skin can't be read");
    EXPECT_EQ(EventSkinManager().Logo().Id, "");
}
