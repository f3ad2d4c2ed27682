#pragma once

#include "framework/dependency/IDisposable.h"
#include "framework/runtime/lifecycle/LifecycleComponents.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Object.h"

namespace Brindle::Lifecycle {

/// Leads its components through the phases of a run, see LifecycleController.h.
class ILifecycleController : public Scheduler::IDeltaUpdateable<>,
                             public Dependency::IDisposable,
                             public ICancelListener,
                             public IErrorHandler {
public:
    /// Makes the component take part in every phase whose interface it implements; returns it.
    template <class T>
    T* RegisterComponent(T* component);

    virtual void Start() = 0;
    /// Only during the setup.
    virtual void Cancel() = 0;
    /// Only while the components are updated.
    virtual void Teardown() = 0;

    // One phase each. None, and a component that is registered already, change nothing.
    virtual void RegisterSetupComponent(ISetupComponent* component) = 0;
    virtual void RegisterStartComponent(IStartComponent* component) = 0;
    virtual void RegisterUpdateComponent(IUpdateComponent* component) = 0;
    virtual void RegisterTeardownComponent(ITeardownComponent* component) = 0;
    virtual void RegisterCleanupComponent(ICleanupComponent* component) = 0;
    virtual void RegisterCancelComponent(ICancelComponent* component) = 0;
    virtual void RegisterCancelListener(ICancelListener* listener) = 0;
    virtual void RegisterErrorDispatcher(IErrorDispatcher* dispatcher) = 0;
    virtual void RegisterErrorHandler(IErrorHandler* handler) = 0;
};

template <class T>
T* ILifecycleController::RegisterComponent(T* component) {
    RegisterSetupComponent(As<ISetupComponent>(component));
    RegisterStartComponent(As<IStartComponent>(component));
    RegisterUpdateComponent(As<IUpdateComponent>(component));
    RegisterTeardownComponent(As<ITeardownComponent>(component));
    RegisterCleanupComponent(As<ICleanupComponent>(component));
    RegisterCancelComponent(As<ICancelComponent>(component));
    RegisterCancelListener(As<ICancelListener>(component));
    RegisterErrorDispatcher(As<IErrorDispatcher>(component));
    RegisterErrorHandler(As<IErrorHandler>(component));
    return component;
}

} // namespace Brindle::Lifecycle
