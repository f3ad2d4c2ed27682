/*
 * Plays timed offers through their whole life: they start, end, rest, unlock one another, get
 * bought, and show themselves in popups, on the map's button and on the board. A test gives its
 * configuration and player first, then opens the map and reports the platform's products, since
 * offers start after that report. Time is a manual clock that Pass() moves before it lets the
 * offer manager look again. The history of the store holds the start times and the counts of
 * showings, and from it offers come back after a restart. Tests that want to open popups
 * themselves empty offers_spots, so that none opens unasked.
 */
#include "game/board/firefly/FireflyBoardWidgetController.h"
#include "game/board/hints/HintManager.h"
#include "game/board/level/BaseBoardController.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/adverts/IRemoveAdsReminder.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/offers/OfferRecords.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/popups/TimedOfferPopupInserter.h"
#include "game/store/offers/OfferManager.h"
#include "game/store/offers/OfferPopupSpotManager.h"
#include "game/store/offers/OfferPopups.h"
#include "game/store/offers/TimedOfferButtonWidget.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceWidgets.h"
#include "tests/game/store/Shop.h"
#include "tests/game/store/StoreTest.h"
#include "tests/support/Warnings.h"

#include "engine/ui/controls/Button.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

class OffersTest : public StoreTest {
protected:
    OffersTest() { GiveConfig(kShop); }
    ~OffersTest() override { End(); }

    // Products are reported after the map is there. Tests that look at the state in between call
    // OpenMapAt() and report on their own.
    void OpenAt(int level) {
        OpenMapAt(level);
        FakePurchases::ReportProducts();
    }
    /// Three offers of an hour, the last of which is unlocked by the first one's end.
    void GiveOffers(const std::string& globals = R"({"key": "max_offers", "value": 1})") {
        // The globals are pasted into a JSON list, so they must be one or more complete entries
        // with commas between them. Offer 103 is locked until the end of 101 unlocks it, and 104
        // asks for a level above 50, which these tests do not reach.
        GiveConfig(
            R"({"store_v11": {"offers_spots": [], "offers_globals": [{"key": "enabled_groups", "value": [1, 2]}, )" +
            globals + R"(], "offers_config": [
            {"item_id": [101, 102], "group": 1, "duration": 3600, "cooldown": 7200,
             "at_end_actions": [{"action": "unlock", "item_id": 103}, {"action": "start_cooldown", "item_id": 104}]},
            {"item_id": 103, "group": 2, "duration": 3600, "rules": [{"locked": {}}]},
            {"item_id": 104, "group": 2, "duration": 3600, "cooldown": 3600, "rules": [{"level": {"relation": ">", "value": 50}}]}
        ]}})");
    }
    // An offer goes by its first item here, whichever one it presents: the offer of 101 and 102
    // reads as 101.
    static std::string Running() {
        std::string items;
        for (const RunningOfferData& running : Service<OfferManager>().RunningOffersList())
            items += std::to_string(running.Offer->ItemId()) + " ";
        return items;
    }
    /// Moves the device's clock, and lets the offers look at it.
    static void Pass(std::int64_t seconds) {
        // The cast to a reference throws if another clock is in place. A second has 10,000,000
        // ticks. Update() runs once per call, so what follows from an offer's end can need another
        // Pass(), even one of 0 seconds.
        auto& clock = dynamic_cast<ManualClock&>(Clock::Current());
        clock.SetUtcTicks(clock.UtcTicks() + seconds * 10'000'000);
        Service<OfferManager>().Update();
    }
};

TEST_F(OffersTest, AnOfferEndsRestsAndComesAgain) {
    GiveOffers();
    OpenAt(20);
    EXPECT_EQ(Running(), "101 ");
    EXPECT_TRUE(Service<IOfferManager>().HasTimeLimitedRunningOffer());
    // One second short of the hour the offer still runs; two more make 3601 and end it.
    Pass(3599);
    EXPECT_EQ(Running(), "101 ");
    Pass(2);
    EXPECT_EQ(Running(), "");
    Pass(1); // its end has unlocked the next
    EXPECT_EQ(Running(), "103 ");
    // 104 has not run at all, but the end of 101 started its cooldown, which is noted as a start
    // time.
    EXPECT_GT(Service<StoreHistory>().GetHistory(104).LastTimeOfferStartTs, 0);
    // By now 7302 seconds have gone since the start. 103 has run out and, having no cooldown,
    // starts again at the second look. 101 ended after 3600 and rests for 7200 more, so until
    // 10800.
    Pass(3700);
    Pass(0);
    EXPECT_EQ(Running(), "103 "); // the first one still rests
}

TEST_F(OffersTest, OneThatEndsWhileThePlayerIsAwayUnlocksTheNextThoughTheGameRestarts) {
    GiveOffers();
    OpenAt(20);
    // Longer than the offer's hour, and long enough for the game to load anew. The unlocking of
    // 103 has to survive that load, and the products must be reported again.
    Play("background 7300");
    PlayUntil([this] { return Loads() > 0; });
    FakePurchases::ReportProducts();
    EXPECT_EQ(Running(), "103 ");
}

