/*
 * Plays an event that starts with a popup in a level, puts a key on the board, counts keys towards
 * a prize and reveals a proverb as they come. KeyTest::Begin sets the date, switches the feature
 * on and enters a level, after which the start popup has to be waited for. Points are then given
 * straight through the feature service, while the popups are driven by scripts.
 */
#include "game/collections/catch_the_key/CatchTheKeyFeature.h"
#include "tests/game/board/BoardTest.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

#include "engine/base/ColorText.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

using namespace Lexmoor;

namespace {

int Count(const std::string& text, const std::string& part) {
    int count = 0;
    for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at + part.size()))
        ++count;
    return count;
}

class KeyTest : public MapTest {
protected:
    /// The key comes on Thursdays.
    void Begin(const std::string& date = "2027-03-04T12:00") {
        SetDate(date);
        SwitchOn("feature_catch_the_key");
        GivePlayer(R"({"resources": {"gold": 100}})");
        OpenMapAt(60);
        PlayFor(1);
        Map().PlayNextLevel();
    }
    static CatchTheKeyFeature& Key() { return Service<CatchTheKeyFeature>(); }
};

} // namespace

TEST(CatchTheKeySentence, AppearsInShares) {
    const CatchTheKeySentence sentence("some_key", "ab cde, fghij", {" ", ","});
    // The sentence has ten letters besides its separators, shared among four points: 2.5, 5, 7.5
    // and 10 become 3, 5, 8 and 10. Letters gained since before fade in: points 2 after 1 leaves
    // 10 - 5 = 5 hidden and 5 - 3 = 2 fading.
    const struct {
        int points, before, hidden, fading;
    } cases[] = {{0, 0, 10, 0}, {1, 0, 7, 3}, {2, 1, 5, 2}, {3, 3, 2, 0}, {4, 3, 0, 2}};
    for (const auto& [points, before, hidden, fading] : cases) {
        const std::string text = sentence.GetText(points, 4, before, 0.5f, *ParseColor("#112233"));
        EXPECT_EQ(Count(text, "<b>_</b>"), hidden) << points;
        EXPECT_EQ(Count(text, "<color=#11223380>"), fading) << points;
    }
    EXPECT_EQ(sentence.GetText(4, 4, 4, 1, kWhite), "ab cde, fghij");
}

TEST_F(KeyTest, BeginsWithALevelAndEndsWithItsReward) {
    Begin();
    Play("wait CatchTheKeyStartPopup");
    EXPECT_EQ(Key().TilesModified, 1) << "the board was there already";
    Play("tap ok\ngone CatchTheKeyStartPopup");
    // The event lasts a day, 86400 seconds, of which the test has used only a few.
    EXPECT_GT(Key().SecondsLeft(), 86000) << "the player is reminded";
    for (int i = 0; i < 5; ++i)
        Key().RewardPoint(true);
    Play("tap CatchTheKeyButton\nwait CatchTheKeyEventPopup\nwait RewardsAnimationPopupView");
    // Begin gave 100 gold, and the prize is 60.
    EXPECT_EQ(Owned("gold"), 160);
    EXPECT_TRUE(Key().IsCompleted());
    EXPECT_FALSE(Key().SecondsLeft());
    Reopen();
    PlayFor(1);
    EXPECT_TRUE(Key().IsCompleted());
    Play("background 86400");
    PlayFor(2);
    EXPECT_FALSE(Key().RunningEvent());
}

TEST_F(KeyTest, ShowsItsProverbForAsLongAsThePlayerWants) {
    Begin();
    Play("wait CatchTheKeyStartPopup\ntap ok\ngone CatchTheKeyStartPopup\nframes 60\n"
         "tap CatchTheKeyButton\nwait CatchTheKeyEventPopup\nframes 8");
    PressBackKeyBlindly();
    Play("frames 30");
    EXPECT_FALSE(IsShown("CatchTheKeyEventPopup"));
}

TEST_F(BoardTest, NoKeyLiesInAnEventsLevel) {
    SetDate("2027-03-04T12:00");
    SwitchOn("feature_catch_the_key");
    GivePlayerAtLevel(60);
    Open({Stop()}, 60);
    const auto keys = [this] { return Board().Collectibles().GetAllCollectibles().size(); };
    // Started by hand; without a running event the final zero would prove nothing.
    ASSERT_TRUE(
        Service<CatchTheKeyFeature>().TryShowPopup([](UI::UIScreen&) {}, OfferPopupSpotType::OnStartLevel, false));
    Play("wait CatchTheKeyStartPopup\ntap ok\ngone CatchTheKeyStartPopup");
    EXPECT_EQ(keys(), 1u);
    Leave();
    // The key was not caught, so only this change can account for its absence when the level is
    // entered again.
    Mode().KeepsLevels = false;
    Enter(60);
    EXPECT_EQ(keys(), 0u);
}

TEST_F(KeyTest, WearsItsUsualSkinWhenItsOwnIsMissing) {
    GiveConfig(R"({"feature_catch_the_key": {"schedule": {"skin_id": "carnival"}}})");
    // It has to be in place before the event starts and looks for its skin.
    const Tests::ExpectedLog log("CatchTheKeySkin carnival not found");
    Begin();
    Play("wait CatchTheKeyStartPopup");
    EXPECT_NE(Key().RunningEvent()->Skin.StartPopupTitle, "");
}

