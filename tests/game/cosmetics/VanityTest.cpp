/*
 * Checks how cosmetic items are read from a table, bought, unlocked, worn and saved. The fixture
 * prepares a fake event tracker, a player with gold and six wheels with different ways to unlock;
 * a test that needs another player or table gives it before Load(). From then on the tests look
 * items up in the manager's own configuration, buy through a helper that turns the two callbacks
 * into a bool, and call Reopen() where a choice or an unlock has to survive in the saved player.
 */
#include "game/cosmetics/VanityManager.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "tests/game/Fakes.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include <gmock/gmock.h>

namespace Tests {
namespace {

using ItemType = VanityItem::ItemType;

class VanityTest : public LoadedGameTest {
protected:
    VanityTest() {
        GiveService<ServerEvents::IEventTracker, ServerEvents::IGameEventTracker>(Analytics);
        GivePlayer(R"({"resources": {"gold": 100}})");
        // Oak and elm have the same price of 60 gold in two notations, oak as JSON inside a string
        // with the type written UnlockByPurchase, elm as a plain object. With 100 gold the player
        // can pay for just one of them. Ash needs two videos.
        GiveConfig(R"({"vanity": {"wheels": [
            {"id": "wheel_default", "unlock_type": "unlock_by_default"},
            {"id": "oak", "unlock_type": "UnlockByPurchase", "unlock_value": "{\"gold\": 60}", "letter_color": "#FF0000"},
            {"id": "elm", "unlock_type": "unlock_by_purchase", "unlock_value": {"gold": 60}},
            {"id": "ash", "unlock_type": "unlock_by_ad", "unlock_value": 2},
            {"id": "yew", "unlock_type": "unlock_by_level", "unlock_value": 2},
            {"id": "fir", "unlock_type": "unlock_by_iap", "unlock_value": 7}]}})");
    }
    // End() has to run in this destructor and not in the base's: Analytics is a member of this
    // class and is already destroyed when the base destructor starts.
    ~VanityTest() override { End(); }

    static VanityManager& Cosmetics() { return Service<VanityManager>(); }
    // The result of Find is dereferenced unchecked, so the id must be in the loaded table.
    static const VanityItem& Item(const std::string& id) { return *Cosmetics().Config.AllVanityItems.Find(id); }
    static bool Buy(const std::string& id) {
        // Stays empty until Purchase runs one of its callbacks. Both capture this local by
        // reference, so the answer must come before Purchase returns; without an answer, value()
        // throws and the test fails.
        std::optional<bool> hasWorked;
        Cosmetics().Purchase(Item(id), "purchase", [&] { hasWorked = true; }, [&] { hasWorked = false; });
        return hasWorked.value();
    }

    FakeAnalytics Analytics;
};

TEST_F(VanityTest, BadRowsAreLeftOut) {
    Load();
    const ExpectedLog suffix("Error: Invalid CustomTile id: tile_a_piece, the _piece suffix reserved to item pieces");
    const ExpectedLog prefix("Error: Invalid CustomTile id: stone, doesn't have tile_ prefix");
    const ExpectedLog type("Error: Invalidy UnlockType unlock by ad in item tile_b");
    // Ids are shared by all kinds of item: the tile tile_c is read and kept, and the wheel with
    // the same id is the one reported.
    const ExpectedLog twice("Error: Duplicated CustomWheel id: tile_c");
    const ExpectedLog member("Vanity Group spring has invalid member stone");
    const VanityConfig config = VanityConfigParser::Parse(Json(R"({
        "globals": [{"key": "enabled_store_sections", "value": ["Background", "costume"]}],
        "tiles": [{"id": "tile_a_piece", "unlock_type": "unlock_by_ad"}, {"id": "stone", "unlock_type": "unlock_by_ad"},
                  {"id": "tile_b", "unlock_type": "unlock by ad"}, {"id": "tile_new", "unlock_type": "unlock_by_ad", "min_version": "999"},
                  {"id": "tile_none"},
                  {"id": "tile_c", "unlock_type": "unlock_by_ad", "letter_color_filled": "#0000FF", "letter_color_filled_grad": ["#FF0000"]}],
        "wheels": [{"id": "tile_c", "unlock_type": "unlock_by_ad"}],
        "groups": [{"id": "spring", "members": ["stone", "tile_c"]}]})"));

    // Only tile_c is left. Besides the rows with an expected message, tile_new is dropped for its
    // min_version of 999 and tile_none for having no unlock type.
    ASSERT_EQ(config.Tiles.size(), 1u);
    const auto tile = config.Tiles.Find("tile_c");
    EXPECT_TRUE(tile->IsGroupMember());
    // The one gradient entry, red, colours the top, while the bottom keeps the blue of
    // letter_color_filled. Tint multiplies channel by channel, so blue 1 times 0.5 gives 0.5.
    EXPECT_EQ(tile->LetterFilledColor.TopLeft, (Color{1, 0, 0, 1}));
    EXPECT_EQ(tile->LetterFilledColor.Tint({1, 1, 0.5f, 1}).BotRight, (Color{0, 0, 0.5f, 1}));
    // The section "costume" stands for two types, the wheel and then the tile, and the order of
    // the list is kept.
    EXPECT_THAT(config.GetEnabledStoreTypes(),
                testing::ElementsAre(ItemType::Background, ItemType::Wheel, ItemType::Tile));
}

