/*
 * Runs one purchase behind a covering screen. The first showing of the screen hands the item to
 * the handler, and the feedback that comes back decides what follows: a grant opens a display of
 * the reward, a failure or an unpaid order opens a notice, and nothing bought leaves only the
 * closing. OnFinish hangs on the screen's Hidden event and not on an outcome, so success, failure
 * and cancelling share it.
 */
#include "game/store/purchase/PurchaseBlockerController.h"

#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/store/catalogue/ProductDataProvider.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

void PurchaseBlockerController::Init(GameStorePurchaseHandler& handler, const StoreItem& item,
                                     GameStoreTrackingSource source, PurchaseCallbacks callbacks) {
    _callbacks = std::move(callbacks);
    _backKey.Take(*this);
    UIScreen& screen = *Get<UIScreen>();
    // The event comes after Init has returned, so item and source are copied into the lambda,
    // while the handler is only referred to and must outlive the screen. The lambda is mutable
    // because isFirst is its own state: true once, then false, so that one Init buys once.
    screen.Shown.Add(Bind(this, [=, this, &handler, isFirst = true](UIScreen&) mutable {
        if (!std::exchange(isFirst, false)) // comes back from under another screen
            return;
        if (WaitsInInbox(item)) // it was paid late, while its seller was open
            return Fail("store.unpaid_title", "store.unpaid_message");
        handler.Buy(item, source,
                    {.OnGranted = Bind<&PurchaseBlockerController::OnGranted>(this),
                     .OnFailed = Bind(this, [this] { Fail("shop_error_title", "shop_error_message"); }),
                     .OnUnpaid = Bind(this, [this] { Fail("store.unpaid_title", "store.unpaid_message"); }),
                     .OnNothing = Bind<&PurchaseBlockerController::Close>(this)});
    }));
    screen.Hidden.Add(Bind(this, [this](UIScreen&) { _callbacks.OnFinish(); }));
}

void PurchaseBlockerController::OnGranted(const StoreItem& item) {
    const auto* display = Service<IStoreModel>().FindDisplayData(item.ItemId);
    // The item must carry a reward here. It is copied because the popups below take it along in
    // their lambdas.
    const ResourcePool reward = *item.Reward;
    if (!item.RewardVisualsId.empty()) {
        RewardsAnimationConfig config(reward, item.RewardVisualsId, "");
        config.TidTitle = config.TidDescription = "";
        config.OpenBoxAutomatically = true;
        Service<IRewardsAnimationManager>().ShowReward(config);
    } else if (display && !reward.IsEmpty()) {
        // The popup gets its own copy of OnSuccess, since this blocker closes right after.
        RewardImagePopupController::SpawnPopup(
            [reward, image = display->ImageName, onSuccess = _callbacks.OnSuccess](RewardImagePopupController& popup) {
                popup.Init(reward, image, onSuccess);
            });
    } else {
        RewardInstantPopupController::SpawnPopup(
            [reward, onSuccess = _callbacks.OnSuccess](RewardInstantPopupController& popup) {
                popup.Init(reward, onSuccess);
            });
    }
    Close();
}

void PurchaseBlockerController::Fail(const std::string& title, const std::string& message) {
    ConfirmationPopupController::SpawnNotice(title, message, "shop_error_ok");
    _callbacks.OnFailure();
    Close();
}

void PurchaseBlockerController::Close() { PopPopup(*this); }

} // namespace Lexmoor
