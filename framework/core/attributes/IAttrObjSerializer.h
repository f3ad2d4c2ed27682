#pragma once

// The reverse of `IAttrObjParser`: a model as a tree.

#include "framework/core/attributes/Attr.h"

namespace Brindle::Attributes {

template <class T>
class IAttrObjSerializer {
public:
    virtual ~IAttrObjSerializer() = default;

    virtual Attr Serialize(const T& obj) = 0;
};

} // namespace Brindle::Attributes

namespace Brindle {
using Attributes::IAttrObjSerializer;
}
