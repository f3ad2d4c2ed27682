/*
 * Checks the rules that decide whether an offer may be shown, and the records they read:
 * purchases, displays and the counters of a session and a day. Passes() parses a rule list from
 * JSON and validates it against the loaded player, with or without an offer. GoTo() sets the
 * fixture's clock, so limits can be tried to the second. The last two tests save and load the
 * document to see what is kept, converted or reset.
 */
#include "game/model/offers/OfferRecords.h"
#include "game/model/offers/OfferRules.h"
#include "game/model/player/PlayerNaturalDaysCountManager.h"
#include "tests/game/model/ModelTest.h"

using namespace Lexmoor;

namespace {

// Knows one item, hat with id 7. For anything else 0 or an empty text says that there is none,
// which is how the documents below come to lose gone.
struct TwoItems : Object, IStoreItemIds {
    int ItemIdOf(const std::string& iapId) const override { return iapId == "hat" ? 7 : 0; }
    std::string IapIdOf(int itemId) const override { return itemId == 7 ? "hat" : ""; }
};

class OffersTest : public Tests::ModelTest {
protected:
    void BindMore(Container& container) override {
        BindPlayerSection<PlayerNaturalDaysCountManager>(container);
        container.Bind<IStoreItemIds>().ToSingle<TwoItems>();
    }

    // The brackets are added here, so rules may be empty or hold several objects. One object that
    // fails is enough to fail the list.
    static bool Passes(const std::string& rules, const OfferTerms* offer = nullptr) {
        return Service<RuleListParser>().Parse(Documents::FromJson("[" + rules + "]")).ValidateRules(offer);
    }
    static std::string Now(std::int64_t offset) { return std::to_string(DateUtils::NowServerTimestamp() + offset); }
    void GoTo(int year, int month, int day, int hour) {
        clock.SetUtcTicks(DateTime(year, month, day, hour).SinceEpoch().count());
    }
};

} // namespace

TEST_F(OffersTest, ARuleComparesWhatThePlayerIs) {
    LoadPlayer(R"({"multi_language_saved": true, "language_progression": {"en": {"level": 3}, "es": {"level": 10}},
                   "resources": {"gold": 40, "hint_power_up": 2, "firefly_power_up": 1},
                   "store_history": {"products": [{"item_id": 7, "history": {"shown": 3}}]},
                   "locally_enabled_offers": [7]})");
    const OfferTerms shown{.ItemId = 7}, fresh{.ItemId = 8};
    EXPECT_TRUE(Passes(""));
    // The languages stand at 3 and 10, and the rule sees 10: the highest, neither the sum nor the
    // level of en.
    EXPECT_TRUE(Passes(
        R"({"level": {"relation": ">=", "value": 10}, "resource": {"relation": "<", "value": 50, "type": "gold"}})"));
    EXPECT_FALSE(Passes(R"({"level": {"relation": ">=", "value": 10}}, {"level": {"relation": "!=", "value": 10}})"));
    // Boosters are counted together: 2 hints and 1 firefly make 3.
    EXPECT_TRUE(Passes(R"({"resource": {"relation": "==", "value": 3, "type": "booster"}})"));
    EXPECT_FALSE(Passes(R"({"weather": {"relation": ">=", "value": 0}})"));
    // Item 7 has been shown 3 times, which is not below 3. Item 8 has no record and counts as 0.
    EXPECT_FALSE(Passes(R"({"max_display": {"relation": "<", "value": 3}})", &shown));
    EXPECT_TRUE(
        Passes(R"({"max_display": {"relation": "<", "value": 3}}, {"session_level": {"relation": "==", "value": 0}})",
               &fresh));
    EXPECT_TRUE(Passes(R"({"locked": {}})", &shown));
    EXPECT_FALSE(Passes(R"({"locked": {}})", &fresh));
    // These rules ask about an offer and fail without one, even with a comparison that a count of
    // 0 would meet.
    for (const char* rule : {"locked", "max_display", "start_time"})
        EXPECT_FALSE(Passes("{\"" + std::string(rule) + R"(": {"relation": ">=", "value": 0}})")) << rule;

    auto& counts = Service<OfferPopupSpotPlayerData>();
    counts.SessionInterstitials = 11;
    counts.DailySession = 12;
    counts.DailyEventOpen = 13;
    counts.SessionStart = DateUtils::NowServerTimestamp() - 14;
    counts.ResourceLevelSpend.Set("hint_power_up", 15);
    const int days = Service<PlayerNaturalDaysCountManager>().NaturalDaysPlayed();
    // Each rule is tried with == against the measured value and against one more, so it has to
    // pass exactly once. The booster type takes in the 15 hint power-ups set above.
    for (const auto& [rule, measured] : {std::pair{"session_interstitial", 11},
                                         {"daily_session", 12},
                                         {"daily_event_open", 13},
                                         {"session_time", 14},
                                         {"resource_level_spend", 15},
                                         {"natural_days_played", days}})
        for (const int value : {measured, measured + 1})
            EXPECT_EQ(Passes("{\"" + std::string(rule) + R"(": {"relation": "==", "type": "booster", "value": )" +
                             std::to_string(value) + "}}"),
                      value == measured)
                << rule;

    const Tests::ExpectedLog wrong("invalid comparison function");
    // Level 10 would satisfy >= 0, so the failure comes from the unknown sign.
    EXPECT_FALSE(Passes(R"({"level": {"relation": "=>", "value": 0}})"));
}

