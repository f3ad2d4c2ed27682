#pragma once

// A lambda that is a coroutine loses its captures with the statement it stands in, and crashes after its first wait.
// `Routine` and `Task` therefore refuse all lambdas: write a function, or an operation of the class.

#include <type_traits>

namespace Engine {

template <class Function>
concept Lambda = requires { &std::remove_cvref_t<Function>::operator(); };

template <class Function>
struct NoCoroutine {
    static_assert(std::is_void_v<Function>, "A lambda's captures are gone after its first wait: make this a function");
};

} // namespace Engine
