#pragma once

// Holds every service of the program and makes them when they are first asked for.
//
// A service is finished (set up, injected, announced to listeners) only when the outermost resolution has returned:
// services that are built together may refer to one another. Main thread only.

#include "framework/dependency/BindingListeners.h"
#include "framework/dependency/IBindingContainer.h"
#include "framework/dependency/IResolutionContainer.h"
#include "framework/dependency/Listeners.h"
#include "framework/dependency/Registrations.h"

namespace Engine {
class ErrorCollector;
}

namespace Brindle::Dependency {

class DisposableManager;

class DependencyContainer final : public IResolutionContainer, public IBindingContainer {
public:
    /// Asked for keys that nobody binds.
    using Fallback = std::function<Object*(const BindingKey&)>;

    explicit DependencyContainer(Fallback fallback = nullptr);
    ~DependencyContainer() override;
    DependencyContainer(const DependencyContainer&) = delete;

    using IBindingContainer::HasInstalled;
    using IBindingContainer::Install;
    using IResolutionContainer::Resolve;
    using IResolutionContainer::ResolveList;

    // Diagnostics. A listener that is there already is not added again.
    void AddInstallListener(std::shared_ptr<IInstallationListener> listener);
    void AddBindListener(std::shared_ptr<IDependencyBindingListener> listener);
    void AddPhaseListener(std::shared_ptr<IDependencyPhaseListener> listener);
    void AddInjectListener(std::shared_ptr<IInjectionListener> listener);

    void OnPhaseStart(InstallationPhase phase);
    void OnPhaseEnd(InstallationPhase phase);

    /// Aliases and the types of decorators don't count.
    template <class T>
    bool HasBinding(Tag tag = {}) const {
        return HasBinding(BindingKey::Create<T>(std::move(tag)));
    }

    /// Resolves the given instances that nobody has asked for yet, so that listeners hear of them.
    void Initialize();
    /// Disposes all services, calls `onDisposed` and frees them, those first that use others. Listeners stay.
    void Clear(const std::function<void()>& onDisposed = {});

    // IResolutionContainer
    Object* Resolve(const BindingKey& key) override;
    int ResolveList(const BindingKey& key, std::vector<Object*>* list) override;
    const std::any& GetMetadata(const IBinding& binding, const BindingKey& key) const override;
    void Inject(Object& instance) override;

    // IBindingContainer
    void Install(std::shared_ptr<IInstaller> installer) override;
    bool HasInstalled(const std::type_info& type) const override;
    void AddBinding(std::unique_ptr<IBinding> binding, const BindingKey& key, int priority, std::any metadata) override;
    void AddLookup(const BindingKey& fromKey, const BindingKey& toKey, const IBinding& binding) override;
    void AddListener(std::shared_ptr<IListener> listener, std::initializer_list<BindingKey> keys) override;
    void AddDecorator(std::unique_ptr<IDecorator> decorator, const BindingKey& key, int priority) override;
    void AddDecoratorLookup(const IDecorator& decorator, const BindingKey& fromKey, const BindingKey& toKey) override;

private:
    bool HasBinding(const BindingKey& key) const;
    const KeyData& Find(const BindingKey& key) const;

    /// The last one. Raises the error of what could not be finished.
    Object* Usable(const std::vector<Instance>& results) const;
    void TryResolve(BindingData& data);
    void Make(BindingData& data);
    void FinishDecorated(const BindingKey& key, ErrorCollector& errors);
    void OnResolutionChainResolved(ErrorCollector& errors);
    void Finish(BindingData& data, ErrorCollector& errors);
    template <class Action>
    void FinishObject(Object* object, ErrorCollector& errors, Action finish);
    void Notify(const LookupData& alias, Object* instance, ErrorCollector& errors);
    std::vector<LookupData> KeysOf(const BindingData& data) const;
    void AddWithAliases(const LookupData& alias, std::vector<LookupData>& keys) const;

    Registrations _registrations;
    std::unordered_map<BindingKey, std::vector<std::shared_ptr<IListener>>> _listeners;
    std::vector<std::shared_ptr<IInstallationListener>> _installListeners;
    std::vector<std::shared_ptr<IDependencyPhaseListener>> _phaseListeners;
    std::vector<std::shared_ptr<IInjectionListener>> _injectListeners;
    BindingListeners _bindingListeners;
    std::shared_ptr<DisposableManager> _disposables;

    /// Began to resolve since the last chain end, in that order.
    std::vector<BindingData*> _pendingBindings;
    /// How many are being made inside one another right now.
    int _resolvingBindingsCount = 0;
    /// The same, with those that are being finished.
    int _openResolutions = 0;
    Fallback _resolveFallback;
};

} // namespace Brindle::Dependency
