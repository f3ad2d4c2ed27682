/*
 * Chooses one run among a feature's schedules, follows it by the clock and raises events when its
 * status changes. A load finds the last started run from the stored hash and start, picks the run
 * to focus on and then lets the scheduler call Update. Update compares the focused run's status
 * with the one before, and chooses anew when it is neither running nor in preview. A run counts as
 * new only if it differs from the last one, so a reload in the middle of a run raises
 * ScheduleStarted again but not NewScheduleStarted.
 */
#include "game/features/core/FeatureScheduleManager.h"

#include "game/features/core/Feature.h"
#include "game/model/config/TableRows.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/utils/LXUtils.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

constexpr float kUpdateInterval = 0.25f;

// Folds the upper half into the lower one. A value from 0 to 2147483647 has an empty upper half
// and comes out unchanged.
std::int32_t HashOf(std::int64_t value) { return static_cast<std::int32_t>(value ^ (value >> 32)); }

// The result is stored and compared at later loads, so another order or another ingredient here
// would make a stored run recognisable by its start alone.
std::int32_t RunHash(const FeatureSchedule& schedule, const SchedulePeriod& period) {
    std::int32_t hash = LXUtils::HashCombine(0, schedule.TimeSettingsHash);
    hash = LXUtils::HashCombine(hash, HashOf(period.Start));
    return LXUtils::HashCombine(hash, HashOf(period.End));
}

} // namespace

std::int64_t FeatureScheduleTimeHandler::ScheduleTimestamp() const {
    return Schedule ? Schedule->Now() : DateUtils::NowLocalTimestamp();
}

void FeatureScheduleTimeHandler::UpdateTimes() {
    if (!Schedule)
        return;
    const std::int64_t now = ScheduleTimestamp();
    const auto left = [](std::int64_t seconds) { return std::max<std::int64_t>(0, seconds); };
    // Before the start this stays at the full length. With a run from 1000 to 1600 and a preview
    // of 60, at 900 it gives 600 active, 100 to start and 60 of preview; at 970 the preview is
    // down to 30.
    RemainingActiveTime = left(std::min(EndTimestamp - StartTimestamp, EndTimestamp - now));
    RemainingTimeToStart = left(StartTimestamp - now);
    RemainingPreviewTime = left(std::min(RemainingTimeToStart, Schedule->PreviewTimeSeconds));
}

void FeatureScheduleManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_scheduler);
    injector.Required(_session);
}

void FeatureScheduleManager::SetConfig(const AttrDic& featureConfig,
                                       const std::function<void(const AttrDic& row)>& readRun) {
    const Attr schedules = RequiredEntry(featureConfig, "schedule");
    _schedules.clear();
    ForEachRow("schedule", schedules, [&](const AttrDic& row) {
        readRun(row);
        _schedules.push_back(std::make_shared<const FeatureSchedule>(row));
    });
}

void FeatureScheduleManager::OnAfterGameWasLoaded() {
    // Clears what an earlier load left behind, so that timers don't pile up.
    Stop();
    if (!_feature.IsActive())
        return;
    for (const auto& schedule : _schedules)
        _scheduleTimers.push_back({.Schedule = schedule});
    // Must come before the evaluation, which lets a last run that is still on keep its period.
    _last = FindLastRun();
    EvaluateSchedulesToFocus();
    if (_last.Schedule)
        CheckPendingRewardsInLastSchedule(*_last.Schedule);
    _scheduler->Add(this, kUpdateInterval);
}

void FeatureScheduleManager::Stop() {
    _scheduler->Remove(this);
    _scheduleTimers.clear();
    // What is stored stays, so FindLastRun can restore the last run at the next load. No event is
    // raised for a run that is cut off here.
    _focused = _last = {};
    _lastStatus = ScheduleStatus::NoSchedule;
}

void FeatureScheduleManager::EvaluateSchedulesToFocus() {
    using enum ScheduleStatus;
    _focused = {};
    for (FeatureScheduleTimeHandler& handler : _scheduleTimers) {
        const std::int64_t now = handler.ScheduleTimestamp();
        // What the player has begun goes on, also where another run could begin by now.
        if (handler.Schedule == _last.Schedule && _last.StartTimestamp <= now && now < _last.EndTimestamp)
            handler = _last;
        else
            handler.SetPeriod(handler.Schedule->GetClosestActivePeriod(now));
        // Has to precede GetScheduleStatus, which tells Incoming from InPreview by the remaining
        // time.
        handler.UpdateTimes();
        const ScheduleStatus status = GetScheduleStatus(handler);
        const ScheduleStatus focusedStatus = GetScheduleStatus(_focused);
        if (focusedStatus == Running)
            continue;
        // Of two that start together the first in the list, as if the game were started then.
        const bool isSooner = (focusedStatus != Incoming && focusedStatus != InPreview) ||
                              handler.RemainingTimeToStart < _focused.RemainingTimeToStart;
        // A running schedule beats a waiting one, and the first running one in the list stays.
        // Finished and Unknown ones are not taken.
        if (status == Running || ((status == Incoming || status == InPreview) && isSooner))
            _focused = handler;
    }
}

