/*
 * Finds sprites by the last part of their names; of several that match, the first in the list
 * wins.
 */
#include "engine/graphics/SpriteAtlas.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

std::shared_ptr<Sprite> SpriteAtlas::Find(std::string_view name) const {
    const auto found = std::ranges::find_if(_sprites, [&](const auto& sprite) { // those of bundles have whole paths
        // Without a slash `rfind` gives npos, and adding 1 wraps to 0: the whole name counts.
        return sprite && std::string_view(sprite->Name()).substr(sprite->Name().rfind('/') + 1) == name;
    });
    return found == _sprites.end() ? nullptr : *found;
}

void SpriteAtlas::VisitFields(FieldVisitor& fields) { fields.Field("sprites", _sprites); }

} // namespace Engine
