/*
 * Runs the wheels' popup with its free and golden sections, and the two popups that explain the
 * wheel and list its rewards. Init picks the section, OnStart connects the events and shows that
 * section's wheel, and UpdateVisualState redraws tabs, labels and controls after a change. A spin
 * goes from SpinTheWheel through TurnWheel to WheelAnimationCompleted and GiveReward, with a swell
 * before and a pause after for the golden wheel. A watched video adds a ticket and can enter the
 * same path. IsIdle guards these actions, so spins, tab changes and videos do not overlap.
 */
#include "game/extras/wheel/SpinningWheelPopupController.h"

#include "game/contracts/Session.h"
#include "game/contracts/store/Store.h"
#include "game/contracts/tutorials/Tutorials.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/dates/WallClock.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/EconomyManager.h"
#include "game/model/utils/LXUtils.h"
#include "game/modes/popups/PopupPool.h"
#include "game/rewards/daily/DailyRewardsManager.h"
#include "game/rewards/wheel/SpinningWheelController.h"
#include "game/tracking/Categories.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/GameNotification.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

using enum SpinningWheelVisualState;

// The limit, the count, the loading and the playing of videos all go by this one source, so they
// speak of the same videos.
constexpr AdsSource kVideo = AdsSource::DailyReward;

constexpr float kTick = 0.5f;
/// As many as there is room for.
constexpr int kMostDots = 12;
constexpr float kWheelOut = 0.25f;
constexpr float kWheelIn = 0.35f;
// Used for the way up and again for the way down, so a golden wheel starts to turn 0.9 seconds
// after the tap unless the player skips.
constexpr float kPremiumSwell = 0.45f;
constexpr float kPremiumScale = 1.1f;
constexpr float kPremiumFinish = 0.6f;

constexpr float kOtherTabScale = 0.84f;
constexpr Color kOtherTabColor{0.78f, 0.76f, 0.84f, 1};
constexpr Color kDimmedTab{0.4627451f, 0.4627451f, 0.4627451f, 1};

SpinningWheelManager& Wheels() { return Service<SpinningWheelManager>(); }

std::int64_t Tickets(ResourceType type) { return LXResourcesUtils::GetResource(Service<PlayerModel>(), type); }

/// Of a day.
int MostVideos() {
    // Offline or with videos switched off the day has none, which also leaves a single dot in
    // ShowSpinsLeft and takes videos out of the countdown.
    const bool hasVideos =
        !IsSessionOffline() && Service<IAdsGlobals>().GetAdsGlobal("rewarded_videos_enabled").AsValue().ToBool();
    return hasVideos ? Videos().GetMaxAds(kVideo) : 0;
}

int VideosLeft() {
    auto& videos = Videos();
    // The cap overrules the count: once it is reached, remaining videos no longer matter.
    return videos.IsRewardedVideoCapped(kVideo) ? 0 : videos.GetRemainingAds(kVideo);
}

/// To a ticket or a video. The ticket's day is the server's, that of the videos the player's own.
std::int64_t SecondsToNextSpin() {
    const std::int64_t toTicket = Service<DailyRewardsManager>().TimeLeftToNextTicket();
    // Without videos their waiting time would count down to nothing, so the ticket's time stands
    // alone. With videos the nearer one wins: 7200 seconds to the ticket and 3600 to the videos
    // give 3600.
    if (MostVideos() == 0)
        return toTicket;
    return std::min(toTicket, Service<FreeSpinningWheelTicketsManager>().TimeLeftToFillUpWatchAdAvailable());
}

// Tickets only; a video that could be watched does not count here.
bool IsFreeSpinAvailable() { return Wheels().ActiveTheme() && Wheels().CanSpin(Wheels().ActiveTheme()); }

void CloseWithSound() {
    Audio::Play("btn_close");
    Service<BackButtonManager>().DefaultCloseScreen();
}

} // namespace

