#pragma once

#include "framework/Forward.h"

#include <algorithm>
#include <vector>

namespace Brindle::Collections {

/// Services that are told in the order in which they joined, each once.
template <class T>
class ListenerList {
public:
    void Add(T* listener) {
        if (listener && std::ranges::find(_listeners, listener) == _listeners.end())
            _listeners.push_back(listener);
    }
    void Remove(T* listener) { std::erase(_listeners, listener); }

    template <class Method, class... Args>
    void Tell(Method method, Args&&... args) const {
        // One that is told may bring another one to life, or end it.
        for (T* listener : std::vector(_listeners))
            if (std::ranges::find(_listeners, listener) != _listeners.end())
                (listener->*method)(args...);
    }

private:
    std::vector<T*> _listeners;
};

} // namespace Brindle::Collections

namespace Brindle {
using Collections::ListenerList;
} // namespace Brindle
