/*
 * Tracks each conversion answer from AppsFlyer and keeps the first launch's campaign and media
 * source with the player. The answer and the loaded player may come in either order, so the data
 * waits in _firstLaunch and is stored by whichever comes second. _lifeCycle tells how far loading
 * has got, and _begin is the point from which the reported time counts.
 */
#include "game/engagement/marketing/MarketingConversion.h"

#include "game/model/player/PlayerModel.h"

#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Clock.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

std::int64_t Now() { return static_cast<std::int64_t>(Engine::Clock::Current().RealTimeSinceStart()); }

// A value already stored wins, so a later answer cannot replace the campaign that came first.
void KeepFirst(std::string& stored, const std::string& value) {
    if (stored.empty())
        stored = value;
}

} // namespace

void MarketingConversion::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_appEvents);
    injector.Required(_eventTracker);
    injector.Initializer<&MarketingConversion::Begin>(this);
}

void MarketingConversion::Begin() {
    _begin = Now();
    // A restart goes back to the state before loading, so an answer that comes now waits for the
    // next GameWasLoaded.
    _appEvents->GameWillRestart().Add([this] {
        _lifeCycle = "restart";
        _begin = Now();
    });
    _appEvents->GameWasLoaded().Add([this] {
        _lifeCycle = "loaded";
        Store();
    });
    _appEvents->AfterGameWasLoaded().Add(Bind<&MarketingConversion::OnAfterGameWasLoaded>(this));
}

Routine MarketingConversion::OnAfterGameWasLoaded() {
    _lifeCycle = "afterGameLoad";
    co_return;
}

void MarketingConversion::OnConversionSuccess(const AppsFlyer::AppsFlyerConversionData& data) {
    Track(true, &data, {});
    if (!data.IsFirstLaunch())
        return;
    _firstLaunch = data;
    // Compares the text; without the string_view two pointers would be compared. During "restart"
    // the player is not loaded yet, and the GameWasLoaded handler calls Store instead.
    if (std::string_view(_lifeCycle) != "restart")
        Store();
}

void MarketingConversion::OnConversionFailure(const std::string& error) {
    Log::e("Conversion Failure: " + error);
    Track(false, nullptr, error);
}

void MarketingConversion::Store() {
    if (!_firstLaunch)
        return;
    KeepFirst(_player->MarketingCampaign, _firstLaunch->Campaign());
    KeepFirst(_player->MarketingMediaSource, _firstLaunch->MediaSource());
    // Emptied so that a later load does not store the same answer again.
    _firstLaunch.reset();
}

void MarketingConversion::Track(bool isSuccess, const AppsFlyer::AppsFlyerConversionData* data,
                                const std::string& error) const {
    nlohmann::ordered_json event{{"result", isSuccess}, {"lifecycle", _lifeCycle}, {"conversion_time", Now() - _begin}};
    if (data) {
        event["organic"] = data->Organic();
        event["nonorganic"] = data->NonOrganic();
        event["campaign"] = data->Campaign();
    } else {
        event["error"] = error;
    }
    _eventTracker->Track("game.afconversion", event);
}

} // namespace Lexmoor
