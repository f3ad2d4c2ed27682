/*
 * Shows the delayed chest on a board and turns found words, taps and watched videos into its next
 * step. The feature owns the chest's state; UpdateView reads it and sets the whole look of the
 * button, so handlers call it after a change instead of switching parts themselves. A new chest
 * flies from the found word to the button, and the first one is then explained in a popup. A tap
 * claims an open chest or, while it is locked, may offer a video that leads to the same Claim.
 */
#include "game/features/chest/DelayedChestButtonController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/messages/TextFeedback.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/contracts/Session.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/engagement/Engagement.h"
#include "game/model/dates/WallClock.h"
#include "game/model/levels/LevelModel.h"
#include "game/rewards/box/RewardsVisuals.h"
#include "game/ui/effects/TravelElementUI.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using enum DelayedChestFeature::ChestState;

constexpr AdsSource kSource = AdsSource::DelayedChestClaim;
constexpr float kWobbleAngle = 15;
constexpr float kHop = 20;
constexpr float kBeforeInvitation = 1;
constexpr float kArrowSeconds = 4;
constexpr float kArrowTop = 220;
constexpr float kAbovePanel = 80;
constexpr float kMakeRoom = 0.25f;

// Says only that a video may be offered at this level and under the cap. Whether one is loaded is
// asked separately, since UpdateView needs the first answer to decide on loading one.
bool IsVideoOffered() {
    return Service<DelayedChestFeature>().IsAdClaimUnlocked() && !Videos().IsRewardedVideoCapped(kSource);
}

} // namespace

void DelayedChestButtonController::Init(BaseBoardController& board) {
    _board = &board;
    _feature = &Service<DelayedChestFeature>();
    board.OnWordFoundSignal.Add(Bind<&DelayedChestButtonController::OnWordFound>(this));
    _counter->OnTimeEnded.Add(Bind<&DelayedChestButtonController::UpdateView>(this));
    // No counter runs while a chest is open, so the minute tick is what notices that its claim
    // time has passed. The query itself drops the late chest; the view then hides the button.
    Service<WallClock>().OnNewMinute.Add(Bind(this, [this] {
        if (_feature->GetChestState() == NoChest) // nobody has opened it in time
            UpdateView();
    }));
    // UpdateView may have asked for this video. Once it is ready the view is refreshed, and as it
    // is loaded by then, no second load follows.
    if (AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(kSource))
        _videoReady =
            placement->StateChanged.Subscribe(Bind(this, [this](AdPlacement&, PlacementState, PlacementState state) {
                if (state == PlacementState::Ready)
                    UpdateView();
            }));
    UpdateView();
}

void DelayedChestButtonController::UpdateView() {
    // Read once, because the query can itself change the state when the claim time runs out.
    const auto state = _feature->GetChestState();
    const bool isLocked = state == ChestLocked, isForVideo = isLocked && IsVideoOffered();
    Object().SetActive(state != NoChest && _feature->IsUnlocked());
    // Stopped before the early return, so a hidden button keeps no running animation. An open
    // chest starts its invitation anew on each update.
    StopInviting();
    if (state == NoChest)
        return;
    _claimBanner->SetActive(!isLocked);
    _glow->SetActive(!isLocked);
    _counter->Object().SetActive(isLocked);
    _lock->SetActive(isLocked && !isForVideo);
    _videoLock->SetActive(isForVideo);
    _chestIcon->SetColor(isLocked ? Color{0.5f, 0.5f, 0.5f, 1} : kWhite);
    ShowIcon();
    if (!isLocked)
        return Invite();
    // At least 1 second for a locked chest. When the counter ends, UpdateView runs again and finds
    // the chest open, or still locked if a video holds it.
    _counter->BoardTimerSetUp(_feature->RemainingWaitSeconds());
    if (isForVideo && !Videos().IsVideoLoaded(kSource))
        Videos().LoadRewardedVideo(kSource);
}

void DelayedChestButtonController::ShowIcon(Callback<> onShown) {
    const std::string icon = Service<RewardsAssetManager>().GetRewardBoxClosedIconById(_feature->RewardVisualId());
    // The name is stored before the load ends, so a second call for the same icon starts no second
    // load. Success and error both go on to onShown, as a missing picture must not hold up the new
    // chest.
    if (std::exchange(_shownIcon, icon) != icon)
        TextureLoadManager::LoadTexture(icon, *_chestIcon, {.OnSuccess = onShown, .OnError = onShown});
    else
        onShown();
}

