/*
 * Copies the elements of a collection into a vector borrowed from EngineCopyListPool and returns
 * that vector on destruction. Snapshots of the same element type can so share memory. Pointers are
 * copied as they are, so what they point to must outlive their use.
 */
#pragma once

#include "framework/core/pooling/EngineCopyListPool.h"

#include "engine/base/Exception.h"

#include <iterator>

namespace Brindle::Pooling {

/// A snapshot of a collection, to be walked while the collection changes:
///
///     for (IListener* listener : PooledArray(_listeners))
///         listener->OnChanged();
template <class T>
class PooledArray {
public:
    template <class Collection>
    explicit PooledArray(const Collection& collection) : _items(EngineCopyListPool<T>::Get()) {
        _items.assign(std::begin(collection), std::end(collection));
    }
    // A copy would be a second owner; with one owner the vector goes back once.
    PooledArray(const PooledArray&) = delete;
    PooledArray& operator=(const PooledArray&) = delete;
    ~PooledArray() { EngineCopyListPool<T>::Release(std::move(_items)); }

    size_t Count() const { return _items.size(); }
    const T& operator[](size_t index) const {
        if (index >= _items.size())
            throw ArgumentOutOfRangeException("The snapshot has no such element");
        return _items[index];
    }

    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }

private:
    std::vector<T> _items;
};

// The constructor alone does not reveal T. A std::vector<IListener*> gives
// PooledArray<IListener*>.
template <class Collection>
PooledArray(const Collection&) -> PooledArray<std::remove_cvref_t<decltype(*std::begin(std::declval<Collection&>()))>>;

} // namespace Brindle::Pooling
