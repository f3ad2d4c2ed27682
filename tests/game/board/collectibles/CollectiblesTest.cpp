/*
 * Plays short games on a small crossword and checks what the items on its tiles pay, cost and
 * leave behind. STOP fills row 0, TOP goes down column 1 and POT down column 3, so an item's
 * position tells which swipes reach it; TPS is no word of the board and spends tries as a miss.
 * Items come from the level's JSON or are spawned on the open board. SwipeOnly returns while
 * letters still fly, which the tests of saving and leaving depend on.
 */
#include "game/board/collectibles/FeatureCollectible.h"
#include "game/board/collectibles/Prizes.h"
#include "game/contracts/events/CollectionEvents.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "tests/game/Fakes.h"
#include "tests/game/board/BoardTest.h"
#include "tests/support/Warnings.h"

#include "engine/audio/Audio.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/effects/Figure.h"

namespace Lexmoor {
namespace {

using enum CollectibleType;

std::string At(int row, int column) {
    return R"("pos": [)" + std::to_string(row) + ", " + std::to_string(column) + "]";
}
std::string Coin(int row, int column) {
    return R"({"resource": {"type": "gold", "amount": 1, )" + At(row, column) + "}}";
}
std::string Bag(int row, int column, int tries, const std::string& reward = R"({"gold": 30})") {
    return R"({"bag": {"reward": )" + reward + R"(, "tries": )" + std::to_string(tries) + ", " + At(row, column) + "}}";
}
std::string Bomb(int row, int column, int tries) {
    return R"({"bomb": {"tries": )" + std::to_string(tries) + ", " + At(row, column) + "}}";
}
std::string Squirrel(int row, int column) {
    return R"({"squirrel": {"amount": 3, "reward": {"type": "gold", "amount": 1}, )" + At(row, column) + "}}";
}

// A base of its own, listed before BoardTest, because bases are built in the order listed and
// destroyed in reverse: the fake exists for as long as BoardTest does.
struct WithAnalytics {
    Tests::FakeAnalytics Analytics;
};

/// With effects, and without.
class CollectiblesTest : protected WithAnalytics, public BoardTest, public testing::WithParamInterface<bool> {
protected:
    void OpenWith(const std::vector<std::string>& collectibles) {
        std::string list;
        for (const std::string& collectible : collectibles)
            list += (list.empty() ? "" : ", ") + collectible;
        GiveService<ServerEvents::IGameEventTracker>(Analytics);
        GivePlayer(R"({"resources": {"gold": 200}})");
        Open({Stop("[" + list + "]")});
    }
    // The parameter reaches the settings as the scene is made, so a test of this fixture runs once
    // with effects and once without.
    void OnSceneMade(BoardSceneController&) override { Player().Settings.VisualEffectsEnabled = GetParam(); }

