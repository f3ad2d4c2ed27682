/*
 * Runs the popup in which the bank is emptied, its row of stamps towards a free bank, and the
 * explanation shown before the first visit. BuyPiggyBank hands the work to the bank and the answer
 * comes back as events: Emptied starts the opening animation, and OnOpened or OnPurchaseFinished
 * leads to EndEmptying, which refreshes or closes. _isEmptying freezes the picture and blocks the
 * ways out meanwhile, while _isOpening holds the end back until the animation is over. A window
 * that ends during this is noted in _isWindowOver and acted on afterwards.
 */
#include "game/extras/piggy/PiggyBankPopupController.h"

#include "game/contracts/Session.h"
#include "game/contracts/store/Store.h"
#include "game/contracts/tutorials/Tutorials.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/LXUtils.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/tracking/SmallTrackers.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/parts/Scalers.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/GameNotification.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/input/Initiative.h"

namespace Lexmoor {
namespace {

constexpr char kPopupType[] = "piggy_bank";
// A bank that is free every 10th time gets ten stamps; at 11 the row is left out altogether.
constexpr int kMostStamps = 10;
constexpr float kTick = 0.5f;
constexpr float kPulse = 1.25f;

LocalizeTextKey WithAmount(const std::string& key, std::int64_t amount) {
    return LocalizeTextKey(key).AddParamValue(amount);
}

} // namespace

// --- Stamps ----------------------------------------------------------------------------------------------------------

void PiggyBankFreeProgressComponentController::Init(Side side) {
    _side = side;
    // The backgrounds stand in the order of the Side values, as do the piggies in UpdateData, so
    // exactly one is switched on.
    for (size_t i = 0; i < _backgrounds.size(); ++i)
        _backgrounds[i]->SetActive(i == static_cast<size_t>(side));
}

void PiggyBankFreeProgressComponentController::UpdateData(bool isCompleted) {
    _completedCheck->SetActive(isCompleted);
    // The last stamp stands for the free bank and is shown at full strength from the start; the
    // others are half transparent until completed.
    _piggies[static_cast<size_t>(_side)]->SetAlpha(isCompleted || _side == Side::Last ? 1 : 0.5f);
}

// UpdateData comes first because the check mark must be active to be seen moving. It drops in from
// 150 above at four times its size, lands slightly too small at 0.8, sets off the particles there
// and bounces to 1.
void PiggyBankFreeProgressComponentController::PlayStampAnimation() {
    UpdateData(true);
    SceneObject& check = *_completedCheck;
    Sequence(this)
        .Append(Tween::ScaleTo(check, 0.8f, 0.4f).From(Vector3{4, 4, 1}))
        .Join(Tween::FadeTo(check.Get<CanvasGroup>(), 1, 0.25f).From(0.f))
        .Join(Tween::MoveAnchoredTo(check, {}, 0.4f).From(Vector2{0, 150}))
        .Call([this] { _particles->SetActive(true); })
        .Append(Tween::ScaleTo(check, 1, 0.25f).SetEase(Ease::OutBounce))
        .SetId("PlayStampAnimation");
}

void PiggyBankFreeProgressComponentController::VisitFields(FieldVisitor& fields) {
    fields.Field("backgrounds", _backgrounds);
    fields.Field("piggies", _piggies);
    fields.Required("completedCheck", _completedCheck);
    fields.Required("particles", _particles);
}

void PiggyBankFreeController::Init() {
    // Taken before UpdateData can paint the button in the free colour; otherwise the purchase
    // colour would be lost. This is why Init has to come before the first UpdateData.
    _purchaseColor = _buyButton->GetColor();
    const int banks = Service<PiggyBankModel>().FreeBankEveryEmptiedAmount;
    const int count = banks > kMostStamps ? 0 : banks; // the text below says how many are missing
    for (int i = 0; i < count; ++i) {
        SceneObject& stamp = _stampTemplate->Object().Clone(_stampTemplate->Object().Parent());
        stamp.SetActive(true);
        _stamps.emplace_back(stamp.Get<PiggyBankFreeProgressComponentController>());
        // With 5 stamps, index 0 is First, 1 to 3 are Middle and 4 is Last.
        _stamps.back()->Init(i == 0           ? PiggyBankFreeProgressComponentController::Side::First
                             : i == count - 1 ? PiggyBankFreeProgressComponentController::Side::Last
                                              : PiggyBankFreeProgressComponentController::Side::Middle);
    }
    // Comes after the loop, since the width to fit depends on the copies just added.
    ShrinkToWidth(*_stampTemplate->Object().Parent());
}

// Called on each Refresh, so everything here is set in both directions and nothing relies on the
// earlier state.
void PiggyBankFreeController::UpdateData(bool canBuy) {
    const auto& bank = Bank();
    const bool isFree = bank.IsNextBankFree();
    const StoreItemProductData* purchase = bank.PurchaseInfo();
    // Also the index of the next stamp to be set: with 2 banks emptied, stamps 0 and 1 are
    // completed and PlayStampAnimation takes stamp 2.
    _currentStamp = static_cast<size_t>(bank.BanksEmptiedAmountNormalized());
    for (size_t i = 0; i < _stamps.size(); ++i)
        _stamps[i]->UpdateData(i < _currentStamp);
    _freeBadge->SetActive(isFree);
    _buyButton->SetColor(isFree ? _freeColor : _purchaseColor);
    _descriptionText->Object().SetActive(Service<PiggyBankModel>().FreeBankFeatureEnabled() && !isFree);
    _descriptionText->SetLocalizedTextKey(
        WithAmount("piggybank_free_bank_description", bank.EmptiesRemainingForFreeBank()));
    // The purchase and its store product can each be absent; the button then carries a text
    // without a price.
    const bool hasPrice = purchase && purchase->IapProduct;
    _priceText->SetLocalizedTextKey(
        isFree     ? LocalizeTextKey("piggybank_free_button")
        : hasPrice ? LocalizeTextKey("piggy_bank_buy_btn").AddParamText(purchase->IapProduct->FormattedPrice)
                   : LocalizeTextKey("piggy_bank_buy_btn_no_price"));
    // A killed pulse can leave the button at any size up to 1.25, so the scale is put back before
    // a new pulse may start.
    _pulse.Kill();
    _buyButton->GetTransform().SetLocalScale(1);
    if (isFree && canBuy)
        _pulse = Tween::ScaleTo(_buyButton, kPulse, 1).SetLoops(kForever, Loop::BackAndForth).RestWhenLeftAlone();
}

void PiggyBankFreeController::PlayStampAnimation() {
    _pulse.Kill();
    // Without a stamp row, or with the index past its end, there is nothing to animate.
    if (_currentStamp < _stamps.size())
        _stamps[_currentStamp]->PlayStampAnimation();
}

void PiggyBankFreeController::VisitFields(FieldVisitor& fields) {
    fields.Required("stampTemplate", _stampTemplate);
    fields.Required("descriptionText", _descriptionText);
    fields.Required("freeBadge", _freeBadge);
    fields.Required("buyButton", _buyButton);
    fields.Field("freeColor", _freeColor);
    fields.Required("priceText", _priceText);
}

// --- The popup -------------------------------------------------------------------------------------------------------

void PiggyBankPopupController::Open(TrackingOpenSource openSource, Callback<> onClose) {
    const auto open = [onClose](TrackingOpenSource source) {
        PushPopup<PiggyBankPopupController>(kTemplate, [=](PiggyBankPopupController& popup) {
            popup.Init(source);
            popup.OnClose.Add(onClose);
        });
    };
    auto& history = Service<ITutorialPopupsHistory>();
    if (history.HasVisitedPopup(PiggyBankPopupTutorialController::HistoryId)) {
        Audio::Play("btn_main");
        return open(openSource);
    }
    // Noted before the explanation is pushed, so another call made while it is showing does not
    // push a second one.
    history.VisitPopup(PiggyBankPopupTutorialController::HistoryId);
    const auto initiative = Initiative::OfGame(); // the tap was meant for the bank
    PushPopup<PiggyBankPopupTutorialController>(
        PiggyBankPopupTutorialController::kTemplate, [open](PiggyBankPopupTutorialController& popup) {
            popup.OnHidden = [open] { open(TrackingOpenSource::PiggyBankPopup_Tutorial); };
        });
}

// Has to run before OnStart, which passes _openSource on to the tracking.
void PiggyBankPopupController::Init(TrackingOpenSource openSource) {
    _openSource = openSource;
    PiggyBankTracking::TrackOpenPiggyBankUI(openSource);
}

// Subscribing comes first, so that no change is missed while the popup is being filled. Refresh
// needs the stamps and the button colour from _free->Init, so it follows that call.
void PiggyBankPopupController::OnStart() {
    auto& bank = Bank();
    _subscriptions.push_back(bank.Modified.Subscribe(Bind<&PiggyBankPopupController::Refresh>(this)));
    _subscriptions.push_back(bank.Emptied.Subscribe(Bind<&PiggyBankPopupController::OnEmptied>(this)));
    _subscriptions.push_back(bank.EmptyFailed.Subscribe(Bind<&PiggyBankPopupController::OnEmptyFailed>(this)));
    _subscriptions.push_back(
        bank.PurchaseFinished.Subscribe(Bind<&PiggyBankPopupController::OnPurchaseFinished>(this)));
    _subscriptions.push_back(Service<PiggyBankScheduleManager>().ScheduleFinished.Subscribe(
        Bind<&PiggyBankPopupController::OnScheduleFinished>(this)));
    _piggy->AnimationFinished.Add(Bind<&PiggyBankPopupController::OnOpened>(this));

    bank.OnPopupShown();
    Service<ITutorialPopupsHistory>().Visit(TaughtPage::PiggyBank);
    if (const StoreItemProductData* purchase = bank.PurchaseInfo())
        _tracking.Shown(_openSource, _openSource == TrackingOpenSource::PiggyBankPopup_AutoOpen, kPopupType, *purchase);
    // The closing is tracked when the screen is removed, whatever removed it; Close has stored its
    // reason by then.
    Get<UIScreen>()->Remove.Add(Bind(this, [this](UIScreen&) { _tracking.Closed(); }));
    _piggy->Load();
    _free->Init();
    Refresh();
    // If the window ended before the subscription above, its event will not come again. The check
    // stands last because it may close the popup that has just been set up.
    if (!Service<PiggyBankScheduleManager>().IsScheduleRunning()) // it has ended on the way here
        OnScheduleFinished();
}

void PiggyBankPopupController::OnEnable() { StartRoutine(Tick()); }

// The remaining time is asked for anew at each step and not counted down here, so delays do not
// add up.
Routine PiggyBankPopupController::Tick() {
    while (true) {
        Locale::TextLabelExtensions::Set(
            *_timeLeftText,
            LXUtils::GetLocalizedTimeWithTypes(Service<PiggyBankScheduleManager>().RemainingSecondsToPurchase(), 2));
        co_await Seconds(kTick);
    }
}

void PiggyBankPopupController::Refresh() {
    if (_isEmptying)
        return; // the popup still shows what was in the bank
    const auto& bank = Bank();
    const bool canBuy = bank.CanEmptyBank();
    ShowPiggyBank(Object());
    _free->UpdateData(canBuy);
    // Grey is only a look: the tap still reaches BuyPiggyBank, which answers with a notification.
    _buyButton->SetGreyscale(!canBuy);
    // Full is asked first, because a full bank can usually be bought too and would otherwise show
    // only the ready text.
    const char* status = bank.IsFull() ? "piggybank_status_full"
                         : canBuy      ? "piggybank_status_ready_to_collect"
                                       : "piggybank_status_no_content";
    _statusText->SetLocalizedTextKey(
        WithAmount(status, LXResourcesUtils::GetResourceAmount(Service<PiggyBankModel>().FillMinPurchaseAmount)));
}

// --- Emptying --------------------------------------------------------------------------------------------------------

void PiggyBankPopupController::BuyPiggyBank() {
    auto& bank = Bank();
    if (_isEmptying)
        return;
    Audio::Play("btn_main");
    if (!bank.CanEmptyBank())
        return _toasts->ShowNotification(LocalizeTextKey("piggybank_can_not_buy"));
    if (!bank.IsNextBankFree() && (IsSessionOffline() || !bank.PurchaseInfo()))
        return OfferRestart();
    // Set before the call, since the bank may raise its events before TryEmptyBank returns.
    // Setting it afterwards could freeze a popup that has already finished.
    _isEmptying = true;
    bank.TryEmptyBank();
}

void PiggyBankPopupController::OfferRestart() {
    // The message depends on the state when the confirmation is built: offline names the
    // connection case, otherwise the billing one. The restart is tracked before it is carried out.
    ConfirmationPopupController::SpawnPopup([](ConfirmationPopupController& popup) {
        popup
            .SetTitleAndDescription("shop_error_title", IsSessionOffline() ? "shop_error_message_restart"
                                                                           : "shop_error_billing_message_restart")
            .SetRedConfirmButton()
            .SetConfirmationCallback(
                [] {
                    Service<IGameRestartTracker>().TrackGameRestart(GameRestartTrackingSource::PIGGY_BANK);
                    Service<AppEvents::IRestarter>().RestartGame();
                },
                "shop_error_restart_btn");
    });
}

void PiggyBankPopupController::OnEmptied(const ResourcePool& content, bool isFree) {
    // Set here as well, so an emptying that was not started by BuyPiggyBank also holds Refresh
    // back until the animation is over.
    _isEmptying = _isOpening = true;
    _progressBar->SetValueAnimated(0, {}, _piggy->PlayOpenBank());
    // Works on the stamp index from before the emptying, which Refresh could not move on while
    // _isEmptying was set.
    _free->PlayStampAnimation();
    PiggyBankTracking::TrackPiggyBankCleared(content, _openSource, isFree);
    // Kept until the bank has opened, so the reward popup does not cover the animation. Bought
    // content is not shown from here.
    if (isFree)
        _freeContent = content;
}

// _isOpening has to fall first, or EndEmptying would return at once. The exchange empties
// _freeContent, so a reward is shown a single time.
void PiggyBankPopupController::OnOpened() {
    _isOpening = false;
    if (const auto content = std::exchange(_freeContent, std::nullopt))
        RewardInstantPopupController::SpawnPopup(
            [content](RewardInstantPopupController& popup) { popup.Init(*content); });
    EndEmptying();
}

// While the bank is still opening this changes nothing and OnOpened ends the emptying; otherwise
// the popup is released here.
void PiggyBankPopupController::OnPurchaseFinished() { EndEmptying(); }

void PiggyBankPopupController::OnEmptyFailed() {
    // No animation is awaited after a failure, so the popup is released and closed directly.
    _isEmptying = false;
    Close("close_button");
}

void PiggyBankPopupController::EndEmptying() {
    if (_isOpening)
        return;
    _isEmptying = false;
    // Catches up on a window that ended during the emptying, which OnScheduleFinished had only
    // noted.
    if (_isWindowOver)
        Close("schedule_end");
    else
        Refresh();
}

// --- Ways out --------------------------------------------------------------------------------------------------------

void PiggyBankPopupController::OnScheduleFinished() {
    // Noted in either case, because Close also uses it to decide on the notice that the event is
    // over.
    _isWindowOver = true;
    if (!_isEmptying)
        Close("schedule_end");
}

void PiggyBankPopupController::CloseScreen() {
    // Leaving now would drop the subscriptions and with them the outcome of the emptying.
    if (_isEmptying)
        return;
    Audio::Play("btn_close");
    Close("close_button");
}

void PiggyBankPopupController::Close(const std::string& reason) {
    // Dropped first, so no event of the bank or the schedule reaches a popup on its way out.
    _subscriptions.clear();
    _tracking.CloseReason = reason;
    // The explanation may lie on top after OpenInfo, so it is taken away before the bank's own
    // screen is hidden.
    if (const auto* info =
            UI::UIScreenManagerExtension::GetStackedComponent<PiggyBankPopupTutorialController>(&UI::Screens()))
        PopPopup(*info);
    UI::Screens().Hide(Get<UIScreen>(), false, true);
    if (_isWindowOver)
        ConfirmationPopupController::SpawnNotice("piggybank_finished_popup_title",
                                                 "piggybank_finished_popup_description",
                                                 "piggybank_finished_popup_button");
    // Runs last, so the caller reads the bank after the screen has been told to hide.
    OnClose();
}

void PiggyBankPopupController::OpenInfo() {
    if (_isEmptying)
        return;
    Audio::Play("btn_main");
    PushPopup(PiggyBankPopupTutorialController::kTemplate);
}

void PiggyBankPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("piggy", _piggy);
    fields.Required("free", _free);
    fields.Required("progressBar", _progressBar);
    fields.Required("timeLeftText", _timeLeftText);
    fields.Required("statusText", _statusText);
    fields.Required("buyButton", _buyButton);
    fields.Required("toasts", _toasts);
    fields.Operation<&PiggyBankPopupController::BuyPiggyBank>("BuyPiggyBank", this);
    fields.Operation<&PiggyBankPopupController::OpenInfo>("OpenInfo", this);
    // The name Close leads to CloseScreen and not to Close with a reason, so a tap still has to
    // pass the _isEmptying check.
    fields.Operation<&PiggyBankPopupController::CloseScreen>("Close", this);
}

