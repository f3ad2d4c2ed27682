/*
 * Works out runs of pixels in groups of four, held in vectors. `ForEachFour` asks a callable for
 * four results at a time, stores them, and treats the last one to three apart. Blending and
 * tinting widen the 8-bit channels with `Wide`, multiply by factors of 0 to 256 and come back
 * through `Narrow`. `Neighbours` turns places in a picture into indices inside it and weights for
 * `Between`.
 */
#include "engine/graphics/Spans.h"

#include <bit>
#include <cstring>

namespace Engine::Spans {
namespace {

// The compiler turns these into the processor's vector instructions, whichever it has.
using Four = std::uint32_t __attribute__((vector_size(16))); // pixels
using Halves = std::uint16_t __attribute__((vector_size(16)));
using Ints = std::int32_t __attribute__((vector_size(16)));
using Floats = float __attribute__((vector_size(16)));

// The shifts and masks below expect red in the lowest byte of a pixel and alpha in the highest.
static_assert(std::endian::native == std::endian::little);
constexpr std::uint32_t kAlpha = 0xFF000000;
constexpr Floats kSteps{0, 1, 2, 3};

/// Four pixels with room to multiply.
struct Wide {
    Halves redBlue;
    Halves greenAlpha;

    explicit Wide(Four pixels) : redBlue(Halves(pixels) & 0xFF), greenAlpha(Halves(pixels) >> 8) {}
};

/// From channels that are 256 times too large.
Four Narrow(Halves redBlue, Halves greenAlpha) { return Four((redBlue + 128) >> 8 | ((greenAlpha + 128) & 0xFF00)); }

/// `way` is 0 to 256 for each pixel.
Four Between(Four from, Four to, Four way) {
    const Wide a(from), b(to);
    // The two weights add up to 256, so a sum is at most 255 * 256 = 65280 and fits 16 bits even
    // with the 128 for rounding. Halfway from 0 to 255 gives (255 * 128 + 128) >> 8 = 128.
    const Halves much = Halves(way | way << 16), rest = 256 - much;
    return Narrow(a.redBlue * rest + b.redBlue * much, a.greenAlpha * rest + b.greenAlpha * much);
}

// Adding its top bit stretches a tint to 0 to 256: 255 becomes 256 and leaves the channel as it
// was.
Four Tinted(Four pixels, Four tints) {
    const Wide a(pixels), b(tints);
    return Narrow(a.redBlue * (b.redBlue + (b.redBlue >> 7)), a.greenAlpha * (b.greenAlpha + (b.greenAlpha >> 7)));
}

// The pixel's alpha becomes the weight and its alpha channel 255, so the result comes out
// multiplied with alpha.
Four Over(Four ground, Four pixels) { return Between(ground, pixels | kAlpha, (pixels >> 24) + (pixels >> 31)); }

Four Repeated(Pixel pixel) { return Four{} + std::bit_cast<std::uint32_t>(pixel); }

// `count` is 1 to 4. With fewer than four, nothing behind the last pixel is read; the fourth lane
// stays 0, as `ForEachFour` doesn't store it then.
Four Load(const Pixel* from, size_t count) {
    Four pixels{};
    if (count == 4)
        std::memcpy(&pixels, from, sizeof pixels);
    else
        for (size_t i = 0; i < 3; ++i)
            pixels[i] = std::bit_cast<std::uint32_t>(from[std::min(i, count - 1)]);
    return pixels;
}

Four Gather(const Pixel* from, Ints at) {
    const auto one = [&](int i) { return std::bit_cast<std::uint32_t>(from[at[i]]); };
    return Four{one(0), one(1), one(2), one(3)};
}

/// Writes what `make(index, count)` gives for each four pixels, and for the fewer that are left.
template <class Make>
void ForEachFour(std::span<Pixel> to, const Make& make) {
    size_t i = 0;
    for (; i + 4 <= to.size(); i += 4) {
        Four pixels;
        [[clang::always_inline]] pixels = make(i, 4);
        std::memcpy(static_cast<void*>(&to[i]), &pixels, sizeof pixels);
    }
    if (i == to.size())
        return;
    const Four rest = make(i, to.size() - i);
    for (size_t k = 0; k < 3 && i + k < to.size(); ++k)
        to[i + k] = std::bit_cast<Pixel>(std::uint32_t(rest[k]));
}

// Each place comes from its index, not from the place before, so rounding errors don't add up.
Floats Walk(float start, float step, size_t index) {
    return start + (kSteps + static_cast<float>(static_cast<int>(index))) * step;
}

/// What is no number becomes 0.
Floats Clamped(Floats numbers, float most) {
    // A comparison with NaN is false, so NaN becomes 0 here; the next line alone would turn it
    // into `most`.
    numbers = numbers > 0 ? numbers : Floats{};
    return numbers < most ? numbers : Floats{} + most;
}

/// The pixels on both sides of four places along one axis of a picture.
struct Neighbours {
    Ints first;
    Ints hasNext; // all bits set where there is one
    Four way;

