/*
 * Turns a tree into standard C++ values or a JSON object. ToObject descends through dictionaries
 * and lists, hands the precision down, and leaves single values to ToPlainValue; ToJsonObject
 * passes the whole job to AttrJsonConverter.
 */
#include "framework/core/attributes/AttrExtensions.h"

#include "framework/core/attributes/AttrJsonConverter.h"
#include "framework/core/attributes/AttrList.h"

#include <nlohmann/json.hpp>

namespace Brindle::Attributes {
namespace {

// The result holds the exact type chosen here, and std::any_cast needs that same type: a DOUBLE
// comes out as double at full precision, but as float at low.
std::any ToPlainValue(const AttrValue& value, Precision precision) {
    const bool isLow = precision == Precision::Low;
    switch (value.ValueType()) {
    case AttrValueType::EMPTY:
        return {};
    case AttrValueType::STRING:
        return value.ToString();
    case AttrValueType::DOUBLE:
        return isLow ? std::any(value.ToFloat()) : std::any(value.ToDouble());
    case AttrValueType::LONG:
        return isLow ? std::any(value.ToInt()) : std::any(value.ToLong());
    default:
        // Other types keep the type they are stored as, whatever the precision.
        return std::visit([](const auto& content) { return std::any(content); }, value.GetValue());
    }
}

} // namespace

std::any ToObject(const Attr& attr, Precision precision) {
    if (attr.IsDic()) {
        // A vector of pairs rather than a map, so the entries stay in the order of the tree.
        PlainDictionary dictionary;
        for (const auto& [key, node] : attr.AsDic())
            dictionary.emplace_back(key, ToObject(node, precision));
        return dictionary;
    }
    if (attr.IsList()) {
        PlainList list;
        for (const Attr& item : attr.AsList())
            list.push_back(ToObject(item, precision));
        return list;
    }
    return ToPlainValue(attr.AsValue(), precision);
}

Json::JsonToken ToJsonObject(const AttrDic& dictionary) { return Json::AttrJsonConverter::WriteJson(dictionary); }

} // namespace Brindle::Attributes
