/*
 * Tests a bingo game at two levels. The rules tests drive the card and ball managers directly on
 * one shared progress object, while the others open the map, tap through the screens and read the
 * feature's state, the gold and the tracked events. A round runs from collected balls over
 * choosing and paying for cards to drawing, marking numbers and the reward. Many tests write the
 * progress directly to reach a late stage quickly, then change the date, restart or quit in the
 * middle. Config, player and services have to be given before the map is opened.
 */
#include "game/board/collectibles/FeatureCollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/collections/bingo/BingoCards.h"
#include "game/collections/bingo/BingoFeature.h"
#include "game/collections/bingo/BingoGameplayStateController.h"
#include "game/collections/bingo/BingoMainScreenController.h"
#include "game/collections/bingo/BingoPopups.h"
#include "game/model/levels/LevelModel.h"
#include "game/ui/effects/UIMeshLine.h"
#include "game/ui/popups/Popups.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"

#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

#include <gmock/gmock.h>

#include <set>

using namespace Lexmoor;

namespace {

/// The rules alone.
class BingoRulesTest : public testing::Test {
protected:
    // Brings the managers into a started round. The cards have to exist before one can be selected
    // by its index, and the balls are drawn last, once the choice stands.
    void Choose(int card) {
        Cards.GenerateCards();
        Cards.SelectCard(card);
        Balls.DrawBalls();
    }

    // Small fixed rules, so that the tests can count by hand. 28 balls start a round but 30
    // numbers exist, so a full cage may still leave two numbers undrawn. FeatureRepetitions and
    // FeatureRepetitionsCosts are parallel lists: the second repetition is a video or 50 gold.
    BingoRules Rules{.BallsToStartBingo = 28,
                     .MaxNumberOfBingoCards = 4,
                     .NumbersPerBingoCard = 9,
                     .HighestNumber = 30,
                     .CageViewFullFrom = 20,
                     .FeatureRepetitions = {"free", "video"},
                     .FeatureRepetitionsCosts = {{}, {{"gold", 50}}}};
    // Cards and Balls work on this one object, so a test can set a seed or a counter here and see
    // both follow. It must stay declared before them, because members are constructed in this
    // order.
    BingoProgress Progress;
    BingoCardsManager Cards{Rules, Progress};
    BingoBallsManager Balls{Rules, Progress, Cards};
};

/// Outlives the game.
struct WhatIsTracked {
    Tests::FakeAnalytics Analytics;
};

// WhatIsTracked is the first base, so its analytics are constructed before MapTest and destroyed
// after it. Events sent while the game is torn down still find their receiver.
class BingoTest : public WhatIsTracked, public MapTest {
protected:
    /// A Friday, when the fair is there.
    void Begin() {
        // The trackers are replaced before the map opens, so that the game finds the fake from its
        // start on.
        GiveService<ServerEvents::IEventTracker, ServerEvents::IGameEventTracker>(Analytics);
        SetDate("2027-03-05T12:00");
        SwitchOn("feature_bingo");
        // 500 gold is the base of the sums below: a second card leaves 475, a repeated round 450,
        // and a first reward without purchases makes 600.
        GivePlayer(R"({"resources": {"gold": 500}})");
        OpenMapAt(60);
        Play("wait PopupTutorial_FeatureVariant\ntap ok\ngone PopupTutorial_FeatureVariant\n"
             "frames 20\nkey Escape\ngone BingoMainScreen"); // a new event opens by itself
    }
    // Looked up anew on each call. A reference kept across Reopen, Load or a restart could belong
    // to the game that has ended.
    static BingoFeature& Bingo() { return Service<BingoFeature>(); }
    /// As soon as its last ball is out.
    static void FillACard() {
        // Takes balls without waiting for their flight. The assertion fails if they run out first,
        // which is why callers put HighestNumber balls into the progress. It leaves only this
        // helper, not the calling test.
        while (!Bingo().Cards.AllNumbersDiscoveredInAtLeastOneCard())
            ASSERT_TRUE(Bingo().Balls.TryToConsumeBall());
        const int card = *Bingo().Cards.AllNumbersDiscoveredInAtLeastOneCard();
        // Walks a copy of the card, since marking its last number ends the round and may change
        // the list it came from.
        for (const int number : std::vector(Bingo().Cards.CardsList()[static_cast<size_t>(card)]))
            Bingo().Cards.SelectedNumber(number, card);
    }
};

} // namespace

