/*
 * Decides whether a place may show a rewarded video, has the gateway load and play it, and pays
 * its reward once. A source is checked against the limits table, today's count and the player's
 * level; a load asked for before the network is ready is remembered and sent later. Playing moves
 * the state to SHOWING, and the gateway's reward and finish callbacks, which may come in either
 * order, lead from there to GiveReward. That counts the video, runs the caller's OnRewardApproved
 * and saves the game. State, source and waiting routine describe one video at a time.
 */
#include "game/adverts/rewarded/RewardedAdsManager.h"

#include "game/adverts/config/VideoAdsModel.h"
#include "game/adverts/gateway/IGameVideoAdsManager.h"
#include "game/adverts/gateway/VideoAdsPlacements.h"
#include "game/adverts/rewarded/PlayerVideoAdsData.h"
#include "game/contracts/Session.h"
#include "game/contracts/adverts/IIdfaManager.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/popups/ConfirmationPopupController.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

namespace Lexmoor {
namespace {

using enum AdsSource;

/// For sources without a limit.
constexpr char kInfinite[] = "";

// In seconds. Without the pause, a load that fails at once would be repeated at once, over and
// over.
constexpr float kSecondsBeforeNextLoad = 10;

/// The global with a source's videos per day.
constexpr std::pair<AdsSource, const char*> kLimits[] = {
    {DailyPuzzle, "daily_puzzle_rewarded_ads_amount"},
    {BoardButton, "rewarded_videos_board_and_store_max_per_day"},
    {StorePopup, "rewarded_videos_board_and_store_max_per_day"},
    {MultiplayerChest, "multiplayer_chest_ads_amount"},
    {DailyReward, "rewarded_videos_wheel_free_spins_max_per_day"},
    {RemoveAdsTemporarily, kInfinite},
    {PayOrVideoPopup, kInfinite},
    {VanityItemUnlock, kInfinite},
    {Achievement, kInfinite},
    {Bingo, "bingo_daily_ads_amount"},
    {TriviaRetry, "trivia_daily_retry_amount"},
    {GameplayBombReset, "gameplay_bomb_reset_amount"},
    {GameplayTimeReset, "gameplay_time_reset_amount"},
    {DoubleRewardDefault, "double_reward_default_reset_amount"},
    {DoubleRewardMultiplayer, "double_reward_multiplayer_reset_amount"},
    {DoubleRewardBonusWords, "double_reward_bonus_words_reset_amount"},
    {DoubleRewardDailyPuzzle, "double_reward_daily_puzzle_reset_amount"},
    {DoubleRewardEndLevelScreen, "double_reward_end_level_reset_amount"},
    {DoubleRewardBonusGameChoice, "double_reward_bonus_game_choice_reset_amount"},
    {DoubleRewardSpinningWheel, "double_reward_spinning_wheel_reset_amount"},
    {DoubleRewardRewardPopupSpot, "double_reward_reward_popup_spot_reset_amount"},
    {DoubleRewardWordRow, "double_reward_wordrow_reset_amount"},
    {DoubleRewardDailyPuzzleMilestone, kInfinite},
    {HintBubble, kInfinite},
    {DefinitionBooster, "rewarded_videos_board_and_store_max_per_day"},
    {RepeatBingo, kInfinite},
    {RepeatRediz, kInfinite},
    {RepeatTrivia, kInfinite},
    {RepeatWordRow, kInfinite},
    {GrammarChallengeMissDay, kInfinite},
    {HappyHourStart, kInfinite},
    {DelayedChestClaim, "delayed_chest_claim_amount"},
    {DoubleRewardDelayedChest, "double_reward_delayed_chest_reset_amount"},
};

/// None for a source without rewarded videos.
const char* LimitOf(AdsSource source) {
    const auto* found = std::ranges::find(kLimits, source, &std::pair<AdsSource, const char*>::first);
    return found == std::end(kLimits) ? nullptr : found->second;
}

// Compares addresses, not text: the table holds the pointer to kInfinite itself, so an entry
// without a limit must name that constant and not a literal of its own. An unlisted source gives
// null and so doesn't count as infinite.
bool IsInfinite(AdsSource source) { return LimitOf(source) == kInfinite; }

} // namespace

void RewardedAdsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_routineRunner);
    injector.Required(_appEvents);
    injector.Required(_gateway);
    injector.Required(_placements);
    injector.Required(_config);
    injector.Required(_counts);
    injector.Required(_player);
    injector.Initializer<&RewardedAdsManager::OnDependencyReady>(this);
}

