/*
 * Checks the events that TrackingManager makes out of what happens in the game. A test calls the
 * tracker, or changes the player's resources through LXResourcesUtils, and reads the result from
 * FakeAnalytics, which keeps economy changes and funnel steps in lists and gives back the last
 * event of a name. The player starts at level 7 with known resources, so expected events can be
 * written out in full. The product on sale comes from a provider with a single entry.
 */
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/TrackingManager.h"
#include "tests/game/Fakes.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "framework/backend/errors/ErrorExtensions.h"

#include "BR/Rpc/Cindral/errors.pb.h"

#include <gmock/gmock.h>

namespace Tests {
namespace {

const Purchase::ProductId kBag("bag", Purchase::PurchaseProductType::Consumable);

// A catalogue of one. A purchase finds it by the id kBag, while the events report it as
// "bag_of_gold".
struct OneProduct : Object, IGameProductProvider {
    OneProduct() {
        // The store's product is optional and has to be created before its fields can be set.
        _products[0].IapProduct.emplace();
        _products[0].IapProduct->Id = kBag;
        _products[0].IapProduct->Currency = "EUR";
    }
    const std::vector<StoreItemProductData>& ProductData() const override { return _products; }

private:
    std::vector<StoreItemProductData> _products{{.Item = {1, "bag", {}, "bag_of_gold", "1.99"}}};
};

class TrackingManagerTest : public LoadedGameTest {
protected:
    TrackingManagerTest() {
        // One fake serves both interfaces, so ordinary events and the economy and funnel ones end
        // up in the same object.
        GiveService<ServerEvents::IEventTracker, ServerEvents::IGameEventTracker>(Analytics);
        GiveService<IGameProductProvider>(_products);
        GivePlayerAtLevel(7);
        GivePlayer(R"({"resources": null})");
        // Later numbers start here: 100 gold, and three hints that the purchase event reports as
        // "boosters": 3.
        GivePlayer(R"({"resources": {"gold": 100, "hint_power_up": 3, "travel_points": 40}})");
        Load();
        // Drops the steps that loading itself may have tracked, so a test counts from zero.
        Analytics.Funnel.clear();
    }
    // Members are destroyed after this body, so End still finds the analytics and the provider
    // that were given as services.
    ~TrackingManagerTest() override { End(); }

    static TrackingManager& Tracker() { return Service<TrackingManager>(); }

