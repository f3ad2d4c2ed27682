#include "engine/graphics/VectorArt.h"

#include "engine/graphics/CairoCanvas.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

/// A drawing that names no size has that of its view box, or else this one.
constexpr double kUnsaidSize = 100;

} // namespace

std::shared_ptr<const VectorArt> VectorArt::Read(std::string_view bytes) {
    RsvgHandle* handle =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(bytes.data()), bytes.size(), nullptr);
    return handle ? std::shared_ptr<const VectorArt>(new VectorArt(handle)) : nullptr;
}

VectorArt::VectorArt(_RsvgHandle* handle) : _handle(handle) {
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
    _width = std::max(1, static_cast<int>(std::lround(width)));
    _height = std::max(1, static_cast<int>(std::lround(height)));
}

VectorArt::~VectorArt() { g_object_unref(_handle); }

Bitmap VectorArt::Draw(int width, int height) const {
    CairoCanvas canvas(width, height);
    const RsvgRectangle area{0, 0, static_cast<double>(width), static_cast<double>(height)};
    rsvg_handle_render_document(_handle, canvas.Context(), &area, nullptr);
    return canvas.TakeBitmap();
}

} // namespace Engine