// Runs as the injector's initializer because it subscribes to the gateway and the app events,
// which have to be set by then. The handlers keep a bare pointer to this object, so it must live
// as long as they can be called.
void RewardedAdsManager::OnDependencyReady() {
    _gateway->OnRewardedVideoRewardCompleted.Add(Bind<&RewardedAdsManager::OnRewardCompleted>(this));
    _gateway->OnRewardedVideoShowFinished.Add([this](AdPlacement*) { OnShowFinished(); });
    _gateway->OnRewardedVideoShowError.Add([this](AdPlacement*, const std::string&) { OnShowError(); });
    _gateway->OnRewardedVideoLoadError.Add([this](AdPlacement* placement, const std::string&) {
        _routineRunner->StartRoutine(LoadAgain(VideoAdsPlacements::SourceOf(*placement)));
    });
    // The request is cleared before the load starts, so LoadRewardedVideo can store it anew if the
    // network still isn't ready.
    _gateway->OnRewardedAdsStateUpdate.Add([this](AdTypeState, AdTypeState state) {
        if (state == AdTypeState::Idle && _requestedLoad != Unknown)
            LoadRewardedVideo(std::exchange(_requestedLoad, Unknown));
    });
    // Until this event IsRewardedVideoCapped answers true for every source, which also holds back
    // loads.
    _appEvents->GameWasLoaded().Add([this] {
        _isLoaded = true;
        _state = RewardState::IDLE; // what the last game had on the screen is gone
    });
    _appEvents->GameWillRestart().Add([this] { _requestedLoad = Unknown; });
}

// --- How many --------------------------------------------------------------------------------------------------------

int RewardedAdsManager::GetMaxAds(AdsSource source) {
    // Zero stands both for a source without videos and for one without a limit; GetRemainingAds
    // tells the two apart.
    return !LimitOf(source) || IsInfinite(source) ? 0 : _config->Get<int>(LimitOf(source));
}

int RewardedAdsManager::GetRemainingAds(AdsSource source) {
    if (!LimitOf(source))
        return 0;
    // With a limit of 5 and 3 videos seen, 2 remain. With 6 seen, as after the limit was lowered,
    // the result is 0 and not -1, which MaxLimitReached relies on when it compares with zero. A
    // source without a limit always has 1 left.
    return IsInfinite(source) ? 1 : std::max(0, GetMaxAds(source) - _counts->Count(source));
}

void RewardedAdsManager::RefillAds(AdsSource source) { _counts->Reset(source); }

bool RewardedAdsManager::MaxLimitReached(AdsSource source) { return GetRemainingAds(source) == 0; }

int RewardedAdsManager::FirstLevel(AdsSource source) const {
    // Sources that share a count also share the configured level; the others are open from level
    // 1.
    return PlayerVideoAdsData::HasSharedCount(source) ? _config->Get<int>("rewarded_videos_board_button_min_level") : 1;
}

bool RewardedAdsManager::FeatureAvailable(AdsSource source) const { return _player->Level() >= FirstLevel(source); }

bool RewardedAdsManager::IsRewardedVideoCapped(AdsSource source) {
    // These two are ordinary states of the game and answer silently. The checks below them log,
    // since they mean that a caller asked too early or for an unlisted source.
    if (!_config->Get<bool>("rewarded_videos_enabled") || IsSessionOffline())
        return true;
    if (!_isLoaded) {
        Log::e("Tried to ask for a rewarded Ads Source, but is not initialized");
        return true;
    }
    if (!LimitOf(source)) {
        Log::e("Tried to ask for a rewarded Ads Source that is not supported [" + EnumUtils::GetDescription(source) +
               "]");
        return true;
    }
    return MaxLimitReached(source) || !FeatureAvailable(source);
}

bool RewardedAdsManager::RewardedVideoBoardButtonEnabled() const {
    return _config->Get<bool>("rewarded_videos_board_button_enabled");
}

// --- Loading and playing ---------------------------------------------------------------------------------------------

bool RewardedAdsManager::IsVideoLoaded(AdsSource source) {
    // The placement being ready isn't enough: the gateway must also be idle, so this is false
    // while another rewarded video loads or plays.
    AdPlacement* placement = _placements->GetRewardedVideoPlacement(source);
    return placement && _gateway->RewardedAdsState() == AdTypeState::Idle &&
           placement->State() == PlacementState::Ready && _gateway->HasRewardedVideoAvailable(*placement);
}

void RewardedAdsManager::LoadRewardedVideo(AdsSource source) {
    // Before the network is ready only the latest request is kept, and a later one replaces it. In
    // any state other than idle, such as during another load, the request is dropped.
    const AdTypeState state = _gateway->RewardedAdsState();
    if (state == AdTypeState::Uninitialized || state == AdTypeState::Initializing)
        _requestedLoad = source;
    else if (state == AdTypeState::Idle && !IsRewardedVideoCapped(source))
        _gateway->LoadRewardedVideo(source);
}

