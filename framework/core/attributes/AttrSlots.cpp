/*
 * Keeps the entries in one vector and finds keys by looking at each slot, until a 17th slot brings
 * in hash buckets whose chains run through Slot::Next. Removed slots stay in place, marked as
 * free, and the last one freed is reused first. Set takes a slot, fills in key and hash and only
 * then links it, as Link reads the hash.
 */
#include "framework/core/attributes/AttrSlots.h"

namespace Brindle::Attributes {
namespace {

constexpr size_t kMaxWithoutBuckets = 16;

std::uint32_t HashOf(std::string_view key) { return static_cast<std::uint32_t>(std::hash<std::string_view>()(key)); }

} // namespace

const Attr* AttrSlots::Find(std::string_view key) const {
    const int index = IndexOf(key);
    return index == kNone ? nullptr : &_slots[static_cast<size_t>(index)].Entry.Node;
}

void AttrSlots::Set(std::string_view key, Attr node) {
    int index = IndexOf(key);
    if (index == kNone) {
        // Comes before a reference to the slot is taken: adding to the vector may move all slots.
        index = TakeSlot();
        auto& slot = _slots[static_cast<size_t>(index)];
        slot.Entry.Key = key;
        if (HasBuckets()) {
            slot.Hash = HashOf(key);
            Link(index);
        }
    }
    _slots[static_cast<size_t>(index)].Entry.Node = std::move(node);
}

bool AttrSlots::Remove(std::string_view key) {
    const int index = IndexOf(key);
    if (index == kNone)
        return false;
    // Unlink needs the hash and the next slot, so it has to run before the slot is cleared.
    if (HasBuckets())
        Unlink(index);
    auto& slot = _slots[static_cast<size_t>(index)];
    slot = {};
    slot.Next = kFree;
    _free.push_back(index);
    return true;
}

int AttrSlots::IndexOf(std::string_view key) const {
    if (!HasBuckets()) {
        // A free slot has an empty key; without the test for its mark it would be found under "".
        for (size_t i = 0; i < _slots.size(); ++i)
            if (_slots[i].Entry.Key == key && _slots[i].Next != kFree)
                return static_cast<int>(i);
        return kNone;
    }
    const std::uint32_t hash = HashOf(key);
    for (int index = _buckets[hash & (_buckets.size() - 1)]; index != kNone;) {
        const auto& slot = _slots[static_cast<size_t>(index)];
        if (slot.Hash == hash && slot.Entry.Key == key)
            return index;
        index = slot.Next;
    }
    return kNone;
}

int AttrSlots::TakeSlot() {
    if (!_free.empty()) {
        const int index = _free.back();
        _free.pop_back();
        _slots[static_cast<size_t>(index)].Next = kNone;
        return index;
    }
    _slots.emplace_back();
    if (_slots.size() > std::max(_buckets.size(), kMaxWithoutBuckets))
        GrowBuckets();
    return static_cast<int>(_slots.size() - 1);
}

void AttrSlots::Link(int index) {
    auto& slot = _slots[static_cast<size_t>(index)];
    int& first = BucketOf(slot.Hash);
    slot.Next = first;
    first = index;
}

void AttrSlots::Unlink(int index) {
    const auto& slot = _slots[static_cast<size_t>(index)];
    int* link = &BucketOf(slot.Hash);
    while (*link != index)
        link = &_slots[static_cast<size_t>(*link)].Next;
    *link = slot.Next;
}

/// Links all slots anew but the last one, which has no key yet.
void AttrSlots::GrowBuckets() {
    // 17 slots give 32 buckets, 33 give 64: a power of two, as the mask in BucketOf needs. No slot
    // is free at this point, since TakeSlot adds one only when none is left to reuse.
    _buckets.assign(std::max(_buckets.size(), kMaxWithoutBuckets) * 2, kNone);
    for (size_t i = 0; i + 1 < _slots.size(); ++i) {
        _slots[i].Hash = HashOf(_slots[i].Entry.Key);
        Link(static_cast<int>(i));
    }
}

} // namespace Brindle::Attributes
