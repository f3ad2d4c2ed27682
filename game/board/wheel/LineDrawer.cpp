/*
 * Keeps the swipe as a chain of points in its own space and builds a mesh from it. Every point
 * starts one segment, which runs to the next point or, from the last one, to the loose end at the
 * finger. Changes to the chain mark the look as changed, and Build reads the points afresh.
 */
#include "game/board/wheel/LineDrawer.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Mesh.h"

#include <numbers>

namespace Lexmoor {

void LineDrawer::AddPoint(Vector3 point) {
    // The loose end starts on the new point, so the last segment has no length until UpdateInput
    // moves it.
    _end = GetTransform().ToLocal(point).XY();
    _points.push_back(_end);
    MarkLookChanged();
}

void LineDrawer::UpdateInput(Vector3 point) {
    if (!_points.empty())
        Set(_end, GetTransform().ToLocal(point).XY());
}

void LineDrawer::RemoveLastPoint() {
    if (!_points.empty())
        _points.pop_back();
    MarkLookChanged();
}

void LineDrawer::Clear() {
    _points.clear();
    MarkLookChanged();
}

void LineDrawer::Build(Mesh& mesh) {
    for (size_t i = 0; i < _points.size(); ++i)
        AddSegment(mesh, _points[i], i + 1 < _points.size() ? _points[i + 1] : _end);
}

/// With round ends, and a rim that fades over a pixel so that it is smooth at any angle.
void LineDrawer::AddSegment(Mesh& mesh, Vector2 from, Vector2 to) const {
    constexpr std::uint32_t kEndPoints = 7, kPoints = 2 * kEndPoints;
    constexpr float kPi = std::numbers::pi_v<float>;
    const float heading = std::atan2(to.y - from.y, to.x - from.x);
    // Half the fading rim in local units. At 2 pixels per unit it is 0.375, so a width of 24 fades
    // between radii 11.625 and 12.375.
    const float rim = 0.75f / std::max(PixelsPerUnit(), 0.1f);

    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    for (std::uint32_t i = 0; i < kPoints; ++i) {
        const bool isAhead = i < kEndPoints;
        // Seven points, 30 degrees apart, make each half circle. Without length the heading is 0
        // and the two halves form a disc.
        const float angle =
            heading + kPi * (static_cast<float>(i % kEndPoints) / (kEndPoints - 1) + (isAhead ? -0.5f : 0.5f));
        const Vector2 center = isAhead ? to : from, outward{std::cos(angle), std::sin(angle)};
        mesh.AddVertex(center + outward * (_width / 2 - rim));
        mesh.AddVertex(center + outward * (_width / 2 + rim), {}, kWhite.WithAlpha(0));
    }
    for (std::uint32_t i = 0; i < kPoints; ++i) {
        const std::uint32_t inner = first + 2 * i, next = first + 2 * ((i + 1) % kPoints);
        // The fan skips triangles that would use its first corner twice.
        if (inner != first && next != first)
            mesh.AddTriangle(first, inner, next);
        mesh.AddTriangle(inner, inner + 1, next + 1);
        mesh.AddTriangle(inner, next + 1, next);
    }
}

void LineDrawer::VisitFields(FieldVisitor& fields) {
    fields.Field("width", _width);
    Graphic::VisitFields(fields);
}

} // namespace Lexmoor
