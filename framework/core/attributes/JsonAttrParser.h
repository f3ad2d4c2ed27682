#pragma once

// JSON into a tree: whole numbers become `INT` or, beyond 32 bits, `LONG`, all others `DOUBLE`.

#include "framework/core/attributes/StreamReaderAttrParser.h"
#include "framework/core/json/JsonStreamReader.h"

namespace Brindle::Attributes {

class JsonAttrParser final : public StreamReaderAttrParser<Json::JsonStreamReader> {
protected:
    /// Old data holds truth values as "True" and "False".
    std::optional<Attr> Fix(std::string_view text) const override;
};

} // namespace Brindle::Attributes