SpinningWheelVisualState GetVisualState(const SpinningWheelThemePtr& theme) {
    // The null check matters when neither theme exists: two null pointers are equal, and a missing
    // theme would pass for the golden wheel.
    const bool isPremium = theme && theme == Wheels().VipTheme();
    // A spin goes before a video, so a video is offered once the tickets are used up. The golden
    // wheel has no video state at all.
    if (theme && Wheels().CanSpin(theme))
        return isPremium ? READY_TO_PREMIUM_SPIN : READY_TO_SPIN;
    if (isPremium)
        return NO_MORE_PREMIUM_SPINS;
    return theme && Wheels().CanWatchAd() ? WATCH_AD_TO_SPIN : NO_MORE_SPINS;
}

bool IsPremiumSpinAvailable() {
    // Unlike GetVisualState, this also asks for the unlock, so golden tickets held before the
    // wheel is open do not draw the player to it.
    return Wheels().VipTheme() && Wheels().IsPremiumWheelUnlocked() && Wheels().CanSpin(Wheels().VipTheme());
}

// One ticket and three videos left make 4.
int FreeSpinsLeft() { return static_cast<int>(Tickets(Wheels().ActiveTicket())) + VideosLeft(); }

// --- Tabs ------------------------------------------------------------------------------------------------------------

void SpinningWheelTabController::Init(const SpinningWheelTheme& theme) {
    TextureLoadManager::ReplaceTexture(theme.AssetWheelTabBackground, *_background);
    TextureLoadManager::ReplaceTexture(theme.AssetWheelTabIcon, *_icon);
}

void SpinningWheelTabController::SetSelected(bool isSelected) {
    // White leaves the background's own colours as they are; the tab at the back is smaller and
    // tinted.
    GetTransform().SetLocalScale(isSelected ? 1 : kOtherTabScale);
    _background->SetColor(isSelected ? kWhite : kOtherTabColor);
}

void SpinningWheelTabController::SetLocked(bool isLocked) {
    // Changes the look alone. A locked tab can still be tapped, and ShowPremiumWheel answers with
    // a toast.
    _background->SetGreyscale(isLocked);
    _icon->SetGreyscale(isLocked);
    _lock->SetActive(isLocked);
}

void SpinningWheelTabController::SetDimmed(bool isDimmed) {
    for (Image* image : {_background.Get(), _icon.Get()})
        image->SetTint(isDimmed ? kDimmedTab : kWhite);
}

void SpinningWheelTabController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("icon", _icon);
    fields.Required("badge", _badge);
    fields.Required("lock", _lock);
}

// --- What the popup shows --------------------------------------------------------------------------------------------

void SpinningWheelPopupController::Init(SpinningWheelTrackingOpenSource openingSource, bool fastPlay, bool firstShow) {
    _fastPlay = fastPlay;
    SpinningWheelTracking::TrackOpenUI(openingSource);
    // Nothing free means no free wheel at all, or neither a ticket nor a video for it.
    const bool isNothingFree = !Wheels().ActiveTheme() || (!IsFreeSpinAvailable() && !Wheels().CanWatchAd());
    const bool isPremiumOpen = Wheels().VipTheme() && Wheels().IsPremiumWheelUnlocked();
    // The popup that comes for the daily ticket stays with the free wheel even if a golden ticket
    // waits. From elsewhere an unlocked golden wheel comes first when it can spin or when nothing
    // is free.
    if (openingSource != SpinningWheelTrackingOpenSource::DailyTicket && isPremiumOpen &&
        (IsPremiumSpinAvailable() || isNothingFree))
        _section = WheelSection::Premium;
    // The free wheel's tutorial must be finished first, since a wheel turning by itself would run
    // ahead of the explanation.
    _spinsByItself =
        !firstShow && Service<SpinningWheelModel>().AutoSpinOnOpen && Wheels().IsFreeWheelTutorialCompleted();
}