    static std::int64_t Gained() { return Owned("gold") - 200; }
    size_t Count(CollectibleType type) { return Board().Collectibles().GetAllCollectibles(type).size(); }
    GridPosition SquirrelsPlace() {
        return Board().Collectibles().GetAllCollectibles(SQUIRREL).at(0)->GetTile()->BoardPosition();
    }
    // Sums by subcategory, so a reward tracked twice shows as a doubled total: one coin and one
    // bag give {"bag": 30, "resource": 1}. Gold is tracked as "cash"; other resources are skipped.
    std::map<std::string, int> TrackedGold() const {
        std::map<std::string, int> gold;
        for (const auto& change : Analytics.Economy)
            if (change.ResourceName == "cash")
                gold[change.Subcategory] += change.Amount;
        return gold;
    }
};
INSTANTIATE_TEST_SUITE_P(Effects, CollectiblesTest, testing::Bool());

TEST_P(CollectiblesTest, CoinAndBagPayOnceAndDoNotComeBack) {
    OpenWith({Coin(0, 0), Bag(0, 2, 3)});
    Swipe("STOP");
    PlayFor(2.5);
    EXPECT_EQ(TrackedGold(), (std::map<std::string, int>{{"bag", 30}, {"resource", 1}}));
    Board().FailLevel();
    WaitForEnd();
    Scene().ReplayCurrentLevel();
    WaitForWheel();
    EXPECT_EQ(Count(NONE), 0u);
    EXPECT_EQ(Gained(), 31);
}

TEST_P(CollectiblesTest, WhatIsOnItsWayIsPaidOnceWhenTheGameIsLeft) {
    OpenWith({Coin(0, 0), Bag(0, 3, 3), Coin(2, 1)});
    SwipeOnly("STOP");
    Play("frames 2\nbackground 1"); // the letters have not landed
    EXPECT_EQ(Gained(), 31);
    PlayFor(3);
    EXPECT_EQ(Gained(), 31);

    // Play stops when the coin has left the board but is not yet paid, hence still 31. Leaving the
    // board must settle it.
    SwipeOnly("TOP");
    PlayUntil([this] { return Count(RESOURCE) == 0; });
    ASSERT_EQ(Gained(), 31);
    Leave();
    EXPECT_EQ(Gained(), 32);
    EXPECT_EQ(TrackedGold(), (std::map<std::string, int>{{"bag", 30}, {"resource", 2}}));
}

// Leaving in mid-flight pays the bag's 30 at once. The squirrel counts as caught too, but its
// three coins wait on the board and add no gold yet.
TEST_P(CollectiblesTest, WhatALetterWasAboutToReachIsPaidWhenTheBoardIsLeft) {
    OpenWith({Squirrel(0, 2), Bag(0, 3, 3)});
    SwipeOnly("STOP");
    Leave();
    EXPECT_EQ(Gained(), 30);
    Enter(kLevel);
    EXPECT_EQ(Count(RESOURCE), 3u) << "the squirrel's";
}

// STOP misses the bag on (2, 1) and burns its single try, so TOP finds nothing there. The bag on
// (0, 0) is reached, but its reward is only logged.
TEST_P(CollectiblesTest, ABagWithoutTriesIsLostAndOneWithoutGoldGivesNothing) {
    OpenWith({Bag(2, 1, 1), Bag(0, 0, 5, R"({"hint_power_up": 1})")});
    const Tests::ExpectedLog complaint("Bag collectible only supports coin resources, found hint_power_up");
    Swipe("STOP");
    Swipe("TOP");
    PlayFor(2);
    EXPECT_EQ(Gained(), 0);
    EXPECT_EQ(Player().UnwonBoards.Of("en", kLevel).Items.size(), 2u) << "the lost one doesn't come back, either";
}

TEST_P(CollectiblesTest, ASquirrelKeepsItsCostumeInASeasonThatHasNoneForIt) {
    GiveConfig(R"({"liveops_skin": {"liveops_skin": [{"id": "default"}, {"id": "plain", "logo": "worlds/garden_noon",
        "rules": {"start_time": {"timestamp": 1000000000}, "end_time": {"timestamp": 4000000000}}}]}})");
    GivePlayer(R"({"resources": {"costume_squirrel_aviator": 1},
                   "vanity": {"squirrel_costume": "costume_squirrel_aviator"}})");
    OpenWith({Squirrel(0, 0)});
    Play("wait squirrel_aviator");
}

TEST_P(CollectiblesTest, ASquirrelJumpsAndIsWhereItWasAfterAResume) {
    OpenWith({Squirrel(0, 0), Coin(0, 2), Bomb(2, 3, 5)});
    Swipe("TPS");
    const GridPosition place = SquirrelsPlace();
    EXPECT_NE(place, (GridPosition{0, 0}));
    PlayFor(1);
    EXPECT_NEAR(TileAt(place.Row, place.Column).Collectible()->GetTransform().Position().x,
                TileAt(place.Row, place.Column).Center().x, 0.001);

    CloseAndResume();
    EXPECT_EQ(SquirrelsPlace(), place);
    EXPECT_EQ(TileAt(0, 2).GetCollectibleType(), RESOURCE);
    EXPECT_EQ(TileAt(2, 3).Collectible()->RemainingTries(), 4);

    // Also after a word of the board that misses it.
    Swipe(place.Row == 0 && place.Column == 3 ? "TOP" : place.Column == 1 ? "POT" : "TOP");
    // A word through the squirrel would catch it and leave no place to compare, so the swipe above
    // depends on its column: POT when it sits in column 1, TOP when in column 3.
    EXPECT_NE(SquirrelsPlace(), place);
}

