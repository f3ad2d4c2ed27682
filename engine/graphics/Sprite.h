#pragma once

// A part of a texture, with a pivot and borders that keep their size when the picture is stretched.

#include "engine/base/Asset.h"
#include "engine/base/Math.h"
#include "engine/graphics/Texture.h"

#include <memory>

namespace Engine {

/// Widths of the parts that nine-slice drawing does not stretch, in texture pixels.
struct Borders {
    float left = 0;
    float bottom = 0;
    float right = 0;
    float top = 0;

    bool operator==(const Borders&) const = default;
    bool IsEmpty() const { return *this == Borders{}; }
};

class Sprite : public Asset {
public:
    /// The whole texture. Sprites made in code have no name.
    explicit Sprite(std::shared_ptr<Texture> texture, Borders borders = {});
    /// `area` counts texture pixels from the lower left corner; `pivot` is a fraction of it.
    Sprite(std::shared_ptr<Texture> texture, Rect area, Vector2 pivot, float pixelsPerUnit = 100, Borders borders = {});

    const std::shared_ptr<Texture>& GetTexture() const { return _texture; }
    const Rect& Area() const { return _area; }
    Vector2 Size() const { return _area.Size(); }
    Vector2 Pivot() const { return _pivot; }
    float PixelsPerUnit() const { return _pixelsPerUnit; }
    const Borders& GetBorders() const { return _borders; }

private:
    std::shared_ptr<Texture> _texture;
    Rect _area;
    Vector2 _pivot;
    float _pixelsPerUnit;
    Borders _borders;
};

} // namespace Engine
