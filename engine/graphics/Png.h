#pragma once

#include "engine/graphics/Bitmap.h"

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

bool IsPng(std::string_view bytes);
/// None when the bytes are damaged.
std::optional<Bitmap> ReadPng(std::string_view bytes);
std::string WritePng(const Bitmap& bitmap);

} // namespace Engine
