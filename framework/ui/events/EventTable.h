#pragma once

#include "framework/ui/events/RegistrationKey.h"

#include "engine/base/Object.h"

#include <algorithm>
#include <memory>
#include <typeindex>
#include <vector>

namespace Brindle::Lifecycle {

/// Functions by the type of event they are for, both in the order they were registered. `T` is the events' base type.
/// A copy stays as it is, whatever happens to the original.
template <class T, class Function>
class EventTable {
public:
    struct Entry {
        RegistrationKey Key;
        Function Call;
    };
    struct Set {
        std::type_index Type;
        bool (*IsInstance)(const T& ev);
        std::vector<Entry> Entries;
    };
    using Sets = std::vector<Set>;

    /// A key that the type has already changes nothing.
    template <class K>
    void Add(RegistrationKey key, Function function) {
        Sets& sets = Change();
        auto set = std::ranges::find(sets, typeid(K), &Set::Type);
        if (set == sets.end())
            set = sets.insert(set, {typeid(K), [](const T& ev) { return As<const K>(&ev) != nullptr; }, {}});
        if (std::ranges::find(set->Entries, key, &Entry::Key) == set->Entries.end())
            set->Entries.push_back({std::move(key), std::move(function)});
    }

    /// False when the type has no such key.
    template <class K>
    bool Remove(const RegistrationKey& key) {
        Sets& sets = Change();
        const auto set = std::ranges::find(sets, typeid(K), &Set::Type);
        return set != sets.end() &&
               std::erase_if(set->Entries, [&](const Entry& entry) { return entry.Key == key; }) > 0;
    }

    template <class K>
    void RemoveAll() {
        std::erase_if(Change(), [](const Set& set) { return set.Type == typeid(K); });
    }

    void Clear() { _sets = std::make_shared<Sets>(); }

    auto begin() const { return _sets->begin(); }
    auto end() const { return _sets->end(); }

private:
    /// The sets, to be changed: a copy when another table shares them.
    Sets& Change() {
        if (_sets.use_count() > 1)
            _sets = std::make_shared<Sets>(*_sets);
        return *_sets;
    }

    std::shared_ptr<Sets> _sets = std::make_shared<Sets>();
};

} // namespace Brindle::Lifecycle