// A second squirrel is spawned from the first one's model while the layer is off, so its figure
// arrives on an inactive object. Once shown, both must play the idle clip.
TEST_P(CollectiblesTest, ASquirrelWhoseFigureComesWhileTheBoardIsHiddenMovesOnceItIsSeen) {
    OpenWith({Squirrel(0, 0)});
    SceneObject& layer = Board().Config.CollectibleSpawner->Object();
    layer.SetActive(false);
    TileAt(0, 3).SpawnCollectible(Board().LevelInPlay().GetCollectibleAtPos({0, 0}));
    PlayFor(1);
    layer.SetActive(true);
    const auto figures = layer.GetAllInChildren<Figure>();
    EXPECT_EQ(figures.size(), 2u);
    for (const Figure* figure : figures)
        EXPECT_EQ(figure->Clip(), "idle");
}

TEST_P(CollectiblesTest, ACaughtSquirrelLeavesItsCoinsOnce) {
    OpenWith({Squirrel(0, 0)});
    Swipe("STOP");
    EXPECT_EQ(Count(RESOURCE), 3u);
    CloseAndResume();
    EXPECT_EQ(Count(SQUIRREL), 0u);
    EXPECT_EQ(Count(RESOURCE), 3u);
    Swipe("TOP");
    Swipe("POT");
    WaitForEnd();
    EXPECT_EQ(Gained(), 3);
}

// After the swipe the three coins already belong to tiles, though the squirrel has yet to throw
// them. Hints take them early, and the late throw must not leave coin objects behind.
TEST_P(CollectiblesTest, CoinsThatAreTakenBeforeTheSquirrelThrowsThemStayGone) {
    OpenWith({Squirrel(0, 3)});
    Swipe("STOP");
    for (const Ref<ICollectible>& coin : Board().Collectibles().GetAllCollectibles(RESOURCE))
        Board().Reveals().RevealTileAndCheckWords(*coin->GetTile(), HintAction::Hint);
    PlayFor(2.5);
    EXPECT_EQ(Gained(), 3);
    EXPECT_TRUE(Board().Config.CollectibleSpawner->Object().GetAllInChildren<ICollectible>().empty());
}

// STOP defuses the bomb on (0, 0) but misses (2, 1), taking that one from 2 tries to 1, and one
// live bomb keeps the music on. TOP then defuses it.
TEST_P(CollectiblesTest, TheBombsMusicPlaysUntilTheLastOneIsDefused) {
    OpenWith({Bomb(0, 0, 3), Bomb(2, 1, 2)});
    Swipe("STOP");
    Play("expect \"" + Localized("tid_bomb_defused") + "\"");
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Bomb");
    Swipe("TOP"); // its last try
    PlayFor(1);
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Level");
    Swipe("POT");
    WaitForEnd();
    EXPECT_EQ(Mode().Results, std::vector{BoardResult::Success});
}

// TPS takes the tries from 1, 1, 3 to 0, 0, 2. One payment of 100 gold sets both spent bombs to 3
// and leaves the third alone, so another miss gives 2, 2, 1.
TEST_P(CollectiblesTest, OnePurchaseBuysOffAllBombsThatHaveRunOut) {
    OpenWith({Bomb(0, 0, 1), Bomb(2, 1, 1), Bomb(2, 3, 3)});
    SwipeOnly("TPS");
    Play("key Escape\nwait ReplayLevelPayOrVideoPopup/pay");
    EXPECT_EQ(TextOf("ReplayLevelPayOrVideoPopup/description"), Localized("replay_popup_title", 3));
    Play("tap ReplayLevelPayOrVideoPopup/pay\ngone ReplayLevelPayOrVideoPopup\nframes 90");
    EXPECT_EQ(UI::Screens().TopScreen(), &Scene().UiScreen());
    EXPECT_EQ(Gained(), -100);
    Swipe("TPS");
    // Resuming first means the tries are read from the save, not from the board that was just
    // played.
    CloseAndResume();
    std::vector<int> tries;
    for (const Ref<ICollectible>& bomb : Board().Collectibles().GetAllCollectibles(BOMB))
        tries.push_back(bomb->RemainingTries());
    EXPECT_EQ(tries, (std::vector{2, 2, 1}));
}

