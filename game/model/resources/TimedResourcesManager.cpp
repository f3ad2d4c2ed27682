/*
 * Charges a player's timed resource by the clock: a stored timestamp marks how far time has been
 * charged, and charging takes what has passed since and moves the stamp. Loading the game and
 * coming back from the background charge the gap in one tracked step. In play the scheduler's tick
 * charges without tracking and adds to a sum, which is reported once when the balance reaches
 * zero. A gain runs through the same stamp, so that new time doesn't pay for the past.
 */
#include "game/model/resources/TimedResourcesManager.h"

#include "game/model/ModelTracking.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/platform/admin/DebugDevicePrefs.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

constexpr ResourceType kTimed = ResourceType::TIMED_NO_ADS;

// The preferences are an optional service; without them the server's time counts.
bool IsTimeFaked() {
    const auto* prefs = FindService<AdminPanel::IDebugDevicePrefs>();
    return prefs && prefs->FakeTimestampEnabled();
}

std::int64_t NowTimestamp() { return IsTimeFaked() ? DateUtils::NowLocalTimestamp() : DateUtils::NowServerTimestamp(); }

/// A clock that was set back has stood still.
std::int64_t SecondsSince(std::int64_t timestamp) {
    // Read once, so that the bound and the subtraction agree. With now at 1000, a stamp of 1200 is
    // cut to 1000 and gives 0; a stamp of 0 gives 1000, which callers must cap by what the player
    // holds.
    const std::int64_t now = NowTimestamp();
    return now - std::min(std::max<std::int64_t>(timestamp, 0), now);
}

} // namespace

void TimedResourcesManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_scheduler);
    injector.Required(_appEvents);
    injector.Initializer<&TimedResourcesManager::OnDependencyReady>(this);
}

void TimedResourcesManager::OnDependencyReady() {
    _appEvents->GameWasLoaded().Add(0, Bind<&TimedResourcesManager::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(0, Bind<&TimedResourcesManager::OnGameWillRestart>(this));
    _appEvents->WasOnBackground().Add(1, Bind<&TimedResourcesManager::OnWasOnBackground>(this));
    _player->Resources().Gain.Add(Bind<&TimedResourcesManager::OnGain>(this));
}

void TimedResourcesManager::OnGameWasLoaded() {
    _isLoaded = true;
    CatchUp("temporarily_resource_load");
}

void TimedResourcesManager::OnGameWillRestart() {
    // From here until the next load, returning from the background charges nothing, and a gain
    // settles the old time itself.
    _isLoaded = false;
    Stop();
}

void TimedResourcesManager::OnWasOnBackground() {
    if (_isLoaded)
        CatchUp("temporarily_resource_on_background");
}

void TimedResourcesManager::OnGain(const std::string& name, std::int64_t amount) {
    if (name != LXResourcesUtils::ResourceTypeToName(kTimed))
        return;
    // The stamp of time that ran out long ago would eat the new time at the next catch-up.
    const std::int64_t before = _player->Resources().Get(kTimed) - amount;
    // With 100 held before a gain of 50 and 130 seconds passed before loading, min(130, 100) takes
    // 100 and the new 50 stay whole. With nothing held before, only the stamp moves. In play with
    // time left, the next tick does the charging.
    if (before == 0 || !_isLoaded) {
        const std::int64_t passed = std::min(SecondsSince(_player->TimeResourcesLastSaveTimestamp), before);
        _player->TimeResourcesLastSaveTimestamp = NowTimestamp();
        if (passed > 0)
            LXResourcesUtils::ModifyResourceUntracked(*_player, kTimed, -passed);
    }
    Start();
}

void TimedResourcesManager::Start() {
    // The flag changes together with the registration, so repeated calls neither add this object
    // twice nor remove it twice.
    if (!std::exchange(_isRunning, true))
        _scheduler->Add(this, Scheduler::UpdateableTimeMode::RealTime, 1);
}

void TimedResourcesManager::Stop() {
    if (std::exchange(_isRunning, false))
        _scheduler->Remove(this);
}

// By the clock, not by the tick: after the background the scheduler makes up for ticks that the catch-up has counted.
std::int64_t TimedResourcesManager::TakeElapsed() {
    const std::int64_t passed = SecondsSince(_player->TimeResourcesLastSaveTimestamp);
    _player->TimeResourcesLastSaveTimestamp = NowTimestamp();
    // The stamp has moved past the whole gap, so what exceeds the balance is dropped: 50 seconds
    // passed with 30 held gives 30.
    return std::min(passed, _player->Resources().Get(kTimed));
}

void TimedResourcesManager::Update() {
    // Also ends the ticking one tick after the balance has run out below.
    if (_player->Resources().Get(kTimed) <= 0)
        return Stop();
    const std::int64_t passed = TakeElapsed();
    if (passed == 0)
        return;
    LXResourcesUtils::ModifyResourceUntracked(*_player, kTimed, -passed);
    _consumed += passed;
    if (_player->Resources().Get(kTimed) > 0)
        return;
    const std::int64_t consumed = std::exchange(_consumed, 0);
    if (auto* tracking = FindService<ITrackingManagerResourcesModified>())
        tracking->EconomyTrackWithoutModifyResources(kTimed, -consumed, nullptr, "temporarily_resource_in_game", "",
                                                     "");
}

void TimedResourcesManager::CatchUp(const std::string& category) {
    _consumed = 0;
    // An empty balance leaves the old stamp in place; the next gain renews it.
    if (const std::int64_t passed = _player->Resources().Get(kTimed) > 0 ? TakeElapsed() : 0)
        LXResourcesUtils::ModifyResourceTracked(*_player, kTimed, -passed, nullptr, category);
    if (_player->Resources().Get(kTimed) > 0)
        Start();
    else
        Stop();
}

} // namespace Lexmoor
