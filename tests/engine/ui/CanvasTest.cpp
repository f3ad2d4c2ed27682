/*
 * Checks how canvases scale to the screen and what ends up in the draw list. Tests build boxes
 * below the fixture's root, run a frame and read the vertices, runs or version of the list it
 * yields. The screen is 1080 by 1920 pixels unless a test resizes it, and the world is 10 units
 * high, so 192 pixels make one unit. Boxes are told apart by their colour, since the list itself
 * knows no names.
 */
#include "tests/engine/ui/UiTest.h"

#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/canvas/RawImage.h"

#include <vector>

using namespace Engine;

namespace {

class CanvasTest : public Tests::UiTest {
protected:
    /// The red channels of all quads, back to front: tests name their boxes by them.
    std::vector<int> DrawnOrder() {
        std::vector<int> order;
        const DrawList& list = Frame();
        // Each box is a quad of four vertices, so the first of every four is enough. Number 3 was
        // stored as a red of 0.3 and is rounded back to 3.
        for (size_t i = 0; i < list.Vertices().size(); i += 4)
            order.push_back(static_cast<int>(std::lround(list.Vertices()[i].color.r * 10)));
        return order;
    }
    static Image& Numbered(int number, SceneObject& parent) {
        Image& image = Box("Box", parent, {0, 0, 100, 100});
        // Any colour but plain white gets a box drawn without a picture, so these need none.
        image.SetColor({static_cast<float>(number) / 10, 0, 0, 1});
        return image;
    }
};

} // namespace

TEST_F(CanvasTest, FitsTheScreenWithTheWorldTenUnitsHigh) {
    struct Case {
        ScaleMode mode;
        Vector2 screen;
        Vector2 canvas;
    };
    const Case cases[] = {
        {ScaleMode::Match, {1080, 1920}, {1080, 1920}},
        {ScaleMode::Match, {540, 960}, {1080, 1920}},
        {ScaleMode::Expand, {1080, 2400}, {1080, 2400}},
        {ScaleMode::Expand, {1536, 1920}, {1536, 1920}},
        {ScaleMode::Shrink, {1080, 2400}, {864, 1920}},
        {ScaleMode::Match, {1080, 2400}, {1080 * std::sqrt(0.8f), 2400 * std::sqrt(0.8f)}},
    };
    // The reference size is 1080 by 1920. On 1080 by 2400 the ratios are 1 and 1.25: Expand takes
    // the smaller and keeps 1080 by 2400, Shrink takes the larger and gets 1080 / 1.25 = 864 by
    // 1920, and Match lies between them at the square root of 1.25.
    for (const Case& each : cases) {
        root.Get<CanvasScaler>()->SetMode(each.mode);
        Screen::Current().Resize(each.screen);
        Tests::ExpectNear(root.GetTransform().GetRect().Size(), each.canvas, 0.1f);
        const Rect world = root.GetTransform().WorldBounds();
        // The height is always 10 units and the width follows the screen: 10 * 1080 / 2400 = 4.5,
        // starting at -2.25.
        Tests::ExpectNear(world, {-5 * each.screen.x / each.screen.y, -5, 10 * each.screen.x / each.screen.y, 10},
                          0.001f);
        EXPECT_NEAR(root.Get<Canvas>()->ScaleFactor(), each.screen.y / each.canvas.y, 0.001f);
    }
}

TEST_F(CanvasTest, ConvertsBetweenPixelsWorldAndRectangles) {
    const Screen& screen = Screen::Current();
    Tests::ExpectNear(screen.ToWorld({540, 960}), {0, 0});
    // The middle of the screen is the world's origin, so the upper edge lies at 5 and the lower
    // one at -5.
    Tests::ExpectNear(screen.ToWorld({540, 1920}), {0, 5});
    Tests::ExpectNear(screen.ToPixel({0, -5}), {540, 0});
    Transform& box = Box("Box", root, {100, 200, 50, 50}).GetTransform();
    Tests::ExpectNear(screen.ToLocal(box, {110, 220}), {10, 20});
    // The box ends at 150, so 149 is inside and 151 is not.
    EXPECT_TRUE(screen.IsInside(box, {149, 249}));
    EXPECT_FALSE(screen.IsInside(box, {151, 249}));
    // Scaled to nothing, the box contains no point, not even the one it stands on.
    box.SetLocalScale(0);
    EXPECT_FALSE(screen.IsInside(box, {100, 200}));
}

