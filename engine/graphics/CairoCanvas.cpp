#include "engine/graphics/CairoCanvas.h"

#include <cairo.h>

namespace Engine {

CairoCanvas::CairoCanvas(int width, int height)
    : _surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)), _context(cairo_create(_surface)) {}

CairoCanvas::~CairoCanvas() {
    cairo_destroy(_context);
    cairo_surface_destroy(_surface);
}

Bitmap CairoCanvas::TakeBitmap() {
    cairo_surface_flush(_surface);
    Bitmap bitmap(cairo_image_surface_get_width(_surface), cairo_image_surface_get_height(_surface));
    const auto stride = static_cast<size_t>(cairo_image_surface_get_stride(_surface));
    const unsigned char* data = cairo_image_surface_get_data(_surface);
    Pixel* to = bitmap.pixels.data();
    for (int y = 0; y < bitmap.height; ++y) {
        const auto* row = reinterpret_cast<const std::uint32_t*>(data + static_cast<size_t>(y) * stride);
        for (int x = 0; x < bitmap.width; ++x, ++to) {
            const std::uint32_t argb = row[x];
            *to = {static_cast<std::uint8_t>(argb >> 16), static_cast<std::uint8_t>(argb >> 8),
                   static_cast<std::uint8_t>(argb), static_cast<std::uint8_t>(argb >> 24)};
        }
    }
    DividePixelsByAlpha(bitmap.pixels);
    SpreadColors(bitmap);
    return bitmap;
}

} // namespace Engine
