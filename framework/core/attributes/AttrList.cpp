/*
 * Implements lists as handles on a shared node that holds the items and the rule on duplicates.
 * Copied handles see each other's changes, and even const methods reach the changeable node
 * through Data(). Add, Set and Insert ask Refuses first, while At checks the range for calls that
 * need an existing item. Searches and range-based loops start at begin(), which tells the current
 * follower about the walk.
 */
#include "framework/core/attributes/AttrList.h"

#include "framework/core/json/JsonWriter.h"
#include "framework/core/utils/IReadFollower.h"

#include "engine/base/Exception.h"

#include <algorithm>

namespace Brindle::Attributes {

class AttrList::Node final : public AttrNode {
public:
    Node() : AttrNode(AttrType::LIST) {}

    Attr Clone() const override {
        std::vector<Attr> copies;
        copies.reserve(Items.size());
        for (const Attr& item : Items)
            copies.push_back(item.Clone());
        return AttrList(std::move(copies));
    }

    // Length, order and equal items count; AllowDuplicates isn't compared, nor does it enter the
    // hash.
    bool Equals(const AttrNode& other) const override { return Items == static_cast<const Node&>(other).Items; }

    size_t Hash() const override {
        size_t hash = static_cast<size_t>(AttrType::LIST);
        // Multiplying at each step makes the order count. Item hashes 3 and 4 give (2 * 31 + 3) *
        // 31 + 4 = 2019, in reverse order 2049.
        for (const Attr& item : Items)
            hash = hash * 31 + item.Hash();
        return hash;
    }

    void AppendTo(std::string& text) const override {
        const char* separator = "";
        text += '[';
        for (const Attr& item : Items) {
            text += separator;
            item.AppendTo(text);
            separator = ",";
        }
        text += ']';
    }

    void WriteTo(Json::JsonWriter& writer) const override {
        writer.BeginArray();
        for (const Attr& item : Items)
            item.WriteTo(writer);
        writer.EndArray();
    }

    std::vector<Attr> Items;
    bool AllowDuplicates = true;
};

AttrList::AttrList(std::vector<Attr> items) : Attr(new Node) { Data().Items = std::move(items); }

AttrList AttrList::Of(const std::vector<std::string>& texts) {
    AttrList list;
    for (const std::string& text : texts)
        list.AddValue(text);
    return list;
}

AttrList::Node& AttrList::Data() const { return *static_cast<Node*>(Attr::Node()); }

// Throws for an index equal to the count as well. The iterator holds only until items are added or
// removed.
std::vector<Attr>::iterator AttrList::At(int index) const {
    if (index < 0 || index >= Count())
        throw ArgumentOutOfRangeException("Index " + std::to_string(index) + " is outside the list of " +
                                          std::to_string(Count()) + ".");
    return Data().Items.begin() + index;
}

// Asking for the flag first spares lists that allow duplicates a search through the items.
bool AttrList::Refuses(const Attr& node) const { return !AllowDuplicates() && Contains(node); }

int AttrList::Count() const { return static_cast<int>(Data().Items.size()); }

// Only the upper end is lenient: with three items, index 3 gives the empty value, while -1 goes on
// to At and throws.
Attr AttrList::Get(int index) const { return index >= Count() ? Attr() : *At(index); }

AttrValue AttrList::GetValue(int index) const { return At(index)->AsValue(); }

bool AttrList::AllowDuplicates() const { return Data().AllowDuplicates; }

// Affects later calls only; duplicates already in the list stay.
void AttrList::SetAllowDuplicates(bool areAllowed) { Data().AllowDuplicates = areAllowed; }

bool AttrList::Add(Attr node) {
    if (Refuses(node))
        return false;
    Data().Items.push_back(std::move(node));
    return true;
}

bool AttrList::Set(int index, Attr node) {
    // Refusal is checked before the index, so a refused node gives false even where At would
    // throw. The search includes the item to be replaced: a node equal to that one is refused too.
    if (Refuses(node))
        return false;
    *At(index) = std::move(node);
    return true;
}

bool AttrList::Insert(int index, Attr node) {
    // An index equal to the count is allowed and appends: three items take 0 to 3. The vector's
    // insert needs this check, as it makes none itself.
    if (index < 0 || index > Count() || Refuses(node))
        return false;
    Data().Items.insert(Data().Items.begin() + index, std::move(node));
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

// At throws before anything is erased. Later items move down by one, so indexes noted earlier no
// longer fit.
void AttrList::RemoveAt(int index) { Data().Items.erase(At(index)); }

void AttrList::Clear() { Data().Items.clear(); }

// The pointer goes into the vector's storage, which adding an item may move. For an empty list
// begin and end are equal, so loops don't run.
const Attr* AttrList::begin() const {
    if (IReadFollower::Current)
        IReadFollower::Current->OnWalked(*this);
    return Data().Items.data();
}

const Attr* AttrList::end() const { return Data().Items.data() + Data().Items.size(); }

} // namespace Brindle::Attributes
