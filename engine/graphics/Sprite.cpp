/*
 * Stores which part of a texture a sprite shows; the shorter constructor asks the texture for its
 * size, so that must not be null.
 */
#include "engine/graphics/Sprite.h"

#include <utility>

namespace Engine {

Sprite::Sprite(std::shared_ptr<Texture> texture, Borders borders)
    : Sprite(texture, {0, 0, texture->Size().x, texture->Size().y}, {0.5f, 0.5f}, 100, borders) {}

Sprite::Sprite(std::shared_ptr<Texture> texture, Rect area, Vector2 pivot, float pixelsPerUnit, Borders borders)
    : _texture(std::move(texture)), _area(area), _pivot(pivot), _pixelsPerUnit(pixelsPerUnit), _borders(borders) {}

} // namespace Engine
