#pragma once

// Trees into text of some form.

#include "framework/core/attributes/Attr.h"

namespace Brindle::Attributes {

class IAttrSerializer {
public:
    virtual ~IAttrSerializer() = default;

    virtual std::string Serialize(const Attr& attr) const = 0;
};

} // namespace Brindle::Attributes
