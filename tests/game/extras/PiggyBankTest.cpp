/*
 * Follows the piggy bank from the words that fill it, through its popup and purchases, to the
 * schedule that opens and closes it. A test sets up the bank's content and config first, then
 * opens the map at level 24 and from there the popup, or plays the level. Purchases, inbox,
 * analytics and session are fakes that are inspected afterwards. A purchase made in the popup pays
 * out at once, while an order granted from outside goes to the inbox, and several tests rest on
 * that difference. Coins in the bank are distinct from the player's own gold, which starts at 100.
 */
#include "game/extras/piggy/PiggyBankManager.h"
#include "game/extras/piggy/PiggyBankPopupController.h"
#include "game/extras/piggy/PiggyBankWidgets.h"
#include "game/map/campaign/NoEventModeHandlers.h"
#include "game/map/campaign/SolvedLevel.h"
#include "game/ui/bars/ProgressBar.h"
#include "tests/game/store/StoreTest.h"
#include "tests/game/tutorials/TutorialTest.h"

#include "engine/assets/Template.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Slider.h"

namespace Lexmoor {
namespace {

// Marks the bank's explanation as seen, so it does not open over the popup. The first test takes
// this back to get the explanation.
constexpr const char* kExplained =
    R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_piggy_bank_tutorial_popup"}]}})";

class PiggyBankTest : public StoreTest {
protected:
    // Everything given here applies before a test opens the map. Level 24, where the tests play,
    // is above the minimum of 20 set here.
    PiggyBankTest() {
        SetDate("2027-03-02T10:00"); // a Tuesday
        GiveService<ServerEvents::IGameEventTracker>(analytics);
        SwitchOn("piggy_bank");
        GivePlayer(kExplained);
        GiveConfig(R"({"piggy_bank": {"globals": {"minimum_level": 20}}})"); // before offers open by themselves
    }

    // The second argument is how many banks were emptied before, which decides whether the next
    // one is free.
    void GiveBank(int coins, int emptied = 0) {
        GivePlayer(R"({"piggy_bank": {"current_resources": {"gold": )" + std::to_string(coins) +
                   R"(}, "last_banks_emptied_amount": )" + std::to_string(emptied) + "}}");
    }
    // Products are reported before the popup opens, so the store knows them by then. It can be
    // called again within one test, as the stamps test does after each change of config.
    void OpenBank() {
        OpenMapAt(24);
        FakePurchases::ReportProducts();
        Play("frames 30\ntap piggy_button\nwait PiggyBankPopup\nframes 30");
    }
    void Buy() {
        Play("tap PiggyBankPopup/buy\nframes 200");
        Settle();
    }

    /// Of the next level. Returns their number.
    int FindAllWords() {
        if (!FindScene())
            Play("tap play");
        WaitForWheel();
        const int words = Scene().Board().RemainingWords();
        while (Scene().Board().RemainingWords() > 0) {
            Play(Tests::SwipeStep(Scene().Board().OpenWords().front()->Word));
            Play("frames 40");
        }
        return words;
    }

    /// As the piggy there shows it.
    static std::string StateIn(const std::string& path) {
        return EnumName(FindByPath(path).at(0)->GetInChildren<PiggyBankMainAnimationController>()->State());
    }

