/*
 * Builds textures from raw pixels, PNG and JPEG bytes and SVG text, then checks the pixels and
 * sizes that come back. Most tests go through ForWidth, which answers with a texture and an
 * isFinal flag: a size may be there already, be drawn at once, or be replaced by a smaller one
 * until background work has made it. Tests that depend on frames move a ManualClock by hand, and
 * those that depend on background work call WaitFor.
 */
#include "engine/assets/Background.h"
#include "engine/base/Clock.h"
#include "engine/base/Exception.h"
#include "engine/base/Files.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>

namespace Tests {
namespace {

using namespace Engine;

constexpr Pixel kRed{255, 0, 0, 255};
constexpr Pixel kHalfBlue{0, 0, 255, 128};
constexpr Pixel kClearPixel{};

// The left half is opaque orange and the right half is clear, so the border lies at half of
// whatever width is drawn.
constexpr const char* kDisc = R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20">
    <rect width="20" height="20" fill="#ff8000"/></svg>)";

TEST(TextureTest, PngKeepsEveryPixel) {
    // The pixel {1, 2, 3, 4} catches a detour through colours multiplied by alpha: 3 * 4 / 255
    // rounds to 0 and could not be restored.
    const std::vector<Pixel> pixels{kRed, kHalfBlue, kClearPixel, {1, 2, 3, 4}, {9, 8, 7, 255}, kRed};
    const auto copy = Texture::FromFile(Texture::FromPixels(3, 2, pixels)->ToPng());
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->Size(), (Vector2{3, 2}));
    EXPECT_EQ(copy->Pixels(), pixels);
}

TEST(TextureTest, ReadsPhotographs) {
    const std::string bytes = *ReadWholeFile("tests/engine/graphics/red.jpg");
    const auto photograph = Texture::FromFile(bytes);
    ASSERT_TRUE(photograph);
    ASSERT_EQ(photograph->Size(), (Vector2{8, 4}));
    // Index 12 is column 4 of row 1, as 1 * 8 + 4. JPEG is lossy, hence the tolerance of 4, and it
    // stores no alpha, so that must be exactly 255.
    const Pixel middle = photograph->Pixels()[12];
    EXPECT_NEAR(middle.r, 255, 4);
    EXPECT_NEAR(middle.g, 32, 4);
    EXPECT_NEAR(middle.b, 16, 4);
    EXPECT_EQ(middle.a, 255);
    EXPECT_FALSE(Texture::FromFile(bytes.substr(0, 200)));
}

TEST(TextureTest, DamagedFilesGiveNone) {
    const std::string png = Texture::FromPixels(8, 8, std::vector<Pixel>(64, kRed))->ToPng();
    std::string huge = png;
    // Bytes 16 and 20 of a PNG are the highest bytes of its big-endian width and height, so 8
    // becomes 0x7f000008, about two thousand million.
    huge[16] = huge[20] = 0x7f; // a width and height that no memory holds
    // The SVG cut at 60 characters ends inside its height attribute. The last one is well formed,
    // but 90000 x 90000 pixels of four bytes would take 32.4 GB.
    for (const std::string& bytes :
         {std::string(), std::string("no picture"), png.substr(0, png.size() / 2), huge,
          std::string(kDisc).substr(0, 60),
          std::string("<svg xmlns='http://www.w3.org/2000/svg' width='90000' height='90000'/>")})
        EXPECT_FALSE(Texture::FromFile(bytes));
}

TEST(TextureTest, PixelsMustFillTheSize) {
    EXPECT_THROW(Texture::FromPixels(3, 2, std::vector<Pixel>(5)), ArgumentException);
    // The product of -1 and -5 is 5, which matches the number of pixels, so comparing the product
    // alone would let this through.
    EXPECT_THROW(Texture::FromPixels(-1, -5, std::vector<Pixel>(5)), ArgumentException);
}

TEST(TextureTest, VectorArtIsDrawnForEachSizeOnTheScreen) {
    const auto art = Texture::FromFile(kDisc);
    ASSERT_TRUE(art);
    EXPECT_EQ(art->Size(), (Vector2{40, 20}));
    EXPECT_EQ(art->ForWidth(40).texture, art);
    const auto large = art->ForWidth(400).texture;
    EXPECT_EQ(large->Size(), (Vector2{400, 200}));
    // The drawing is ten times its own size here, so orange fills columns 0 to 199 of the top row.
    // A 40 pixel picture merely stretched would blur this border.
    EXPECT_EQ(large->Pixels()[199], (Pixel{255, 128, 0, 255}));
    EXPECT_EQ(large->Pixels()[201].a, 0);
    EXPECT_EQ(art->ForWidth(400).texture, large);
    EXPECT_EQ(art->ForWidth(9).texture->Width(), 9) << "one picture in two sizes on one screen";
}

