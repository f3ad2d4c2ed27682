#pragma once

#include "framework/dependency/Listeners.h"

#include "engine/base/Exception.h"

namespace Brindle::Dependency {

ENGINE_EXCEPTION(DependencyException, Exception);

/// A key was asked for while its own object is being built.
class DependencyLoopException : public Exception {
public:
    explicit DependencyLoopException(const BindingKey& key);
};

/// A set-up failed; the failure itself is inside.
class DependencyInitializationException : public DependencyException {
public:
    DependencyInitializationException(InstallationPhase phase, std::exception_ptr inner);
};

/// A required service is not bound.
class MissingDependencyException : public DependencyException {
public:
    explicit MissingDependencyException(const BindingKey& missing);
    MissingDependencyException(const BindingKey& missing, const Object& instance);
};

/// A member could not be filled or an initializer failed; the failure itself is inside.
ENGINE_EXCEPTION(DependencyInjectionException, DependencyException);

ENGINE_EXCEPTION(ServicesConfigurationException, Exception);
ENGINE_EXCEPTION(ServicesAlreadyConfiguredException, ServicesConfigurationException);

} // namespace Brindle::Dependency
