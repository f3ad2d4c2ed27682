#include "framework/dependency/DependencyContainer.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/DependencyException.h"
#include "framework/dependency/DisposableManager.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Installer.h"

#include <algorithm>
#include <ranges>

namespace Brindle::Dependency {
namespace {

/// Behind all entries of the same or a higher priority.
template <class Data>
void InsertByPriority(std::vector<Data*>& list, Data& data) {
    list.insert(std::ranges::find_if(list, [&](const Data* other) { return other->priority < data.priority; }), &data);
}

} // namespace

DependencyContainer::DependencyContainer(Fallback fallback)
    : _disposables(std::make_shared<DisposableManager>()), _resolveFallback(std::move(fallback)) {
    AddListener(_disposables, {BindingKey::Create<IDisposable>()});
}

DependencyContainer::~DependencyContainer() { Clear(); }

// Registration

void DependencyContainer::AddBinding(std::unique_ptr<IBinding> binding, const BindingKey& key, int priority,
                                     std::any metadata) {
    KeyData& keyData = _registrations.keys[key];
    if (keyData.bindings.empty())
        _registrations.boundKeys.push_back(&keyData);
    auto data = std::make_unique<BindingData>(std::move(binding), key, priority, std::move(metadata));
    InsertByPriority(keyData.bindings, *data);
    _registrations.bindings.push_back(std::move(data));
    _registrations.bindings.back()->binding->OnAdded(*this, _bindingListeners);
}

void DependencyContainer::AddLookup(const BindingKey& fromKey, const BindingKey& toKey, const IBinding& binding) {
    _registrations.keys[toKey].lookups.push_back({fromKey, &binding});
}

void DependencyContainer::AddListener(std::shared_ptr<IListener> listener, std::initializer_list<BindingKey> keys) {
    for (const BindingKey& key : keys)
        AddOnce(_listeners[key], listener);
}

void DependencyContainer::AddDecorator(std::unique_ptr<IDecorator> decorator, const BindingKey& key, int priority) {
    auto data = std::make_unique<DecoratorData>(std::move(decorator), key, priority);
    InsertByPriority(_registrations.keys[key].decorators, *data);
    _registrations.decorators.push_back(std::move(data));
    _registrations.decorators.back()->decorator->OnAdded(*this, _bindingListeners);
}

void DependencyContainer::AddDecoratorLookup(const IDecorator& decorator, const BindingKey& fromKey,
                                             const BindingKey& toKey) {
    if (toKey == fromKey)
        return; // found there anyway
    for (DecoratorData* data : Find(fromKey).decorators) {
        if (data->decorator.get() == &decorator) {
            data->lookupKeys.push_back(toKey);
            _registrations.keys[toKey].producers.push_back(data);
            return;
        }
    }
}

const KeyData& DependencyContainer::Find(const BindingKey& key) const {
    static const KeyData kNothing;
    const auto found = _registrations.keys.find(key);
    return found == _registrations.keys.end() ? kNothing : found->second;
}

bool DependencyContainer::HasBinding(const BindingKey& key) const { return !Find(key).bindings.empty(); }

const std::any& DependencyContainer::GetMetadata(const IBinding& binding, const BindingKey& key) const {
    static const std::any kNone;
    for (const BindingData* data : Find(key).bindings)
        if (data->binding.get() == &binding)
            return data->metadata;
    return kNone;
}

// Installation

void DependencyContainer::Install(std::shared_ptr<IInstaller> owned) {
    if (!owned)
        return;
    IInstaller& installer = *owned;
    if (HasInstalled(typeid(installer)))
        return;
    for (const auto& listener : _installListeners)
        listener->BeforeInstall(installer);
    const size_t index = _registrations.installers.size();
    _registrations.installers.push_back({std::move(owned), false});
    installer.InstallBindings(*this);
    _registrations.installers[index].isInstalled = true;
    for (const auto& listener : _installListeners)
        listener->AfterInstall(installer);
}

bool DependencyContainer::HasInstalled(const std::type_info& type) const {
    return std::ranges::any_of(_registrations.installers, [&](const InstallerData& data) {
        const IInstaller& installer = *data.installer;
        return data.isInstalled && typeid(installer) == type;
    });
}

// Resolution

Object* DependencyContainer::Resolve(const BindingKey& key) {
    const KeyData& keyData = Find(key);
    if (!keyData.bindings.empty()) {
        BindingData& top = *keyData.bindings.front();
        TryResolve(top);
        if (top.state == BindingStateType::Resolving)
            throw DependencyLoopException(key);
        Object* instance = top.instance.Get();
        _bindingListeners.AfterConsumption(key, instance);
        return instance;
    }
    for (DecoratorData* producer : std::vector(keyData.producers)) {
        Resolve(producer->key);
        if (!producer->instances.empty())
            return producer->instances.front().Get();
    }
    return _resolveFallback ? _resolveFallback(key) : nullptr;
}

int DependencyContainer::ResolveList(const BindingKey& key, std::vector<Object*>* list) {
    const KeyData& keyData = Find(key);
    int count = 0;
    int priority = 0;
    for (BindingData* data : std::vector(keyData.bindings)) {
        if (count > 0 && data->priority != priority)
            break;
        TryResolve(*data);
        if (data->state == BindingStateType::Resolving)
            continue;
        ++count;
        priority = data->priority;
        if (list)
            list->push_back(data->instance.Get());
        _bindingListeners.AfterConsumption(key, data->instance.Get());
    }
    for (DecoratorData* producer : std::vector(keyData.producers)) {
        ResolveList(producer->key, nullptr);
        if (list)
            for (const Instance& instance : producer->instances)
                list->push_back(instance.Get());
    }
    return count;
}

void DependencyContainer::Initialize() {
    // The walk also meets what is bound on its way.
    for (size_t i = 0; i < _registrations.boundKeys.size(); ++i)
        for (BindingData* data : std::vector(_registrations.boundKeys[i]->bindings))
            if (data->binding->Initialize(*this))
                TryResolve(*data);
}

void DependencyContainer::TryResolve(BindingData& data) {
    if (data.state != BindingStateType::Pending)
        return;
    data.state = BindingStateType::Resolving;
    _pendingBindings.push_back(&data);
    ++_openResolutions;

    ErrorCollector errors;
    ++_resolvingBindingsCount;
    errors.Try([&] { Make(data); });
    --_resolvingBindingsCount;
    if (errors.IsEmpty()) {
        data.state = BindingStateType::Resolved;
        FinishDecorated(data.key, errors);
    } else {
        // The next one who asks gets a new attempt.
        data.state = BindingStateType::Pending;
        std::erase(_pendingBindings, &data);
    }
    if (_resolvingBindingsCount == 0)
        OnResolutionChainResolved(errors);

    --_openResolutions;
    for (const std::exception_ptr& further : errors.Errors() | std::views::drop(1))
        Logging::Log::x(further);
    errors.RaiseFirst();
}

void DependencyContainer::Make(BindingData& data) {
    // A binding gives its object away once: it is still here when a decorator failed last time.
    if (!data.internalInstance.Get())
        data.internalInstance = data.binding->Resolve(*this);
    const std::vector<DecoratorData*> decorators = Find(data.key).decorators;
    std::vector<Instance> results = {data.internalInstance};
    for (const DecoratorData* decorator : decorators)
        results.push_back(decorator->decorator->Decorate(results.back().Get()));
    for (size_t i = 0; i < decorators.size(); ++i)
        decorators[i]->instances.push_back(results[i + 1]);
    data.instance = results.back();
}

void DependencyContainer::FinishDecorated(const BindingKey& key, ErrorCollector& errors) {
    for (DecoratorData* decorator : std::vector(Find(key).decorators))
        for (const Instance& instance : std::vector(decorator->instances))
            errors.Try([&] { decorator->decorator->OnDecorated(*this, instance.Get()); });
}

void DependencyContainer::OnResolutionChainResolved(ErrorCollector& errors) {
    for (BindingData* data : std::exchange(_pendingBindings, {}) | std::views::reverse)
        Finish(*data, errors);
}

void DependencyContainer::Finish(BindingData& data, ErrorCollector& errors) {
    bool isReady = false;
    errors.Try([&] {
        data.binding->OnResolved(*this, data.internalInstance.Get());
        isReady = true;
    });
    _registrations.finished.push_back(&data);
    if (!isReady)
        return; // nobody gets to know a service that can't work
    for (const LookupData& alias : KeysOf(data))
        Notify(alias, data.instance.Get(), errors);
}

void DependencyContainer::Notify(const LookupData& alias, Object* instance, ErrorCollector& errors) {
    const auto listeners = _listeners.find(alias.key);
    if (listeners == _listeners.end())
        return;
    for (const auto& listener : std::vector(listeners->second))
        errors.Try([&] { listener->OnResolved(*this, *alias.binding, alias.key, instance); });
}

std::vector<LookupData> DependencyContainer::KeysOf(const BindingData& data) const {
    std::vector<LookupData> keys;
    AddWithAliases({data.key, data.binding.get()}, keys);
    for (const DecoratorData* decorator : Find(data.key).decorators)
        if (Contains(decorator->instances, data.instance.Get()))
            for (const BindingKey& key : decorator->lookupKeys)
                AddWithAliases({key, data.binding.get()}, keys);
    return keys;
}

void DependencyContainer::AddWithAliases(const LookupData& alias, std::vector<LookupData>& keys) const {
    if (std::ranges::find(keys, alias) != keys.end())
        return; // aliases of one another
    keys.push_back(alias);
    for (const LookupData& further : Find(alias.key).lookups)
        AddWithAliases(further, keys);
}

void DependencyContainer::Inject(Object& instance) {
    for (const auto& listener : _injectListeners)
        listener->BeforeInject(instance);
    if (auto* injectable = As<IInjectable>(&instance))
        Injector(*this, instance).Run(*injectable);
    for (const auto& listener : _injectListeners)
        listener->AfterInject(instance);
}

// The end

void DependencyContainer::Clear() {
    if (_openResolutions > 0)
        throw InvalidOperationException("The container can't be cleared while it resolves a service");

    // From here on no key is bound any more, but all services are still there to say goodbye to one another.
    Registrations old = std::exchange(_registrations, {});
    _disposables->Clear();
    for (const auto& [key, listeners] : _listeners)
        for (const auto& listener : listeners)
            listener->OnCleared();

    old.decorators.clear();
    for (BindingData* data : old.finished | std::views::reverse) {
        data->instance = {};
        data->internalInstance = {};
    }
}

// Diagnostics

void DependencyContainer::AddInstallListener(std::shared_ptr<IInstallationListener> listener) {
    AddOnce(_installListeners, std::move(listener));
}

void DependencyContainer::AddBindListener(std::shared_ptr<IDependencyBindingListener> listener) {
    _bindingListeners.Add(std::move(listener));
}

void DependencyContainer::AddPhaseListener(std::shared_ptr<IDependencyPhaseListener> listener) {
    AddOnce(_phaseListeners, std::move(listener));
}

void DependencyContainer::AddInjectListener(std::shared_ptr<IInjectionListener> listener) {
    AddOnce(_injectListeners, std::move(listener));
}

void DependencyContainer::OnPhaseStart(InstallationPhase phase) {
    for (const auto& listener : _phaseListeners)
        listener->StartPhase(phase);
}

void DependencyContainer::OnPhaseEnd(InstallationPhase phase) {
    for (const auto& listener : _phaseListeners)
        listener->EndPhase(phase);
}

} // namespace Brindle::Dependency
