#include "engine/graphics/Renderer.h"

#include "engine/graphics/DrawList.h"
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
        list.AddQuad(texture, {{{area.Min(), color, {0, 0}},
                                {{area.x, area.MaxY()}, color, {0, 1}},
                                {area.Max(), color, {1, 1}},
                                {{area.MaxX(), area.y}, color, {1, 0}}}});
    }
    /// A place on the screen, counted from its upper left corner.
    Pixel PixelAt(int x, int y) {
        renderer->Draw(list, kBlack);
        return renderer->Capture()->Pixels()[static_cast<size_t>(y * renderer->Width() + x)];
    }

    std::unique_ptr<Renderer> renderer = Renderer::CreateHeadless(100, 200);
    DrawList list;
};

TEST_F(RendererTest, TheWorldsOriginIsTheScreensCentreAndYPointsUp) {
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
    EXPECT_EQ(PixelAt(15, 65), kRed);
    EXPECT_EQ(PixelAt(85, 65), kGreen);
    EXPECT_EQ(PixelAt(15, 135), kBlue);
    EXPECT_EQ(PixelAt(85, 135), kWhitePixel);
}

TEST_F(RendererTest, PicturesOfTheirOwnSizeStaySharpBetweenPixels) {
    std::vector<Pixel> pixels;
    for (int i = 0; i < 20 * 20; ++i)
        pixels.push_back((i + i / 20) % 2 ? kRed : kBlue);
    AddRect(Texture::FromPixels(20, 20, pixels), {0.017f, -0.012f, 1.01f, 0.99f});
    renderer->Draw(list, kBlack);
    const auto screen = renderer->Capture();
    for (size_t y = 0; y < 20; ++y)
        for (size_t x = 0; x < 20; ++x)
            ASSERT_EQ(screen->Pixels()[(80 + y) * 100 + 50 + x], pixels[y * 20 + x]) << x << ", " << y;
}

TEST_F(RendererTest, NeighboursLeaveNoGap) {
    for (int i = 0; i < 9; ++i)
        AddRect(nullptr, {-2.4f + static_cast<float>(i) * 0.53f, -1, 0.53f, 2});
    for (int x = 3; x < 96; ++x)
        ASSERT_EQ(PixelAt(x, 100), kWhitePixel) << x;
}

TEST_F(RendererTest, ClipsCutOffWhatLiesOutsideAllOfThem) {
    list.PushClip({-1, -1, 2, 2});
    list.PushClip({0, 0, 5, 5});
    AddRect(nullptr, {-2, -2, 4, 4}, {1, 0, 0, 1});
    list.PopClip();
    AddRect(nullptr, {-1, -1, 0.5f, 0.5f}, {0, 1, 0, 1});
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
    AddRect(Texture::FromPixels(1, 1, {kWhitePixel}), {-1, -1, 2, 2}, {1, 0, 0, 0.5f});
    const Pixel mixed = PixelAt(50, 100);
    EXPECT_EQ(mixed.r, 255);
    EXPECT_NEAR(mixed.g, 127, 2);
}

TEST_F(RendererTest, ChangedTexturesAndListsAreShown) {
    const auto texture = Texture::FromPixels(1, 1, {kRed});
    AddRect(texture, {-1, -1, 2, 2});
    EXPECT_EQ(PixelAt(50, 100), kRed);
    texture->SetPixels(1, 1, {kGreen});
    EXPECT_EQ(PixelAt(50, 100), kGreen);
    texture->SetPixels(2, 2, std::vector<Pixel>(4, kBlue));
    EXPECT_EQ(PixelAt(50, 100), kBlue);
    AddRect(nullptr, {-1, -1, 2, 2});
    EXPECT_EQ(PixelAt(50, 100), kWhitePixel);
    renderer->Resize(50, 100);
    EXPECT_EQ(PixelAt(25, 50), kWhitePixel);
    EXPECT_EQ(PixelAt(10, 50), kBlackPixel);
}

TEST_F(RendererTest, DrawsIntoATextureOnClearGround) {
    AddRect(nullptr, {-5, -5, 5, 10}, {1, 0.5f, 0, 0.5f});
    const auto picture = renderer->DrawToTexture(list, 40, 40);
    ASSERT_EQ(picture->Size(), (Vector2{40, 40}));
    const Pixel drawn = picture->Pixels()[0];
    EXPECT_NEAR(drawn.r, 255, 2);
    EXPECT_NEAR(drawn.g, 128, 2);
    EXPECT_NEAR(drawn.a, 128, 2);
    EXPECT_EQ(picture->Pixels()[39].a, 0);
    EXPECT_EQ(PixelAt(99, 0), kBlackPixel) << "the screen is drawn on again";
}

TEST_F(RendererTest, RunsJoinWhatHasOneTextureAndClip) {
    const auto texture = Texture::FromPixels(1, 1, {kRed});
    for (int i = 0; i < 3; ++i)
        AddRect(texture, {0, 0, 1, 1});
    AddRect(nullptr, {0, 0, 1, 1});
    list.PushClip({0, 0, 1, 1});
    AddRect(nullptr, {0, 0, 1, 1});
    ASSERT_EQ(list.Runs().size(), 3u);
    EXPECT_EQ(list.Runs()[0].indexCount, 18u);
}

} // namespace
} // namespace Tests
