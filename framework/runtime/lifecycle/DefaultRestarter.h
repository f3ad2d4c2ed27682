/*
 * Declares the restarter that loads the first scene again; RestartUnasked is inherited as it is,
 * so a restart still wanted happens at once.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/base/Object.h"

namespace Brindle::AppEvents {

class IAppEventsInternal;

class DefaultRestarter : public Object, public IRestarter, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void RestartGame() override;

private:
    IAppEventsInternal* _appEvents = nullptr;
};

} // namespace Brindle::AppEvents
