#pragma once

#include "framework/Forward.h"

#include <mutex>
#include <utility>
#include <vector>

namespace Brindle::Pooling {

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
