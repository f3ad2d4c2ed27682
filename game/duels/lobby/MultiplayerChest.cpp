/*
 * Shows how near the duel chest is, opens it after enough wins and gives out its reward.
 * `SetChest` chooses between the progress bar and the resting chest with its counter. `PlayAnim`
 * moves the bar on by one win, then `OnBarFilled` either counts that win or starts `Open`, which
 * brings the reward popup. The victory token links these steps: it is consumed only when the win
 * is counted or the reward drawn, so a showing that was interrupted can be repeated. The popup
 * gives the reward in its `Init`; claiming only displays it and passes on the lobby's callback.
 */
#include "game/duels/lobby/MultiplayerChest.h"

#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/features/Features.h"
#include "game/duels/friends/FriendlyMatchManager.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/box/DoubleRewardsButtonController.h"
#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/Categories.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/SimpleResourceWidget.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/core/attributes/AttrValue.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"
#include "engine/base/Routine.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

// Used both to draw a reward and to mark it as claimed; the two calls have to name the same stack.
constexpr char kRewardStack[] = "multiplayer_reward";
/// Until the chest shows that it rests.
constexpr float kPauseBeforeRest = 3;
// The local y of the resource when there is no double button; x and z stay as they are.
constexpr float kHeightWithoutVideo = -190;

// Both the offer and the shortening read this value. Zero or less hides the video button.
std::int64_t SecondsPerVideo() {
    return Service<IAdsGlobals>().GetAdsGlobal("multiplayer_chest_ads_cooldown_reduction").AsValue().ToLong();
}

} // namespace

// --- The chest -------------------------------------------------------------------------------------------------------

void MultiplayerChestController::OnCreate() {
    // The counter does not decide that the rest is over: `SetChest` asks the player model again.
    _nextChestCounter->OnTimeEnded.Add(Bind<&MultiplayerChestController::SetChest>(this));
    _videoAdButton->VideoFinishedSuccessfully.Add(Bind<&MultiplayerChestController::ShortenRest>(this));
}

void MultiplayerChestController::Init() { SetChest(); }

void MultiplayerChestController::SetChest() {
    const auto& player = Service<PlayerMultiplayerModel>();
    const bool isAvailable = player.IsChestActive();
    // Offered only while the chest rests, when a video would shorten the rest, and when the advert
    // for this place is active.
    const bool hasVideo =
        !isAvailable && SecondsPerVideo() > 0 && RewardedAdButtonController::IsActive(AdsSource::MultiplayerChest);
    _chestAvailableSceneObject->SetActive(isAvailable);
    _chestUnavailableSceneObject->SetActive(!isAvailable);
    _videoAdButton->Object().SetActive(hasVideo);
    if (isAvailable) {
        _progressBar->SetBarLocalizedTextFormat("multiplayer_wins_2");
        _progressBar->Init(player.VictoriesAchievedForChest, player.VictoriesObjectiveForChest);
        return;
    }
    // Counts one second past the timestamp. If it ended too early, `SetChest` could find the chest
    // still resting and start the counter again.
    _nextChestCounter->SetUp(static_cast<double>(player.ChestAvailabilityTimestamp + 1), true,
                             CounterComponent::DisplayType::SHORT);
    // Whole minutes, rounded down: 1800 seconds are offered as 30, and 90 as 1.
    if (hasVideo)
        _videoAdButton->Init(AdsSource::MultiplayerChest,
                             LocalizeTextKey("duels.chest_sooner").AddParamValue(SecondsPerVideo() / 60));
}

void MultiplayerChestController::PlayAnim(Callback<> onAnimationFinish) {
    const auto& player = Service<PlayerMultiplayerModel>();
    // No win waits to be shown, so the caller goes on at once.
    if (!player.HasVictoryToken)
        return onAnimationFinish();
    _onAnimationFinish = std::move(onAnimationFinish);
    // The bar runs ahead of the model: at 2 wins it moves to 3, while the model keeps the token
    // until `OnBarFilled` or the popup consumes it.
    _progressBar->SetValueAnimated(player.VictoriesAchievedForChest + 1,
                                   Bind<&MultiplayerChestController::OnBarFilled>(this), 1);
}

void MultiplayerChestController::OnBarFilled() {
    // Leaves the token and does not call back, so a later `PlayAnim` finds the same win again.
    if (!Object().IsActiveInHierarchy()) // a match has begun: the next showing counts
        return;
    auto& player = Service<PlayerMultiplayerModel>();
    if (!player.HasVictoryToken) // counted by an earlier showing
        return _onAnimationFinish();
    // With an objective of 5, a count of 3 makes 4: the win is counted and the lobby goes on. A
    // count of 4 makes 5 and leads to `Open`, with the token still unconsumed.
    if (player.VictoriesAchievedForChest + 1 < player.VictoriesObjectiveForChest) {
        player.ConsumeVictoryToken();
        return _onAnimationFinish();
    }
    StartRoutine(Open());
}

