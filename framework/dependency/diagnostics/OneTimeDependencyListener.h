/*
 * Declares a stand-between for listeners that should see one set-up only: it is registered in
 * their place and holds them until the first Initialization phase ends. Since it implements the
 * listener interfaces itself, whoever raises the events needs no knowledge of the cut-off.
 */
#pragma once

#include "framework/dependency/BindingListeners.h"

namespace Brindle::Dependency {

/// Passes on what happens in the first set-up and nothing after it.
class OneTimeDependencyListener final : public BindingListeners,
                                        public IInstallationListener,
                                        public IInitializationListener,
                                        public IInjectionListener,
                                        public IDependencyPhaseListener {
public:
    // Returns a shared pointer because listeners are registered and held as such.
    static std::shared_ptr<OneTimeDependencyListener> Create();

    // Returns the object itself so that calls can be chained. Null is accepted and restores the
    // default target; a second call replaces the first listener.
    OneTimeDependencyListener& WithInstallationListener(std::shared_ptr<IInstallationListener> listener);
    OneTimeDependencyListener& WithInitializationListener(std::shared_ptr<IInitializationListener> listener);
    OneTimeDependencyListener& WithInjectionListener(std::shared_ptr<IInjectionListener> listener);
    OneTimeDependencyListener& WithDependencyPhaseListener(std::shared_ptr<IDependencyPhaseListener> listener);
    // Unlike the four above, it stores the listener in the BindingListeners base, which is why no
    // binding callbacks are declared here.
    OneTimeDependencyListener& WithDependencyBindingListener(std::shared_ptr<IDependencyBindingListener> listener);

    void BeforeInstall(IInstaller& installer) override;
    void AfterInstall(IInstaller& installer) override;
    void BeforeInitialize(IInitializable& initializable) override;
    void AfterInitialize(IInitializable& initializable) override;
    void BeforeInject(Object& instance) override;
    void AfterInject(Object& instance) override;
    void StartPhase(InstallationPhase phase) override;
    // The end of Initialization is the one event that changes this object; other phases are just
    // passed on.
    void EndPhase(InstallationPhase phase) override;

private:
    /// Until they are set, and after the first set-up, these do nothing.
    struct Targets {
        // The defaults are instances of the interfaces themselves, so these pointers are set from
        // construction on and can be called without a check.
        std::shared_ptr<IInstallationListener> Installation = std::make_shared<IInstallationListener>();
        std::shared_ptr<IInitializationListener> Initialization = std::make_shared<IInitializationListener>();
        std::shared_ptr<IInjectionListener> Injection = std::make_shared<IInjectionListener>();
        std::shared_ptr<IDependencyPhaseListener> Phase = std::make_shared<IDependencyPhaseListener>();
    };

    Targets _targets;
};

} // namespace Brindle::Dependency
