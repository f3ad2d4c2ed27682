#pragma once

// Adverts that nobody sees, for trying what the game does around them. They load, run and end by the clock, without any
// network; only audio adverts are real. To switch them on, list `SimulatedAdvertsInstaller { }` among the global
// installers.

#include "game/adverts/gateway/GameVideoAdsManager.h"

#include "framework/dependency/Installer.h"

#include "engine/base/Routine.h"

namespace Brindle::AdminPanel {
class IDebugDevicePrefs;
}
namespace Brindle::Ads::Legacy {
class LegacyAdsTracker;
}
namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Lexmoor {

class SimulatedAdvertsInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

class GameVideoAdsManagerEmpty : public GameVideoAdsManager {
public:
    // Loads and shows of rewarded videos also fail on demand: `IDebugDevicePrefs`.

    /// Rewarded videos end without their reward.
    bool SimulateRewardFail = false;
    /// A rewarded video has ended some seconds before its reward comes.
    bool SendShowRewardedAddSignalFirst = false;

    AdTypeState InterstitialAdState() const override { return _interstitials; }
    AdTypeState RewardedAdsState() const override { return _rewarded; }
    AdTypeState BannerState() const override { return _banner; }
    AdTypeState SurveyWallState() const override { return AdTypeState::Idle; }

    void LoadInterstitialVideo(AdsSource source) override;
    void PlayInterstitialVideo(AdsSource source) override;
    void LoadRewardedVideo(AdsSource source) override;
    void PlayRewardedVideo(AdsSource source) override;
    bool HasRewardedVideoAvailable(AdPlacement&) const override { return true; }
    void ShowBanner(AdsSource source) override;
    void HideBanner(AdsSource source) override;

    void LoadSurveyWall(AdsSource) override {}
    bool IsSurveyWallReady(AdsSource) const override { return true; }
    void ShowSurveyWall(AdsSource source) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void ListenToNetworks() override {}
    void OnInjected();

    Routine LoadInterstitial(AdPlacement& placement);
    Routine PlayInterstitial(AdPlacement& placement);
    Routine LoadRewarded(AdPlacement& placement);
    Routine PlayRewarded(AdPlacement& placement);
    Routine LoadBanner();

    void Reward();
    void EndRewarded(AdPlacement& placement);
    void EndLoad(const char* type, AdPlacement& placement, double seconds) const;
    static void Change(AdTypeState& state, AdTypeState newState, const StateEvent& changed);

    Scheduler::IRoutineRunner* _routines = nullptr;
    AdminPanel::IDebugDevicePrefs* _debugDevicePrefs = nullptr;
    Ads::Legacy::LegacyAdsTracker* _adsTracker = nullptr;

    AdTypeState _interstitials = AdTypeState::Idle;
    AdTypeState _rewarded = AdTypeState::Idle;
    AdTypeState _banner = AdTypeState::Idle;
};

} // namespace Lexmoor
