// What of the kit needs no game: lines and colours.

#include "game/ui/effects/UIMeshLine.h"
#include "game/ui/parts/ColorParser.h"

#include "framework/core/attributes/JsonAttrParser.h"

#include "engine/base/Exception.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

namespace Lexmoor {
namespace {

// The line runs from x 0 to x 100 at y 0. The numbers expected below rest on its usual width of
// 10, that is 5 to either side.
class UIMeshLineTest : public testing::Test {
protected:
    UIMeshLineTest() {
        _line.AddPoint({{0, 0}});
        _line.AddPoint({{100, 0}});
    }

    // Builds into a new, empty mesh, so the counts of one call hold nothing from an earlier one.
    Mesh Built() {
        Mesh mesh;
        _line.Build(mesh);
        return mesh;
    }
    void ExpectSpan(float left, float right) {
        const Mesh mesh = Built();
        // The projection compares whole vertices by x alone. The span therefore includes round
        // ends, which reach beyond the points themselves.
        const auto [min, max] = std::ranges::minmax(mesh.vertices, {}, [](const Vertex& v) { return v.position.x; });
        EXPECT_NEAR(min.position.x, left, 0.01);
        EXPECT_NEAR(max.position.x, right, 0.01);
    }

    // Declared before _line because members are initialized in this order, and the line's object
    // is created once the world exists.
    World _world;
    UIMeshLine& _line = SceneObject::Create("line").Add<UIMeshLine>();
};

TEST_F(UIMeshLineTest, DrawsThePartBetweenItsRatios) {
    EXPECT_EQ(Built().vertices.size(), 40u);
    LineStyle style;
    style.RoundEdge = true;
    _line.SetStyle(style);
    // Round ends add 14 vertices to the 40 of the plain stretch, and reach half a width, 5, beyond
    // each point.
    EXPECT_EQ(Built().vertices.size(), 54u);
    ExpectSpan(-5, 105);

    for (const float end : {0.5f, 0.57f}) {
        _line.SetLengthRatio(end);
        // With 0.57 the line ends at 57 and its round end at 62, so the cut needn't fall on a
        // fixed step.
        ExpectSpan(-5, end * 100 + 5);
    }
    _line.SetStartRatio(0.25f);
    // The end stays at 57 plus 5. The left side is exactly 25, so a start inside the line is cut
    // without a round end.
    ExpectSpan(25, 62);
    // An end at 0 lies before the start at 0.25, and nothing is left to draw.
    _line.SetLengthRatio(0);
    EXPECT_TRUE(Built().IsEmpty());
}

TEST_F(UIMeshLineTest, FillsTheOuterSideOfACorner) {
    LineStyle style;
    style.FillLineJoint = true;
    _line.SetStyle(style);
    _line.AddPoint({{100, 0}}); // twice the same point
    // Point 3, a placeholder that the loop moves above and below the line to make it turn either
    // way.
    _line.AddPoint({});
    for (const float side : {1.f, -1.f}) {
        _line.SetPointPosition(3, {100, 100 * side});
        const Mesh mesh = Built();
        // Three indices make a triangle: 40 triangles for the two stretches, none for the repeated
        // point, and 3 to fill the corner.
        ASSERT_EQ(mesh.indices.size(), (40 + 3) * 3u);
        const Vector2 bulge = mesh.vertices[44 + 2].position;
        EXPECT_GT(bulge.x, 100);
        // The filling lies opposite to the turn: below the line when it goes up, above when it
        // goes down. Multiplying by side turns both into one check.
        EXPECT_LT(bulge.y * side, 0);
    }
}

TEST_F(UIMeshLineTest, WidensAndTwistsFromPointToPoint) {
    // Subtracts the two vertices at one end, the mesh's first pair or its last, which gives the
    // line's width there as a vector.
    const auto sizeAt = [this](int end) {
        const Mesh mesh = Built();
        const size_t corner = end == 0 ? 0 : mesh.vertices.size() - 2;
        return mesh.vertices[corner].position - mesh.vertices[corner + 1].position;
    };
    LineStyle style;
    style.EachWidth = style.UseAngle = true;
    _line.SetStyle(style);
    // Point 0 keeps its width of 10 upright, so it is measured in y. Point 1 is 20 wide and turned
    // by 90 degrees, so its width shows in x.
    _line.SetPointInfo(1, {.point = {100, 0}, .width = 20, .angle = 90});
    EXPECT_NEAR(std::abs(sizeAt(0).y), 10, 0.01);
    EXPECT_NEAR(std::abs(sizeAt(1).x), 20, 0.01) << "it lies along the line";
}

TEST_F(UIMeshLineTest, TellsWhereItsCurvesRun) {
    _line.SetPointInfo(0, {.point = {}, .isNextCurve = true, .nextCurveOffset = {0, 100}, .nextCurveDivideCount = 2});
    EXPECT_TRUE(_line.IsCurve(0));
    // Two divisions put index 1 in the middle: half of the offset (0, 100) plus a quarter of the
    // end (100, 0) gives (25, 50).
    EXPECT_EQ(_line.GetCurvePosition(0, 1), (Vector3{25, 50, 0}));
    const Vector2 start = UIMeshLine::GetDerivative(_line.GetPointInfo(0), _line.GetPointInfo(1), 0);
    EXPECT_EQ(start, (Vector2{0, 300}));
    // Point 1 is the last, so no stretch starts there, and with two divisions the curve index has
    // to stay below 2.
    EXPECT_THROW(_line.IsCurve(1), ArgumentOutOfRangeException);
    EXPECT_THROW(_line.GetCurvePosition(0, 2), ArgumentOutOfRangeException);
}

TEST_F(UIMeshLineTest, TakesTouchesOnTheLineOnly) {
    LineStyle style;
    style.UseRayCastFilter = true;
    _line.SetStyle(style);
    // Half the width is 5, so 4 beside the line hits and 6 misses. Without round ends, 3 before
    // the start misses too.
    EXPECT_TRUE(_line.IsHit({80, 4}));
    EXPECT_FALSE(_line.IsHit({80, 6}));
    EXPECT_FALSE(_line.IsHit({-3, 0}));
}

TEST(ColorParser, ReadsColoursAndGradients) {
    const Color red{1, 0, 0, 1}, blue{0, 0, 1, 1}, usual = kBlack;
    // One colour fills all four corners, two fill two each, four go one by one, and three are
    // refused. A list of three numbers leaves alpha at 0. An unreadable second colour falls back
    // for its own corners only, whereas an empty first one turns all four to the usual colour.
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
