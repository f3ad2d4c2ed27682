#pragma once

#include "game/contracts/Forward.h"

#include "engine/base/Math.h"

#include <string_view>

namespace Lexmoor {

/// The colour of a tile's letter, corner by corner.
struct TileGradientColor {
    TileGradientColor() = default;
    /// Corners that the list under `gradientKey` lacks take the colour under `defaultSingleKey`, else white.
    TileGradientColor(const Attributes::AttrDic& row, std::string_view gradientKey, std::string_view defaultSingleKey);

    TileGradientColor Tint(Color color) const;
    void OverrideColor(Color color);

    Color TopLeft{1, 1, 1, 1};
    Color TopRight{1, 1, 1, 1};
    Color BotLeft{1, 1, 1, 1};
    Color BotRight{1, 1, 1, 1};
};

} // namespace Lexmoor