// The game restarts with the offer still open, so the spent bomb must be saved as spent. Paying
// then sets it to 3, while the other keeps the 2 it had after the miss.
TEST_P(CollectiblesTest, WhoLeavesAtTheSecondChanceFindsItAgain) {
    OpenWith({Bomb(0, 0, 1), Bomb(2, 3, 3)});
    SwipeOnly("TPS");
    Play("wait ReplayLevelPayOrVideoPopup/pay\nbackground 1");
    StartGame();
    Push(kLevel);
    Play("wait ReplayLevelPayOrVideoPopup/pay\nframes 60\ntap ReplayLevelPayOrVideoPopup/pay");
    WaitForWheel();
    EXPECT_EQ(Gained(), -100);
    EXPECT_EQ(TileAt(0, 0).Collectible()->RemainingTries(), 3);
    EXPECT_EQ(TileAt(2, 3).Collectible()->RemainingTries(), 2);
}

// POT misses (2, 1) and takes the bomb's last try while the finger still holds T and O. The loss
// has to wait for the finger: moving on to P completes TOP, which runs through the bomb, and no
// popup may follow.
TEST_P(CollectiblesTest, TheWordUnderTheFingerStillDefusesABombThatHasRunOut) {
    OpenWith({Bomb(2, 1, 1)});
    InputFrame finger = SwipeAndHold("TO");
    Board().ValidateWords({"POT"}, true); // as when crossing letters complete it
    Hold(finger, 1);
    finger.mouse = PlaceOf("P");
    Hold(finger, 0.5);
    PlayFor(2);
    EXPECT_EQ(Count(BOMB), 0u);
    EXPECT_EQ(UI::Screens().TopScreen(), &Scene().UiScreen());
    EXPECT_TRUE(Scene().LetterSelector().Enabled());
}

TEST_P(CollectiblesTest, ADefusedBombDoesNotFreeThePlayerFromAnother) {
    OpenWith({Bomb(0, 0, 1), Bomb(2, 1, 1)});
    SwipeOnly("TPS");
    Board().ValidateWords({"TOP"}, true); // as when crossing letters complete it
    PlayUntil([this] { return Count(BOMB) == 1; });
    // Rules out a change of screens as the reason why the back button is locked; what remains is
    // the spent bomb on (0, 0).
    ASSERT_FALSE(UI::Screens().UpdatingStack());
    EXPECT_FALSE(Service<BackButtonManager>().CanCloseScreen());
    Play("wait ReplayLevelPayOrVideoPopup");
}

// The hints on (0, 3) and (1, 3) leave POT one letter short, and the third completes it. That word
// misses the bomb and spends its only try, so the hint button must be disabled.
TEST_P(CollectiblesTest, AHintThatBurnsTheLastTryDoesNotFreeThePlayer) {
    OpenWith({Bomb(0, 0, 1)});
    for (const int row : {0, 1})
        Board().Reveals().RevealTileAndCheckWords(TileAt(row, 3), HintAction::Hint);
    Board().Reveals().RevealTileAndCheckWords(TileAt(2, 3), HintAction::HintAndReveal);
    EXPECT_FALSE(FindByPath("hint_button").at(0)->Get<Button>()->IsInteractable());
}

// With 99 gold the price of 100 is one short, so tapping pay buys nothing. Two bombs have run out
// and the scene was hidden meanwhile, yet exactly one Failure may be reported.
TEST_P(CollectiblesTest, ADeclinedBombEndsTheLevelOnceAlsoWhileTheBoardIsHidden) {
    OpenWith({Bomb(0, 0, 1), Bomb(2, 1, 1)});
    LXResourcesUtils::SetResource(Player(), ResourceType::GOLD, 99);
    SwipeOnly("TPS");
    Scene().Object().SetActive(false);
    Play("wait ReplayLevelPayOrVideoPopup");
    Scene().Object().SetActive(true);
    Play("tap ReplayLevelPayOrVideoPopup/pay\ntap ReplayLevelPayOrVideoPopup/cancel\ngone "
         "ReplayLevelPayOrVideoPopup\nframes 5\nkey "
         "Escape");
    WaitForEnd();
    PlayFor(2);
    EXPECT_EQ(Mode().Results, std::vector{BoardResult::Failure});
    EXPECT_EQ(Owned("gold"), 99);

    Scene().ReplayCurrentLevel();
    WaitForWheel();
    EXPECT_EQ(Count(BOMB), 2u);
    EXPECT_EQ(TileAt(0, 0).Collectible()->RemainingTries(), 1);
    Play("key Escape");
    PlayUntil([this] { return !IsOnBoard(); });
}

