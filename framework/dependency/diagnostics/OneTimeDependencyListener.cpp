/*
 * Forwards container events to the listeners it was given until the first Initialization phase has
 * ended, then drops them. Four kinds go through _targets; binding events are left to the
 * BindingListeners base. The With methods are meant to be called before the set-up starts, because
 * events before them reach only the default targets. After the reset the object can stay
 * registered, as it still has valid targets to call.
 */
#include "framework/dependency/diagnostics/OneTimeDependencyListener.h"

namespace Brindle::Dependency {
namespace {

// Null becomes a plain instance of the interface, so the forwarding methods need no check. T must
// therefore be a class that can be created by itself.
template <class T>
void Set(std::shared_ptr<T>& target, std::shared_ptr<T> listener) {
    target = listener ? std::move(listener) : std::make_shared<T>();
}

} // namespace

std::shared_ptr<OneTimeDependencyListener> OneTimeDependencyListener::Create() {
    return std::make_shared<OneTimeDependencyListener>();
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithInstallationListener(std::shared_ptr<IInstallationListener> listener) {
    Set(_targets.Installation, std::move(listener));
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithInitializationListener(std::shared_ptr<IInitializationListener> listener) {
    Set(_targets.Initialization, std::move(listener));
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithInjectionListener(std::shared_ptr<IInjectionListener> listener) {
    Set(_targets.Injection, std::move(listener));
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithDependencyPhaseListener(std::shared_ptr<IDependencyPhaseListener> listener) {
    Set(_targets.Phase, std::move(listener));
    return *this;
}

OneTimeDependencyListener&
OneTimeDependencyListener::WithDependencyBindingListener(std::shared_ptr<IDependencyBindingListener> listener) {
    // Clearing first makes a second call replace the listener, as the other With methods do.
    Clear();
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
    // Passed on before the reset, so the target still sees the end of Initialization and can stop
    // its timing.
    _targets.Phase->EndPhase(phase);
    if (phase == InstallationPhase::Initialization) {
        // Assigns fresh defaults, not null pointers. This may release the last reference to a
        // target, which is why it follows the call above.
        _targets = {};
        // Binding listeners live in the base class and not in _targets, so they need their own
        // reset.
        Clear();
    }
}

} // namespace Brindle::Dependency