TEST_F(KeyTest, BlanksAloneRunFromTheRightInArabic) {
    Begin();
    Speak("ar");
    Play("wait CatchTheKeyStartPopup\ntap ok\ngone CatchTheKeyStartPopup\n"
         "tap CatchTheKeyButton\nwait CatchTheKeyEventPopup");
    // No key has been caught, so the quote has no letters to take a direction from; it has to come
    // from the language.
    EXPECT_TRUE(FindByPath("CatchTheKeyEventPopup/quote/text").at(0)->Get<Text>()->Style().isRightToLeft);
}

/// The last key comes while the popup still counts the others.
TEST_F(KeyTest, LandsWhileTheOthersAreCounted) {
    Begin();
    Play("wait CatchTheKeyStartPopup\ntap ok\ngone CatchTheKeyStartPopup");
    for (int i = 0; i < 4; ++i)
        Key().RewardPoint(true);
    Play("tap CatchTheKeyButton\nwait CatchTheKeyEventPopup\nframes 45");
    // Forty-five frames are too few to finish the count, so the fifth key arrives in the middle of
    // it.
    EXPECT_EQ(Key().UnseenPoints(), 4);
    Key().RewardPoint(true);
    Play("wait RewardsAnimationPopupView\nexpect CatchTheKeyEventPopup 5/5");
    EXPECT_EQ(Owned("gold"), 160);
}

/// The table may change on the same day.
TEST_F(KeyTest, PaysOnceHoweverManyKeysItAsksFor) {
    // Puts a new goal into the table, reopens the game and keeps the popup open for 90 frames, in
    // which a due prize would be paid.
    const auto open = [this](int keysToCatch) {
        GiveConfig(R"({"feature_catch_the_key": {"schedule": {"objects_to_complete": )" + std::to_string(keysToCatch) +
                   "}}}");
        Reopen();
        WaitForMap();
        PlayFor(1);
        Map().PlayNextLevel();
        WaitForWheel();
        PlayFor(1);
        Play("tap CatchTheKeyButton\nwait CatchTheKeyEventPopup\nframes 90");
    };
    Begin();
    Play("wait CatchTheKeyStartPopup\ntap ok\ngone CatchTheKeyStartPopup");
    for (int i = 0; i < 3; ++i)
        Key().RewardPoint(true);
    Play("tap CatchTheKeyButton\nwait CatchTheKeyEventPopup");
    // All three are seen under the usual goal of five, so lowering it later completes the event
    // without a new key.
    PlayUntil([] { return Key().UnseenPoints() == 0; });
    open(3);
    EXPECT_EQ(Owned("gold"), 160) << "all keys have been seen";
    // Now it is 3 of 5 again, and two more keys make 5 of 5, yet the 60 gold stay a single
    // payment.
    open(5);
    EXPECT_EQ(Owned("gold"), 160);
    for (int i = 0; i < 2; ++i)
        Key().RewardPoint(true);
    open(5);
    EXPECT_EQ(Owned("gold"), 160) << "the prize was given before";
}

/// The popup comes a frame after the tap.
TEST_F(KeyTest, MayBeLookedAtInItsLastMoment) {
    Begin();
    Play("wait CatchTheKeyStartPopup\ntap ok\ngone CatchTheKeyStartPopup\nframes 60");
    FindByPath("CatchTheKeyButton").at(0)->Get<Button>()->clicked();
    // A minute past the event's end, set before another frame runs, so the popup would open too
    // late.
    SetDate("2027-03-05T12:01");
    PlayFor(2);
    EXPECT_FALSE(IsShown("CatchTheKeyEventPopup"));
    EXPECT_FALSE(Scene().HasExternalPopupsShowing());
}

TEST_F(KeyTest, IsReportedWhenATableWithoutItComes) {
    Begin();
    Play("wait CatchTheKeyStartPopup\nframes 90");
    const Tests::ExpectedLog log("Stopping Catch The Key without valid event model");
    // The empty schedule takes the model away from an event that is already running.
    Key().InitWithConfig(Json(R"({"schedule": [], "skins": [], "globals": {
        "enabled": true, "minimum_level": 1, "minimum_version": "", "ignored_symbols": ""}})"));
    PlayFor(2);
    EXPECT_FALSE(Key().RunningEvent());
}

TEST_F(KeyTest, StaysAwayWithoutATimeToCatchIt) {
    GiveConfig(R"({"feature_catch_the_key": {"schedule": {"duration": 0, "cooldown": 0}}})");
    Begin();
    WaitForWheel();
    PlayFor(3);
    EXPECT_FALSE(IsShown("CatchTheKeyStartPopup"));
}

TEST_F(KeyTest, StaysAwayOnOtherDays) {
    Begin("2027-03-05T12:00");
    WaitForWheel();
    PlayFor(1);
    EXPECT_FALSE(Key().RunningEvent());
    EXPECT_TRUE(FindByPath("CatchTheKeyStartPopup").empty());
}
