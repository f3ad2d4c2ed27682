#pragma once

// Objects that are used again instead of being made anew. Whoever spawns an object owns it until he gives it back.
//
//     ObjectPool<std::string> texts;                 // one type, for several threads
//     auto text = texts.Spawn();
//     texts.Recycle(std::move(text));
//
//     ObjectPool<> pool;                             // any type, for one thread
//     auto list = pool.Spawn<std::vector<int>>();

#include "framework/core/pooling/IRecyclable.h"

#include "engine/base/Object.h"

#include <functional>
#include <memory>
#include <mutex>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Brindle::Pooling {

/// The object given back last is handed out first.
template <class T = void>
class ObjectPool {
public:
    using Create = std::function<std::unique_ptr<T>()>;
    using Action = std::function<void(T&)>;

    explicit ObjectPool(Create create = std::make_unique<T>, Action onSpawn = {}, Action onRecycle = {})
        : _create(std::move(create)), _onSpawn(std::move(onSpawn)), _onRecycle(std::move(onRecycle)) {}

    std::unique_ptr<T> Spawn() { return Spawn(_create); }
    /// `create` makes the object when none is idle; what it gives may be none.
    std::unique_ptr<T> Spawn(const Create& create) {
        auto obj = TakeIdle();
        if (!obj)
            obj = create();
        if (obj && _onSpawn)
            _onSpawn(*obj);
        return obj;
    }

    /// `obj` may be none.
    void Recycle(std::unique_ptr<T> obj) {
        if (!obj)
            return;
        if (_onRecycle)
            _onRecycle(*obj);
        std::lock_guard lock(_mutex);
        _stack.push_back(std::move(obj));
    }

private:
    std::unique_ptr<T> TakeIdle() {
        std::lock_guard lock(_mutex);
        if (_stack.empty())
            return nullptr;
        auto obj = std::move(_stack.back());
        _stack.pop_back();
        return obj;
    }

    Create _create;
    Action _onSpawn;
    Action _onRecycle;
    std::mutex _mutex;
    std::vector<std::unique_ptr<T>> _stack;
};

/// Empties lists and dictionaries that are given back.
template <>
class ObjectPool<void> {
public:
    ObjectPool() = default;
    ObjectPool(const ObjectPool&) = delete; // its objects may know it
    ~ObjectPool() {
        while (!_pools.empty())
            Clear();
    }

    template <class T>
    std::unique_ptr<T> Spawn(const typename ObjectPool<T>::Create& fallback = std::make_unique<T>) {
        return PoolOf<T>().Spawn(fallback);
    }

    template <class T>
    void Recycle(std::unique_ptr<T> obj) {
        PoolOf<T>().Recycle(std::move(obj));
    }

    /// Destroys the idle objects.
    void Clear() { const auto idle = std::exchange(_pools, {}); }

private:
    template <class T>
    ObjectPool<T>& PoolOf() {
        auto& pool = _pools[typeid(T)];
        if (!pool) {
            typename ObjectPool<T>::Action onSpawn, onRecycle;
            if constexpr (std::is_base_of_v<IRecyclable, T>) {
                onSpawn = [this](T& obj) { obj.OnSpawn(this); };
                onRecycle = [this](T& obj) { obj.OnRecycle(this); };
            } else if constexpr (requires(T& obj) { obj.clear(); }) {
                onRecycle = [](T& obj) { obj.clear(); };
            }
            pool = std::make_shared<ObjectPool<T>>(nullptr, std::move(onSpawn), std::move(onRecycle));
        }
        return *static_cast<ObjectPool<T>*>(pool.get());
    }

    std::unordered_map<std::type_index, std::shared_ptr<void>> _pools;
};

/// For code that works with a pool or without.
class ObjectPoolUtils {
public:
    template <class T>
    static std::unique_ptr<T> Spawn(ObjectPool<>* pool) {
        if (pool)
            return pool->Spawn<T>();
        auto obj = std::make_unique<T>();
        if constexpr (std::is_base_of_v<IRecyclable, T>)
            obj->OnSpawn(nullptr);
        return obj;
    }

    /// Without a pool the object goes.
    template <class T>
    static void Recycle(ObjectPool<>* pool, std::unique_ptr<T> obj) {
        if (pool)
            return pool->Recycle(std::move(obj));
        if constexpr (std::is_base_of_v<IRecyclable, T>)
            if (obj)
                obj->OnRecycle(nullptr);
    }
};

} // namespace Brindle::Pooling
