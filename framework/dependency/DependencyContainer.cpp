/*
 * Registers where services come from, makes them when asked for and releases them in the end.
 * Resolve picks the first binding of a key, and TryResolve has the object made and wrapped by its
 * decorators. Finishing a made service and telling listeners wait until the outermost object is
 * made, so that services can refer to one another. An object whose finishing failed is marked as
 * broken, and its error comes back at each request. Clear is refused while a resolution is open.
 */
#include "framework/dependency/DependencyContainer.h"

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
    // Stops at the first entry of lower priority: in 5, 3, 3, 1 a new 3 goes before the 1. The
    // front is thus the oldest binding of the highest priority.
    list.insert(std::ranges::find_if(list, [&](const Data* other) { return other->Priority < data.Priority; }), &data);
}

} // namespace

DependencyContainer::DependencyContainer(Fallback fallback)
    : _disposables(std::make_shared<DisposableManager>()), _resolveFallback(std::move(fallback)) {
    // The manager is told of each finished service that is known under IDisposable, be it directly
    // or by an alias.
    AddListener(_disposables, {BindingKey::Create<IDisposable>()});
}

DependencyContainer::~DependencyContainer() { Clear(); }

// Registration

void DependencyContainer::AddBinding(std::unique_ptr<IBinding> binding, const BindingKey& key, int priority,
                                     std::any metadata) {
    // BoundKeys keeps the address of this entry, so entries of `Keys` must stay in place while the
    // map grows.
    KeyData& keyData = _registrations.Keys[key];
    if (keyData.Bindings.empty())
        _registrations.BoundKeys.push_back(&keyData);
    auto data = std::make_unique<BindingData>(std::move(binding), key, priority, std::move(metadata));
    InsertByPriority(keyData.Bindings, *data);
    _registrations.Bindings.push_back(std::move(data));
    // Called once the binding is stored, so that it is already found if it turns to the container
    // from here.
    _registrations.Bindings.back()->Binding->OnAdded(*this, _bindingListeners);
}

void DependencyContainer::AddLookup(const BindingKey& fromKey, const BindingKey& toKey, const IBinding& binding) {
    // Stored under the key that leads to the object: once `toKey` is finished, KeysOf announces
    // the object under `fromKey` as well.
    _registrations.Keys[toKey].Lookups.push_back({fromKey, &binding});
}

void DependencyContainer::AddListener(std::shared_ptr<IListener> listener, std::initializer_list<BindingKey> keys) {
    for (const BindingKey& key : keys)
        AddOnce(_listeners[key], listener);
}

void DependencyContainer::AddDecorator(std::unique_ptr<IDecorator> decorator, const BindingKey& key, int priority) {
    auto data = std::make_unique<DecoratorData>(std::move(decorator), key, priority);
    InsertByPriority(_registrations.Keys[key].Decorators, *data);
    _registrations.Decorators.push_back(std::move(data));
    _registrations.Decorators.back()->Decorator->OnAdded(*this, _bindingListeners);
}

void DependencyContainer::AddDecoratorLookup(const IDecorator& decorator, const BindingKey& fromKey,
                                             const BindingKey& toKey) {
    if (toKey == fromKey)
        return; // found there anyway
    for (DecoratorData* data : Find(fromKey).Decorators) {
        if (data->Decorator.get() == &decorator) {
            // The two entries serve opposite directions. LookupKeys tells KeysOf where to announce
            // the product, and Producers lets Resolve find the decorator when the product's key
            // has no binding.
            data->LookupKeys.push_back(toKey);
            _registrations.Keys[toKey].Producers.push_back(data);
            return;
        }
    }
}

const KeyData& DependencyContainer::Find(const BindingKey& key) const {
    // Unknown keys share this empty entry, so asking never adds a key to the map.
    static const KeyData kNothing;
    const auto found = _registrations.Keys.find(key);
    return found == _registrations.Keys.end() ? kNothing : found->second;
}

