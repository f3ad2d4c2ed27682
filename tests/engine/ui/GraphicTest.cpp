/*
 * Checks the geometry, colours and textures that images and texts produce. Layout tests build a
 * graphic straight into a mesh and compare its quads in the object and in the texture, without
 * running a frame. Tests of colours and of sharpness after an animation run frames, because they
 * look at the finished draw list. Text tests also ask for sizes, character boxes and links right
 * after a change, which must already be up to date.
 */
#include "tests/engine/ui/UiTest.h"

#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/RawImage.h"
#include "engine/ui/canvas/Text.h"

using namespace Engine;

namespace {

class GraphicTest : public Tests::UiTest {
protected:
    static std::shared_ptr<Texture> MakeTexture(int width, int height) {
        return Texture::FromPixels(width, height, std::vector<Pixel>(static_cast<size_t>(width * height)));
    }
    /// What an image of 200 x 100 draws: the area of each quad in it and in its texture.
    static std::vector<std::pair<Rect, Rect>> Quads(Graphic& graphic) {
        Mesh mesh;
        graphic.Build(mesh);
        std::vector<std::pair<Rect, Rect>> quads;
        for (size_t i = 0; i + 3 < mesh.vertices.size(); i += 4) {
            // Vertex 0 is the lower left corner and vertex 2 the upper right one, so these two
            // describe an upright quad completely.
            const Vertex &min = mesh.vertices[i], &max = mesh.vertices[i + 2];
            quads.emplace_back(Rect::FromCorners(min.position, max.position), Rect::FromCorners(min.uv, max.uv));
        }
        return quads;
    }
    Image& MakeImage(std::shared_ptr<Sprite> sprite) {
        Image& image = Box("Image", root, {0, 0, 200, 100});
        image.SetSprite(std::move(sprite));
        return image;
    }
    // The box starts at the lower left of the root; its size decides where lines wrap and how
    // large an auto-sized text gets.
    Text& MakeText(const std::string& text, Vector2 size = {400, 100}) {
        SceneObject& object = SceneObject::Create("Text", &root);
        Place(object, {0, 0, size.x, size.y});
        auto& label = object.Add<Text>();
        label.SetText(text);
        return label;
    }
};

} // namespace

TEST_F(GraphicTest, SlicedImagesKeepTheirBorders) {
    const Borders borders{.left = 10, .bottom = 0, .right = 10, .top = 0};
    Image& image = MakeImage(std::make_shared<Sprite>(MakeTexture(40, 20), borders));
    image.SetType(ImageType::Sliced);
    const auto quads = Quads(image);
    ASSERT_EQ(quads.size(), 3u); // borders on one axis only
    // A border of 10 in a texture 40 wide is a quarter of it, hence 0.25 in the texture but 10
    // units on the image. The middle takes the remaining 180.
    Tests::ExpectNear(quads[0].first, {0, 0, 10, 100});
    Tests::ExpectNear(quads[0].second, {0, 0, 0.25f, 1});
    Tests::ExpectNear(quads[1].first, {10, 0, 180, 100});
    Tests::ExpectNear(quads[2].second, {0.75f, 0, 0.25f, 1});
    image.GetTransform().SetWidth(10);
    // Two borders of 10 do not fit into a width of 10, so both shrink to 5 instead of overlapping.
    Tests::ExpectNear(Quads(image)[0].first, {0, 0, 5, 100});
}