TEST_F(CanvasTest, DrawsInHierarchyOrderUnlessACanvasSortsItself) {
    Numbered(1, root);
    SceneObject& lifted = SceneObject::Create("Lifted", &root);
    Numbered(2, lifted);
    Numbered(3, root);
    SceneObject& overlay = MakeCanvas("Overlay");
    Numbered(4, overlay);
    SceneObject& later = MakeCanvas("Later");
    Numbered(5, later);
    EXPECT_EQ(DrawnOrder(), (std::vector{1, 2, 3, 4, 5}));

    // A nested canvas changes nothing by itself; its box keeps its place in the hierarchy.
    auto& canvas = lifted.Add<Canvas>();
    EXPECT_EQ(DrawnOrder(), (std::vector{1, 2, 3, 4, 5}));
    canvas.SetOverridesSorting(true);
    canvas.SetSortingOrder(7);
    overlay.Get<Canvas>()->SetMode(CanvasMode::Overlay);
    // Order 7 lifts box 2 over the canvases left at their usual order, and the overlay comes after
    // even that.
    EXPECT_EQ(DrawnOrder(), (std::vector{1, 3, 5, 2, 4}));
    canvas.Destroy();
    // A frame passes before the order is read again, and box 2 is then back between its
    // neighbours.
    Frame();
    EXPECT_EQ(DrawnOrder(), (std::vector{1, 2, 3, 5, 4}));
}

TEST_F(CanvasTest, GroupsFadeWhatLiesBelowThem) {
    SceneObject& outer = SceneObject::Create("Outer", &root);
    SceneObject& inner = SceneObject::Create("Inner", &outer);
    Numbered(1, inner).SetAlpha(0.5f);
    outer.Add<CanvasGroup>().SetAlpha(0.5f);
    auto& group = inner.Add<CanvasGroup>();
    group.SetAlpha(0.8f);
    // The box's own alpha and both groups multiply: 0.5 * 0.5 * 0.8 = 0.2.
    EXPECT_FLOAT_EQ(Frame().Vertices()[0].color.a, 0.2f);
    group.SetAlpha(0);
    // What is wholly faded leaves no vertices at all.
    EXPECT_TRUE(Frame().Vertices().empty());
}

TEST_F(CanvasTest, AnIdleScreenKeepsItsDrawList) {
    Image& box = Numbered(1, root);
    const auto version = Frame().Version();
    // Nothing has changed between the two frames, so the list must not be built anew. Each change
    // below has to raise a new version.
    EXPECT_EQ(Frame().Version(), version);
    box.SetColor(kBlack);
    EXPECT_NE(Frame().Version(), version);
    const auto recolored = Frame().Version();
    box.GetTransform().SetAnchoredPosition({1, 1});
    EXPECT_NE(Frame().Version(), recolored);
    const auto texture = Texture::FromPixels(1, 1, {{}});
    box.SetSprite(std::make_shared<Sprite>(texture));
    const auto textured = Frame().Version();
    // The sprite and its texture are the same objects as before; new pixels alone must be noticed.
    texture->SetPixels(1, 1, {{255, 0, 0, 255}});
    EXPECT_NE(Frame().Version(), textured);
    box.Object().Destroy();
    EXPECT_TRUE(Frame().Vertices().empty());
}

TEST_F(CanvasTest, AMissingPictureShowsNothing) {
    Image& image = Box("Image", root, {0, 0, 100, 100});
    const auto isDrawn = [&] { return !Frame().Vertices().empty(); };
    // An image without a picture is left out while its colour is plain white. A tint doesn't
    // change that, but a colour of its own does.
    EXPECT_FALSE(isDrawn());
    image.SetTint({0.5f, 0.5f, 0.5f, 1}); // as of a pressed button
    EXPECT_FALSE(isDrawn());
    image.SetColor({1, 1, 0.9f, 1});
    EXPECT_TRUE(isDrawn());
    image.SetColor(kWhite);
    // Setting a gradient counts as well, even one from white to white.
    image.SetGradient({kWhite, kWhite});
    EXPECT_TRUE(isDrawn());
    image.Object().Destroy();

    SceneObject& ground = SceneObject::Create("Ground", &root);
    Place(ground, {0, 0, 100, 100});
    // A raw image differs here: without a texture it stays out of sight, coloured or not.
    ground.Add<RawImage>().SetColor({0.5f, 0.5f, 0.5f, 1});
    EXPECT_FALSE(isDrawn());
}

