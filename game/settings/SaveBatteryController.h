/*
 * Keeps the player's battery-saving choice as a section of the player's document and applies it
 * once the game was loaded. Tracking listens from a class of its own, so the controller knows
 * nothing of it.
 */
#pragma once

#include "game/model/Sections.h"

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

#include "engine/base/Event.h"

namespace Lexmoor {

/// Halves the frame rate. At level 1 the configuration decides, until the player has used the switch.
class SaveBatteryController : public Object, public IPlayerSection, public AppEvents::IGameWasLoadedListener {
public:
    // Raised only for the player's own choice, not when OnGameWasLoaded applies a value.
    Event<> BatterySavingEnabledByUser;
    Event<> BatterySavingDisabledByUser;

    void EnableBatterySavingForUser();
    void DisableBatterySavingForUser();

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override;

private:
    bool _userOverwritten = false;
};

class SaveBatteryTracker : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Listen();

    SaveBatteryController* _controller = nullptr;
};

} // namespace Lexmoor
