/*
 * Lets Cairo draw straight into a bitmap's memory, which must stay in place until the drawing is
 * finished, then converts it there to plain RGBA.
 */
#include "engine/graphics/CairoCanvas.h"

#include <bit>
#include <cairo.h>
#include <utility>

namespace Engine {

CairoCanvas::CairoCanvas(int width, int height)
    : _bitmap(width, height),
      _surface(cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(_bitmap.pixels.data()),
                                                   CAIRO_FORMAT_ARGB32, width, height,
                                                   width * static_cast<int>(sizeof(Pixel)))),
      _context(cairo_create(_surface)) {}

CairoCanvas::~CairoCanvas() {
    cairo_destroy(_context);
    cairo_surface_destroy(_surface);
}

Bitmap CairoCanvas::TakeBitmap() {
    // Flushes what Cairo still holds back and cuts its tie to the pixels before they change.
    cairo_surface_finish(_surface);
    for (Pixel& pixel : _bitmap.pixels) {
        // Cairo packs a pixel as one number with alpha in the top byte: 0x80402010 becomes r 0x40,
        // g 0x20, b 0x10, a 0x80.
        const auto argb = std::bit_cast<std::uint32_t>(pixel);
        pixel = {static_cast<std::uint8_t>(argb >> 16), static_cast<std::uint8_t>(argb >> 8),
                 static_cast<std::uint8_t>(argb), static_cast<std::uint8_t>(argb >> 24)};
    }
    DividePixelsByAlpha(_bitmap.pixels);
    SpreadColors(_bitmap);
    return std::move(_bitmap);
}

} // namespace Engine
