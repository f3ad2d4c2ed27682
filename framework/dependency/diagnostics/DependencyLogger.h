/*
 * Joins four listener interfaces in one logger without fields, so a single instance can be
 * registered for several kinds of event. Installer events are not covered, because
 * IInstallationListener is not among the bases.
 */
#pragma once

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/Listeners.h"

namespace Brindle::Dependency {

/// Writes a line to the console for everything the container does.
class DependencyLogger final : public IDependencyBindingListener,
                               public IDependencyPhaseListener,
                               public IInitializationListener,
                               public IInjectionListener {
public:
    void OnBind(const BindingKey& key, const std::type_info& toType, std::string_view description) override;
    void OnAlias(const BindingKey& key, const BindingKey& toKey, std::string_view description) override;
    void BeforeResolution(const BindingKey& key) override;
    // The instance is not read here, nor in the other callbacks that get a pointer, so a null
    // result is logged like any other.
    void AfterResolution(const BindingKey& key, Object* instance) override;
    void AfterConsumption(const BindingKey& key, Object* instance) override;
    void BeforeInstantiation(const BindingKey& key) override;
    void AfterInstantiation(const BindingKey& key, Object* instance) override;
    void BeforeSetup(const BindingKey& key) override;
    void AfterSetup(const BindingKey& key) override;
    void StartPhase(InstallationPhase phase) override;
    void EndPhase(InstallationPhase phase) override;
    void BeforeInitialize(IInitializable& initializable) override;
    void AfterInitialize(IInitializable& initializable) override;
    // Takes a reference, unlike the callbacks above that get a key: the object's type is what
    // names it in the log.
    void BeforeInject(Object& instance) override;
    void AfterInject(Object& instance) override;
};

} // namespace Brindle::Dependency
