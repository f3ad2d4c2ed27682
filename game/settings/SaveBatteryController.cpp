/*
 * Switches the game between 30 and 60 frames per second and remembers whether the player has
 * chosen. The choice lies in the player's settings, the flag in a section of its own in the
 * player's document. On load, flag and level decide between the configured default and the stored
 * setting. A change by the player also raises an event, which SaveBatteryTracker turns into a
 * tracking event.
 */
#include "game/settings/SaveBatteryController.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/tracking/TrackingManager.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include "engine/base/Application.h"

namespace Lexmoor {
namespace {

constexpr const char* kDataKey = "save_battery_data";
constexpr const char* kOverwrittenKey = "user_overwritten";

void SetEnableBatterySaving(bool enable) {
    Service<PlayerModel>().Settings.SaveBatteryEnabled = enable;
    Application::Current().targetFrameRate = enable ? 30 : 60;
}

void TrackChange(bool enabled) {
    AttrDic data;
    data.SetValue("enabled_by_user", enabled);
    data.SetValue("target_framerate", Application::Current().targetFrameRate);
    data.SetValue("player_level", Service<IPlayerData>().Level());
    TrackEvent("settings.battery", "battery_saving_data", data);
}

} // namespace

void SaveBatteryController::EnableBatterySavingForUser() {
    // From now on OnGameWasLoaded keeps the stored setting instead of the configured default.
    _userOverwritten = true;
    SetEnableBatterySaving(true);
    // Raised last, because TrackChange reads the frame rate, which must be the new one by then.
    BatterySavingEnabledByUser.Raise();
}

void SaveBatteryController::DisableBatterySavingForUser() {
    _userOverwritten = true;
    SetEnableBatterySaving(false);
    BatterySavingDisabledByUser.Raise();
}

void SaveBatteryController::OnGameWasLoaded() {
    const auto& player = Service<PlayerModel>();
    // Level 1 with the flag set keeps the stored setting, and so does level 2 without it. Parse
    // has to come first, or the flag still has its initial false.
    const bool isUndecided = player.LanguagesProgressionData.MaxLevel() == 1 && !_userOverwritten;
    SetEnableBatterySaving(isUndecided ? Service<ConfigModel>().GetGlobal<bool>("save_battery_enabled_by_default")
                                       : player.Settings.SaveBatteryEnabled);
}

void SaveBatteryController::Parse(const AttrDic& document) {
    _userOverwritten = document[kDataKey].AsDic().GetValue(kOverwrittenKey).ToBool();
}

void SaveBatteryController::Serialize(AttrDic& document) const {
    AttrDic data;
    data.SetValue(kOverwrittenKey, _userOverwritten);
    document.Set(kDataKey, data);
}

void SaveBatteryTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_controller);
    injector.Initializer<&SaveBatteryTracker::Listen>(this);
}

void SaveBatteryTracker::Listen() {
    _controller->BatterySavingEnabledByUser.Add([] { TrackChange(true); });
    _controller->BatterySavingDisabledByUser.Add([] { TrackChange(false); });
}

} // namespace Lexmoor
