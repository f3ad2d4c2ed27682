#pragma once

// Trees as what other libraries take.

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/json/JsonToken.h"

#include <any>

namespace Brindle::Attributes {

enum class Precision { Full, Low };

/// Plain values of the language: a `std::string`, `bool` or number, a `PlainList`, a `PlainDictionary`; nothing for the
/// empty value. With low precision doubles become floats and 64-bit integers keep their low 32 bits.
std::any ToObject(const Attr& attr, Precision precision = Precision::Full);
using PlainList = std::vector<std::any>;
using PlainDictionary = std::vector<std::pair<std::string, std::any>>;

/// The JSON object that event trackers take.
Json::JsonToken ToJsonObject(const AttrDic& dictionary);

} // namespace Brindle::Attributes

namespace Brindle {
using Attributes::ToJsonObject;
}