TEST_F(OffersTest, TheMapsSaleFlagShowsWhetherOneRuns) {
    GiveOffers();
    OpenMapAt(20);
    EXPECT_FALSE(IsShown("gold/sale"));
    FakePurchases::ReportProducts();
    EXPECT_TRUE(IsShown("gold/sale"));
    // Marks the shop as visited. Until then the flag would stay even without a running offer, as
    // the next test shows.
    Player().StoreSown = true;
    Pass(3601);
    EXPECT_FALSE(IsShown("gold/sale"));
}

TEST_F(OffersTest, TheMapsSaleFlagHasGoneAfterAVisitToTheShopFromAnotherScreen) {
    GiveOffers();
    OpenMapAt(20);
    FakePurchases::ReportProducts();
    Pass(3601);
    EXPECT_TRUE(IsShown("gold/sale")) << "nobody has seen the shop yet";
    PushAlone("SettingsPopup");
    Settle();
    // Set while another screen covers the map, so the map gets no sign of it. The flag has to be
    // looked at again when the map comes back to the top.
    Player().StoreSown = true; // as by the button of another bar
    Play("key Escape\ngone SettingsPopup\nframes 2");
    EXPECT_FALSE(IsShown("gold/sale"));
}

TEST_F(OffersTest, OnlyTheMapsOfferWaitsInAQueue) {
    GiveOffers();
    OpenAt(20);
    // Has to exist before Display() logs. The message is the whole check: for a moment other than
    // the map's, the inserter reports an error.
    const Tests::ExpectedLog log("Invalid TimedOfferPopupInserter type OnStartLevel");
    TimedOfferPopupInserter(Service<IOfferPopupSpotManager>(), OfferPopupSpotType::OnStartLevel).Display();
}

TEST_F(OffersTest, AnOfferOutlivesTheProgramUnlessItWasBought) {
    GivePlayer(R"({"resources": {"gold": 100}})");
    OpenAt(30);
    EXPECT_EQ(Running(), "601 ");
    const auto end = Service<IGameProductProvider>().Find(601)->DisplayData->EndTimeStamp();
    // The end follows from the noted start, 48 hours later. After reopening it must be the same
    // moment; an offer that merely started again would end later.
    EXPECT_EQ(end, Service<StoreHistory>().GetHistory(601).LastTimeOfferStartTs + 48 * 3600);
    Reopen();
    FakePurchases::ReportProducts();
    EXPECT_EQ(Running(), "601 ");
    EXPECT_EQ(Service<IGameProductProvider>().Find(601)->DisplayData->EndTimeStamp(), end);

    EXPECT_EQ(FakePurchases::Grant("offer_starter", "1").Result(), Purchase::GrantResult::Granted);
    EXPECT_EQ(Running(), "");
    // 60 days are far more than the offer's 48 hours, so its absence comes from the purchase and
    // not from time. The history keeps that over another start.
    Pass(60 * 24 * 3600);
    EXPECT_EQ(Running(), "");
    Reopen();
    FakePurchases::ReportProducts();
    EXPECT_EQ(Running(), "");
}

TEST_F(OffersTest, TheMapsButtonShowsARestoredOfferWhoseProductsComeLate) {
    OpenAt(30);
    EXPECT_TRUE(IsShown("offer/timer"));
    Reopen();
    WaitForMap();
    // Two seconds without products: the map is up and the button has nothing to show. It has to
    // appear on the report itself, not just when the map opens.
    PlayFor(2);
    EXPECT_FALSE(IsShown("offer/timer"));
    FakePurchases::ReportProducts();
    EXPECT_TRUE(IsShown("offer/timer"));
}

TEST_F(OffersTest, TheMapsButtonKeepsItsOfferUntilSomethingIsBought) {
    // The button's criteria prefer 602, but that offer waits until the player has less than 50
    // gold. So 601 starts alone and takes the button.
    GiveConfig(R"({"store_v11": {"offers_spots": [], "offers_globals": [{"key": "max_offers", "value": 2},
        {"key": "enabled_groups", "value": [1, 2]}, {"key": "offer_button_criteria", "value": [
            {"type": "item_id", "config": 602}, {"type": "item_id", "config": 601}]}],
        "offers_config": [{"item_id": 601, "group": 1, "duration": 3600},
            {"item_id": 602, "group": 2, "duration": 3600, "rules": [{"resource": {"relation": "<", "value": 50, "type": "gold"}}]}]}})");
    OpenAt(20);
    // Opens the popup by the button, reads which offer it shows and closes it again, so that it
    // can be called repeatedly.
    const auto offered = [this] {
        Menu().Object().GetInChildren<TimedOfferButtonWidget>()->OnClick();
        Play("wait OfferPopup\nframes 30");
        const std::string title = TextOf("OfferPopup/panel/title");
        Play("key Escape\ngone OfferPopup");
        return title;
    };
    Player().Resources().Set("gold", 10);
    Pass(1);
    EXPECT_EQ(Running(), "601 602 ");
    EXPECT_EQ(offered(), Localized("store.offer_starter"));
    // The coins belong to neither offer, and yet the purchase makes the button choose anew: now
    // 602 comes first.
    FakePurchases::Grant("coins_1", "order");
    EXPECT_EQ(offered(), Localized("store.offer_coins"));
}

