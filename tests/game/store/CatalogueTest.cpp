/*
 * Checks how configuration becomes what the shop sells: the text of a price, the packs of a player
 * category, the criteria that fill slots, and the short and the full list of products. Tests on
 * the fixture lay their own configuration over kShop, open the map at a level and then let the
 * platform report its products, without which there is nothing to list. The lists are compared as
 * strings of item ids, which checks choice and order at once. Several tests set an offer's Shown
 * count in the history, because that count decides which of its items the offer presents.
 */
#include "game/model/dates/DateUtils.h"
#include "game/model/offers/OfferRecords.h"
#include "game/store/catalogue/ProductDataProvider.h"
#include "game/store/catalogue/StoreFoldedSlotManager.h"
#include "game/store/offers/OfferManager.h"
#include "tests/game/store/Shop.h"
#include "tests/game/store/StoreTest.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

TEST(StorePrices, APriceIsWrittenAsThePlatformWritesItsOwn) {
    struct Case {
        const char* own;
        const char* ownPrice;
        double price;
        const char* written;
    };
    // The platform's own text gives the currency, its side and the separators, and the plain
    // number settles what a separator means. As 1.299 Ft stands for 1299, the dot groups thousands
    // and there are no decimals, so 1500.5 is rounded to 1.501. A whole amount drops its decimals,
    // as in US$ 1,500, and the Arabic price comes out in Latin digits beside its own currency.
    for (const Case& it : {Case{"1,99 €", "1.99", 2.49, "2,49 €"},
                           {"US$ 1,299.00", "1299", 1500, "US$ 1,500"},
                           {"1.299 Ft", "1299", 1500.5, "1.501 Ft"},
                           {"$1.99", "1.99", 3.98, "$3.98"},
                           {"¥1,200", "1200", 2400, "¥2,400"},
                           {"٤٫٩٩ ر.س", "4.99", 9.5, "9.5 ر.س"}}) {
        EXPECT_EQ(GetFormattedPrice(FakePurchases::ProductOf("it", it.ownPrice, it.own), it.price), it.written);
    }
}

TEST(PlayerCategory, MissingLevelsFallBackToLowerOnes) {
    using enum CategoryLevel;
    // Both messages belong to the data below: low, low, low stands there twice, and the last entry
    // has an empty list of boxes.
    const Tests::ExpectedLog twice("Tried to add twice category"), empty("should have at least 1 element in boxes");
    const PlayerCategories categories(Documents::FromJson(
        R"([{"gold": "low", "boosters": "low", "price": "low", "coins": [1, 2]},
            {"gold": "low", "boosters": "low", "price": "low", "coins": [9]},
            {"gold": "high", "boosters": "low", "price": "medium", "coins": [3]},
            {"gold": "medium", "boosters": "low", "price": "low", "boxes": []}])"));
    // Boosters fall from high to low and the price from high to medium, which reaches the third
    // entry.
    EXPECT_EQ(categories.GetPacksForCategory(High, High, High, "coins"), std::vector{3});
    // The entry for medium gold has no coins, so the search goes on to low gold. There the first
    // of the two equal entries counts: 1 and 2, not 9.
    EXPECT_EQ(categories.GetPacksForCategory(Medium, High, High, "coins"), (std::vector{1, 2}));
    EXPECT_TRUE(categories.GetPacksForCategory(Low, Low, Low, "boxes").empty());
    // An invalid level is no start for falling back, although low, low, low would have coins.
    EXPECT_TRUE(categories.GetPacksForCategory(Low, Invalid, Low, "coins").empty());
}

TEST(SlotCriteria, AWrongWordIsNamed) {
    // The expected messages are the whole check: each has to quote the word that its criterion
    // does not know, and the parser has to go on to the second one after the first.
    const Tests::ExpectedLog pack("increment current is not valid"), offer("Offer criteria dear is not valid");
    StoreSlotDataParser::GetCriterias("slot", Documents::FromJson(R"([{"type": "config_pack", "config": "current"},
                                                                      {"type": "offer", "config": "dear"}])"));
}

// The constructor gives kShop, and a later GiveConfig() changes the parts it names; that is why
// tests can speak of items that their own configuration does not list.
class CatalogueTest : public StoreTest {
protected:
    CatalogueTest() { GiveConfig(kShop); }
    ~CatalogueTest() override { End(); }

