// Parts for templates, which no screen of the game has at present.

#include "game/board/collectibles/ICollectible.h"
#include "game/board/end/EndLevelWidgets.h"
#include "game/board/hints/BoardReveals.h"
#include "game/board/popups/BonusWordsPopupController.h"
#include "game/board/tiles/BoardGenerator.h"
#include "game/board/tiles/TileLookups.h"
#include "game/contracts/social/Social.h"
#include "game/hud/ButterflyPointsContanier.h"
#include "game/map/campaign/StandardLevelMapModifier.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/tracking/TrackingManager.h"
#include "tests/game/board/BoardTest.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

// One object stands in for both friend services. Most answers are empty; a test turns on Has and
// then knows the friend by the level and the picture that TryDisplayPreviousFacebookUser gives.
struct Friends : Object, IFriendsManager, IGameSocialUserManager {
    bool HasFriends() const override { return Has; }
    SocialData* LocalPlayerSocialData() override { return nullptr; }
    void SaveSocialData() override {}
    void CampaignLanguageChanged(const std::string&) override {}
    bool IsPlayerInLevel(int, const std::string&) override { return false; }
    const SocialData* TryGetSocialData(int, const std::string&) override { return nullptr; }
    bool ShouldDisplayUserName() const override { return false; }
    std::string GetUserName(int, const std::string&, bool) override { return ""; }
    std::string GetFakeUserName(int) override { return ""; }
    void LoadUserImage(int, const std::string&, UserImageCallback, bool) override {}
    void CancelLoadUserImage(int, const UserImageCallback&) override {}
    // The friend stands seven levels below the level asked about, and the picture is a single red
    // pixel handed over before the call returns. Both are easy to tell from what a made-up player
    // would show, so a test can prove where a portrait came from.
    bool TryDisplayPreviousFacebookUser(int level, int& userLevel, UserImageCallback onLoaded) override {
        userLevel = level - 7;
        onLoaded(Texture::FromPixels(1, 1, {{255, 0, 0, 255}}));
        return true;
    }

    bool Has = false;
};

// Being the first base of the fixture, this is built before BoardTest and destroyed after it. The
// service that SetUp registers therefore lives longer than the board that may still refer to it.
// Swapping the two bases would end that.
struct WithFriends {
    Friends Circle;
};

class SparePartsTest : protected WithFriends, public BoardTest {
protected:
    // The friends are registered before the board opens, so a lookup during the opening already
    // finds them.
    void SetUp() override {
        GiveService<IFriendsManager, IGameSocialUserManager>(Circle);
        Open({Stop()});
    }

    // Wraps the given parts in the text of a template, puts an instance into the effects layer of
    // the open board and returns the wanted part of it. The result of Get is dereferenced
    // unchecked, so the text must name a Part. The instance hangs in the scene; callers hold just
    // a reference and must not outlast the board.
    template <class Part>
    Part& Make(const std::string& parts) {
        SceneObject& layer = *Scene().Board().Config.BoardFxContainer;
        return *Template("tests/part", "object part {\n" + parts + "\n}").Instantiate(&layer).Get<Part>();
    }
};

// Arrival is due after the 0.5 seconds of travel, so it is looked for at 0.4 and at 0.6. The
// arrivalTime of 5 is far longer than the whole test: if completion waited for that phase as well,
// the second check would fail.
TEST_F(SparePartsTest, EventPointsReportTheirArrivalBeforeTheyFade) {
    auto& points = Make<TravelingEventPoints>("TravelElementUI { appearTime: 0, travelTime: 0.5, arrivalTime: 5 }\n"
                                              "TravelingEventPoints");
    bool hasArrived = false;
    points.OnComplete.Add([&] { hasArrived = true; });
    points.TravelTo({});
    PlayFor(0.4);
    EXPECT_FALSE(hasArrived);
    PlayFor(0.2);
    EXPECT_TRUE(hasArrived);
}

