/*
 * Turns a list of points, joined by straight or Bezier segments, into the mesh of a wide line, and
 * answers hit tests and questions about places on it. `Build` lets a `LineBuilder` walk the
 * segments, clip them to the start and length ratios, and cut them into pieces of two triangles
 * each, with filled joints and round ends if the style wants them. Ratios go by straight distances
 * between points, even where a segment curves. Changes to points or style call `MarkLookChanged`,
 * so a new mutator has to do so too.
 */
#include "game/ui/effects/UIMeshLine.h"

#include "engine/base/Fields.h"
#include "engine/graphics/Texture.h"

#include <map>
#include <numbers>
#include <optional>

namespace Lexmoor {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kTiny = 0.00001f;
constexpr Vector2 kMiddleUv{0.5f, 0.5f};

// Gives a zero vector for one too short to have a direction, so coincident points cause no
// division by zero.
Vector2 Unit(Vector2 v) { return v.Length() > kTiny ? v / v.Length() : Vector2(); }
float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
// With y pointing up, (0, 1) becomes (1, 0).
Vector2 TurnedRight(Vector2 v) { return {v.y, -v.x}; }

// Turns the other way from `TurnedRight` for positive degrees: (1, 0) by 90 becomes (0, 1).
Vector2 Turned(Vector2 v, float degrees) {
    const float cosine = std::cos(degrees * kPi / 180), sine = std::sin(degrees * kPi / 180);
    return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

Vector2 CubicAt(const LinePoint& from, const LinePoint& to, float t) {
    return Curve::CalculateBezier(from.point, to.point, from.NextCurvePoint(), to.PrvCurvePoint(), t);
}

/// A place on the line, with what the line is like there.
struct Station {
    Vector2 Position;
    float Width;
    float Angle;
    Color Tint;
};

/// The two corners of a cross-section, as seen along the line.
struct Edge {
    Vector2 Right;
    Vector2 Left;
};

// Serves a single build: it holds references to the line and the mesh, and `_lastEdge` carries the
// end of one piece over to the next.
class LineBuilder {
public:
    LineBuilder(const UIMeshLine& line, Mesh& mesh) : _line(line), _style(line.Style()), _mesh(mesh) {}

    void Build() {
        // Every ratio below divides by the length.
        if (_length < kTiny)
            return;
        float way = 0;
        // For points at x = 0, 60 and 100, the segments cover 0 to 0.6 and 0.6 to 1. A start ratio
        // of 0.5 and a length ratio of 0.8 draw x from 50 to 80, with a part of each segment.
        for (int i = 0; i + 1 < _line.GetPointCount(); ++i) {
            const float start = way / _length;
            way += (_line.GetPointInfo(i + 1).point - _line.GetPointInfo(i).point).Length();
            const float end = std::min(way / _length, 1.f);
            if (start >= _line.LengthRatio() - kTiny)
                break;
            // A segment without length is skipped, as `AddSegment` divides by `end - start`.
            if (end > _line.StartRatio() && end > start)
                AddSegment(i, start, end);
        }
    }

private:
    /// `start` and `end` are its places on the whole line.
    void AddSegment(int index, float start, float end) {
        const int pieces = _line.GetPointInfo(index).nextCurveDivideCount;
        const auto tOf = [pieces](int piece) { return static_cast<float>(piece) / static_cast<float>(pieces); };
        // Measured along the same chords that are drawn, so the shares of all pieces add up to the
        // segment's share of the line.
        float curveLength = 0;
        for (int k = 0; k < pieces; ++k)
            curveLength += (_line.EvaluatePoint(index, tOf(k + 1)) - _line.EvaluatePoint(index, tOf(k))).Length();

        // Where drawing begins within the segment, and 0 if the start ratio lies before it. For a
        // segment from 0 to 0.6 and a start of 0.5 it is 0.83; of 3 pieces, the last is then the
        // first drawn, from 0.83 on.
        const float firstT = std::max((_line.StartRatio() - start) / (end - start), 0.f);
        const int first = static_cast<int>(firstT * static_cast<float>(pieces));
        float ratio = Lerp(start, end, firstT);
        for (int k = first; k < pieces && ratio < _line.LengthRatio() - kTiny; ++k) {
            const Station from = StationAt(index, std::max(tOf(k), firstT), ratio);
            const float chord = (_line.EvaluatePoint(index, tOf(k + 1)) - from.Position).Length();
            // The limit keeps rounding from carrying the place past the segment's end.
            const float next = std::min(ratio + (end - start) * chord / curveLength, end);
            Station to = StationAt(index, tOf(k + 1), next);
            const bool isCut = next >= _line.LengthRatio() - kTiny;
            // Moves the end back onto the length ratio: from 0.7 to 0.9 with a limit of 0.8, it
            // goes halfway. The loop's condition keeps `ratio` below the limit, so the divisor
            // isn't zero.
            if (isCut)
                to.Position = Lerp(from.Position, to.Position, (_line.LengthRatio() - ratio) / (next - ratio));
            ratio = next;

            if (_style.RoundEdge && index == 0 && k == 0)
                AddRoundEdge(from, to.Position);
            // The far cap belongs where the line is cut, or at the last piece of the last segment;
            // with 4 points that segment has index 2.
            if (_style.RoundEdge && (isCut || (index + 2 == _line.GetPointCount() && k + 1 == pieces)))
                AddRoundEdge(to, from.Position);
            AddPiece(from, to, k == first);
        }
    }

    // `t` is the place in the segment and sets position, width and angle. `ratio` is the place on
    // the whole line, so the gradient doesn't start anew at each point.
    Station StationAt(int index, float t, float ratio) const {
        return {_line.EvaluatePoint(index, t), _style.EachWidth ? _line.EvaluateWidth(index, t) : _style.Width,
                _style.UseAngle ? Lerp(_line.GetPointInfo(index).angle, _line.GetPointInfo(index + 1).angle, t) : 0,
                _style.UseGradient ? _style.Gradient.At(ratio) : kWhite};
    }

    void AddPiece(const Station& from, const Station& to, bool beginsSegment) {
        const Vector2 right = Unit(TurnedRight(to.Position - from.Position));
        const auto across = [right](const Station& station) {
            const Vector2 half = Turned(right, station.Angle) * (station.Width / 2);
            return Edge{station.Position + half, station.Position - half};
        };
        // Later pieces of a segment reuse the edge where the one before ended, so a curve has no
        // gaps between them. Only a segment's first piece has an edge of its own, which leaves the
        // joint to fill.
        const Edge start = beginsSegment ? across(from) : *_lastEdge, end = across(to);
        // The u coordinate runs from 0 to 1 across the line, to match the clear pixels at both
        // sides of the texture. The two triangles share the diagonal from this corner to the end's
        // left one.
        const std::uint32_t corner = Add(start.Right, {0, 0}, from.Tint);
        Add(start.Left, {1, 0}, from.Tint);
        Add(end.Left, {1, 1}, to.Tint);
        Add(end.Right, {0, 1}, to.Tint);
        _mesh.AddTriangle(corner, corner + 1, corner + 2);
        _mesh.AddTriangle(corner + 2, corner + 3, corner);
        // Has to come before `_lastEdge` is replaced, since the joint lies between the old edge
        // and the new start.
        if (beginsSegment && _lastEdge && _style.FillLineJoint)
            FillJoint(*_lastEdge, start, from.Tint);
        _lastEdge = end;
    }

    void FillJoint(const Edge& before, const Edge& after, const Color& color) {
        // At a bend the gap opens on the outer side, which is the left one in a right turn. Going
        // up and then right, the left-to-right differences give a positive product, so the left
        // corners are joined.
        const bool turnsRight = Dot(after.Left - after.Right, TurnedRight(before.Left - before.Right)) > 0;
        const Vector2 from = turnsRight ? after.Left : after.Right, to = turnsRight ? before.Left : before.Right;
        const Vector2 joint = (after.Left + after.Right) / 2;
        // Pushes the curve's handle outwards, midway between the two corners' directions; a larger
        // `FillRatio` makes the joint bulge more.
        const Vector2 handle = joint + Unit((to - joint) + (from - joint)) * (_style.Width * _style.FillRatio);
        // Rounding can take the product slightly past 1, where `acos` has no result.
        const float degrees = std::acos(std::clamp(Dot(Unit(from - joint), Unit(to - joint)), -1.f, 1.f)) * 180 / kPi;
        // A gap of 90 degrees with a divide angle of 15 gets 6 triangles. The lower bounds prevent
        // a division by zero and leave at least one triangle.
        const int pieces = std::max(static_cast<int>(degrees / std::max(_style.FillDivideAngle, 1.f)), 1);

        const std::uint32_t middle = Add(joint, kMiddleUv, color);
        // Must directly follow the middle vertex: each triangle below takes `point - 1` as its
        // other outer corner, and the first of them needs this one.
        Add(from, {}, color);
        for (int k = 1; k <= pieces; ++k) {
            const float t = static_cast<float>(k) / static_cast<float>(pieces);
            const std::uint32_t point = Add(Curve::CalculateBezier(from, to, handle, t), {}, color);
            _mesh.AddTriangle(point, middle, point - 1);
        }
    }

    /// Half a circle that bulges away from `inner`.
    void AddRoundEdge(const Station& end, Vector2 inner) {
        const int count = _style.RoundEdgePolygonCount;
        // A single step would divide by `count - 1`, which is zero.
        if (count < 2)
            return;
        const Vector2 outwards = Unit(end.Position - inner) * (end.Width / 2), side = TurnedRight(outwards);
        const std::uint32_t middle = Add(end.Position, kMiddleUv, end.Tint);
        Add(end.Position + side, {}, end.Tint);
        for (int k = 0; k < count; ++k) {
            // Runs from 0 to 180 degrees: a count of 5 steps by 45. The first point falls on the
            // vertex added above, so its triangle has no area and 4 visible slices remain.
            const float angle = static_cast<float>(k) * kPi / static_cast<float>(count - 1);
            const std::uint32_t point =
                Add(end.Position + side * std::cos(angle) + outwards * std::sin(angle), {}, end.Tint);
            _mesh.AddTriangle(middle, point, point - 1);
        }
    }

    // Returns the new vertex's index, on which the triangles rely.
    std::uint32_t Add(Vector2 position, Vector2 uv, const Color& color) {
        _mesh.AddVertex(position, uv, color);
        return static_cast<std::uint32_t>(_mesh.vertices.size() - 1);
    }

    const UIMeshLine& _line;
    const LineStyle& _style;
    Mesh& _mesh;
    // Must stay declared after `_line`, because members are initialized in that order and this one
    // reads it.
    const float _length = _line.LineLength();
    std::optional<Edge> _lastEdge;
};

/// White from side to side with a clear pixel at both, so that the line's edges are smooth.
const std::shared_ptr<Texture>& CrossSection(float pixelsWide) {
    // Shared by all lines and never destroyed, with one texture for each width.
    static auto& textures = *new std::map<int, std::shared_ptr<Texture>>;
    // Rounds to multiples of 4 from 8 to 128, so that few textures are made: 10 pixels give 3.5,
    // cut to 3, and so 12; 100 pixels give 104.
    const int width = 4 * static_cast<int>(std::clamp(pixelsWide / 4 + 1, 2.f, 32.f));
    std::shared_ptr<Texture>& texture = textures[width];
    if (!texture) {
        std::vector<Pixel> pixels(static_cast<size_t>(width), {255, 255, 255, 255});
        pixels.front().a = pixels.back().a = 0;
        texture = Texture::FromPixels(width, 1, std::move(pixels));
    }
    return texture;
}

bool IsNearSegment(const LinePoint& from, const LinePoint& to, Vector2 point, float reach) {
    if (from.isNextCurve || to.isPrvCurve) {
        // A curve is tested only at these sample points, each with a circle of `reach` around it.
        constexpr int kSamples = 50;
        for (int i = 0; i < kSamples; ++i)
            if ((CubicAt(from, to, static_cast<float>(i) / kSamples) - point).Length() < reach)
                return true;
        return false;
    }
    const Vector2 way = to.point - from.point;
    // The foot of the perpendicular from `point`, as a distance from the segment's start. Outside
    // the segment's length it is no hit, so the reach doesn't extend past the ends.
    const float along = Dot(point - from.point, Unit(way));
    return along >= 0 && along <= way.Length() && (from.point + Unit(way) * along - point).Length() < reach;
}

} // namespace

void LinePoint::VisitFields(FieldVisitor& fields) {
    fields.Field("point", point);
    fields.Field("isNextCurve", isNextCurve);
    fields.Field("nextCurveOffset", nextCurveOffset);
    fields.Field("isPrvCurve", isPrvCurve);
    fields.Field("prvCurveOffset", prvCurveOffset);
    fields.Field("nextCurveDivideCount", nextCurveDivideCount);
    fields.Field("width", width);
    fields.Field("angle", angle);
}

Vector2 Curve::CalculateBezier(Vector2 p0, Vector2 p1, Vector2 cp0, Vector2 cp1, float t) {
    const float u = 1 - t;
    // The weights add up to 1. At t = 0.5 they are 1/8, 3/8, 3/8 and 1/8, and at 0 and 1 the curve
    // meets its end points.
    return p0 * (u * u * u) + cp0 * (3 * u * u * t) + cp1 * (3 * u * t * t) + p1 * (t * t * t);
}

Vector2 Curve::CalculateBezier(Vector2 p0, Vector2 p1, Vector2 cp0, float t) {
    const float u = 1 - t;
    return p0 * (u * u) + cp0 * (2 * u * t) + p1 * (t * t);
}

Vector2 Curve::CalculateBezierDerivative(Vector2 p0, Vector2 p1, Vector2 cp0, Vector2 cp1, float t) {
    const float u = 1 - t;
    // Not of unit length: at t = 0 it is three times the way from `p0` to its handle.
    return (cp0 - p0) * (3 * u * u) + (cp1 - cp0) * (6 * u * t) + (p1 - cp1) * (3 * t * t);
}

void UIMeshLine::SetStyle(LineStyle style) {
    _style = std::move(style);
    MarkLookChanged();
}

void UIMeshLine::SetLineGradient(const ColorGradient& gradient) {
    _style.Gradient = gradient;
    MarkLookChanged();
}

void UIMeshLine::AddPointAt(int index, const LinePoint& data) {
    // An index equal to the count is allowed and appends.
    if (index < 0 || index > GetPointCount())
        throw ArgumentOutOfRangeException("The line has no place " + std::to_string(index) + ".");
    _points.insert(_points.begin() + index, data);
    MarkLookChanged();
}

void UIMeshLine::SetPointInfo(int index, const LinePoint& data) {
    // Goes through the getter for its range check; the points themselves aren't const, so writing
    // to one is allowed.
    const_cast<LinePoint&>(GetPointInfo(index)) = data;
    MarkLookChanged();
}

void UIMeshLine::SetPointPosition(int index, Vector2 position) {
    // Changes a copy, so that width, angle and curve handles are kept.
    LinePoint moved = GetPointInfo(index);
    moved.point = position;
    SetPointInfo(index, moved);
}

void UIMeshLine::Clear() {
    // A line that is already empty needs no new mesh.
    if (!_points.empty())
        MarkLookChanged();
    _points.clear();
}

const LinePoint& UIMeshLine::GetPointInfo(int index) const {
    if (index < 0 || index >= GetPointCount())
        throw ArgumentOutOfRangeException("The line has no point " + std::to_string(index) + ".");
    return _points[static_cast<size_t>(index)];
}

// The straight distance from the first point to point `index`, through those between. Points at x
// = 0, 30 and 70 give 70 for index 2 and 0 for index 0; an index past the last point throws.
float UIMeshLine::GetLength(int index) const {
    float length = 0;
    for (int i = 0; i < index; ++i)
        length += (GetPointInfo(i + 1).point - GetPointInfo(i).point).Length();
    return length;
}

// Two handles make a cubic curve, one a quadratic and none a straight piece. `index` names the
// segment's first point, so the last point throws. Only the straight case clamps `t`.
Vector2 UIMeshLine::EvaluatePoint(int index, float t) const {
    const LinePoint &from = GetPointInfo(index), &to = GetPointInfo(index + 1);
    if (from.isNextCurve && to.isPrvCurve)
        return CubicAt(from, to, t);
    if (from.isNextCurve || to.isPrvCurve)
        return Curve::CalculateBezier(from.point, to.point,
                                      from.isNextCurve ? from.NextCurvePoint() : to.PrvCurvePoint(), t);
    return Lerp(from.point, to.point, Clamp01(t));
}

float UIMeshLine::EvaluateWidth(int index, float t) const {
    return Lerp(GetPointInfo(index).width, GetPointInfo(index + 1).width, Clamp01(t));
}

bool UIMeshLine::IsCurve(int index) const {
    if (index >= GetPointCount() - 1)
        throw ArgumentOutOfRangeException("인덱스가 작음 index:" + std::to_string(index) +
                                          " maxValue : " + std::to_string(GetPointCount() - 1));
    return GetPointInfo(index).isNextCurve || GetPointInfo(index + 1).isPrvCurve;
}

Vector3 UIMeshLine::GetCurvePosition(int index, int curveIndex) const {
    const int pieces = GetPointInfo(index).nextCurveDivideCount;
    // The segment's end isn't among its places: 4 pieces give t = 0, 0.25, 0.5 and 0.75, and the
    // end is place 0 of the next segment.
    if (curveIndex >= pieces)
        throw ArgumentOutOfRangeException("index Error index : " + std::to_string(curveIndex) +
                                          " maxValue : " + std::to_string(pieces));
    return GetTransform().ToWorld(EvaluatePoint(index, static_cast<float>(curveIndex) / static_cast<float>(pieces)));
}

Vector2 UIMeshLine::GetDerivative(const LinePoint& p0, const LinePoint& p1, float t) {
    if (p0.isNextCurve || p1.isPrvCurve)
        return Curve::CalculateBezierDerivative(p0.point, p1.point, p0.NextCurvePoint(), p1.PrvCurvePoint(), t);
    // A straight segment gives a unit vector, while a curve's derivative varies in length;
    // normalize it where only the direction matters.
    return Unit(p1.point - p0.point);
}

void UIMeshLine::Build(Mesh& mesh) {
    LineBuilder(*this, mesh).Build();
    if (mesh.IsEmpty())
        return;
    // `max` needs at least one point, which a mesh that isn't empty guarantees. The widest point
    // chooses the texture for the whole line.
    const float width = _style.EachWidth ? std::ranges::max(_points, {}, &LinePoint::width).width : _style.Width;
    mesh.texture = CrossSection(width * PixelsPerUnit());
}

bool UIMeshLine::IsHit(Vector2 point) const {
    // Without the filter the base class decides; with it, only places within half the style's
    // width of the line's middle count.
    if (!_style.UseRayCastFilter)
        return Graphic::IsHit(point);
    for (size_t i = 0; i + 1 < _points.size(); ++i)
        if (IsNearSegment(_points[i], _points[i + 1], point, _style.Width / 2))
            return true;
    return false;
}

void UIMeshLine::VisitFields(FieldVisitor& fields) {
    Graphic::VisitFields(fields);
    fields.Field("points", _points);
    // The style's parts are read as fields of the line itself, not as a nested group.
    fields.Field("width", _style.Width);
    fields.Field("eachWidth", _style.EachWidth);
    fields.Field("useRayCastFilter", _style.UseRayCastFilter);
    fields.Field("useAngle", _style.UseAngle);
    fields.Field("useGradient", _style.UseGradient);
    fields.Field("lineGradient", _style.Gradient);
    fields.Field("fillLineJoint", _style.FillLineJoint);
    fields.Field("fillDivideAngle", _style.FillDivideAngle);
    fields.Field("fillRatio", _style.FillRatio);
    fields.Field("roundEdge", _style.RoundEdge);
    fields.Field("roundEdgePolygonCount", _style.RoundEdgePolygonCount);
    fields.Field("lengthRatio", _lengthRatio);
    fields.Field("startRatio", _startRatio);
}

} // namespace Lexmoor
