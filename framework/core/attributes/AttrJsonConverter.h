#pragma once

// Between trees and JSON in memory.

#include "framework/core/attributes/Attr.h"
#include "framework/core/json/JsonToken.h"

namespace Brindle::Json {

class AttrJsonConverter {
public:
    static JsonToken WriteJson(const Attr& attr);

    /// Numbers with a fraction become `FLOAT`. A given dictionary or list is filled in place, as are those inside it:
    /// a dictionary keeps the keys that the JSON doesn't name, a list gets the length of the array.
    static Attr ReadJson(const JsonToken& token, const Attr& existing = {});
};

} // namespace Brindle::Json