// 30 rewards end at 28 balls: the cage stops at BallsToStartBingo and the last two are dropped.
// The picture index goes from 0 for the empty cage to 2 for the full one.
TEST_F(BingoRulesTest, FillTheCageUntilItIsFull) {
    EXPECT_EQ(Balls.CageAssetIndex(), 0);
    for (int i = 0; i < 30; ++i)
        Balls.RewardBall();
    EXPECT_EQ(Balls.BallsAmount(), 28);
    EXPECT_TRUE(Balls.CanStartBingo());
    EXPECT_EQ(Balls.CageAssetIndex(), 2);
}

TEST_F(BingoRulesTest, MakeTheSameCardsAndBallsFromTheSameSeeds) {
    Progress.CardsSeed = 7;
    Progress.BallsSeed = 11;
    Choose(0);
    const auto cards = Cards.CardsList();
    EXPECT_EQ(cards.size(), 4U);
    // A set drops duplicates, so nine entries left mean nine different numbers on the card.
    for (const auto& card : cards)
        EXPECT_EQ(std::set(card.begin(), card.end()).size(), 9U);
    // Taking a ball moves the draw on. The same ball can come first again only because DrawBalls
    // starts over from its seed.
    const auto first = Balls.TryToGetNextBall();
    Cards.GenerateCards();
    Balls.DrawBalls();
    EXPECT_EQ(Cards.CardsList(), cards);
    EXPECT_EQ(Balls.TryToGetNextBall(), first);
}

TEST_F(BingoRulesTest, EndWithTheFirstFullCard) {
    // As many balls as there are numbers, so that the loop below can finish a card whatever the
    // seeds give. With 28 the last two numbers might be missing.
    Progress.BallsAmount = 30;
    Choose(2);
    const auto card = Cards.CardsList()[2];
    while (!Cards.AllNumbersDiscoveredInAtLeastOneCard())
        ASSERT_TRUE(Balls.TryToConsumeBall());
    // Read before the numbers are marked. Finishing the card must not touch the rest.
    const int left = Balls.BallsAmount();
    int full = -1;
    Cards.CardSelectionCompleted.Add([&](int id) { full = id; });
    for (const int number : card)
        Cards.SelectedNumber(number, 2);
    EXPECT_EQ(full, 2);
    EXPECT_EQ(Progress.AmountOfBingoIterationsDone, 1);
    EXPECT_EQ(Balls.BallsAmount(), left) << "what is left counts for the next one";
    EXPECT_FALSE(Cards.AnyCardsSelected());
    EXPECT_FALSE(Balls.IsWatchAdToPlay());
    // The first round needs no entry in FeatureRepetitions, so the entry for the next round is the
    // number done minus one. One done gives index 0, "free"; two give index 1, "video", with its
    // 50 gold; three run past the list, and the event is completed.
    Progress.AmountOfBingoIterationsDone = 2;
    EXPECT_TRUE(Balls.IsWatchAdToPlay());
    EXPECT_EQ(Balls.RepetitionCost()["gold"], 50);
    Progress.AmountOfBingoIterationsDone = 3;
    EXPECT_TRUE(Balls.AllBingosCompleted());
}