void SpinningWheelPopupController::OnStart() {
    const auto update = Bind<&SpinningWheelPopupController::UpdateVisualState>(this);
    // The event brings the new layout, but the update reads what it needs from the manager, so the
    // argument is dropped.
    _subscriptions.push_back(
        Wheels().RewardsUpdated.Subscribe(Bind(this, [this](const SpinningWheelLayout&) { UpdateVisualState(); })));
    _subscriptions.push_back(Service<PlayerModel>().Resources().Modified.Subscribe(update));
    _wheel->OnWheelAnimationCompleted.Add(Bind<&SpinningWheelPopupController::WheelAnimationCompleted>(this));
    _wheel->OnRewardsClaimed.Add(update);
    Service<WallClock>().OnNewDay.Add(update);

    // A wheel without a theme loses its tab, and Init is skipped because there is no theme to read
    // pictures from.
    _freeTab->Object().SetActive(Wheels().ActiveTheme() != nullptr);
    if (const auto theme = Wheels().ActiveTheme())
        _freeTab->Init(*theme);
    _premiumTab->Object().SetActive(Wheels().VipTheme() != nullptr);
    if (const auto theme = Wheels().VipTheme())
        _premiumTab->Init(*theme);
    _premiumTab->SetLocked(!Wheels().IsPremiumWheelUnlocked());
    ShowWheel();
    LoadVideo();

    const auto& subscriptions = Service<ISubscriptions>();
    if (subscriptions.IsSubscriptionActive() && subscriptions.PendingDailyReward())
        PushPopup("SubscriptionsDailyRewardPopup");
}

void SpinningWheelPopupController::OnEnable() { StartRoutine(Tick()); }

SpinningWheelThemePtr SpinningWheelPopupController::CurrentTheme() const {
    return _section == WheelSection::Premium ? Wheels().VipTheme() : Wheels().ActiveTheme();
}

// The transition covers both the change of wheels and the golden swell, when the wheel itself is
// not turning.
bool SpinningWheelPopupController::IsIdle() const { return !_wheel->IsBusy() && !_transition.IsPlaying(); }

// Called at the start and again in the middle of ChangeWheel. Showing a wheel also marks its page
// as visited in the tutorial history. Without a theme the old picture stays, but the state is
// still brought up to date.
void SpinningWheelPopupController::ShowWheel() {
    if (const auto theme = CurrentTheme()) {
        _wheel->Init(theme);
        _title->SetTextKey(theme->TitleTid);
        TextureLoadManager::ReplaceTexture(theme->AssetScreenBackground, *_background);
        Service<ITutorialPopupsHistory>().Visit(_section == WheelSection::Premium ? TaughtPage::PremiumWheel
                                                                                  : TaughtPage::FreeWheel);
    }
    UpdateVisualState();
}

void SpinningWheelPopupController::UpdateVisualState() {
    const bool isPremium = _section == WheelSection::Premium;
    const SpinningWheelVisualState state = GetVisualState(CurrentTheme());
    // Inactive parts are included, or those hidden by the last state could not return.
    for (auto* part : Object().GetAllInChildren<SpinningWheelStateComponentController>(Search::WithInactive))
        part->UpdateActiveState(state);
    // Must follow the loop above, which may just have hidden this button for the current state.
    if (Service<SpinningWheelModel>().AlwaysShowRewardInfo)
        _rewardInfoButton->SetActive(true);
    // The second test covers the golden swell: the wheel is not turning yet, but a change in
    // resources may call this method and would bring the controls back too early.
    _controls->SetActive(!_wheel->IsBusy() && !_tapToSkip->IsActive());

    _freeTab->SetSelected(!isPremium);
    // A badge points to the other tab, so the one in front has none. A waiting video does not earn
    // the free tab a badge.
    _freeTab->SetBadge(isPremium && IsFreeSpinAvailable());
    _premiumTab->SetSelected(isPremium);
    _premiumTab->SetBadge(!isPremium && IsPremiumSpinAvailable());

    const auto showNumber = [](LocalizedTextBase& label, std::int64_t number) {
        // The label's own key is set again with the new number, so the wording stays with the
        // template.
        label.SetLocalizedTextKey(LocalizeTextKey(label.Key()).AddParamValue(number));
    };
    showNumber(*_freeButtonLabel, Tickets(ResourceType::SPINNING_WHEEL_TICKET));
    showNumber(*_adButtonLabel, VideosLeft());
    showNumber(*_premiumButtonLabel, Tickets(ResourceType::VIP_SPINNING_WHEEL_TICKET));
    if (!isPremium)
        ShowSpinsLeft();
    UpdateTimeLeft();
}

