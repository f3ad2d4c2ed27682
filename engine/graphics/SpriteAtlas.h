#pragma once

// Sprites that are chosen by name:
//
//     SpriteAtlas { sprites: ["wheel/pie_gold", "wheel/pie_star"] }      # assets/wheel/atlas.asset
//     atlas->Find("pie_gold")

#include "engine/base/Asset.h"
#include "engine/graphics/Sprite.h"

#include <memory>
#include <string_view>
#include <vector>

namespace Engine {

class SpriteAtlas : public DataAsset {
public:
    /// None when there is no sprite of that name.
    std::shared_ptr<Sprite> Find(std::string_view name) const;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<std::shared_ptr<Sprite>> _sprites;
};

} // namespace Engine