TEST_F(CanvasTest, MasksCutTheirChildren) {
    Image& outer = Numbered(1, root);
    Place(outer.Object(), {0, 0, 1080, 192});
    outer.Object().Add<Mask>();
    Image& inner = Numbered(2, outer.Object());
    Place(inner.Object(), {0, 0, 540, 1920});
    inner.Object().Add<Mask>();
    Place(Numbered(3, inner.Object()).Object(), {0, 0, 1080, 1920});
    const auto& runs = Frame().Runs();
    ASSERT_EQ(runs.size(), 3u); // the outer box is free, the inner one cut once, the leaf twice
    EXPECT_FALSE(runs[0].clip);
    // In units of 192 pixels the outer box is 1080 / 192 = 5.625 wide and 1 high, and starts at
    // the lower left corner of the screen.
    Tests::ExpectNear(*runs[1].clip, {-2.8125f, -5, 5.625f, 1});
    // The inner mask is as high as the screen, but what counts is where both overlap: 540 / 192 =
    // 2.8125 wide and still 1 high.
    Tests::ExpectNear(*runs[2].clip, {-2.8125f, -5, 2.8125f, 1});
}

TEST_F(CanvasTest, ARoundMaskCutsTheShapeItself) {
    Image& frame = Box("Frame", root, {31, 47, 192, 192});
    // The mask has to cut even while the image that gives its area isn't drawn.
    frame.SetEnabled(false);
    // Far more than half the side of 192, so the radius is held to what fits and the square
    // becomes a circle.
    frame.Object().Add<Mask>().SetRadius(1000);
    Place(Numbered(1, frame.Object()).Object(), {-100, -100, 500, 500});
    const DrawList& list = Frame();
    float area = 0; // the rim counts as far as it shows
    for (size_t i = 0; i < list.Indices().size(); i += 3) {
        const Vertex& a = list.Vertices()[list.Indices()[i]];
        const Vertex& b = list.Vertices()[list.Indices()[i + 1]];
        const Vertex& c = list.Vertices()[list.Indices()[i + 2]];
        const Vector2 ab = b.position - a.position, ac = c.position - a.position;
        // The area of a triangle is half the cross product of two sides. It is weighted by the
        // mean alpha of its corners, so that a soft rim counts in part.
        area += std::abs(ab.x * ac.y - ab.y * ac.x) / 2 * (a.color.a + b.color.a + c.color.a) / 3;
    }
    EXPECT_NEAR(area, 3.14159f * 0.25f, 0.005f); // a circle one world unit across
}

TEST(MeshTest, TheHalvesOfAClippedQuadStillMeet) {
    // Moving two corners of the clipping shape in small steps tries many different cuts through
    // the quad.
    for (float shift = 0; shift < 1; shift += 0.07f) {
        Mesh mesh;
        mesh.AddQuad({-3.3f, -3.3f, 7.7f, 7.7f}, {0, 0, 1, 1});
        mesh.Clip({{2.1f + shift, 0}, {0, 1.7f}, {-1.9f, 0}, {0, -1.3f - shift}}, 0.1f);
        for (const Vertex& one : mesh.vertices) {
            // The two triangles of the quad share the diagonal where x equals y; points elsewhere
            // have no partner to meet.
            if (std::abs(one.position.x - one.position.y) > 1e-4f)
                continue;
            const auto isSame = [&](const Vertex& other) {
                // Compared exactly on purpose: the halves must agree to the last bit, or a fine
                // gap could show between them.
                return other.position.x == one.position.x && other.position.y == one.position.y;
            };
            EXPECT_GE(std::ranges::count_if(mesh.vertices, isSame), 2) << shift;
        }
    }
}
