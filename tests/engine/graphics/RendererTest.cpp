/*
 * Checks the renderer by drawing without a window and reading single pixels back. Tests fill the
 * fixture's DrawList with rectangles or meshes in world units; PixelAt draws the list over black
 * and captures the screen. With the world's origin at the centre and y pointing up, a point (x, y)
 * lands at pixel (50 + 20x, 100 - 20y) on the fixture's screen. Beside fixed places, the tests
 * compare whole pictures, feed in extreme numbers and check how quads are joined into runs.
 */
#include "engine/base/Random.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"

#include <gtest/gtest.h>

namespace Tests {
namespace {

using namespace Engine;

constexpr Pixel kRed{255, 0, 0, 255};
constexpr Pixel kGreen{0, 255, 0, 255};
constexpr Pixel kBlue{0, 0, 255, 255};
constexpr Pixel kWhitePixel{255, 255, 255, 255};
constexpr Pixel kBlackPixel{0, 0, 0, 255};

/// A screen of 100 x 200 pixels: 20 pixels are one world unit.
class RendererTest : public testing::Test {
protected:
    void AddRect(const std::shared_ptr<Texture>& texture, Rect area, const Color& color = kWhite) {
        // Corners go from the lower left over the upper left and upper right to the lower right.
        // The second texture coordinate grows upwards with y, so 1 is the picture's upper edge.
        list.AddQuad(texture, {{{area.Min(), color, {0, 0}},
                                {{area.x, area.MaxY()}, color, {0, 1}},
                                {area.Max(), color, {1, 1}},
                                {{area.MaxX(), area.y}, color, {1, 0}}}});
    }
    /// A place on the screen, counted from its upper left corner.
    Pixel PixelAt(int x, int y) {
        // Draws anew on each call, so changes to the list, its textures or the screen's size show
        // in the next pixel asked for. Captured rows start at the top.
        renderer->Draw(list, kBlack);
        return renderer->Capture()->Pixels()[static_cast<size_t>(y * renderer->Width() + x)];
    }