/// Whoever still follows the place waits for its video.
Routine RewardedAdsManager::LoadAgain(AdsSource source) {
    co_await Seconds(kSecondsBeforeNextLoad);
    // Looked up after the wait, since the listeners may have left in the meantime.
    const AdPlacement* placement = _placements->GetRewardedVideoPlacement(source);
    if (placement && !placement->StateChanged.IsEmpty())
        LoadRewardedVideo(source);
}

void RewardedAdsManager::PlayRewardedVideo(AdsSource source) {
    // Asked twice, because the permission popup may stay open for a while and the video or the
    // day's last allowance may be gone when it is answered.
    const auto canPlay = [this, source] { return IsVideoLoaded(source) && !MaxLimitReached(source); };
    if (!canPlay())
        return;
    Service<IIdfaManager>().TryShowIDFAPermissionPopup(IdfaPopupPlacement::BEFORE_REWARDED_AD, [this, source, canPlay] {
        if (!canPlay())
            return;
        StopWaiting(); // for the last one's reward
        // State and source are set before the gateway is called, so that a callback made within
        // that call already finds them.
        _state = RewardState::SHOWING;
        _currentSource = source;
        _gateway->PlayRewardedVideo(source);
    });
}

// --- The reward ------------------------------------------------------------------------------------------------------

void RewardedAdsManager::OnRewardCompleted() {
    // If the reward comes before the video closes, it is only noted here and paid in
    // OnShowFinished. If it comes after, the waiting state lets it be paid at once. A second
    // reward finds REWARDED or IDLE and changes nothing.
    if (_state == RewardState::WAITING_FOR_REWARD)
        GiveReward();
    else if (_state == RewardState::SHOWING) // any other comes too late, or twice
        _state = RewardState::REWARDED;
}

void RewardedAdsManager::OnShowFinished() {
    if (_state == RewardState::REWARDED) {
        GiveReward();
    } else if (_state == RewardState::SHOWING) {
        // Set before the routine starts, because the dialog it spawns closes itself in any other
        // state.
        _state = RewardState::WAITING_FOR_REWARD;
        _waitForReward = _routineRunner->StartRoutine(WaitForReward());
    }
}

// Serves both the gateway's error and the end of the wait. Once the state is IDLE, a reward that
// arrives late is ignored.
void RewardedAdsManager::OnShowError() {
    _state = RewardState::IDLE;
    OnError();
}

Routine RewardedAdsManager::WaitForReward() {
    if (_config->Get<bool>("show_waiting_for_reward_dialog"))
        ConfirmationPopupController::SpawnPopup([this](ConfirmationPopupController& popup) {
            // The popup may be ready only after the reward has come; it would then have nobody
            // left to close it.
            if (_state != RewardState::WAITING_FOR_REWARD)
                return popup.Close();
            _waitingDialog = &popup;
            popup.SetTitleAndDescription("waiting_ad_reward_title", "waiting_ad_reward_desc")
                .SetConfirmationCallback([this] { _waitingDialog = nullptr; }, "waiting_ad_reward_button")
                .HideCloseButton()
                .ShowSpinner(true);
        });
    co_await Seconds(_config->Get<float>("waiting_for_reward_duration"));
    // Closes the dialog directly, as StopWaiting would stop the very routine that is running here.
    CloseWaitingDialog();
    OnShowError();
}

void RewardedAdsManager::StopWaiting() {
    _routineRunner->StopRoutine(_waitForReward);
    CloseWaitingDialog();
}

void RewardedAdsManager::CloseWaitingDialog() {
    // The reference is cleared before closing, so a repeated call does nothing.
    if (ConfirmationPopupController* dialog = std::exchange(_waitingDialog, nullptr))
        dialog->Close();
}

void RewardedAdsManager::GiveReward() {
    StopWaiting();
    // Source and state are released before the callback runs, so that it can start the next video.
    const AdsSource source = std::exchange(_currentSource, Unknown);
    _state = RewardState::IDLE;
    if (!OnRewardApproved)
        return Log::e("Missing OnRewardApproved callback for " + EnumName(source));
    // Reached only with a callback in place: a video that can't be paid isn't counted either.
    if (!IsInfinite(source))
        _counts->Increase(source);
    Callback<>{OnRewardApproved}(); // which may be replaced in the call
    // Saved after the callback, so that the count and what the callback gave go into the same
    // save.
    Service<IGameSaver>().SaveLocalGameInBackground();
    Log::b("GiveReward for " + EnumName(source));
}

} // namespace Lexmoor