TEST_F(VanityTest, ALookWithoutAReadablePriceIsNotForSaleAndStaysItsOwners) {
    Load();
    const ExpectedLog price("Error: Invalid price of item");
    const VanityConfig config = VanityConfigParser::Parse(Json(R"({"tiles": [
        {"id": "tile_a", "unlock_type": "unlock_by_purchase", "unlock_value": {"gold": -500}},
        {"id": "tile_b", "unlock_type": "unlock_by_purchase", "unlock_value": "cheap"},
        {"id": "tile_c", "unlock_type": "unlock_by_purchase", "unlock_value": 500},
        {"id": "tile_d", "unlock_type": "unlock_by_purchase", "unlock_value": {"gold": "cheap"}},
        {"id": "tile_free_a", "unlock_type": "unlock_by_purchase"},
        {"id": "tile_free_b", "unlock_type": "unlock_by_purchase", "unlock_value": {}},
        {"id": "tile_free_c", "unlock_type": "unlock_by_purchase", "unlock_value": "{}"},
        {"id": "tile_free_d", "unlock_type": "unlock_by_purchase", "unlock_value": {"gold": 0}}]})"));
    // A price that is negative, a bare number or a word turns the item into a reward, so it cannot
    // be had for nothing by mistake. A missing price, an empty one and zero gold are valid and
    // mean free.
    for (const auto& tile : config.Tiles)
        EXPECT_EQ(tile->UnlockType, tile->Id.starts_with("tile_free") ? VanityItem::UnlockTypes::UnlockByPurchase
                                                                      : VanityItem::UnlockTypes::UnlockByReward)
            << tile->Id;
    EXPECT_TRUE(Cosmetics().GetPurchaseCost(*config.Tiles.Find("tile_free_d"))->CostPool.IsEmpty());
}

TEST_F(VanityTest, WhatIsBoughtCanBeWornAndStaysOn) {
    Load();
    {
        // The braces end this expectation before the purchase, since the second activation of oak
        // below has to succeed.
        const ExpectedLog locked("Error: Trying to activate locked Wheel with id: oak");
        Cosmetics().ActivateItem(Item("oak"));
    }
    EXPECT_TRUE(Buy("oak"));
    // Oak has taken 60 of the 100 gold, so the 40 left do not pay for elm. The balance checked
    // below also shows that the two refused purchases cost nothing.
    EXPECT_FALSE(Buy("elm"));
    EXPECT_FALSE(Buy("fir"));
    EXPECT_EQ(Owned("gold"), 40);
    Cosmetics().ActivateItem(Item("oak"));
    EXPECT_EQ(Analytics.Last("vanity.reward_item").dump(),
              R"({"vanity":{"item_type":"wheel","item_id":"oak","reward_source":"purchase"}})");

    Reopen();
    EXPECT_EQ(Cosmetics().ActiveWheel()->LetterColor, (Color{1, 0, 0, 1}));
    EXPECT_EQ(LXResourcesUtils::ResourceNameToType("oak_piece"), ResourceType::VANITY_ITEM_PIECE);
    // Ownership is the amount stored under the item's id. At 0 the wheel is no longer owned, and
    // validation puts the default in its place.
    Player().Resources().Set("oak", 0);
    Cosmetics().ValidateActiveVanity();
    EXPECT_EQ(Cosmetics().ActiveWheel()->Id, "wheel_default");
}

TEST_F(VanityTest, VideosAndLevelsUnlock) {
    GivePlayer(R"({"vanity": {"ads_before_cooldown": 2}})");
    Load();
    // Each call counts one video. The first is one of the two ash needs and leaves one before the
    // cooldown; the second unlocks the wheel, starts the 3600 second cooldown and sets the counter
    // to 3 again.
    EXPECT_FALSE(Buy("ash"));
    EXPECT_EQ(Cosmetics().PlayerData.NextAdsPurchaseTimestamp, 0);
    EXPECT_TRUE(Buy("ash"));
    EXPECT_EQ(Cosmetics().PlayerData.NextAdsPurchaseTimestamp, DateUtils::NowServerTimestamp() + 3600);
    EXPECT_EQ(Cosmetics().PlayerData.AdsBeforeCooldown, 3);

    EXPECT_FALSE(Cosmetics().IsUnlocked(&Item("yew")));
    Player().SetHighestLevelNotCompleted(2);
    Player().Resources().Set("star_points", 4); // what most players have then
    EXPECT_TRUE(Cosmetics().IsUnlocked(&Item("yew")));
}

