#pragma once

// A tree into JSON, without any white space unless asked for.

#include "framework/core/attributes/IAttrSerializer.h"
#include "framework/core/json/JsonWriter.h"

namespace Brindle::Attributes {

class JsonAttrSerializer final : public IAttrSerializer {
public:
    explicit JsonAttrSerializer(Json::JsonLayout layout = Json::JsonLayout::Compact) : _layout(layout) {}

    std::string Serialize(const Attr& attr) const override;

private:
    Json::JsonLayout _layout;
};

} // namespace Brindle::Attributes
