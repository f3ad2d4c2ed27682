#pragma once

// Builds trees from a stream of tokens, whatever they come from.

#include "framework/core/attributes/IAttrParser.h"
#include "framework/core/json/StreamReader.h"

#include <optional>

namespace Brindle::Attributes {

using Json::StreamReader;

/// The element that begins with the current token; the empty value when there is none.
Attr ParseElement(StreamReader& reader);

/// The one element that the reader holds. Every error inside is raised as "Error reading data".
Attr ParseDocument(StreamReader& reader);

/// Reads text through a `Reader` made from it.
template <class Reader>
class StreamReaderAttrParser : public IAttrParser {
public:
    Attr Parse(std::string_view text) const override {
        if (auto tree = Fix(text))
            return *tree;
        Reader reader(text);
        return ParseDocument(reader);
    }

protected:
    /// The tree of a text that the reader doesn't know; none to read it as usual.
    virtual std::optional<Attr> Fix(std::string_view) const { return std::nullopt; }
};

} // namespace Brindle::Attributes
