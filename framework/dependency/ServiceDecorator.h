#pragma once

// The decorator behind `Decorate<T>()`, with the types taken out.

#include "framework/dependency/IBinding.h"

#include <functional>

namespace Brindle::Dependency {

class ServiceDecorator final : public IDecorator {
public:
    using Wrap = std::function<Instance(Object*)>;
    using Setup = std::function<void(IResolutionContainer&, Object&)>;

    explicit ServiceDecorator(BindingKey key) : _fromKey(std::move(key)) {}

    void WithMethod(BindingKey toKey, Wrap wrap, Setup setup);

    Instance Decorate(Object* instance) override;
    void OnDecorated(IResolutionContainer& container, Object* instance) override;
    void OnAdded(IBindingContainer& container, IDependencyBindingListener& listener) override;
    std::string ToString() const override;

private:
    BindingKey _fromKey;
    BindingKey _toKey;
    Wrap _wrap;
    Setup _setup;
    IBindingContainer* _container = nullptr;
    IDependencyBindingListener* _listener = nullptr;
};

} // namespace Brindle::Dependency
