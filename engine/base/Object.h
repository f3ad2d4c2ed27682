#pragma once

// The polymorphic root of everything that is bound, injected, cloned or sent as an event.
// Interfaces are plain abstract classes beside it and do not derive from it.

#include <type_traits>

namespace Engine {

class Object {
public:
    virtual ~Object() = default;
};

/// Cross-casts between any two polymorphic types; none stays none.
template <class To, class From>
To* As(From* from) {
    if constexpr (std::is_convertible_v<From*, To*>)
        return from;
    else
        return from ? dynamic_cast<To*>(from) : nullptr;
}

/// The address of the whole object: the same through each of its interfaces.
template <class T>
const void* Identity(const T* object) {
    if constexpr (std::is_polymorphic_v<T>)
        return object ? dynamic_cast<const void*>(object) : nullptr;
    else
        return object;
}

template <class A, class B>
bool IsSameObject(const A* a, const B* b) {
    return Identity(a) == Identity(b);
}

} // namespace Engine
