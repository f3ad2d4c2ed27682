#include "engine/graphics/SpriteAtlas.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

std::shared_ptr<Sprite> SpriteAtlas::Find(std::string_view name) const {
    const auto found = std::find_if(_sprites.begin(), _sprites.end(),
                                    [&](const auto& sprite) { return sprite && sprite->Name() == name; });
    return found == _sprites.end() ? nullptr : *found;
}

void SpriteAtlas::VisitFields(FieldVisitor& fields) { fields.Field("sprites", _sprites); }

} // namespace Engine
