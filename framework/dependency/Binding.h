#pragma once

// Says where the object of a key comes from. Made by `Bind<T>()` and told once, at once:
//
//     container.Bind<ILogin>().ToSingle<Login>();                       // made when first asked for
//     container.Bind<IDisposable>().ToLookup<ILogin>();                 // the same object under a second key
//     container.Bind<IInitializable>().ToInstance(this);                // borrowed; a smart pointer is owned
//     container.Bind<bool>("debug_error_handling").ToInstance(true);    // a value
//     container.Bind<IStore>().ToMethod([this] { return std::make_unique<Store>(_url); });
//
// Only objects that derive from `Object` are found under a second key.

#include "framework/dependency/ServiceBinding.h"

namespace Brindle::Dependency {

template <class T>
class Binding {
public:
    explicit Binding(ServiceBinding& binding) : _binding(binding) {}

    /// One `TImpl`, made with its default constructor.
    template <class TImpl = T>
    void ToSingle() const {
        _binding.ToSingle(typeid(TImpl), &Make<TImpl>, nullptr);
    }

    /// `setup(container, instance)` runs before the instance's members are filled.
    template <class TImpl = T, class Setup>
    void ToSingle(Setup setup) const {
        _binding.ToSingle(typeid(TImpl), &Make<TImpl>,
                          [setup = std::move(setup)](IResolutionContainer& container, Object& instance) {
                              setup(container, *CastTo<TImpl>(&instance));
                          });
    }

    template <class Given>
    void ToInstance(Given instance) const {
        _binding.ToInstance(typeid(GivenType<Given>), Hold<T>(std::move(instance)));
    }

    /// What is bound under `TImpl`; it must be a `T` too.
    template <class TImpl>
    void ToLookup(Tag tag = {}) const {
        _binding.ToLookup(BindingKey::Create<TImpl>(std::move(tag)), [](Object* found) { CastTo<T>(found); });
    }

    /// What `method()` gives.
    template <class Method>
    void ToMethod(Method method) const {
        using Given = std::invoke_result_t<Method&>;
        _binding.ToMethod(
            typeid(GivenType<Given>),
            [method = std::move(method)](IResolutionContainer&) mutable { return Hold<T>(method()); }, "method");
    }

    /// What `method(container)` gives, for objects that can't be made without other services.
    template <class Method>
    void ToMethodWithRequiredInstantResolution(Method method) const {
        using Given = std::invoke_result_t<Method&, IResolutionContainer&>;
        _binding.ToMethod(
            typeid(GivenType<Given>),
            [method = std::move(method)](IResolutionContainer& container) mutable {
                return Hold<T>(method(container));
            },
            "method-instant");
    }

private:
    template <class TImpl>
    static Instance Make(IResolutionContainer&) {
        static_assert(std::is_base_of_v<Object, TImpl> || !std::is_polymorphic_v<TImpl>,
                      "A service derives from Engine::Object, beside its interfaces");
        return Hold<T>(std::make_unique<TImpl>());
    }

    ServiceBinding& _binding;
};

} // namespace Brindle::Dependency
