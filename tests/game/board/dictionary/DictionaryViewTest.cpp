#include "tests/game/OnlineTest.h"
#include "tests/game/map/MenusTest.h"

#include "game/ui/popups/Popups.h"

namespace Lexmoor {
namespace {

class DictionaryViewTest : public MenusTest {
protected:
    void SetUp() override { OpenMapAt(12); }
    void Open(std::vector<std::string> words, std::vector<std::string> hidden = {}) {
        PushPopup<IDictionaryView>("DictionaryView", [=](IDictionaryView& view) {
            view.Init(words, DictionaryRequestSource::TILE, FindByPath("settings").at(0), nullptr, hidden);
        });
        Play("wait DictionaryView\nframes 30");
    }
};

TEST_F(DictionaryViewTest, PagesTurnByArrowAndBySwipe) {
    Open({"PLAN", "LOST", "NAP", "GRÜN"}, {"GRÜN"});
    dictionary.Define("PLAN", R"(a scheme\nsomething \u00e0 faire)");
    dictionary.Fail("LOST");
    dictionary.Define("NAP", "");
    Play("wait DictionaryView/loading");
    dictionary.Define("GRÜN", "a colour");
    Play("hidden DictionaryView/loading\nhidden previous\nexpect DictionaryView/word PLAN");
    EXPECT_EQ(TextOf("DictionaryView/definition"), "a scheme\nsomething à faire");

    Play("tap DictionaryView/next\nwait previous\nexpect \"Our dictionary has no entry for this word.\"");
    Play("drag DictionaryView/list -500 0\nhidden DictionaryView/next");
    EXPECT_EQ(TextOf("DictionaryView/word"), "____");
    EXPECT_EQ(TextOf("DictionaryView/definition"), "<align=\"center\">4 letters</align>\n\na colour");
    Play("tap previous\nwait DictionaryView/next\nkey Escape\ngone DictionaryView");

    // Known words need no answer; one alone needs no arrows.
    Open({"PLAN"});
    Play("expect DictionaryView/word PLAN\nhidden DictionaryView/next\nhidden pagination");
}

TEST_F(DictionaryViewTest, ClosesWhileWaitingAndSaysWhenNothingCame) {
    Open({"PLAN"});
    Play("tap DictionaryView/close\ngone DictionaryView");
    dictionary.Fail("PLAN");

    Open({"PLAN"});
    dictionary.Fail("PLAN");
    Play("wait no_words\nhidden DictionaryView/next\nhidden DictionaryView/loading");
}

using OnlineMenusTest = Tests::OnlineTest;

TEST_F(OnlineMenusTest, AFoundWordIsLookedUpAndTheAccountDeleted) {
    GivePlayerAtLevel(27);
    Launch(Network::Offline);
    Launch();
    const std::string account = UserId();
    Player().SetHighestLevelNotCompleted(16);
    Play("tap SagaMapPage/play\nwait wheel\nframes 120\n"
         "swipe wheel/W A S H\nframes 120\ntap top_bar_view/home\nframes 40\n"
         "tap MoreButtonPopup/dictionary\nwait DictionaryView");
    Play("expect DictionaryView/word WASH");
    EXPECT_TRUE(TextOf("DictionaryView/definition").starts_with("Make clean"));
    Play("frames 30\ntap DictionaryView/close\ngone DictionaryView");

    Play("tap MoreButtonPopup/settings\nwait SettingsPopup\nframes 20\ntap delete_account\nwait "
         "ConfirmationPopup\nframes 20\ntap one/confirm");
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_NE(UserId(), account);
    EXPECT_EQ(server.Value("SELECT count(*) FROM users WHERE id = " + account), "0");
}

TEST_F(OnlineMenusTest, ASilentServerHoldsUpNoChangeOfLanguage) {
    GivePlayerAtLevel(27);
    Launch(Network::Offline);
    Launch();
    server.SetFaults(R"([{"method": "GetPartial", "delay": 60}])");
    Play("tap settings\nwait SettingsPopup\nframes 2\ntap puzzle_language\ntap language_es\ntap "
         "CampaignLanguagePopup/confirm\n"
         "wait LanguageLoaderPopup\nframes 180\nwait LanguageLoaderPopup\ngone LanguageLoaderPopup\n"
         "tap SagaMapPage/play\nswipe wheel/S O L");
    server.Kill();
}

} // namespace
} // namespace Lexmoor
