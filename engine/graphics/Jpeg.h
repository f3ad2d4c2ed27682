#pragma once

// Photographs that come from elsewhere, such as players' portraits.

#include "engine/graphics/Bitmap.h"

#include <optional>
#include <string_view>

namespace Engine {

bool IsJpeg(std::string_view bytes);
/// None when the bytes are damaged.
std::optional<Bitmap> ReadJpeg(std::string_view bytes);

} // namespace Engine
