#pragma once

// Texts of some form into trees. Malformed text is a `SerializationException` "Error reading data" that holds the
// cause.

#include "framework/core/attributes/Attr.h"

#include <string_view>

namespace Brindle::Attributes {

class IAttrParser {
public:
    virtual ~IAttrParser() = default;

    virtual Attr Parse(std::string_view text) const = 0;
};

} // namespace Brindle::Attributes
