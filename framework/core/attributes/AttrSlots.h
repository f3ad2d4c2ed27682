#pragma once

// The entries of a dictionary node: nodes under text keys in an order that files show. A new key goes behind the
// others, or into the place that was freed last; a replaced node stays where it is.

#include "framework/core/attributes/Attr.h"

#include <string_view>
#include <vector>

namespace Brindle::Attributes {

struct AttrEntry {
    std::string Key;
    Attr Node;
};

class AttrSlots {
    struct Slot;

public:
    class Iterator;

    int Count() const { return static_cast<int>(_slots.size() - _free.size()); }
    const Attr* Find(std::string_view key) const;
    void Reserve(size_t count) { _slots.reserve(count); }
    void Set(std::string_view key, Attr node);
    bool Remove(std::string_view key);
    void Clear() { *this = {}; }

    Iterator begin() const;
    Iterator end() const;

private:
    static constexpr int kNone = -1;
    /// Marks a slot without an entry.
    static constexpr int kFree = -2;

    struct Slot {
        AttrEntry Entry;
        std::uint32_t Hash = 0;
        /// The next slot of the same bucket.
        int Next = kNone;
    };

    int IndexOf(std::string_view key) const;
    int TakeSlot();
    bool HasBuckets() const { return !_buckets.empty(); }
    int& BucketOf(std::uint32_t hash) { return _buckets[hash & (_buckets.size() - 1)]; }
    void Link(int index);
    void Unlink(int index);
    void GrowBuckets();

    std::vector<Slot> _slots;
    std::vector<int> _free;
    /// First slots by hash. Dictionaries of a few keys have none: looking at each key is faster.
    std::vector<int> _buckets;
};

/// Walks the entries in order. They must not be added or removed meanwhile.
class AttrSlots::Iterator {
public:
    using value_type = AttrEntry;
    using difference_type = std::ptrdiff_t;

    Iterator() = default;
    Iterator(const Slot* at, const Slot* end) : _at(at), _end(end) { SkipFree(); }

    const AttrEntry& operator*() const { return _at->Entry; }
    const AttrEntry* operator->() const { return &_at->Entry; }
    Iterator& operator++() {
        ++_at;
        SkipFree();
        return *this;
    }
    Iterator operator++(int) {
        Iterator old = *this;
        ++*this;
        return old;
    }
    bool operator==(const Iterator& other) const { return _at == other._at; }

private:
    void SkipFree() {
        while (_at != _end && _at->Next == kFree)
            ++_at;
    }

    const Slot* _at = nullptr;
    const Slot* _end = nullptr;
};

inline AttrSlots::Iterator AttrSlots::begin() const { return {_slots.data(), _slots.data() + _slots.size()}; }
inline AttrSlots::Iterator AttrSlots::end() const {
    const Slot* const end = _slots.data() + _slots.size();
    return {end, end};
}

} // namespace Brindle::Attributes