// Each level carries one power-up, in the order of kinds. STOP shows 4 letters, and the power-up
// adds 1, then 2 (the super_hint_max_letter set here), then 0 for the firefly, without touching
// the player's stock.
TEST_F(BoardTest, APowerUpOnATileIsUsedForFree) {
    GiveGlobals(R"({"super_hint_max_letter": 2})");
    const std::string kinds[] = {"hint_power_up", "super_hint_power_up", "firefly_power_up"};
    std::vector<AttrDic> levels;
    for (const std::string& kind : kinds)
        levels.push_back(Stop(R"([{"power_up": {"type": ")" + kind + R"(", "pos": [0, 0]}}])"));
    GivePlayer(R"({"resources": {"firefly_power_up": 0}})");
    Open(levels);
    for (const std::ptrdiff_t letters : {1, 2, 0}) {
        // Bound before the next level starts, so it still names the power-up just played when
        // CurrentLevel moves on; the check at the end of the loop relies on that.
        const std::string& kind = kinds[Scene().CurrentLevel() - kLevel];
        const std::int64_t stock = Owned(kind);
        Swipe("STOP");
        PlayFor(1.5);
        EXPECT_EQ(std::ranges::count_if(Board().TileList, &Tile::IsLetterRevealed), 4 + letters) << kind;
        EXPECT_EQ(Owned(kind), stock);
        Swipe("TOP");
        Swipe("POT");
        WaitForEnd(static_cast<size_t>(Scene().CurrentLevel() - kLevel) + 1);
        Scene().PlayNextLevel();
        if (kind != kinds[2])
            WaitForWheel();
    }
}

