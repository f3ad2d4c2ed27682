/*
 * Applies lists of change operations to a tree, and makes such lists by comparing two trees. Patch
 * hands each operation to Apply, which resolves its path to a Place, a parent node plus a last
 * key, and changes the parent through its shared handle. Diff descends through dictionaries by key
 * and lists by position, and appends operations with paths encoded for SplitPath to take apart.
 * Operations build on each other: the paths of each one refer to the tree as the earlier ones left
 * it.
 */
#include "framework/core/attributes/AttrPatcher.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <span>

namespace Brindle::Attributes {
namespace {

constexpr std::string_view kOp = "op";
constexpr std::string_view kPath = "path";
constexpr std::string_view kFrom = "from";
constexpr std::string_view kValue = "value";

// Text that is no 32-bit integer throws. A negative number passes here and is left for the list to
// judge.
int ParseIndex(const std::string& token) {
    if (const auto index = ParseNumber<std::int32_t>(token))
        return *index;
    throw FormatException("'" + token + "' is no list index.");
}

// Takes the node by value and moves the handle down level by level; the caller's handle stays at
// its root. No tokens give back the node itself.
Attr Walk(Attr node, std::span<const std::string> tokens) {
    for (const std::string& token : tokens) {
        if (node.IsList())
            node = node.AsList()[ParseIndex(token)];
        else
            node = node.AsDic()[token];
    }
    return node;
}

/// Where a path leads: a key of a dictionary or an index of a list.
class Place {
public:
    // The last token stays unresolved, because it may name something that doesn't exist yet. For
    // "/store/price" the parent is the node under "store" and the key is "price".
    Place(const Attr& root, std::string_view path) {
        auto tokens = AttrPatcher::SplitPath(path);
        _key = std::move(tokens.back());
        tokens.pop_back();
        _parent = Walk(root, tokens);
    }

    /// False when the path to it doesn't exist.
    bool IsReachable() const { return !_parent.IsValue(); }

    /// A missing node reads as the empty value.
    Attr Get() const { return Walk(_parent, std::span(&_key, 1)); }

    /// False when it stays out: beyond the end of a list, or refused by it.
    bool Insert(const Attr& node) const {
        // In a list the node pushes later items back; in a dictionary it takes the place of an
        // earlier node under the key. A parent that is a single value takes nothing.
        if (_parent.IsList())
            return _parent.AsList().Insert(ParseIndex(_key), node);
        if (_parent.IsDic())
            _parent.AsDic().Set(_key, node);
        return _parent.IsDic();
    }

    // Needs a reachable place, since whatever isn't a list is treated as a dictionary. A missing
    // key is added, while a list index outside the range throws.
    void Replace(const Attr& node) const {
        if (_parent.IsList())
            _parent.AsList().Set(ParseIndex(_key), node);
        else
            _parent.AsDic().Set(_key, node);
    }