// The object must stay active after the taps, because the fade still needs it, and be switched off
// once the fade is over.
TEST_F(SparePartsTest, TheExplanationOfBonusWordsFadesOnce) {
    auto& explanation = Make<BonusWordsPopupTutorialController>(
        "CanvasGroup\nButton\nBonusWordsPopupTutorialController { confirmButton: root, canvasGroup: root }");
    int closed = 0;
    explanation.SetOnCloseAction([&] { ++closed; });
    explanation.Init();
    // Both taps come without a frame between them, so the second one falls into the fade that the
    // first began. It must not run the close action again, which is why the count ends at 1 and
    // not at 2.
    for (int tap = 0; tap < 2; ++tap)
        explanation.Get<Button>()->clicked();
    EXPECT_TRUE(explanation.Object().IsActive());
    PlayFor(0.5);
    EXPECT_FALSE(explanation.Object().IsActive());
    EXPECT_EQ(closed, 1);
}

TEST_F(SparePartsTest, ThePortraitIsOfWhoeverIsNextToTheLevel) {
    // Both cases below are built from this one text, so they differ in nothing but the handlers
    // and friends they are given. The holder and the level text are separate objects because the
    // widget hides and shows each of them.
    const std::string frame = "Image\nobject holder {\nobject portrait { Image }\n}\n"
                              "object level {\nText\nLocalizedText { key: \"map.endless_level\" }\n}\n"
                              "EndLevelPortraitWidget { levelText: level, portrait: holder/portrait }";
    EventModeHandlers& handlers = Board().Handlers();
    auto& alone = Make<EndLevelPortraitWidget>(frame);
    // The handlers have not been given this test's map modifier yet. With nobody to show, the
    // widget has to hide the frame's holder and the text, not leave an empty picture standing.
    alone.SetNextPlayer(handlers, kLevel);
    EXPECT_FALSE(alone.Object().Find("holder")->IsActive());
    EXPECT_FALSE(alone.Object().Find("level")->IsActive());

    // The same widget is asked a second time, so it has to switch on again what it hid before. The
    // half second lets the picture become fully opaque before its alpha is compared with 1.
    handlers.MapModifier = std::make_shared<StandardLevelMapModifier>();
    alone.SetNextPlayer(handlers, kLevel); // no longer
    PlayFor(0.5);
    EXPECT_TRUE(alone.Object().Find("holder")->IsActive() && alone.Object().Find("level")->IsActive());
    EXPECT_EQ(alone.Get<Image>()->Alpha(), 1);
    Image& photo = *alone.Object().Find("holder/portrait")->Get<Image>();
    EXPECT_TRUE(photo.GetSprite());

    int level = 0;
    // The limit for made-up players lies between 3 and 4: for 4 the call succeeds and writes 4
    // into level, for 3 it refuses.
    EXPECT_TRUE(handlers.MapModifier->TryDisplayPreviousFakeUser(4, photo, level));
    EXPECT_EQ(level, 4);
    EXPECT_FALSE(handlers.MapModifier->TryDisplayPreviousFakeUser(3, photo, level));

    // From here on there are friends, so the previous player has to come from Circle. A picture of
    // 1 by 1 and the level kLevel - 7 can only be the ones that Friends hands out. A new widget is
    // made so that nothing shown earlier can pass for the result.
    Circle.Has = true;
    auto& behind = Make<EndLevelPortraitWidget>(frame);
    behind.SetPreviousPlayer(handlers, kLevel);
    EXPECT_EQ(behind.Object().Find("holder/portrait")->Get<Image>()->GetSprite()->Size(), (Vector2{1, 1}));
    EXPECT_EQ(behind.Object().Find("level")->Get<Text>()->GetText(), Localized("map.endless_level", kLevel - 7));
}

// The list of stars has one entry for two containers, so the second place has none of its own
// there. Both places must get a widget all the same.
TEST_F(SparePartsTest, StarsMayDifferFromPlaceToPlaceAndAreMadeAnew) {
    auto& stars = Make<EndLevelStarWidgetController>(R"(
        object first {}
        object second {}
        EndLevelStarWidgetController {
            containers: [first, second], star: "board/end/earned_star", stars: ["hud/star"], delay: 0
        })");
    // One star is earned, so index 0 ends active and index 1 doesn't. Skipping right after the
    // start brings the widgets to their final state without playing a frame.
    stars.Init(1);
    stars.StartAnimation();
    stars.SkipAnimation();
    EXPECT_TRUE(stars.StarWidgets().at(0)->IsStarActive());
    EXPECT_FALSE(stars.StarWidgets().at(1)->IsStarActive());
    // Deleting must empty the list and the containers at once, as no frame passes before the
    // check. Otherwise the next Init would put new stars on top of old ones.
    stars.DeleteStars();
    EXPECT_TRUE(stars.StarWidgets().empty());
    EXPECT_EQ(stars.Object().Find("first")->ChildCount(), 0u);
    // Even with no star earned there are two widgets: their number follows the containers, not the
    // result.
    stars.Init(0);
    EXPECT_EQ(stars.StarWidgets().size(), 2u);
}