/// An arrow points at the open chest while that hops twice.
void DelayedChestButtonController::Invite() {
    // Both moves are relative, up 20 and down 20, so a finished hop ends where it began, and the
    // last turn brings the angle back to 0.
    const auto hop = [this] {
        return Sequence(this)
            .Append(Tween::MoveLocalYTo(_chestIcon, kHop, 0.3f).SetRelative())
            .Append(Tween::RotateTo(_chestIcon, -kWobbleAngle, 0.1f))
            .Append(Tween::RotateTo(_chestIcon, kWobbleAngle, 0.2f).SetLoops(5, Loop::BackAndForth))
            .Append(Tween::RotateTo(_chestIcon, 0, 0.1f))
            .Append(Tween::MoveLocalYTo(_chestIcon, -kHop, 0.3f).SetRelative())
            .Wait(0.5f);
    };
    // Insert takes a time from the start of the sequence: the arrow comes at 1 second and goes at
    // 1 + 4 = 5, whatever the hops are doing.
    _invitation = Sequence(this)
                      .SetId("DelayedChestBouncing")
                      .Wait(kBeforeInvitation)
                      .Call([this] { _arrow->SetActive(true); })
                      .Append(hop())
                      .Append(hop())
                      .Insert(kBeforeInvitation + kArrowSeconds, [this] { _arrow->SetActive(false); });
}

void DelayedChestButtonController::StopInviting() {
    // Without a running invitation the arrow is left alone, since StandIn shows it too, for a
    // chest that is still locked.
    if (!_invitation.IsActive())
        return;
    _invitation.Complete(); // the chest is back in its place
    _arrow->SetActive(false);
}

// --- A new chest -----------------------------------------------------------------------------------------------------

void DelayedChestButtonController::OnWordFound(const WordData& word) {
    // The feature counts the word and returns true only if it has just spawned a chest.
    if (!_feature->OnWordFound())
        return;
    const auto tiles = _board->GetWordTiles(word);
    const Callback<> arrive = Bind(this, [this] {
        UpdateView();
        ShowTutorial();
    });
    // With no tiles there is nowhere to fly from, so the chest just appears. Its explanation stays
    // due and can come after a later level intro.
    if (tiles.empty())
        return UpdateView();
    // The icon has to be there first, because Fly hands the icon's object to the traveller. The
    // middle tile is taken, index 2 of both 4 and 5 tiles; it is checked again, as loading may
    // take a while.
    ShowIcon(Bind(this, [this, arrive, tile = tiles[tiles.size() / 2]] {
        if (tile)
            Fly(*tile, arrive);
        else
            arrive();
    }));
}

void DelayedChestButtonController::Fly(Tile& from, Callback<> arrive) {
    auto& chest =
        *_travelTemplate->Instantiate(&_board->BoardScene().BoardFxContainer()).Get<TravelingElementUIExtension>();
    chest.GetTransform().SetPosition(from.GetTransform().Position());
    chest.Setup(_chestIcon->Object());
    // Added before the travel starts, so that the arrival can't be missed.
    chest.OnComplete.Add(arrive);
    chest.TravelTo(GetTransform().Position());
}

void DelayedChestButtonController::ShowTutorial() {
    // Called on arrival and after the level intro, so it has to turn itself down when there is
    // nothing to explain, the win animation plays or the chest is no longer locked.
    if (!_feature->IsUnexplained || _board->WinAnimationPlaying() || _feature->GetChestState() != ChestLocked)
        return;
    const bool hasVideos = _feature->IsAdClaimUnlocked() && !IsSessionOffline();
    const char* description = !hasVideos            ? "delayed_chest_tutorial_no_ads"
                              : _feature->OnlyAds() ? "delayed_chest_tutorial_only_ads"
                                                    : "delayed_chest_tutorial_ads";
    // The flag is cleared when the board runs this callback, not when the popup is requested. A
    // popup whose turn never comes leaves the chest unexplained for the next try.
    _board->BoardScene().TryAddExternalPopup([this, description](ScreenCallback onCreated) {
        _feature->IsUnexplained = false;
        ConfirmationRewardPopupController::SpawnPopup(
            Bind(this, [this, description, onCreated](ConfirmationRewardPopupController& popup) {
                popup.SetTitleAndDescription("delayed_chest_tutorial_title", description)
                    .SetConfirmationCallback({}, "rediz_event_button_got_it")
                    .StayUntilAnswered();
                popup.SetRewardVisualId(_feature->RewardVisualId())
                    .SetupTimerWithDuration(_feature->RemainingWaitSeconds(), true);
                // StandIn waits until the popup is shown, as it measures the panel. The screen is
                // handed to the board last, with its texts and timer set.
                popup.Get<UIScreen>()->Shown.Add(Bind<&DelayedChestButtonController::StandIn>(this));
                Service<IInGameNotificationManager>().PauseVisualNotifications(); // the word may have brought one, too
                onCreated(*popup.Get<UIScreen>());
            }));
        return true;
    });
}

