/*
 * Opens popups of several kinds, plays taps and key presses at them as text steps, and checks
 * which callbacks ran and how many popups are left. PopupsTest keeps a log, _heard, to which the
 * callbacks made by Note append words, so one string comparison covers both what ran and in which
 * order. PayOrVideoTest builds on it with a list of decisions and one fake object that serves as
 * advert manager, placements and shop. A test opens a popup, settles the screens, presses
 * something, settles again and only then counts, because opening and closing take frames to
 * finish.
 */
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/store/Store.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/PayOrVideoPopupController.h"
#include "game/ui/popups/PopupBehaviours.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/ui/KitTest.h"

#include "engine/base/MainThread.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using Decision = PayOrVideoPopupController::Decision;

class PopupsTest : public KitTest {
protected:
    // The callback keeps the fixture's pointer and its own copy of the word. The blank after the
    // word is why expected strings end in one.
    Callback<> Note(const std::string& word) {
        return [this, word] { _heard += word + " "; };
    }
    // Cancel and close are noted apart, so a popup dismissed by its close button leaves "cancel
    // closed " in the log. Calling this twice without closing stacks two popups, which the back
    // key tests rely on.
    void Ask() {
        ConfirmationPopupController::SpawnPopup([this](ConfirmationPopupController& popup) {
            popup.SetTitleAndDescription("quit", "pagination_text", {"2", "7"})
                .SetConfirmationCallback(Note("yes"))
                .SetSecondActionConfirmationCallback(Note("second"))
                .SetCancelCallback(Note("cancel"))
                .OnClose.Add(Note("closed"));
        });
        Settle();
    }
    // The step may hold several lines; two frames are played after its last line before the
    // screens settle.
    void Press(const std::string& step) {
        Play(step + "\nframes 2");
        Settle();
    }

    // Words in the order in which their callbacks ran. It is not emptied by Ask, so a test that
    // asks repeatedly has to take the words out itself.
    std::string _heard;
};

TEST_F(PopupsTest, EachButtonRunsItsActionOnceAndThenCloses) {
    for (const auto& [button, heard] :
         {std::pair("confirm", "yes closed "), {"second", "second closed "}, {"close", "cancel closed "}}) {
        Ask();
        // Ask sets no button texts, so these are the labels that the popup brings along.
        Play("expect description \"" + Localized("pagination_text", 2, 7) + "\"\nexpect confirm \"" +
             Localized("tid_ok_button") + "\"\nexpect second \"" + Localized("rate_button_cancel") + "\"");
        // Found before the tap, since the path may lead nowhere afterwards. The Ref turns false
        // when the button is destroyed, and then there is nothing left to click a second time.
        const Ref<Button> pressed = FindByPath(button).at(0)->Get<Button>();
        Play(std::string("tap ") + button);
        if (pressed)
            pressed->clicked.Raise(); // a second tap before it is gone
        Settle();
        // The exchange hands over the log and empties it for the next button. An action that ran
        // twice would show here as a doubled word.
        EXPECT_EQ(std::exchange(_heard, {}), heard);
        EXPECT_EQ(Popups(), 0u);
    }
}

/// Nobody can have meant it when it has just come by itself; whoever has asked for it knows where to tap.
TEST_F(PopupsTest, OnlyAPopupThatWasAskedForTakesHastyInput) {
    // One callback serves both ways of opening, raised by the button's click or posted to the main
    // thread, so the popup's origin is the only difference between the rounds.
    const Callback<> open = [] { ConfirmationPopupController::SpawnNotice("quit", "quit"); };
    Put("object ask {\nposition: 0 800\nsize: 100 100\nImage\nButton\n}").Get<Button>()->clicked.Add(open);
    for (const bool isAskedFor : {false, true})
        for (const bool isTap : {false, true}) {
            if (isAskedFor)
                Play("tap ask");
            else
                MainThread::Post(open);
            // Input eight frames after the confirm button has appeared counts as hasty: it closes
            // a popup that was asked for and leaves the other one open.
            Play("wait one/confirm\nframes 8");
            if (isTap)
                Play(TapStep(CentreOf(*FindByPath("one/confirm").at(0))));
            else
                PressBackKeyBlindly();
            Play("frames 10");
            EXPECT_EQ(Popups(), isAskedFor ? 0u : 1u) << isTap;
            // The popup that ignored the hasty input takes a later tap. This also clears the
            // stage, so that the next round's count starts from zero.
            if (!isAskedFor)
                Play("tap one/confirm\ngone ConfirmationPopup\nframes 30");
        }
}