    static PiggyBankManager& Bank() { return Service<PiggyBankManager>(); }
    // What lies in the bank, not what the player owns.
    static std::int64_t Coins() { return Bank().CurrentContent()["gold"]; }
};

TEST_F(PiggyBankTest, ItsExplanationAtTheFirstVisitTakesNoHastyKey) {
    // Removes the history given in the constructor, so this counts as the first visit.
    GivePlayer(R"({"tutorial_popups_history": null})");
    OpenMapAt(24);
    FakePurchases::ReportProducts();
    Play("frames 30\ntap piggy_button\nwait PopupTutorialPiggyBankVariant\nframes 8");
    // Comes only 8 frames after the explanation appeared, too early to be meant as an answer to
    // it.
    PressBackKeyBlindly();
    Play("frames 30");
    EXPECT_TRUE(IsShown("PopupTutorialPiggyBankVariant"));
}

TEST_F(PiggyBankTest, APaidBankIsEmptiedOnceWithTheGrant) {
    GiveBank(700);
    OpenBank();
    Buy();
    // The 100 the player had and the 700 from the bank.
    EXPECT_EQ(Owned("gold"), 800);
    EXPECT_EQ(Coins(), 0);
    EXPECT_EQ(Bank().BanksEmptiedAmount(), 1);
    EXPECT_TRUE(inbox.Messages.empty());
    EXPECT_EQ(analytics.Last("piggybank.cleared")["piggybank"]["resources"], 700);
    EXPECT_TRUE(std::ranges::any_of(analytics.Economy, [](const auto& change) {
        return change.Amount == 700 && change.Category == "piggy_bank" && change.Subcategory == "1";
    }));
    // The bank is empty now, so the second tap must not start a purchase: the count below stays at
    // 1.
    Buy(); // there is nothing more to buy
    EXPECT_EQ(purchases.Bought.size(), 1u);
    Play("tap PiggyBankPopup/panel/frame/close\ngone PiggyBankPopup");
}

TEST_F(PiggyBankTest, APurchaseThatComesLaterIsInTheInbox) {
    GiveBank(700);
    OpenMapAt(24);
    const std::string product = Service<StoreModel>().FindStoreItem(302)->IapId;
    FakePurchases::Grant(product, "order-1");
    // The same order delivered twice gives one message, so the inbox ends up with two for three
    // grants.
    FakePurchases::Grant(product, "order-1");
    EXPECT_EQ(Coins(), 0);
    const Tests::ExpectedLog log("cannot be emptied");
    // This order finds the bank already empty. It is logged, yet the player still gets 1200, the
    // content of a full bank.
    FakePurchases::Grant(product, "order-2"); // paid is paid
    Play("frames 2");
    EXPECT_EQ(inbox.Messages.size(), 2u);
    EXPECT_NE(inbox.Messages.at(0).find("700"), std::string::npos);
    EXPECT_NE(inbox.Messages.at(1).find("1200"), std::string::npos);
}

TEST_F(PiggyBankTest, AnOrderThatArrivesWhileThePopupIsOpenOpensNoPiggy) {
    GiveBank(700);
    OpenBank();
    // The popup is open but did not ask for this order, so the bank is emptied without the popup's
    // tracking, and it must still close normally.
    FakePurchases::Grant(Service<StoreModel>().FindStoreItem(302)->IapId, "late");
    EXPECT_EQ(Coins(), 0);
    EXPECT_TRUE(analytics.Last("piggybank.cleared").is_null());
    Play("tap PiggyBankPopup/panel/frame/close\ngone PiggyBankPopup");
}

TEST_F(PiggyBankTest, AnEmptyBankIsNotSoldHoweverLittleIsEnough) {
    // A minimum of zero would make an empty bank sellable and leave the bar nothing to measure
    // against. It is reported as invalid, the bank stays closed and the bar shows 0.
    GiveConfig(R"({"piggy_bank": {"globals": {"fill_min_purchase_amount": {"gold": 0}}}})");
    const Tests::ExpectedLog table("invalid minimum purchase settings");
    OpenBank();
    EXPECT_FALSE(Bank().CanEmptyBank());
    const auto& bar = *FindByPath("PiggyBankPopup").at(0)->GetInChildren<ProgressBar>();
    EXPECT_EQ(bar.Object().GetInChildren<Slider>()->Value(), 0);
    const Tests::ExpectedLog log("cannot be emptied");
    FakePurchases::Grant(Service<StoreModel>().FindStoreItem(302)->IapId, "order");
    // An empty bank does not count as emptied, although the paid order still brings its message.
    EXPECT_EQ(Bank().BanksEmptiedAmount(), 0);
    EXPECT_EQ(inbox.Messages.size(), 1u);
}

TEST_F(PiggyBankTest, CancelledIsNoHarmAndAFailureIsToldOnce) {
    GiveBank(700);
    purchases.State = Purchase::PurchaseResultState::Canceled;
    OpenBank();
    Buy();
    // A second try reaches the store again, which shows that the popup stayed usable after the
    // first was cancelled.
    Buy();
    EXPECT_EQ(purchases.Bought.size(), 2u);
    EXPECT_EQ(Coins(), 700);
    purchases.Fails = true;
    Play("tap PiggyBankPopup/buy\nwait ConfirmationPopup\nframes 60");
    // One message for the failure, not one from the store and another from the popup.
    EXPECT_EQ(FindByPath("ConfirmationPopup").size(), 1u);
    EXPECT_FALSE(IsShown("PiggyBankPopup"));
    EXPECT_EQ(Coins(), 700);
}

TEST_F(PiggyBankTest, TheStampsOfAFreeBankFitIntoTheirRowUnlessTheyAreTooMany) {
    GiveBank(1200);
    // Pairs of banks needed for a free one and stamps expected. Up to 7 each bank has its stamp;
    // 12 would not fit, so the row is empty and only the description remains.
    for (const auto& [banks, stamps] : {std::pair(4, 4u), {5, 5u}, {7, 7u}, {12, 0u}}) {
        GiveConfig(R"({"piggy_bank": {"globals": {"free_bank_every_emptied_amount": )" + std::to_string(banks) + "}}}");
        OpenBank();
        const auto shown = FindByPath("PiggyBankPopup/stamps/row/stamp(Clone)");
        EXPECT_EQ(shown.size(), stamps);
        for (const SceneObject* stamp : shown) // on the panel
            EXPECT_TRUE(XOf("PiggyBankPopup/stamps") - 380 < CentreOf(*stamp).x &&
                        CentreOf(*stamp).x < XOf("PiggyBankPopup/stamps") + 380)
                << banks;
        EXPECT_TRUE(IsShown("PiggyBankPopup/stamps/description"));
    }
}

TEST_F(PiggyBankTest, ATemplateMayShowMoreOfAFullBank) {
    GiveBank(1200);
    OpenBank();
    SceneObject& popup = *FindByPath("PiggyBankPopup").at(0);
    const SceneObject& sign =
        Template("sign", "object sign { PiggyBankStateComponentController { activeStates: FULL } }")
            .Instantiate(&popup);
    // Applies the bank's state to whatever the popup contains by now, including the sign that was
    // added after it opened.
    ShowPiggyBank(popup);
    EXPECT_TRUE(sign.IsActive());
    Buy();
    EXPECT_FALSE(sign.IsActive());
}

TEST_F(PiggyBankTest, InAnyTemplateThePiggyMayShowTheBankByItself) {
    GiveBank(1200);
    OpenMapAt(24);
    // With auto_load the piggy reads the bank itself, without the popup or a call to
    // ShowPiggyBank.
    auto& piggy = *Template("sign", "object sign {\nuse piggy \"PiggyBank/figure\" {\nauto_load: true\n}\n}")
                       .Instantiate(&Menu().Object(), CopyName::Same)
                       .GetInChildren<PiggyBankMainAnimationController>();
    const auto& group = *piggy.Get<CanvasGroup>();
    PlayFor(0.2);
    EXPECT_LT(group.Alpha(), 0.9f) << "it fades in";
    PlayFor(1);
    EXPECT_EQ(group.Alpha(), 1);
    EXPECT_EQ(EnumName(piggy.State()), "FULL");
    std::string emptying;
    // Emptying the bank directly must reach the piggy on its own, so no refresh is called before
    // the next check.
    Bank().EmptyBank(emptying);
    EXPECT_EQ(EnumName(piggy.State()), "EMPTY");
    piggy.Hide();
    PlayFor(0.5);
    EXPECT_EQ(group.Alpha(), 0);
}

TEST_F(PiggyBankTest, EveryFourthIsFreeAlsoOffline) {
    // Three were emptied, so the next is the fourth. It costs nothing and therefore needs no
    // store: no purchase is made and the 1200 coins arrive offline.
    GiveBank(1200, 3);
    OpenBank();
    session.Mode = Connectivity::SessionMode::Offline;
    Buy();
    EXPECT_TRUE(purchases.Bought.empty());
    EXPECT_EQ(Owned("gold"), 1300);
    EXPECT_TRUE(analytics.Last("piggybank.cleared")["piggybank"]["is_free"]);
    EXPECT_FALSE(Bank().IsNextBankFree());

    session.Mode = Connectivity::SessionMode::Online;
    // A new start online must keep what happened offline and not bring the old bank back.
    Reopen();
    EXPECT_EQ(Coins(), 0);
    EXPECT_EQ(Bank().BanksEmptiedAmount(), 4);
}

TEST_F(PiggyBankTest, ItsWindowsEndClosesItsOwnPopupAfterThePurchase) {
    // 36,060 seconds are 10 hours and 1 minute. The test begins at 10:00, so one minute in the
    // background crosses the end.
    GiveConfig(R"({"piggy_bank": {"globals": {"schedule": [
        {"start_week_day": "tue", "start_time": 0, "duration": 36060}]}}})"); // up to 10:01
    GiveBank(700);
    OpenBank();
    // Opens the explanation over the bank's popup, so that both have to be closed when the window
    // ends.
    Play("tap PiggyBankPopup/info\nwait PopupTutorialPiggyBankVariant");
    Play("background 60\nwait ConfirmationPopup\nframes 20");
    EXPECT_FALSE(IsShown("PiggyBankPopup"));
    EXPECT_FALSE(IsShown("PopupTutorialPiggyBankVariant"));
    EXPECT_FALSE(IsShown("piggy_button"));
    EXPECT_TRUE(IsShown("SagaMapPage"));
    // The end of the window takes nothing away: the coins stay for the next one.
    EXPECT_EQ(Coins(), 700);
}