/// The popup points at the button, which lies on it as long as it is there. Its panel makes room where it can.
void DelayedChestButtonController::StandIn(UIScreen& popup) {
    auto& place = Object().GetOrAdd<ParentSwaper>();
    auto& button = *Get<Engine::Button>();
    // The button is moved under the popup first, so that its local position below is measured in
    // the popup. It can't be tapped there, or OnTap would run beneath the explanation.
    place.SwapToParent(&popup.Object(), true, true);
    button.SetInteractable(false);
    _arrow->SetActive(true);
    popup.Hide.Add(Bind(this, [this, &place, &button](UIScreen&) {
        place.RestoreParent(true);
        GetTransform().SetAnchoredPosition({}); // the window may have another shape now
        button.SetInteractable(true);
        _arrow->SetActive(false);
        UpdateView();
    }));

    const Transform& panel = popup.Get<ConfirmationRewardPopupController>()->Panel().GetTransform();
    // The panel rises just enough to clear the arrow, and no further than the popup's top margin.
    // With y 0, half 300 and the button at -400, missing is -400 + 220 + 300 = 120. A popup 1600
    // high has room for 800 - 80 - 300 = 420, so the panel moves up 120; one 900 high has room for
    // only 70, so it moves 70. Negative room counts as 0, which also keeps the bounds of clamp in
    // order.
    const float y = panel.AnchoredPosition().y, half = panel.Height() / 2;
    const float missing = GetTransform().LocalPosition().y + kArrowTop - (y - half);
    const float room = popup.GetTransform().Height() / 2 - kAbovePanel - (y + half);
    Tween::MoveAnchoredYTo(panel.Object(), y + std::clamp(missing, 0.0f, std::max(room, 0.0f)), kMakeRoom)
        .SetEase(Ease::OutQuad);
}

// --- Opening ---------------------------------------------------------------------------------------------------------

void DelayedChestButtonController::OnTap() {
    if (_board->WinAnimationPlaying())
        return;
    switch (_feature->GetChestState()) {
    case NoChest:
        // The claim time may have run out since the last update, so the tap only hides the button.
        return UpdateView();
    case ChestUnlocked: // stays so while another popup is open
        _board->BoardScene().TryAddExternalPopup([this](ScreenCallback onCreated) {
            // Asked again because the popup may have to wait its turn, and the chest can lapse
            // meanwhile. False tells the board that no screen is coming.
            if (_feature->GetChestState() != ChestUnlocked)
                return false;
            return Claim(std::move(onCreated), false);
        });
        return;
    case ChestLocked:
        break;
    }
    // From the firmest obstacle to the lightest: no offer means waiting, an offer without a loaded
    // video gets its own message, and only then is the popup or the video started.
    if (!IsVideoOffered())
        _board->BoardScene().TextFeedback().ShowForTime("delayed_chest_wait_notification");
    else if (!Videos().IsVideoLoaded(kSource))
        _board->BoardScene().TextFeedback().ShowForTime("no_video_ad_available");
    else if (_feature->ShowAdsPopup())
        AskForVideo();
    else
        WatchVideo();
}

void DelayedChestButtonController::AskForVideo() {
    ConfirmationRewardPopupController::SpawnAdPopup(Bind(this, [this](ConfirmationRewardPopupController& popup) {
        popup.SetTitleAndDescription("achievement_video_ads_button_ready", "delayed_chest_va_popup")
            .SetConfirmationCallback(Bind<&DelayedChestButtonController::WatchVideo>(this),
                                     "achievement_video_ads_button_ready");
        popup.SetRewardVisualId(_feature->RewardVisualId())
            .SetupTimerWithDuration(_feature->RemainingWaitSeconds(), true);
    }));
}

void DelayedChestButtonController::WatchVideo() {
    // This claim doesn't go through the board's popup queue, so it has no callback to pass. The
    // chest still counts as locked here; the watched video takes the place of the wait.
    _video.Play(kSource, Bind(this, [this] { Claim({}, true); }));
}

// Doesn't check the state, so callers must. The result says whether the reward has anything to
// show, which the board's queue needs to know.
bool DelayedChestButtonController::Claim(ScreenCallback onCreated, bool ads) {
    Audio::Play("btn_main");
    const bool isShown = _feature->GiveReward(std::move(onCreated), ads);
    // GiveReward has recorded the claim by now, so this update finds no chest and hides the
    // button.
    UpdateView();
    return isShown;
}

void DelayedChestButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("chestIcon", _chestIcon);
    fields.Required("lock", _lock);
    fields.Required("videoLock", _videoLock);
    fields.Required("claimBanner", _claimBanner);
    fields.Required("glow", _glow);
    fields.Required("counter", _counter);
    fields.Required("arrow", _arrow);
    fields.Required("travelTemplate", _travelTemplate);
    // Registered by name, so the template's button can call it; the names here must match those in
    // the template.
    fields.Operation<&DelayedChestButtonController::OnTap>("OnTap", this);
}

} // namespace Lexmoor
