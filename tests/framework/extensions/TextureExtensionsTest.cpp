/*
 * Checks the scaling of textures in place, by picking single pixels and by mixing neighbours. A
 * ramp of greys serves as the source because each pixel's value tells its position, so the result
 * shows where it was read. Further tests run odd sizes and an empty texture through both ways.
 */
#include "framework/extensions/TextureExtensions.h"

#include "engine/graphics/Texture.h"

#include <gtest/gtest.h>

using namespace Brindle;
using Brindle::EngineExtensions::TextureExtensions;

namespace {

/// Greys that grow to the right and downwards.
std::shared_ptr<Texture> MakeRamp(int width, int height) {
    std::vector<Pixel> pixels;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // The largest ramp value used here is 160, at 1 by 5 pixels, so the cast to eight bits
            // does not wrap.
            const auto grey = static_cast<std::uint8_t>(10 * x + 40 * y);
            pixels.push_back({grey, grey, grey, 255});
        }
    return Texture::FromPixels(width, height, std::move(pixels));
}

std::vector<int> Greys(const Texture& texture) {
    // Red is enough, as the ramp gives its three colours the same value.
    std::vector<int> greys;
    for (const Pixel& pixel : texture.Pixels())
        greys.push_back(pixel.r);
    return greys;
}

} // namespace

TEST(TextureExtensions, ScalesByTakingOrMixingPixels) {
    const auto point = MakeRamp(4, 4);
    TextureExtensions::ScalePoint(*point, 2, 2);
    // Halving steps by two pixels: columns 0 and 2 give 0 and 20, and row 2 adds 80.
    EXPECT_EQ(Greys(*point), (std::vector{0, 20, 80, 100}));

    const auto bilinear = MakeRamp(4, 4);
    TextureExtensions::ScaleBilinear(*bilinear, 2, 2);
    // The step is (4 - 1) / 2 = 1.5 pixels, so the second column mixes 10 and 20 into 15, and the
    // second row gives 60.
    EXPECT_EQ(Greys(*bilinear), (std::vector{0, 15, 60, 75}));
}

TEST(TextureExtensions, StaysInsideItsSourceWhateverTheSizes) {
    // Sources one pixel wide or high have no neighbour to mix with, and 64 enlarges each of them
    // far beyond its size.
    for (const auto& [width, height] : {std::pair(1, 1), std::pair(1, 5), std::pair(5, 1), std::pair(5, 3)})
        for (const int size : {1, 2, 7, 64}) {
            const auto point = MakeRamp(width, height), bilinear = MakeRamp(width, height);
            TextureExtensions::ScalePoint(*point, size, size);
            TextureExtensions::ScaleBilinear(*bilinear, size, size);
            EXPECT_EQ(point->Width(), size);
            EXPECT_EQ(Greys(*point).front(), 0);
            EXPECT_EQ(Greys(*bilinear).size(), static_cast<size_t>(size * size));
        }
    // A texture without pixels has nothing to read from and is expected to stay empty, not to grow
    // to the size asked for.
    const auto nothing = MakeRamp(0, 0);
    TextureExtensions::ScalePoint(*nothing, 2, 2);
    TextureExtensions::ScaleBilinear(*nothing, 2, 2);
    EXPECT_EQ(nothing->Width(), 0);
}
