#pragma once

// The rules of the prize wheels: what lies on a wheel, what a spin draws and pays, and when tickets come.
//
//     _wheel->GenerateNewRewards(theme, 8);                                     // raises RewardsUpdated: show it
//     const auto slot = _wheel->GetRandomRewardFromThePool(WheelSection::Free); // turn to it
//     _wheel->GiveReward(*theme, *slot);                                        // takes the ticket, pays `GivenReward`
//
// `SpinningWheelController` does all this on a screen.

#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/features/Features.h"
#include "game/rewards/wheel/SpinningWheelPlayerModel.h"

#include "framework/dependency/IInjectable.h"
#include "framework/ui/tutorials/ITutorialManagerModel.h"

namespace Lexmoor {

/// The ticket that comes back after a while, and the spins for videos.
class FreeSpinningWheelTicketsManager : public Object,
                                        public IFreeSpinningWheelTicketsManager,
                                        public Dependency::IInjectable {
public:
    std::int64_t TimeLeftToNextFreeSpin() const override;
    std::int64_t TimeLeftToFillUpWatchAdAvailable() const override;

    void CheckIfFreeSpinAvailable();
    /// The wheels get new rewards with it.
    void GiveTicket() override;
    /// The day's videos are there again, once their time has come.
    void CheckFillUpWatchAdAvailable();

    void InjectMembers(Dependency::Injector& injector) override;

private:
    SpinningWheelModel* _model = nullptr;
    SpinningWheelPlayerModel* _saved = nullptr;
    PlayerModel* _player = nullptr;
    SpinningWheelManager* _wheel = nullptr;
    IRewardedAdsManager* _ads = nullptr;
    IAdsGlobals* _adsGlobals = nullptr;
};

class SpinningWheelManager : public Object, public Dependency::IInjectable {
public:
    static constexpr char FREE_WHEEL_TUTORIAL_ID[] = "free_wheel_intro_tutorial";
    static constexpr char PREMIUM_WHEEL_TUTORIAL_ID[] = "premium_wheel_intro_tutorial";

    /// The new slots.
    Event<const SpinningWheelLayout&> RewardsUpdated;

    // None while there is no such wheel.
    SpinningWheelThemePtr ActiveTheme() const { return _model->GetActiveTheme(); }
    SpinningWheelThemePtr VipTheme() const { return _model->GetVipTheme(); }
    ResourceType ActiveTicket() const;
    static ResourceType GetTicketType(const SpinningWheelTheme& theme);

    /// Whether the player holds that wheel's ticket. False without a theme, which is logged.
    bool CanSpin(const SpinningWheelThemePtr& theme) const;
    bool CanWatchAd() const;
    bool IsFreeWheelTutorialCompleted() const { return HasCompleted(FREE_WHEEL_TUTORIAL_ID); }
    bool IsPremiumWheelTutorialCompleted() const { return HasCompleted(PREMIUM_WHEEL_TUTORIAL_ID); }
    bool IsPremiumWheelUnlocked() const;
    bool CanAutoSurfaceFreeSpinWheelPopup(bool fastPlay) const;

    /// A wheel keeps its slots until the next free ticket.
    void GenerateNewRewards(SpinningWheelThemePtr theme, int rewardSlots);
    /// For the wheel on the screen, after its slots were forgotten.
    void RegenerateRewards();
    const SpinningWheelLayout& GetRewardList() const;
    /// The theme that the slots are for.
    const SpinningWheelThemePtr& CurrentTheme() const { return _theme; }

    /// None without slots. A spin that was cut short lands on the same slot again.
    SpinningWheelEntryPtr GetRandomRewardFromThePool(WheelSection section);
    /// Takes a ticket and pays the slot's reward; whether the slot has a further one. Without a ticket nothing happens.
    bool GiveReward(const SpinningWheelTheme& theme, SpinningWheelEntry& reward);
    /// What the last spin paid: a slot may hold draws, and its reward changes with each win.
    const ResourcePool& GivenReward() const { return _givenReward; }
    WheelSection LastSection() const { return _lastSection; }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    bool HasCompleted(const char* tutorial) const;
    SpinningWheelEntryPtr NextReward();

    SpinningWheelModel* _model = nullptr;
    SpinningWheelPlayerModel* _saved = nullptr;
    PlayerModel* _player = nullptr;
    IRewardedAdsManager* _ads = nullptr;
    IGachaFeature* _gacha = nullptr;
    Tutorial::ITutorialManagerModelSource* _tutorials = nullptr;

    SpinningWheelThemePtr _theme;
    int _rewardSlots = 0;
    WheelSection _lastSection = WheelSection::Free;
    ResourcePool _givenReward;
};

enum class SpinningWheelTrackingOpenSource { DailyTicket, SagaMap, EndLevel };
ENUM_NAMES(SpinningWheelTrackingOpenSource, DailyTicket, SagaMap, EndLevel)

enum class SpinningWheelTrackingSpinningSource { DailyTicket, VideoAd, Trivia, PremiumTicket };
ENUM_NAMES(SpinningWheelTrackingSpinningSource, DailyTicket, VideoAd, Trivia, PremiumTicket)

namespace SpinningWheelTracking {

void TrackOpenUI(SpinningWheelTrackingOpenSource source);
void TrackSpinStart(SpinningWheelTrackingSpinningSource source);
void TrackRewardGiven(const ResourcePool& reward);

} // namespace SpinningWheelTracking
} // namespace Lexmoor
