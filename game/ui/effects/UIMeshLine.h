#pragma once

// A thick line through points, straight or in Bezier curves, of which a part can be drawn:
//
//     UIMeshLine { width: 24, roundEdge: true, points: [{ point: 0 0 }, { point: 200 300 }] }
//
// `lineGradient` colours it from start to end, with `useGradient`. Places along the line are fractions of the straight
// way from point to point.

#include "game/Forward.h"

#include "engine/animation/ColorGradient.h"
#include "engine/ui/canvas/Graphic.h"

#include <vector>

namespace Lexmoor {

struct LinePoint {
    /// In the graphic's own space.
    Vector2 point;
    // The handles of the segments to the next point and from the one before, counted from `point`.
    bool isNextCurve = false;
    Vector2 nextCurveOffset = {};
    bool isPrvCurve = false;
    Vector2 prvCurveOffset = {};
    /// The pieces of the segment to the next point.
    int nextCurveDivideCount = 10;
    float width = 10;
    /// Degrees that the cross-section is twisted by.
    float angle = 0;

    Vector2 NextCurvePoint() const { return point + nextCurveOffset; }
    Vector2 PrvCurvePoint() const { return point + prvCurveOffset; }
    void SetNextCurvePoint(Vector2 position) { nextCurveOffset = position - point; }
    void SetPrvCurvePoint(Vector2 position) { prvCurveOffset = position - point; }

    void VisitFields(FieldVisitor& fields);
};

/// From `p0` to `p1`, by way of the handles.
class Curve {
public:
    static Vector2 CalculateBezier(Vector2 p0, Vector2 p1, Vector2 cp0, Vector2 cp1, float t);
    static Vector2 CalculateBezier(Vector2 p0, Vector2 p1, Vector2 cp0, float t);
    static Vector2 CalculateBezierDerivative(Vector2 p0, Vector2 p1, Vector2 cp0, Vector2 cp1, float t);
};

struct LineStyle {
    float Width = 10;
    /// The points' widths count instead.
    bool EachWidth = false;
    /// Only the line itself can be touched, not its rectangle.
    bool UseRayCastFilter = false;
    bool UseAngle = false;
    bool UseGradient = false;
    ColorGradient Gradient;
    /// Closes the gaps at the outer side of corners, in pieces of so many degrees.
    bool FillLineJoint = false;
    float FillDivideAngle = 25;
    float FillRatio = 1;
    bool RoundEdge = false;
    int RoundEdgePolygonCount = 5;
};

class UIMeshLine : public Graphic {
public:
    const LineStyle& Style() const { return _style; }
    void SetStyle(LineStyle style);
    void SetLineGradient(const ColorGradient& gradient);

    // The part that is drawn, from 0 to 1.
    float StartRatio() const { return _startRatio; }
    void SetStartRatio(float ratio) { Set(_startRatio, ratio); }
    float LengthRatio() const { return _lengthRatio; }
    void SetLengthRatio(float ratio) { Set(_lengthRatio, ratio); }

    void AddPoint(const LinePoint& data) { AddPointAt(GetPointCount(), data); }
    void AddPointAt(int index, const LinePoint& data);
    void SetPointInfo(int index, const LinePoint& data);
    void SetPointPosition(int index, Vector2 position);
    void Clear();
    const LinePoint& GetPointInfo(int index) const;
    int GetPointCount() const { return static_cast<int>(_points.size()); }

    float LineLength() const { return GetLength(GetPointCount() - 1); }
    /// Up to a point.
    float GetLength(int index) const;

    // On the segment from a point to the next one.
    Vector2 EvaluatePoint(int index, float t) const;
    float EvaluateWidth(int index, float t) const;
    bool IsCurve(int index) const;
    /// Where in the world a piece begins.
    Vector3 GetCurvePosition(int index, int curveIndex) const;
    static Vector2 GetDerivative(const LinePoint& p0, const LinePoint& p1, float t);

    void Build(Mesh& mesh) override;
    bool IsHit(Vector2 point) const override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    Color VertexColor() const override { return _style.UseGradient ? kWhite.WithAlpha(Alpha()) : GetColor(); }

private:
    std::vector<LinePoint> _points;
    LineStyle _style;
    float _lengthRatio = 1;
    float _startRatio = 0;
};

} // namespace Lexmoor
