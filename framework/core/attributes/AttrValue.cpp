/*
 * Puts each payload that isn't empty into a heap node whose type fixes the kind for life. Get
 * hands the content out as a payload, and Set converts what comes in through the Store overload
 * for that kind. Clone, Equals, Hash and AppendTo need only Get, so all kinds share them.
 */
#include "framework/core/attributes/AttrValue.h"

namespace Brindle::Attributes {

class AttrValue::Node : public AttrNode {
public:
    Node() : AttrNode(AttrType::VALUE) {}

    virtual AttrPayload Get() const = 0;
    virtual void Set(const AttrPayload& value) = 0;

    Attr Clone() const override { return AttrValue(Get()); }
    // The cast is unchecked: `other` must be a value node, too.
    bool Equals(const AttrNode& other) const override { return AreEqual(Get(), static_cast<const Node&>(other).Get()); }
    size_t Hash() const override { return Attributes::Hash(Get()); }
    void AppendTo(std::string& text) const override { Attributes::AppendTo(text, Get()); }
};

/// Each kind has a size of its own, since most values of a tree are small numbers.
template <class T>
class AttrValue::NodeOf final : public Node {
public:
    explicit NodeOf(const T& value) : _value(value) {}

    AttrPayload Get() const override { return _value; }
    void Set(const AttrPayload& value) override { Store(_value, value); }
    void WriteTo(Json::JsonWriter& writer) const override { Attributes::WriteTo(writer, _value); }

private:
    // Text is copied into a string of its own, because a payload only looks at it. Views from an
    // earlier Get may go stale once Set replaces it.
    std::conditional_t<std::same_as<T, std::string_view>, std::string, T> _value;
};

AttrValue::AttrValue(const AttrPayload& payload) : Attr(MakeNode(payload)) {}

AttrNode* AttrValue::MakeNode(const AttrPayload& payload) {
    return std::visit(
        []<class T>(const T& value) -> AttrNode* {
            // Empty values need no node: they can't change.
            if constexpr (std::same_as<T, std::monostate>)
                return nullptr;
            else
                return new NodeOf<T>(value);
        },
        payload);
}

AttrPayload AttrValue::GetValue() const {
    return Attr::Node() ? static_cast<const Node*>(Attr::Node())->Get() : AttrPayload();
}

// The node converts to its own kind: the integer 5 assigned to a text is stored as "5".
void AttrValue::Assign(const AttrPayload& value) {
    if (Attr::Node())
        static_cast<Node*>(Attr::Node())->Set(value);
}

} // namespace Brindle::Attributes
