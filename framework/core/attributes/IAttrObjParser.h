#pragma once

// Every model is read from a tree by a parser of its own.

#include "framework/core/attributes/Attr.h"

namespace Brindle::Attributes {

template <class T>
class IAttrObjParser {
public:
    virtual ~IAttrObjParser() = default;

    virtual T Parse(const Attr& data) = 0;
};

} // namespace Brindle::Attributes

namespace Brindle {
using Attributes::IAttrObjParser;
}
