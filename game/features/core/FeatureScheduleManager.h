#pragma once

// Follows one of a feature's schedules at a time, and tells when its run comes near, starts and ends.

#include "game/features/core/FeatureSchedule.h"

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Event.h"

#include <memory>
#include <optional>

namespace Brindle::Connectivity {
class ISessionWatcher;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

class Feature;
class FeatureStorageManager;

/// One schedule with its period. Without a schedule it stands for none.
struct FeatureScheduleTimeHandler {
    std::shared_ptr<const FeatureSchedule> Schedule;
    std::int64_t StartTimestamp = 0;
    std::int64_t EndTimestamp = 0;

    // As of the last `UpdateTimes`.
    std::int64_t RemainingActiveTime = 0;
    std::int64_t RemainingTimeToStart = 0;
    std::int64_t RemainingPreviewTime = 0;

    /// Now, on the schedule's clock; without a schedule on the local one.
    std::int64_t ScheduleTimestamp() const;
    void UpdateTimes();
};

class FeatureScheduleManager : public Scheduler::IUpdateable, public Dependency::IInjectable {
public:
    enum class ScheduleStatus { NoSchedule, Incoming, InPreview, Running, Finished, Unknown };

    FeatureScheduleManager(const Feature& feature, FeatureStorageManager& storage)
        : _feature(feature), _storage(storage) {}

    Event<const FeatureSchedule&> ScheduleIncoming;
    Event<const FeatureSchedule&> SchedulePreviewStarted;
    /// At every load during a run, with the run's hash.
    Event<const FeatureSchedule&, std::int32_t> ScheduleStarted;
    /// At a load: the last run that the player saw may have something left to collect.
    Event<const FeatureSchedule&> CheckPendingRewardsInLastSchedule;
    /// Once for each run, before `ScheduleStarted`.
    Event<const FeatureSchedule&> NewScheduleStarted;
    Event<> SchedulePreviewFinished;
    Event<> ScheduleFinished;

    bool IsScheduleRunning() const { return _lastStatus == ScheduleStatus::Running; }
    bool IsScheduleInPreview() const { return _lastStatus == ScheduleStatus::InPreview; }

    // Of the schedule that it follows; 0 without one.
    std::int64_t ScheduleTimestamp() const { return _focused.ScheduleTimestamp(); }
    std::int64_t ScheduleStartTimestamp() const { return _focused.StartTimestamp; }
    std::int64_t ScheduleEndTimestamp() const { return _focused.EndTimestamp; }
    std::int64_t RemainingScheduleSeconds() const { return _focused.RemainingActiveTime; }
    std::int64_t RemainingSchedulePreviewSeconds() const { return _focused.RemainingPreviewTime; }
    /// To the end of the run, else to the end of the preview.
    std::int64_t RemainingActiveScheduleSeconds() const {
        return IsScheduleRunning() ? RemainingScheduleSeconds() : RemainingSchedulePreviewSeconds();
    }
    std::int32_t CurrentScheduleHashId() const;

    /// The schedule whose closest or previous period has this hash, or none.
    const FeatureSchedule* TryGetScheduleWithHashId(std::int32_t hash) const;
    /// The schedule of the last run that the player saw start, while that is its closest or previous one.
    const FeatureSchedule* LastSchedule() const;

    /// From the feature's table. Counts from the next load on. A row from which `readRun` raises is left out.
    void SetConfig(const AttrDic& featureConfig, const std::function<void(const AttrDic& row)>& readRun);
    const std::vector<std::shared_ptr<const FeatureSchedule>>& Schedules() const { return _schedules; }

    void OnAfterGameWasLoaded();
    /// Until the next load nothing runs, and nothing is told.
    void Stop();

    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    ScheduleStatus GetScheduleStatus(const FeatureScheduleTimeHandler& handler) const;
    /// The last run that the player saw start, if it is one of this schedule's. Its length is the table's of today.
    std::optional<SchedulePeriod> LastRunOf(const FeatureSchedule& schedule) const;
    void EvaluateSchedulesToFocus();

    const Feature& _feature;
    FeatureStorageManager& _storage;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    Connectivity::ISessionWatcher* _session = nullptr;

    std::vector<std::shared_ptr<const FeatureSchedule>> _schedules;
    std::vector<FeatureScheduleTimeHandler> _scheduleTimers;
    FeatureScheduleTimeHandler _focused;
    ScheduleStatus _lastStatus = ScheduleStatus::NoSchedule;
};

} // namespace Lexmoor