    Neighbours(Floats places, int size) {
        // Place 2.75 of size 4 gives first 2, way 192 and a next one; from 3 on it is first 3, way
        // 0 and none.
        places = Clamped(places, static_cast<float>(size - 1));
        first = __builtin_convertvector(places, Ints);
        way = Four(__builtin_convertvector((places - __builtin_convertvector(first, Floats)) * 256, Ints));
        first = first < size ? first : Ints{} + (size - 1); // floats are coarser than the largest sizes
        hasNext = first < size - 1;
    }
};

} // namespace

void Fill(std::span<Pixel> to, Pixel color) {
    ForEachFour(to, [colors = Repeated(color)](size_t, size_t) { return colors; });
}

void Cover(std::span<Pixel> to, Pixel color) {
    const Four colors = Repeated(color);
    if (color.a == 255)
        Fill(to, color);
    else if (color.a > 0)
        ForEachFour(to, [=](size_t i, size_t count) { return Over(Load(&to[i], count), colors); });
}

void Blend(std::span<Pixel> to, const Pixel* from, Pixel tint) {
    const Four tints = Repeated(tint);
    if (tint == kUntinted)
        ForEachFour(to, [=](size_t i, size_t count) { return Over(Load(&to[i], count), Load(from + i, count)); });
    else
        ForEachFour(to, [=](size_t i, size_t count) {
            return Over(Load(&to[i], count), Tinted(Load(from + i, count), tints));
        });
}

void Shade(std::span<Pixel> pixels, const Color& first, const Color& last) {
    // The 2 keeps a single pixel from dividing by 0. From 0 to 1 over five pixels the factors are
    // 0, 64, 128, 191 and 255.
    const float step = 255 / static_cast<float>(std::max<size_t>(pixels.size(), 2) - 1);
    ForEachFour(pixels, [=](size_t i, size_t count) {
        const auto channel = [=](float from, float to) {
            return Four(__builtin_convertvector(Clamped(Walk(from * 255 + 0.5f, (to - from) * step, i), 255), Ints));
        };
        return Tinted(Load(&pixels[i], count), channel(first.r, last.r) | channel(first.g, last.g) << 8 |
                                                   channel(first.b, last.b) << 16 | channel(first.a, last.a) << 24);
    });
}

void Sample(std::span<Pixel> to, const Bitmap& picture, Vector2 start, Vector2 step) {
    ForEachFour(
        to, [=, pixels = picture.pixels.data(), width = picture.width, height = picture.height](size_t i, size_t) {
            const Neighbours x(Walk(start.x, step.x, i), width), y(Walk(start.y, step.y, i), height);
            // At the last row or column the masks give 0, so a pixel is mixed with itself.
            // Clamping also keeps the unused lanes of a short end inside the picture.
            const Ints above = y.first * width + x.first, below = above + (y.hasNext & width), right = x.hasNext & 1;
            return Between(Between(Gather(pixels, above), Gather(pixels, above + right), x.way),
                           Between(Gather(pixels, below), Gather(pixels, below + right), x.way), y.way);
        });
}

void Stretch(std::span<Pixel> to, std::span<const Pixel> row, float start, float step) {
    ForEachFour(to, [=](size_t i, size_t) {
        const Neighbours x(Walk(start, step, i), static_cast<int>(row.size()));
        return Between(Gather(row.data(), x.first), Gather(row.data(), x.first + (x.hasNext & 1)), x.way);
    });
}

void Mix(std::span<Pixel> to, const Pixel* from, const Pixel* next, float way) {
    // `way` must lie within 0 to 1, or the 16-bit products wrap; 1 becomes 256 and gives `next`
    // exactly.
    const Four ways = Four{} + static_cast<std::uint32_t>(way * 256);
    ForEachFour(to,
                [=](size_t i, size_t count) { return Between(Load(from + i, count), Load(next + i, count), ways); });
}

} // namespace Engine::Spans