TEST_F(PopupsTest, APlainTextTakesThePlaceOfACost) {
    // The template starts the wrong way round, with the plain button off and the cost button on.
    // Both expectations below therefore fail unless setting the text swaps them.
    SceneObject& question = Put(R"(object question {
        ConfirmationPopupController {
            titleText: text, descText: text, confirmButtonText: text, confirmButton: yes, confirmCostButton: pay
        }
        object text {
            Text
            LocalizedText
        }
        object yes { active: false, Button }
        object pay { Button }
    })");
    question.Get<ConfirmationPopupController>()->SetConfirmButtonTextValue("Yes");
    EXPECT_TRUE(IsShown("question/yes"));
    EXPECT_FALSE(IsShown("question/pay"));
}

TEST_F(PopupsTest, NamesInADescriptionAreNoTags) {
    ConfirmationPopupController::SpawnPopup(
        [](auto& popup) { popup.SetTitleAndDescription("quit", "pagination_text", {"<b>Jo", "7"}); });
    Settle();
    // The sentence is localized with the bare name, and the escaped tag is put in front of it
    // afterwards. So the markup is expected as visible characters, escaped once, while the
    // sentence around it stays as it is.
    std::string text = Localized("pagination_text", "Jo", 7);
    Play("expect description \"" + text.insert(text.find("Jo"), EscapeMarkup("<b>")) + "\"");
}

TEST_F(PopupsTest, EscapeClosesExactlyOnePopupAndThenAsksToLeave) {
    Ask();
    Ask();
    Press("key Escape");
    EXPECT_EQ(Popups(), 1u);

    auto& backKey = Service<BackButtonManager>();
    // Taken twice under one name and released once further down. The Escape in between changes
    // nothing, and the single release is enough to free the back key, so equal names don't add up.
    backKey.AddLock("Test");
    backKey.AddLock("Test");
    Press("key Escape");
    EXPECT_EQ(Popups(), 1u);
    backKey.RemoveLock("Test");
    // Both calls come before the screens settle, with one popup left. The second must not open the
    // question about leaving, or the count below would be 1.
    backKey.BackButtonPressed();
    backKey.BackButtonPressed(); // before the first has had its effect
    Settle();
    EXPECT_EQ(Popups(), 0u);
    // Both popups from Ask went by the back key, and neither their cancel callback nor their
    // OnClose note is expected to have run.
    EXPECT_EQ(_heard, "");

    // With no popup left, Escape brings up the question about leaving the game, which hides its
    // close button. A second Escape takes the question away again.
    Press("key Escape");
    Play("expect confirm \"" + Localized("exit_game_popup_yes") + "\"\nhidden close");
    Press("key Escape");
    EXPECT_EQ(Popups(), 0u);
}

TEST_F(PopupsTest, ALockHoldsItsScreenAndNoneAboveIt) {
    auto& backKey = Service<BackButtonManager>();
    // TopScreen is whatever lies on top at this moment, so the order matters: stage is read before
    // the first popup opens, and locked once that popup has settled.
    const UIScreen& stage = *UI::Screens().TopScreen();
    Ask();
    const UIScreen& locked = *UI::Screens().TopScreen();
    BackButtonLock lock;
    lock.Take(locked);
    Ask();
    // Getting back to stage would have to close the locked popup, so it is refused. Returning to
    // the locked popup itself closes only the one above it, which leaves one.
    EXPECT_FALSE(backKey.ReturnTo(&stage));
    EXPECT_TRUE(backKey.ReturnTo(&locked));
    Settle();
    EXPECT_EQ(Popups(), 1u);

    // The first Escape closes this new popup above the lock, the second meets the locked one and
    // changes nothing, and the third works because the lock has been released.
    Ask();
    Press("key Escape");
    EXPECT_EQ(Popups(), 1u);
    Press("key Escape");
    EXPECT_EQ(Popups(), 1u);
    lock.Release();
    Press("key Escape");
    EXPECT_EQ(Popups(), 0u);
}

TEST_F(PopupsTest, TheRewardPopupCancelsWhenItsTimeIsUp) {
    ConfirmationRewardPopupController::SpawnPopup([this](ConfirmationRewardPopupController& popup) {
        popup.SetupTimerWithDuration(2, true)
            .SetTitleAndDescription("quit", "quit")
            .SetConfirmationCallback(Note("yes"))
            .SetCancelCallback(Note("cancel"));
    });
    // Nobody presses a button here: the popup goes when its two seconds are over, and the log must
    // hold the cancel word alone.
    Play("expect timer 00:01\ngone ConfirmationRewardPopup");
    EXPECT_EQ(_heard, "cancel ");

    ConfirmationRewardPopupController::SpawnPopup([](auto& popup) { popup.HideTimer(); });
    Play("wait ConfirmationRewardPopup\nhidden timer");
}

