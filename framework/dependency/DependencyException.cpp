#include "framework/dependency/DependencyException.h"

#include "framework/dependency/BindingKey.h"

#include "engine/base/TypeName.h"

namespace Brindle::Dependency {

DependencyLoopException::DependencyLoopException(const BindingKey& key)
    : Exception("Detected dependency loop while resolving " + key.ToString()) {}

DependencyInitializationException::DependencyInitializationException(InstallationPhase phase, std::exception_ptr inner)
    : DependencyException("Critical exception thrown during Dependency System setup phase '" + EnumName(phase) + "'",
                          std::move(inner)) {}

MissingDependencyException::MissingDependencyException(const std::type_info& missing, const Object& instance)
    : DependencyException("Missing dependency " + TypeName(missing) + " for " + TypeName(typeid(instance))) {}

} // namespace Brindle::Dependency
