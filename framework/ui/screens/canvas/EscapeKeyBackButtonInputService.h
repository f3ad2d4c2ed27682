/*
 * Declares a back button source driven by the update scheduler: injection supplies the scheduler,
 * `Initialize` joins it, and `Update` raises the event that listeners reach through
 * `BackButtonPressed`.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"
#include "framework/ui/screens/canvas/IBackButtonInputService.h"

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::UI {

/// The escape key, which is also the phone's back key.
class EscapeKeyBackButtonInputService : public Object,
                                        public IBackButtonInputService,
                                        public Scheduler::IUpdateable,
                                        public Dependency::IInjectable {
public:
    ~EscapeKeyBackButtonInputService() override;

    Event<>& BackButtonPressed() override { return _backButtonPressed; }
    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Initialize();

    Event<> _backButtonPressed;
    // Set by injection and not deleted here; the destructor takes this object off it.
    Scheduler::IUpdateScheduler* _updateScheduler = nullptr;
};

} // namespace Brindle::UI
