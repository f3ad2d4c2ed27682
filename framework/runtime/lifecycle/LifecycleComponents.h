#pragma once

// What a component of a `LifecycleController` may take part in: it implements the interfaces of its phases.

#include "framework/core/logging/Error.h"

#include "engine/base/Routine.h"

namespace Brindle::Lifecycle {

class ISetupComponent {
public:
    virtual ~ISetupComponent() = default;
    /// One step per frame, whatever the routine waits for. An empty routine is over at once.
    virtual Routine Setup() = 0;
};

class IStartComponent {
public:
    virtual ~IStartComponent() = default;
    virtual void Start() = 0;
};

class IUpdateComponent {
public:
    virtual ~IUpdateComponent() = default;
    virtual void Update(float dt) = 0;
};

class ITeardownComponent {
public:
    virtual ~ITeardownComponent() = default;
    /// One step per frame, like the setup.
    virtual Routine Teardown() = 0;
};

class ICleanupComponent {
public:
    virtual ~ICleanupComponent() = default;
    virtual void Cleanup() = 0;
};

/// Marks a component that is only cleaned up when a phase has reached it.
class IExecutionCleanupComponent {
public:
    virtual ~IExecutionCleanupComponent() = default;
};

class ICancelListener {
public:
    virtual ~ICancelListener() = default;
    virtual void OnCancelled(bool successful) = 0;
};

class ICancelComponent {
public:
    virtual ~ICancelComponent() = default;
    /// Stops the setup and tells `listener`, now or later, whether that worked.
    virtual void Cancel(ICancelListener& listener) = 0;
};

class IErrorHandler {
public:
    virtual ~IErrorHandler() = default;
    virtual void OnError(const ErrorPtr& error) = 0;
};

/// A component that may fail: it sends its errors to the handler.
class IErrorDispatcher {
public:
    virtual ~IErrorDispatcher() = default;
    /// None at the end.
    virtual void SetHandler(IErrorHandler* handler) = 0;
};

} // namespace Brindle::Lifecycle
