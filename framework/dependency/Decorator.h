#pragma once

// Wraps every object made under a key. Made by `Decorate<T>()`:
//
//     container.Decorate<IStore>().WithMethod([](IStore* store) { return std::make_unique<CachingStore>(store); });
//
// The wrapped object lives as long as the wrapper. What the method makes is found under its own type, too.

#include "framework/dependency/ServiceDecorator.h"

namespace Brindle::Dependency {

template <class T>
class Decorator {
public:
    explicit Decorator(ServiceDecorator& decorator) : _decorator(decorator) {}

    template <class Method>
    void WithMethod(Method method, Tag tag = {}) const {
        Configure(std::move(method), nullptr, std::move(tag));
    }

    /// `setup(container, decorated)` runs before the decorated object's members are filled.
    template <class Method, class Setup>
        requires(!std::is_convertible_v<Setup, Tag>)
    void WithMethod(Method method, Setup setup, Tag tag = {}) const {
        Configure(
            std::move(method),
            [setup = std::move(setup)](IResolutionContainer& container, Object& decorated) {
                setup(container, *CastTo<Decorated<Method>>(&decorated));
            },
            std::move(tag));
    }

private:
    template <class Method>
    using Decorated = GivenType<std::invoke_result_t<Method&, T*>>;

    template <class Method>
    void Configure(Method method, ServiceDecorator::Setup setup, Tag tag) const {
        _decorator.WithMethod(
            BindingKey::Create<Decorated<Method>>(std::move(tag)),
            [method = std::move(method)](Object* object) { return Hold<T>(method(CastTo<T>(object))); },
            std::move(setup));
    }

    ServiceDecorator& _decorator;
};

} // namespace Brindle::Dependency
