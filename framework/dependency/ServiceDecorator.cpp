#include "framework/dependency/ServiceDecorator.h"

#include "framework/dependency/IBindingContainer.h"
#include "framework/dependency/IResolutionContainer.h"
#include "framework/dependency/Listeners.h"

namespace Brindle::Dependency {

void ServiceDecorator::WithMethod(BindingKey toKey, Wrap wrap, Setup setup) {
    _toKey = std::move(toKey);
    _wrap = std::move(wrap);
    _setup = std::move(setup);
    _container->AddDecoratorLookup(*this, _fromKey, _toKey);
    _listener->OnBind(_fromKey, *_toKey.Type, "decorator");
}

Instance ServiceDecorator::Decorate(Object* instance) {
    _listener->BeforeResolution(_fromKey);
    _listener->BeforeInstantiation(_fromKey);
    Instance decorated = _wrap(instance);
    _listener->AfterInstantiation({_toKey.Type, _fromKey.Tag}, decorated.Get());
    _listener->AfterResolution({_fromKey.Type, _toKey.Tag}, decorated.Get());
    return decorated;
}

void ServiceDecorator::OnDecorated(IResolutionContainer& container, Object* instance) {
    if (!instance)
        return;
    _listener->BeforeSetup(_fromKey);
    if (_setup)
        _setup(container, *instance);
    container.Inject(*instance);
    _listener->AfterSetup(_fromKey);
}

void ServiceDecorator::OnAdded(IBindingContainer& container, IDependencyBindingListener& listener) {
    _container = &container;
    _listener = &listener;
}

std::string ServiceDecorator::ToString() const {
    return "[Decorator " + _fromKey.ToString() + " -> " + _toKey.ToString() + "]";
}

} // namespace Brindle::Dependency