TEST_F(OffersTest, ARestartBringsBackWhatTheHistoryKnows) {
    OpenAt(30);
    EXPECT_EQ(Running(), "601 ");
    // Empties the list of running offers but not the history, from which the next report of
    // products restores 601.
    Service<OfferManager>().OnGameWillRestart();
    EXPECT_EQ(Running(), "") << "the next player's are others";
    FakePurchases::ReportProducts();
    EXPECT_EQ(Running(), "601 ");
}

TEST_F(OffersTest, APopupOpensOncePerDayAtItsMoment) {
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    auto& spots = Service<IOfferPopupSpotManager>();
    // Asks without opening or counting: the popup can still open afterwards, and Shown is 1 in the
    // end.
    EXPECT_TRUE(spots.IsPopupAvailable(OfferPopupSpotType::OnOpenMap));
    EXPECT_FALSE(spots.IsPopupAvailable(OfferPopupSpotType::OnAfterLevel));
    EXPECT_TRUE(spots.OnOpenMap({}));
    Play("wait OfferPopup\nframes 30");
    EXPECT_EQ(TextOf("OfferPopup/panel/title"), Localized("store.offer_starter"));
    EXPECT_FALSE(spots.OnOpenMap({}));
    EXPECT_EQ(Service<StoreHistory>().GetHistory(601).Shown, 1);
    EXPECT_EQ(analytics.Last("offer_popup.shown")["popup"]["spot_id"], "map_offer");
    // The starter offer adds 1000 gold to the initial 100, and the close is tracked as a purchase,
    // not as a dismissal.
    Play("tap OfferPopup/panel/buy\nwait PurchaseBlocker\ngone PurchaseBlocker");
    EXPECT_EQ(Owned("gold"), 1100);
    EXPECT_EQ(analytics.Last("offer_popup.closed")["popup"]["close_reason"], "purchase");
}

TEST_F(OffersTest, OneThatATapHappensToBringTakesNoHastyKey) {
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    EXPECT_TRUE(Service<IOfferPopupSpotManager>().OnOpenMap({})); // a test speaks for the player
    Play("wait OfferPopup\nframes 8");
    // Comes 8 frames after the popup has appeared, too early to be an answer to it. The popup must
    // ignore the key and still stand 30 frames later.
    PressBackKeyBlindly();
    Play("frames 30");
    EXPECT_TRUE(IsShown("OfferPopup"));
}

TEST_F(OffersTest, WhoeverHasNoAdvertsIsOfferedSomethingElse) {
    // The moment names two items in order of preference: first 301, then 601.
    GiveConfig(R"({"store_v11": {"offers_globals": [{"key": "max_offers", "value": 3},
            {"key": "enabled_groups", "value": [1, 2]}],
        "offers_spots": [{"spot_id": "start", "spot_priority": 1, "spot_type": "start_level", "rules": [],
            "criteria": [{"type": "item_id", "config": 301}, {"type": "item_id", "config": 601}]}]}})");
    GiveGlobals(R"({"shop_offer_item_id": 301})", "ads_reminder");
    OpenAt(80);
    Pass(1);
    Pass(1);
    EXPECT_THAT(Running(), testing::HasSubstr("301"));
    Player().Resources().Set("no_ads", 1); // for invitations: only a purchase ends the offer
    // 301 still runs but is useless to a player without adverts, so the second criterion decides
    // and the popup has the title of 601.
    EXPECT_TRUE(Service<IOfferPopupSpotManager>().OnStartLevel({}));
    Play("wait OfferPopup\nframes 30");
    EXPECT_EQ(TextOf("OfferPopup/panel/title"), Localized("store.offer_starter"));
}

TEST_F(OffersTest, ATapThatWasMeantForTheMapBuysNothing) {
    OpenAt(30);
    Play("wait OfferPopup/panel/buy");
    // Taps the spot as soon as the button exists. The later tap on the same button does start a
    // purchase, so this one fails for its haste and not for its aim.
    Play(TapStep(CentreOf(*FindByPath("OfferPopup/panel/buy").at(0))) + "frames 10");
    EXPECT_FALSE(IsShown("PurchaseBlocker"));
    Play("tap OfferPopup/panel/buy\nwait PurchaseBlocker");
}

TEST_F(OffersTest, WhoBuysAnOfferOnALookEndsItByThatPurchase) {
    // The offer has an action at its end, so that the last check can tell an end by purchase from
    // an end by time.
    GiveConfig(R"({"store_v11": {"offers_spots": [],
        "store_items_display_data": [{"item_id": 501, "title": "store.coins_1", "popup_visuals": "default"}],
        "offers_config": [{"item_id": 501, "group": 1, "duration": 3600,
                           "at_end_actions": [{"action": "unlock", "item_id": 103}]}]}})");
    OpenAt(20);
    EXPECT_EQ(Running(), "501 ");
    PushPopup("OfferPopup");
    Play("wait OfferPopup\nframes 40\ntap OfferPopup/panel/buy\nwait PurchaseBlocker\ngone PurchaseBlocker");
    EXPECT_EQ(Owned("tile_opal"), 1);
    EXPECT_EQ(Running(), "");
    // Running out would have unlocked 103. An offer that was bought ends without its actions.
    EXPECT_TRUE(Service<LocallyUnlockedOffers>().ItemIds.empty());
}