TEST_F(VanityTest, WhoIsGivenALookThatVideosUnlockHasIt) {
    Load();
    EXPECT_FALSE(Buy("ash"));
    EXPECT_FALSE(Cosmetics().IsUnlocked(&Item("ash")));
    // One video of two has been seen and one ash is given. The gift must count as ownership, not
    // as a step in the video count.
    LXResourcesUtils::GiveReward(Player(), {{"ash", 1}}, "cat");
    EXPECT_TRUE(Cosmetics().IsUnlocked(&Item("ash")));
    Reopen();
    EXPECT_TRUE(Cosmetics().IsUnlocked(&Item("ash")));
}

TEST_F(VanityTest, AnAvatarIsThePlayersOnceTheBoxOpensThatShowsIt) {
    GiveConfig(R"({"vanity": {"avatars_v2": [
        {"id": "early", "unlock_type": "unlock_by_level", "unlock_value": 2, "image": "Avatars/wizard"},
        {"id": "odd", "unlock_type": "unlock_by_level", "unlock_value": 54, "image": "Avatars/wizard"},
        {"id": "late", "unlock_type": "unlock_by_level", "unlock_value": 151, "image": "Avatars/wizard"}]}})");
    Load();
    int box = 0;
    for (const char* avatar : {"early", "odd", "late"}) {
        const auto showsAvatar = [&] {
            const auto reward = Service<MapConfig>().GetLevelRewardModel(box);
            return reward && !reward->FakeRewards.empty();
        };
        // The search goes on from the previous avatar's box, so the avatars must be listed in the
        // order of their boxes. The limit of 200 ends the loop if no box shows one.
        do
            ++box;
        while (!showsAvatar() && box < 200);
        // Each box takes 3 star points. For box 10 the avatar is still locked at 27 points and
        // unlocked at 30.
        Player().Resources().Set("star_points", 3 * box - 3);
        EXPECT_FALSE(Cosmetics().IsUnlocked(&Item(avatar))) << avatar;
        Player().Resources().Set("star_points", 3 * box);
        EXPECT_TRUE(Cosmetics().IsUnlocked(&Item(avatar))) << avatar;
    }
}

TEST_F(VanityTest, TheShopKnowsWhatIsNewAndWhatEndsSoon) {
    GiveConfig(
        R"({"vanity": {"groups": [{"end_timestamp": 4000000000, "members": ["oak"]}, {"end_timestamp": 5, "members": ["elm"]}]}})");
    Load();
    EXPECT_TRUE(Cosmetics().NewItems());
    Cosmetics().InitialFillSeenItems();
    EXPECT_FALSE(Cosmetics().NewItems());
    // Elm's group ended at second 5 of 1970, so only oak's end, in 2096, counts.
    EXPECT_EQ(Cosmetics().LimitedItemEndTimestamp(), 4000000000);
    const auto& shop = Service<VanityFeatureStatus>();
    EXPECT_FALSE(shop.LimitedItemEndTimestamp()) << "it is closed";
    Cosmetics().Config.Enabled = true;
    Player().SetHighestLevelNotCompleted(shop.MinLevel());
    EXPECT_EQ(shop.LimitedItemEndTimestamp(), 4000000000);
    Buy("oak");
    EXPECT_FALSE(Cosmetics().LimitedItemEndTimestamp());
    auto& seen = Cosmetics().PlayerData.SeenItems;
    seen.insert("oak");
    // A second gift of an owned item must not make it look new again.
    LXResourcesUtils::GiveReward(Player(), {{"oak", 1}}, "cat");
    EXPECT_TRUE(seen.contains("oak")) << "it was the player's already";
}

TEST_F(VanityTest, WithoutATableThePlainLookStandsInAndChoicesAreKept) {
    GiveConfig(R"({"vanity": null})");
    GivePlayer(R"({"vanity": {"wheels": "oak"}})");
    Load();
    EXPECT_EQ(Cosmetics().ActiveTile()->ImageFilled, "");
    EXPECT_FALSE(Cosmetics().ActiveWheel()->LetterColor);
    Reopen();
    // No wheel called oak can be found without the table, yet the saved choice is written back
    // unchanged, ready for when the table returns.
    EXPECT_EQ(SavedPlayer()["vanity"].AsDic().GetValue("wheels"), "oak");
}

TEST_F(VanityTest, AnItemThatIsGoneGivesWayToTheDefault) {
    GivePlayer(R"({"vanity": {"wheels": "gone"}})");
    // Declared before Load(), because loading the player is what reports the lost wheel.
    const ExpectedLog gone("Error: Player was using an invalid CustomWheel: gone");
    Load();
    EXPECT_EQ(Cosmetics().ActiveWheel()->Id, "wheel_default");
}

} // namespace
} // namespace Tests
