#include "framework/dependency/DependencyException.h"

#include "framework/dependency/BindingKey.h"

#include "engine/base/TypeName.h"

namespace Brindle::Dependency {
namespace {

std::string Explain(const BindingKey& missing) {
    return ": nothing is bound" + (missing.Tag ? " under the tag '" + *missing.Tag + "'" : "") +
           ", or what is bound gives none";
}

} // namespace

DependencyLoopException::DependencyLoopException(const BindingKey& key)
    : Exception("Detected dependency loop while resolving " + key.ToString()) {}

DependencyInitializationException::DependencyInitializationException(InstallationPhase phase, std::exception_ptr inner)
    : DependencyException("Critical exception thrown during Dependency System setup phase '" + EnumName(phase) + "'",
                          std::move(inner)) {}

MissingDependencyException::MissingDependencyException(const BindingKey& missing)
    : DependencyException("Missing dependency " + TypeName(*missing.Type) + Explain(missing)) {}

MissingDependencyException::MissingDependencyException(const BindingKey& missing, const Object& instance)
    : DependencyException("Missing dependency " + TypeName(*missing.Type) + " for " + TypeName(typeid(instance)) +
                          Explain(missing)) {}

} // namespace Brindle::Dependency