TEST_F(OffersTest, EventOffersBeginInTheirOrderWhateverElseHoldsOffersBack) {
    const std::int64_t now = DateUtils::NowServerTimestamp();
    // Several brakes at once: one offer at a time, and a day's rest after a purchase. 601 can be
    // bought once, 602 waits for more than 1000 gold, and 201 and 202 begin an hour and half an
    // hour from now.
    GiveConfig(R"({"store_v11": {"offers_spots": [], "offers_globals": [{"key": "enabled_groups", "value": [1]},
            {"key": "max_offers", "value": 1}, {"key": "purchase_cooldown", "value": 86400}],
        "offers_config": [{"item_id": 601, "group": 1, "purchase_limit": 1},
            {"item_id": 602, "group": 1, "rules": [{"resource": {"relation": ">", "value": 1000, "type": "gold"}}]},
            {"item_id": 201, "group": 1, "duration": 7200, "rules": [{"start_time": {"timestamp": )" +
               std::to_string(now + 3600) + R"(}}]},
            {"item_id": 202, "group": 1, "duration": 7200, "rules": [{"start_time": {"timestamp": )" +
               std::to_string(now + 1800) + "}}]}]}}");
    OpenAt(20);
    EXPECT_EQ(Running(), "601 ");
    FakePurchases::Grant("offer_starter", "order");
    // Meets the rule of 602, so that the purchase cooldown alone can explain why it does not
    // start.
    Player().Resources().Set("gold", 2000);
    Pass(1);
    EXPECT_EQ(Running(), "") << "so soon after a purchase";
    // Past both start times, yet well within the day after the purchase. Both event offers run
    // although max_offers is 1, and 202 comes first, as it began 1800 seconds before 201.
    Pass(3700);
    Pass(1);
    EXPECT_EQ(Running(), "202 201 ");
}

TEST_F(OffersTest, AnyItemOfAnOfferThatIsBoughtHoldsTheNextOffersBack) {
    GiveOffers(R"({"key": "max_offers", "value": 1}, {"key": "purchase_cooldown", "value": 3600})");
    OpenAt(20);
    EXPECT_EQ(Running(), "101 ");
    EXPECT_FALSE(Service<OfferManager>().OffersInPurchaseCooldown());
    // This is the offer's second item, while the first one was on show. It has to count as a
    // purchase of the offer all the same.
    FakePurchases::Grant("coins_2", "order");
    EXPECT_TRUE(Service<OfferManager>().OffersInPurchaseCooldown());
}

TEST_F(OffersTest, OneThatShallComeOnlyOnceComes) {
    // The cooldown is the largest signed 64-bit number, so adding a present-day timestamp to it
    // would overflow. The offer still has to stay away, even a year later.
    GiveConfig(R"({"store_v11": {"offers_spots": [], "offers_config": [
        {"item_id": 101, "group": 1, "duration": 3600, "cooldown": 9223372036854775807}]}})");
    OpenAt(20);
    EXPECT_EQ(Running(), "101 ");
    Pass(3601);
    EXPECT_EQ(Running(), "");
    Pass(365 * 86400);
    EXPECT_EQ(Running(), "");
}

TEST_F(OffersTest, WhatIsPresentedSecondIsOfUseAndCountsToo) {
    GiveConfig(R"({"store_v11": {"offers_spots": [], "offers_config": [
        {"item_id": [101, 301, 102], "group": 1, "duration": 3600, "purchase_limit": 1}]}})");
    OpenAt(20);
    ASSERT_EQ(Running(), "101 ");
    // A count of 2 means the second item, 301. Once the player has no_ads that one is of no use,
    // and the choice moves on to 102.
    Service<StoreHistory>().GetHistory(101).Shown = 2;
    const auto presented = [] { return Service<OfferManager>().GetCurrentProductDataInOfferItems(101)->Item.ItemId; };
    EXPECT_EQ(presented(), 301);
    Player().Resources().Set("no_ads", 1);
    EXPECT_EQ(presented(), 102);
    // Bought as the third item, but the limit of one purchase holds for the offer as a whole.
    FakePurchases::Grant("coins_2", "order");
    EXPECT_EQ(Running(), "");
}

TEST_F(OffersTest, WhatAnOfferPresentsEndsWithIt) {
    GiveOffers();
    OpenAt(20);
    Service<StoreHistory>().GetHistory(101).Shown = 2;
    const auto& products = Service<IGameProductProvider>();
    // Copied by value, because the offer will be over when the popup gets it below.
    const StoreItemProductData presented = *Service<OfferManager>().GetCurrentProductDataInOfferItems(101);
    EXPECT_EQ(presented.Item.ItemId, 102);
    // 102 takes its end from the offer while the offer presents it. The product that the shop
    // lists under the same id is a separate one and has the end 0, which means none.
    EXPECT_EQ(presented.DisplayData->EndTimeStamp(), products.Find(101)->DisplayData->EndTimeStamp());
    EXPECT_EQ(products.Find(102)->DisplayData->EndTimeStamp(), 0) << "the shop sells it as before";

    Pass(3600);
    // Opens with data whose end has passed. The popup has to check the time itself instead of
    // relying on its caller.
    TimedOfferPopup::Open(presented, TrackingOpenSource::Shop_ButtonTimedOfferSagaMap, "no_spot");
    PlayFor(1);
    EXPECT_FALSE(IsShown("OfferPopup")) << "it ended on the way";
}