    // Ids in the order of the slots, each followed by a blank. A slot that finds no product leaves
    // no trace, so a short string tells of an empty slot.
    static std::string Folded() {
        std::string items;
        for (const auto& product : Service<StoreFoldedSlotManager>().StoreFoldedProducts())
            items += std::to_string(product.Item.ItemId) + " ";
        return items;
    }
    static std::string Listed() {
        std::string items;
        for (const auto& product : Service<StoreFoldedSlotManager>().PlayerStoreProducts())
            items += std::to_string(product.Item.ItemId) + " ";
        return items;
    }
};

TEST_F(CatalogueTest, TheShortFormFillsItsSlotsByTheirCriteria) {
    GiveConfig(R"({"store_v11": {
        "player_category": [{"gold": "low", "boosters": "low", "price": "low", "coins": [101, 102]}],
        "store_fold_spots": [
            {"id": "offer", "order": 1, "type": "OFFER", "criteria": [{"type": "offer", "config": "cheap"}]},
            {"id": "extra", "order": 2, "type": "EXTRA", "criteria": [{"type": "item_id", "config": 202}]},
            {"id": "bundle", "order": 3, "type": "BUNDLE", "criteria": [{"type": "contains", "config": "booster"}]},
            {"id": "own", "order": 4, "type": "PACK", "criteria": [{"type": "player_category", "config":
                {"level": "current", "category": "all", "cost": "any", "product": "coins"}}]},
            {"id": "popular", "order": 5, "type": "PACK", "criteria": [{"type": "most_popular_pack"}]},
            {"id": "next", "order": 6, "type": "PACK", "criteria": [{"type": "config_pack", "config": "next"}]}]}})");
    OpenMapAt(20); // too early for offers: the extra slot makes up for theirs
    FakePurchases::ReportProducts();
    // Six slots, five ids: the first slot stays empty at this level, and the string begins with
    // the 202 of the second.
    EXPECT_EQ(Folded(), "202 201 101 103 105 ");
    EXPECT_EQ(Listed(), "201 202 101 102 103 104 105 211 212 213 402 ");
}

TEST_F(CatalogueTest, GoldenTicketsAreSoldFromTheLevelOfTheirWheel) {
    OpenMapAt(79);
    FakePurchases::ReportProducts();
    EXPECT_THAT(Listed(), testing::Not(testing::HasSubstr("303")));
    // The map is not opened anew. The list has to follow the player's level from one call to the
    // next, here from 79 to 80.
    Player().SetHighestLevelNotCompleted(80);
    EXPECT_THAT(Listed(), testing::HasSubstr("303"));
}

TEST_F(CatalogueTest, ARunningOfferTakesItsSlot) {
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    EXPECT_TRUE(Folded().starts_with("601 201 ")) << Folded();
    EXPECT_TRUE(Listed().starts_with("601 201 202 ")) << Listed();
}

TEST_F(CatalogueTest, AnOfferTakesOneSlotWhicheverItemItPresents) {
    GiveConfig(R"({"store_v11": {
        "offers_config": [{"item_id": [601, 602], "group": 1, "duration": 7200}],
        "store_fold_spots": [
            {"id": "first", "order": 1, "type": "OFFER", "criteria": [{"type": "offer", "config": "order"}]},
            {"id": "second", "order": 2, "type": "OFFER",
             "criteria": [{"type": "offer", "config": "order"}, {"type": "item_id", "config": 602}]}]}})");
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    // The count picks the item: at 2 the offer presents its second one, 602. Both slots could take
    // that, the second even by its id, but the offer is placed once and the second slot stays
    // empty.
    Service<StoreHistory>().GetHistory(601).Shown = 2;
    EXPECT_EQ(Folded(), "602 ");
}

TEST_F(CatalogueTest, ThePackAfterTheLastOneIsFoundBehindAnOfferThatPresentsItsSecondItem) {
    GiveConfig(R"({"store_v11": {
        "store_globals": {"store_packs": [101, 102]},
        "offers_config": [{"item_id": [601, 602], "group": 1, "duration": 7200}],
        "store_fold_spots": [
            {"id": "offer", "order": 1, "type": "OFFER", "criteria": [{"type": "offer", "config": "order"}]},
            {"id": "first", "order": 2, "type": "PACK", "criteria": [{"type": "item_id", "config": 101}]},
            {"id": "next", "order": 3, "type": "PACK", "criteria": [{"type": "config_pack", "config": "next"}]}]}})");
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    Service<StoreHistory>().GetHistory(601).Shown = 2;
    // 602 is not among store_packs, so the next pack is counted from 101, which was placed after
    // it, and is 102.
    EXPECT_EQ(Folded(), "602 101 102 ");
}

