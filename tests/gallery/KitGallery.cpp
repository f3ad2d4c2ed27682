// The popups and widgets of the kit.

#include "game/contracts/social/SocialData.h"
#include "game/ui/buttons/ButtonEffects.h"
#include "game/ui/effects/UIMeshLine.h"
#include "game/ui/parts/PaginationWidget.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/GameNotification.h"
#include "game/ui/popups/PayOrVideoPopupController.h"
#include "game/ui/popups/PopupBehaviours.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceWidgets.h"
#include "game/ui/resources/SimpleResourceWidget.h"
#include "game/ui/time/CounterComponent.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/ui/KitTest.h"

#include "framework/locale/text/LocalizedTextBase.h"

namespace Lexmoor {
namespace {

// Fixture that shows popups and widgets by the names of their templates, without playing the game
// up to them. LookAt serves popups, one after another, while At places widgets side by side for a
// single picture.
class Kit : public Gallery<KitTest> {
protected:
    // Pushes the popup, fills it, takes its picture and closes it, so that the next one starts on
    // a clear screen. The exit texts go in before setUp runs, which lets a popup replace them with
    // its own. Without setUp the popup keeps just these texts.
    template <class T = ConfirmationPopupController>
    void LookAt(const std::string& name, std::function<void(T&)> setUp = [](T&) {}) {
        PushPopup<T>(name, [&](T& popup) {
            popup.SetTitleAndDescription("exit_game_popup_title", "exit_game_popup_description");
            setUp(popup);
        });
        LookAndClose(name);
    }
    // Takes y first because most widgets stand in the middle, where x is 0. At(-150, "countdown",
    // 230) gives "position: 230 -150".
    template <class T>
    static T& At(int y, const std::string& name, int x = 0) {
        return Widget<T>(name, "position: " + std::to_string(x) + " " + std::to_string(y));
    }
};

TEST_F(Kit, Popups) {
    const auto withTwoButtons = [](ConfirmationPopupController& popup) {
        popup.SetConfirmationCallback([] {}, "watch_video_button").SetSecondActionConfirmationCallback([] {});
    };
    const auto withAvatar = [](ConfirmationAvatarPopupController& popup) {
        SocialData player;
        // The name opens a tag and doesn't close it, so the picture shows what the popup makes of
        // markup in a player's name.
        player.Name = "<b>Heather";
        popup.SetAvatar(player);
    };
    const auto withBox = [](ConfirmationRewardPopupController& popup) {
        popup.SetRewardVisualId("1").SetupTimerWithDuration(100'000, false);
    };
    LookAt<ConfirmationPopupController>("ConfirmationPopup", [](auto& popup) {
        popup.SetOfflineWithRestartContent("test").SetCancelTid("no_thanks_button").ShowSpinner(true);
    });
    LookAt<ConfirmationPopupController>("ConfirmationPopupAdButton", withTwoButtons);
    // This template and the next share one controller and one set-up, so their pictures differ by
    // the template alone.
    LookAt<ConfirmationAvatarPopupController>("ConfirmationAvatarPopup", withAvatar);
    LookAt<ConfirmationAvatarPopupController>("NeutralConfirmationAvatarPopup", withAvatar);
    LookAt<ConfirmationImagePopupController>("ConfirmationImagePopup",
                                             [](auto& popup) { popup.SetSprite("icons/coin_bag"); });
    LookAt<ConfirmationRewardPopupController>("ConfirmationRewardPopup", withBox);
    LookAt<ConfirmationRewardPopupController>("ConfirmationRewardAdPopup", withBox);
    LookAt<ConfirmationPopupRedQuitButton>("ConfirmationPopupRedButton", [](auto& popup) {
        popup.SetConfirmationCallbackAndButton({}, "exit_game_popup_no").SetRejectionCallbackAndButton({});
    });
    // Stands before the error popups, whose messages it expects in the log, and stays in scope
    // until the test ends.
    const Tests::ExpectedLog logged("NiceErrorPopup: ");
    LookAt<NiceErrorPopupController>("NiceErrorPopup",
                                     [](auto& popup) { popup.Init(ErrorHandling::Error("lost"), {}); });
    // The same template again, now with a long message and the debug details unfolded. The running
    // number in the file name keeps the two pictures apart.
    LookAt<NiceErrorPopupController>("NiceErrorPopup", [](auto& popup) {
        popup.Init(ErrorHandling::Error("The server has closed the connection before its answer was whole."), {});
        popup.ToggleDebugInfo();
    });

    LoadingBlockerController::StartLoading({}, 10);
    LookAndClose("LoadingBlocker");

    PayOrVideoPopupController::Config offer;
    offer.TitleTid = "exit_game_popup_title";
    offer.DescriptionTid = "exit_game_popup_description";
    offer.ResourceCost = {{"gold", 1250}};
    PayOrVideoPopupController::SpawnPopup([&](PayOrVideoPopupController& popup) { popup.Init(offer); });
    Play("tap pay");
    // The offer names only a price, so the button for the video is switched on by hand to have
    // both in the picture. at(0) throws if the panel isn't there.
    FindByPath("DefaultPayOrVideoPopup/panel").at(0)->Find("watch")->SetActive(true);
    Look("DefaultPayOrVideoPopup");
}

TEST_F(Kit, Widgets) {
    ResourcePool reward{{"gold", 1250}, {"hint_power_up", 2}, {"firefly_power_up", 12}};
    At<ProgressBar>(880, "count-bar").Init(3, 10);
    // Rewards are attached at steps 1, 2 and 5 first, and only then is their state updated, so
    // that the update covers all three. The flag is true for step 1 alone.
    auto& steps = At<ProgressBarWithSeparators>(740, "step-bar");
    steps.Init(2, 5, 0, 5);
    for (const int step : {1, 2, 5})
        steps.CreateRewardAtSeparator(0, step, "1", step == 1, {});
    steps.UpdateRewardsState();
    // 15 lies between the milestones 10 and 20, so the bar shows one behind it and two ahead. The
    // last three numbers are spaced unevenly, 200 and then 320 apart.
    At<MilestoneProgressBar>(620, "milestone-bar").Init(15, {10, 20, 30}, {-200, 0, 320});
    At<ProgressBarWithReward>(510, "reward-bar").ShowFakeReward();
    At<RewardsWidget>(400, "reward-row").Init(reward);
    // Added only after the row above has been set up, so the container below is given four kinds
    // of resource instead of three.
    reward.Set("timed_no_ads", 7200);
    At<SimpleResourceWidgetContainer>(210, "resources").SetResourceViews(reward, SimpleResourceWidget::Format::Plus);
    At<CostWidget>(0, "cost-button").Init(ResourcesCost({{"gold", 1250}}), {}, {}, "test");
    At<CounterComponent>(-150, "countdown", -230).BoardTimerSetUp(95);
    At<CounterComponent>(-150, "countdown", 230)
        .SetUpWithDuration(290'000, true, CounterComponent::DisplayType::OFFERS);
    // A short and a long row of pages next to each other, since twelve need far more room than
    // five.
    At<PaginationWidget>(-260, "pagination", -230).Init(5);
    At<PaginationWidget>(-260, "pagination", 230).Init(12);
    At<GameNotificationSpawner>(-420, "toasts").ShowNotification(LocalizeTextKey("no_video_ad_available"));
    // Both locks start locked. Only the one at -200 then plays its opening, so the picture has a
    // closed lock beside it to compare with.
    for (const int x : {-400, -200}) {
        auto& lock = At<LockController>(-700, "lock", x);
        lock.SetLocked(true);
        if (x == -200)
            lock.PlayUnlock({});
    }
    Put(R"(object line {
        position: 0 -800
        UIMeshLine {
            width: 28, roundEdge: true, fillLineJoint: true, useGradient: true, lineGradient: { colors: [$gold, $accent] }
            points: [{ isNextCurve: true, nextCurveOffset: 100 300 }, { point: 250 0 }, { point: 420 160 }]
        }
    })");
    // Gives the animations started above some time of their own, before Look settles and adds its
    // half second.
    PlayFor(0.4);
    Look("widgets");
}

} // namespace
} // namespace Lexmoor