// After 0.2 seconds the entry is still under way. The tile in row 2 has begun earlier than the one
// in row 0 and must have grown further.
TEST_F(SparePartsTest, TilesMayEnterFromBelow) {
    Tile &top = TileAt(0, 0), &bottom = TileAt(2, 3);
    EnterLevelTileAnimationManager entry(3);
    entry.PlayTileAppearAnimation(0, Board().TileList, EnterLevelTileAnimationManager::AppearDirection::BottomToTop);
    PlayFor(0.2);
    EXPECT_LT(top.GetTransform().LocalScale().x, bottom.GetTransform().LocalScale().x);
    // The manager is a local object, so the test waits for its animations to end before it goes
    // out of scope.
    PlayUntil([&] { return !entry.IsAnimating(); });
}

// The clip must stay still when the template is instantiated and start with the board's own
// appearance. The first check would catch a clip that plays by itself, which would make the second
// one worthless.
TEST_F(SparePartsTest, ThingsAroundTheWheelMayComeWithAClip) {
    auto& animator = Make<BoardAnimator>(R"(
        CanvasGroup
        LetterSelectorAnimator
        object sign {
            ClipAnimation { clips: "hud/pop-in" }
        }
        BoardAnimator { wheel: root, introAnimatedElements: sign })");
    const auto& sign = *animator.Object().Child(0).Get<ClipAnimation>();
    EXPECT_FALSE(sign.IsPlaying());
    animator.PlayLevelAppearAnimation();
    EXPECT_TRUE(sign.IsPlaying());
}

TEST_F(SparePartsTest, ABoardIsBuiltWithoutTheCellsThatAreForbidden) {
    struct NoCorner : IBoardGeneratorTileValidator {
        bool CanDisplayTile(GridPosition cell) const override { return cell != GridPosition{0, 0}; }
    } validator;
    BoardGenerator& generator = Board().Generator();
    // The validator is registered twice but taken away once. Were the duplicate kept, the corner
    // would still be missing after the second build.
    for (int times = 0; times < 2; ++times)
        generator.RegisterTileValidator(validator);
    generator.GenerateBoard();
    EXPECT_FALSE(Board().GetTileFromPosition({0, 0}));
    generator.UnRegisterTileValidator(validator);
    generator.GenerateBoard();
    EXPECT_TRUE(Board().GetTileFromPosition({0, 0}));

    // Bottom is the height of the cells in row 2, the last one here. Rows go down while y goes up,
    // so margins of 3 and 4 put the first cell at (3, -4).
    EXPECT_FLOAT_EQ(generator.Bottom(), generator.CellPosition({2, 0}).y);
    generator.SetMargins({3, 4});
    EXPECT_EQ(generator.CellPosition({0, 0}), (Vector2{3, -4}));
    generator.ResetMargins();
    EXPECT_EQ(generator.CellPosition({0, 0}), Vector2());
    // The order counts: left, right, then below. The tile is in the top row, so there is none
    // above it.
    EXPECT_THAT(TileBoardHelper::GetNeighborTiles(Board(), TileAt(0, 1)),
                testing::ElementsAre(&TileAt(0, 0), &TileAt(0, 2), &TileAt(1, 1)));
}

