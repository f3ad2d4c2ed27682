/*
 * Plays levels with fireflies in stock and checks when they fly, which words they pick and what is
 * kept of a launch. Setting the stock on an open board is enough to start one, so tests set it,
 * let frames pass and read the stock, the tiles and the coins. Adverts, other screens and a finger
 * on the wheel are put in the way to see a launch wait or break off. The launch itself runs with
 * visual effects on and off, and one case borrows the fixture of the level's end.
 */
#include "game/board/firefly/FireflyBoardWidgetController.h"
#include "game/board/firefly/FireflyManager.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/Categories.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/resources/ResourceDisplay.h"
#include "tests/game/board/BoardTest.h"
#include "tests/game/board/end/EndLevelTest.h"

#include "engine/ui/effects/Figure.h"

namespace Lexmoor {
namespace {

class FireflyTest : public BoardTest {
protected:
    static IFireflyManager& Fireflies() { return Service<IFireflyManager>(); }
    static void GiveFireflies(int amount) {
        // Sets the stock instead of adding to it: giving 2 after one has flown leaves 2.
        LXResourcesUtils::SetResource(Player(), ResourceType::POWER_UP_FIREFLY, amount);
    }
    FireflyBoardWidgetController& Widget() {
        return *Scene().Object().GetInChildren<FireflyBoardWidgetController>(Search::WithInactive);
    }
};

class LaunchTest : public FireflyTest, public testing::WithParamInterface<bool> {
    // The parameter is the effects setting, put in place as the scene is made, so it holds before
    // a firefly can start.
    void OnSceneMade(BoardSceneController&) override { Player().Settings.VisualEffectsEnabled = GetParam(); }
};
INSTANTIATE_TEST_SUITE_P(Effects, LaunchTest, testing::Bool());

TEST_P(LaunchTest, TheyRevealALetterEachAndLeaveCoins) {
    GivePlayer(R"({"resources": {"firefly_power_up": 4, "gold": 0}})");
    Open({Stop(R"([{"resource": {"type": "gold", "amount": 5, "pos": [0, 2]}}])")});
    // Three of the four have flown, to S, T and P. The O stays hidden.
    EXPECT_EQ(Shown(), "SToP/.o.o/.p.t");
    EXPECT_EQ(Fireflies().AmountOfFireflies(), 1);
    EXPECT_EQ(Board().Collectibles().GetAllCollectibles(CollectibleType::RESOURCE).size(), 5u);
    EXPECT_EQ(Owned("gold"), 5 + 2) << "what lay in their way: the level's coin, and two of the first firefly's";

    CloseAndResume();
    // The one left over must not start when the saved level is opened again.
    EXPECT_EQ(Fireflies().AmountOfFireflies(), 1);
    for (const char* word : {"STOP", "TOP", "POT"})
        Swipe(word);
    WaitForEnd();
    // The five coins still lying bring 1 each as the words cross them: 7 + 5 = 12.
    EXPECT_EQ(Owned("gold"), 12);
}

TEST_F(FireflyTest, TheCoinsOfItsWholeWayAreKeptWithItsLetter) {
    Open({Stop()});
    GiveFireflies(1);
    PlayUntil([] { return !Fireflies().HasFireflies(); });
    // The firefly is already spent but none of its coins lies on the board yet. The save made at
    // this moment has to hold them nevertheless, which is why three are there after the restart.
    EXPECT_EQ(Board().Collectibles().GetAllCollectibles().size(), 0u);
    Service<IGameSaver>().SaveLocalGame();
    StartGame(); // it was killed
    Enter(kLevel);
    EXPECT_EQ(Board().Collectibles().GetAllCollectibles(CollectibleType::RESOURCE).size(), 3u);
}

TEST_F(FireflyTest, OneThatFliesWhenTheGameMayEndIsReportedThenAndOnce) {
    Open({Stop()});
    std::int64_t reported = 0;
    const auto subscription = Service<TrackingManager>().ResourceTracked.Subscribe(
        [&](const std::string&, std::int64_t amount, const std::string& category, const std::string&) {
            // Spending is tracked as a negative amount. Two fireflies sum to -2; the first one
            // reported twice would make it -3.
            reported += category == Tracking::CategoryFireflies ? amount : 0;
        });
    GiveFireflies(2);
    PlayUntil([] { return Fireflies().AmountOfFireflies() == 1; });
    EXPECT_EQ(reported, 0);
    // Put away in the middle of a launch, the game must have the launch in its save already, while
    // the second firefly is still to fly.
    Play("background 1");
    EXPECT_EQ(SavedPlayer()["player_statistics"].AsDic().GetValue("use_firefly_hint").ToInt(), 1);
    WaitForWheel();
    EXPECT_EQ(reported, -2);
    EXPECT_EQ(Player().PlayerStatistics.UseFireflyPowerUp, 1) << "it was one launch";
}

TEST_F(FireflyTest, WhichWordsAreFlown) {
    GiveGlobals(R"({"firefly_max_letters_to_unveil": 2})", "boosters");
    Open({Level("STOP", {"TOP..", ".....", "STOP.", ".....", "POT..", ".....", "SPOT."},
                R"([{"bomb": {"tries": 9, "pos": [4, 1]}}])")});
    // With the widget stopped, the stock can be changed freely and the choice of words asked for
    // without a launch changing the tiles.
    Widget().StopBooster();
    const auto flown = [this](int stock) {
        GiveFireflies(stock);
        // A multiset ignores the order of the picks but would show a word picked twice.
        std::multiset<std::string> words;
        for (const WordData* word : Fireflies().TryToFindWordsToBooster(Board()))
            words.insert(word->Word);
        return words;
    };
    EXPECT_EQ(flown(1), (std::multiset<std::string>{"TOP"}));
    EXPECT_EQ(flown(9), (std::multiset<std::string>{"SPOT", "STOP"}));
    // STOP and SPOT now have three hidden tiles each and are no longer picked, while the untouched
    // TOP is.
    TileAt(2, 0).ShowLetter();
    TileAt(6, 0).ShowLetter();
    EXPECT_EQ(flown(9), (std::multiset<std::string>{"TOP"})) << "the bomb leaves POT too few tiles";
}

TEST_F(FireflyTest, NoneFlyInARepeatedLevelOrInAnEvents) {
    GivePlayer(R"({"resources": {"firefly_power_up": 2}})");
    // The board opens one level behind kLevel, which makes it a repeated one; the second Stop() is
    // kLevel itself, entered later as an event's level.
    Open({Stop(), Stop()}, kLevel - 1);
    PlayFor(1);
    Leave();
    Mode().KeepsLevels = false;
    Enter(kLevel);
    PlayFor(1);
    EXPECT_EQ(Fireflies().AmountOfFireflies(), 2);
}

TEST_F(FireflyTest, TheyWaitForTheWordUnderTheFinger) {
    Open({Level("STOPEA", {"STOP", "....", "TEA."})});
    // The swipe has to be open when the stock arrives, so the finger stays down across the
    // launch's usual start.
    InputFrame finger = SwipeAndHold("ST");
    GiveFireflies(1);
    Hold(finger, 0.5);
    for (const char* letter : {"O", "P"}) {
        finger.mouse = PlaceOf(letter);
        Hold(finger, 0.1);
    }
    PlayFor(3);
    EXPECT_EQ(Shown(), "STOP/..../tea.");
    EXPECT_EQ(Fireflies().AmountOfFireflies(), 1) << "the level has begun without them";
}

TEST_F(FireflyTest, AnAdvertPutsTheLaunchOffAndASecondLaunchIsIgnored) {
    Open({Stop()});
    std::string signals;
    Widget().FirefliesPowerupStart.Add([&] { signals += "start "; });
    Widget().FirefliesPowerupFinished.Add([&] { signals += "end "; });
    auto& adverts = Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate;
    GiveFireflies(1);
    // No frame has passed since the stock was set: the wheel is locked and the shade drawn within
    // that very call.
    EXPECT_FALSE(Scene().LetterSelector().Enabled());
    EXPECT_TRUE(IsShown("cover/shade"));
    adverts(AdTypeState::Idle, AdTypeState::Showing);
    PlayFor(1);
    EXPECT_TRUE(Scene().LetterSelector().Enabled());
    EXPECT_FALSE(IsShown("cover/shade"));
    EXPECT_EQ(Fireflies().AmountOfFireflies(), 1);
    // A launch that is broken off still sends its end, so whoever reacts to the start is released
    // again.
    EXPECT_EQ(signals, "start end ");
    EXPECT_FALSE(Widget().PlayingBoosterAnim());

    adverts(AdTypeState::Showing, AdTypeState::Idle);
    PlayUntil([] { return !Fireflies().HasFireflies(); });
    EXPECT_TRUE(Widget().PlayingBoosterAnim());
    EXPECT_FALSE(std::ranges::all_of(Board().TileList, &Tile::IsHidden)) << "it is spent with its letter, not before";
    // The running launch has spent its firefly but not finished, so these two arrive in the middle
    // of it. Both must stay in stock, with no third start and one letter revealed in all.
    GiveFireflies(2);
    WaitForWheel();
    EXPECT_EQ(Fireflies().AmountOfFireflies(), 2);
    EXPECT_EQ(signals, "start end start end ");
    EXPECT_EQ(std::ranges::count_if(Board().TileList, &Tile::IsLetterRevealed), 1);

    Play("background 1");
    EXPECT_TRUE(SavedPlayer()["firefly_offer"].AsDic().GetValue("show_offer").ToBool());
    StartGame();
    EXPECT_TRUE(Player().Get<FireflyOfferModel>().ShowOffer);
    EXPECT_FALSE(Fireflies().CanShowFireflyOfferPopup(TrackingOpenSource::FireflyPopup_ButtonLevel)) << "offline";
}

TEST_F(FireflyTest, TheyFlyWhereThePlayerSeesThem) {
    Open({Stop()});
    auto& adverts = Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate;
    adverts(AdTypeState::Idle, AdTypeState::Showing);
    GiveFireflies(1);
    adverts(AdTypeState::Showing, AdTypeState::Idle);
    // No frame lies between the advert's end and this screen, so the launch gets no chance to
    // begin on a visible board.
    UI::OpenScreen(StandInScreen::kTemplate);
    PlayFor(3);
    EXPECT_EQ(Fireflies().AmountOfFireflies(), 1);
    Play("key Escape");
    PlayUntil([] { return !Fireflies().HasFireflies(); });
}

TEST_F(EndLevelTest, FirefliesFromAnEndPopupWaitForTheTilesAndKeepTheBoard) {
    Open();
    Win();
    Play("wait next_button");
    // The stock arrives while the popup covers a board that is already won. The firefly has to
    // wait for the next level's tiles, where one letter is then found revealed.
    LXResourcesUtils::SetResource(Player(), ResourceType::POWER_UP_FIREFLY, 1);
    Play("tap next_button");
    WaitForWheel();
    EXPECT_EQ(std::ranges::count_if(Board().TileList, &Tile::IsLetterRevealed), 1) << "the firefly has flown";
}

TEST_F(FireflyTest, AFireflyIsItsOwnIcon) {
    Open({Stop()});
    ASSERT_TRUE(
        LXResourcesUtils::TryGetResourceSkeletalAnimation(ResourceType::POWER_UP_FIREFLY, Scene().BoardFxContainer()));
    PlayUntil([this] {
        const auto* figure = Scene().BoardFxContainer().GetInChildren<Figure>();
        return figure && figure->Clip() == "idle";
    });

    // Rewards are filled in before they are shown.
    SceneObject& hidden = SceneObject::Create("reward", &Scene().BoardFxContainer());
    hidden.SetActive(false);
    LXResourcesUtils::TryGetResourceSkeletalAnimation(ResourceType::POWER_UP_FIREFLY, hidden);
    // Frames pass while the reward is inactive; once shown, it has two frames to be in its idle
    // clip.
    Play("frames 10");
    hidden.SetActive(true);
    Play("frames 2");
    EXPECT_EQ(hidden.GetInChildren<Figure>()->Clip(), "idle");
}

} // namespace
} // namespace Lexmoor
