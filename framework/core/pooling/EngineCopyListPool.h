#pragma once

#include "framework/Forward.h"

#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace Brindle::Pooling {

/// Hands out the element that was released last, or a new one.
template <class T>
class EngineCopyObjectPool {
public:
    using Action = std::function<void(T&)>;

    explicit EngineCopyObjectPool(Action onGet = {}, Action onRelease = {})
        : _onGet(std::move(onGet)), _onRelease(std::move(onRelease)) {}

    std::unique_ptr<T> Get() {
        if (_idle.empty()) {
            _idle.push_back(std::make_unique<T>());
            ++_countAll;
        }
        auto element = std::move(_idle.back());
        _idle.pop_back();
        if (_onGet)
            _onGet(*element);
        return element;
    }

    void Release(std::unique_ptr<T> element) {
        if (!element)
            return;
        if (_onRelease)
            _onRelease(*element);
        _idle.push_back(std::move(element));
    }

    /// All that it ever made.
    int CountAll() const { return _countAll; }
    int CountInactive() const { return static_cast<int>(_idle.size()); }
    int CountActive() const { return _countAll - CountInactive(); }

private:
    Action _onGet;
    Action _onRelease;
    std::vector<std::unique_ptr<T>> _idle;
    int _countAll = 0;
};

/// Keeps the memory of lists for the next one who needs a list of the same type. Safe from any thread.
template <class T>
class EngineCopyListPool {
public:
    /// An empty list.
    static std::vector<T> Get() {
        auto& pool = Instance();
        std::lock_guard lock(pool._mutex);
        if (pool._lists.empty())
            return {};
        auto list = std::move(pool._lists.back());
        pool._lists.pop_back();
        return list;
    }

    /// Takes the list's memory with it: a list released twice is merely empty the second time.
    static void Release(std::vector<T>&& toRelease) {
        std::vector<T> list = std::move(toRelease);
        list.clear();
        if (list.capacity() == 0)
            return;
        auto& pool = Instance();
        std::lock_guard lock(pool._mutex);
        pool._lists.push_back(std::move(list));
    }

private:
    static EngineCopyListPool& Instance() {
        static auto& pool = *new EngineCopyListPool;
        return pool;
    }

    std::mutex _mutex;
    std::vector<std::vector<T>> _lists;
};

} // namespace Brindle::Pooling