TEST_F(BoardTest, ACoinMayBeOfAnotherResourceAndRunOutOfTries) {
    Open({Stop(R"([{"resource": {"type": "hint_power_up", "amount": 2, "pos": [0, 0]}},
                   {"resource": {"type": "gold", "amount": 5, "tries": 1, "pos": [2, 1]}}])")});
    const std::int64_t hints = Owned("hint_power_up"), gold = Owned("gold");
    Swipe("STOP");
    PlayFor(1);
    EXPECT_EQ(Owned("hint_power_up"), hints + 2);
    EXPECT_FALSE(TileAt(2, 1).HasCollectible());
    Swipe("TOP");
    PlayFor(1);
    EXPECT_EQ(Owned("gold"), gold);
}

// The token is spawned from a model because one listed in the level's data is left out, as the
// next test shows.
TEST_F(BoardTest, ADuelsTokenSaysWhatItGives) {
    Open({Stop()});
    TileAt(0, 0).SpawnCollectible(
        std::make_shared<ExtraScoreCollectibleModel>(ExtraScoreCollectibleModel::Function::Mult, 3));
    EXPECT_EQ(TextOf("extra_score"), "x3");
    EXPECT_EQ(As<ExtraScoreCollectible>(TileAt(0, 0).Collectible())->GetExtraScore("STOP"), 8);
    Swipe("STOP");
    Play("hidden extra_score");
}

TEST_F(BoardTest, ALevelsOwnTokensAndEventItemsAreLeftOut) {
    Open({Stop(R"([{"extra_score": {"pos": [2, 1]}}, {"feature_collectible": {"pos": [2, 2], "tries": 3}}])")});
    EXPECT_TRUE(Board().Collectibles().GetAllCollectibles().empty());
    Swipe("STOP");
    EXPECT_EQ(Board().WordsFound, std::vector<std::string>{"STOP"});
}

// The save is made after the coin has left its tile, and StartGame follows without leaving the
// board. The total is 200 + 30 + 1 = 231, so nothing is lost or paid twice.
TEST_F(BoardTest, CoinsThatStillFlyOutliveAKill) {
    GivePlayer(R"({"resources": {"gold": 200}})");
    Open({Stop("[" + Bag(0, 0, 9) + ", " + Coin(0, 3) + "]")});
    SwipeOnly("STOP");
    PlayUntil([this] { return Board().Collectibles().GetAllCollectibles(RESOURCE).empty(); });
    Service<IGameSaver>().SaveLocalGame();
    StartGame();
    Enter(kLevel);
    PlayFor(3);
    EXPECT_EQ(Owned("gold"), 231);
}

// Keeps the completion callback instead of animating, so a test decides when the star lands. Land
// stays empty until a flight begins, which lets a test check that none has.
class FlyingGoal : public Component, public IDailyPuzzleGoalVisual {
public:
    Callback<> Land;

    void Appear() override {}
    void StartTravel(Vector3, Callback<> onComplete) override { Land = std::move(onComplete); }
};

class DailyStarTest : public BoardTest {
protected:
    void SetUp() override {
        Open({Stop()});
        Registry::Current().Add<FlyingGoal>("FlyingGoal");
        Board().Config.CollectibleSpawner->AddTemplate(
            std::make_shared<Template>("tests/star", "object star {\nFlyingGoal\nStarCollectible { goal: root }\n}"));
    }
    // The returned component sits on the star's own object, so the reference is good only while
    // that object exists.
    FlyingGoal& PutStar(int row, int column) {
        TileAt(row, column)
            .SpawnCollectible(std::make_shared<BaseCollectibleModel>(BUTTERFLY, -1, GridPosition{row, column}));
        return *TileAt(row, column).Collectible()->Get<FlyingGoal>();
    }
    static std::int64_t Points() { return Player().Resources().Get(ResourceType::BUTTERFLY_POINTS); }
};

// A hint on the letter of a star completes no word here, so no flight starts. STOP runs through
// the other star and earns its single point.
TEST_F(DailyStarTest, CountsTheWordsThroughIt) {
    const FlyingGoal &star = PutStar(0, 0), &hinted = PutStar(2, 1);
    Board().Reveals().RevealTileAndCheckWords(TileAt(2, 1), HintAction::HintAndReveal);
    EXPECT_FALSE(hinted.Land);
    Swipe("STOP");
    star.Land();
    PlayFor(1);
    EXPECT_EQ(Points(), 1);
}

// The star sits on the T shared by STOP and TOP. A save settles the first point while it is in the
// air, TOP still earns the second, and the landing must find nothing left to pay.
TEST_F(DailyStarTest, ASaveDoesNotTakeTheCrossingWordFromIt) {
    const FlyingGoal& star = PutStar(0, 1);
    Swipe("STOP");
    Service<IGameSaver>().SaveLocalGame();
    EXPECT_EQ(Points(), 1);
    Swipe("TOP");
    Service<IGameSaver>().SaveLocalGame();
    EXPECT_EQ(Points(), 2);
    star.Land();
    PlayFor(1);
    EXPECT_EQ(Points(), 2);
}

// A save settles what is still owed. The first debt throws, which must only be logged: the other
// debt and the star's point are paid all the same. The test calls neither callback itself, so
// isPaid shows that the save did.
TEST_F(DailyStarTest, AGainThatFailsCostsNoOtherAndNoSave) {
    PutStar(0, 1);
    Swipe("STOP");
    bool isPaid = false;
    const Callback<> broken = Board().Gains().Owe([] { throw InvalidOperationException("No such resource"); });
    const Callback<> sound = Board().Gains().Owe([&] { isPaid = true; });
    const Tests::ExpectedLog logged("No such resource");
    EXPECT_TRUE(Service<IGameSaver>().SaveLocalGame());
    EXPECT_TRUE(isPaid);
    EXPECT_EQ(Points(), 1);
}

// The items of events.

template <class Controller>
struct ItemModel : FeatureCollectibleModel {
    using FeatureCollectibleModel::FeatureCollectibleModel;
    IFeatureCollectibleController* AddFeatureBehavior(SceneObject& collectible) const override {
        return &collectible.Add<Controller>();
    }
};

// Serves both features with one object and tells them apart by overload: RewardPoint(bool) counts
// a key, RewardPoint() a food item.
class FakeEvents : public Object, public ICatchTheKeyFeature, public IRedizMilestonePointRewarder {
public:
    void RewardPoint(bool) override { ++Keys; }
    void InvokeUnseenPointsChanged() override {}
    std::string ObjectVisual() const override { return "goals/gem"; }
    void ShowTutorial() override {}
    void RewardPoint() override { ++Food; }
    std::string CurrencyIcon128() const override { return "goals/gem"; }

    int Keys = 0;
    int Food = 0;
};

struct WithEvents {
    FakeEvents Events;
};

class EventItemTest : protected WithEvents, public BoardTest {
protected:
    void SetUp() override {
        GiveService<ICatchTheKeyFeature, IRedizMilestonePointRewarder>(Events);
        Open({Stop("[" + Coin(0, 2) + "]")});
    }

    // Items are spawned on the open board since a level's own event items are left out. The
    // reference follows the item rather than the tile, so it still holds after a key has moved.
    template <class Controller>
    ICollectible& Put(int row, int column) {
        const auto item = std::make_shared<ItemModel<Controller>>(GridPosition{row, column});
        item->LaidBy = "event 1";
        TileAt(row, column).SpawnCollectible(item);
        Play("frames 2");
        return *TileAt(row, column).Collectible();
    }
};

TEST_F(EventItemTest, AnItemGivesItsPointAndIsRemembered) {
    Put<FeatureRedizCollectible>(0, 0);
    Swipe("STOP");
    EXPECT_EQ(Events.Food, 1);
    EXPECT_EQ(Player().UnwonBoards.Of("en", kLevel).Items.at(0).LaidBy, "event 1");
}

// The false marks STOP as not the player's, so the item on (0, 0) gives nothing. The one on (2, 1)
// must survive that word and pay for TOP.
TEST_F(EventItemTest, AnOpponentsWordCatchesNothingForThePlayer) {
    Put<FeatureRedizCollectible>(0, 0);
    Put<FeatureRedizCollectible>(2, 1);
    Board().WordValidation().Validate("STOP", false);
    WaitForRest();
    Swipe("TOP");
    EXPECT_EQ(Events.Food, 1);
}

// The save comes before the letters land, so both items must be given ahead of them. Five tiles
// are marked: four of STOP and one from the hint on (0, 0).
TEST_F(EventItemTest, WhatFlyingLettersAreAboutToReachIsGivenBeforeASave) {
    Put<FeatureRedizCollectible>(0, 3);
    Put<FeatureRedizCollectible>(0, 1);
    TileAt(0, 0).SpawnCollectible(
        std::make_shared<PowerUpCollectibleModel>(Json(R"({"type": "hint_power_up", "pos": [0, 0]})")));
    SwipeOnly("STOP");
    Service<IGameSaver>().SaveLocalGame();
    EXPECT_EQ(Events.Food, 2);
    EXPECT_EQ(std::ranges::count_if(Board().TileList, &Tile::MarkedForReveal), 5) << "the hint's letter, too";
}

// ST leaves the key where it is and costs no try. SPOT is not on this board, so the key steps from
// column 1 to column 2 and has 2 tries left. Two more misses take it past column 3, where it is
// lost, and a later STOP catches only the coin it ran over.
TEST_F(EventItemTest, AKeyRunsAlongItsWordAndIsLostAtTheEnd) {
    const std::int64_t gold = Owned("gold");
    ICollectible& key = Put<FeatureCatchTheKeyCollectible>(0, 1); // on a crossing: across
    EXPECT_EQ(key.RemainingTries(), 3);
    Swipe("ST");
    EXPECT_EQ(key.GetTile(), &TileAt(0, 1));
    Swipe("SPOT");
    EXPECT_EQ(TileAt(0, 2).Collectible(), &key);
    EXPECT_EQ(key.RemainingTries(), 2);
    Swipe("TPS");
    Swipe("TPS");
    PlayFor(0.5);
    EXPECT_FALSE(key.Object().IsActive());
    Swipe("STOP");
    EXPECT_EQ(Events.Keys, 0);
    EXPECT_EQ(Owned("gold"), gold + 1) << "the coin in its way";
}

// From the last tile of STOP a miss would push the key off the end. The word was found before TPS,
// so the key must count although its letter has not landed.
TEST_F(EventItemTest, AKeyWhoseWordIsFoundIsNoLongerLostToAMiss) {
    Put<FeatureCatchTheKeyCollectible>(0, 3); // its letter comes last
    SwipeOnly("STOP");
    EXPECT_FALSE(TileAt(0, 3).IsLetterRevealed());
    Swipe("TPS");
    EXPECT_EQ(Events.Keys, 1);
}

// The hint opens the key's letter without completing a word, so the key steps to (0, 1) unpaid.
// STOP then catches it there.
TEST_F(EventItemTest, AKeyFleesFromAHintButNotFromItsWord) {
    ICollectible& key = Put<FeatureCatchTheKeyCollectible>(0, 0);
    Board().Reveals().RevealTileAndCheckWords(TileAt(0, 0), HintAction::HintAndReveal);
    EXPECT_EQ(TileAt(0, 1).Collectible(), &key);
    EXPECT_EQ(Events.Keys, 0);
    Swipe("STOP");
    EXPECT_EQ(Events.Keys, 1);
}

} // namespace
} // namespace Lexmoor
