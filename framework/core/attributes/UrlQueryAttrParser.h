#pragma once

// The parameters of an address or a form into a dictionary of texts: "a=1&b[]=2&c[d]=3" as {a: 1, b: [2], c: {d: 3}}.

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/IAttrParser.h"

namespace Brindle::Attributes {

class UrlQueryAttrParser final : public IAttrParser {
public:
    static constexpr int kMaxIndex = 10'000;
    static constexpr size_t kMaxLevels = 64;

    /// Any text is a query; errors are only a negative index, more than `kMaxIndex` skipped places and too many levels.
    Attr Parse(std::string_view text) const override { return ParseQuery(text); }

    static AttrDic ParseQuery(std::string_view text);
};

} // namespace Brindle::Attributes
