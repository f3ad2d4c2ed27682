#pragma once

// The binding behind `Bind<T>()`, with the types taken out.

#include "framework/dependency/IBinding.h"

#include "engine/base/Enum.h"

#include <functional>
#include <string_view>

namespace Brindle::Dependency {

enum class ResolutionType { Single, Instance, Lookup, Method };
ENUM_NAMES(ResolutionType, Single, Instance, Lookup, Method)

class ServiceBinding final : public IBinding {
public:
    using Factory = std::function<Instance(IResolutionContainer&)>;
    using Setup = std::function<void(IResolutionContainer&, Object&)>;

    explicit ServiceBinding(BindingKey key) : _fromKey(std::move(key)) {}

    void ToSingle(const std::type_info& type, Factory factory, Setup setup);
    void ToInstance(const std::type_info& type, Instance instance);
    /// `check` raises when the object found under `key` is not what this binding's key asks for.
    void ToLookup(BindingKey key, void (*check)(Object*));
    void ToMethod(const std::type_info& type, Factory factory, std::string_view description);

    void OnAdded(IBindingContainer& container, IDependencyBindingListener& listener) override;
    bool Initialize(IResolutionContainer& container) override;
    Instance Resolve(IResolutionContainer& container) override;
    void OnResolved(IResolutionContainer& container, Object* instance) override;
    std::string ToString() const override;

private:
    void Configure(ResolutionType resolution, const std::type_info& type, std::string_view description);
    Instance Make(IResolutionContainer& container);

    BindingKey _fromKey;
    BindingKey _toKey;
    ResolutionType _resolution = ResolutionType::Single;
    Instance _instance;
    Factory _factory;
    Setup _setup;
    IBindingContainer* _container = nullptr;
    IDependencyBindingListener* _listener = nullptr;
};

} // namespace Brindle::Dependency