TEST_F(PopupsTest, TheImagePopupShowsAPictureOfABundle) {
    ConfirmationImagePopupController::SpawnPopup(
        [](ConfirmationImagePopupController& popup) { popup.SetSpriteFromBundle("worlds/moor_dawn"); });
    Settle();
    // The order of the conditions matters, as an image may have no sprite yet and its texture is
    // asked for only after that check.
    const auto shows = [](const Image* image) {
        return image->IsEnabled() && image->GetSprite() &&
               image->GetSprite()->GetTexture()->Name() == "worlds/moor_dawn";
    };
    // Polled rather than checked once, since the picture may still be on its way when the popup
    // has settled.
    PlayUntil(
        [&] { return std::ranges::any_of(UI::Screens().TopScreen()->Object().GetAllInChildren<Image>(), shows); });
}

TEST_F(PopupsTest, TheBlockerHoldsTheBackKeyUntilItIsFinishedOrItsTimeIsUp) {
    // The blocker is finished inside its own start callback, long before its 60 seconds are over,
    // and must leave no popup behind.
    LoadingBlockerController::StartLoading([](LoadingBlockerController& blocker) { blocker.Finish(); }, 60);
    Settle();
    EXPECT_EQ(Popups(), 0u);

    // Without a callback nothing finishes this blocker but its limit of one second. Escape in the
    // meantime must not remove it, and after 1.2 more seconds it has to be gone and the back key
    // free again.
    LoadingBlockerController::StartLoading({}, 1);
    Settle();
    Press("key Escape");
    EXPECT_EQ(Popups(), 1u);
    PlayFor(1.2);
    EXPECT_EQ(Popups(), 0u);
    EXPECT_TRUE(Service<BackButtonManager>().CanCloseScreen());
}

TEST_F(PopupsTest, AnInOutPopupGrowsFromItsButtonAndShrinksOnTheBackKey) {
    SceneObject& button = Put("object button {\nposition: 300 700\n}");
    UI::Screens().PushAndShow(std::make_shared<Template>("more", R"(object more {
            anchor: stretch
            UIScreen
            InOutAnimatedPopupController { popupRect: panel }
            object panel
        })"),
                              true,
                              [&](UIScreen& screen) { screen.Get<InOutAnimatedPopupController>()->Init(&button); });
    Settle();
    const Transform& panel = FindByPath("more/panel").at(0)->GetTransform();
    // Init was given the button at y 700, so the panel starts out well above its own place and has
    // come down to 0 after 0.4 seconds.
    EXPECT_GT(panel.AnchoredPosition().y, 300);
    PlayFor(0.4);
    EXPECT_NEAR(panel.AnchoredPosition().y, 0, 0.01);

    // The second Escape falls into the shrinking. It must neither stop the closing nor open the
    // question about leaving, so no popup is left at the end.
    Play("key Escape\nframes 10\nkey Escape");
    EXPECT_LT(panel.LocalScale().x, 1);
    PlayFor(0.4);
    EXPECT_EQ(Popups(), 0u);
}

TEST_F(PopupsTest, AnInOutPopupThatClosesAsItAppearsIsGone) {
    UI::Screens().PushAndShow(std::make_shared<Template>("late", R"(object late {
            anchor: stretch
            UIScreen
            InOutAnimatedPopupController { popupRect: panel }
            object panel
        })"),
                              true, [](UIScreen& screen) {
                                  auto& popup = *screen.Get<InOutAnimatedPopupController>();
                                  popup.Init();
                                  // Closing starts from within the screen's own Show event, when
                                  // the growing has hardly begun. The captured reference is good
                                  // there, because the component belongs to the screen that raises
                                  // the event.
                                  screen.Show.Add([&popup](UIScreen&) { popup.Close(); });
                              });
    Settle();
    PlayFor(0.5);
    EXPECT_EQ(Popups(), 0u);
}

// The test can steer the video's state and count requests on the same object that opens the shop.
// The shop is played by an ordinary confirmation popup, so it adds one to Popups() and goes with
// the back key.
struct FakeAdverts : Tests::FakeRewardedAds, IShop {
    void LoadRewardedVideo(AdsSource source) override {
        ++Loads;
        // The request is counted before this check, so a silent network still shows in Loads
        // though it gives no answer.
        if (!IsSilent)
            FakeRewardedAds::LoadRewardedVideo(source);
    }
    bool Open(TrackingOpenSource, ResourceType, Callback<>) override {
        ConfirmationPopupController::SpawnPopup([](ConfirmationPopupController&) {});
        return true;
    }

    bool IsSilent = false;
    int Loads = 0;
};

