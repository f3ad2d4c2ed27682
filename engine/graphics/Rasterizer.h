#pragma once

// Draws triangles into memory as a graphics processor would: a pixel belongs to the shape that covers its centre, and
// pictures are filtered. Upright rectangles, which are most of a screen, take a faster way.

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/ScreenMesh.h"

namespace Engine {

/// Paints all of `canvas`. On a ground that is not opaque, the colours come out multiplied with their alpha.
void Rasterize(const ScreenMesh& mesh, const Color& ground, Bitmap& canvas);

} // namespace Engine