TEST(TextureTest, AGrowingPictureIsNotDrawnInEveryFrame) {
    ManualClock clock;
    const auto art = Texture::FromFile(kDisc);
    std::vector<std::shared_ptr<Texture>> drawn;
    for (int width = 100; width <= 400; width += 10) {
        clock.Advance(0.016);
        const auto shown = art->ForWidth(static_cast<float>(width)).texture;
        // Whole numbers express "at least nine tenths as wide as asked": at a width of 400 the
        // texture must have 360 pixels or more.
        EXPECT_GE(shown->Width() * 10, width * 9);
        if (std::find(drawn.begin(), drawn.end(), shown) == drawn.end())
            drawn.push_back(shown);
    }
    EXPECT_LE(drawn.size(), 6u);
    // The width now stays the same for 0.16 seconds. ForWidth must be called in these frames too,
    // as its calls are what tell the texture which size is wanted.
    for (int frame = 0; frame < 10; ++frame) {
        clock.Advance(0.016);
        art->ForWidth(400);
    }
    EXPECT_EQ(art->ForWidth(400).texture->Width(), 400) << "at rest it is sharp";
}

// Runs background work and then what it has posted to the main thread, for up to ten rounds,
// because one round may start work for the next. The condition is tested first, and where it calls
// ForWidth, that call is also what asks for the size.
template <class Condition>
void WaitFor(const Condition& isOver) {
    for (int tries = 0; tries < 10 && !isOver(); ++tries) {
        Background::Finish();
        MainThread::RunPosted();
    }
    // A failed ASSERT leaves only this function, so the calling test goes on after it.
    ASSERT_TRUE(isOver());
}

TEST(TextureTest, LargeSizesAreMadeInTheBackground) {
    const auto screen = Renderer::CreateHeadless(540, 960);
    const auto loading = Texture::FromFileAsync(R"(<svg xmlns="http://www.w3.org/2000/svg" width="1080" height="1920">
        <rect width="1080" height="1920" fill="#f00"/></svg>)");
    WaitFor([&] { return loading.IsOver(); });
    const auto art = loading.Result();
    const auto standIn = art->ForWidth(700);
    EXPECT_FALSE(standIn.isFinal);
    EXPECT_EQ(standIn.texture->Width(), 540) << "what the load has made for the screen";
    WaitFor([&] { return art->ForWidth(700).isFinal; });
    EXPECT_EQ(art->ForWidth(700).texture->Pixels().back(), kRed);

    const auto unprepared = Texture::FromFile(kDisc);
    EXPECT_LT(unprepared->ForWidth(700).texture->Width(), 300) << "the first frame doesn't wait either";
    WaitFor([&] { return unprepared->ForWidth(700).isFinal; });

    const auto damaged = Texture::FromFileAsync("<svg");
    WaitFor([&] { return damaged.IsOver(); });
    EXPECT_FALSE(damaged.Result());
}

TEST(TextureTest, ManySmallPicturesAreNotAllMadeInOneFrame) {
    ManualClock clock;
    clock.Advance(0.016);
    std::vector<std::shared_ptr<Texture>> icons;
    int made = 0;
    for (int i = 0; i < 10; ++i) {
        icons.push_back(Texture::FromFile(kDisc));
        // The clock stands still throughout the loop, so all ten requests fall into one frame.
        // Only three may be final at once; the other seven have to come from the rounds of
        // WaitFor.
        made += icons.back()->ForWidth(300).isFinal;
    }
    EXPECT_EQ(made, 3);
    for (const auto& icon : icons)
        WaitFor([&] { return icon->ForWidth(300).isFinal; });
}

TEST(TextureTest, LargeSizesGoThatWereShownLongAgo) {
    const auto screen = Renderer::CreateHeadless(240, 240);
    ManualClock clock;
    std::vector<std::shared_ptr<Texture>> pictures;
    // The pictures are prepared 1.6 seconds apart. Together their large sizes hold 3 * 400 * 400 =
    // 480,000 pixels against 57,600 on the screen, and the one unused for longest has to give way.
    for (int i = 0; i < 3; ++i) {
        for (int frame = 0; frame < 100; ++frame)
            clock.Advance(0.016);
        pictures.push_back(Texture::FromFile(R"(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="20"/>)"));
        const auto ready = pictures.back()->Prepare(400);
        WaitFor([&] { return ready.IsOver(); });
    }
    EXPECT_EQ(pictures[2]->ForWidth(400).texture->Width(), 400);
    EXPECT_EQ(pictures[1]->ForWidth(400).texture->Width(), 400);
    // The oldest is asked for last, since the request itself starts making its large size again.
    EXPECT_LT(pictures[0]->ForWidth(400).texture->Width(), 400);
    WaitFor([&] { return pictures[0]->ForWidth(400).isFinal; });
}