// Gives each column its own name as its picture, as a text or as a list of one. A column that
// All() leaves out is then named by the failing check.
TEST(BingoLook, FetchesAllPicturesOfItsRun) {
    AttrDic row;
    const std::set<std::string> texts{
        "event_background", "ball_icon",  "card_selected_bg",    "card_bg",
        "square_selected",  "counter_bg", "bingo_success_image", "gameplay_white_background"};
    const std::set<std::string> lists{"currency_icons_128",        "balls_icons",      "bingo_card_squares_idle",
                                      "bingo_card_squares_active", "card_cage_images", "cage_assets",
                                      "cage_widget_assets",        "rewards_images"};
    for (const std::string& key : texts)
        row.SetValue(key, key);
    for (const std::string& key : lists)
        row.Set(key, Documents::FromJson("[\"" + key + "\"]"));
    const auto pictures = BingoLook(row).All();
    for (const auto& [key, picture] : row)
        EXPECT_THAT(pictures, testing::Contains(std::string(key)));
}

TEST(BingoBall, HasAPictureAlsoWhereTheTableLeavesAGap) {
    struct : IBingoBallsRewarder {
        void RewardBall() override {}
        std::vector<std::string> CurrencyIcons128() const override { return {""}; }
    } balls;
    // The container is given the address of balls, so balls is declared first and outlives it.
    const Tests::TestServices services(
        [&](auto& container) { container.template Bind<IBingoBallsRewarder>().ToInstance(&balls); });
    EXPECT_NE(FeatureBingoCollectible().GetCollectibleVisualAssetId(), "");
}

TEST_F(BingoTest, IsPlayedFromTheCageToTheReward) {
    Begin();
    // Fills the cage directly instead of collecting the balls in levels.
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap second/purchase\ntap selection/play");
    EXPECT_EQ(Owned("gold"), 475);

    PlayFor(30); // all balls take a minute
    std::int64_t paid = 0;
    // Buys at most two further sets of balls, and stops earlier if a card is complete. The
    // assertion after the loop catches a round that needed more.
    for (int offers = 0; offers < 2 && !Bingo().Cards.AllNumbersDiscoveredInAtLeastOneCard(); ++offers) {
        // Waits for whichever comes first, since the drawn numbers decide whether the balls
        // suffice.
        PlayUntil(
            [] { return Bingo().Cards.AllNumbersDiscoveredInAtLeastOneCard() || !FindByPath("buttons/pay").empty(); });
        if (!FindByPath("buttons/pay").empty()) {
            Play("tap buttons/pay\ngone BingoPayOrVideoPopup");
            // The price doubles with the second offer: paid goes from 0 to 30, then to 30 + 30 +
            // 30 = 90, so the offers cost 30 and 60.
            paid += paid + 30;
        }
    }
    ASSERT_TRUE(Bingo().Cards.AllNumbersDiscoveredInAtLeastOneCard());
    const int card = *Bingo().Cards.AllNumbersDiscoveredInAtLeastOneCard();
    for (const int number : std::vector(Bingo().Cards.CardsList()[static_cast<size_t>(card)]))
        Bingo().Cards.SelectedNumber(number, card);
    // 475 after the second card plus a reward of 100 is 575, less what the extra balls cost. With
    // both offers bought that leaves 485.
    EXPECT_EQ(Owned("gold"), 575 - paid);
    // The state is back at collecting as soon as the last number is marked, before the popups have
    // shown the success and the reward.
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::COLLECTING_BALLS);
    Play("wait BingoSuccessAnimationPopup\ngone BingoSuccessAnimationPopup\nwait RewardsAnimationPopupView");
    EXPECT_THAT(Analytics.NamesStartingWith("bingo."),
                testing::IsSupersetOf(
                    {"bingo.buy_card", "bingo.gameplay_started", "bingo.success", "bingo.rewards_animation_started"}));
}

