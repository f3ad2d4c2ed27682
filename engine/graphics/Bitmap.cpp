/*
 * Resizes, blurs and recolours bitmaps of four 8-bit channels. Resizing and blurring share one
 * path: `AddTo` gathers pixels into float rows with colours multiplied by alpha, the weighting
 * happens there, and `ToPixel` divides the alpha out again. That keeps the colours of transparent
 * pixels from bleeding into visible ones. Resizing takes its weights per axis from `SharesOf`, and
 * blurring runs a sliding average along rows and columns.
 */
#include "engine/graphics/Bitmap.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {
namespace {

/// Which source pixels make one pixel of the result, and how much of each.
struct Share {
    // `weights[k]` belongs to source pixel `first + k`; the weights add up to 1.
    int first;
    std::vector<float> weights;
};

/// Areas when the picture shrinks, a straight line between neighbours when it grows.
std::vector<Share> SharesOf(int from, int to) {
    const float step = static_cast<float>(from) / static_cast<float>(to);
    const float reach = std::max(step, 1.0f);
    std::vector<Share> shares;
    shares.reserve(static_cast<size_t>(to));
    for (int i = 0; i < to; ++i) {
        // The middle of result pixel `i`, measured in source pixels. Shrinking 4 to 2, pixel 0 has
        // its centre at 1 and weighs the sources 1, 1, 0, which become 0.5, 0.5, 0. Growing 2 to
        // 4, pixel 1 has its centre at 0.75 and takes 0.75 and 0.25.
        const float center = (static_cast<float>(i) + 0.5f) * step;
        const int first = std::max(0, static_cast<int>(std::floor(center - reach)));
        const int end = std::min(from, static_cast<int>(std::ceil(center + reach)));
        Share share{first, {}};
        float sum = 0;
        for (int k = first; k < end; ++k) {
            const float distance = std::abs(static_cast<float>(k) + 0.5f - center);
            const float weight =
                step > 1 ? std::clamp(step / 2 + 0.5f - distance, 0.0f, 1.0f) : std::max(0.0f, 1 - distance);
            share.weights.push_back(weight);
            sum += weight;
        }
        // At the border a neighbour is missing: growing 2 to 4, pixel 0 gets only 0.75 from its
        // source, which this raises to 1 so that edges don't darken.
        for (float& weight : share.weights)
            weight /= sum;
        shares.push_back(std::move(share));
    }
    return shares;
}

/// One row of red, green, blue and alpha, the colours multiplied with alpha.
using Row = std::vector<float>;

void AddTo(Row& row, const Pixel* pixels, float weight, bool isOpaque) {
    // Reads the pixels as plain bytes, so `Pixel` must be exactly r, g, b, a in this order. The
    // size of `row` decides how many pixels are read.
    const auto* channels = reinterpret_cast<const std::uint8_t*>(pixels);
    // With alpha at 255 the multiplication and the division by 255 cancel out, so the channels are
    // added directly.
    if (isOpaque) {
        for (size_t i = 0; i < row.size(); ++i)
            row[i] += weight * static_cast<float>(channels[i]);
        return;
    }
    for (size_t i = 0; i < row.size(); i += 4) {
        const float alpha = weight * static_cast<float>(channels[i + 3]);
        for (size_t k = 0; k < 3; ++k)
            row[i + k] += alpha * static_cast<float>(channels[i + k]) / 255;
        row[i + 3] += alpha;
    }
}

Pixel ToPixel(const float* channels) {
    const float alpha = channels[3];
    // Such an alpha would round to 0; leaving here also avoids dividing by zero.
    if (alpha < 0.5f)
        return {};
    // Undoes the multiplication: full red at alpha 128 is stored as 128, and 128 * 255 / 128 gives
    // 255 again.
    const float scale = alpha > 254.5f ? 1 : 255 / alpha;
    const auto byte = [](float value) { return static_cast<std::uint8_t>(std::min(value + 0.5f, 255.0f)); };
    return {byte(channels[0] * scale), byte(channels[1] * scale), byte(channels[2] * scale), byte(alpha)};
}

/// Replaces each pixel of a line by the average of its neighbourhood.
void AverageLine(std::vector<float>& channels, size_t start, size_t step, int count, int reach, Row& line) {
    // `step` is the distance between neighbours in floats: 4 along a row, a whole row's length
    // down a column. Positions outside the line repeat its end pixel.
    const auto at = [&](int i) { return start + static_cast<size_t>(std::clamp(i, 0, count - 1)) * step; };
    const float share = 1 / static_cast<float>(2 * reach + 1);
    float sum[4] = {};
    for (int i = -reach; i <= reach; ++i)
        for (size_t k = 0; k < 4; ++k)
            sum[k] += channels[at(i) + k];
    // The results go to a separate line because the sliding sum still has to subtract the old
    // values.
    line.resize(static_cast<size_t>(count) * 4);
    for (int i = 0; i < count; ++i) {
        for (size_t k = 0; k < 4; ++k) {
            line[static_cast<size_t>(i) * 4 + k] = sum[k] * share;
            // Moves the window by one pixel, so the cost doesn't grow with `reach`. The values 0,
            // 0, 9 with a reach of 1 have the sums 0, 9, 18 and become 0, 3, 6.
            sum[k] += channels[at(i + reach + 1) + k] - channels[at(i - reach) + k];
        }
    }
    for (int i = 0; i < count; ++i)
        std::copy_n(&line[static_cast<size_t>(i) * 4], 4, &channels[at(i)]);
}

} // namespace