TEST_F(OffersTest, AfterALookAtADrawsChancesTheMapIsBack) {
    // A draw among the rewards is what gives the popup its info button.
    GiveConfig(R"({"store_v11": {"items": {"rewards": {"gacha_tiles": 1}}}})");
    OpenAt(30);
    PushPopup("OfferPopup");
    Play("wait OfferPopup/panel/info\nframes 40\ntap OfferPopup/panel/info\nwait GachaPoolEntryListPopup\nframes 40\n"
         "key Escape\ngone GachaPoolEntryListPopup\nframes 20");
    // Closing the list of chances has to uncover both layers beneath it, the popup and the map's
    // page.
    EXPECT_TRUE(IsShown("OfferPopup"));
    EXPECT_TRUE(IsShown("SagaMapPage"));
}

TEST_F(OffersTest, NewsAtALevelsEndComeAfterTheOfferAndLeadToTheirPage) {
    // The announcement starts between this time and the one set later. So it is not yet due when
    // the map opens, and due when the level ends.
    SetDate("2026-12-30T12:00");
    SwitchOn("feature_announcement_popup");
    GiveConfig(R"({"feature_announcement_popup": {"globals": {"minimum_level": 1},
        "announcements": [{"id": "shop", "enabled": true,
        "popup_visual": "events", "redirection": "shop", "show_end_level": true, "start_ts": 1798632300}]},
        "store_v11": {"offers_spots": []}})");
    GivePlayer(R"({"firefly_offer": {"show_offer": true}})");
    OpenAt(42);
    Play("tap play");
    WaitForWheel();
    SetDate("2026-12-30T12:10"); // the announcement has begun
    Scene().Board().LevelWin();
    Play("wait FireflyOfferPopup\nframes 60");
    // The firefly offer comes first and the news waits behind it. Closing the offer brings the
    // news, and its button leads from the board straight to the shop.
    EXPECT_FALSE(IsShown("AnnouncementPopup"));
    Play("tap FireflyOfferPopup/close\ntap AnnouncementPopup/go\ngone board\nwait ShopPage");
}

TEST_F(OffersTest, AnAdvertFollowsTheOfferThatCameBeforeIt) {
    GiveConfig(R"({"store_v11": {"offers_spots": [{"spot_id": "advert", "spot_priority": 1,
                                   "spot_type": "before_interstitial", "criteria": [{"type": "item_id", "config": 601}],
                                   "rules": []}]},
                   "ads_v2": {"default": {"interstitial_videos_wordrow_back": true}}})");
    OpenAt(80);
    auto& adverts = Service<IInterstitialAdsManager>();
    const auto* placement = Service<IVideoAdsPlacements>().GetInterstitialPlacement(AdsSource::PushWordRowBack);
    adverts.LoadVideo(AdsSource::PushWordRowBack);
    // Loading takes time, and without a ready advert PlayVideo() could not prove that the offer
    // delays it.
    PlayUntil([&] { return placement && placement->State() == PlacementState::Ready; });
    // True although no advert is on screen yet: the popup opens first, and closing it lets the
    // advert follow.
    EXPECT_TRUE(adverts.PlayVideo(AdsSource::PushWordRowBack, InterstitialAdSpot::Default));
    Play("wait OfferPopup\nframes 40");
    EXPECT_FALSE(IsShown("DemoInterstitial"));
    Play("tap OfferPopup/panel/close\nwait DemoInterstitial");
}

// Answers at once: showing the wall pays the reward within the same call. IsReady separates a wall
// that has a survey from one that is still empty, while surveys count as available in either case.
struct Surveys : Object, ISurveyWall {
    bool AreSurveysAvailable() const override { return true; }
    void LoadSurveyWall(AdsSource) override {}
    bool IsSurveyWallReady(AdsSource) const override { return IsReady; }
    void ShowSurveyWall(AdsSource) override { OnSurveyReward(600); }

    bool IsReady = false;
};

