#pragma once

// Nodes in order:
//
//     AttrList rewards;
//     rewards.AddValue("gold");
//     for (const Attr& reward : rewards)
//         ...

#include "framework/core/attributes/AttrValue.h"

#include <vector>

namespace Brindle::Attributes {

class AttrList : public Attr {
public:
    /// A new, empty list.
    AttrList() : AttrList(std::vector<Attr>()) {}
    /// A new list of these very nodes.
    explicit AttrList(std::vector<Attr> items);
    static AttrList Of(const std::vector<std::string>& texts);

    int Count() const;

    /// The node at the index; the empty value at or beyond the end. A negative index is an error.
    Attr Get(int index) const;
    Attr operator[](int index) const { return Get(index); }
    /// The value at the index, read as a `T`.
    template <class T>
    T Get(int index) const {
        return Get(index).AsValue().template ToValue<T>();
    }
    /// The value at the index; any index outside the list is an error.
    AttrValue GetValue(int index) const;

    /// A list without duplicates refuses nodes that equal one it has; a refused call says false and changes nothing.
    bool AllowDuplicates() const;
    void SetAllowDuplicates(bool areAllowed);

    /// Appends the node itself, not a copy.
    bool Add(Attr node);
    /// Replaces the node at the index; an index outside the list is an error.
    bool Set(int index, Attr node);
    /// Puts the node in front of the one at the index; false also for an index outside 0 to `Count`.
    bool Insert(int index, Attr node);

    template <AttrScalar T>
    bool AddValue(const T& value) {
        return Add(AttrValue(value));
    }
    template <AttrScalar T>
    bool SetValue(int index, const T& value) {
        return Set(index, AttrValue(value));
    }
    template <AttrScalar T>
    bool InsertValue(int index, const T& value) {
        return Insert(index, AttrValue(value));
    }

    bool Contains(const Attr& node) const { return IndexOf(node) >= 0; }
    /// The first node equal to this one; -1 without any.
    int IndexOf(const Attr& node) const;
    /// Removes the first node equal to this one; whether there was one.
    bool Remove(const Attr& node);
    /// An index outside the list is an error.
    void RemoveAt(int index);
    void Clear();

    /// Every node read as a `T`.
    template <class T>
    std::vector<T> ToList() const {
        std::vector<T> values;
        values.reserve(static_cast<size_t>(Count()));
        for (const Attr& node : *this)
            values.push_back(node.AsValue().template ToValue<T>());
        return values;
    }

    /// The nodes in order. None may be added or removed while they are walked.
    const Attr* begin() const;
    const Attr* end() const;

private:
    friend class Attr;
    class Node;

    explicit AttrList(const Attr& list) : Attr(list) {}
    Node& Data() const;
    /// The place of an existing node.
    std::vector<Attr>::iterator At(int index) const;
    bool Refuses(const Attr& node) const;
};

} // namespace Brindle::Attributes

namespace Brindle {
using Attributes::AttrList;
}
