#pragma once

// Dynamic data: the game's configuration, answers of servers, the player's document. A tree is made of dictionaries,
// lists and values. Reading it needs no tests, since whatever is missing or of another kind reads as nothing:
//
//     const AttrDic offer = config["store"].AsDic()["first_offer"].AsDic();
//     const int price = offer.GetValue("price").ToInt();      // 0 without a price, an offer or a store
//     for (const Attr& reward : offer["rewards"].AsList())
//         ...
//
// `Attr`, `AttrValue`, `AttrDic` and `AttrList` are handles: a copy is cheap and names the same data, so a change
// through one is seen through all. `Clone` makes data of its own. Trees belong to the main thread; one that other
// threads read must not change meanwhile.

#include "framework/Forward.h"
#include "framework/core/attributes/AttrNode.h"

#include <functional>
#include <string>
#include <utility>

namespace Brindle::Attributes {

class AttrDic;
class AttrList;
class AttrValue;

class Attr {
public:
    /// The empty value: JSON's null, and what missing entries read as.
    Attr() = default;
    Attr(const Attr& other) : _node(other._node) {
        if (_node)
            _node->Hold();
    }
    Attr(Attr&& other) noexcept : _node(std::exchange(other._node, nullptr)) {}
    Attr& operator=(Attr other) & noexcept {
        std::swap(_node, other._node);
        return *this;
    }
    ~Attr() {
        if (_node)
            _node->Release();
    }

    AttrType Type() const { return _node ? _node->Type : AttrType::VALUE; }
    bool IsValue() const { return Type() == AttrType::VALUE; }
    bool IsDic() const { return Type() == AttrType::DICTIONARY; }
    bool IsList() const { return Type() == AttrType::LIST; }
    /// Nothing is here. An empty dictionary, list or text is something.
    bool IsNullOrEmpty() const { return !_node; }

    /// This data when it is of the kind; else new data that the tree knows nothing of: a dictionary's copied nodes as a
    /// list, a list's under the keys "0", "1" and so on, otherwise nothing.
    AttrValue AsValue() const;
    AttrDic AsDic() const;
    AttrList AsList() const;

    Attr Clone() const;

    /// A value's text; of containers a form for logs, which is no JSON.
    std::string ToString() const;
    void AppendTo(std::string& text) const;
    void WriteTo(Json::JsonWriter& writer) const;

    /// Compares whole trees. Values are equal only when their kinds are, too: the integer 1 is not 1.0.
    friend bool operator==(const Attr& a, const Attr& b) { return a.Equals(b); }
    size_t Hash() const;

protected:
    explicit Attr(AttrNode* newNode) : _node(newNode) {}
    AttrNode* Node() const { return _node; }

private:
    bool Equals(const Attr& other) const;

    AttrNode* _node = nullptr;
};

} // namespace Brindle::Attributes

namespace Brindle {
using Attributes::Attr;
}

template <>
struct std::hash<Brindle::Attributes::Attr> {
    size_t operator()(const Brindle::Attributes::Attr& attr) const { return attr.Hash(); }
};