// Takes three things from the config: 15 numbers on a card, which must still fit into the grid,
// and an effect behind and one before the screen.
TEST_F(BingoTest, LooksAsItsTableSays) {
    GiveConfig(R"({"feature_bingo": {"globals": {"number_per_bingo_card": 15},
                                     "schedule": {"background_vfx": "behind", "front_vfx": "before"}}})");
    // Registers an existing template under both made-up names, so that the effects can be loaded
    // without pictures of their own.
    for (const char* effect : {"behind", "before"})
        Resources::Override("Prefabs_FX/" + std::string(effect), Resources::Load<Template>("board/fx/letter_landed"));
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\nwait effects_behind/1\nwait effects_before/1\ntap card/start\ntap first/select\n"
         "wait selection/play\nframes 5");
    const auto grids = World::Current().FindComponents<BingoNumbersGrid>();
    EXPECT_FALSE(grids.empty());
    // Checks the lower corner of each cell. If the rows did not shrink for 15 numbers, the last
    // ones would hang out of the grid.
    for (const BingoNumbersGrid* grid : grids)
        for (const auto& cell : grid->Object().Children())
            EXPECT_TRUE(grid->GetTransform().WorldBounds().Contains(cell->GetTransform().WorldBounds().Min()));

    Play("tap selection/play\nwait flying_ball/line\nframes 10");
    // More than two points show that the trail has grown along the flight within ten frames. Its
    // last colour has to come from the colours of this run.
    const auto* trail = FindByPath("flying_ball/line").at(0)->Get<UIMeshLine>();
    EXPECT_GT(trail->GetPointCount(), 2);
    EXPECT_THAT(Bingo().Run().VFXColors, testing::Contains(trail->Style().Gradient.colors.back()));
}

/// The next one is announced in the same moment, and begins with its first reward.
TEST_F(BingoTest, IsPlayedOnWhenItsEventEnds) {
    // 604800 seconds are seven days, so the preview of the next event covers the whole gap and
    // starts the moment this one ends.
    GiveConfig(R"({"feature_bingo": {"schedule": {"preview_time_seconds": 604800}}})");
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().HighestNumber;
    // With one bingo done the running round plays for the second reward, index 1. The announced
    // event would begin at index 0, so the check after FillACard tells the two apart.
    Bingo().Progress().AmountOfBingoIterationsDone = 1;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap selection/play\nframes 400");
    SetDate("2027-03-08T00:00");
    PlayFor(1);
    ASSERT_TRUE(Bingo().Schedule.IsScheduleInPreview());
    // A round in play goes before the preview. The state changes to PREVIEW only after the card is
    // filled.
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::BINGO_GAMEPLAY);
    FillACard();
    EXPECT_EQ(Bingo().WonRewardVisualId(), Bingo().Run().RewardsVisualsIds[1]);
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::PREVIEW);
}

/// The player is still choosing.
TEST_F(BingoTest, WhatIsPaidForWhenItsEventEndsIsPlayed) {
    Begin();
    // Plays one case up to the choice of cards and then lets the event end: Friday 13:00 plus
    // three days is Monday, when the schedule no longer runs. The cases use successive Fridays,
    // and ClearAll removes what the previous one left before the new values are set.
    const auto choose = [this](const std::string& date, int done, bool mayPlay, const std::string& taps) {
        SetDate(date);
        PlayFor(1);
        Bingo().Balls.ClearAll();
        Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
        Bingo().Progress().AmountOfBingoIterationsDone = done;
        Bingo().Progress().CanRepeat = mayPlay;
        Bingo().OpenMainPopup("test");
        Play("wait BingoMainScreen\ntap card/start\n" + taps);
        LetDaysPass(3);
        PlayFor(1);
        ASSERT_FALSE(Bingo().Schedule.IsScheduleRunning());
    };
    // A purchased second card counts as payment, so play goes on although no round had to be
    // repeated.
    choose("2027-03-05T13:00", 0, true, "tap first/select\ntap second/purchase\nframes 20");
    Play("tap selection/play\nframes 20");
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::BINGO_GAMEPLAY) << "a second card";
    Bingo().QuitBingo("test");
    UI::Screens().PopAll();

    // Two bingos done and CanRepeat set stand for a repetition that was paid for, with no card
    // chosen yet.
    choose("2027-03-12T13:00", 2, true, "wait first/select\nframes 20");
    Play("tap first/select\ntap selection/play\nframes 20");
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::BINGO_GAMEPLAY) << "another bingo";
    Bingo().QuitBingo("test");
    UI::Screens().PopAll();

    // CanRepeat is true here as well, but with no bingo done the first round cost nothing, and the
    // one card chosen was free.
    choose("2027-03-19T13:00", 0, true, "tap first/select\nframes 20");
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::BINGO_EVENT_FINISHED) << "nothing is paid";
}