TEST_F(CatalogueTest, APackThatAnOfferPresentsIsTheLastOneThatWasPlaced) {
    GiveConfig(R"({"store_v11": {
        "store_globals": {"store_packs": [101, 102, 103]},
        "offers_config": [{"item_id": [601, 101], "group": 1, "duration": 7200}],
        "store_fold_spots": [
            {"id": "offer", "order": 1, "type": "OFFER", "criteria": [{"type": "offer", "config": "order"}]},
            {"id": "next", "order": 2, "type": "PACK", "criteria": [{"type": "config_pack", "config": "next"}]}]}})");
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    Service<StoreHistory>().GetHistory(601).Shown = 2;
    // The offer presents 101, which is also a pack of the list, so counting starts there though no
    // pack slot came before. The result is 103 and not 102; in the list of two packs above, the
    // same criterion ended at 102.
    EXPECT_EQ(Folded(), "101 103 ");
}

TEST_F(CatalogueTest, AnOfferKeepsToItsFirstItemWhereAnotherOneHasNoPlace) {
    GiveConfig(R"({"store_v11": {
        "offers_config": [{"item_id": [601, 501, 101, 301], "group": 1, "duration": 7200}],
        "store_fold_spots": [
            {"id": "pack", "order": 1, "type": "PACK", "criteria": [{"type": "item_id", "config": 101}]},
            {"id": "offer", "order": 2, "type": "OFFER", "criteria": [{"type": "offer", "config": "order"}]}]}})");
    GiveGlobals(R"({"shop_offer_item_id": 301})", "ads_reminder");
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    // A reference into the history, so that each assignment below moves the offer on: 2 means 501,
    // 3 means 101 and 4 means 301. Where that item cannot be placed, the offer shows 601 again
    // instead of losing its slot.
    int& shown = Service<StoreHistory>().GetHistory(601).Shown;
    shown = 2;
    EXPECT_EQ(Folded(), "101 601 ") << "the other one has no look";
    shown = 3;
    EXPECT_EQ(Folded(), "101 601 ") << "it stands there already";
    shown = 4;
    EXPECT_EQ(Folded(), "101 301 ");
    Player().Resources().Set("no_ads", 1);
    EXPECT_EQ(Folded(), "101 601 ") << "the player has it";
}