class PayOrVideoTest : public PopupsTest {
protected:
    // End has to run here, while _adverts and _decisions still exist. In the base class's
    // destructor these members would already be gone, although the bindings point at one and the
    // decision callback writes to the other.
    ~PayOrVideoTest() override { End(); }

    void Offer(int gold) {
        PayOrVideoPopupController::Config config;
        config.ResourceCost = {{"gold", gold}};
        config.DecisionCallback = [this](Decision decision) { _decisions.push_back(decision); };
        // The setup callback holds its own copy of the configuration, so it doesn't depend on this
        // function's local variable.
        PayOrVideoPopupController::SpawnPopup([config](PayOrVideoPopupController& popup) { popup.Init(config); });
        Settle();
    }
    // Called before Offer, so that the popup finds the fake when it is set up. All three
    // interfaces lead to the one _adverts, which the container doesn't own.
    void BindAdvertsAndShop() {
        Rebind([this](Dependency::IBindingContainer& container) {
            container.Bind<IRewardedAdsManager>({}, kFirst).ToInstance(&_adverts);
            container.Bind<IVideoAdsPlacements>({}, kFirst).ToInstance(&_adverts);
            container.Bind<IShop>({}, kFirst).ToInstance(&_adverts);
        });
    }

    FakeAdverts _adverts;
    // Decisions in the order reported. An empty list means that the offer is still open or was
    // left without an answer.
    std::vector<Decision> _decisions;
};

TEST_F(PayOrVideoTest, TheExactBalancePaysAndOneLessDoesNot) {
    // The player owns 100 gold, so 101 is one too much and leads to the shop, while 100 can be
    // paid and leaves 0.
    Offer(101);
    Press("hidden watch\ntap pay");
    EXPECT_EQ(Popups(), 3u) << "the shop, which says that it is closed";
    Press("key Escape\ngone StoreScreen\nframes 5\ntap cancel");
    EXPECT_EQ(Owned("gold"), 100);

    Offer(100);
    Press("tap pay");
    EXPECT_EQ(Owned("gold"), 0);
    // Two entries for two offers: the failed payment reported nothing by itself, and the first
    // decision came from the cancel button.
    EXPECT_EQ(_decisions, (std::vector{Decision::Close, Decision::PayResource}));
    EXPECT_EQ(Popups(), 0u);
}

TEST_F(PayOrVideoTest, TheBackKeyGivesNothingUpAlsoAfterTheShop) {
    BindAdvertsAndShop();
    // The price is above the 100 gold owned, so the pay button leads to the shop and decides
    // nothing.
    Offer(500);
    Press("key Escape");
    EXPECT_EQ(Popups(), 1u);
    Press("tap pay");
    EXPECT_EQ(Popups(), 2u);
    // The first round closes the fake shop's popup, the second presses Escape on the offer itself.
    // Both times the offer stays and no decision is made.
    for (int i = 0; i < 2; ++i) {
        Press("key Escape");
        EXPECT_TRUE(_decisions.empty());
        EXPECT_EQ(Popups(), 1u);
    }
}

TEST_F(PayOrVideoTest, OnlyAVideoThatEarnedItsRewardDecides) {
    BindAdvertsAndShop();
    Offer(500);
    Play("wait watch/loading");
    _adverts.Become(PlacementState::Ready);
    Press("hidden watch/loading\ntap watch");
    // The video breaks off. The popup must take its reward callback back, so that an approval
    // without a video can't decide the offer.
    _adverts.OnError.Raise();
    EXPECT_FALSE(_adverts.OnRewardApproved);

    // A second try sets the callback anew. The test then calls it in the network's place, and this
    // alone brings the decision and closes the popup.
    Press("tap watch");
    _adverts.OnRewardApproved();
    Settle();
    EXPECT_EQ(_decisions, std::vector{Decision::WatchVideo});
    EXPECT_EQ(Popups(), 0u);
}

TEST_F(PayOrVideoTest, AVideoThatIsNotThereYetShowsAsOnItsWay) {
    BindAdvertsAndShop();
    _adverts.IsSilent = true; // its network is still being set up
    Offer(500);
    Play("wait watch/loading");
    _adverts.Become(PlacementState::Ready);
    Press("hidden watch/loading");
    _adverts.Become(PlacementState::NotReady); // it is out of date, which nobody shows
    // The button still looks ready, but the placement no longer is. The tap must play nothing,
    // show the loading sign again and send a new request, which makes two with the one before.
    Press("tap watch");
    EXPECT_EQ(_adverts.Plays, 0);
    Play("wait watch/loading");
    EXPECT_EQ(_adverts.Loads, 2);
}

} // namespace
} // namespace Lexmoor