TEST_F(BingoTest, ACardThatWasPaidForIsFoundAgainAfterItsEvent) {
    // Marks the tutorial of the events screen as visited, so that it does not get in the way of
    // the tap on the feature's card.
    GivePlayer(
        R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap second/purchase\nframes 20\nkey Escape\n"
         "gone BingoMainScreen");
    // The screen is closed at this point, so the paid round can be reached only through the events
    // page once the event is over.
    LetDaysPass(3);
    WaitForMap();
    ASSERT_FALSE(Bingo().Schedule.IsScheduleRunning());
    Menu().GoTo(ItemIdentifier::Events);
    Play("wait EventFeatureCard/open\nframes 60\ntap EventFeatureCard/open\nwait BingoMainScreen\nframes 60\n"
         "tap selection/play\nframes 20");
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::BINGO_GAMEPLAY);
    Bingo().QuitBingo("test");
    SetDate("2027-03-12T12:00");
    // On the following Friday the abandoned round must not hold back the new event, whose screen
    // opens by itself.
    Reopen();
    Play("wait BingoMainScreen"); // nobody has seen the next event
}

TEST_F(BingoTest, EndsWithItsBallsWhereNoneAreSold) {
    // Two balls cannot fill a card, and extra_balls_to_buy of 0 leaves nothing to offer. The round
    // has to end by itself instead of waiting for a purchase.
    GiveConfig(R"({"feature_bingo": {"globals": {"balls_to_start_bingo": 2}, "schedule": {"extra_balls_to_buy": 0}}})");
    Begin();
    Bingo().Progress().BallsAmount = 2;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap selection/play");
    PlayUntil([] { return Bingo().VisualState() == BingoUIState::COLLECTING_BALLS; });
    // Gives a late offer a second to appear, without which the check below would prove little.
    PlayFor(1);
    EXPECT_FALSE(IsShown("BingoPayOrVideoPopup"));
}

TEST_F(BingoTest, AnnouncesTheNextOneAlsoOnItsOpenScreen) {
    GiveConfig(R"({"feature_bingo": {"schedule": {"preview_time_seconds": 604800}}})");
    Begin();
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\nframes 20");
    // The date changes while the screen is open. The description has to follow without the screen
    // being opened again.
    SetDate("2027-03-08T00:00");
    Play("expect \"" + Localized("bingo_preview_description") + "\"");
}

TEST_F(BingoTest, OffersBallsOnceNothingElseIsOpenAndTakesNoHastyAnswer) {
    GiveConfig(R"({"feature_bingo": {"globals": {"balls_to_start_bingo": 2}}})");
    Begin();
    Bingo().Progress().BallsAmount = 2;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap selection/play");
    PlayUntil([] { return Bingo().Balls.BallsAmount() == 0; });
    // Calls the controllers directly to bring two popups into the same frame: the question whether
    // to leave, and the offer that is due because no balls are left.
    auto* screen = World::Current().FindComponents<BingoMainScreenController>().at(0);
    screen->CloseScreen(); // the question is on its way when the next ball is due
    screen->Object().GetInChildren<BingoGameplayStateController>()->ConsumeNextBall();
    // The offer has to wait until the question is answered; confirm goes on playing here, while
    // second gives up. Escape comes ten frames after the offer appears and must be ignored, as the
    // check twenty frames later shows.
    Play("wait ConfirmationPopupRedButton\nframes 30\ntap ConfirmationPopupRedButton/confirm\n"
         "wait BingoPayOrVideoPopup\nframes 10\nkey Escape\nframes 20");
    EXPECT_TRUE(IsShown("BingoPayOrVideoPopup"));
    Play("tap buttons/pay\ngone BingoPayOrVideoPopup");
    EXPECT_EQ(Analytics.Last("bingo.buy_extra_balls")["bingo"]["balls"], 2);
}

