/*
 * Resizes a texture by computing each new pixel from the old ones, either by picking one or by
 * mixing four. Both methods pass a sampling function to a shared helper, which splits the rows
 * among threads, fills a separate buffer and only then puts it into the texture. The samplers read
 * the texture's own bitmap by reference, so it must stay unchanged until all threads are done.
 */
#include "framework/extensions/TextureExtensions.h"

#include "engine/graphics/Texture.h"

#include <algorithm>
#include <cmath>
#include <thread>
#include <vector>

namespace Brindle::EngineExtensions {
namespace {

/// Gives each pixel of the new picture what `sample(x, y)` says.
template <class Sample>
void Scale(Texture& tex, int newWidth, int newHeight, const Sample& sample) {
    if (tex.Pixels().empty())
        return;
    std::vector<Pixel> pixels(static_cast<size_t>(newWidth) * static_cast<size_t>(newHeight));
    const auto fillRows = [&](int start, int end) {
        // Each thread starts at its own first row and the row ranges don't overlap, so no lock is
        // needed.
        auto pixel = pixels.begin() + static_cast<std::ptrdiff_t>(start) * newWidth;
        for (int y = start; y < end; ++y)
            for (int x = 0; x < newWidth; ++x)
                *pixel++ = sample(x, y);
    };
    // hardware_concurrency may return 0, hence the lower limit of 1; more threads than rows would
    // leave some without work.
    const int threads = std::max(1, std::min(static_cast<int>(std::thread::hardware_concurrency()), newHeight));
    const int slice = newHeight / threads;
    {
        std::vector<std::jthread> workers;
        for (int i = 0; i < threads - 1; ++i)
            workers.emplace_back(fillRows, slice * i, slice * (i + 1));
        // The calling thread takes the last slice along with the rows left over by the division:
        // 10 rows on 4 threads give slices of 2, and this one does rows 6 to 9.
        fillRows(slice * (threads - 1), newHeight);
    } // waits for the workers
    tex.SetPixels(newWidth, newHeight, std::move(pixels));
}

std::uint8_t Mix(std::uint8_t a, std::uint8_t b, float t) {
    return static_cast<std::uint8_t>(std::lround(Lerp(a, b, t)));
}

Pixel Mix(Pixel a, Pixel b, float t) {
    return {Mix(a.r, b.r, t), Mix(a.g, b.g, t), Mix(a.b, b.b, t), Mix(a.a, b.a, t)};
}

} // namespace

void TextureExtensions::ScalePoint(Texture& tex, int newWidth, int newHeight) {
    const Bitmap& source = tex.GetBitmap();
    Scale(tex, newWidth, newHeight, [&](std::int64_t x, std::int64_t y) {
        // Dividing before multiplying by the width rounds down to a whole row. From 4 x 4 to 2 x
        // 2, pixel (1, 1) reads index 2 * 4 + 2 = 10. The 64-bit coordinates keep the products
        // from overflowing.
        return source
            .pixels[static_cast<size_t>(y * source.height / newHeight * source.width + x * source.width / newWidth)];
    });
}

void TextureExtensions::ScaleBilinear(Texture& tex, int newWidth, int newHeight) {
    const Bitmap& source = tex.GetBitmap();
    const int lastColumn = source.width - 1, lastRow = source.height - 1;
    const float ratioX = static_cast<float>(lastColumn) / static_cast<float>(newWidth);
    const float ratioY = static_cast<float>(lastRow) / static_cast<float>(newHeight);
    const auto at = [&](int x, int y) {
        const size_t row = static_cast<size_t>(std::min(y, lastRow)) * static_cast<size_t>(source.width);
        // The neighbour to the right or below can lie past the edge, as in a picture one pixel
        // wide, where left + 1 is 1 but the last column is 0.
        return source.pixels[row + static_cast<size_t>(std::min(x, lastColumn))];
    };
    Scale(tex, newWidth, newHeight, [&](int x, int y) {
        // From 5 columns to 8 the ratio is 4 / 8 = 0.5, so x = 3 falls on 1.5 and takes half each
        // of columns 1 and 2.
        const float sourceX = static_cast<float>(x) * ratioX, sourceY = static_cast<float>(y) * ratioY;
        const int left = static_cast<int>(sourceX), top = static_cast<int>(sourceY);
        const float shareX = sourceX - static_cast<float>(left), shareY = sourceY - static_cast<float>(top);
        return Mix(Mix(at(left, top), at(left + 1, top), shareX), Mix(at(left, top + 1), at(left + 1, top + 1), shareX),
                   shareY);
    });
}

} // namespace Brindle::EngineExtensions