bool DependencyContainer::HasBinding(const BindingKey& key) const { return !Find(key).Bindings.empty(); }

const std::any& DependencyContainer::GetMetadata(const IBinding& binding, const BindingKey& key) const {
    static const std::any kNone;
    for (const BindingData* data : Find(key).Bindings)
        if (data->Binding.get() == &binding)
            return data->Metadata;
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
    // An index, because InstallBindings may install others and make the vector move. The mark is
    // set after it returns, so an installer that threw can be installed again.
    const size_t index = _registrations.Installers.size();
    _registrations.Installers.push_back({std::move(owned), false});
    installer.InstallBindings(*this);
    _registrations.Installers[index].IsInstalled = true;
    for (const auto& listener : _installListeners)
        listener->AfterInstall(installer);
}

bool DependencyContainer::HasInstalled(const std::type_info& type) const {
    return std::ranges::any_of(_registrations.Installers, [&](const InstallerData& data) {
        const IInstaller& installer = *data.Installer;
        return data.IsInstalled && typeid(installer) == type;
    });
}

// Resolution

Object* DependencyContainer::Resolve(const BindingKey& key) {
    const KeyData& keyData = Find(key);
    if (!keyData.Bindings.empty()) {
        BindingData& top = *keyData.Bindings.front();
        TryResolve(top);
        // TryResolve leaves a binding alone that is being made. If it is still in this state
        // afterwards, the service was asked for while it was itself being made.
        if (top.State == BindingStateType::Resolving)
            throw DependencyLoopException(key);
        Object* instance = Usable(top.Results);
        _bindingListeners.AfterConsumption(key, instance);
        return instance;
    }
    // Without a binding, the key may be the own type of what a decorator makes. Resolving the
    // decorated key brings that product about. The copy of the list stays valid if resolving adds
    // producers.
    for (DecoratorData* producer : std::vector(keyData.Producers)) {
        Resolve(producer->Key);
        if (!producer->Instances.empty())
            return Usable({producer->Instances.front()});
    }
    return _resolveFallback ? _resolveFallback(key) : nullptr;
}

int DependencyContainer::ResolveList(const BindingKey& key, std::vector<Object*>* list) {
    const KeyData& keyData = Find(key);
    int count = 0;
    int priority = 0;
    for (BindingData* data : std::vector(keyData.Bindings)) {
        // Takes one priority only: bindings with 5, 5 and 3 give two objects. A binding that is
        // just being made is skipped and doesn't fix the priority.
        if (count > 0 && data->Priority != priority)
            break;
        TryResolve(*data);
        if (data->State == BindingStateType::Resolving)
            continue;
        ++count;
        priority = data->Priority;
        Object* instance = Usable(data->Results);
        if (list)
            list->push_back(instance);
        _bindingListeners.AfterConsumption(key, instance);
    }
    for (DecoratorData* producer : std::vector(keyData.Producers)) {
        // Asked without a list, since only the side effect matters: the producer's instances get
        // made.
        ResolveList(producer->Key, nullptr);
        if (list)
            for (const Instance& instance : producer->Instances)
                list->push_back(Usable({instance}));
    }
    return count;
}

// Gives the outermost wrapper, which is the last result. One broken object anywhere in the chain
// makes the whole service fail.
Object* DependencyContainer::Usable(const std::vector<Instance>& results) const {
    for (const Instance& instance : results)
        if (const auto broken = _registrations.Broken.find(instance.Get()); broken != _registrations.Broken.end())
            std::rethrow_exception(broken->second);
    return results.empty() ? nullptr : results.back().Get();
}

void DependencyContainer::Initialize() {
    // The walk also meets what is bound on its way.
    for (size_t i = 0; i < _registrations.BoundKeys.size(); ++i)
        for (BindingData* data : std::vector(_registrations.BoundKeys[i]->Bindings))
            if (data->Binding->Initialize(*this))
                TryResolve(*data);
}