TEST_F(GraphicTest, ImagesShowPartsOfSprites) {
    Image& image = MakeImage(std::make_shared<Sprite>(MakeTexture(100, 100), Rect{50, 0, 50, 100}, Vector2{}));
    Tests::ExpectNear(Quads(image)[0].second, {0.5f, 0, 0.5f, 1});
    image.SetKeepsAspect(true);
    Tests::ExpectNear(Quads(image)[0].first, {0, 0, 50, 100}); // where the pivot is
    image.SetKeepsAspect(false);

    image.SetType(ImageType::Filled);
    image.SetFillAmount(0.25f);
    Tests::ExpectNear(Quads(image)[0].first, {0, 0, 50, 100});
    // The fill cuts the texture along with the area: a quarter of the sprite's half is 0.5 * 0.25
    // = 0.125.
    Tests::ExpectNear(Quads(image)[0].second, {0.5f, 0, 0.125f, 1});
    image.SetFillFrom(FillFrom::Top);
    Tests::ExpectNear(Quads(image)[0].first, {0, 75, 200, 25});
    image.SetFillFrom(FillFrom::Clockwise);
    Mesh mesh;
    image.Build(mesh); // the centre, the top, the upper right corner, the right
    // A quarter turn from the top ends at the right side, so one quad with the corner in it is
    // enough.
    ASSERT_EQ(mesh.vertices.size(), 4u);
    Tests::ExpectNear(mesh.vertices[2].position, {200, 100});
    Tests::ExpectNear(mesh.vertices[3].position, {200, 50});

    image.SetType(ImageType::Tiled);
    // The sprite is 50 x 100, so four tiles side by side fill the 200 x 100 image.
    EXPECT_EQ(Quads(image).size(), 4u);
}

TEST_F(GraphicTest, GradientsAndGreyColourTheCorners) {
    Image& image = Box("Image", root, {0, 0, 200, 100});
    image.SetGradient({kWhite, kBlack});
    image.SetAlpha(0.5f);
    const auto corners = [&] { return Frame().Vertices(); };
    // Corner 0 is the lower left one and takes the second of two colours. With four colours the
    // first two belong to the top and the last two to the bottom, so corner 0 takes the third and
    // corner 2 the second. The image's alpha is multiplied in.
    EXPECT_EQ(corners()[0].color, (Color{0, 0, 0, 0.5f}));
    EXPECT_EQ(corners()[1].color, (Color{1, 1, 1, 0.5f}));
    image.SetGradient({{1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}, kWhite});
    EXPECT_EQ(corners()[0].color, (Color{0, 0, 1, 0.5f}));
    EXPECT_EQ(corners()[2].color, (Color{0, 1, 0, 0.5f}));
    image.SetGreyscale(true);
    // Grey is the weighted brightness, to which pure green contributes 0.587; the alpha stays as
    // it was.
    EXPECT_EQ(corners()[2].color, (Color{0.587f, 0.587f, 0.587f, 0.5f}));
}

TEST_F(GraphicTest, TextsMeasureAtOnce) {
    Text& text = MakeText("a word");
    const float short_ = text.PreferredWidth();
    text.SetText("a word and more of them");
    EXPECT_GT(text.PreferredWidth(), short_ * 2);
    // One unit more than needed keeps the text on a single line, which gives the height to compare
    // with. At 0.6 of the width it must wrap into two.
    text.GetTransform().SetWidth(text.PreferredWidth() + 1);
    const float line = text.PreferredHeight();
    text.GetTransform().SetWidth(text.PreferredWidth() * 0.6f);
    EXPECT_NEAR(text.PreferredHeight(), line * 2, 1);
    text.SetText("<b>a</b> <color=#FF0000>word</color>");
    // Tags count for nothing here: the characters are those of "a word", and CharacterBox uses the
    // same numbering, while GetText returns the text with its tags.
    EXPECT_EQ(text.CharacterCount(), 6u);
    EXPECT_EQ(text.GetText(), "<b>a</b> <color=#FF0000>word</color>");
    EXPECT_GT(text.CharacterBox(5).x, text.CharacterBox(0).MaxX());
}

TEST_F(GraphicTest, TextsChooseTheirSize) {
    Text& text = MakeText("Victory", {100, 60});
    text.SetAutoSize(8, 80);
    EXPECT_GT(text.FontSize(), 10);
    EXPECT_LT(text.FontSize(), 60);
    text.GetTransform().SetSize({2000, 500});
    EXPECT_EQ(text.FontSize(), 80);
    // A size set by hand ends the automatic one, or the large box would bring back 80.
    text.SetFontSize(text.FontSize() / 2);
    EXPECT_FALSE(text.IsAutoSized());
    EXPECT_EQ(text.FontSize(), 40);
}