TEST_F(PiggyBankTest, OneWindowFollowsTheOther) {
    OpenMapAt(24);
    const auto& schedule = Service<PiggyBankScheduleManager>();
    // Eight days pass each weekday and then the first once more, so the change from one week to
    // the next is covered too.
    for (int day = 0; day < 8; ++day) {
        Play("frames 40");
        EXPECT_TRUE(schedule.IsScheduleRunning()) << day;
        EXPECT_GT(schedule.RemainingSecondsToPurchase(), 0) << day;
        Play("background 86400");
    }
}

TEST_F(PiggyBankTest, ItsPopupStaysOpenIntoTheNextWindow) {
    // The second window starts in the very second the first ends, so no gap may close the popup.
    GiveConfig(R"({"piggy_bank": {"globals": {"schedule": [
        {"start_week_day": "tue", "start_time": 0, "duration": 36060},
        {"start_week_day": "tue", "start_time": 36060, "duration": 3600}]}}})"); // up to 10:01, from then on
    OpenBank();
    Play("background 60\nframes 60");
    EXPECT_TRUE(IsShown("PiggyBankPopup"));
    // More than 3,000 seconds can only come from the second window of 3,600; the first has run
    // out.
    EXPECT_GT(Service<PiggyBankScheduleManager>().RemainingSecondsToPurchase(), 3000);
}

