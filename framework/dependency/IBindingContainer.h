#pragma once

// The side of the container that installers fill:
//
//     void LoginInstaller::InstallBindings(IBindingContainer& container) {
//         container.Bind<ILogin>().ToSingle<Login>();
//         container.BindDefault<IMessages>().ToSingle<EmptyMessages>();         // any `Bind` of the key wins
//         container.Listen<IUpdateable>().Then([](auto&, IUpdateable* found) { ... });
//         container.Install<LoginDebugInstaller>();                             // once, whoever else installs it
//     }

#include "framework/dependency/Binding.h"
#include "framework/dependency/Decorator.h"
#include "framework/dependency/Listen.h"

#include <any>
#include <initializer_list>

namespace Brindle::Dependency {

class IInitializable;
class IInstaller;

class IInstallationContainer {
public:
    virtual ~IInstallationContainer() = default;

    /// Lets the installer register its bindings, unless one of exactly its type has done so. Keeps it alive.
    virtual void Install(std::shared_ptr<IInstaller> installer) = 0;
    virtual bool HasInstalled(const std::type_info& type) const = 0;

    template <class T>
    void Install() {
        Install(std::make_shared<T>());
    }
    template <class T>
    bool HasInstalled() const {
        return HasInstalled(typeid(T));
    }
};

class IBindingContainer : public IInstallationContainer {
public:
    static constexpr int kDefaultPriority = 0;
    static constexpr int kPriority = 1;

    template <class T>
    Binding<T> Bind(Tag tag = {}, int priority = kPriority) {
        return Binding<T>(AddServiceBinding(BindingKey::Create<T>(std::move(tag)), priority));
    }
    /// Counts only where nobody else binds the key.
    template <class T>
    Binding<T> BindDefault(Tag tag = {}) {
        return Bind<T>(std::move(tag), kDefaultPriority);
    }
    template <class T>
    Decorator<T> Decorate(Tag tag = {}, int priority = kPriority) {
        return Decorator<T>(AddServiceDecorator(BindingKey::Create<T>(std::move(tag)), priority));
    }

    template <class T>
    SingleListener<T> Listen(Tag tag = {}) {
        static_assert(!std::is_same_v<T, IInitializable>, "You can not listen IInitializable type");
        return SingleListener<T>(ListenFor(BindingKey::Create<T>(std::move(tag))));
    }
    template <class F, class T>
    DoubleListener<F, T> Listen(Tag fromTag = {}, Tag toTag = {}) {
        static_assert(!std::is_same_v<F, IInitializable> && !std::is_same_v<T, IInitializable>,
                      "You can not listen IInitializable type");
        return DoubleListener<F, T>(
            ListenFor(BindingKey::Create<F>(std::move(fromTag)), BindingKey::Create<T>(std::move(toTag))));
    }

    // What the above stands on. Bindings are ordered by priority, equal ones as they were added.
    virtual void AddBinding(std::unique_ptr<IBinding> binding, const BindingKey& key, int priority = kDefaultPriority,
                            std::any metadata = {}) = 0;
    /// Makes `fromKey` an alias of `toKey`.
    virtual void AddLookup(const BindingKey& fromKey, const BindingKey& toKey, const IBinding& binding) = 0;
    virtual void AddListener(std::shared_ptr<IListener> listener, std::initializer_list<BindingKey> keys) = 0;
    virtual void AddDecorator(std::unique_ptr<IDecorator> decorator, const BindingKey& key,
                              int priority = kDefaultPriority) = 0;
    /// What the decorator of `fromKey` makes is found under `toKey`, too.
    virtual void AddDecoratorLookup(const IDecorator& decorator, const BindingKey& fromKey,
                                    const BindingKey& toKey) = 0;

private:
    ServiceBinding& AddServiceBinding(BindingKey key, int priority);
    ServiceDecorator& AddServiceDecorator(BindingKey key, int priority);
    ResolutionListener& ListenFor(BindingKey key);
    ResolutionPairListener& ListenFor(BindingKey fromKey, BindingKey toKey);
};

} // namespace Brindle::Dependency