TEST_F(BingoTest, LeavesItsBallsWhenItIsGivenUp) {
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().OpenMainPopup("test");
    // 400 frames are enough for some of the 28 balls but not for eight, hence the bounds of 20 and
    // 28 below. The rest stays for the next round.
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap selection/play\nframes 400\nkey Escape\n"
         "wait ConfirmationPopupRedButton\ntap ConfirmationPopupRedButton/second\ngone ConfirmationPopupRedButton");
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::COLLECTING_BALLS);
    EXPECT_GT(Bingo().Balls.BallsAmount(), 20);
    EXPECT_LT(Bingo().Balls.BallsAmount(), 28);
    EXPECT_THAT(Analytics.NamesStartingWith("bingo."), testing::IsSupersetOf({"bingo.gameplay_paused", "bingo.fail"}));
}

TEST_F(BingoTest, CanShowAFullCardAndItsRewardInOnePopup) {
    Begin();
    bool isClosed = false;
    // Opens the popup by itself with a reward of 75 gold and a card of nine numbers. Its callback
    // writes to a local variable, so the test waits for it before that variable goes out of scope.
    PushPopup<BingoRewardFeedbackPopupController>(
        BingoRewardFeedbackPopupController::kTemplate, [&isClosed](BingoRewardFeedbackPopupController& popup) {
            popup.Init({{"gold", 75}}, "", {1, 2, 3, 11, 12, 13, 21, 22, 23}, [&isClosed] { isClosed = true; });
        });
    Play("wait celebration/card\ntap reward/collect\nexpect reward/grid 75");
    PlayUntil([&isClosed] { return isClosed; });
}

TEST_F(BingoTest, KeepsChosenAndPaidCardsUntilTheFirstBall) {
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap second/purchase\ntap selection/play\nframes 20");
    // The balls are drawn but none has been played after 20 frames. Up to this point a quit must
    // keep the choice and the payment and must not count as a lost round.
    ASSERT_TRUE(Bingo().Balls.BallsHaveBeenDrawn());
    Engine::Application::Current().quitting.Raise();
    Reopen();
    PlayFor(1);
    EXPECT_EQ(Bingo().Progress().PurchasedCardsIds.size(), 1u);
    Bingo().OpenMainPopup("test");
    // The restored choice needs no new taps on the cards. Gold still at 475 shows that the second
    // card was not paid for twice, and fewer than 28 balls show that the round really began.
    Play("wait BingoMainScreen\ntap selection/play\nframes 400"); // the choice is still open
    EXPECT_EQ(Bingo().Progress().SelectedCardsIds.size(), 2u);
    EXPECT_LT(Bingo().Balls.BallsAmount(), 28);
    EXPECT_EQ(Owned("gold"), 475);
    EXPECT_THAT(Analytics.NamesStartingWith("bingo.fail"), testing::IsEmpty());
}

TEST_F(BingoTest, ChoosesNoMoreCardsThanItHasPlacesFor) {
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    // There are two places: the second 0 is dropped as a duplicate, which leaves 0, 1 and 2, and
    // the 2 no longer fits.
    Bingo().Progress().SelectedCardsIds = {0, 0, 1, 2}; // a damaged document
    Reopen();
    PlayFor(1);
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\nwait selection/play");
    EXPECT_EQ(Bingo().Progress().SelectedCardsIds, std::vector({0, 1}));
}

/// The last fair's progress is kept until the next one begins.
TEST_F(BingoTest, AnnouncesAnEmptyCageAndTheFirstReward) {
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().Progress().AmountOfBingoIterationsDone = 1;
    // A Thursday, one day before the next fair. The progress still holds 28 balls and one bingo,
    // but the screen must show 0/28 and the first reward of 100 gold.
    SetDate("2027-03-11T12:00");
    PlayFor(1);
    ASSERT_EQ(Bingo().VisualState(), BingoUIState::PREVIEW);
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\nframes 20");
    EXPECT_EQ(TextOf("progress/card/bar"), "0/28");
    EXPECT_EQ(Bingo().NextReward()["gold"], 100);

    Play("key Escape\ngone BingoMainScreen");
    // The same progress with a repetition already paid for is another matter: it stays playable
    // during the preview, so the bar shows the balls that are really there.
    Bingo().Progress().AmountOfBingoIterationsDone = 2;
    Bingo().Progress().CanRepeat = true;
    Bingo().OpenMainPopup("test");
    Play("wait card/start\nexpect \"" + Localized("bingo_start_play_description") + "\"");
    EXPECT_EQ(TextOf("progress/card/bar"), "28/28") << "the last fair's round that was paid for";
}

