#include "framework/core/attributes/AttrList.h"

#include "engine/base/Exception.h"
#include "framework/core/json/JsonWriter.h"

#include <algorithm>

namespace Brindle::Attributes {

class AttrList::Node final : public AttrNode {
public:
    Node() : AttrNode(AttrType::LIST) {}

    Attr Clone() const override {
        std::vector<Attr> copies;
        copies.reserve(items.size());
        for (const Attr& item : items)
            copies.push_back(item.Clone());
        return AttrList(std::move(copies));
    }

    bool Equals(const AttrNode& other) const override { return items == static_cast<const Node&>(other).items; }

    size_t Hash() const override {
        size_t hash = static_cast<size_t>(AttrType::LIST);
        for (const Attr& item : items)
            hash = hash * 31 + item.Hash();
        return hash;
    }

    void AppendTo(std::string& text) const override {
        const char* separator = "";
        text += '[';
        for (const Attr& item : items) {
            text += separator;
            item.AppendTo(text);
            separator = ",";
        }
        text += ']';
    }

    void WriteTo(Json::JsonWriter& writer) const override {
        writer.BeginArray();
        for (const Attr& item : items)
            item.WriteTo(writer);
        writer.EndArray();
    }

    std::vector<Attr> items;
    bool allowsDuplicates = true;
};

AttrList::AttrList(std::vector<Attr> items) : Attr(new Node) { Data().items = std::move(items); }

AttrList::Node& AttrList::Data() const { return *static_cast<Node*>(Attr::Node()); }

std::vector<Attr>::iterator AttrList::At(int index) const {
    if (index < 0 || index >= Count())
        throw ArgumentOutOfRangeException("Index " + std::to_string(index) + " is outside the list of " +
                                          std::to_string(Count()) + ".");
    return Data().items.begin() + index;
}

bool AttrList::Refuses(const Attr& node) const { return !AllowsDuplicates() && Contains(node); }

int AttrList::Count() const { return static_cast<int>(Data().items.size()); }

Attr AttrList::Get(int index) const { return index >= Count() ? Attr() : *At(index); }

AttrValue AttrList::GetValue(int index) const { return At(index)->AsValue(); }

bool AttrList::AllowsDuplicates() const { return Data().allowsDuplicates; }

void AttrList::SetAllowDuplicates(bool areAllowed) { Data().allowsDuplicates = areAllowed; }

bool AttrList::Add(Attr node) {
    if (Refuses(node))
        return false;
    Data().items.push_back(std::move(node));
    return true;
}

bool AttrList::Set(int index, Attr node) {
    if (Refuses(node))
        return false;
    *At(index) = std::move(node);
    return true;
}

bool AttrList::Insert(int index, Attr node) {
    if (index < 0 || index > Count() || Refuses(node))
        return false;
    Data().items.insert(Data().items.begin() + index, std::move(node));
    return true;
}

int AttrList::IndexOf(const Attr& node) const {
    const Attr* const found = std::find(begin(), end(), node);
    return found == end() ? -1 : static_cast<int>(found - begin());
}

bool AttrList::Remove(const Attr& node) {
    const int index = IndexOf(node);
    if (index >= 0)
        RemoveAt(index);
    return index >= 0;
}

void AttrList::RemoveAt(int index) { Data().items.erase(At(index)); }

void AttrList::Clear() { Data().items.clear(); }

const Attr* AttrList::begin() const { return Data().items.data(); }

const Attr* AttrList::end() const { return Data().items.data() + Data().items.size(); }

} // namespace Brindle::Attributes
