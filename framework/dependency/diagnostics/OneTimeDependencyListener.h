#pragma once

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/Listeners.h"

#include <memory>

namespace Brindle::Dependency {

/// Passes on what happens in the first set-up and nothing after it.
class OneTimeDependencyListener final : public IInstallationListener,
                                        public IInitializationListener,
                                        public IInjectionListener,
                                        public IDependencyPhaseListener,
                                        public IDependencyBindingListener {
public:
    static std::shared_ptr<OneTimeDependencyListener> Create();

    OneTimeDependencyListener& WithInstallationListener(std::shared_ptr<IInstallationListener> listener);
    OneTimeDependencyListener& WithInitializationListener(std::shared_ptr<IInitializationListener> listener);
    OneTimeDependencyListener& WithInjectionListener(std::shared_ptr<IInjectionListener> listener);
    OneTimeDependencyListener& WithDependencyPhaseListener(std::shared_ptr<IDependencyPhaseListener> listener);
    OneTimeDependencyListener& WithDependencyBindingListener(std::shared_ptr<IDependencyBindingListener> listener);

    void BeforeInstall(IInstaller& installer) override;
    void AfterInstall(IInstaller& installer) override;
    void BeforeInitialize(IInitializable& initializable) override;
    void AfterInitialize(IInitializable& initializable) override;
    void BeforeInject(Object& instance) override;
    void AfterInject(Object& instance) override;
    void StartPhase(InstallationPhase phase) override;
    void EndPhase(InstallationPhase phase) override;
    void OnBind(const BindingKey& key, const std::type_info& toType, std::string_view description) override;
    void OnAlias(const BindingKey& key, const BindingKey& toKey, std::string_view description) override;
    void BeforeResolution(const BindingKey& key) override;
    void AfterResolution(const BindingKey& key, Object* instance) override;
    void AfterConsumption(const BindingKey& key, Object* instance) override;
    void BeforeInstantiation(const BindingKey& key) override;
    void AfterInstantiation(const BindingKey& key, Object* instance) override;
    void BeforeSetup(const BindingKey& key) override;
    void AfterSetup(const BindingKey& key) override;

private:
    /// At first, and when all is over, these do nothing.
    struct Targets {
        std::shared_ptr<IInstallationListener> installation = std::make_shared<IInstallationListener>();
        std::shared_ptr<IInitializationListener> initialization = std::make_shared<IInitializationListener>();
        std::shared_ptr<IInjectionListener> injection = std::make_shared<IInjectionListener>();
        std::shared_ptr<IDependencyPhaseListener> phase = std::make_shared<IDependencyPhaseListener>();
        std::shared_ptr<IDependencyBindingListener> binding = std::make_shared<IDependencyBindingListener>();
    };

    Targets _targets;
};

} // namespace Brindle::Dependency
