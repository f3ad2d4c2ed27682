#pragma once

// Services that may be missing: those of the features above, and all of them in a tool or after the program's end.
// One that must be there is a `Service<T>()` (game/contracts/Service.h).

#include "framework/dependency/Services.h"
#include "game/Forward.h"

namespace Lexmoor {

template <class T>
T* FindService() {
    return Dependency::Services::Instance() ? Dependency::Services::Resolve<T>() : nullptr;
}

template <class T>
std::vector<T*> FindServices() {
    return Dependency::Services::Instance() ? Dependency::Services::ResolveList<T>() : std::vector<T*>();
}

} // namespace Lexmoor
