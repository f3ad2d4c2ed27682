#pragma once

namespace Brindle::Pooling {

template <class T>
class ObjectPool;

/// An object that wants to know when a pool of objects of any type hands it out and takes it back.
class IRecyclable {
public:
    virtual ~IRecyclable() = default;

    // `pool` is none for an object that belongs to no pool.
    virtual void OnSpawn(ObjectPool<void>* pool) = 0;
    virtual void OnRecycle(ObjectPool<void>* pool) = 0;
};

} // namespace Brindle::Pooling
