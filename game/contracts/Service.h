#pragma once

#include "game/Forward.h"

#include "framework/dependency/ServiceLazyResolve.h"

namespace Lexmoor {

/// A service that must be bound, for code that the container doesn't make.
template <class T>
T& Service() {
    return *Dependency::ServiceLazyResolve<T>();
}

} // namespace Lexmoor
