#include "framework/core/attributes/JsonAttrSerializer.h"

#include "framework/core/attributes/AttrValue.h"

namespace Brindle::Attributes {
namespace {

/// A value on its own is written as it reads; only texts and nothing need JSON's form.
std::string SerializeValue(const AttrValue& value) {
    std::string text;
    if (value.IsNullOrEmpty())
        text = "null";
    else if (value.ValueType() == AttrValueType::STRING)
        Json::AppendQuoted(text, value.ToString());
    else
        value.AppendTo(text);
    return text;
}

} // namespace

std::string JsonAttrSerializer::Serialize(const Attr& attr) const {
    if (attr.IsValue())
        return SerializeValue(attr.AsValue());
    std::string text;
    Json::JsonWriter writer(text, _layout);
    attr.WriteTo(writer);
    return text;
}

} // namespace Brindle::Attributes