Routine MultiplayerChestController::Open() {
    // A challenge may lie over the lobby. If it leads to a match, the next showing opens the chest.
    const UIScreen* lobby = Object().GetInParents<UIScreen>();
    // Needs all three at the same moment: the lobby on top, no change of screens under way, and no
    // challenge shown.
    co_await Until([lobby] {
        return UI::Screens().TopScreen() == lobby && !UI::Screens().UpdatingStack() &&
               !Service<FriendlyMatchManager>().PopupIsShown();
    });
    // Taken before the token is consumed, so the popup shows the goal just reached, whatever
    // consuming does to the model.
    const int objective = Service<PlayerMultiplayerModel>().VictoriesObjectiveForChest;
    PushPopup<MultiplayerRewardPopupController>(
        MultiplayerRewardPopupController::kTemplate,
        Bind(this, [this, objective](MultiplayerRewardPopupController& popup) {
            auto& owner = Service<PlayerModel>();
            const auto reward = RewardStackHelper::GetNextReward(kRewardStack, owner, Service<GameModel>());
            // Consumed only now that the popup exists, together with drawing and claiming the
            // reward. If the popup never comes, the win is still there for the next showing.
            Service<PlayerMultiplayerModel>().ConsumeVictoryToken();
            if (reward)
                RewardStackHelper::OnRewardClaimed(kRewardStack, *reward, owner);
            popup.Init(objective, reward.value_or(IdentifiedReward()).Reward, Bind(this, [this] {
                           // The opened chest stays for three seconds before it shows its rest,
                           // but the lobby's callback does not wait for that.
                           Sequence(this).Wait(kPauseBeforeRest).Call([this] { SetChest(); });
                           _onAnimationFinish();
                       }));
        }));
}

// The timestamp changes first, as `SetChest` reads it: the chest either gets a shorter counter or
// is available at once.
void MultiplayerChestController::ShortenRest() {
    Service<PlayerMultiplayerModel>().ReduceTimestampChest(SecondsPerVideo());
    SetChest();
}

void MultiplayerChestController::VisitFields(FieldVisitor& fields) {
    fields.Required("available", _chestAvailableSceneObject);
    fields.Required("unavailable", _chestUnavailableSceneObject);
    fields.Required("nextChest", _nextChestCounter);
    fields.Required("bar", _progressBar);
    fields.Required("videoButton", _videoAdButton);
}

// --- Its popup -------------------------------------------------------------------------------------------------------

void MultiplayerRewardPopupController::OnCreate() { _backKey.Take(*this); }

void MultiplayerRewardPopupController::Init(int maxValue, const ResourcePool& reward, Callback<> onClosed) {
    const RewardsAnimationConfigSimple prepared(reward, Tracking::CategoryMultiplayer, "chest");
    // Kept as a member because `prepared` ends with this method, while the double button and
    // `Claim` need the same resources later.
    _reward = *prepared.ResourcesToGive;
    _onClosed = std::move(onClosed);
    // Given before anything is animated, so the player has the reward even if the popup is never
    // claimed.
    Rewarder::GiveReward(&Service<PlayerModel>(), _reward, prepared.TrackCategory, prepared.TrackSubcategory);

    // Stays locked until the bar is full, so that the opening is seen before the popup can be
    // claimed.
    _claimButton->SetInteractable(false);
    // Starts one win short: for 5 the bar stands at 4 and then fills to 5. `std::max` keeps the
    // start from falling below zero.
    _progressBar->Init(std::max(0, maxValue - 1), maxValue);
    Sequence(this).Wait(0.7f).Call([this, maxValue] {
        _progressBar->SetValueAnimated(maxValue,
                                       Bind(this,
                                            [this] {
                                                _chestParticles->Play();
                                                _claimButton->SetInteractable(true);
                                            }),
                                       0.5f);
    });
    // Needs `_reward`, from which the doubling is prepared.
    ShowDoubleButton();
    _resource->Setup(_reward.FirstElement());
}

void MultiplayerRewardPopupController::ShowDoubleButton() {
    const bool canDouble = DoubleRewardsButtonController::IsActive(AdsSource::DoubleRewardMultiplayer);
    _doubleRewardButton->Object().SetActive(canDouble);
    _description->SetTextKey(canDouble ? "tid_pvp_reward_popup_description"
                                       : "tid_pvp_reward_popup_description_no_ads");
    // Without a video the resource only moves to its other height. The return also skips the
    // button's setup and its subscription, which belong to the video alone.
    if (!canDouble) {
        Transform& place = _resource->GetTransform();
        const Vector3 position = place.LocalPosition();
        return place.SetLocalPosition({position.x, kHeightWithoutVideo, position.z});
    }
    RewardsAnimationConfig config(_reward, "", Tracking::CategoryMultiplayer, "chest");
    config.DoubleRewardConfig = DoubleRewardConfig{AdsSource::DoubleRewardMultiplayer};
    _doubleRewardButton->Init(config);
    _doubleRewardButton->VideoFinishedSuccessfully.Add(Bind(this, [this] { Claim(true); }));
}

// Grants nothing: a doubled claim only adds the button's second reward to what is displayed.
// `_onClosed` is taken out and handed to the next popup, so the lobby goes on after that one, and
// a second claim would have no callback left to pass on.
void MultiplayerRewardPopupController::Claim(bool isDoubled) {
    const ResourcePool shown = isDoubled ? _reward + _doubleRewardButton->SecondReward() : _reward;
    // Only then may an advert come.
    RewardImagePopupController::SpawnPopup(
        [shown, onClosed = std::exchange(_onClosed, nullptr)](RewardImagePopupController& popup) {
            popup.Init(shown, "bonus_words_chest_open", onClosed, false, true);
        });
    PopPopup(*this);
}

void MultiplayerRewardPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("resource", _resource);
    fields.Required("bar", _progressBar);
    fields.Required("claimButton", _claimButton);
    fields.Required("doubleButton", _doubleRewardButton);
    fields.Required("description", _description);
    fields.Required("particles", _chestParticles);
    fields.Operation<&MultiplayerRewardPopupController::OnClaim>("OnClaim", this);
}

} // namespace Lexmoor
