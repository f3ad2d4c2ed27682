#pragma once

// A clear ground to draw on, whose pixels become a bitmap.

#include "engine/graphics/Bitmap.h"

struct _cairo;
struct _cairo_surface;

namespace Engine {

class CairoCanvas {
public:
    CairoCanvas(int width, int height);
    ~CairoCanvas();
    CairoCanvas(const CairoCanvas&) = delete;

    _cairo* Context() const { return _context; }
    /// Ends the drawing.
    Bitmap TakeBitmap();

private:
    Bitmap _bitmap; // drawn on directly
    _cairo_surface* _surface;
    _cairo* _context;
};

} // namespace Engine
