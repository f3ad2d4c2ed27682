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

std::int32_t HashOf(std::int64_t value) { return static_cast<std::int32_t>(value ^ (value >> 32)); }

std::int32_t RunHash(const FeatureSchedule& schedule, const SchedulePeriod& period) {
    std::int32_t hash = LXUtils::HashCombine(0, schedule.TimeSettingsHash);
    hash = LXUtils::HashCombine(hash, HashOf(period.Start));
    return LXUtils::HashCombine(hash, HashOf(period.End));
}

std::int32_t RunHash(const FeatureScheduleTimeHandler& handler) {
    return RunHash(*handler.Schedule, {handler.StartTimestamp, handler.EndTimestamp});
}

std::int32_t PreviousRunHash(const FeatureScheduleTimeHandler& handler) {
    return RunHash(*handler.Schedule, handler.Schedule->GetPreviousActivePeriod(handler.ScheduleTimestamp()));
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
    Stop();
    if (!_feature.IsActive())
        return;
    for (const auto& schedule : _schedules)
        _scheduleTimers.push_back({.Schedule = schedule});
    EvaluateSchedulesToFocus();
    if (const FeatureSchedule* last = LastSchedule())
        CheckPendingRewardsInLastSchedule(*last);
    _scheduler->Add(this, kUpdateInterval);
}

void FeatureScheduleManager::Stop() {
    _scheduler->Remove(this);
    _scheduleTimers.clear();
    _focused = {};
    _lastStatus = ScheduleStatus::NoSchedule;
}

void FeatureScheduleManager::EvaluateSchedulesToFocus() {
    using enum ScheduleStatus;
    _focused = {};
    for (FeatureScheduleTimeHandler& handler : _scheduleTimers) {
        // What the player has begun goes on, also where another run could begin by now.
        const std::int64_t now = handler.ScheduleTimestamp();
        const auto last = LastRunOf(*handler.Schedule);
        const auto [start, end] = last && now < last->End ? *last : handler.Schedule->GetClosestActivePeriod(now);
        handler.StartTimestamp = start;
        handler.EndTimestamp = end;
        handler.UpdateTimes();
        const ScheduleStatus status = GetScheduleStatus(handler);
        const ScheduleStatus focusedStatus = GetScheduleStatus(_focused);
        if (focusedStatus == Running)
            continue;
        // Of two that start together the first in the list, as if the game were started then.
        const bool isSooner = (focusedStatus != Incoming && focusedStatus != InPreview) ||
                              handler.RemainingTimeToStart < _focused.RemainingTimeToStart;
        if (status == Running || ((status == Incoming || status == InPreview) && isSooner))
            _focused = handler;
    }
}

FeatureScheduleManager::ScheduleStatus
FeatureScheduleManager::GetScheduleStatus(const FeatureScheduleTimeHandler& handler) const {
    using enum ScheduleStatus;
    if (!handler.Schedule)
        return NoSchedule;
    if (handler.Schedule->TimeMode == FeatureSchedule::TimeType::Server &&
        _session->Session() == Connectivity::SessionMode::Offline)
        return Unknown;
    const std::int64_t now = handler.ScheduleTimestamp();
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
    const auto schedule = _focused.Schedule;
    if (oldStatus == Running)
        ScheduleFinished();
    else if (oldStatus == InPreview)
        SchedulePreviewFinished();

    if (status == Running) {
        const std::int32_t hash = CurrentScheduleHashId();
        const std::int64_t start = _focused.StartTimestamp;
        const bool isLengthened = start > 0 && start == _storage.LastScheduleStart;
        const bool isNew = std::exchange(_storage.LastScheduleHashId, hash) != hash && !isLengthened;
        _storage.LastScheduleStart = start;
        if (isNew)
            NewScheduleStarted(*schedule);
        ScheduleStarted(*schedule, hash);
    } else if (status == InPreview) {
        SchedulePreviewStarted(*schedule);
    } else {
        if (status == Incoming)
            ScheduleIncoming(*schedule);
        EvaluateSchedulesToFocus();
    }
}

std::optional<SchedulePeriod> FeatureScheduleManager::LastRunOf(const FeatureSchedule& schedule) const {
    const std::int64_t start = _storage.LastScheduleStart;
    if (start <= 0 || start > schedule.Now())
        return {};
    const SchedulePeriod run = schedule.GetClosestActivePeriod(start);
    return run.Start == start ? std::optional(run) : std::nullopt;
}

std::int32_t FeatureScheduleManager::CurrentScheduleHashId() const { return _focused.Schedule ? RunHash(_focused) : 0; }

const FeatureSchedule* FeatureScheduleManager::TryGetScheduleWithHashId(std::int32_t hash) const {
    for (const FeatureScheduleTimeHandler& handler : _scheduleTimers)
        if (hash == RunHash(handler) || hash == PreviousRunHash(handler))
            return handler.Schedule.get();
    return nullptr;
}

const FeatureSchedule* FeatureScheduleManager::LastSchedule() const {
    if (const FeatureSchedule* schedule = TryGetScheduleWithHashId(_storage.LastScheduleHashId))
        return schedule;
    for (const FeatureScheduleTimeHandler& handler : _scheduleTimers) // its length was changed, or it began any time
        if (const auto last = LastRunOf(*handler.Schedule);
            last && last->Start >= handler.Schedule->GetPreviousActivePeriod(handler.ScheduleTimestamp()).Start)
            return handler.Schedule.get();
    return nullptr;
}

} // namespace Lexmoor
