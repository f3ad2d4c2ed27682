#include "framework/dependency/ServiceBinding.h"

#include "framework/dependency/IBindingContainer.h"
#include "framework/dependency/IResolutionContainer.h"
#include "framework/dependency/Listeners.h"

namespace Brindle::Dependency {

void ServiceBinding::Configure(ResolutionType resolution, const std::type_info& type, std::string_view description) {
    _resolution = resolution;
    _toKey = {&type};
    _listener->OnBind(_fromKey, type, description);
}

void ServiceBinding::ToSingle(const std::type_info& type, Factory factory, Setup setup) {
    _factory = std::move(factory);
    _setup = std::move(setup);
    Configure(ResolutionType::Single, type, "single");
}

void ServiceBinding::ToInstance(const std::type_info& type, Instance instance) {
    _instance = std::move(instance);
    Configure(ResolutionType::Instance, type, "instance");
}

void ServiceBinding::ToLookup(BindingKey key, void (*check)(Object*)) {
    _resolution = ResolutionType::Lookup;
    _toKey = std::move(key);
    _factory = [this, check](IResolutionContainer& container) {
        Object* found = container.Resolve(_toKey);
        check(found);
        return Instance(found);
    };
    _container->AddLookup(_fromKey, _toKey, *this);
    _listener->OnAlias(_fromKey, _toKey, "lookup");
}

void ServiceBinding::ToMethod(const std::type_info& type, Factory factory, std::string_view description) {
    _factory = std::move(factory);
    _setup = nullptr;
    Configure(ResolutionType::Method, type, description);
}

void ServiceBinding::OnAdded(IBindingContainer& container, IDependencyBindingListener& listener) {
    _container = &container;
    _listener = &listener;
}

bool ServiceBinding::Initialize(IResolutionContainer&) { return _resolution == ResolutionType::Instance; }

Instance ServiceBinding::Resolve(IResolutionContainer& container) {
    _listener->BeforeResolution(_fromKey);
    Instance instance = Make(container);
    _listener->AfterResolution(_fromKey, instance.Get());
    return instance;
}

Instance ServiceBinding::Make(IResolutionContainer& container) {
    if (_resolution == ResolutionType::Instance)
        return std::exchange(_instance, {});
    if (_resolution == ResolutionType::Lookup)
        return _factory(container);

    _listener->BeforeInstantiation(_fromKey);
    Instance instance = _factory(container);
    _listener->AfterInstantiation(_fromKey, instance.Get());
    return instance;
}

void ServiceBinding::OnResolved(IResolutionContainer& container, Object* instance) {
    if (!instance)
        return;
    _listener->BeforeSetup(_fromKey);
    if (_setup)
        _setup(container, *instance);
    if (_resolution != ResolutionType::Lookup)
        container.Inject(*instance);
    _listener->AfterSetup(_fromKey);
}

std::string ServiceBinding::ToString() const {
    return "[Binding " + _fromKey.ToString() + " -> " + EnumName(_resolution) + " -> " + _toKey.ToString() + "]";
}

} // namespace Brindle::Dependency
