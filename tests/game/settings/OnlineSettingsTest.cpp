/*
 * Plays two paths through the menus against a test server: looking up a found word and then
 * deleting the account, and changing the puzzle language while the server is slow. Faults set on
 * the server hold or delay single methods, so that waiting screens can be observed.
 */
#include "tests/game/OnlineTest.h"

namespace Lexmoor {
namespace {

using OnlineSettingsTest = Tests::OnlineTest;

TEST_F(OnlineSettingsTest, AFoundWordIsLookedUpAndTheAccountDeleted) {
    GivePlayerAtLevel(27);
    ServeLevel(16, R"({"letters": ["W", "A", "S", "H"],
        "board": [["", "", "H", ""], ["", "", "A", ""], ["W", "A", "S", "H"], ["A", "", "", ""], ["S", "A", "W", ""]]})");
    Launch(Network::Offline);
    Launch();
    // Kept from before the deletion, to compare with the new account and to look for the old row.
    const std::string account = UserId();
    Player().SetHighestLevelNotCompleted(16);
    Play("tap SagaMapPage/play\nwait wheel\nframes 120\n"
         "swipe wheel/W A S H\nframes 120\ntap top_bar_view/home\nframes 40\n"
         "tap MoreButtonPopup/dictionary\nwait DictionaryView");
    Play("expect DictionaryView/word WASH");
    EXPECT_TRUE(TextOf("DictionaryView/definition").starts_with("Make clean"));
    Play("frames 30\ntap DictionaryView/close\ngone DictionaryView");

    // Held so that LoadingBlocker is sure to be seen. Clearing the faults lets the removal finish,
    // after which the game loads a second time.
    server.SetFaults(R"([{"method": "RemoveUser", "held": true}])");
    Play("tap MoreButtonPopup/settings\nwait SettingsPopup\nframes 20\ntap delete_account\nwait "
         "ConfirmationPopup\nframes 20\ntap one/confirm\nwait LoadingBlocker");
    server.SetFaults("[]");
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_NE(UserId(), account);
    EXPECT_EQ(server.Value("SELECT count(*) FROM users WHERE id = " + account), "0");
}

TEST_F(OnlineSettingsTest, ASilentServerHoldsUpNoChangeOfLanguage) {
    GivePlayerAtLevel(27);
    Launch(Network::Offline);
    Launch();
    server.SetFaults(R"([{"method": "GetPartial", "delay": 60}])");
    // The loader is still up after 180 frames, then has to go away and leave level 1 playable.
    Play("tap settings\nwait SettingsPopup\nframes 2\ntap puzzle_language\ntap language_es\ntap "
         "CampaignLanguagePopup/confirm\n"
         "wait LanguageLoaderPopup\nframes 180\nwait LanguageLoaderPopup\ngone LanguageLoaderPopup\n"
         "wait level_1\ntap SagaMapPage/play\nwait wheel");
    server.Kill();
}

} // namespace
} // namespace Lexmoor
