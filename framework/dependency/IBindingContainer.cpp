#include "framework/dependency/IBindingContainer.h"

namespace Brindle::Dependency {

ServiceBinding& IBindingContainer::AddServiceBinding(BindingKey key, int priority) {
    auto binding = std::make_unique<ServiceBinding>(key);
    ServiceBinding& added = *binding;
    AddBinding(std::move(binding), key, priority);
    return added;
}

ServiceDecorator& IBindingContainer::AddServiceDecorator(BindingKey key, int priority) {
    auto decorator = std::make_unique<ServiceDecorator>(key);
    ServiceDecorator& added = *decorator;
    AddDecorator(std::move(decorator), key, priority);
    return added;
}

ResolutionListener& IBindingContainer::ListenFor(BindingKey key) {
    auto listener = std::make_shared<ResolutionListener>();
    AddListener(listener, {std::move(key)});
    return *listener;
}

ResolutionPairListener& IBindingContainer::ListenFor(BindingKey fromKey, BindingKey toKey) {
    auto listener = std::make_shared<ResolutionPairListener>(fromKey, toKey);
    AddListener(listener, {std::move(fromKey), std::move(toKey)});
    return *listener;
}

} // namespace Brindle::Dependency
