// What all collectibles have in common, shown with kinds that do nothing of their own.

#include "game/board/collectibles/ICollectible.h"
#include "game/model/levels/CollectibleModels.h"
#include "tests/game/board/BoardTest.h"

#include "framework/core/utils/Format.h"

namespace Lexmoor {
namespace {

// Plays the part of four kinds: the template's type field decides which one an object is, so the
// base class is tested without any kind's own behaviour.
class PlainCollectible : public ICollectible {
public:
    CollectibleType Type() const override { return _type; }
    // Reports the end within the same call, so a collection has no animation to wait for.
    void OnCollecting() override { OnCollectingFinished(); }
    void Remove() override { Disable(); }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("type", _type);
        ICollectible::VisitFields(fields);
    }

private:
    // The base hears of a word just where CanMove() is false, so a kind that can move uses up no
    // tries.
    void UpdateTry(WordValidationResult result) override {
        if (!CanMove())
            ICollectible::UpdateTry(result);
    }

    CollectibleType _type = CollectibleType::BAG;
};

class CollectibleFrameworkTest : public BoardTest {
protected:
    void OnSceneMade(BoardSceneController& scene) override {
        Registry::Current().Add<PlainCollectible>("PlainCollectible");
        auto& spawner = *scene.Object().GetInChildren<CollectibleSpawner>(Search::WithInactive);
        // The kind goes into the text twice, as the object's name and as its type: BOMB gives an
        // object BOMB whose PlainCollectible has the type BOMB.
        for (const std::string kind : {"BAG", "BOMB", "RESOURCE", "SQUIRREL"})
            spawner.AddTemplate(std::make_shared<Template>(
                kind, "object " + kind + " {\nCollectibleAnimator\nPlainCollectible { animator: root, type: " + kind +
                          " }\n}"));
    }

    /// "BOMB 0 1", by tile.
    std::vector<std::string> Lying() {
        std::vector<std::string> all;
        for (const ICollectible* one : Board().Collectibles().GetAllCollectibles()) {
            const Tile& tile = *one->GetTile();
            EXPECT_TRUE(one->Object().IsActive());
            // Listing is itself a check: a collectible that is inactive or off its tile's centre
            // fails the test that asks.
            EXPECT_LT((one->GetTransform().Position() - tile.Center()).Length(), 0.001f);
            all.push_back(Format("{0} {1} {2}", one->Type(), tile.BoardPosition().Row, tile.BoardPosition().Column));
        }
        return all;
    }

    void Move(GridPosition from, GridPosition to) {
        ICollectible& collectible = *Board().GetTileFromPosition(from)->Collectible();
        Board().Collectibles().ChangeCollectiblePosition(collectible, from, to);
        // Lying() compares positions at once, so the collectible is put in place without a
        // movement to wait for.
        collectible.SnapToTile();
    }

    // Closes the reward and the squirrel but not the list entry around them, so whoever appends
    // this adds one more brace.
    const std::string _squirrel = R"("amount": 2, "reward": {"type": "gold", "amount": 1}})";
    const AttrDic _coin = Json(R"({"type": "gold", "amount": 3})");
};

using Names = std::vector<std::string>;

} // namespace

TEST_F(CollectibleFrameworkTest, WordsUseUpTriesAndWhatIsGoneStaysGone) {
    Open({Stop(
        R"([{"bag": {"pos": [2, 3], "tries": 2, "reward": {"gold": 5}}}, {"bomb": {"pos": [2, 1], "tries": 5}}])")});
    Swipe("TO");
    Swipe("TSP");
    // Of TO and TSP just one costs a try, which takes the bag from 2 to 1. STOP costs the last, so
    // the bag goes though no word crossed its tile, and the bomb is left with 5 - 2 = 3.
    EXPECT_EQ(TileAt(2, 3).Collectible()->RemainingTries(), 1);
    Swipe("STOP");
    EXPECT_EQ(Lying(), Names{"BOMB 2 1"});

    CloseAndResume();
    EXPECT_EQ(Lying(), Names{"BOMB 2 1"});
    EXPECT_EQ(TileAt(2, 1).Collectible()->RemainingTries(), 3);

    int collected = 0;
    TileAt(2, 1).Collectible()->CollectionFinished.Add([&](Tile&) { ++collected; });
    Swipe("TOP");
    EXPECT_EQ(collected, 1);
}

