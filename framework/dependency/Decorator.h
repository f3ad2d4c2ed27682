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
    Decorator(ServiceDecorator& decorator) : _decorator(decorator) {}

    template <class Method>
    const Decorator& WithMethod(Method method, Tag tag = {}) const {
        return WithMethod(std::move(method), nullptr, std::move(tag));
    }

    /// `setup(container, decorated)` runs before the decorated object's members are filled.
    template <class Method, class Setup>
    const Decorator& WithMethod(Method method, Setup setup, Tag tag = {}) const;

private:
    ServiceDecorator& _decorator;
};

template <class T>
template <class Method, class Setup>
const Decorator<T>& Decorator<T>::WithMethod(Method method, Setup setup, Tag tag) const {
    using D = GivenType<std::invoke_result_t<Method&, T*>>;
    ServiceDecorator::Setup finish;
    if constexpr (!std::is_null_pointer_v<Setup>)
        finish = [setup = std::move(setup)](IResolutionContainer& container, Object& decorated) {
            setup(container, *CastTo<D>(&decorated));
        };
    _decorator.WithMethod(
        BindingKey::Create<D>(std::move(tag)),
        [method = std::move(method)](Object* object) mutable { return Hold<T>(method(CastTo<T>(object))); },
        std::move(finish));
    return *this;
}

} // namespace Brindle::Dependency