    FakeAnalytics Analytics;

private:
    OneProduct _products;
};

TEST_F(TrackingManagerTest, ALevelsEndHasAllItsKeys) {
    // Fields left out here take their defaults and still appear in the event, such as "bot_level":
    // 0. The combinations are merged into the event beside the other keys, not nested under one of
    // their own.
    Tracker().LevelEnd({.LevelType = "map", .FirstTime = true, .Difficulty = "easy", .Level = 7, .MatchRequestId = "r"},
                       {.Result = BoardResult::Success,
                        .LevelPoints = 5,
                        .TotalPoints = 45,
                        .TimePlayed = 30,
                        .Combinations = Json(R"({"number_total_combinations": 4})")});
    EXPECT_EQ(Analytics.Last("game.level_end")["game"], FakeAnalytics::Json::parse(R"({
        "max_level": 7, "level_type": "map", "level": 7, "level_model_index": 1, "level_day": "", "event_id": "",
        "difficulty": "easy", "total_points": 45, "level_first_time": true, "bot_level": 0, "opponent_user_id": 0,
        "match_id": "", "is_friendly_match": true, "match_request_id": "r", "replacement_words_found": 0,
        "level_points": 5, "level_result": "win", "number_total_combinations": 4, "time_played": 30})"));
    // The reason for quitting refines a failure: an opponent who quits gives "quit_opponent", not
    // a plain loss.
    EXPECT_EQ(TrackingManager::GetLevelResult(BoardResult::Failure, QuitReason::OPPONENT_QUIT), "quit_opponent");

    FakeAnalytics::Json any;
    // Hydraters add the keys common to events. Running them on an empty one shows their part
    // alone.
    for (auto* hydrater : FindServices<ServerEvents::IEventHydrater>())
        hydrater->Hydrate("any", any);
    EXPECT_EQ(any["language"], "en");
}

TEST_F(TrackingManagerTest, EveryTrackedChangeIsAnEventAndFeedsTheStatistics) {
    // The subscription lasts as long as this variable, so it has to stay in scope during the
    // changes below. Its handler adds a key to each economy event.
    const auto adding = Tracker().PrepareEconomyTrack.Subscribe([](AttrDic& game) { game.SetValue("happy", true); });
    LXResourcesUtils::PayCost(Player(), {{"gold", 50}, {"hint_power_up", 1}}, "booster");
    LXResourcesUtils::GiveReward(Player(), {{"gold", 5}, {"hint_power_up", 3}}, "map", "chest");

    // The last change is the hints' reward: 3 - 1 + 3 leaves 5. Hints go by the name "booster",
    // and their own name moves to "booster_type".
    const auto& last = Analytics.Economy.back();
    EXPECT_EQ(std::tuple(last.ResourceName, last.Amount, last.TotalAmountAfter), std::tuple("booster", 3, 5));
    // Compared as text, so the order of the keys counts as well as their values.
    EXPECT_EQ(last.AdditionalData->dump(),
              R"({"game":{"max_level":7,"booster_type":"hint_power_up","happy_hour":{"running":false},"happy":true}})");
    const auto& statistics = Player().PlayerStatistics;
    // Spending and earning are summed apart: the hint that was paid doesn't lower the three
    // earned.
    EXPECT_EQ(std::tuple(statistics.GoldSpent(), statistics.GoldEarned(), statistics.BoostersEarned()),
              std::tuple(50, 5, 3));
}

TEST_F(TrackingManagerTest, OnlyTheFirstTwentyLevelsAreFunnelSteps) {
    // 0 and 21 lie just outside the range, 1 and 20 just inside it, so two of the four calls leave
    // a step.
    for (const int level : {0, 1, 20, 21})
        Tracker().TrackFunnelLevelEvent(level, FunnelLevelEvent::START_LEVEL);
    ASSERT_EQ(Analytics.Funnel.size(), 2u);
    EXPECT_EQ(Analytics.Funnel[0].Step, "01050_START_LEVEL_1");
    EXPECT_EQ(Analytics.Funnel[1].Step, "15400_START_LEVEL_20");
    // The level in the data is the player's own, 7, not the 20 that the step is about.
    EXPECT_EQ(Analytics.Funnel[1].AdditionalData->dump(), R"({"game":{"basic":{"level":7}}})");
}

TEST_F(TrackingManagerTest, APurchaseSharesTheFunnelOfItsOffer) {
    const auto funnelOf = [this](const char* event) { return Analytics.Last(event)["transaction"]["funnel_id"]; };
    // Opens the funnel that the purchase below must join. Both pointers are null, so the event has
    // no "offer" key.
    Tracker().OfferPopupShown(TrackingOpenSource::OfferPopup_OpenMap, true, "timed_offer", nullptr, nullptr, "spot");
    // A product that the catalogue doesn't have starts no transaction, which is why the list below
    // has a single start.
    Tracker().BeforePurchase({"unknown", Purchase::PurchaseProductType::Consumable}, {});
    Tracker().BeforePurchase(kBag, {});
    // A deferred purchase isn't over and sends no end. The exception after it does, with the
    // reason "failed".
    Tracker().AfterPurchase(kBag, {}, {Purchase::PurchaseResultState::Deferred});
    Tracker().OnPurchaseException(kBag, {}, {});
    // Opening the shop begins a funnel of its own.
    Tracker().GameShopOpen("store", TrackingOpenSource::OfferPopup_OpenMap, "all");

    EXPECT_THAT(Analytics.NamesStartingWith("transaction."),
                testing::ElementsAre("transaction.started", "transaction.end"));
    EXPECT_FALSE(Analytics.Last("offer_popup.shown").contains("offer"));
    EXPECT_EQ(funnelOf("transaction.end"), funnelOf("offer_popup.shown"));
    EXPECT_NE(funnelOf("game_shop.open"), funnelOf("offer_popup.shown"));
    auto end = Analytics.Last("transaction.end");
    // The id has been compared with the offer's above and is taken out, so the rest can be matched
    // with fixed text. The source there is the popup's, as the purchase names none.
    end["transaction"].erase("funnel_id");
    EXPECT_EQ(end, FakeAnalytics::Json::parse(R"({
        "transaction": {"source": "OFFER_POPUP__OPEN_MAP", "end_reason": "failed", "product_id": "bag_of_gold", "price": "1.99", "currency": "EUR"},
        "player": {"gold": 100, "max_level": 7, "boosters": 3}, "happy_hour": {"running": false}})"));
}

TEST_F(TrackingManagerTest, AMarketingFlagThatIsNotAcceptedStaysOpen) {
    bool hasFailed = false;
    Tracker().LevelStart({.LevelType = "map", .FirstTime = true, .Level = 10}, true);
    Tracker().DoAsyncCallCostPerActionFlagService("flag", [&](const ErrorPtr& error) { hasFailed = error != nullptr; });
    // The answer comes later and writes to the local variable, so the test stays here until it
    // has.
    PlayUntil([&] { return hasFailed; });
    // The threshold is marked as reached only on success. After an error it stays unset.
    EXPECT_FALSE(Player().PlayerStatistics.PlayerReachedLevelPlayedThreshold);
}

TEST_F(TrackingManagerTest, AnErrorOfTheSocialServiceIsReportedWhenItCanBeTraced) {
    // A plain error carries no record of a call, so nothing is sent for it.
    Tracker().TrackSocialServiceError(std::make_shared<Error>("lost"));
    EXPECT_TRUE(Analytics.Last("errors.social").is_null());
    using GRPC::ErrorExtensions;
    // The same method does send an event for an error made from an RPC record, with the record's
    // id and details.
    Tracker().TrackSocialServiceError(ErrorExtensions::ToRecord(ErrorExtensions::CreateRPCError("no such friend")));
    EXPECT_EQ(Analytics.Last("errors.social").dump(),
              R"({"error":{"grpc":{"error_id":"rpc","error_details":"no such friend"}}})");
}

TEST(TrackingString, BreaksBeforeACapitalThatFollowsNone) {
    // An underscore goes in where a capital follows something other than a capital. In "ABCTest"
    // each later capital follows another, so nothing is split. A digit counts as no capital, and
    // neither does an underscore, hence the two in "shop__button".
    const std::pair<const char*, const char*> cases[] = {{"CamelCase", "camel_case"},
                                                         {"ABCTest", "abctest"},
                                                         {"Level2Up", "level2_up"},
                                                         {"Shop_ButtonTopBar", "shop__button_top_bar"}};
    for (const auto& [name, text] : cases)
        EXPECT_EQ(ToTrackingString(name), text);
}

} // namespace
} // namespace Tests
