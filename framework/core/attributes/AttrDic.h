#pragma once

// Nodes under text keys, in the order they were added:
//
//     AttrDic data;
//     data.SetValue("level", 12);
//     data.Set("rewards", rewards);
//     for (const auto& [key, node] : data)
//         ...

#include "framework/core/attributes/AttrSlots.h"
#include "framework/core/attributes/AttrValue.h"

#include <map>
#include <optional>
#include <vector>

namespace Brindle::Attributes {

class AttrDic : public Attr {
public:
    /// A new, empty dictionary.
    AttrDic();

    int Count() const;
    std::vector<std::string> Keys() const;
    bool ContainsKey(std::string_view key) const;
    bool ContainsValue(const Attr& node) const;

    /// The node under the key; none when there is no such key.
    std::optional<Attr> TryGet(std::string_view key) const;
    /// The node under the key; a missing one reads as the empty value.
    Attr Get(std::string_view key) const;
    Attr operator[](std::string_view key) const { return Get(key); }
    /// The value under the key; a dictionary or list reads as the empty value, too.
    AttrValue GetValue(std::string_view key) const { return Get(key).AsValue(); }

    /// Makes room, when the number of entries is known.
    void Reserve(int count);
    /// Stores the node itself, not a copy, in place of an earlier one.
    void Set(std::string_view key, Attr node);
    template <AttrScalar T>
    void SetValue(std::string_view key, const T& value) {
        Set(key, AttrValue(value));
    }
    /// Whether the key was there.
    bool Remove(std::string_view key);
    void Clear();

    /// Every node read as a `T`.
    template <class T>
    std::map<std::string, T> ToDictionary() const {
        std::map<std::string, T> values;
        for (const auto& [key, node] : *this)
            values.emplace(key, node.AsValue().template ToValue<T>());
        return values;
    }

    /// The entries in order. None may be added or removed while they are walked.
    AttrSlots::Iterator begin() const;
    AttrSlots::Iterator end() const;

private:
    friend class Attr;
    class Node;

    explicit AttrDic(const Attr& dictionary) : Attr(dictionary) {}
    AttrSlots& Entries() const;
};

} // namespace Brindle::Attributes

namespace Brindle {
using Attributes::AttrDic;
}