TEST(TextureTest, PixelsAreAveragedWhenShownSmaller) {
    std::vector<Pixel> stripes;
    for (int i = 0; i < 64; ++i)
        stripes.push_back(i % 2 ? Pixel{255, 255, 255, 255} : Pixel{0, 0, 0, 255});
    const auto texture = Texture::FromPixels(8, 8, stripes);
    // Each new pixel covers one black and one white column, so the mean is 127.5. Picking single
    // pixels instead would give 0 or 255.
    for (const Pixel& pixel : texture->ForWidth(4).texture->Pixels())
        EXPECT_NEAR(pixel.r, 128, 1);
    EXPECT_EQ(texture->ForWidth(80).texture, texture);
}

TEST(TextureTest, EdgesKeepTheirColourBesideClearPixels) {
    // Linear filtering mixes neighbours: black ones would draw a dark rim.
    const auto art = Texture::FromFile(kDisc);
    EXPECT_EQ(art->Pixels()[20], (Pixel{255, 128, 0, 0}));
    const auto shadow = Texture::FromFile(R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="1">
        <rect width="2" height="1" fill="#fff"/><rect x="2" width="2" height="1" fill-opacity="0.04"/></svg>)");
    EXPECT_EQ(shadow->Pixels()[2], (Pixel{0, 0, 0, 10})) << "a faint shadow stays dark beside a light panel";
    // Each half averages a red and a clear pixel. Alpha becomes 127.5, rounded to 128, while red
    // stays 255 because colours are weighted by alpha.
    const auto small = Texture::FromPixels(4, 1, {kRed, kClearPixel, kClearPixel, kRed})->Resized(2, 1);
    EXPECT_EQ(small->Pixels()[0], (Pixel{255, 0, 0, 128}));
}

TEST(TextureTest, CopiesChangeWhatTheyAreAskedTo) {
    const auto texture = Texture::FromPixels(2, 1, {kRed, kHalfBlue});
    // Red counts for 0.299 and blue for 0.114 of the brightness: 255 * 0.299 is 76 and 255 * 0.114
    // is 29. Alpha is left as it was.
    EXPECT_EQ(texture->Greyscale()->Pixels(), (std::vector<Pixel>{{76, 76, 76, 255}, {29, 29, 29, 128}}));
    EXPECT_EQ(texture->Greyscale(), texture->Greyscale());
    const auto grey = Texture::FromFile(kDisc)->Greyscale()->ForWidth(200).texture;
    const Pixel left = grey->Pixels()[grey->Pixels().size() / 2];
    EXPECT_EQ(left, (Pixel{151, 151, 151, 255})) << "a drawing is sharp without its colours, too";
}

TEST(TextureTest, BlurSpreadsLightWithoutLosingAny) {
    std::vector<Pixel> pixels(64 * 64, {0, 0, 0, 255});
    for (int y = 24; y < 40; ++y)
        std::fill_n(pixels.begin() + y * 64 + 24, 16, Pixel{255, 255, 255, 255});
    const auto blurred = Texture::FromPixels(64, 64, pixels)->Blurred(12, 32, 32);
    ASSERT_EQ(blurred->Size(), (Vector2{32, 32}));
    int sum = 0;
    for (const Pixel& pixel : blurred->Pixels())
        sum += pixel.r;
    // At half size the white square covers 8 x 8 = 64 pixels. The blur may spread that light but
    // not change its sum by more than four white pixels' worth.
    EXPECT_NEAR(sum, 255 * 64, 255 * 4);
    const auto at = [&](int x, int y) { return blurred->Pixels()[static_cast<size_t>(y * 32 + x)].r; };
    EXPECT_LT(at(16, 16), 240);
    EXPECT_GT(at(16, 16), at(10, 16));
    EXPECT_GT(at(10, 16), 0);
    // Columns 10 and 21 mirror each other about the middle at 15.5, so a blur that shifts the
    // picture would show here.
    EXPECT_EQ(at(10, 16), at(21, 16));
}

TEST(TextureTest, EveryChangeHasAVersionOfItsOwn) {
    const auto texture = Texture::FromPixels(1, 1, {kRed}), other = Texture::FromPixels(1, 1, {kRed});
    const auto before = texture->Version();
    EXPECT_NE(before, other->Version());
    const auto grey = texture->Greyscale();
    texture->SetPixels(1, 1, {kHalfBlue});
    EXPECT_GT(texture->Version(), before);
    // The grey copy is kept between calls, so new pixels must also discard it.
    EXPECT_NE(texture->Greyscale(), grey);
}

} // namespace
} // namespace Tests