TEST_F(CatalogueTest, ACriterionPicksByItsSettings) {
    // The three categories differ in gold alone. The player is set to the middle one further down,
    // so that there is a neighbour on either side: 103, 101, 102 below and 105 above.
    GiveConfig(R"({"store_v11": {
        "player_category": [{"gold": "low", "boosters": "low", "price": "low", "coins": [103, 101, 102]},
                            {"gold": "medium", "boosters": "low", "price": "low", "coins": [104]},
                            {"gold": "high", "boosters": "low", "price": "low", "coins": [105]}],
        "offers_globals": [{"key": "enabled_groups", "value": [1, 2, 3]}, {"key": "max_offers", "value": 3}],
        "offers_config": [{"item_id": 601, "group": 1}, {"item_id": 602, "group": 2},
            {"item_id": 201, "group": 3, "duration": 7200, "rules": [{"start_time": {"timestamp": )" +
               std::to_string(DateUtils::NowServerTimestamp()) + "}}]}]}}");
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    // Calls until no further offer starts, since the criteria below choose among all three of 601,
    // 602 and 201.
    while (Service<OfferManager>().TryTriggerOffer())
        ;
    Service<PlayerCategoryModel>().Parse(
        Json(R"({"dynamic_shop": {"player_category": {"gold": "medium", "boosters": "low", "price": "low"}}})"));

    // With everything else excluded, the random criterion has a single possible answer, 211.
    std::vector<int> allButHints;
    for (const StoreItem& item : Service<StoreModel>().StoreItems)
        if (item.ItemId != 211)
            allButHints.push_back(item.ItemId);
    struct Case {
        const char* criterion;
        int itemId;
        std::vector<int> excluded = {};
    };
    const auto ofCategory = [](const std::string& settings) {
        return R"({"type": "player_category", "config": {"product": "coins", )" + settings + "}}";
    };
    // These strings need names: Case keeps bare pointers, and the text behind c_str() must live
    // until the loop is over.
    const std::string next = ofCategory(R"("level": "next")"),
                      nextGold = ofCategory(R"("level": "next", "category": "gold")"),
                      dearest = ofCategory(R"("level": "previous", "cost": "expensive")"),
                      cheapest = ofCategory(R"("level": "previous", "cost": "cheap")");
    // The excluded ids steer the choice: without 601 and 201 a random offer can be 602 alone, and
    // previous goes past 101 and 102 to 103. 201 is the event offer, as it has a start time. From
    // the lower category the dearest pack is 103 and the cheapest 101, whatever their order in the
    // list.
    for (const auto& [criterion, itemId, excluded] :
         {Case{R"({"type": "offer", "config": "expensive"})", 201},
          {R"({"type": "offer", "config": "random"})", 602, {601, 201}},
          {R"({"type": "event_offer", "config": "cheap"})", 201},
          {R"({"type": "contains", "config": "gold"})", 601},
          {R"({"type": "contains", "config": "gold", "event": true})", 201},
          {R"({"type": "config_pack", "config": "previous"})", 103, {101, 102}},
          {R"({"type": "random"})", 211, allButHints},
          {next.c_str(), 105},
          {nextGold.c_str(), 105},
          {dearest.c_str(), 103},
          {cheapest.c_str(), 101}}) {
        const auto criteria =
            StoreSlotDataParser::GetCriterias("slot", Documents::FromJson("[" + std::string(criterion) + "]"));
        const auto product = criteria.at(0)->GetProduct(Service<StoreFoldedSlotManager>().Contents(), excluded);
        EXPECT_EQ(product ? product->Item.ItemId : 0, itemId) << criterion;
    }
}

TEST_F(CatalogueTest, WhatNamesNoLookHasNoCellAndTheDefaultPopup) {
    // Each table has a gap: 601 names no look, and one row of either kind of visuals has no id. An
    // empty name must not match such a row.
    GiveConfig(R"({"store_v11": {"store_items_display_data": [{"item_id": 601}], "multipack_popups": [],
        "store_visuals": [{"is_large": true}],
        "popup_visuals": [{"id": "default"}, {"show_light": true}]}})");
    Load();
    const auto& store = Service<StoreModel>();
    EXPECT_FALSE(store.GetTemplateData(""));
    for (const char* id : {"", "gone"}) {
        // Stops the test here on null, as the next line dereferences the result.
        ASSERT_TRUE(store.GetPopupDisplayData(id));
        EXPECT_EQ(store.GetPopupDisplayData(id)->Id, "default");
    }
}

TEST_F(CatalogueTest, WhatIsNeededOnceIsNotSoldAgainWhileItWaitsInTheInbox) {
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    const auto& products = Service<IGameProductProvider>();
    // The product's name serves as the order's id too. The letter alone has to hide the item,
    // since nothing has reached the purse yet.
    for (const auto& [product, itemId] : {std::pair("tile_opal", 501), std::pair("no_ads", 301)}) {
        EXPECT_TRUE(products.Find(itemId));
        FakePurchases::Grant(product, product);
        EXPECT_FALSE(products.Find(itemId));
    }
    // Coins are of use more than once, so a waiting letter does not take them off sale.
    FakePurchases::Grant("coins_1", "coins");
    EXPECT_TRUE(products.Find(101));
    Player().Resources().Set("tile_opal", 1);
    EXPECT_TRUE(products.Find(501)) << "the collection shows what is sold";
}

TEST_F(CatalogueTest, ARepeatedItemIsRefused) {
    Load();
    // Both rows are enabled and share the id 5, so a search by id would have two answers; Parse()
    // throws instead of picking one.
    EXPECT_THROW(Service<StoreModel>().Parse(Json(R"({"store_v11": {"items": [
                     {"item_id": 5, "enabled": true}, {"item_id": 5, "enabled": true}]}})")),
                 InvalidDataException);
}

} // namespace
} // namespace Lexmoor
