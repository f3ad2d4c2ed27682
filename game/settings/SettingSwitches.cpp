/*
 * Drives on/off switches whose state lives in the player's settings and not in the switch. OnStart
 * shows the stored state and then listens to the button; a press flips the stored flag, runs the
 * matching hook, redraws and saves. UpdateState is the path common to both, and its `onInit`
 * argument lets the hooks tell opening from pressing. Derived classes choose the flag and what
 * follows a change.
 */
#include "game/settings/SettingSwitches.h"

#include "game/contracts/engagement/INotificationServices.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/settings/SaveBatteryController.h"
#include "game/ui/startup/SoundUtils.h"

#include "framework/dependency/Service.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

void SettingOnOffButtonController::OnStart() {
    // A switch that isn't offered returns before UpdateState, so its hooks don't run and it never
    // listens to the button.
    if (!IsOffered())
        return Object().SetActive(false);
    UpdateState(true);
    Get<Button>()->clicked.Add(Bind<&SettingOnOffButtonController::OnPressed>(this));
}

bool& SettingOnOffButtonController::StateOn() const { return Service<PlayerModel>().Settings.*_setting; }

void SettingOnOffButtonController::OnPressed() {
    Audio::Play("btn_main");
    // StateOn returns a reference into PlayerModel, so this changes the setting itself. It has to
    // come before UpdateState and the save, which both work from the new value.
    StateOn() = !StateOn();
    UpdateState(false);
    Service<IGameSaver>().SaveLocalGameInBackground();
}

void SettingOnOffButtonController::UpdateState(bool onInit) {
    const bool isOn = StateOn();
    isOn ? OnEnabledSetting(onInit) : OnDisabledSetting(onInit);
    _visualOn->SetActive(isOn);
    _visualOff->SetActive(!isOn);
}

void SettingOnOffButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("visualOn", _visualOn);
    fields.Required("visualOff", _visualOff);
}

// `onInit` is ignored here and for the sound: opening the popup applies the stored state once
// more.
void MusicButtonController::OnEnabledSetting(bool) { SoundUtils::TurnMusicOn(); }
void MusicButtonController::OnDisabledSetting(bool) { SoundUtils::TurnMusicOff(); }

void SoundButtonController::OnEnabledSetting(bool) { SoundUtils::TurnSfxOn(); }
void SoundButtonController::OnDisabledSetting(bool) { SoundUtils::TurnSfxOff(); }

bool NotificationsButtonController::IsOffered() const { return FindService<INotificationServices>(); }

void NotificationsButtonController::OnEnabledSetting(bool onInit) {
    auto& notifications = Service<INotificationServices>();
    // The request goes out after a press, and not when permission is already granted.
    if (!onInit && notifications.AuthorizationStatus() != Notifications::AuthorizationStatusType::Authorized)
        notifications.RequestPermissions();
}

bool HintFirstLettersSettingController::IsOffered() const {
    return Service<ConfigModel>().GetGlobal<bool>("hint_first_letters_active");
}

void SaveBatteryButtonController::OnEnabledSetting(bool onInit) {
    // The controller hears of presses only; on opening, the switch just draws the stored state.
    if (!onInit)
        Service<SaveBatteryController>().EnableBatterySavingForUser();
}

void SaveBatteryButtonController::OnDisabledSetting(bool onInit) {
    if (!onInit)
        Service<SaveBatteryController>().DisableBatterySavingForUser();
}

} // namespace Lexmoor