TEST_F(OffersTest, ARuleKnowsTheTime) {
    GoTo(2026, 12, 25, 10); // a Friday
    const OfferTerms hour{.Duration = 3600};
    // since is the number of seconds from the start to now. The hour includes both ends: 3600
    // still passes and 3601 doesn't, while -1 is a start that lies one second ahead.
    for (const auto& [since, passes] : {std::pair{0, true}, {3600, true}, {-1, false}, {3601, false}})
        EXPECT_EQ(Passes("{\"start_time\": {\"timestamp\": " + Now(-since) + "}}", &hour), passes) << since;
    const RuleList two = Service<RuleListParser>().Parse(
        Documents::FromJson(R"([{"start_time": {"timestamp": 50}}, {"start_time": {"timestamp": 20}}])"));
    EXPECT_EQ(two.GetLatestScheduledStartTime(), 50);
    EXPECT_FALSE(RuleList().GetLatestScheduledStartTime());

    // 36000 seconds is 10:00, the time set above. The start of a window belongs to it, the end
    // doesn't.
    EXPECT_TRUE(Passes(R"({"local_hours_window": {"start_hour_s": 36000, "end_hour_s": 64800}})"));
    EXPECT_FALSE(Passes(R"({"local_hours_window": {"start_hour_s": 0, "end_hour_s": 36000}})"));
    const Tests::ExpectedLog badDay("Found invalid day: xyz"), badHours("invalid hours: 50000, 50000");
    EXPECT_TRUE(Passes(R"({"active_week_days": {"days": ["MON", "fri", "xyz"]}})"));
    EXPECT_FALSE(Passes(R"({"active_week_days": {"days": ["sat"]}})"));
    EXPECT_FALSE(Passes(R"({"local_hours_window": {"start_hour_s": 50000, "end_hour_s": 50000}})"));
}

TEST_F(OffersTest, TheHistoryOfPurchasesIsKeptAndOldDocumentsAreUnderstood) {
    const Tests::ExpectedLog twice("Duplicated product store history with itemId: 7"),
        lost("no store item is called gone");
    LoadPlayer(R"({"store_history": {"products": [
                       {"item_id": 0, "id": "hat", "history": {"purchase_amount": 2, "last_purchase_ts": 5}},
                       {"item_id": 0, "id": "gone", "history": {"purchase_amount": 9}},
                       {"item_id": 7, "history": {"purchase_amount": 4}}]},
                   "one_time_offers_bought": ["one_time_offer_02", "unknown"],
                   "locally_enabled_offers": [12, 0, "hat", "gone"]})");
    auto& history = Service<StoreHistory>();
    // hat resolves to item 7 with 2 purchases, and one_time_offer_02 counts as 1 of item 16. The
    // second record for 7, with its 4, is passed over.
    EXPECT_EQ(history.GetPurchaseCount({7, 16}), 3);
    EXPECT_EQ(history.GetHistory(16).LastPurchaseTs, DateUtils::NowServerTimestamp());
    history.AddOfferStart(8, 100, 120);

    const AttrDic saved = SavePlayer();
    // hat became 7, while 0 and gone name no item and are dropped. The ids come out in ascending
    // order.
    EXPECT_EQ(Text(saved["locally_enabled_offers"]), "[7,12]");
    EXPECT_FALSE(saved.ContainsKey("one_time_offers_bought"));
    EXPECT_EQ(Text(saved["store_history"].AsDic()["products"].AsList()[0]),
              R"({"item_id":7,"id":"hat","history":{"purchase_amount":2,"shown":0,"last_purchase_ts":5,)"
              R"("last_offer_ts":0,"last_offer_trigger_ts":0}})");
    LoadPlayer(Text(saved));
    EXPECT_EQ(history.GetHistory(8).LastTimeOfferTriggerTs, 120);
}

TEST_F(OffersTest, TheDaysCountsBeginAnewWithTheDay) {
    auto& counts = Service<OfferPopupSpotPlayerData>();
    GoTo(2026, 12, 25, 10);
    LoadPlayer("{}");
    counts.DailyInterstitials = 4;
    counts.SessionInterstitials = 2;
    counts.DailySpotTriggered.insert("map");
    const std::string saved = Text(SavePlayer());
    LoadPlayer(saved);
    // Each load opens a session: the first was number 1 of the day, this is number 2. The
    // session's own count starts at 0 again, and the day's 4 stays.
    EXPECT_EQ(std::tuple(counts.DailySession, counts.DailyInterstitials, counts.SessionInterstitials),
              std::tuple(2, 4, 0));
    EXPECT_TRUE(counts.DailySpotTriggered.contains("map"));
    // Only 15 hours later, but on another date, and it is the date that resets the daily counts.
    GoTo(2026, 12, 26, 1);
    LoadPlayer(saved);
    EXPECT_EQ(std::tuple(counts.DailySession, counts.DailyInterstitials), std::tuple(1, 0));
    EXPECT_TRUE(counts.DailySpotTriggered.empty());
}
