#pragma once

// A feature that runs from time to time. Its table has a row for each schedule, and the row also says what that run
// looks like:
//
//     "schedule": [{"time_mode": "local", "settings": {...}, "card_background": "cat_card", "milestones": [...]}]

#include "game/features/core/Feature.h"
#include "game/features/core/FeatureScheduleManager.h"

#include <optional>

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}

namespace Lexmoor {

class SkeletalAssetData;

class ScheduledFeature : public Feature,
                         public FeatureStorageManager,
                         public AppEvents::IAfterGameWasLoadedListener,
                         public AppEvents::IGameWillRestartListener,
                         public Dependency::IDisposable {
public:
    ScheduledFeature();

    /// Who listens to it hears of a run when the feature has taken that run's row.
    FeatureScheduleManager Schedule{*this, *this};

    // Of the run that it follows. An event keeps its last one until the next preview, or for longer if that has left
    // something to collect. Empty before the first.
    std::string TidEventTitle() const { return RunText("tid_event_title"); }
    std::string CardConfig() const { return RunText("card_config"); }
    std::string CardBackground() const { return RunText("card_background"); }
    std::string MainScreenDesc() const { return RunText("main_screen_desc"); }
    std::string MainScreenPreviewDesc() const { return RunText("main_screen_preview_desc"); }
    std::string RepetitionConfigId() const { return RunText("repetition_config"); }

    /// There is a run, and all that it shows is on the device.
    bool AreAllAssetsDownloaded() const;

    int AfterGameWasLoadedPriority() const override { return 1; }
    Routine AfterGameWasLoaded() override;
    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override;
    void Dispose() override { Schedule.Stop(); }
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    /// Analytics hear of nothing while the game restarts.
    bool IsGameLoaded() const { return _isGameLoaded; }

    /// Overrides call it last, since it tries `SetRun` with each run's row.
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;
    /// Replaces all that an earlier run's row said.
    virtual void SetRun(const AttrDic& row) = 0;
    // What the run needs beside the card's background. They are fetched ahead; an empty name counts as present.
    virtual std::vector<std::string> RunPictures() const { return {}; }
    virtual std::vector<SkeletalAssetData> RunFigures() const;

    void TakeRun(const FeatureSchedule& schedule);
    bool HasTaken(const FeatureSchedule& schedule) const { return _run == schedule.FullData; }
    /// The run is the last one that began, whose progress the player has. False while the next one is on its way.
    bool HasTakenLastRun() const;
    AssetBundlesClient::AssetBundleManager& Assets() const { return *_assets; }

private:
    std::string RunText(const char* key) const { return _run ? _run->GetValue(key).ToString() : std::string(); }
    void TakeRunAndItsAssets(const FeatureSchedule& schedule);

    std::optional<AttrDic> _run;
    bool _isGameLoaded = false;
    AssetBundlesClient::AssetBundleManager* _assets = nullptr;
};

} // namespace Lexmoor
