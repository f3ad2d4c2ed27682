/*
 * Declares the thermal service, a way to read the last known status and a way to be told of
 * changes. Readers get the stored value, which the scheduled Update refreshes, so asking costs no
 * call to the device.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/device/ThermalStatus.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Object.h"

#include <vector>

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::Hardware {

class IDeviceInfo;

class IThermalInfo {
public:
    virtual ~IThermalInfo() = default;
    virtual Hardware::ThermalStatus ThermalStatus() const = 0;
};

class IThermalStatusListener {
public:
    virtual ~IThermalStatusListener() = default;
    virtual void OnChanged(ThermalStatus status) = 0;
};

/// Looks at the device's temperature every few seconds and tells its listeners when it changes.
class ThermalInfo : public Object, public IThermalInfo, public Scheduler::IUpdateable, public Dependency::IInjectable {
public:
    static constexpr float ThermalStatusUpdateInterval = 5; // seconds

    ~ThermalInfo() override;

    void InjectMembers(Dependency::Injector& injector) override;

    Hardware::ThermalStatus ThermalStatus() const override { return _thermalStatus; }
    /// Adding the same listener again changes nothing.
    void AddThermalStatusListener(IThermalStatusListener* listener);

    void Update() override;

private:
    // Handed to the injector as initializer, since it needs the scheduler that injection provides.
    void Init();

    IDeviceInfo* _deviceInfo = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    // Borrowed pointers that are never taken out, so each listener must outlive this object's
    // updates.
    std::vector<IThermalStatusListener*> _thermalStatusListeners;
    // Also the value to compare the first reading with: a device that starts at Nominal causes no
    // call.
    Hardware::ThermalStatus _thermalStatus = Hardware::ThermalStatus::Nominal;
};

} // namespace Brindle::Hardware