    std::unique_ptr<Renderer> renderer = Renderer::CreateHeadless(100, 200);
    DrawList list;
};

TEST_F(RendererTest, TheWorldsOriginIsTheScreensCentreAndYPointsUp) {
    // Covers x from 0 to 1 and y from 4 to 5, which is columns 50 to 69 and rows 0 to 19. The
    // places checked lie just inside and just outside these edges.
    AddRect(nullptr, {0, 4, 1, 1}, {1, 0, 0, 1});
    EXPECT_EQ(PixelAt(50, 0), kRed);
    EXPECT_EQ(PixelAt(69, 19), kRed);
    EXPECT_EQ(PixelAt(49, 0), kBlackPixel);
    EXPECT_EQ(PixelAt(70, 19), kBlackPixel);
    EXPECT_EQ(PixelAt(50, 20), kBlackPixel);
}

TEST_F(RendererTest, TexturesStandUpright) {
    const auto texture = Texture::FromPixels(2, 2, {kRed, kGreen, kBlue, kWhitePixel});
    AddRect(texture, {-2, -2, 4, 4});
    // The picture covers columns 10 to 89 and rows 60 to 139. Places near its corners show one
    // texture pixel unmixed, and the first one given belongs at the upper left.
    EXPECT_EQ(PixelAt(15, 65), kRed);
    EXPECT_EQ(PixelAt(85, 65), kGreen);
    EXPECT_EQ(PixelAt(15, 135), kBlue);
    EXPECT_EQ(PixelAt(85, 135), kWhitePixel);
}

TEST_F(RendererTest, PicturesOfTheirOwnSizeStaySharpBetweenPixels) {
    std::vector<Pixel> pixels;
    // Adding the row number shifts every other row by one. With an even width of 20, i alone would
    // give upright stripes and hide errors between rows.
    for (int i = 0; i < 20 * 20; ++i)
        pixels.push_back((i + i / 20) % 2 ? kRed : kBlue);
    // On the screen this is 20.2 by 19.8 pixels, starting at column 50.34 and row 80.44. It has to
    // settle on columns 50 to 69 and rows 80 to 99, each pixel copied unmixed.
    AddRect(Texture::FromPixels(20, 20, pixels), {0.017f, -0.012f, 1.01f, 0.99f});
    renderer->Draw(list, kBlack);
    const auto screen = renderer->Capture();
    for (size_t y = 0; y < 20; ++y)
        for (size_t x = 0; x < 20; ++x)
            ASSERT_EQ(screen->Pixels()[(80 + y) * 100 + 50 + x], pixels[y * 20 + x]) << x << ", " << y;
}

TEST_F(RendererTest, NeighboursLeaveNoGap) {
    // Each strip is 10.6 pixels wide, so most seams fall inside a pixel; a gap there would let the
    // black ground through. The strips reach from column 2 to about 97, and the check stays a
    // little inside.
    for (int i = 0; i < 9; ++i)
        AddRect(nullptr, {-2.4f + static_cast<float>(i) * 0.53f, -1, 0.53f, 2});
    for (int x = 3; x < 96; ++x)
        ASSERT_EQ(PixelAt(x, 100), kWhitePixel) << x;
}

TEST_F(RendererTest, ClipsCutOffWhatLiesOutsideAllOfThem) {
    list.PushClip({-1, -1, 2, 2});
    // Clips add up: this one reaches to 5, but within the first only x and y from 0 to 1 remain,
    // which is columns 50 to 69 and rows 80 to 99.
    list.PushClip({0, 0, 5, 5});
    AddRect(nullptr, {-2, -2, 4, 4}, {1, 0, 0, 1});
    list.PopClip();
    AddRect(nullptr, {-1, -1, 0.5f, 0.5f}, {0, 1, 0, 1});
    // A clip of negative size lets nothing through. Otherwise the white rectangle that follows
    // would cover the red and green ones.
    list.PushClip({3, 3, -1, -1});
    AddRect(nullptr, {-5, -5, 10, 10});
    list.PopClip();
    list.PopClip();
    EXPECT_EQ(PixelAt(50, 99), kRed);
    EXPECT_EQ(PixelAt(69, 80), kRed);
    EXPECT_EQ(PixelAt(70, 80), kBlackPixel);
    EXPECT_EQ(PixelAt(49, 99), kBlackPixel);
    EXPECT_EQ(PixelAt(31, 119), kGreen);
}

TEST_F(RendererTest, ColoursAreMixedByAlpha) {
    AddRect(nullptr, {-1, -1, 2, 2});
    // The white texture is coloured by the corners' half-transparent red. Over white, red stays
    // 255 while green falls to about half, 127.
    AddRect(Texture::FromPixels(1, 1, {kWhitePixel}), {-1, -1, 2, 2}, {1, 0, 0, 0.5f});
    const Pixel mixed = PixelAt(50, 100);
    EXPECT_EQ(mixed.r, 255);
    EXPECT_NEAR(mixed.g, 127, 2);
}

TEST_F(RendererTest, ChangedTexturesAndListsAreShown) {
    const auto texture = Texture::FromPixels(1, 1, {kRed});
    AddRect(texture, {-1, -1, 2, 2});
    EXPECT_EQ(PixelAt(50, 100), kRed);
    // The list isn't touched here, so the renderer itself has to notice new pixels in a texture it
    // has already drawn, and below a new size as well.
    texture->SetPixels(1, 1, {kGreen});
    EXPECT_EQ(PixelAt(50, 100), kGreen);
    texture->SetPixels(2, 2, std::vector<Pixel>(4, kBlue));
    EXPECT_EQ(PixelAt(50, 100), kBlue);
    AddRect(nullptr, {-1, -1, 2, 2});
    EXPECT_EQ(PixelAt(50, 100), kWhitePixel);
    // The screen still shows ten world units from top to bottom, so a unit is now 10 pixels and
    // the rectangle covers columns 15 to 34.
    renderer->Resize(50, 100);
    EXPECT_EQ(PixelAt(25, 50), kWhitePixel);
    EXPECT_EQ(PixelAt(10, 50), kBlackPixel);
}

TEST_F(RendererTest, LargeTurnedAndShadedPicturesAreDrawn) {
    renderer->Resize(1080, 1920);
    const auto texture = Texture::FromPixels(1080, 1440, std::vector<Pixel>(1080 * 1440, kGreen));
    list.AddQuad(
        texture,
        {{{{-2, -3}, kWhite, {0, 0}}, {{-3, 3}, kWhite, {0, 1}}, {{2, 4}, kWhite, {1, 1}}, {{3, -2}, kWhite, {1, 0}}}});
    EXPECT_EQ(PixelAt(540, 960), kGreen);
    // At 192 pixels to a unit this is about (-2.79, -2.81) in the world, left of the turned edge,
    // which stands near x = -2.03 there.
    EXPECT_EQ(PixelAt(5, 1500), kBlackPixel);
    for (const Color& lowerRight : {kBlack, kWhite}) { // from top to bottom, and over a corner
        list.Clear();
        list.AddQuad(texture, {{{{-3, -5}, kBlack, {0, 0}},
                                {{-3, 5}, kWhite, {0, 1}},
                                {{3, 5}, kWhite, {1, 1}},
                                {{3, -5}, lowerRight, {1, 0}}}});
        // The pixel stands at y = 2.5, three quarters of the way up from -5 to 5, and 0.75 * 255
        // is 191. It lies in the triangle of the first three corners, so the lower right colour
        // must not change it.
        EXPECT_NEAR(PixelAt(100, 480).g, 191, 2);
    }
}

TEST_F(RendererTest, TrianglesThatShareEdgesCoverEachPixelOnce) {
    std::vector<Vertex> fan{{{0.31f, -0.27f}, {1, 1, 1, 0.5f}, {}}};
    std::vector<std::uint32_t> indices;
    for (std::uint32_t i = 0; i < 37; ++i) {
        const float angle = static_cast<float>(i) * 6.2832f / 37;
        fan.push_back({Vector2{std::cos(angle), std::sin(angle)} * 9, {1, 1, 1, 0.5f}, {}});
        // Corner 0 is the fan's centre, and the rim is 1 to 37. The remainder closes the ring: for
        // i = 36 the last corner is 1 again.
        indices.insert(indices.end(), {0, i + 1, (i + 1) % 37 + 1});
    }
    list.AddMesh(nullptr, fan, indices);
    const Pixel half = PixelAt(0, 0);
    // Half-transparent white over black gives 128 when laid on once. A pixel covered twice along a
    // shared edge would be near 191 and a missed one 0, so the count below has to find all 20000
    // pixels alike.
    EXPECT_NEAR(half.r, 128, 1);
    EXPECT_EQ(std::ranges::count(renderer->Capture()->Pixels(), half), 100 * 200);
}

TEST_F(RendererTest, RectanglesLookAsTheirTrianglesDo) {
    Random random(3);
    std::vector<Pixel> noise(13 * 7);
    for (Pixel& pixel : noise)
        pixel = std::bit_cast<Pixel>(random.Next());
    const auto texture = Texture::FromPixels(13, 7, noise);
    for (int round = 0; round < 40; ++round) { // also mirrored, cut off, and beyond the picture
        // The reach of 4 goes beyond the screen's sides at 2.5. Texture points up to 1.2 either
        // way also lie outside the picture, which spans 0 to 1.
        const auto point = [&](float reach) {
            return Vector2{random.Range(-reach, reach), random.Range(-reach, reach)};
        };
        const Vector2 a = point(4), b = point(4), from = point(1.2f), to = point(1.2f);
        const Color tint{1, random.Value(), 1, random.Value()};
        const Vertex corners[] = {
            {a, tint, from}, {{a.x, b.y}, tint, {from.x, to.y}}, {b, tint, to}, {{b.x, a.y}, tint, {to.x, from.y}}};
        const auto draw = [&](std::vector<std::uint32_t> indices) {
            list.Clear();
            list.AddMesh(texture, corners, indices);
            renderer->Draw(list, kBlack);
            // The lambda returns a copy of the pixels, so they outlive the captured picture.
            return renderer->Capture()->Pixels();
        };
        // Both orders cover the same rectangle, cut along one diagonal or the other. As the tint
        // is the same at every corner and the texture points form a rectangle too, the cut must
        // not show. Green is compared because the tint varies it.
        const auto fast = draw({0, 1, 2, 2, 3, 0}), plain = draw({1, 2, 3, 3, 0, 1});
        for (size_t i = 0; i < fast.size(); ++i)
            ASSERT_NEAR(fast[i].g, plain[i].g, 8) << "round " << round << ", pixel " << i;
    }
}

TEST_F(RendererTest, NoNumbersLeadOutsideTheMemory) {
    constexpr float kInfinity = std::numeric_limits<float>::infinity();
    // Tiny, huge, infinite and undefined numbers are mixed with ordinary ones. Nothing is compared
    // afterwards: the test passes if every round is drawn without a crash.
    const float numbers[] = {0, 1, -1, 0.3f, 2.5f, -4.9f, 1e-30f, 1e9f, -1e30f, kInfinity, -kInfinity, std::nanf("")};
    Random random(5);
    const auto any = [&] { return numbers[random.Next() % std::size(numbers)]; };
    const auto texture = Texture::FromPixels(3, 2, std::vector<Pixel>(6, kRed));
    for (int round = 0; round < 1500; ++round) {
        list.Clear();
        // Every third round takes a clip of such numbers; the others keep one larger than the
        // screen, so that it doesn't hide the quad.
        list.PushClip(round % 3 ? Rect{-9, -9, 18, 18} : Rect{any(), any(), any(), any()});
        const Vertex a{{any(), any()}, {any(), 1, 1, any()}, {any(), any()}},
            b{{any(), any()}, a.color, {any(), any()}};
        const Vertex left{{a.position.x, b.position.y}, a.color, {a.uv.x, b.uv.y}};
        // Odd rounds have one colour at all corners, even ones shade towards white at this corner,
        // so flat and shaded quads are both drawn.
        const Vertex right{{b.position.x, a.position.y}, round % 2 ? a.color : kWhite, {b.uv.x, a.uv.y}};
        list.AddQuad(round % 5 ? texture : nullptr, {a, left, b, right});
        renderer->Draw(list, kBlack);
    }
}

TEST_F(RendererTest, RunsJoinWhatHasOneTextureAndClip) {
    const auto texture = Texture::FromPixels(1, 1, {kRed});
    for (int i = 0; i < 3; ++i)
        AddRect(texture, {0, 0, 1, 1});
    AddRect(nullptr, {0, 0, 1, 1});
    list.PushClip({0, 0, 1, 1});
    AddRect(nullptr, {0, 0, 1, 1});
    // The three textured quads join into one run of 3 * 6 = 18 indices. The quad without a texture
    // starts a second run, and the new clip a third, although its texture is the same as before.
    ASSERT_EQ(list.Runs().size(), 3u);
    EXPECT_EQ(list.Runs()[0].indexCount, 18u);
}

} // namespace
} // namespace Tests