    // Needs a reachable place, too. A missing dictionary key is passed over in silence; a list
    // index outside the range throws.
    void Remove() const {
        if (_parent.IsList())
            _parent.AsList().RemoveAt(ParseIndex(_key));
        else
            _parent.AsDic().Remove(_key);
    }

private:
    // A handle on the node inside the tree, so changes made through it are changes to the tree.
    Attr _parent;
    std::string _key;
};

/// An index beyond the end of a list adds nothing, which is no failure.
bool Add(const Place& place, const Attr& node) {
    place.Insert(node);
    return place.IsReachable();
}

bool Replace(const Place& place, const Attr& node) {
    if (place.IsReachable())
        place.Replace(node);
    return place.IsReachable();
}

bool Remove(const Place& place) {
    if (place.IsReachable())
        place.Remove();
    return place.IsReachable();
}

/// The node goes back to where it was when its new place can't take it.
bool Move(const Attr& data, std::string_view path, const Place& from) {
    if (!from.IsReachable())
        return false;
    // This handle keeps the node alive once Remove has taken it out of its parent. Moving
    // "/list/0" to "/list/2" in [a, b, c] first leaves [b, c]; index 2 is then the end, and the
    // result is [b, c, a].
    const Attr node = from.Get();
    from.Remove();
    try {
        // The path counts from here on: a list may have become shorter.
        if (Place(data, path).Insert(node))
            return true;
    } catch (...) {
        // An index in the target path that is no number throws, for example. The node is put back
        // before the error goes on to the caller.
        from.Insert(node);
        throw;
    }
    from.Insert(node);
    return false;
}

bool Apply(const AttrDic& operation, const Attr& data) {
    // Fields are read for every kind of operation; those it lacks read as the empty value, so
    // "remove" needs neither "from" nor "value".
    const std::string op = operation.GetValue(kOp).ToString();
    const std::string path = operation.GetValue(kPath).ToString();
    const std::string from = operation.GetValue(kFrom).ToString();
    const Attr value = operation[kValue];
    // The patch's own value node goes into the tree, not a clone, so the two share it afterwards;
    // the same goes for "replace".
    if (op == "add")
        return Add({data, path}, value);
    if (op == "remove")
        return Remove({data, path});
    if (op == "replace")
        return Replace({data, path}, value);
    // Only the source is resolved here. The target goes in as text, because Move must resolve it
    // after the removal.
    if (op == "move")
        return Move(data, path, {data, from});
    if (op == "copy") {
        const Place source(data, from);
        // Without the clone both places would hold one node, and changing one would change the
        // other.
        return source.IsReachable() && Add({data, path}, source.Get().Clone());
    }
    // An operation with an unknown name fails here as well, which ends the patch.
    return op == "test" && Walk(data, AttrPatcher::SplitPath(path)) == value;
}

// Includes the leading slash, so results can be appended to a path directly: the key a/b~c becomes
// /a~b~0c.
std::string Encode(std::string_view key) {
    std::string encoded = "/";
    for (const char c : key) {
        if (c == '~')
            encoded += "~0";
        else
            encoded += c == '/' ? '~' : c;
    }
    return encoded;
}

std::string Decode(std::string_view token) {
    std::string key;
    for (size_t i = 0; i < token.size(); ++i) {
        if (token[i] != '~')
            key += token[i];
        else if (token.substr(i).starts_with("~0"))
            key += token[i++];
        else
            key += '/';
    }
    return key;
}

void AddOperation(AttrList& patch, std::string_view op, const std::string& path) {
    AttrDic operation;
    operation.SetValue(kOp, op);
    operation.SetValue(kPath, path);
    patch.Add(operation);
}

void AddOperation(AttrList& patch, std::string_view op, const std::string& path, const Attr& value) {
    AddOperation(patch, op, path);
    // The operation just added is the last item, and its handle leads to the node inside the
    // patch. Cloning the value keeps later changes to the compared tree out of the patch.
    patch[patch.Count() - 1].AsDic().Set(kValue, value.Clone());
}

// From {a: 1, b: 2} to {b: 3, c: 4} this gives remove /a, replace /b with 3 and add /c with 4.
// Keys that merely stand in another order give no operation.
void DiffEntries(const AttrDic& origin, const AttrDic& to, AttrList& patch, const std::string& path) {
    for (const auto& [key, node] : origin) {
        if (const auto other = to.TryGet(key))
            AttrPatcher::Diff(node, *other, patch, path + Encode(key));
        else
            AddOperation(patch, "remove", path + Encode(key));
    }
    for (const auto& [key, node] : to)
        if (!origin.ContainsKey(key))
            AddOperation(patch, "add", path + Encode(key), node);
}

void DiffItems(const AttrList& origin, const AttrList& to, AttrList& patch, const std::string& path) {
    // Items are compared by position, without looking for moved ones: [1, 2, 3] to [2, 3] gives
    // replace /0 with 2, replace /1 with 3 and remove /2.
    const int common = std::min(origin.Count(), to.Count());
    for (int i = 0; i < common; ++i)
        AttrPatcher::Diff(origin[i], to[i], patch, path + "/" + std::to_string(i));
    // From the end, so that the indexes still hold when the operations are applied.
    for (int i = origin.Count() - 1; i >= common; --i)
        AddOperation(patch, "remove", path + "/" + std::to_string(i));
    // Going upwards, each index equals the list's length at the time it is applied, which Insert
    // still accepts.
    for (int i = common; i < to.Count(); ++i)
        AddOperation(patch, "add", path + "/" + std::to_string(i), to[i]);
}

} // namespace

bool AttrPatcher::Patch(const AttrList& patch, const Attr& data) {
    // Stops at the first false. Although data is const, the tree behind the handle is changed.
    return std::ranges::all_of(patch, [&](const Attr& operation) { return Apply(operation.AsDic(), data); });
}

AttrList AttrPatcher::Diff(const Attr& origin, const Attr& to) {
    AttrList patch;
    Diff(origin, to, patch, {});
    return patch;
}

// Two dictionaries or two lists are compared inside; other pairs that differ, also in kind, are
// replaced whole. Equal values add nothing.
void AttrPatcher::Diff(const Attr& origin, const Attr& to, AttrList& patch, const std::string& path) {
    if (origin.IsDic() && to.IsDic())
        DiffEntries(origin.AsDic(), to.AsDic(), patch, path);
    else if (origin.IsList() && to.IsList())
        DiffItems(origin.AsList(), to.AsList(), patch, path);
    else if (origin != to)
        AddOperation(patch, "replace", path, to);
}

std::vector<std::string> AttrPatcher::SplitPath(std::string_view path) {
    // Drops all leading slashes. A path without other characters makes the search return npos,
    // which min turns into the path's length.
    path.remove_prefix(std::min(path.find_first_not_of('/'), path.size()));
    std::vector<std::string> tokens;
    // Splitting comes before decoding, so a slash that belongs to a key can't split it.
    for (const std::string_view token : StringUtils::Split(path, '/'))
        tokens.push_back(Decode(token));
    return tokens;
}

} // namespace Brindle::Attributes
