/*
 * Builds a blurred image from template text, gives it a picture with one sharp edge and looks at
 * the texture that comes out of the blur. The grey pixels in the middle row measure its strength,
 * since the source has none. Other checks cover the size of the result and what happens without a
 * picture or a canvas.
 */
#include "tests/engine/ui/UiTest.h"

#include "framework/ui/gestures/StaticBlurredImage.h"

#include "engine/graphics/Texture.h"

using namespace Engine;
using Brindle::UIComponents::StaticBlurredImage;

namespace {

/// Left half black, right half white.
std::shared_ptr<Texture> MakePicture(int width, int height) {
    Bitmap bitmap(width, height);
    for (size_t i = 0; i < bitmap.pixels.size(); ++i) {
        // The remainder is the column: in a picture 8 wide, columns 0 to 3 are black and 4 to 7
        // white, so each row has a single edge in the middle.
        const std::uint8_t light = static_cast<int>(i) % width < width / 2 ? 0 : 255;
        bitmap.pixels[i] = {light, light, light, 255};
    }
    return Texture::FromBitmap(std::move(bitmap));
}

class StaticBlurredImageTest : public Tests::UiTest {
protected:
    StaticBlurredImage& MakeImage(const std::string& settings) {
        // The template names this type, so it has to be registered before the text is read.
        ComponentRegistry::Current().Add<StaticBlurredImage>("StaticBlurredImage");
        return *Make("object image {\n StaticBlurredImage {\n" + settings + "}\n}\n").Get<StaticBlurredImage>();
    }
    /// How many pixels of the middle row are neither black nor white, in parts of its length.
    static float Softness(const Texture& texture) {
        const int width = texture.Width();
        int grey = 0;
        for (int x = 0; x < width; ++x) {
            const int light = texture.Pixels()[static_cast<size_t>(texture.Height() / 2 * width + x)].r;
            grey += light > 10 && light < 245;
        }
        // A share rather than a count, so that textures of different widths can be compared.
        return static_cast<float>(grey) / static_cast<float>(width);
    }
};

} // namespace

TEST_F(StaticBlurredImageTest, SizesAreDividedAndRoundedToPowersOfTwo) {
    struct Case {
        const char* rate;
        Vector2 size;
        int width = 100, height = 60;
    };
    // Half of 100 by 60 is 50 by 30, which becomes 64 by 32. An eighth of 4 by 4 would be half a
    // pixel, and a side still keeps one.
    for (const auto& [rate, size, width, height] :
         {Case{"None", {100, 60}}, Case{"x1", {128, 64}}, Case{"x2", {64, 32}}, Case{"x8", {16, 8}},
          Case{"x8", {1, 1}, 4, 4}}) {
        StaticBlurredImage& image = MakeImage("desamplingRate: " + std::string(rate) + "\n");
        image.SetTexture(MakePicture(width, height));
        image.ApplyBlur();
        EXPECT_EQ(image.GetTexture()->Size(), size) << rate;
        EXPECT_EQ(image.GetTexture(), image.CapturedTexture());
    }
}

TEST_F(StaticBlurredImageTest, BlursAsMuchAsAsked) {
    const auto blurred = [&](const std::string& settings) {
        StaticBlurredImage& image = MakeImage(settings);
        image.SetTexture(MakePicture(256, 256));
        image.ApplyBlur();
        return Softness(*image.GetTexture());
    };
    const float none = blurred("blur: 0\n"), half = blurred("blur: 0.5\n"), full = blurred("");
    EXPECT_EQ(none, 0);
    EXPECT_GT(half, 0.01f);
    EXPECT_GT(full, half * 1.5f);
    EXPECT_GT(blurred("iterations: 4\n"), full * 1.5f);
    // Both settings are out of range and have to be clamped to the values behind the full blur,
    // hence the exact comparison.
    EXPECT_EQ(blurred("blur: 5\niterations: -1\n"), full) << "no more than all, at least once";
}

TEST_F(StaticBlurredImageTest, WithoutAPictureOrACanvasNothingHappens) {
    StaticBlurredImage& image = MakeImage("");
    image.ApplyBlur();
    EXPECT_EQ(image.GetTexture(), nullptr);
    EXPECT_TRUE(Frame().Runs().empty()) << "the engine's image would be a white area";

    const auto picture = MakePicture(8, 8);
    image.SetTexture(picture);
    EXPECT_FALSE(Frame().Runs().empty());
    image.SetAlpha(0);
    EXPECT_TRUE(Frame().Runs().empty());
    // Off the canvas the blur is skipped, and the image keeps the very picture it was given.
    image.Object().SetParent(nullptr);
    image.ApplyBlur();
    EXPECT_EQ(image.GetTexture(), picture);

    image.Release();
    EXPECT_EQ(image.GetTexture(), nullptr);
}
