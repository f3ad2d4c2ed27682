#include "game/model/dates/WallClock.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

/// The clock may be set, and jumps while the computer sleeps. So nobody waits for the end of the minute.
constexpr float kInterval = 1;

} // namespace

void WallClock::InjectMembers(Dependency::Injector& injector) { injector.Required(_scheduler); }

void WallClock::OnGameWasLoaded() { _scheduler->Add(this, kInterval); }

void WallClock::Dispose() { _scheduler->Remove(this); }

void WallClock::Update() {
    const std::int64_t minute = DateUtils::NowLocalTimestamp() / 60;
    if (std::exchange(_minute, minute) == minute)
        return;
    if (const Dates today; std::exchange(_today, today) != today)
        OnNewDay();
    OnNewMinute();
}

} // namespace Lexmoor
