#pragma once

// Follows one of a feature's schedules at a time, and tells when its run comes near, starts and ends.

#include "game/features/core/FeatureSchedule.h"

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Event.h"

#include <memory>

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
    void SetPeriod(const SchedulePeriod& period) {
        StartTimestamp = period.Start;
        EndTimestamp = period.End;
    }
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

    /// That it follows, or none.
    const FeatureSchedule* CurrentSchedule() const { return _focused.Schedule.get(); }
    /// Of the last run that the player saw start; none if another one has begun and ended since.
    const FeatureSchedule* LastSchedule() const { return _last.Schedule.get(); }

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
    FeatureScheduleTimeHandler FindLastRun() const;
    bool FollowsLastRun() const;
    void EvaluateSchedulesToFocus();

    const Feature& _feature;
    FeatureStorageManager& _storage;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    Connectivity::ISessionWatcher* _session = nullptr;

    std::vector<std::shared_ptr<const FeatureSchedule>> _schedules;
    std::vector<FeatureScheduleTimeHandler> _scheduleTimers;
    FeatureScheduleTimeHandler _focused;
    /// That the player saw start.
    FeatureScheduleTimeHandler _last;
    ScheduleStatus _lastStatus = ScheduleStatus::NoSchedule;
};

} // namespace Lexmoor