FeatureScheduleManager::ScheduleStatus
FeatureScheduleManager::GetScheduleStatus(const FeatureScheduleTimeHandler& handler) const {
    using enum ScheduleStatus;
    if (!handler.Schedule)
        return NoSchedule;
    // Without a session the server's clock isn't relied on, so the run counts neither as running
    // nor as finished.
    if (handler.Schedule->TimeMode == FeatureSchedule::TimeType::Server &&
        _session->Session() == Connectivity::SessionMode::Offline)
        return Unknown;
    const std::int64_t now = handler.ScheduleTimestamp();
    // Needs a handler with updated times. With a preview of 60, 61 seconds to go is Incoming and
    // 60 is InPreview. The end itself no longer belongs to the run.
    if (now < handler.StartTimestamp)
        return handler.Schedule->PreviewTimeSeconds < handler.RemainingTimeToStart ? Incoming : InPreview;
    return now < handler.EndTimestamp ? Running : Finished;
}

void FeatureScheduleManager::Update() {
    using enum ScheduleStatus;
    _focused.UpdateTimes();
    const ScheduleStatus status = GetScheduleStatus(_focused);
    if (status == _lastStatus)
        return;
    const ScheduleStatus oldStatus = std::exchange(_lastStatus, status);
    // The copy keeps the schedule alive for the events below, even if a listener changes the
    // focus.
    const auto schedule = _focused.Schedule;
    if (oldStatus == Running)
        ScheduleFinished();
    else if (oldStatus == InPreview)
        SchedulePreviewFinished();

    if (status == Running) {
        // Taken before the stored hash is overwritten, since a run that goes on keeps the stored
        // one.
        const std::int32_t hash = CurrentScheduleHashId();
        _storage.LastScheduleStart = _focused.StartTimestamp;
        // The hash and the last run are set before the event, so its listeners already see this
        // run as the last one.
        if (!FollowsLastRun()) {
            _storage.LastScheduleHashId = hash;
            _last = _focused;
            NewScheduleStarted(*schedule);
        }
        ScheduleStarted(*schedule, hash);
    } else if (status == InPreview) {
        SchedulePreviewStarted(*schedule);
    } else {
        if (status == Incoming)
            ScheduleIncoming(*schedule);
        // After a run ends, this picks the next one, and the following Update reports it as a
        // change from Finished.
        EvaluateSchedulesToFocus();
    }
}

/// A run is known by its start and end. Where the table has changed its length since, its start is enough.
FeatureScheduleTimeHandler FeatureScheduleManager::FindLastRun() const {
    FeatureScheduleTimeHandler found;
    const std::int64_t lastStart = _storage.LastScheduleStart;
    for (const auto& schedule : _schedules) {
        const SchedulePeriod previous = schedule->GetPreviousActivePeriod(schedule->Now());
        const SchedulePeriod closest = schedule->GetClosestActivePeriod(schedule->Now());
        for (const SchedulePeriod& run : {closest, previous, schedule->GetClosestActivePeriod(lastStart)}) {
            const bool isSame = RunHash(*schedule, run) == _storage.LastScheduleHashId;
            const bool isSimilar = lastStart > 0 && run.Start == lastStart && !found.Schedule;
            // Drops a run older than the schedule's previous one: with runs starting at 1000 and
            // 2000, one from 500 is no longer the last. A matching hash ends the search, while a
            // match by start is only kept in case no hash fits.
            if ((!isSame && !isSimilar) || run.Start < previous.Start || run.Start > closest.Start)
                continue;
            found.Schedule = schedule;
            found.SetPeriod(run);
            if (isSame)
                return found;
        }
    }
    return found;
}

// Also true when both are empty, so CurrentScheduleHashId asks for a schedule first. The end is
// left out, which lets a run whose length has changed keep its stored hash.
bool FeatureScheduleManager::FollowsLastRun() const {
    return _focused.Schedule == _last.Schedule && _focused.StartTimestamp == _last.StartTimestamp;
}

std::int32_t FeatureScheduleManager::CurrentScheduleHashId() const {
    return !_focused.Schedule ? 0
           : FollowsLastRun() ? _storage.LastScheduleHashId
                              : RunHash(*_focused.Schedule, {_focused.StartTimestamp, _focused.EndTimestamp});
}

} // namespace Lexmoor