void SpinningWheelPopupController::ShowSpinsLeft() {
    SceneObject& dots = *_filledDot->Parent();
    // The two patterns are inactive children of the same parent, and the test for active ones
    // spares them. Going from the end keeps the remaining indexes right while children are
    // removed.
    for (size_t i = dots.ChildCount(); i-- > 0;)
        if (dots.Child(i).IsActive())
            dots.Child(i).Destroy();
    // One dot for each video of the day and one for the ticket, at most 12. With 3 videos a day
    // and 2 spins left there are 4: left is 3 and 2 for the empty ones, then 1 and 0 for the
    // filled ones. More spins than dots just fill them all.
    for (int left = std::min(MostVideos(), kMostDots - 1); left >= 0; --left)
        (left < FreeSpinsLeft() ? _filledDot : _emptyDot)->Clone(&dots).SetActive(true);
}

Routine SpinningWheelPopupController::Tick() {
    while (true) {
        co_await Seconds(kTick);
        _shownSeconds += kTick;
        // Before the automatic spin, because the end of the countdown may bring the ticket that it
        // needs.
        UpdateTimeLeft();
        TrySpinAutomatically();
    }
}

void SpinningWheelPopupController::UpdateTimeLeft() {
    // A hidden label also skips the checks at the end of the countdown below.
    if (!_timeLeftText->Object().IsActiveInHierarchy())
        return;
    const std::int64_t left = SecondsToNextSpin();
    Locale::TextLabelExtensions::Set(*_timeLeftText, LXUtils::GetLocalizedTimeWithTypes(left, 2));
    if (left > 0)
        return;
    Service<DailyRewardsManager>().CheckDailyRewardDate(); // the new day's ticket begins the wait for the next one
    Service<FreeSpinningWheelTicketsManager>().CheckIfFreeSpinAvailable();
    // UpdateVisualState calls this method again at its end. That inner call returns early if the
    // label is now hidden or the time is above zero again.
    if (GetVisualState(CurrentTheme()) != NO_MORE_SPINS)
        UpdateVisualState();
}

void SpinningWheelPopupController::TrySpinAutomatically() {
    if (!_spinsByItself || _shownSeconds < Service<SpinningWheelModel>().AutoSpinDelay)
        return;
    const SpinningWheelVisualState state = GetVisualState(CurrentTheme());
    // A ready wheel spins. A busy wheel, or a state with neither spin nor video, gives up the
    // automatic spin for good. If just the video is not loaded yet, the flag stays and the next
    // tick tries again.
    if (IsIdle() && (state == READY_TO_SPIN || state == READY_TO_PREMIUM_SPIN))
        SpinButtonOnClick();
    else if (!IsIdle() || state != WATCH_AD_TO_SPIN)
        _spinsByItself = false;
    else if (Videos().IsVideoLoaded(kVideo))
        ShowAd();
}

// --- Spins -----------------------------------------------------------------------------------------------------------

void SpinningWheelPopupController::SpinButtonOnClick() {
    Audio::Play("btn_main");
    SpinTheWheel();
}

void SpinningWheelPopupController::SpinTheWheel() {
    using enum SpinningWheelTrackingSpinningSource;
    // Cleared before the checks, so even an attempt that is turned down ends the automatic spin.
    _spinsByItself = false;
    if (!IsIdle() || !Wheels().CanSpin(CurrentTheme()))
        return;
    // The mark of a video ticket is taken only by a free spin, as the exchange is not reached for
    // a golden one. A golden spin in between therefore leaves it for the next free spin.
    SpinningWheelTracking::TrackSpinStart(_section == WheelSection::Premium           ? PremiumTicket
                                          : std::exchange(_hasTicketFromVideo, false) ? VideoAd
                                                                                      : DailyTicket);
    _isSpinSkipped = false;
    // Set before TurnWheel, which puts both back if the wheel does not start.
    _controls->SetActive(false);
    _tapToSkip->SetActive(true);
    if (_section != WheelSection::Premium)
        return TurnWheel();
    // The golden wheel takes a breath first.
    _premiumSparks->SetActive(true);
    // Kept in _transition so that IsIdle turns other actions away during the swell. The turn is a
    // call inside the sequence, which lets a tap to skip finish the swell and still start the
    // wheel.
    _transition = Sequence(this)
                      .Append(Tween::ScaleTo(_wheel, kPremiumScale, kPremiumSwell).SetEase(Ease::OutQuad))
                      .Append(Tween::ScaleTo(_wheel, 1, kPremiumSwell).SetEase(Ease::InOutQuad))
                      .Call([this] { TurnWheel(); })
                      .SetId("SpinningWheelPopup::PremiumSpin");
}