TEST_F(OffersTest, ASurveyPaysInPlaceOfThePlayer) {
    // Static because the service is handed over by reference, and the fixture's destructor ends
    // the game after the locals of the test body are gone.
    static Surveys surveys;
    GiveService<ISurveyWall>(surveys);
    GiveConfig(R"({"store_v11": {
        "items": [{"item_id": 157, "enabled": true, "rewards": {}}],
        "store_items_display_data": [{"item_id": 157, "title": "store.survey_title"}],
        "offers_config": [{"item_id": 157, "group": 1}], "offers_spots": []}})");
    OpenAt(20);
    // One full visit to the popup, which offers a survey where others have a price. Returns the
    // reason that was tracked for its closing.
    const auto answer = [this] {
        PushPopup("OfferPopup");
        Play("wait OfferPopup\nframes 40");
        EXPECT_FALSE(IsShown("OfferPopup/panel/buy"));
        Play("tap OfferPopup/panel/survey\ngone OfferPopup\nframes 20");
        return analytics.Last("offer_popup.closed")["popup"]["close_reason"];
    };
    // The wall is not ready, so the popup closes without a reward and the gold stays at 100.
    EXPECT_EQ(answer(), "survey_not_available");
    EXPECT_EQ(Owned("gold"), 100);
    surveys.IsReady = true;
    EXPECT_EQ(answer(), "survey_completed");
    // The survey adds 25 gold, although item 157 itself is configured without rewards.
    EXPECT_EQ(Owned("gold"), 125);
    EXPECT_GT(Owned("timed_no_ads"), 500);
}

TEST_F(OffersTest, ABigPackFitsAndLeavesOutWhatHasNoLook) {
    OpenAt(20);
    PushPopup<MultiPackPopup>(MultiPackPopup::kTemplate, [](MultiPackPopup& popup) {
        // Six items, but 501 has no look for the shop, so five cells are expected. All five have
        // to fit between the screen's left and right edges.
        popup.Init(TrackingOpenSource::OfferPopup_OpenEvent,
                   std::make_shared<MultiPackPopupData>(Json(R"({"item_ids": [501, 101, 102, 103, 104, 105],
                       "decoration_3": {"rect": [0, 0, 90, 90], "rotation": [0, 0, 0], "texture": "store/coins_1"}})")));
    });
    Play("wait MultiPackPopup\nframes 40");
    const auto cells = UI::Screens().TopScreen()->Object().GetAllInChildren<BaseStoreCellView>();
    ASSERT_EQ(cells.size(), 5u);
    const Rect screen = UI::Screens().TopScreen()->GetTransform().WorldBounds();
    for (const auto* cell : cells) {
        EXPECT_GE(cell->GetTransform().WorldBounds().x, screen.x);
        EXPECT_LE(cell->GetTransform().WorldBounds().MaxX(), screen.MaxX());
    }
    EXPECT_TRUE(IsShown("MultiPackPopup/panel/decoration_3"));
}

TEST_F(OffersTest, APackWithoutProductsClosesAgain) {
    OpenMapAt(30);
    // Two messages are expected: one for the missing products and one for the event, which then
    // has no offer to name.
    const Tests::ExpectedLog noProducts("No pack products configured"), noneToTrack("in multipack popup.");
    PushPopup<MultiPackPopup>(MultiPackPopup::kTemplate, [](MultiPackPopup& popup) {
        popup.Init(TrackingOpenSource::OfferPopup_OpenEvent, std::make_shared<MultiPackPopupData>(AttrDic()));
    });
    Play("wait MultiPackPopup\ngone MultiPackPopup");
    EXPECT_FALSE(analytics.Last("offer_popup.shown").contains("offer"));
}

TEST_F(OffersTest, APackWithoutALookIsNotSoldInAPopupEither) {
    // Of the three items asked for below, 101 has a complete look, 102 names visuals that do not
    // exist and 103 has no entry of its own here. One button to buy is left.
    GiveConfig(R"({"store_v11": {"store_items_display_data": [
        {"item_id": 101, "title": "store.coins_1", "image": "store/coins_1", "store_visuals": "coins"},
        {"item_id": 102, "title": "store.coins_2", "image": "store/coins_2", "store_visuals": "gone"}]}})");
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    PushPopup<MultiPackPopup>(MultiPackPopup::kTemplate, [](MultiPackPopup& popup) {
        popup.Init(TrackingOpenSource::OfferPopup_OpenEvent,
                   std::make_shared<MultiPackPopupData>(Json(R"({"item_ids": [101, 102, 103]})")));
    });
    Play("wait MultiPackPopup/buy\nframes 10");
    EXPECT_EQ(FindByPath("MultiPackPopup/buy").size(), 1u);
}

TEST_F(OffersTest, AnExtraRewardStandsOnItsFlagAndAPopupWithoutAnOfferShowsTheLatest) {
    // A look with its own rectangles. It gives a texture to decoration_2 alone, so decoration_1
    // has to stay hidden, and it makes the close button 90 wide.
    GiveConfig(R"({"store_v11": {"popup_visuals": [{"id": "default", "background": "store/ground_dawn",
        "title": {"rect": [0, 500, 700, 112], "rotation": [0, 0, 0], "color": "#FFFFFF"},
        "image": {"rect": [0, 170, 420, 420], "rotation": [0, 0, 0]},
        "close_button": {"rect": [-40, -30, 90, 90], "rotation": [0, 0, 0]},
        "decoration_2": {"rect": [0, 0, 90, 90], "rotation": [0, 0, 0], "texture": "store/coins_1"},
        "extra_reward": "gold", "extra_reward_flag": {"rect": [300, 300, 200, 100], "rotation": [0, 0, 0]},
        "extra_reward_icon": {"rect": [0, 0, 80, 80], "rotation": [0, 0, 0]},
        "extra_reward_amount": {"rect": [0, 0, 80, 80], "rotation": [0, 0, 0], "color": "#FFFFFF"}}]}})");
    OpenAt(30);
    // Pushed without being told which offer to show. It then takes the running one, 601, whose
    // 1000 gold also fill the flag.
    PushPopup("OfferPopup");
    Play("wait OfferPopup\nframes 40");
    EXPECT_EQ(TextOf("OfferPopup/panel/title"), Localized("store.offer_starter"));
    EXPECT_EQ(TextOf("OfferPopup/flag/amount"), "+1000");
    EXPECT_TRUE(IsShown("OfferPopup/panel/decoration_2"));
    EXPECT_FALSE(IsShown("OfferPopup/panel/decoration_1"));
    EXPECT_EQ(FindByPath("OfferPopup/panel/close").at(0)->GetTransform().Width(), 90);
}

