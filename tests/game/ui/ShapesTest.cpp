// What of the kit needs no game: lines and colours.

#include "game/ui/effects/UIMeshLine.h"
#include "game/ui/parts/ColorParser.h"

#include "framework/core/attributes/JsonAttrParser.h"

#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace Lexmoor {
namespace {

class UIMeshLineTest : public testing::Test {
protected:
    UIMeshLineTest() {
        _line.AddPoint({{0, 0}});
        _line.AddPoint({{100, 0}});
    }

    Mesh Built() {
        Mesh mesh;
        _line.Build(mesh);
        return mesh;
    }
    void ExpectSpan(float left, float right) {
        const Mesh mesh = Built();
        const auto [min, max] = std::ranges::minmax(mesh.vertices, {}, [](const Vertex& v) { return v.position.x; });
        EXPECT_NEAR(min.position.x, left, 0.01);
        EXPECT_NEAR(max.position.x, right, 0.01);
    }

    World _world;
    UIMeshLine& _line = SceneObject::Create("line").Add<UIMeshLine>();
};

TEST_F(UIMeshLineTest, DrawsThePartBetweenItsRatios) {
    EXPECT_EQ(Built().vertices.size(), 40u);
    LineStyle style;
    style.RoundEdge = true;
    _line.SetStyle(style);
    EXPECT_EQ(Built().vertices.size(), 54u);
    ExpectSpan(-5, 105);

    for (const float end : {0.5f, 0.57f}) {
        _line.SetLengthRatio(end);
        ExpectSpan(-5, end * 100 + 5);
    }
    _line.SetStartRatio(0.25f);
    ExpectSpan(25, 62);
    _line.SetLengthRatio(0);
    EXPECT_TRUE(Built().IsEmpty());
}

TEST_F(UIMeshLineTest, FillsTheOuterSideOfACorner) {
    LineStyle style;
    style.FillLineJoint = true;
    _line.SetStyle(style);
    _line.AddPoint({{100, 0}}); // twice the same point
    _line.AddPoint({});
    for (const float side : {1.f, -1.f}) {
        _line.SetPointPosition(3, {100, 100 * side});
        const Mesh mesh = Built();
        ASSERT_EQ(mesh.indices.size(), (40 + 3) * 3u);
        const Vector2 bulge = mesh.vertices[44 + 2].position;
        EXPECT_GT(bulge.x, 100);
        EXPECT_LT(bulge.y * side, 0);
    }
}

TEST_F(UIMeshLineTest, TakesTouchesOnTheLineOnly) {
    LineStyle style;
    style.UseRayCastFilter = true;
    _line.SetStyle(style);
    EXPECT_TRUE(_line.IsHit({80, 4}));
    EXPECT_FALSE(_line.IsHit({80, 6}));
    EXPECT_FALSE(_line.IsHit({-3, 0}));
}

TEST(ColorParser, ReadsColoursAndGradients) {
    const Color red{1, 0, 0, 1}, blue{0, 0, 1, 1}, usual = kBlack;
    const std::tuple<const char*, bool, std::vector<Color>> cases[] = {
        {R"(["#F00"])", true, {red, red, red, red}},
        {R"([[1, 0, 0, 1], "#0000FF"])", true, {red, red, blue, blue}},
        {R"(["#F00", "#00F", [1, 0, 0], "#F00"])", true, {red, blue, red.WithAlpha(0), red}},
        {R"(["#F00", "no colour"])", false, {red, red, usual, usual}},
        {R"([[], "#F00"])", false, {usual, usual, usual, usual}},
        {R"(["#F00", "#F00", "#F00"])", false, {usual, usual, usual, usual}},
        {R"({"top": "#F00"})", false, {usual, usual, usual, usual}},
    };
    for (const auto& [json, isGiven, corners] : cases) {
        std::vector<Color> gradient;
        EXPECT_EQ(
            ColorGradientParser::DeserializeColorGradient(Attributes::JsonAttrParser().Parse(json), usual, gradient),
            isGiven)
            << json;
        EXPECT_EQ(gradient, corners) << json;
    }
}

} // namespace
} // namespace Lexmoor
