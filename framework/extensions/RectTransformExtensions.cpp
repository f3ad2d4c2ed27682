/*
 * Places interface rectangles by the pivot, by a corner or over another rectangle, and measures
 * them in the world and on the screen. The corner setters go through one helper, which works out
 * where the pivot must lie and passes that to the setter for the pivot. The measuring code relies
 * on the order of the world corners: 0 is lower left, 1 upper left, 2 upper right and 3 lower
 * right.
 */
#include "framework/extensions/RectTransformExtensions.h"

#include "engine/ui/canvas/Screen.h"

namespace Brindle::EngineExtensions {
namespace {

/// `corner` is the corner's place as a pivot.
void PutCorner(Transform& transform, Vector2 corner, Vector2 position) {
    // The pivot lies (pivot - corner) * size away from the corner. With a pivot of (0.5, 0.5), a
    // size of 200 x 100 and the lower left corner wanted at (10, 20), the pivot goes to (110, 70).
    const Vector2 size = transform.GetRect().Size();
    RectTransformExtensions::SetPositionOfPivot(transform, position + (transform.Pivot() - corner) * size);
}

/// How far a stretch must move to lie between two bounds; the lower bound comes first.
float WayInside(float min, float max, float lowest, float highest) {
    // A stretch from 5 to 15 within 0 to 10 gives -5. One that sticks out at both ends, such as -5
    // to 20, gives 5, which lines up the lower ends only.
    if (min < lowest)
        return lowest - min;
    return max > highest ? highest - max : 0;
}

/// As far as anybody can see.
bool LiesOn(const Transform& transform, const Transform& other) {
    const Transform::WorldPlacement own = transform.GetWorldPlacement(), wanted = other.GetWorldPlacement();
    // The tolerance for scale grows with the scale itself. Its `<=` lets two scales of zero match,
    // where `<` would have Cover set everything again on each call.
    return transform.Pivot() == other.Pivot() && std::abs(own.angle - wanted.angle) < 0.001f &&
           (own.position - wanted.position).Length() < 0.0005f &&
           (own.scale - wanted.scale).Length() <= wanted.scale.Length() * 0.0001f &&
           (transform.GetRect().Size() - other.GetRect().Size()).Length() < 0.01f;
}

} // namespace

void RectTransformExtensions::SetPivotAndAnchors(Transform& transform, Vector2 pivot) {
    transform.SetPivot(pivot);
    transform.SetAnchors(pivot, pivot);
}

void RectTransformExtensions::SetSizeAsParent(Transform& transform) {
    transform.SetAnchors({0, 0}, {1, 1});
    // Offsets count from the anchors, so once these span the parent, zero means no margin.
    transform.SetOffsetMin({});
    transform.SetOffsetMax({});
}

void RectTransformExtensions::Cover(Transform& transform, const Transform& other) {
    if (LiesOn(transform, other)) // a step of a rounding's size would have the whole screen laid out and drawn anew
        return;
    // With both anchors on one point the size delta is the whole size, whatever the parent's size.
    // The world placement is set last, so that no later step shifts it.
    transform.SetAnchors(PivotMiddleCenter, PivotMiddleCenter);
    transform.SetPivot(other.Pivot());
    transform.SetSizeDelta(other.GetRect().Size());
    transform.SetWorldPlacement(other.GetWorldPlacement());
}

void RectTransformExtensions::SetPositionOfPivot(Transform& transform, Vector2 position) {
    transform.SetLocalPosition({position, transform.LocalPosition().z});
}

void RectTransformExtensions::SetLeftBottomPosition(Transform& transform, Vector2 position) {
    PutCorner(transform, PivotBottomLeft, position);
}

void RectTransformExtensions::SetLeftTopPosition(Transform& transform, Vector2 position) {
    PutCorner(transform, PivotTopLeft, position);
}

void RectTransformExtensions::SetRightBottomPosition(Transform& transform, Vector2 position) {
    PutCorner(transform, PivotBottomRight, position);
}

void RectTransformExtensions::SetRightTopPosition(Transform& transform, Vector2 position) {
    PutCorner(transform, PivotTopRight, position);
}

Vector3 RectTransformExtensions::GetWorldCenterPoint(const Transform& transform) {
    const auto corners = transform.WorldCorners();
    // Halfway between left and right and between bottom and top, for edges along the axes: x from
    // 2 to 6 and y from 1 to 5 give (4, 3).
    return {(corners[0].x + corners[3].x) / 2, (corners[0].y + corners[1].y) / 2, corners[0].z};
}

Rect RectTransformExtensions::GetWorldRect(const Transform& transform, Vector2 scale) {
    const Vector2 corner = transform.WorldCorners()[0].XY(), size = transform.GetRect().Size() * scale;
    return {corner.x, corner.y, size.x, size.y};
}

Rect RectTransformExtensions::GetScreenRect(const Transform& transform) {
    const auto corners = transform.WorldCorners();
    const Screen& screen = Screen::Current();
    return Rect::FromCorners(screen.ToPixel(corners[0]), {screen.ToPixel(corners[3]).x, screen.ToPixel(corners[1]).y});
}

Vector3 RectTransformExtensions::OutOfBoundsOffset(const Transform& transform, const Transform& bounds) {
    const auto own = transform.WorldCorners(), outer = bounds.WorldCorners();
    return {WayInside(own[0].x, own[2].x, outer[0].x, outer[2].x),
            WayInside(own[0].y, own[2].y, outer[0].y, outer[2].y)};
}

int RectTransformExtensions::CountCornersOutOfBounds(const Transform& transform, const Transform& bounds) {
    const Rect rect = transform.GetRect();
    int count = 0;
    for (const Vector2 corner : {rect.Min(), Vector2{rect.x, rect.MaxY()}, rect.Max(), Vector2{rect.MaxX(), rect.y}})
        count += Screen::Current().IsInside(bounds, corner) ? 0 : 1;
    return count;
}

bool RectTransformExtensions::IsOutOfBounds(const Transform& transform, const Transform& bounds) {
    return CountCornersOutOfBounds(transform, bounds) > 0;
}

bool RectTransformExtensions::IsTotallyOutOfBounds(const Transform& transform, const Transform& bounds) {
    return CountCornersOutOfBounds(transform, bounds) == 4;
}

} // namespace Brindle::EngineExtensions
