/*
 * Converts between trees and JSON tokens, recursing in both directions. WriteJson handles
 * dictionaries and lists itself and leaves single values to the ToToken visitor. ReadJson picks
 * the result by the token's type and calls ReadObject or ReadArray, which call it back for each
 * child together with the node already in that place. This is how an existing tree is filled in
 * place down to its inner levels.
 */
#include "framework/core/attributes/AttrJsonConverter.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Numbers.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace Brindle::Json {
namespace {

// The overloads for exact types win over the generic one, which passes on what JsonToken can hold
// as it is.
struct ToToken {
    JsonToken operator()(std::monostate) const { return nullptr; }
    JsonToken operator()(const Attributes::Decimal& number) const { return number.To<double>(); }
    JsonToken operator()(const auto& value) const { return value; }
    /// By the digits that it is written with: 0.1f is to stay 0.1.
    JsonToken operator()(float number) const {
        // Widening 0.1f directly would give 0.10000000149011612. Writing it as "0.1" and parsing
        // that as a double gives 0.1; the plain cast is left for digits that don't parse.
        std::string digits;
        JsonWriter(digits).Float(number);
        return ParseNumber<double>(digits).value_or(static_cast<double>(number));
    }
};

AttrDic ReadObject(const JsonToken& object, const Attr& existing) {
    // AsDic gives a handle on the existing node, not a copy, so Set below changes the caller's
    // tree. With {a: 1, b: 2} and the JSON {"b": 3}, a stays 1 and b becomes 3.
    AttrDic dictionary = existing.IsDic() ? existing.AsDic() : AttrDic();
    for (const auto& [name, value] : object.items())
        dictionary.Set(name, AttrJsonConverter::ReadJson(value, dictionary[name]));
    return dictionary;
}

AttrList ReadArray(const JsonToken& array, const Attr& existing) {
    AttrList list = existing.IsList() ? existing.AsList() : AttrList();
    // Surplus items go first, from the end. Three items and an array of two: the item at 2 is
    // removed, then 0 and 1 are set.
    while (list.Count() > static_cast<int>(array.size()))
        list.RemoveAt(list.Count() - 1);
    for (int i = 0; i < static_cast<int>(array.size()); ++i) {
        // Beyond the end list[i] reads as the empty value, so the new item starts from nothing and
        // is added.
        Attr item = AttrJsonConverter::ReadJson(array[static_cast<size_t>(i)], list[i]);
        if (i < list.Count())
            list.Set(i, std::move(item));
        else
            list.Add(std::move(item));
    }
    return list;
}

} // namespace

JsonToken AttrJsonConverter::WriteJson(const Attr& attr) {
    if (attr.IsDic()) {
        JsonToken object = JsonToken::object();
        // The keys differ already: no need to look for each.
        for (const auto& [key, node] : attr.AsDic())
            object.get_ref<JsonToken::object_t&>().emplace_back(key, WriteJson(node));
        return object;
    }
    if (attr.IsList()) {
        JsonToken array = JsonToken::array();
        for (const Attr& item : attr.AsList())
            array.push_back(WriteJson(item));
        return array;
    }
    return std::visit(ToToken(), attr.AsValue().GetValue());
}

Attr AttrJsonConverter::ReadJson(const JsonToken& token, const Attr& existing) {
    switch (token.type()) {
    case JsonToken::value_t::object:
        return ReadObject(token, existing);
    case JsonToken::value_t::array:
        return ReadArray(token, existing);
    case JsonToken::value_t::string:
        return AttrValue(token.get_ref<const std::string&>());
    case JsonToken::value_t::boolean:
        return AttrValue(token.get<bool>());
    case JsonToken::value_t::number_integer:
    case JsonToken::value_t::number_unsigned: {
        const auto number = token.get<std::int64_t>();
        // The smaller type is taken when the number fits: 2147483647 is stored with 32 bits,
        // 2147483648 with 64.
        return std::in_range<std::int32_t>(number) ? AttrValue(static_cast<std::int32_t>(number)) : AttrValue(number);
    }
    case JsonToken::value_t::number_float:
        return AttrValue(token.get<float>());
    default:
        // JSON null ends up here and gives the empty value, whatever the existing node holds.
        return {};
    }
}

} // namespace Brindle::Json
