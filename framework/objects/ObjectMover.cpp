/*
 * Moves an object with a tween from an origin to a destination, and decides what follows on
 * arrival. StartMovement ends the movement under way, reads both places anew and builds a straight
 * tween or a smooth path through the intermediate points. The movement counter ties it together:
 * each start or end raises it, so OnFinished can tell whether a listener has already changed the
 * course.
 */
#include "framework/objects/ObjectMover.h"

#include "framework/core/utils/RandomUtils.h"

#include <cmath>

namespace Brindle::Utils {
namespace {

Vector3 Cross(Vector3 a, Vector3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

/// `fallback` for a vector without a direction.
Vector3 Normalized(Vector3 vector, Vector3 fallback) {
    const float length = vector.Length();
    return length > 0 ? vector / length : fallback;
}

/// Turns an offset so that its z points along `way` and its y up.
Vector3 AlongWay(Vector3 offset, Vector3 way) {
    const Vector3 forward = Normalized(way, {0, 0, 1});
    // A way straight up or down has no cross product with the y axis, so x serves as right. For a
    // way along x, the offset (0, 2, 3) becomes (3, 2, 0).
    const Vector3 right = Normalized(Cross({0, 1, 0}, forward), {1, 0, 0});
    return right * offset.x + Cross(forward, right) * offset.y + forward * offset.z;
}

float Disperse(float value, const ObjectMover::IntermediatePoint& point) {
    // A value of 8 with a rate of 0.25 ends up between 6 and 8; a rate of 0 draws no random
    // number.
    return point.DispersionRate > 0 ? RandomUtils::Range(value * (1 - point.DispersionRate), value) : value;
}

float FlipAtRandom(float value, const ObjectMover::IntermediatePoint& point) {
    return point.RandomSign && RandomUtils::Range(0, 2) == 0 ? -value : value;
}

Vector3 OffsetOf(const ObjectMover::IntermediatePoint& point) {
    Vector3 offset = point.Offset;
    for (float* part : {&offset.x, &offset.y, &offset.z})
        *part = Disperse(*part, point);
    for (float* part : {&offset.x, &offset.y, &offset.z})
        *part = FlipAtRandom(*part, point);
    return offset;
}

} // namespace

void ObjectMover::Init(const PositionProvider& origin, const PositionProvider& destination, float speed) {
    _origin = origin;
    _destination = destination;
    _speed = speed;
}

void ObjectMover::OnStart() {
    // A movement begun before the start goes on, rather than jumping back to its origin.
    if (PlayOnAwake && !_currentTween.IsPlaying())
        StartMovement();
}

Tween ObjectMover::StartMovement() {
    EndMovement();
    // An object that is gone leaves the place where it was at the last start.
    if (_origin.IsValid())
        _start = _origin.Position();
    if (_destination.IsValid())
        _end = _destination.Position();
    // Must come before the tween is made, which is told only where to go and not where to begin.
    GetTransform().SetPosition(_start);
    _currentTween = MakeTween(_start, _end);
    _currentTween.SetEase(Curve).OnComplete([this] { OnFinished(); });
    return _currentTween;
}

Tween ObjectMover::MakeTween(Vector3 start, Vector3 end) {
    const Vector3 way = end - start;
    // 10 units at speed 4 take 2.5 seconds. The straight distance counts even with intermediate
    // points, so a detour is flown faster.
    const float seconds = way.Length() / _speed; // without a speed it never arrives
    if (IntermediatePoints.empty())
        return Tween::MoveTo(this, end, seconds);
    std::vector<Vector3> points;
    // The points are passed in the order of the list, not sorted by their position on the way.
    for (const IntermediatePoint& point : IntermediatePoints)
        points.push_back(start + way * point.PathPosition + AlongWay(OffsetOf(point), way));
    points.push_back(end);
    TweenPath path;
    path.shape = TweenPath::Shape::Smooth;
    path.lookAhead = 0;
    return Tween::FollowPath(this, points, seconds, path);
}

void ObjectMover::EndMovement() {
    // Also counts when nothing is playing, so that OnFinished notices a recycling by a listener.
    ++_movements;
    _currentTween.Kill();
}

void ObjectMover::OnFinished() {
    const int movement = _movements;
    Finished.Raise();
    if (movement != _movements)
        return; // it was given back meanwhile, or is on its next way
    // Restart goes before DestroyOnFinish, which is on by default and has no effect then.
    if (Repeat == RepeatType::Restart) {
        // Whatever starts anew with its object does so, too.
        Object().SetActive(false);
        Object().SetActive(true);
        StartMovement();
    } else if (DestroyOnFinish) {
        Object().Destroy();
    }
}

void ObjectMover::IntermediatePoint::VisitFields(FieldVisitor& fields) {
    fields.Field("pathPosition", PathPosition);
    fields.Field("offset", Offset);
    fields.Field("randomSign", RandomSign);
    fields.Field("dispersionRate", DispersionRate);
}

void ObjectMover::VisitFields(FieldVisitor& fields) {
    fields.Field("origin", _origin);
    fields.Field("destination", _destination);
    fields.Field("speed", _speed);
    fields.Field("curve", Curve);
    fields.Field("repeat", Repeat);
    fields.Field("intermediatePoints", IntermediatePoints);
    fields.Field("destroyOnFinish", DestroyOnFinish);
    fields.Field("playOnAwake", PlayOnAwake);
}

} // namespace Brindle::Utils