TEST_F(BingoTest, KeepsAFullCardsRewardThroughAKill) {
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().HighestNumber;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap selection/play");
    FillACard();
    // A tenth of a second leaves no time to collect the reward in its popup. The 100 gold and the
    // finished bingo must therefore be saved when the last number is marked.
    PlayFor(0.1f);
    Load();
    EXPECT_EQ(Owned("gold"), 600);
    EXPECT_EQ(Bingo().Progress().AmountOfBingoIterationsDone, 1);
}

/// The window was minimized, with a ball on its way or when there were none left.
TEST_F(BingoTest, SellsNoBallsOnceAnotherWeekHasBegun) {
    GiveConfig(R"({"feature_bingo": {"globals": {"balls_to_start_bingo": 2}}})");
    Begin();
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\nframes 20");
    // The first moment catches a ball on its way, the second the open offer. Both passes use the
    // screen opened above, so the first has to leave it ready for another round.
    for (const std::string moment : {"frames 300", "wait BingoPayOrVideoPopup\nframes 20"}) {
        // Two rewards fill the cage, because the config starts a round with two balls.
        Bingo().RewardBall();
        Bingo().RewardBall();
        Play("tap card/start\ntap first/select\ntap selection/play\n" + moment);
        ASSERT_EQ(Bingo().VisualState(), BingoUIState::BINGO_GAMEPLAY);
        // Seven days lead from Friday to Friday, so another event is running by then. The old
        // round must be closed without an offer, even if one was open.
        LetDaysPass(7);
        PlayFor(5);
        EXPECT_EQ(Bingo().VisualState(), BingoUIState::COLLECTING_BALLS);
        EXPECT_FALSE(IsShown("BingoPayOrVideoPopup")) << moment;
    }
}

/// The window is minimized while the icon slides in. Under the address sanitizer.
TEST_F(BingoTest, MayEndWhileALevelsEndShowsIt) {
    Begin();
    // Five minutes before the event ends at midnight, so that the level can be finished in time.
    SetDate("2027-03-07T23:55");
    PlayFor(1);
    WaitForMap();
    SagaMapPage::PlayNextLevel();
    WaitForWheel();
    while (Scene().Board().RemainingWords() > 0) {
        SwipeOnly(Scene().Board().OpenWords().front()->Word);
        Play("frames 40");
    }
    // Waits until the icon exists and has slid past -200, to catch it in the middle of its
    // animation.
    PlayUntil([] {
        const auto icons = FindByPath("BingoFeatureEndLevelIcon/button");
        return !icons.empty() && icons[0]->GetTransform().LocalPosition().x > -200;
    });
    // Ten minutes in the background pass midnight. The icon must go although its animation had not
    // ended.
    Play("background 600\nframes 120");
    EXPECT_FALSE(IsShown("BingoFeatureEndLevelIcon"));
}

TEST_F(BingoTest, BeginsARoundWithItsPayment) {
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().Progress().AmountOfBingoIterationsDone = 2;
    // Two bingos are done and the next is not paid for, so start opens the repeat popup instead of
    // the cards.
    Bingo().Progress().CanRepeat = false;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\nwait FeatureRepeatPopup\nframes 30");
    FindByPath("FeatureRepeatPopup/buy").at(0)->Get<Button>()->clicked();
    // The cards follow directly on the payment, with no second tap on start. The price of 50
    // leaves 450 of 500 gold.
    Play("gone FeatureRepeatPopup\ntap first/select\ntap selection/play");
    EXPECT_EQ(Owned("gold"), 450);
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::BINGO_GAMEPLAY);
}