TEST_F(GraphicTest, LinksAreFoundAndColoured) {
    Text& text = MakeText("read <link=\"terms\">terms</link> or <link=\"rules\">rules</link>", {900, 100});
    const auto pixelOf = [&](size_t character) {
        return Screen::Current().ToPixel(text.GetTransform().ToWorld(text.CharacterBox(character).Center()));
    };
    EXPECT_EQ(text.LinkAt(pixelOf(0)), -1);
    // Characters are counted without tags in "read terms or rules", so 6 is the e of terms and 15
    // the u of rules. Links are numbered from 0, and -1 means none.
    EXPECT_EQ(text.LinkAt(pixelOf(6)), 0);
    ASSERT_EQ(text.LinkAt(pixelOf(15)), 1);
    EXPECT_EQ(text.LinkId(1), "rules");
    const Vector2 before = text.CharacterBox(15).Min();
    text.SetLinkColor(1, {1, 0, 0, 1});
    // A new colour must not move the letters; the red is then looked for in the text's own
    // texture.
    Tests::ExpectNear(text.CharacterBox(15).Min(), before);
    Mesh mesh;
    text.Build(mesh);
    int red = 0;
    for (const Pixel& pixel : mesh.texture->Pixels())
        red += pixel.a > 200 && pixel.r > 200 && pixel.g < 50;
    EXPECT_GT(red, 10);
}

TEST_F(GraphicTest, TextsAreSharpHoweverLargeTheyAre) {
    Text &text = MakeText("Big"), &hidden = MakeText("Big");
    const auto drawnWidth = [](Text& drawn, float scale) {
        drawn.GetTransform().SetLocalScale(scale);
        Mesh mesh;
        drawn.Build(mesh);
        return mesh.texture->Width();
    };
    const int width = drawnWidth(text, 1);
    EXPECT_NEAR(drawnWidth(text, 3), width * 3, 10);
    // At scale 0 a text keeps the resolution it was last drawn with. One that has not been drawn
    // yet is prepared for scale 1.
    EXPECT_NEAR(drawnWidth(text, 0), width * 3, 10) << "kept while a popup shrinks away";
    EXPECT_EQ(drawnWidth(hidden, 0), width) << "ready to grow";
}

TEST_F(GraphicTest, PicturesAreSharpAgainWhenAnAnimationHasEnded) {
    const std::string drawing =
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100"><circle r="9"/></svg>)";
    Image& image = Box("Image", root, {0, 0, 200, 200});
    image.SetSprite(std::make_shared<Sprite>(Texture::FromFile(drawing)));
    Text& text = MakeText("Score");
    const auto widths = [&] {
        std::vector<int> found;
        for (const DrawList::Run& run : Frame().Runs())
            found.push_back(run.texture->Width());
        return found;
    };
    // Runs come in the order in which the objects were made: the image first, then the text.
    const int textWidth = widths()[1];
    for (float scale = 0.05f; scale < 0.8f; scale += 0.05f) {
        image.GetTransform().SetLocalScale(scale);
        text.GetTransform().SetLocalScale(scale);
        Frame();
    }
    for (int frame = 0; frame < 10; ++frame)
        Frame(); // nobody touches anything
    const auto atRest = widths();
    // The last scale is 0.75, and 200 * 0.75 = 150. The texture has to match the final size, not
    // one passed on the way, and once it does the draw list must rest again.
    EXPECT_EQ(atRest[0], 150);
    EXPECT_NEAR(atRest[1], textWidth * 0.75f, 3);
    const auto version = Frame().Version();
    EXPECT_EQ(Frame().Version(), version);
}
