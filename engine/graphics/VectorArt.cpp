/*
 * Reads SVG bytes through librsvg and draws them with Cairo at any wanted size. `Read` makes the
 * handle and settles the drawing's own size, which `Draw` and `AreaOf` then use as the area to fit
 * it into. Both take the lock, because they share the one handle.
 */
#include "engine/graphics/VectorArt.h"

#include "engine/graphics/CairoCanvas.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

/// A drawing that names no size has that of its view box, or else this one.
constexpr double kUnsaidSize = 100;

// The upper limit lies one above what `Read` accepts, so an oversized drawing is still refused,
// while rounding can't overflow.
int ToPixels(double size) {
    return static_cast<int>(std::lround(std::min(std::max(1.0, size), double{Bitmap::kMostPixels + 1})));
}

} // namespace

std::shared_ptr<const VectorArt> VectorArt::Read(std::string_view bytes) {
    RsvgHandle* handle =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(bytes.data()), bytes.size(), nullptr);
    const std::shared_ptr<const VectorArt> art(handle ? new VectorArt(handle, bytes) : nullptr);
    // Multiplied in 64 bits, as two large sides would overflow an `int`. A refused drawing frees
    // its handle through the destructor.
    return art && std::int64_t{art->_width} * art->_height <= Bitmap::kMostPixels ? art : nullptr;
}

VectorArt::VectorArt(_RsvgHandle* handle, std::string_view source) : _handle(handle), _source(source) {
    double width = kUnsaidSize, height = kUnsaidSize;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(handle, &width, &height)) {
        gboolean hasViewBox = FALSE;
        RsvgRectangle viewBox;
        rsvg_handle_get_intrinsic_dimensions(handle, nullptr, nullptr, nullptr, nullptr, &hasViewBox, &viewBox);
        if (hasViewBox) {
            width = viewBox.width;
            height = viewBox.height;
        }
    }
    _width = ToPixels(width);
    _height = ToPixels(height);
}

VectorArt::~VectorArt() { g_object_unref(_handle); }

Bitmap VectorArt::Draw(int width, int height) const {
    CairoCanvas canvas(width, height);
    // Stretched to the last pixel: keeping the shape would leave a half clear edge where a size was rounded.
    const RsvgRectangle area{0, 0, static_cast<double>(_width), static_cast<double>(_height)};
    // Each direction has its own factor: 200 x 100 drawn as 400 x 201 is scaled by 2 and 2.01.
    cairo_scale(canvas.Context(), width / area.width, height / area.height);
    {
        // Each call has its own canvas, so only the rendering itself must wait for other threads.
        const std::lock_guard lock(_isInUse);
        rsvg_handle_render_document(_handle, canvas.Context(), &area, nullptr);
    }
    return canvas.TakeBitmap();
}

Rect VectorArt::AreaOf(const std::string& id) const {
    const RsvgRectangle whole{0, 0, static_cast<double>(_width), static_cast<double>(_height)};
    // Starts as zeros because the call's result is not looked at: an unknown id gives an empty
    // area.
    RsvgRectangle ink{};
    const std::lock_guard lock(_isInUse);
    rsvg_handle_get_geometry_for_layer(_handle, ("#" + id).c_str(), &whole, &ink, nullptr, nullptr);
    return {static_cast<float>(ink.x), static_cast<float>(ink.y), static_cast<float>(ink.width),
            static_cast<float>(ink.height)};
}

} // namespace Engine
