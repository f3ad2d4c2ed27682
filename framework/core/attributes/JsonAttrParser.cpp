/*
 * Catches a text that is exactly True or False, so that it never reaches the JSON reader.
 */
#include "framework/core/attributes/JsonAttrParser.h"

#include "framework/core/attributes/AttrValue.h"

namespace Brindle::Attributes {

std::optional<Attr> JsonAttrParser::Fix(std::string_view text) const {
    if (text == "True" || text == "False")
        return AttrValue(text == "True");
    return std::nullopt;
}

} // namespace Brindle::Attributes
