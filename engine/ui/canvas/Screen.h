#pragma once

// The screen as the host reports it, and the game's one camera: it shows a piece of the world that is `kWorldHeight`
// units high, with the world's origin at the centre. Pixels count from the lower left corner.

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/Transform.h"

namespace Engine {

class Screen {
public:
    static constexpr float kWorldHeight = 2 * Renderer::kHalfHeight;

    static Screen& Current();

    Vector2 Size() const { return _size; }
    float Width() const { return _size.x; }
    float Height() const { return _size.y; }
    /// The part that neither notches nor rounded corners cover; the whole screen unless the host knows better.
    const Rect& SafeArea() const { return _safeArea; }
    float Dpi() const { return _dpi; }

    /// Called by the host. The canvases fit themselves at once.
    void Resize(Vector2 size);
    void SetSafeArea(const Rect& area);
    void SetDpi(float dpi) { _dpi = dpi; }
    Event<> changed;

    float PixelsPerUnit() const { return _size.y / kWorldHeight; }
    Vector2 ToWorld(Vector2 pixel) const { return (pixel - _size * 0.5f) / PixelsPerUnit(); }
    Vector2 ToPixel(Vector3 world) const { return world.XY() * PixelsPerUnit() + _size * 0.5f; }

    /// The point of the rectangle's own space that lies under the pixel.
    Vector2 ToLocal(const Transform& rectangle, Vector2 pixel) const;
    bool IsInside(const Transform& rectangle, Vector2 pixel) const;

private:
    Vector2 _size{1080, 1920};
    Rect _safeArea{0, 0, 1080, 1920};
    float _dpi = 400;
};

} // namespace Engine