// Takes a binding from Pending over Resolving to Resolved, or back to Pending when making it
// fails. In the other two states it does nothing.
void DependencyContainer::TryResolve(BindingData& data) {
    if (data.State != BindingStateType::Pending)
        return;
    data.State = BindingStateType::Resolving;
    _pendingBindings.push_back(&data);
    // Stays raised during finishing too, unlike `_resolvingBindingsCount`, which covers just the
    // making. Clear relies on this wider count.
    ++_openResolutions;

    ErrorCollector errors;
    ++_resolvingBindingsCount;
    // The error is held back so that counters, state and pending list are put right before it is
    // raised at the end.
    errors.Try([&] { Make(data); });
    --_resolvingBindingsCount;
    if (errors.IsEmpty()) {
        // Set before finishing, so that a service which needs this one for its members gets the
        // object instead of a loop error.
        data.State = BindingStateType::Resolved;
        // What a decorator needs may end a chain of its own, which must not announce this service yet.
        const bool isOutermost = _resolvingBindingsCount == 0;
        if (isOutermost)
            std::erase(_pendingBindings, &data);
        // Example: A needs B, so the pending list is A, B. A is taken out while its decorators
        // finish, then put back in front. As the list is worked off from its end, B is still
        // finished before A.
        FinishDecorated(data.Key, errors);
        if (isOutermost)
            _pendingBindings.insert(_pendingBindings.begin(), &data);
    } else {
        // The next one who asks gets a new attempt.
        data.State = BindingStateType::Pending;
        std::erase(_pendingBindings, &data);
    }
    // Runs after a failure as well, so that services made on the way to the failed one are still
    // finished.
    if (_resolvingBindingsCount == 0)
        OnResolutionChainResolved(errors);

    --_openResolutions;
    errors.RaiseFirst();
}

void DependencyContainer::Make(BindingData& data) {
    // A binding gives its object away once: it is still here when a decorator failed last time.
    if (!data.Made())
        data.Results = {data.Binding->Resolve(*this)};
    // Decorators wrap in list order, so the one with the highest priority sits innermost. An
    // object L with decorators D1 and D2 gives the results L, D1 around L, D2 around D1.
    const std::vector<DecoratorData*> decorators = Find(data.Key).Decorators;
    std::vector<Instance> results = data.Results;
    for (const DecoratorData* decorator : decorators)
        results.push_back(decorator->Decorator->Decorate(results.back().Get()));
    // Result 0 is the undecorated object, hence the shift by one. Instances are noted once the
    // whole chain has succeeded, so a failed attempt leaves none behind.
    for (size_t i = 0; i < decorators.size(); ++i)
        decorators[i]->Instances.push_back(results[i + 1]);
    data.Results = std::move(results);
}

// Runs one finishing step. A failure is noted for the object, where Usable finds it, and then goes
// on to the collector. The first error noted for an object stays.
template <class Action>
void DependencyContainer::FinishObject(Object* object, ErrorCollector& errors, Action finish) {
    errors.Try([&] {
        try {
            finish(object);
        } catch (...) {
            _registrations.Broken.emplace(object, std::current_exception());
            throw;
        }
    });
}

void DependencyContainer::FinishDecorated(const BindingKey& key, ErrorCollector& errors) {
    // Both lists are copied, because OnDecorated gets the container and may cause further services
    // to be made.
    for (DecoratorData* decorator : std::vector(Find(key).Decorators))
        for (const Instance& instance : std::vector(decorator->Instances))
            FinishObject(instance.Get(), errors,
                         [&](Object* decorated) { decorator->Decorator->OnDecorated(*this, decorated); });
}

void DependencyContainer::OnResolutionChainResolved(ErrorCollector& errors) {
    // The list is emptied before the walk, so a resolution started while finishing collects its
    // own. Going backwards finishes needed services before those that asked for them.
    for (BindingData* data : std::exchange(_pendingBindings, {}) | std::views::reverse)
        Finish(*data, errors);
}

