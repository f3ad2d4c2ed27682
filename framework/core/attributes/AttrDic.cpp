/*
 * Implements dictionaries as handles on a shared node: copying an AttrDic copies the handle, so a
 * change through one shows through the others. The public calls work on the node's entries, while
 * cloning, comparing, hashing and writing are done by the node itself. Lookups by key go through
 * Find and walks through begin(), and both tell the current follower, if one is set, what is being
 * read. The node's own loops use the entries directly and so go unreported.
 */
#include "framework/core/attributes/AttrDic.h"

#include "framework/core/json/JsonWriter.h"
#include "framework/core/utils/IReadFollower.h"

#include <algorithm>

namespace Brindle::Attributes {
namespace {

// Reports before it looks, so the follower also hears of keys that turn out to be missing. The
// result points into the entries; TryGet and Get copy the node out before they return.
const Attr* Find(const AttrDic& dictionary, const AttrSlots& entries, std::string_view key) {
    if (IReadFollower::Current)
        IReadFollower::Current->OnAsked(dictionary, key);
    return entries.Find(key);
}

} // namespace

class AttrDic::Node final : public AttrNode {
public:
    Node() : AttrNode(AttrType::DICTIONARY) {}

    Attr Clone() const override {
        AttrDic copy;
        copy.Reserve(Entries.Count());
        for (const auto& [key, node] : Entries)
            copy.Set(key, node.Clone());
        return copy;
    }

    bool Equals(const AttrNode& other) const override {
        const auto& others = static_cast<const Node&>(other).Entries;
        // Equal counts and a match for each key are enough because a key occurs once. Order plays
        // no part: {a, b} equals {b, a} when the nodes under each key are equal.
        return Entries.Count() == others.Count() && std::ranges::all_of(Entries, [&](const AttrEntry& entry) {
                   const Attr* node = others.Find(entry.Key);
                   return node && entry.Node == *node;
               });
    }

    /// The same for every order.
    size_t Hash() const override {
        size_t hash = static_cast<size_t>(AttrType::DICTIONARY);
        // Key and node are mixed within an entry, as (key hash * 31) xor node hash, and the
        // entries are then summed. A sum ignores order, as Equals does, so equal dictionaries get
        // equal hashes.
        for (const auto& [key, node] : Entries)
            hash += std::hash<std::string>()(key) * 31 ^ node.Hash();
        return hash;
    }

    void AppendTo(std::string& text) const override {
        const char* separator = "";
        text += '{';
        for (const auto& [key, node] : Entries) {
            text.append(separator).append("\"").append(key).append("\":");
            node.AppendTo(text);
            separator = ", ";
        }
        text += '}';
    }

    void WriteTo(Json::JsonWriter& writer) const override {
        writer.BeginObject();
        for (const auto& [key, node] : Entries) {
            writer.Name(key);
            node.WriteTo(writer);
        }
        writer.EndObject();
    }

    AttrSlots Entries;
};

AttrDic::AttrDic() : Attr(new Node) {}

AttrSlots& AttrDic::Entries() const { return static_cast<Node*>(Attr::Node())->Entries; }

int AttrDic::Count() const { return Entries().Count(); }

std::vector<std::string> AttrDic::Keys() const {
    std::vector<std::string> keys;
    keys.reserve(static_cast<size_t>(Count()));
    for (const auto& [key, node] : *this)
        keys.push_back(key);
    return keys;
}

bool AttrDic::ContainsKey(std::string_view key) const { return Find(*this, Entries(), key) != nullptr; }

bool AttrDic::ContainsValue(const Attr& node) const {
    return std::ranges::find(*this, node, &AttrEntry::Node) != end();
}

// Keeps a missing key apart from one that holds the empty value, which Get can't.
std::optional<Attr> AttrDic::TryGet(std::string_view key) const {
    const Attr* node = Find(*this, Entries(), key);
    return node ? std::optional(*node) : std::nullopt;
}

Attr AttrDic::Get(std::string_view key) const {
    const Attr* node = Find(*this, Entries(), key);
    return node ? *node : Attr();
}

void AttrDic::Reserve(int count) { Entries().Reserve(static_cast<size_t>(count)); }

void AttrDic::Set(std::string_view key, Attr node) { Entries().Set(key, std::move(node)); }

bool AttrDic::Remove(std::string_view key) { return Entries().Remove(key); }

void AttrDic::Clear() { Entries().Clear(); }

AttrSlots::Iterator AttrDic::begin() const {
    if (IReadFollower::Current)
        IReadFollower::Current->OnWalked(*this);
    return Entries().begin();
}

AttrSlots::Iterator AttrDic::end() const { return Entries().end(); }

} // namespace Brindle::Attributes