TEST_F(PiggyBankTest, WhateverHidesItsPopupItIsTrackedAsClosedOnce) {
    OpenBank();
    EXPECT_EQ(analytics.NamesStartingWith("offer_popup.closed").size(), 0u);
    // Hides the popup from outside, without its close button. The event must come this way too,
    // and once per opening, so the Escape below makes it two.
    UI::Screens().HideTop(true, true); // as a banner does that leads elsewhere
    Settle();
    EXPECT_EQ(analytics.NamesStartingWith("offer_popup.closed").size(), 1u);
    Play("tap piggy_button\nwait PiggyBankPopup\nframes 30\nkey Escape\ngone PiggyBankPopup");
    EXPECT_EQ(analytics.NamesStartingWith("offer_popup.closed").size(), 2u);
}

TEST_F(PiggyBankTest, WithoutItsTableTheBankIsOffButKept) {
    GiveBank(700, 2);
    GiveConfig(R"({"piggy_bank": {"globals": {"fill_word_multiplier": null}}})");
    const Tests::ExpectedLog log("there is no fill_word_multiplier");
    OpenMapAt(24);
    EXPECT_FALSE(Bank().Active());
    EXPECT_FALSE(IsShown("piggy_button"));
    const Tests::ExpectedLog open("stays open"); // it was paid, so it waits for the table
    // Failed leaves the order open, so it can be granted once the table is there again. Taking it
    // now would lose what was paid for.
    EXPECT_EQ(FakePurchases::Grant("piggy_bank", "late").Result(), Purchase::GrantResult::Failed);
    Play("background 1");
    EXPECT_EQ(SavedPlayer()["piggy_bank"].AsDic()["current_resources"].AsDic().GetValue("gold").ToInt(), 700);
}

