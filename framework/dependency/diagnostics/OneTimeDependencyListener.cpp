#include "framework/dependency/diagnostics/OneTimeDependencyListener.h"

namespace Brindle::Dependency {

std::shared_ptr<OneTimeDependencyListener> OneTimeDependencyListener::Create() {
    return std::make_shared<OneTimeDependencyListener>();
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithInstallationListener(std::shared_ptr<IInstallationListener> listener) {
    _targets.Installation = std::move(listener);
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithInitializationListener(std::shared_ptr<IInitializationListener> listener) {
    _targets.Initialization = std::move(listener);
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithInjectionListener(std::shared_ptr<IInjectionListener> listener) {
    _targets.Injection = std::move(listener);
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithDependencyPhaseListener(std::shared_ptr<IDependencyPhaseListener> listener) {
    _targets.Phase = std::move(listener);
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithDependencyBindingListener(std::shared_ptr<IDependencyBindingListener> listener) {
    Add(std::move(listener));
    return *this;
}

void OneTimeDependencyListener::BeforeInstall(IInstaller& installer) {
    _targets.Installation->BeforeInstall(installer);
}

void OneTimeDependencyListener::AfterInstall(IInstaller& installer) { _targets.Installation->AfterInstall(installer); }

void OneTimeDependencyListener::BeforeInitialize(IInitializable& initializable) {
    _targets.Initialization->BeforeInitialize(initializable);
}

void OneTimeDependencyListener::AfterInitialize(IInitializable& initializable) {
    _targets.Initialization->AfterInitialize(initializable);
}

void OneTimeDependencyListener::BeforeInject(Object& instance) { _targets.Injection->BeforeInject(instance); }

void OneTimeDependencyListener::AfterInject(Object& instance) { _targets.Injection->AfterInject(instance); }

void OneTimeDependencyListener::StartPhase(InstallationPhase phase) { _targets.Phase->StartPhase(phase); }

void OneTimeDependencyListener::EndPhase(InstallationPhase phase) {
    _targets.Phase->EndPhase(phase);
    if (phase == InstallationPhase::Initialization) {
        _targets = {};
        Clear();
    }
}

} // namespace Brindle::Dependency