void DependencyContainer::Finish(BindingData& data, ErrorCollector& errors) {
    FinishObject(data.Made(), errors, [&](Object* made) { data.Binding->OnResolved(*this, made); });
    // Noted even after a failure, as Clear releases the objects by this list.
    _registrations.Finished.push_back(&data);
    const auto isBroken = [&](const Instance& result) { return _registrations.Broken.contains(result.Get()); };
    if (std::ranges::any_of(data.Results, isBroken))
        return; // nobody gets to know a service that can't work
    for (const LookupData& alias : KeysOf(data))
        Notify(alias, data.Given(), errors);
}

void DependencyContainer::Notify(const LookupData& alias, Object* instance, ErrorCollector& errors) {
    const auto listeners = _listeners.find(alias.Key);
    if (listeners == _listeners.end())
        return;
    // Each listener has its own attempt, so one that fails doesn't keep the others from hearing of
    // the service. Such a failure doesn't mark the object as broken.
    for (const auto& listener : std::vector(listeners->second))
        errors.Try([&] { listener->OnResolved(*this, *alias.Binding, alias.Key, instance); });
}

std::vector<LookupData> DependencyContainer::KeysOf(const BindingData& data) const {
    std::vector<LookupData> keys;
    AddWithAliases({data.Key, data.Binding.get()}, keys);
    for (const DecoratorData* decorator : Find(data.Key).Decorators)
        if (Contains(decorator->Instances, data.Given()))
            for (const BindingKey& key : decorator->LookupKeys)
                AddWithAliases({key, data.Binding.get()}, keys);
    return keys;
}

void DependencyContainer::AddWithAliases(const LookupData& alias, std::vector<LookupData>& keys) const {
    if (std::ranges::find(keys, alias) != keys.end())
        return; // aliases of one another
    // Added before going deeper, which ends the recursion when aliases form a circle: with A and B
    // leading to each other the result is A, B.
    keys.push_back(alias);
    for (const LookupData& further : Find(alias.Key).Lookups)
        AddWithAliases(further, keys);
}

void DependencyContainer::Inject(Object& instance) {
    for (const auto& listener : _injectListeners)
        listener->BeforeInject(instance);
    // Other objects have no members to fill, but listeners hear of them all the same.
    if (auto* injectable = As<IInjectable>(&instance))
        Injector(*this, instance).Run(*injectable);
    for (const auto& listener : _injectListeners)
        listener->AfterInject(instance);
}

// The end

void DependencyContainer::Clear(const std::function<void()>& onDisposed) {
    // Checked before anything changes, so a refused call leaves the container as it was.
    if (_openResolutions > 0)
        throw InvalidOperationException("The container can't be cleared while it resolves a service");

    // From here on no key is bound any more, but all services are still there to say goodbye to one another.
    Registrations old = std::exchange(_registrations, {});
    _disposables->Clear();
    // A listener registered for several keys is told once for each. The listeners themselves stay
    // registered and serve what is bound afterwards.
    for (const auto& [key, listeners] : _listeners)
        for (const auto& listener : listeners)
            listener->OnCleared();
    if (onDisposed)
        onDisposed();

    // Decorators hold copies of the instances. They go first, so that the results below decide the
    // order of release.
    old.Decorators.clear();
    // The service finished last goes first, and thus before the ones it needed. Within a service,
    // taking from the back drops each wrapper before what it wraps, an order that clearing the
    // vector wouldn't promise.
    for (BindingData* data : old.Finished | std::views::reverse)
        while (!data->Results.empty())
            data->Results.pop_back();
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

// The container doesn't track phases, so matching each start with an end is up to the caller.
void DependencyContainer::OnPhaseStart(InstallationPhase phase) {
    for (const auto& listener : _phaseListeners)
        listener->StartPhase(phase);
}

void DependencyContainer::OnPhaseEnd(InstallationPhase phase) {
    for (const auto& listener : _phaseListeners)
        listener->EndPhase(phase);
}

} // namespace Brindle::Dependency
