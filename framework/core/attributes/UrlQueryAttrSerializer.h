#pragma once

// A tree into the parameters of an address or a form: {a: 1, b: [2], c: {d: 3}} as "a=1&b[]=2&c[d]=3".

#include "framework/core/attributes/IAttrSerializer.h"

namespace Brindle::Attributes {

class UrlQueryAttrSerializer final : public IAttrSerializer {
public:
    /// Without a leading "?".
    std::string Serialize(const Attr& attr) const override;
};

} // namespace Brindle::Attributes
