#pragma once

// Colours as texts and configurations write them.

#include "engine/base/Math.h"

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

/// #RGB, #RGBA, #RRGGBB, #RRGGBBAA, in capitals or not, or one of the common names.
std::optional<Color> ParseColor(std::string_view text);
/// #RRGGBB, or #RRGGBBAA for a colour that is not opaque.
std::string ColorText(const Color& color);

} // namespace Engine
