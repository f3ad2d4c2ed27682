#pragma once

// The model works without the features above it, and in a tool or test without any services at all.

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
