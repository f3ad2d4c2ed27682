/*
 * Declares a base class that runs a switch from start to save, and derived classes that tie it to
 * one bool each. The constructor takes a pointer to the flag's member, and the virtual hooks add
 * what a change sets off. A class that overrides no hook, such as the one for vibration, still
 * shows, flips and saves its flag.
 */
#pragma once

// The switches of the settings. Each stands beside a `Button` and keeps one of the player's `PlayerSettings`.

#include "game/model/player/PlayerRecords.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class SettingOnOffButtonController : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

protected:
    explicit SettingOnOffButtonController(bool PlayerSettings::* setting) : _setting(setting) {}

    /// A switch for something that the game doesn't have is hidden.
    virtual bool IsOffered() const { return true; }
    // `onInit`: the popup opens, and nobody has pressed anything.
    virtual void OnEnabledSetting(bool /*onInit*/) {}
    virtual void OnDisabledSetting(bool /*onInit*/) {}

private:
    // Const although it hands out a writable reference: what changes belongs to PlayerModel, not
    // to this component.
    bool& StateOn() const;
    void OnPressed();
    void UpdateState(bool onInit);

    // Names a member, not an object. StateOn applies it to the settings of PlayerModel at each
    // use, so the switch keeps no copy that could grow stale.
    bool PlayerSettings::* _setting;
    Ref<SceneObject> _visualOn;
    Ref<SceneObject> _visualOff;
};

class MusicButtonController : public SettingOnOffButtonController {
public:
    MusicButtonController() : SettingOnOffButtonController(&PlayerSettings::MusicEnabled) {}

private:
    void OnEnabledSetting(bool onInit) override;
    void OnDisabledSetting(bool onInit) override;
};

class SoundButtonController : public SettingOnOffButtonController {
public:
    SoundButtonController() : SettingOnOffButtonController(&PlayerSettings::SfxEnabled) {}

private:
    void OnEnabledSetting(bool onInit) override;
    void OnDisabledSetting(bool onInit) override;
};

// Overrides no hook, so a change takes effect where other code reads the flag.
class VibrationButtonController : public SettingOnOffButtonController {
public:
    VibrationButtonController() : SettingOnOffButtonController(&PlayerSettings::VibrationEnabled) {}
};

class VisualEffectsController : public SettingOnOffButtonController {
public:
    VisualEffectsController() : SettingOnOffButtonController(&PlayerSettings::VisualEffectsEnabled) {}
};

// Turning it off clears the flag alone; the system's permission is left as it is.
class NotificationsButtonController : public SettingOnOffButtonController {
public:
    NotificationsButtonController() : SettingOnOffButtonController(&PlayerSettings::NotificationsEnabled) {}

private:
    bool IsOffered() const override;
    void OnEnabledSetting(bool onInit) override;
};

// Depends on a global config value. While that hides the switch, the player's own flag stays as it
// was.
class HintFirstLettersSettingController : public SettingOnOffButtonController {
public:
    HintFirstLettersSettingController() : SettingOnOffButtonController(&PlayerSettings::HintFirstLettersEnabled) {}

private:
    bool IsOffered() const override;
};

class SaveBatteryButtonController : public SettingOnOffButtonController {
public:
    SaveBatteryButtonController() : SettingOnOffButtonController(&PlayerSettings::SaveBatteryEnabled) {}

private:
    void OnEnabledSetting(bool onInit) override;
    void OnDisabledSetting(bool onInit) override;
};

} // namespace Lexmoor
