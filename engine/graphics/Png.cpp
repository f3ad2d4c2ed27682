/*
 * Reads and writes PNG through libpng's simplified interface, with 8-bit RGBA rows that follow
 * each other without gaps.
 */
#include "engine/graphics/Png.h"

#include "engine/base/Exception.h"

#include <png.h>

namespace Engine {
namespace {

/// The library's record of one picture.
struct PngImage : png_image {
    // libpng refuses a record without its version.
    PngImage() : png_image{} { version = PNG_IMAGE_VERSION; }
    // Frees what libpng holds on every way out, failures included.
    ~PngImage() { png_image_free(this); }
    PngImage(const PngImage&) = delete;
};

} // namespace

bool IsPng(std::string_view bytes) { return bytes.starts_with("\x89PNG\r\n\x1a\n"); }

std::optional<Bitmap> ReadPng(std::string_view bytes) {
    PngImage image;
    // Reads no more than the header, so a picture that is too large is refused before its pixels
    // take memory.
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()) ||
        std::int64_t{image.width} * image.height > Bitmap::kMostPixels)
        return std::nullopt;
    // Set after the header, which fills in the file's own format; libpng converts to this one.
    image.format = PNG_FORMAT_RGBA;
    Bitmap bitmap(static_cast<int>(image.width), static_cast<int>(image.height));
    if (!png_image_finish_read(&image, nullptr, bitmap.pixels.data(), 0, nullptr))
        return std::nullopt;
    return bitmap;
}

std::string WritePng(const Bitmap& bitmap) {
    PngImage image;
    image.width = static_cast<png_uint_32>(bitmap.width);
    image.height = static_cast<png_uint_32>(bitmap.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound to write into; the call then puts the true length into `size`.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, bitmap.pixels.data(), 0, nullptr))
        throw ArgumentException(std::string("This picture can't be written: ") + image.message);
    bytes.resize(size);
    return bytes;
}

} // namespace Engine