// A modifier removes collectibles from the tiles that the base class lets through, and a reveal
// handler puts a veto on every tile while it is registered.
TEST_F(SparePartsTest, AModeMayTakeCollectiblesAwayAndForbidTiles) {
    struct Sweeper : BaseTilesModifier {
        bool CanModifyTiles(const std::vector<Ref<Tile>>&, GameType, const LevelModel&) override { return true; }
        void ModifyTilesImpl(const std::vector<Ref<Tile>>& tiles, const LevelModel&) override {
            for (const Ref<Tile>& tile : GetValidTilesToRemoveCollectibles(tiles))
                tile->RemoveCollectible();
        }
    } sweeper;
    // Both tiles share one model. Its own position is [0, 0], yet the tile in column 1 takes it as
    // well, because SpawnCollectible is called on the tile itself.
    const auto coin =
        std::make_shared<ResourceCollectibleModel>(Json(R"({"pos": [0, 0], "type": "gold", "amount": 5})"));
    for (const int column : {0, 1})
        TileAt(0, column).SpawnCollectible(coin);
    // A tile marked for reveal is left out by GetValidTilesToRemoveCollectibles, so its coin
    // survives the sweep while the unmarked neighbour loses its own.
    TileAt(0, 1).MarkedForReveal = true;
    sweeper.ModifyTiles(Board().TileList, Board().CurrentGameType, Board().Level());
    EXPECT_EQ(std::pair(TileAt(0, 0).HasCollectible(), TileAt(0, 1).HasCollectible()), std::pair(false, true));

    // Refuses both ways to a tile: the direct reveal and the choice by a power-up. One refusing
    // handler is enough to stop either.
    struct Forbidding : RevealTileHandler {
        Forbidding() : RevealTileHandler(RevealHandlerOrder::PYRAMID) {}
        bool IsTryingToRevealTile(const Tile&) const override { return false; }
        bool CanUsePowerUpSelectOnTile(const Tile&) const override { return false; }
    };
    const auto handler = std::make_shared<Forbidding>();
    Board().Reveals().RegisterRevealHandler(handler);
    EXPECT_FALSE(Board().Reveals().TryRevealTile(TileAt(0, 0)));
    EXPECT_TRUE(Board().Reveals().BuildTilesSelectableByPowerUps().empty());
    // The same tile can be revealed once the handler is gone, which proves that the refusal came
    // from the handler and not from the state of the tile.
    Board().Reveals().UnregisterRevealHandler(handler);
    EXPECT_TRUE(Board().Reveals().TryRevealTile(TileAt(0, 0)));
}

// The tile swells first and the coin follows. At 0.25 seconds the tile is above 1.1 and the coin
// untouched; at 0.75 the coin is near 0.6, about a fifth above its own 0.5; at 1.25 both are back
// exactly where they began.
TEST_F(SparePartsTest, ATilePopsBeforeWhatLiesOnItAndFades) {
    Tile& tile = TileAt(0, 0);
    tile.SpawnCollectible(
        std::make_shared<ResourceCollectibleModel>(Json(R"({"pos": [0, 0], "type": "gold", "amount": 5})")));
    Transform& coin = tile.Collectible()->GetTransform();
    // A scale other than 1 shows that the coin swells from its own size and returns to it, rather
    // than being reset to 1.
    coin.SetLocalScale(0.5f);
    tile.DoRevealScaleAnimation(0);
    PlayFor(0.25);
    EXPECT_GT(tile.GetTransform().LocalScale().x, 1.1f);
    EXPECT_EQ(coin.LocalScale().x, 0.5f);
    PlayFor(0.5);
    EXPECT_NEAR(coin.LocalScale().x, 0.6, 0.05);
    PlayFor(0.5);
    EXPECT_EQ(std::pair(tile.GetTransform().LocalScale().x, coin.LocalScale().x), std::pair(1.f, 0.5f));

    bool hasFaded = false;
    // The returned time covers both the 0.2 and the 0.1 that are passed in, hence 0.3. Playing 0.4
    // seconds leaves room for the last frame and the callback.
    EXPECT_FLOAT_EQ(tile.FadeAnimation(0.25f, 0.2f, 0.1f, [&] { hasFaded = true; }), 0.3f);
    PlayFor(0.4);
    EXPECT_TRUE(hasFaded);
    EXPECT_EQ(tile.Group().Alpha(), 0.25f);

    std::string tracked;
    // Each report is appended to one string, so a second report for the same gift would make it
    // longer and fail the comparison. The string is declared before the subscription and so
    // outlives it.
    const auto subscription = Service<TrackingManager>().ResourceTracked.Subscribe(
        [&](const std::string& resource, std::int64_t amount, const std::string& category, const std::string& kind) {
            tracked += resource + std::to_string(amount) + category + kind;
        });
    tile.GiveResource(ResourceType::GOLD, 7, CollectibleType::RESOURCE, true);
    EXPECT_EQ(tracked, "gold7"
                       "map"
                       "resource");
}

} // namespace
} // namespace Lexmoor
