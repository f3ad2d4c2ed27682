/*
 * Works out rectangles and matrices from anchors, pivot, offsets, angles and scale, and caches
 * them. Setters go through Set, which marks the transform and those below it as stale when a value
 * differs; getters of derived values call Refresh, which recomputes from the topmost stale parent
 * down. Local points count from the pivot. Depth is carried beside the 2D matrix, with a scale of
 * its own.
 */
#include "engine/scene/Transform.h"

#include "engine/scene/SceneObject.h"

#include <numbers>

namespace Engine {
namespace {

constexpr float kDegreesToRadians = std::numbers::pi_v<float> / 180;

Vector2 LerpEach(Vector2 a, Vector2 b, Vector2 t) { return {Lerp(a.x, b.x, t.x), Lerp(a.y, b.y, t.y)}; }

Affine ToParent(Vector2 position, Vector3 angles, Vector3 scale) {
    // a and b say where the local x axis goes, c and d where y goes. A quarter turn with scale (2,
    // 3) gives about (0, 2) and (-3, 0).
    Affine result{scale.x, 0, 0, scale.y, position.x, position.y};
    if (angles.z != 0) {
        const float cos = std::cos(angles.z * kDegreesToRadians);
        const float sin = std::sin(angles.z * kDegreesToRadians);
        result.a = cos * scale.x;
        result.b = sin * scale.x;
        result.c = -sin * scale.y;
        result.d = cos * scale.y;
    }
    // Turns about the other axes show as the flattened width or height.
    if (angles.x != 0) {
        // A turn of 60 degrees about x halves the height; beyond 90 the cosine is negative and the
        // picture is mirrored.
        result.c *= std::cos(angles.x * kDegreesToRadians);
        result.d *= std::cos(angles.x * kDegreesToRadians);
    }
    if (angles.y != 0) {
        result.a *= std::cos(angles.y * kDegreesToRadians);
        result.b *= std::cos(angles.y * kDegreesToRadians);
    }
    return result;
}

} // namespace

const Transform* Transform::Parent() const {
    const SceneObject* parent = _object.Parent();
    return parent ? &parent->GetTransform() : nullptr;
}

void Transform::Changed() {
    ++_revision;
    // Refresh updates parents first, so below a stale transform everything is stale already and
    // the walk can stop. The revision still counts each change of this one.
    if (_isStale)
        return;
    _isStale = true;
    for (const auto& child : _object.Children())
        child->GetTransform().Changed();
}

template <class T>
void Transform::Set(T& field, const T& value) {
    // Setting an equal value costs no recomputation and leaves the revision alone.
    if (field == value)
        return;
    field = value;
    Changed();
}

void Transform::Refresh() const {
    if (!_isStale)
        return;
    const Transform* parent = Parent();
    // The parent's cached fields are read directly below, so they must be current.
    if (parent)
        parent->Refresh();
    const Rect around = parent ? parent->_rect : Rect{};
    // With anchors 0 and 1 under a parent 1080 wide, a delta of -40 gives 1040. With equal anchors
    // the delta is the size itself.
    const Vector2 size = around.Size() * (_anchorMax - _anchorMin) + _sizeDelta;
    // The anchored position counts from here. Under that parent, with a centred pivot spanning
    // -540 to 540, both anchors at 1 give 540, so an anchored x of -100 lands at 440.
    const Vector2 reference = around.Min() + around.Size() * LerpEach(_anchorMin, _anchorMax, _pivot);
    _rect = {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
    _localPosition = reference + _anchoredPosition;
    const Affine local = ToParent(_localPosition, _angles, _scale);
    _localToWorld = parent ? parent->_localToWorld * local : local;
    _worldDepth = parent ? parent->_worldDepth + parent->_depthScale * _depth : _depth;
    _depthScale = parent ? parent->_depthScale * _scale.z : _scale.z;
    _isStale = false;
}

// How far the rectangle's lower left corner lies from the lower left anchor; the parent's size
// cancels out, so no refresh is needed.
Vector2 Transform::OffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }

Vector2 Transform::OffsetMax() const { return _anchoredPosition + _sizeDelta * (Vector2{1, 1} - _pivot); }

void Transform::SetAnchorMin(Vector2 anchor) { Set(_anchorMin, anchor); }

void Transform::SetAnchorMax(Vector2 anchor) { Set(_anchorMax, anchor); }

void Transform::SetAnchors(Vector2 min, Vector2 max) {
    SetAnchorMin(min);
    SetAnchorMax(max);
}

void Transform::SetPivot(Vector2 pivot) { Set(_pivot, pivot); }

void Transform::SetAnchoredPosition(Vector2 position) { Set(_anchoredPosition, position); }

void Transform::SetSizeDelta(Vector2 delta) { Set(_sizeDelta, delta); }

void Transform::SetOffsetMin(Vector2 offset) {
    // Moves one corner and keeps the opposite one. With a delta of 100, a centred pivot and
    // position 0, the offsets are -50 and 50; setting the lower to -30 makes the delta 80 and the
    // position 10, so the upper stays 50.
    const Vector2 change = offset - OffsetMin();
    SetSizeDelta(_sizeDelta - change);
    SetAnchoredPosition(_anchoredPosition + change * (Vector2{1, 1} - _pivot));
}

void Transform::SetOffsetMax(Vector2 offset) {
    const Vector2 change = offset - OffsetMax();
    SetSizeDelta(_sizeDelta + change);
    SetAnchoredPosition(_anchoredPosition + change * _pivot);
}

Vector3 Transform::LocalPosition() const {
    Refresh();
    return {_localPosition, _depth};
}

void Transform::SetLocalPosition(Vector3 position) {
    Refresh();
    // The anchors' share of the local position doesn't depend on the anchored one, so shifting by
    // the difference is enough. That needs the current _localPosition, hence the refresh.
    SetAnchoredPosition(_anchoredPosition + position.XY() - _localPosition);
    Set(_depth, position.z);
}

void Transform::SetLocalScale(Vector3 scale) { Set(_scale, scale); }

void Transform::SetLocalAngles(Vector3 angles) { Set(_angles, angles); }

Vector3 Transform::Position() const {
    Refresh();
    return {_localToWorld.tx, _localToWorld.ty, _worldDepth};
}

float Transform::Angle() const {
    const Transform* parent = Parent();
    // Adds up turns about z alone; those about x and y don't count.
    return parent ? parent->Angle() + _angles.z : _angles.z;
}

Vector3 Transform::Scale() const {
    const Transform* parent = Parent();
    return parent ? parent->Scale() * _scale : _scale;
}

void Transform::SetPosition(Vector3 position) {
    const Transform* parent = Parent();
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

void Transform::SetAngle(float angle) {
    const Transform* parent = Parent();
    SetLocalAngle(parent ? angle - parent->Angle() : angle);
}

void Transform::SetWorldPlacement(const WorldPlacement& placement) {
    const Transform* parent = Parent();
    const Vector3 above = parent ? parent->Scale() : Vector3{1, 1, 1}, scale = placement.scale;
    // Below a scale of 0 no local scale can restore the old one, so 0 is used instead of dividing.
    // Otherwise a world scale of 2 under 4 becomes 0.5.
    const auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
    SetLocalScale({divide(scale.x, above.x), divide(scale.y, above.y), divide(scale.z, above.z)});
    SetAngle(placement.angle);
    SetPosition(placement.position);
}

Rect Transform::GetRect() const {
    Refresh();
    return _rect;
}

// Adds what the present size lacks, whatever the anchors: 1040 wide with a delta of -40, a wish
// for 500 gives -580.
void Transform::SetSize(Vector2 size) { SetSizeDelta(_sizeDelta + size - GetRect().Size()); }

void Transform::Stretch() {
    // Full anchors without delta or offset make the rectangle follow the parent's.
    SetAnchors({0, 0}, {1, 1});
    SetPivot({0.5f, 0.5f});
    SetSizeDelta({});
    SetLocalAngles({});
    SetLocalScale(1);
    SetAnchoredPosition({});
    Set(_depth, 0.0f);
}

void Transform::SetInset(Edge edge, float inset, float length) {
    const bool isHorizontal = edge == Edge::Left || edge == Edge::Right;
    const bool isFar = edge == Edge::Right || edge == Edge::Top;
    const auto along = [&](Vector2 v) { return isHorizontal ? v.x : v.y; };
    const auto with = [&](Vector2 v, float value) { return isHorizontal ? Vector2{value, v.y} : Vector2{v.x, value}; };
    const float anchor = isFar ? 1 : 0;
    // The pivot's distance from the chosen edge. At the right, an inset of 20, a length of 200 and
    // a centred pivot give -120, so the rectangle ends 20 before the edge. The other axis keeps
    // its values.
    const float position = isFar ? -inset - length * (1 - along(_pivot)) : inset + length * along(_pivot);
    SetAnchors(with(_anchorMin, anchor), with(_anchorMax, anchor));
    SetSizeDelta(with(_sizeDelta, length));
    SetAnchoredPosition(with(_anchoredPosition, position));
}

void Transform::CopyPlacement(const Transform& other) {
    // Takes the settings, not the derived values, so the result depends on this transform's own
    // parent.
    SetAnchors(other._anchorMin, other._anchorMax);
    SetPivot(other._pivot);
    SetAnchoredPosition(other._anchoredPosition);
    SetSizeDelta(other._sizeDelta);
    Set(_depth, other._depth);
    SetLocalAngles(other._angles);
    SetLocalScale(other._scale);
}

const Affine& Transform::LocalToWorld() const {
    Refresh();
    return _localToWorld;
}

Vector3 Transform::ToWorld(Vector3 localPoint) const {
    Refresh();
    return {_localToWorld.Apply(localPoint.XY()), _worldDepth + localPoint.z * _depthScale};
}

Vector3 Transform::ToLocal(Vector3 worldPoint) const {
    Refresh();
    // With no depth scale, local depths coincide in the world; 0 stands for them.
    const float depth = _depthScale == 0 ? 0 : (worldPoint.z - _worldDepth) / _depthScale;
    return {_localToWorld.Inverse().Apply(worldPoint.XY()), depth};
}

std::array<Vector3, 4> Transform::WorldCorners() const {
    const Rect rect = GetRect();
    // Goes round from the lower left corner by way of the upper left.
    return {ToWorld({rect.x, rect.y}), ToWorld({rect.x, rect.MaxY()}), ToWorld({rect.MaxX(), rect.MaxY()}),
            ToWorld({rect.MaxX(), rect.y})};
}

Rect Transform::WorldBounds() const {
    const auto corners = WorldCorners();
    // Starts from a real corner; starting from zero would pull the origin into the bounds.
    Vector2 min = corners[0].XY(), max = min;
    for (const Vector3& corner : corners) {
        min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
        max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
    }
    return Rect::FromCorners(min, max);
}

} // namespace Engine