TEST_F(PiggyBankTest, WhoPlaysPastMidnightHasBegunTheNewDay) {
    OpenMapAt(24);
    EXPECT_EQ(Bank().CurrentDaySession(), 1);
    // Only 14 hours and 10 minutes after the first start, but the calendar day has changed, and
    // that is what counts.
    SetDate("2027-03-03T00:10");
    Reopen();
    EXPECT_EQ(Bank().CurrentDaySession(), 2);
}

TEST_F(PiggyBankTest, ALevelFillsItAsSoonAsItCountsAndItsPopupOnlyShowsThat) {
    GiveBank(100);
    OpenMapAt(24);
    // Three coins for each word, so a level of 10 words brings 30.
    const std::int64_t coins = 3 * FindAllWords();
    Reopen(); // before the level counts: it is won again on entering
    EXPECT_EQ(Coins(), 100);
    WaitForMap();
    Play("tap play");
    // The level counts from the moment the next one becomes the highest open, and the coins must
    // be there then, before the popup shows them.
    PlayUntil([] { return Player().HighestLevelNotCompleted() == 25; });
    EXPECT_EQ(Coins(), 100 + coins);
    EXPECT_EQ(analytics.Last("piggybank.contribution")["piggybank"]["level"], 24);
    Play("wait contribution\nexpect contribution/collected \"+" + std::to_string(coins) + "\"\nwait next_button");
    // The popup has finished counting and must not have added the coins a second time.
    EXPECT_EQ(Coins(), 100 + coins);

    Play("tap next_button");
    const std::int64_t more = 3 * FindAllWords();
    PlayUntil([] { return Player().HighestLevelNotCompleted() == 26; });
    // Quitting during the animation may lose the show but not the coins, because they were added
    // before it began.
    Reopen(); // while the popup counts
    EXPECT_EQ(Coins(), 100 + coins + more);
}

TEST_F(PiggyBankTest, AfterALevelThePigIsFullOnceItsCoinsHaveFallenInAndLeadsToTheBank) {
    // One coin short of full, so a single word of 3 coins is enough to fill it.
    GiveBank(1199);
    OpenMapAt(24);
    FindAllWords();
    Play("wait contribution/collected");
    // The bank is already full by now, but the pig waits for the coins to fall before it shows
    // that.
    EXPECT_EQ(StateIn("contribution"), "READY_TO_COLLECT");
    Play("wait next_button\nframes 60");
    EXPECT_EQ(StateIn("contribution"), "FULL");
    Play("tap contribution\nwait PiggyBankPopup\nframes 40");
    EXPECT_EQ(analytics.Last("piggybank.open")["piggybank"]["source"], "PIGGY_BANK_POPUP__BUTTON_END_LEVEL");
    // Closing the bank leads back to the end of the level, not to the map.
    Play("tap PiggyBankPopup/panel/frame/close\ngone PiggyBankPopup\nwait contribution");
}

TEST_F(PiggyBankTest, AfterALevelThePigStandsOnTheRightOfItsCoinsInArabic) {
    OpenMapAt(24);
    Speak("ar");
    FindAllWords();
    Play("wait next_button");
    // The row is mirrored for a language written from right to left.
    EXPECT_GT(XOf("contribution/piggy"), XOf("contribution"));
}

TEST_F(PiggyBankTest, ItsPopupWaitsNoLongerThoughTheClockWasAhead) {
    // The stored time is April 2, still ahead of March 20 below. Waiting for it to pass would hold
    // the popup back for weeks, so a time in the future counts as elapsed.
    GivePlayer(R"({"piggy_bank": {"last_popup_timestamp": 1806667200}})"); // a month later
    OpenMapAt(24);
    SetDate("2027-03-20T10:00");
    EXPECT_TRUE(Bank().HasElapsedPopupDisplayTime());
}

TEST_F(PiggyBankTest, ALevelThatIsWonWithoutItsBoardFillsIt) {
    OpenMapAt(24);
    const std::int64_t coins = 3 * FindAllWords();
    Reopen();
    // Completes the solved level on the player alone, with no board or victory scene, and the bank
    // must still get its 3 coins a word.
    CompleteSolvedLevel(Player()); // as another puzzle language does
    EXPECT_EQ(Coins(), coins);
}

} // namespace
} // namespace Lexmoor