TEST_F(BingoTest, AVideoForARoundPaysThoughTheEventEndsMeanwhile) {
    // These fakes are locals and are destroyed before the fixture, so the test calls End while
    // they still exist. They are handed over before the map opens.
    Tests::FakeRewardedAds videos;
    Tests::FakeSession session;
    Tests::FakeConnectivity connectivity;
    GiveService<IRewardedAdsManager, IVideoAdsPlacements>(videos);
    GiveService<Connectivity::ISessionWatcher>(session);
    GiveService<Connectivity::IConnectivityWatcher>(connectivity);
    SetDate("2027-03-05T12:00");
    SwitchOn("feature_bingo");
    OpenMapAt(60);
    PlayFor(1);
    // Takes the place of tapping the tutorial away, as Begin is not used here.
    Bingo().ShowedTutorial = true;
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().Progress().AmountOfBingoIterationsDone = 2;
    Bingo().Progress().CanRepeat = false;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\nwait FeatureRepeatPopup\nframes 30");
    videos.Become(PlacementState::Ready);
    Play("tap FeatureRepeatPopup/watch_too");
    // The event ends between the start of the video and its approval. The approval must still pay
    // for the round and lead to the cards.
    SetDate("2027-03-08T00:01");
    PlayFor(1);
    videos.Approve();
    Play("gone FeatureRepeatPopup\ntap first/select\ntap selection/play\nframes 20");
    EXPECT_EQ(Bingo().VisualState(), BingoUIState::BINGO_GAMEPLAY);
    End();
}

TEST_F(BingoTest, ASecondCardMayBeFreeAndABallComesWithItsPicture) {
    // Without a cost the second card offers select instead of purchase.
    GiveConfig(R"({"feature_bingo": {"schedule": {"extra_card_cost": null}}})");
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\nframes 5\ntap second/select\ntap selection/play");
    EXPECT_EQ(Bingo().Progress().SelectedCardsIds.size(), 2U);
    PlayUntil([] { return IsShown("BingoFallingBall/number"); });
    EXPECT_TRUE(FindByPath("BingoFallingBall").at(0)->Get<Image>()->IsEnabled());
}

TEST_F(BingoTest, TracksNothingWhileTheGameRestarts) {
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap selection/play\nframes 400");
    // Forgets what the started round has tracked, so that the check sees just what the restart and
    // the quit add. Neither may report the round as paused or failed.
    Analytics.Events.clear();
    Service<AppEvents::IRestarter>().RestartGame();
    Engine::Application::Current().quitting.Raise();
    EXPECT_THAT(Analytics.NamesStartingWith("bingo."), testing::IsEmpty());
}

TEST_F(BingoTest, GoesOnAfterARestart) {
    Begin();
    Bingo().Progress().BallsAmount = Bingo().Rules().BallsToStartBingo;
    Bingo().OpenMainPopup("test");
    Play("wait BingoMainScreen\ntap card/start\ntap first/select\ntap second/purchase\ntap selection/play");
    // Marks one number and waits for another that is lit but not marked, so that both kinds exist
    // when the game restarts.
    Play("wait left/lit\nframes 90\ntap left/lit\nwait left/marked\nwait left/lit");
    const int left = Bingo().Balls.BallsAmount();
    Service<AppEvents::IRestarter>().RestartGame();
    // The second load is the restarted game. The number of balls is compared before the screen
    // opens, since play would use up more.
    PlayUntil([this] { return Loads() == 2; });
    WaitForMap();
    EXPECT_EQ(Bingo().Balls.BallsAmount(), left);
    Bingo().OpenMainPopup("test");
    // The mark and the lit number are both back, and the latter can still be tapped. A countdown
    // appears before play goes on.
    Play("wait countdown/number\nwait left/marked\nwait left/lit\nframes 90\ntap left/lit\ngone countdown/number");
}
