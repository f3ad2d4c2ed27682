/*
 * Joins a feature to its schedule: when a run comes near or starts, its data is taken over and its
 * pictures and figures are requested. The schedule's events drive this, so the subscriptions are
 * made in the constructor, before any load can raise them.
 */
#include "game/features/core/ScheduledFeature.h"

#include "game/ui/loading/SkeletalLoader.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {

ScheduledFeature::ScheduledFeature() {
    Schedule.ScheduleIncoming.Add(Bind<&ScheduledFeature::TakeRunAndItsAssets>(this));
    Schedule.SchedulePreviewStarted.Add(Bind<&ScheduledFeature::TakeRunAndItsAssets>(this));
    Schedule.ScheduleStarted.Add(
        [this](const FeatureSchedule& schedule, std::int32_t) { TakeRunAndItsAssets(schedule); });
    // Takes the data without requesting pictures. A run that starts or comes near later replaces
    // it.
    Schedule.CheckPendingRewardsInLastSchedule.Add(Bind<&ScheduledFeature::TakeRun>(this));
}

void ScheduledFeature::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_assets);
    Schedule.InjectMembers(injector);
    Feature::InjectMembers(injector);
}

void ScheduledFeature::SetConfig(const AttrDic& featureConfig, const AttrDic&) {
    // SetRun is tried on each row while the table is read, so a row from which it raises is left
    // out.
    Schedule.SetConfig(featureConfig, [this](const AttrDic& row) { SetRun(row); });
    _run.reset();
    // Wipes what the last row tried has left, as no run is taken yet.
    SetRun({});
}

Routine ScheduledFeature::AfterGameWasLoaded() {
    _isGameLoaded = true;
    Schedule.OnAfterGameWasLoaded();
    co_return;
}

void ScheduledFeature::OnGameWillRestart() {
    _isGameLoaded = false;
    Schedule.Stop();
}

void ScheduledFeature::TakeRun(const FeatureSchedule& schedule) {
    _run = schedule.FullData;
    SetRun(schedule.FullData);
}

bool ScheduledFeature::HasTakenLastRun() const {
    const FeatureSchedule* last = Schedule.LastSchedule();
    return last && HasTaken(*last);
}

void ScheduledFeature::TakeRunAndItsAssets(const FeatureSchedule& schedule) {
    // Comes first, so that the pictures and figures asked for below are those of this run.
    TakeRun(schedule);
    _assets->DownloadPngAsyncRequestAndForget(CardBackground());
    for (const std::string& picture : RunPictures())
        _assets->DownloadPngAsyncRequestAndForget(picture);
    for (const SkeletalAssetData& figure : RunFigures())
        figure.PreDownloadAssets(*_assets);
}

bool ScheduledFeature::AreAllAssetsDownloaded() const {
    // False until a run is taken. An empty list of pictures or figures holds nothing up.
    return _run && _assets->IsPngDownloaded(CardBackground()) &&
           std::ranges::all_of(RunPictures(),
                               [this](const auto& picture) { return _assets->IsPngDownloaded(picture); }) &&
           std::ranges::all_of(RunFigures(), &SkeletalAssetData::AreAllAssetsDownloaded);
}

// None by default, for features without figures.
std::vector<SkeletalAssetData> ScheduledFeature::RunFigures() const { return {}; }

} // namespace Lexmoor