TEST_F(OffersTest, TheButtonsOfAnOfferShareItsCornersInEveryDirection) {
    GiveConfig(R"({"store_v11": {"items": {"rewards": {"gacha_tiles": 1}}}})");
    OpenAt(30);
    // In Arabic the popup is mirrored. The close button changes sides, and the info button has to
    // take the opposite one, or the two would cover each other.
    for (const auto& [language, closeIsRight] : {std::pair{"en", true}, {"ar", false}}) {
        Speak(language);
        PushPopup("OfferPopup");
        Play("wait OfferPopup/panel/info\nframes 40");
        const float middle = CentreOf(*FindByPath("OfferPopup/panel").at(0)).x;
        EXPECT_EQ(CentreOf(*FindByPath("OfferPopup/panel/close").at(0)).x > middle, closeIsRight) << language;
        EXPECT_EQ(CentreOf(*FindByPath("OfferPopup/panel/info").at(0)).x > middle, !closeIsRight) << language;
        Play("tap OfferPopup/panel/close\ngone OfferPopup");
    }
}

TEST_F(OffersTest, TheReminderOfNoAdsPromisesNoPrizeThatIsStillToBeDrawn) {
    GiveConfig(R"({"store_v11": {"items": {"rewards": {"gacha_tiles": 1}}}})");
    OpenMapAt(20);
    FakePurchases::ReportProducts();
    Service<IRemoveAdsReminder>().ShowPopup(TrackingOpenSource{});
    Play("wait RemoveAdsReminderPopup\nframes 2");
    const auto shown = UI::Screens().TopScreen()->Object().GetAllInChildren<ResourceWidget>();
    // The draw itself appears, once, in place of a prize that nobody can know yet.
    EXPECT_TRUE(std::ranges::count(shown, "gacha_tiles", &ResourceWidget::ResourceName) == 1);
}

TEST_F(OffersTest, APackPopupWithoutPacksLeavesItsMomentToAnother) {
    GiveConfig(R"({"store_v11": {"offers_config": [], "offers_spots": [{"spot_id": "packs", "spot_priority": 1,
        "spot_type": "open_event", "criteria": [{"type": "multipack", "config": "boosters"}], "rules": []}]}})");
    OpenMapAt(30);
    auto& spots = Service<IOfferPopupSpotManager>();
    // No products are reported yet, so the pack would be empty. The refusal must not use up the
    // moment, since the same call succeeds right after the report.
    EXPECT_FALSE(spots.OnOpenEvent({}));
    FakePurchases::ReportProducts();
    EXPECT_TRUE(spots.OnOpenEvent({}));
}

TEST_F(OffersTest, BoughtFirefliesLaunchOnceTheirRewardWasSeen) {
    OpenAt(20);
    int launches = 0;
    // The callback counts launches through a reference to the local variable, so the popup has to
    // be done with it before the test ends.
    PushPopup<IFireflyOfferPopup>(IFireflyOfferPopup::kTemplate, [&](IFireflyOfferPopup& popup) {
        popup.Init(TrackingOpenSource::FireflyPopup_ButtonLevel, [&] { ++launches; }, {});
    });
    const std::int64_t before = Owned("firefly_power_up");
    Play("wait FireflyOfferPopup\nframes 30\ntap 402_fireflies_2__fireflies/buy\nwait RewardFeedbackImagePopup");
    EXPECT_EQ(Owned("firefly_power_up"), before + 15);
    // The 15 fireflies are already in the purse, but the launch waits until the picture of the
    // reward has gone.
    EXPECT_EQ(launches, 0);
    Play("gone RewardFeedbackImagePopup\nframes 5");
    EXPECT_EQ(launches, 1);
}

