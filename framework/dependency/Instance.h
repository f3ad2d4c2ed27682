#pragma once

// What bindings produce, as the container holds it.

#include "framework/Forward.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"
#include "engine/base/Ref.h"

#include <memory>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace Brindle::Dependency {

/// An object that the container owns or borrows, or none. An engine object reads as none once it is destroyed.
class Instance {
public:
    Instance() = default;
    explicit Instance(std::shared_ptr<Object> object);
    /// Borrows.
    explicit Instance(Object* object);

    Object* Get() const { return IsDestroyed() ? nullptr : _object.get(); }
    bool IsDestroyed() const { return _engineObject.IsDestroyed(); }

private:
    std::shared_ptr<Object> _object;
    Ref<EngineObject> _engineObject;
};

bool Contains(const std::vector<Instance>& instances, const Object* object);

class Box : public Object {
public:
    virtual const std::type_info& HeldType() const = 0;
};

/// The object's type; of a box, that of what is inside.
template <class T>
const std::type_info& TypeOf(const T& object) {
    const auto* box = As<const Box>(&object);
    return box ? box->HeldType() : typeid(object);
}

/// Carries what does not derive from `Object`: values, the engine's plain structs, classes of other libraries.
template <class T>
class Boxed : public Box {
public:
    explicit Boxed(std::shared_ptr<T> value) : _value(std::move(value)) {}
    T* Get() const { return _value.get(); }
    const std::type_info& HeldType() const override { return typeid(*_value); }

private:
    std::shared_ptr<T> _value;
};

/// Takes over what a factory gives to be bound as a `T`: `unique_ptr` and `shared_ptr` are owned, a plain pointer is
/// borrowed, anything else is a value.
template <class T, class Given>
Instance Hold(Given given);

/// The object as a `T`; none stays none. Anything else is an `InvalidCastException`.
template <class T>
T* CastTo(Object* object);

// ---------------------------------------------------------------------------------------------------------------------

namespace Detail {

[[noreturn]] void RaiseInvalidCast(const Object& object, const std::type_info& type);

template <class Given>
struct GivenType {
    static_assert(!std::is_polymorphic_v<Given>, "Objects are bound by pointer");
    using Type = Given;
    static std::shared_ptr<Given> Share(Given value) { return std::make_shared<Given>(std::move(value)); }
};
template <class U>
struct GivenType<U*> {
    using Type = U;
    static std::shared_ptr<U> Share(U* borrowed) { return {std::shared_ptr<void>(), borrowed}; }
};
template <class U>
struct GivenType<std::unique_ptr<U>> {
    using Type = U;
    static std::shared_ptr<U> Share(std::unique_ptr<U> owned) { return owned; }
};
template <class U>
struct GivenType<std::shared_ptr<U>> {
    using Type = U;
    static std::shared_ptr<U> Share(std::shared_ptr<U> owned) { return owned; }
};

} // namespace Detail

/// The type of the object that a factory gives, whichever way it hands it over.
template <class Given>
using GivenType = typename Detail::GivenType<Given>::Type;

template <class T, class Given>
Instance Hold(Given given) {
    using U = GivenType<Given>;
    static_assert(std::is_convertible_v<U*, T*>, "What is bound must be what its key asks for");
    std::shared_ptr<U> object = Detail::GivenType<Given>::Share(std::move(given));
    if (!object)
        return {};
    if constexpr (std::is_base_of_v<Object, U>) {
        return Instance(std::shared_ptr<Object>(std::move(object)));
    } else {
        static_assert(!std::is_base_of_v<IInjectable, U> || std::is_abstract_v<U>,
                      "A class whose members are filled derives from Engine::Object");
        if constexpr (std::is_polymorphic_v<U>)
            if (auto* whole = dynamic_cast<Object*>(object.get()))
                return Instance(std::shared_ptr<Object>(std::move(object), whole));
        return Instance(std::make_shared<Boxed<T>>(std::move(object)));
    }
}

template <class T>
T* CastTo(Object* object) {
    if (!object)
        return nullptr;
    if constexpr (std::is_polymorphic_v<T>)
        if (T* found = dynamic_cast<T*>(object))
            return found;
    if constexpr (!std::is_base_of_v<Object, T>)
        if (auto* box = dynamic_cast<Boxed<T>*>(object))
            return box->Get();
    Detail::RaiseInvalidCast(*object, typeid(T));
}

} // namespace Brindle::Dependency
