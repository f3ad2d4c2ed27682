/*
 * Splits a query into parameters, and each name into segments that lead down a tree of lists and
 * dictionaries. ParseQuery unescapes a name before SplitName parts it, so brackets written as %5B
 * and %5D count too. Place then descends one segment per call and puts each resulting node back
 * into its parent on the way up. One budget of skipped list places serves the whole query.
 */
#include "framework/core/attributes/UrlQueryAttrParser.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <span>

namespace Brindle::Attributes {
namespace {

using Segments = std::span<const std::string>;

/// "a[b][]" as "a", "b" and "".
std::vector<std::string> SplitName(const std::string& name) {
    std::vector<std::string> segments;
    for (const std::string_view piece : StringUtils::Split(name, '[')) {
        const std::string segment = StringUtils::UnescapeUriData(piece);
        const size_t begin = segment.find_first_not_of(']');
        // A piece of nothing but brackets, as the "]" of "b[]", has no begin to cut from and
        // becomes the empty segment that appends.
        const bool isEmpty = begin == std::string::npos;
        segments.push_back(isEmpty ? "" : segment.substr(begin, segment.find_last_not_of(']') - begin + 1));
    }
    // Place calls itself once for each segment, so this also bounds its depth.
    if (segments.size() > UrlQueryAttrParser::kMaxLevels)
        throw ArgumentOutOfRangeException("A parameter has more than " +
                                          std::to_string(UrlQueryAttrParser::kMaxLevels) + " levels.");
    return segments;
}

/// The place in a list that the segment names, none when it is a key. An empty one appends.
std::optional<int> FindIndex(const std::string& segment, int count) {
    if (segment.empty())
        return count;
    const auto index = ParseNumber<std::int32_t>(segment);
    if (index && (*index < 0 || *index > UrlQueryAttrParser::kMaxIndex))
        throw ArgumentOutOfRangeException("A parameter has the index " + segment + ".");
    return index;
}

Attr MakeContainerFor(const std::string& segment) {
    if (FindIndex(segment, 0))
        return AttrList();
    return AttrDic();
}

/// Puts the value where the segments lead from `node`; gives the node, or another one when it had to change its kind.
Attr Place(Attr node, Segments segments, const Attr& value, int& gapsLeft) {
    // The path ends here, so the value replaces what was there: "a=1&a=2" gives 2.
    if (segments.empty())
        return value;
    const std::string& segment = segments.front();
    const Segments rest = segments.subspan(1);
    // A value can't hold children and gives way: after "a=1", "a[b]=2" makes a dictionary of a.
    if (node.IsValue())
        node = MakeContainerFor(segment);

    // Numbers are places only in a list; a dictionary takes them as keys. A key sends a list on to
    // the dictionary branch below.
    if (node.IsList()) {
        AttrList list = node.AsList();
        if (const auto index = FindIndex(segment, list.Count())) {
            // "a[5]=x" on a new list uses up 5 of the budget; appending uses none.
            if ((gapsLeft -= std::max(0, *index - list.Count())) < 0)
                throw ArgumentOutOfRangeException("The parameters leave too many places of their lists empty.");
            while (list.Count() <= *index)
                list.AddValue("");
            list.Set(*index, Place(list[*index], rest, value, gapsLeft));
            return list;
        }
    }
    AttrDic dictionary = node.AsDic();
    dictionary.Set(segment, Place(dictionary[segment], rest, value, gapsLeft));
    return dictionary;
}

/// Texts without a name gather in a list under the empty one.
void AddNameless(AttrDic& root, const std::string& text) {
    if (!root.ContainsKey(""))
        root.Set("", AttrList());
    root[""].AsList().AddValue(text);
}

} // namespace

AttrDic UrlQueryAttrParser::ParseQuery(std::string_view text) {
    AttrDic root;
    int gapsLeft = kMaxIndex;
    // With nothing but question marks the search gives npos, and removing more than the size is
    // undefined.
    text.remove_prefix(std::min(text.find_first_not_of('?'), text.size()));
    for (const std::string_view piece : StringUtils::Split(text, '&')) {
        const std::string_view parameter = StringUtils::Trim(piece);
        if (parameter.empty())
            continue;
        const auto parts = StringUtils::Split(parameter, '=');
        if (parts.size() == 1)
            AddNameless(root, StringUtils::UnescapeUriData(parameter));
        else
            Place(root, SplitName(StringUtils::UnescapeUriData(parts[0])),
                  AttrValue(StringUtils::UnescapeUriData(parts[1])), gapsLeft);
    }
    return root;
}

} // namespace Brindle::Attributes
