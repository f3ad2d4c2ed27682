/*
 * Converts, copies, compares and prints the data behind `Attr` handles, passing much of the work
 * on to the node itself. A null node stands for the empty value, so it is tested for before a node
 * is used.
 */
#include "framework/core/attributes/Attr.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/json/JsonWriter.h"
#include "framework/core/utils/IReadFollower.h"

namespace Brindle::Attributes {

AttrValue Attr::AsValue() const { return IsValue() ? AttrValue(*this) : AttrValue(); }

AttrDic Attr::AsDic() const {
    if (IsDic())
        return AttrDic(*this);
    AttrDic dictionary;
    if (IsList()) {
        int index = 0;
        // Items are cloned under their position, so a list of "a" and "b" gives "0": "a" and "1":
        // "b", and changes to the result don't reach the list.
        for (const Attr& item : AttrList(*this))
            dictionary.Set(std::to_string(index++), item.Clone());
    }
    return dictionary;
}

AttrList Attr::AsList() const {
    if (IsList())
        return AttrList(*this);
    AttrList list;
    if (IsDic())
        for (const auto& [key, node] : AttrDic(*this))
            list.Add(node.Clone());
    return list;
}

Attr Attr::Clone() const {
    Attr copy = _node ? _node->Clone() : Attr();
    // The follower gets both handles, even when there was no node to copy.
    if (IReadFollower::Current)
        IReadFollower::Current->OnCopied(*this, copy);
    return copy;
}

std::string Attr::ToString() const {
    std::string text;
    AppendTo(text);
    return text;
}

void Attr::AppendTo(std::string& text) const {
    if (_node)
        _node->AppendTo(text);
}

void Attr::WriteTo(Json::JsonWriter& writer) const {
    if (_node)
        _node->WriteTo(writer);
    else
        writer.Null();
}

bool Attr::Equals(const Attr& other) const {
    // Handles to the same node, or two empty ones, are equal without a walk through the tree.
    if (_node == other._node)
        return true;
    return _node && other._node && Type() == other.Type() && _node->Equals(*other._node);
}

size_t Attr::Hash() const { return _node ? _node->Hash() : 0; }

} // namespace Brindle::Attributes