// If Spin returns false no turn has begun and no completion will follow, so the skip area and the
// sparks are taken away here and the controls come back through the update.
void SpinningWheelPopupController::TurnWheel() {
    if (_wheel->Spin(_section))
        return;
    _tapToSkip->SetActive(false);
    _premiumSparks->SetActive(false);
    UpdateVisualState();
}

void SpinningWheelPopupController::TapToSkipSpin() {
    // The order counts. The flag comes first because the calls below may lead to
    // WheelAnimationCompleted, which reads it. Finishing the swell starts a golden wheel, and then
    // there is a turn to skip.
    _isSpinSkipped = true;
    _transition.CompleteWithCalls();
    _wheel->OnTapToSkipWheelAnimation();
}

void SpinningWheelPopupController::WheelAnimationCompleted(const ResourcePool& reward) {
    SpinningWheelTracking::TrackRewardGiven(reward);
    _tapToSkip->SetActive(false);
    // The golden wheel rests 0.6 seconds with its sparks before the reward, but a player who
    // skipped the turn is not kept waiting.
    const bool waits = _section == WheelSection::Premium && !_isSpinSkipped;
    if (waits)
        Sequence(this).Wait(kPremiumFinish).Call([this] { GiveReward(); });
    else
        GiveReward();
}

void SpinningWheelPopupController::GiveReward() {
    _premiumSparks->SetActive(false);
    _wheel->GiveReward();
}

void SpinningWheelPopupController::LoadVideo() {
    auto& ads = Videos();
    // A loaded video is kept, and none is loaded when the player may not watch more today.
    if (!ads.IsVideoLoaded(kVideo) && VideosLeft() > 0)
        ads.LoadRewardedVideo(kVideo);
    if (AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(kVideo)) {
        // The present state is read once by hand, as the subscription tells of later changes only.
        // Each call stores its subscription in the same field in place of the last one.
        _loadingVideo->SetActive(placement->State() == PlacementState::Loading);
        _placementChanged =
            placement->StateChanged.Subscribe(Bind(this, [this](AdPlacement&, PlacementState, PlacementState state) {
                _loadingVideo->SetActive(state == PlacementState::Loading);
            }));
    }
}

void SpinningWheelPopupController::ShowAd() {
    auto& ads = Videos();
    if (!IsIdle())
        return;
    // The player gets a toast, and loading is started again for the next try. The placement may be
    // null, and then tracking gets an empty state.
    if (!ads.IsVideoLoaded(kVideo)) {
        const AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(kVideo);
        Service<TrackingManager>().TrackAdsNotAvailable(EnumName(kVideo), placement ? EnumName(placement->State()) : "",
                                                        VideosLeft());
        _toasts->ShowNotification(LocalizeTextKey("no_video_ad_available"));
        return LoadVideo();
    }
    _spinsByItself = false;
    Audio::Play("btn_main");
    // The reward hangs on the callback, while the time below is noted right after the video has
    // been asked for, on the server's clock.
    _video.Play(kVideo, Bind<&SpinningWheelPopupController::GiveRewardFromAd>(this));
    Service<SpinningWheelPlayerModel>().LastWatchAdsFreeSpinningWheelTimestamp = DateUtils::NowServerTimestamp();
}

void SpinningWheelPopupController::GiveRewardFromAd() {
    LXResourcesUtils::ModifyResourceTracked(Service<PlayerModel>(), Wheels().ActiveTicket(), 1, nullptr,
                                            Tracking::CategorySpinningWheel,
                                            LXEconomy::GetTrackCategoryForReward(LXEconomy::RewardType::VideoAdReward));
    // Set before the spin, which uses it up to report VideoAd. During the tutorial the wheel waits
    // for the player's own tap, and the mark lasts until then.
    _hasTicketFromVideo = true;
    if (Wheels().IsFreeWheelTutorialCompleted())
        SpinTheWheel();
}

