/*
 * Keeps the screen's size and safe area, and finds the point of a rectangle under a pixel. New
 * values are stored before `changed` is raised, so listeners read them.
 */
#include "engine/ui/canvas/Screen.h"

namespace Engine {

Screen& Screen::Current() {
    static Screen screen;
    return screen;
}

void Screen::Resize(Vector2 size) {
    if (size == _size || size.x <= 0 || size.y <= 0)
        return;
    _size = size;
    // Drops the host's safe area, which has to be set again after a resize.
    _safeArea = {0, 0, size.x, size.y};
    changed.Raise();
}

void Screen::SetSafeArea(const Rect& area) {
    if (area == _safeArea || area.IsEmpty())
        return;
    _safeArea = area;
    changed.Raise();
}

Vector2 Screen::ToLocal(const Transform& rectangle, Vector2 pixel) const {
    return rectangle.ToLocal(ToWorld(pixel)).XY();
}

bool Screen::IsInside(const Transform& rectangle, Vector2 pixel) const {
    const Affine& toWorld = rectangle.LocalToWorld();
    const bool isFlat = toWorld.a * toWorld.d == toWorld.b * toWorld.c;
    return !isFlat && rectangle.GetRect().Contains(ToLocal(rectangle, pixel));
}

} // namespace Engine