TEST_F(CollectibleFrameworkTest, ThoseThatMovedOrWereDroppedAreFoundWhereTheyWereLeft) {
    Open({Stop(R"([{"squirrel": {"pos": [0, 0], )" + _squirrel + R"(}, {"squirrel": {"pos": [0, 1], )" + _squirrel +
               "}]")});
    Move({0, 0}, {2, 3});
    Move({0, 1}, {0, 0});
    Swipe("TOP"); // over the place where one began
    // TOP has filled three of the eight tiles and the squirrels hold two more, so of five coins
    // asked for three find a place.
    EXPECT_EQ(Board().Collectibles().SpawnResourcesOnRandomTiles(5, _coin).size(), 3);
    const Names before = Lying();
    ASSERT_EQ(before.size(), 5);

    CloseAndResume();
    EXPECT_EQ(Lying(), before);
    EXPECT_EQ(As<const ResourceCollectibleModel>(TileAt(1, 3).Collectible()->Model())->Amount, 3);
    const SceneObject& spawner = Board().Config.CollectibleSpawner->Object();
    EXPECT_EQ(spawner.Children().back()->Name(), "SQUIRREL");

    // POT runs down column 3 and takes the squirrel at 2 3 with the coins at 0 3 and 1 3.
    Swipe("POT");
    CloseAndResume();
    EXPECT_EQ(Lying(), (Names{"SQUIRREL 0 0", "RESOURCE 0 2"}));
}

TEST_F(CollectibleFrameworkTest, ALateDisableLeavesTheTilesNextCollectibleAlone) {
    Open({Stop(R"([{"bomb": {"pos": [0, 0], "tries": 5}}])")});
    ICollectible& bomb = *TileAt(0, 0).Collectible();
    TileAt(0, 0).CollectCollectible();
    TileAt(0, 0).SpawnCollectible(std::make_shared<ResourceCollectibleModel>(_coin, GridPosition{0, 0}));
    // The bomb has already given up the tile, which now holds the coin. Disabling it may clear the
    // tile only if the tile still holds this very bomb.
    bomb.Disable();
    EXPECT_EQ(Lying(), Names{"RESOURCE 0 0"});
}

TEST_F(CollectibleFrameworkTest, HintsPassOverBombsAndAMoveAvoidsATakenTile) {
    Open({Level("TEA", {"TEA", "..T", "..E"},
                R"([{"bomb": {"pos": [0, 0], "tries": 5}}, {"squirrel": {"pos": [2, 2], )" + _squirrel + "}]")});
    for (const auto& tiles : Board().Reveals().BuildTilesSelectableByPowerUps())
        for (const Tile* tile : tiles)
            EXPECT_FALSE(tile->HasCollectible());

    Move({2, 2}, {0, 0});
    const Names lying = Lying();
    // The bomb holds the target, so the squirrel lands on another tile. Two outcomes are allowed;
    // the corner 0 2, where the words cross, is neither of them.
    EXPECT_TRUE(lying == (Names{"BOMB 0 0", "SQUIRREL 0 1"}) || lying == (Names{"BOMB 0 0", "SQUIRREL 1 2"}));
}

TEST_F(CollectibleFrameworkTest, AKindIsThinnedOutWhenFewWordsAreLeft) {
    Open({Stop(R"([{"squirrel": {"pos": [2, 3], )" + _squirrel + "}]")});
    EXPECT_FALSE(Board().Collectibles().CheckRemoveCollectibleType(CollectibleType::SQUIRREL));
    EXPECT_EQ(Lying().size(), 1);
    Swipe("STOP");
    Swipe("TOP");
    // With three words open the kind stayed. Now POT alone is left, and the squirrel goes although
    // neither word crossed its tile.
    EXPECT_TRUE(Board().Collectibles().CheckRemoveCollectibleType(CollectibleType::SQUIRREL));
    EXPECT_TRUE(Lying().empty());
}

TEST_F(CollectibleFrameworkTest, ARepeatedLevelKeepsItsBombsButNotItsGifts) {
    Open(
        {Stop(
            R"([{"bomb": {"pos": [0, 0], "tries": 5}}, {"bag": {"pos": [2, 3], "reward": {"gold": 5}}}, {"squirrel": {"pos": [0, 1], )" +
            _squirrel + "}]")},
        7);
    // The bag and the squirrel carry rewards and are not laid out again; the bomb carries none.
    EXPECT_EQ(Lying(), Names{"BOMB 0 0"});
}

} // namespace Lexmoor