// --- Ways out --------------------------------------------------------------------------------------------------------

void SpinningWheelPopupController::CloseScreen() {
    // If there was a reward to collect, this tap is spent on it and the popup stays open. While
    // the wheel turns or changes, closing is ignored.
    if (_wheel->TryCollect() || !IsIdle())
        return;
    if (!_fastPlay)
        return CloseWithSound();
    Audio::Play("btn_close");
    // In fast play the way leads on instead of back: to the events screen if it is waiting, else
    // to the next level. The inserter can be null, hence the check.
    if (const auto events = CreatePopupInserter(AutoPopup::EventsScreen, true); events && events->IsWaiting()) {
        events->Display();
        PopPopup(*this);
    } else {
        // The popup leaves in the callback, so it stays up until PlayNextLevel calls back.
        SagaMapPage::PlayNextLevel(Bind(this, [this] { PopPopup(*this); }));
    }
}

void SpinningWheelPopupController::ShowPremiumWheel() {
    if (Wheels().IsPremiumWheelUnlocked())
        return ChangeWheel(WheelSection::Premium);
    // Repeated taps on the locked tab do not pile up toasts.
    if (_toasts->IsShowing())
        return;
    const auto& settings = Service<SpinningWheelModel>();
    // A wheel that is switched on names the level that opens it; one that is switched off is just
    // not available.
    _toasts->ShowNotification(
        settings.PremiumWheelEnabled
            ? LocalizeTextKey("vip_wheel_not_unlock_toast").AddParamValue(settings.PremiumWheelUnlockLevel)
            : LocalizeTextKey("vip_wheel_not_available_toast"));
}

void SpinningWheelPopupController::ChangeWheel(WheelSection section) {
    if (!IsIdle() || _section == section)
        return;
    Audio::Play("btn_close");
    // Must be set before the sequence reaches ShowWheel, which takes its theme from the section.
    _section = section;
    _controls->SetActive(false);
    // The wheel is exchanged while its scale is 0, so the change is not seen. The controls come
    // back at that point, but IsIdle refuses taps until the wheel has grown again, 0.6 seconds in
    // total.
    _transition = Sequence(this)
                      .Append(Tween::ScaleTo(_wheel, 0, kWheelOut).SetEase(Ease::InBack))
                      .Call([this] { ShowWheel(); })
                      .Append(Tween::ScaleTo(_wheel, 1, kWheelIn).SetEase(Ease::OutBack))
                      .SetId("SpinningWheelPopup::ChangeWheel");
}

void SpinningWheelPopupController::GetMore() {
    if (!IsIdle())
        return;
    Audio::Play("btn_main");
    // Opens the shop at the golden tickets, the one kind this button is about.
    Service<IShop>().Open(TrackingOpenSource::Shop_SpinningWheel, ResourceType::VIP_SPINNING_WHEEL_TICKET);
}

void SpinningWheelPopupController::ShowRewardInfo() {
    if (!IsIdle())
        return;
    Audio::Play("btn_main");
    PushPopup(SpinningWheelRewardListController::kTemplate);
}

void SpinningWheelPopupController::ShowWheelInfo() {
    if (!IsIdle())
        return;
    Audio::Play("btn_main");
    PushPopup(SpinningWheelInfoController::kTemplate);
}

// Keeps the eye on the free wheel while it is being explained; completion must follow, or the
// golden tab stays dark.
void SpinningWheelPopupController::OnFreeWheelTutorialStart() { _premiumTab->SetDimmed(true); }
void SpinningWheelPopupController::OnFreeWheelTutorialCompleted() { _premiumTab->SetDimmed(false); }

void SpinningWheelPopupController::OnFreeWheelTutorialIntroStepCompleted() {
    // The highlight is there only while the tutorial has put one on the tab.
    if (auto* highlight = _freeTab->Get<ITutorialHighlight>())
        highlight->CleanUp();
}

void SpinningWheelPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("title", _title);
    fields.Required("freeTab", _freeTab);
    fields.Required("premiumTab", _premiumTab);
    fields.Required("wheel", _wheel);
    fields.Required("premiumSparks", _premiumSparks);
    fields.Required("controls", _controls);
    fields.Required("freeButtonLabel", _freeButtonLabel);
    fields.Required("adButtonLabel", _adButtonLabel);
    fields.Required("premiumButtonLabel", _premiumButtonLabel);
    fields.Required("loadingVideo", _loadingVideo);
    fields.Required("timeLeftText", _timeLeftText);
    fields.Required("rewardInfoButton", _rewardInfoButton);
    fields.Required("filledDot", _filledDot);
    fields.Required("emptyDot", _emptyDot);
    fields.Required("tapToSkip", _tapToSkip);
    fields.Required("toasts", _toasts);
    // These names are what a template's controls refer to, so renaming one here means changing the
    // template as well. Close runs CloseScreen and so obeys the same refusals during a turn.
    fields.Operation<&SpinningWheelPopupController::SpinButtonOnClick>("Spin", this);
    fields.Operation<&SpinningWheelPopupController::ShowAd>("ShowAd", this);
    fields.Operation<&SpinningWheelPopupController::TapToSkipSpin>("TapToSkipSpin", this);
    fields.Operation<&SpinningWheelPopupController::ShowFreeWheel>("ShowFreeWheel", this);
    fields.Operation<&SpinningWheelPopupController::ShowPremiumWheel>("ShowPremiumWheel", this);
    fields.Operation<&SpinningWheelPopupController::GetMore>("GetMore", this);
    fields.Operation<&SpinningWheelPopupController::ShowRewardInfo>("ShowRewardInfo", this);
    fields.Operation<&SpinningWheelPopupController::ShowWheelInfo>("ShowWheelInfo", this);
    fields.Operation<&SpinningWheelPopupController::CloseScreen>("Close", this);
}

// --- Explanations ----------------------------------------------------------------------------------------------------

void SpinningWheelInfoController::CloseScreen() { CloseWithSound(); }

void SpinningWheelInfoController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&SpinningWheelInfoController::CloseScreen>("Close", this);
}

void SpinningWheelRewardListController::OnStart() {
    const SpinningWheelLayout& layout = Wheels().GetRewardList();
    auto slots = layout.DataList();
    // Ascending by weight, so the rarest reward heads the list.
    std::ranges::sort(slots, {}, &SpinningWheelLayout::WeightedData::Weight);
    for (size_t i = 0; i < slots.size(); ++i) {
        SceneObject& row = _row->Clone(_row->Parent());
        row.SetActive(true);
        // The chance is in percent: with a total weight of 10, weights of 1, 3 and 6 give 10, 30
        // and 60. The index goes along for the stripes.
        row.Get<SpinningWheelRewardItemController>()->Show(
            *slots[i].Value, 100 * slots[i].Weight / layout.TotalWeight(), static_cast<int>(i));
    }
}

void SpinningWheelRewardListController::CloseScreen() { CloseWithSound(); }

void SpinningWheelRewardListController::VisitFields(FieldVisitor& fields) {
    fields.Required("row", _row);
    fields.Operation<&SpinningWheelRewardListController::CloseScreen>("Close", this);
}

void SpinningWheelRewardItemController::Show(const SpinningWheelEntry& slot, double chance, int index) {
    // The row has room for one resource, so the first one stands for the slot's reward.
    const auto [name, amount] = slot.Reward().FirstElement();
    // Rows alternate between 0.4 for even and 0.6 for odd indexes, which keeps neighbours apart.
    _background->SetAlpha(index % 2 ? 0.6f : 0.4f);
    LXResourcesUtils::ShowResourceInImage(*_icon, name, true);
    _amount->SetText(std::to_string(amount));
    _chance->SetText(LXUtils::GetLocalizedPercentage(chance));
}

void SpinningWheelRewardItemController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("icon", _icon);
    fields.Required("amount", _amount);
    fields.Required("chance", _chance);
}

} // namespace Lexmoor
