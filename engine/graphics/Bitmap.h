#pragma once

// Pixels with their size, and what can be done with them.

#include <cstdint>
#include <span>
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

struct Bitmap {
    /// Larger pictures are no pictures of ours: a damaged header must not take all memory.
    static constexpr std::int64_t kMostPixels = 1 << 26;

    int width = 0;
    int height = 0;
    std::vector<Pixel> pixels; // rows from the top

    Bitmap() = default;
    Bitmap(int width, int height);
    Bitmap(int width, int height, std::vector<Pixel> pixels);

    bool IsOpaque() const;
    Bitmap Greyscale() const;
    /// Averages or draws out the pixels to the size.
    Bitmap Resized(int newWidth, int newHeight) const;
    /// Softened by about `radius` pixels.
    Bitmap Blurred(float radius) const;
};

/// From colours that were multiplied with their alpha, as drawing onto a clear ground leaves them.
void DividePixelsByAlpha(std::span<Pixel> pixels);

/// Gives clear pixels the colour of their neighbours: linear filtering mixes it into the picture's edges.
void SpreadColors(Bitmap& bitmap);

} // namespace Engine
