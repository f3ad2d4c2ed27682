#include "framework/dependency/diagnostics/OneTimeDependencyListener.h"

namespace Brindle::Dependency {

std::shared_ptr<OneTimeDependencyListener> OneTimeDependencyListener::Create() {
    return std::make_shared<OneTimeDependencyListener>();
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithInstallationListener(std::shared_ptr<IInstallationListener> listener) {
    _targets.installation = std::move(listener);
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithInitializationListener(std::shared_ptr<IInitializationListener> listener) {
    _targets.initialization = std::move(listener);
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithInjectionListener(std::shared_ptr<IInjectionListener> listener) {
    _targets.injection = std::move(listener);
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithDependencyPhaseListener(std::shared_ptr<IDependencyPhaseListener> listener) {
    _targets.phase = std::move(listener);
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithDependencyBindingListener(std::shared_ptr<IDependencyBindingListener> listener) {
    Add(std::move(listener));
    return *this;
}

void OneTimeDependencyListener::BeforeInstall(IInstaller& installer) {
    _targets.installation->BeforeInstall(installer);
}

void OneTimeDependencyListener::AfterInstall(IInstaller& installer) { _targets.installation->AfterInstall(installer); }

void OneTimeDependencyListener::BeforeInitialize(IInitializable& initializable) {
    _targets.initialization->BeforeInitialize(initializable);
}

void OneTimeDependencyListener::AfterInitialize(IInitializable& initializable) {
    _targets.initialization->AfterInitialize(initializable);
}

void OneTimeDependencyListener::BeforeInject(Object& instance) { _targets.injection->BeforeInject(instance); }

void OneTimeDependencyListener::AfterInject(Object& instance) { _targets.injection->AfterInject(instance); }

void OneTimeDependencyListener::StartPhase(InstallationPhase phase) { _targets.phase->StartPhase(phase); }

void OneTimeDependencyListener::EndPhase(InstallationPhase phase) {
    _targets.phase->EndPhase(phase);
    if (phase == InstallationPhase::Initialization) {
        _targets = {};
        Clear();
    }
}

} // namespace Brindle::Dependency
