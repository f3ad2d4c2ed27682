/*
 * Turns an achievement's button into a rewarded video and keeps the button's state in step with
 * it. The manager builds the guides when the game was loaded and drops them before a restart. A
 * guide works out its state from the cooldown, the cap and the loaded video, and does so again
 * when the placement changes, a cooldown ends or a video was watched. A watched video then raises
 * the VIDEO_ADS progress by 1.
 */
#include "game/rewards/achievements/AchievementGuides.h"

#include "game/contracts/adverts/Adverts.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/achievements/AchievementsModel.h"
#include "game/ui/parts/RewardedVideo.h"
#include "game/ui/popups/ConfirmationPopupController.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Lexmoor {
namespace {

/// Every video that is watched to its end counts one.
class AchievementGuideVideoAd : public AchievementGuide {
public:
    AchievementGuideVideoAd(IAchievementsModel& achievements, AchievementPtr achievement)
        : _achievements(achievements), _achievement(std::move(achievement)) {
        _cooldownFinished = _achievement->AchievementInProgressCooldownFinished.Subscribe([this] {
            UpdateState(State::READY_TO_ACTIVATE);
            DefineInitialState();
        });
    }

    // The order decides: a cooldown hides the cap, and the cap hides a video that is already
    // loaded. A load is started only when none of these applies.
    void DefineInitialState() override {
        if (_achievement->IsProgressCooldownCountdownState())
            UpdateState(State::COOLDOWN);
        else if (Videos().IsRewardedVideoCapped(kSource))
            UpdateState(State::INACTIVE);
        else if (Videos().IsVideoLoaded(kSource))
            UpdateState(State::READY_TO_ACTIVATE);
        else
            Load();
    }

    void StartAchievementGuide() override {
        // The cap is asked for anew, as it may have been reached since the state was set; cooldown
        // and loading come from the stored state. An INACTIVE guide that is not capped goes on to
        // Play.
        if (Videos().IsRewardedVideoCapped(kSource))
            UpdateState(State::INACTIVE, "achievement_video_ads_no_ads_description");
        else if (GuideState() == State::COOLDOWN)
            ExplainCooldown();
        else if (GuideState() == State::LOADING)
            UpdateState(State::LOADING, "achievement_video_ads_loading_ads_description");
        else
            Play();
    }

private:
    static constexpr AdsSource kSource = AdsSource::Achievement;

    static void ExplainCooldown() {
        ConfirmationPopupController::SpawnNotice("achievement_cooldown_title", "achievement_cooldown_description",
                                                 "achievement_cooldown_got_it_btn");
    }

    void Load() {
        UpdateState(State::LOADING);
        // Subscribing before the load is requested lets the guide hear a change made during that
        // call. A placement that is already loading is not asked again.
        const AdPlacement* placement = FollowVideos();
        if (placement && placement->State() != PlacementState::Loading)
            Videos().LoadRewardedVideo(kSource);
        if (placement && placement->State() == PlacementState::NotReady) // a load has failed; the next one comes later
            UpdateState(State::INACTIVE);
    }

    void Play() {
        FollowVideos();
        _video.Play(kSource, [this] { OnVideoWatched(); });
    }

    AdPlacement* FollowVideos() {
        AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(kSource);
        if (!placement)
            return nullptr;
        // Load and Play both come through here, so the assignment replaces the subscription of an
        // earlier call.
        _placementChanged = placement->StateChanged.Subscribe([this](auto&&...) { DefineInitialState(); });
        _error = Videos().OnError.Subscribe([this] {
            if (Videos().IsVideoLoaded(kSource)) // the player has skipped the last one
                DefineInitialState();
            else
                UpdateState(State::INACTIVE);
        });
        return placement;
    }

    void OnVideoWatched() {
        // Counted first, so that the state worked out next takes the new progress into account.
        _achievements.IncreaseAchievementProgress(AchievementType::VIDEO_ADS, 1);
        DefineInitialState();
    }

    IAchievementsModel& _achievements;
    AchievementPtr _achievement;
    RewardedVideo _video;
    Subscription _cooldownFinished;
    Subscription _placementChanged;
    Subscription _error;
};

} // namespace

void AchievementGuide::UpdateState(State state, const std::string& notificationKey) {
    // Stored before the event, so a listener that asks GuideState gets the new state. The event is
    // raised even for an unchanged state, which lets a press during loading show its text.
    _state = state;
    UpdateGuideState(state, notificationKey);
}

void AchievementsGuideManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_achievements); // so they hear first that the game was loaded
    injector.Required(_appEvents);
    injector.Initializer<&AchievementsGuideManager::OnDependencyReady>(this);
}

void AchievementsGuideManager::OnDependencyReady() {
    _appEvents->GameWasLoaded().Add(0, Bind<&AchievementsGuideManager::CreateGuides>(this));
    _appEvents->GameWillRestart().Add(0, [this] { _achievementGuides.clear(); });
}

void AchievementsGuideManager::CreateGuides() {
    // Destroys the earlier guides, so a pointer from GuideOf must not be kept across this call.
    // Without a VIDEO_ADS achievement the map stays empty and StartGuide does nothing.
    _achievementGuides.clear();
    if (const AchievementPtr videos = _achievements->GetAchievementByType(AchievementType::VIDEO_ADS))
        _achievementGuides[AchievementType::VIDEO_ADS] =
            std::make_unique<AchievementGuideVideoAd>(*_achievements, videos);
}

AchievementGuide* AchievementsGuideManager::GuideOf(AchievementType type) const {
    const auto found = _achievementGuides.find(type);
    return found == _achievementGuides.end() ? nullptr : found->second.get();
}

void AchievementsGuideManager::StartGuide(const AchievementModel& achievement) const {
    if (AchievementGuide* guide = GuideOf(achievement.Type()))
        guide->StartAchievementGuide();
}

} // namespace Lexmoor