// --- The explanation -------------------------------------------------------------------------------------------------

void PiggyBankPopupTutorialController::OnCreate() {
    // With every fifth bank free the text receives 4, the number to empty before it. If the
    // feature is off, text and picture stay as the template has them.
    if (const auto& model = Service<PiggyBankModel>(); model.FreeBankFeatureEnabled()) {
        _freeDescription->SetLocalizedTextKey(
            WithAmount("piggybank_tutorial_info_desc_3_with_free", model.FreeBankEveryEmptiedAmount - 1));
        _freeIcon->SetSprite(_freePiggy);
    }
    // OnHidden is looked up only when the screen is hidden, so it can be set after OnCreate. It is
    // taken out before it is called and so cannot run twice.
    Get<UIScreen>()->Hidden.Add(Bind(this, [this](UIScreen&) { std::exchange(OnHidden, {})(); }));
}

void PiggyBankPopupTutorialController::CloseScreen() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void PiggyBankPopupTutorialController::VisitFields(FieldVisitor& fields) {
    fields.Required("freeDescription", _freeDescription);
    fields.Required("freeIcon", _freeIcon);
    fields.Required("freePiggy", _freePiggy);
    fields.Operation<&PiggyBankPopupTutorialController::CloseScreen>("Close", this);
}

} // namespace Lexmoor
