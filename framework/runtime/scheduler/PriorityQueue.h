#pragma once

// Values with a priority each, the highest first; equal ones in the order they were added.
// Walking the queue walks the values that it had at that moment, whatever is added or removed meanwhile:
//
//     for (const Request& request : _pending) ...

#include "framework/Forward.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

namespace Brindle::Scheduler {

/// `Less` tells which of two priorities is the lower one.
template <class TPriority, class TValue, class Less = std::less<TPriority>>
class PriorityQueue {
public:
    struct Entry {
        TPriority Priority;
        TValue Value;
    };
    class Iterator;

    PriorityQueue() = default;
    explicit PriorityQueue(Less less) : _less(std::move(less)) {}

    void Add(TPriority priority, TValue value);
    void Add(TValue value) { Add(TPriority(), std::move(value)); }

    /// Takes out the first value; a default one when there is none.
    TValue Remove();
    /// Takes out the first entry that equals `value`; false when there is none.
    bool Remove(const TValue& value);
    template <class Predicate>
    void RemoveIf(Predicate isUnwanted) {
        std::erase_if(Change(), [&](const Entry& entry) { return isUnwanted(entry.Value); });
    }
    void Clear() { _entries = std::make_shared<Entries>(); }

    size_t Count() const { return _entries->size(); }
    /// In the order of the queue, as the values.
    std::vector<TPriority> Priorities() const;
    std::vector<TValue> Values() const;
    /// Negative when `p1` comes before `p2`, 0 when they are equal.
    int Compare(const TPriority& p1, const TPriority& p2) const { return _less(p1, p2) - _less(p2, p1); }

    Iterator begin() const { return Iterator(_entries); }
    std::default_sentinel_t end() const { return {}; }

protected:
    using Entries = std::vector<Entry>;

    /// Stays as it is, whatever happens to the queue.
    std::shared_ptr<const Entries> Snapshot() const { return _entries; }

private:
    Entries& Change();

    Less _less;
    std::shared_ptr<Entries> _entries = std::make_shared<Entries>();
};

template <class TPriority, class TValue, class Less>
class PriorityQueue<TPriority, TValue, Less>::Iterator {
public:
    using value_type = TValue;
    using difference_type = std::ptrdiff_t;

    explicit Iterator(std::shared_ptr<const Entries> entries) : _entries(std::move(entries)) {}

    const TValue& operator*() const { return (*_entries)[_index].Value; }
    Iterator& operator++() {
        ++_index;
        return *this;
    }
    void operator++(int) { ++_index; }
    bool operator==(std::default_sentinel_t) const { return _index >= _entries->size(); }

private:
    std::shared_ptr<const Entries> _entries;
    size_t _index = 0;
};

template <class TPriority, class TValue, class Less>
void PriorityQueue<TPriority, TValue, Less>::Add(TPriority priority, TValue value) {
    Entries& entries = Change();
    const auto place = std::find_if(entries.begin(), entries.end(),
                                    [&](const Entry& entry) { return _less(entry.Priority, priority); });
    entries.insert(place, Entry{std::move(priority), std::move(value)});
}

template <class TPriority, class TValue, class Less>
TValue PriorityQueue<TPriority, TValue, Less>::Remove() {
    if (_entries->empty())
        return TValue();
    Entries& entries = Change();
    TValue value = std::move(entries.front().Value);
    entries.erase(entries.begin());
    return value;
}

template <class TPriority, class TValue, class Less>
bool PriorityQueue<TPriority, TValue, Less>::Remove(const TValue& value) {
    Entries& entries = Change();
    const auto found =
        std::find_if(entries.begin(), entries.end(), [&](const Entry& entry) { return entry.Value == value; });
    if (found == entries.end())
        return false;
    entries.erase(found);
    return true;
}

template <class TPriority, class TValue, class Less>
std::vector<TPriority> PriorityQueue<TPriority, TValue, Less>::Priorities() const {
    std::vector<TPriority> priorities;
    for (const Entry& entry : *_entries)
        priorities.push_back(entry.Priority);
    return priorities;
}

template <class TPriority, class TValue, class Less>
std::vector<TValue> PriorityQueue<TPriority, TValue, Less>::Values() const {
    std::vector<TValue> values;
    for (const Entry& entry : *_entries)
        values.push_back(entry.Value);
    return values;
}

/// The entries for changing them: a copy when somebody is walking them.
template <class TPriority, class TValue, class Less>
typename PriorityQueue<TPriority, TValue, Less>::Entries& PriorityQueue<TPriority, TValue, Less>::Change() {
    if (_entries.use_count() > 1)
        _entries = std::make_shared<Entries>(*_entries);
    return *_entries;
}

} // namespace Brindle::Scheduler
