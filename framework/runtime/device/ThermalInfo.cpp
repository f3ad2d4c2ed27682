/*
 * Polls the device's thermal status through the scheduler and passes changes on to listeners.
 * Injection supplies the services, and Init then starts the polling.
 */
#include "framework/runtime/device/ThermalInfo.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include <algorithm>

namespace Brindle::Hardware {

ThermalInfo::~ThermalInfo() {
    // The pointer is still null if injection never took place.
    if (_scheduler)
        _scheduler->Remove(this);
}

void ThermalInfo::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_deviceInfo);
    injector.Required(_scheduler);
    injector.Initializer<&ThermalInfo::Init>(this);
}

void ThermalInfo::Init() { _scheduler->Add(this, ThermalStatusUpdateInterval); }

void ThermalInfo::AddThermalStatusListener(IThermalStatusListener* listener) {
    if (listener && std::ranges::find(_thermalStatusListeners, listener) == _thermalStatusListeners.end())
        _thermalStatusListeners.push_back(listener);
}

void ThermalInfo::Update() {
    // The new status is stored before anyone is told, so a listener that asks ThermalStatus() sees
    // the value it was given.
    const Hardware::ThermalStatus previous = std::exchange(_thermalStatus, _deviceInfo->ThermalStatus());
    if (_thermalStatus == previous)
        return;
    // Walks a copy, because a listener may add another one during the call; the newcomer hears of
    // the next change.
    for (IThermalStatusListener* listener : std::vector(_thermalStatusListeners))
        listener->OnChanged(_thermalStatus);
}

} // namespace Brindle::Hardware