Bitmap::Bitmap(int width, int height)
    : width(width), height(height), pixels(static_cast<size_t>(width) * static_cast<size_t>(height)) {}

Bitmap::Bitmap(int width, int height, std::vector<Pixel> pixels)
    : width(width), height(height), pixels(std::move(pixels)) {}

// True for an empty bitmap as well.
bool Bitmap::IsOpaque() const {
    return std::all_of(pixels.begin(), pixels.end(), [](const Pixel& pixel) { return pixel.a == 255; });
}

Bitmap Bitmap::Greyscale() const {
    Bitmap grey = *this;
    for (Pixel& pixel : grey.pixels) {
        // The factors add up to 1000 and the 500 rounds to nearest: white stays 255, pure red
        // becomes 76.
        const auto light = static_cast<std::uint8_t>((299 * pixel.r + 587 * pixel.g + 114 * pixel.b + 500) / 1000);
        pixel = {light, light, light, pixel.a};
    }
    return grey;
}

Bitmap Bitmap::Resized(int newWidth, int newHeight) const {
    if (newWidth == width && newHeight == height)
        return *this;
    Bitmap result(newWidth, newHeight);
    // `SharesOf` divides by the new size and needs source pixels, so empty sizes end here.
    if (pixels.empty() || result.pixels.empty())
        return result;
    const bool isOpaque = IsOpaque();
    const auto columns = SharesOf(width, newWidth), rows = SharesOf(height, newHeight);
    Row row(static_cast<size_t>(width) * 4);
    Pixel* to = result.pixels.data();
    for (const Share& share : rows) {
        std::fill(row.begin(), row.end(), 0.0f);
        // First melts the source rows of this share into one row of the old width; the columns are
        // then weighed from that row alone.
        for (size_t k = 0; k < share.weights.size(); ++k)
            AddTo(row, &pixels[(static_cast<size_t>(share.first) + k) * static_cast<size_t>(width)], share.weights[k],
                  isOpaque);
        for (const Share& column : columns) {
            float channels[4] = {};
            const float* from = &row[static_cast<size_t>(column.first) * 4];
            for (const float weight : column.weights)
                for (float& channel : channels)
                    channel += weight * *from++;
            *to++ = ToPixel(channels);
        }
    }
    if (!isOpaque)
        SpreadColors(result);
    return result;
}

Bitmap Bitmap::Blurred(float radius) const {
    // Three averages in a row come close to the bell curve of a soft lens.
    const int reach = static_cast<int>(std::lround(radius / 2));
    // A radius below 1 rounds to no reach and returns an unchanged copy; a radius of 6 gives a
    // reach of 3, a window of 7 pixels.
    if (reach < 1 || pixels.empty())
        return *this;
    Row channels(pixels.size() * 4);
    // Treats the whole picture as one long row.
    AddTo(channels, pixels.data(), 1, false);
    Row line;
    const size_t rowSize = static_cast<size_t>(width) * 4;
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y)
            AverageLine(channels, static_cast<size_t>(y) * rowSize, 4, width, reach, line);
        for (int x = 0; x < width; ++x)
            AverageLine(channels, static_cast<size_t>(x) * 4, rowSize, height, reach, line);
    }
    Bitmap result(width, height);
    for (size_t i = 0; i < pixels.size(); ++i)
        result.pixels[i] = ToPixel(&channels[i * 4]);
    return result;
}

void DividePixelsByAlpha(std::span<Pixel> pixels) {
    for (Pixel& pixel : pixels) {
        // Alpha 0 leaves nothing to divide by, and 255 would change nothing.
        if (pixel.a == 0 || pixel.a == 255)
            continue;
        const unsigned a = pixel.a;
        const auto divide = [a](unsigned channel) {
            // Adding `a / 2` rounds to nearest: 64 at alpha 128 gives 128. The cap catches
            // channels larger than their alpha.
            return static_cast<std::uint8_t>(std::min((channel * 255 + a / 2) / a, 255u));
        };
        pixel = {divide(pixel.r), divide(pixel.g), divide(pixel.b), pixel.a};
    }
}

// Gives fully transparent pixels the colour of their most opaque direct neighbour and leaves their
// alpha at 0, so that later blending between pixels doesn't pull in a foreign colour. Working in
// place is fine: only neighbours with alpha above 0 are copied, and those are never changed, so
// colours travel just one pixel.
void SpreadColors(Bitmap& bitmap) {
    const int width = bitmap.width, height = bitmap.height;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            Pixel* pixel = &bitmap.pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
            if (pixel->a > 0)
                continue;
            // Stays the pixel itself when no neighbour is visible, which keeps its colour.
            const Pixel* strongest = pixel;
            const auto look = [&](bool isInside, std::ptrdiff_t offset) {
                // `isInside` is tested first, so no neighbour beyond the border is read. On equal
                // alpha the earlier one wins: left, right, above, below.
                if (isInside && pixel[offset].a > strongest->a)
                    strongest = pixel + offset;
            };
            look(x > 0, -1);
            look(x + 1 < width, 1);
            look(y > 0, -width);
            look(y + 1 < height, width);
            *pixel = {strongest->r, strongest->g, strongest->b, 0};
        }
    }
}

} // namespace Engine
