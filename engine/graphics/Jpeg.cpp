/*
 * Decodes JPEG bytes with gdk-pixbuf and copies the result into a tightly packed, opaque bitmap,
 * checking the size as soon as the header is read.
 */
#include "engine/graphics/Jpeg.h"

#include <gdk-pixbuf/gdk-pixbuf.h>

#include <memory>

namespace Engine {
namespace {

void RefuseHugePictures(GdkPixbufLoader* loader, int width, int height, void*) {
    // Reckoned in 64 bits, as 65535 x 65535 overflows an int; 8192 x 8192 is just allowed.
    if (static_cast<std::int64_t>(width) * height > Bitmap::kMostPixels)
        gdk_pixbuf_loader_set_size(loader, 0, 0);
}

Bitmap Copy(const GdkPixbuf* picture) {
    Bitmap bitmap(gdk_pixbuf_get_width(picture), gdk_pixbuf_get_height(picture));
    const auto stride = static_cast<size_t>(gdk_pixbuf_get_rowstride(picture));
    const auto channels = static_cast<size_t>(gdk_pixbuf_get_n_channels(picture));
    Pixel* to = bitmap.pixels.data();
    for (size_t y = 0; y < static_cast<size_t>(bitmap.height); ++y) {
        // Rows may be padded: 5 pixels of 3 bytes can take 16 bytes instead of 15. A fourth
        // channel is stepped over.
        const guint8* from = gdk_pixbuf_read_pixels(picture) + y * stride;
        for (int x = 0; x < bitmap.width; ++x, from += channels)
            *to++ = {from[0], from[1], from[2], 255};
    }
    return bitmap;
}

} // namespace

bool IsJpeg(std::string_view bytes) { return bytes.starts_with("\xff\xd8\xff"); }

std::optional<Bitmap> ReadJpeg(std::string_view bytes) {
    const std::unique_ptr<GdkPixbufLoader, decltype(&g_object_unref)> loader(
        gdk_pixbuf_loader_new_with_type("jpeg", nullptr), g_object_unref);
    if (!loader)
        return std::nullopt;
    // Before the first write, which may already read the header.
    g_signal_connect(loader.get(), "size-prepared", G_CALLBACK(RefuseHugePictures), nullptr);
    const bool isWhole =
        gdk_pixbuf_loader_write(loader.get(), reinterpret_cast<const guchar*>(bytes.data()), bytes.size(), nullptr);
    // A loader must be closed before it is released, even after a failed write; some damage is
    // reported just here.
    const bool isClosed = gdk_pixbuf_loader_close(loader.get(), nullptr);
    // Belongs to the loader, so it is copied before that is released on return.
    const GdkPixbuf* picture = isWhole && isClosed ? gdk_pixbuf_loader_get_pixbuf(loader.get()) : nullptr;
    return picture ? std::optional(Copy(picture)) : std::nullopt;
}

} // namespace Engine
