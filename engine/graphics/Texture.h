#pragma once

// A picture of pixels. Made from a file, from code, or by drawing into it.
// Vector art keeps its source and is drawn anew at the size the screen needs.

#include "engine/base/Asset.h"
#include "engine/base/Math.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace Engine {

/// Red, green, blue, alpha in memory order, not premultiplied.
struct Pixel {
    std::uint8_t r = 0;
    std::uint8_t g = 0;
    std::uint8_t b = 0;
    std::uint8_t a = 0;

    bool operator==(const Pixel&) const = default;
};

class Texture : public Asset {
public:
    /// Rows from the top; `pixels` holds width * height of them.
    static std::shared_ptr<Texture> FromPixels(int width, int height, std::vector<Pixel> pixels);
    /// PNG or SVG bytes; none when they are neither or are damaged.
    static std::shared_ptr<Texture> FromFile(std::string_view bytes);
    ~Texture() override;

    int Width() const { return _width; }
    int Height() const { return _height; }
    Vector2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }

    const std::vector<Pixel>& Pixels() const;
    void SetPixels(int width, int height, std::vector<Pixel> pixels);
    std::string ToPng() const;

    /// The same picture without colour; made once and kept.
    const std::shared_ptr<Texture>& Greyscale();

    /// Vector art only: makes sure that the pixels suffice for this width on the screen.
    void Require(float pixelsWide);

    /// Grows with every change of the pixels, so that a renderer knows when to load them again.
    std::uint32_t Version() const { return _version; }

private:
    struct VectorArt;

    Texture();

    int _width = 0; // of the picture as its author drew it
    int _height = 0;
    std::vector<Pixel> _pixels;
    int _pixelWidth = 0; // of `_pixels`; larger than `_width` for vector art on a fine screen
    int _pixelHeight = 0;
    std::uint32_t _version = 0;
    std::unique_ptr<VectorArt> _vectorArt;
    std::shared_ptr<Texture> _greyscale;

    friend class Renderer;
};

} // namespace Engine