TEST_F(OffersTest, WhoIsStuckWithoutFirefliesMayBuySomeInACampaignsNewLevel) {
    // A hint comes after a short wait, and the stock of 0 below makes the player need fireflies
    // for it.
    GiveGlobals(R"({"hint_activation_timer": 1, "hint_duration": 60, "hint_first_letters_active": false})");
    GivePlayer(R"({"resources": {"firefly_power_up": 0}})");
    OpenAt(20);
    // Popups may open one after another. Each round lets 60 frames pass, looks whether the map's
    // page is on top and otherwise closes whatever lies over it.
    for (Play("frames 60"); UI::Screens().TopScreen() != Menu().Get<UI::UIScreen>(); Play("frames 60"))
        Play("key Escape");
    Play("tap SagaMapPage/play");
    WaitForWheel();
    // Declining leaves the player without fireflies, and the button to the stock hides again
    // afterwards.
    Play("wait firefly_stock\nframes 30\ntap firefly_stock\nwait FireflyOfferPopup\nframes 30\n"
         "tap FireflyOfferPopup/close\ngone FireflyOfferPopup\nframes 60\nhidden firefly_stock");

    Scene().Board().CurrentGameType = GameType::MULTIPLAYER; // whose levels are counted, too
    // The same hint, now in another kind of game: the stock must stay hidden, though the level's
    // number alone would allow it.
    Scene().Hints().HintActivated();
    EXPECT_FALSE(IsShown("firefly_stock"));
}

class OfferOnBoardTest : public OffersTest {
protected:
    OfferOnBoardTest() {
        // Static for the same reason as the surveys above: it is used by reference until the game
        // has ended.
        static Tests::FakeSharing sharing;
        GiveService<IShareController>(sharing);
    }
    /// None where the board has no offer.
    Button* OpenBoard() {
        OpenAt(40);
        // Clears the popups away first, as the play button is reached with the map's page on top.
        // The frames after the wheel give the board time to place its offer.
        for (Play("frames 60"); UI::Screens().TopScreen() != Menu().Get<UI::UIScreen>(); Play("frames 60"))
            Play("key Escape");
        Play("tap SagaMapPage/play");
        WaitForWheel();
        Play("frames 60");
        auto* offer = Scene().Object().GetInChildren<TimedOfferButtonWidget>();
        return offer ? offer->Object().GetInChildren<Button>() : nullptr;
    }
};

TEST_F(OfferOnBoardTest, RestsWithAllOtherInput) {
    const Button* offer = OpenBoard();
    // Stops before a null pointer is used below, and makes sure that the button did react before
    // input is switched off.
    ASSERT_TRUE(offer && offer->IsInteractable());
    EXPECT_FALSE(IsShown("help_button")) << "one of the two is enough";
    // Switches off the board as a whole. The offer's button is a widget of its own and has to
    // follow.
    Scene().SetButtonsInteractable(false);
    EXPECT_FALSE(offer->IsInteractable());
}

TEST_F(OfferOnBoardTest, LeavesItsPlaceToTheWheel) {
    // Must be set before the board opens, which then leaves the offer out and keeps the help
    // button.
    GiveGlobals(R"({"show_spinning_wheel_on_board": true})");
    EXPECT_FALSE(OpenBoard());
    EXPECT_TRUE(IsShown("help_button"));
}

/// A feature that takes part in the moments.
struct Guest : Object, IPopupSpotProvider {
    bool TryShowPopup(ScreenCallback, OfferPopupSpotType type, bool onlyCheck) override {
        // Notes the moments in the order in which they are asked about; a question mark means that
        // the caller wanted to know but not to open anything.
        Asked += EnumName(type) + (onlyCheck ? "? " : " ");
        return Shows;
    }
    std::string Asked;
    bool Shows = false;
};

TEST_F(OffersTest, EveryOtherLevelMayEndWithAPopupAndFeaturesComeFirst) {
    static Guest guest;
    GiveService<IPopupSpotProvider>(guest);
    OpenMapAt(20);
    auto& spots = Service<IOfferPopupSpotManager>();
    auto& counts = Service<OfferPopupSpotPlayerData>();
    // Forgets what was asked while the map opened, so that the string below holds the calls of
    // this test alone.
    guest = {};
    guest.Shows = true;
    const std::int64_t all = Owned("gold");
    EXPECT_TRUE(LXResourcesUtils::ModifyResourceUntracked(Player(), ResourceType::GOLD, -all));
    // Spending is noted as a positive sum: a change of -all appears as all.
    EXPECT_EQ(counts.ResourceLevelSpend["gold"], all);
    EXPECT_TRUE(spots.OnAfterLevel({}));
    EXPECT_FALSE(spots.OnAfterLevel({})) << "twice in a row";
    EXPECT_TRUE(spots.OnAfterLevel({}));
    // Three levels ended, but the guest was asked twice. The second level is turned down before
    // any feature has a say.
    EXPECT_EQ(guest.Asked, "OnAfterLevel OnAfterLevel ");
    // The end of a level clears what was spent in it, whereas SessionLevel goes on counting, the
    // level without a popup included.
    EXPECT_EQ(counts.ResourceLevelSpend["gold"], 0);
    EXPECT_EQ(counts.SessionLevel, 3);
    EXPECT_TRUE(spots.IsPopupAvailable(OfferPopupSpotType::OnOpenMap));
    // The result does not matter here; the call raises the count of the day and that of the
    // session from 0 to 1.
    spots.OnAfterInterstitial({});
    EXPECT_EQ(std::pair(counts.DailyInterstitials, counts.SessionInterstitials), std::pair(1, 1));
}

} // namespace
} // namespace Lexmoor
