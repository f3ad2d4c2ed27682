/*
 * Binds itself as something to initialize, and on that later call hands its frame rate to the
 * application.
 */
#include "framework/core/time/BaseInstaller.h"

#include "engine/base/Application.h"
#include "engine/base/Fields.h"

namespace Brindle::Time {

void BaseInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // It has to be this very instance, since it holds the rate read through `VisitFields`.
    container.Bind<Dependency::IInitializable>().ToInstance(this);
}

void BaseInstaller::Initialize(Dependency::IResolutionContainer&) {
    Application::Current().targetFrameRate = _targetFrameRate;
}

void BaseInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("targetFrameRate", _targetFrameRate);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Time
