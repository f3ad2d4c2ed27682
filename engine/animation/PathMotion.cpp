/*
 * Moves a transform along a list of points so that equal progress covers equal length. Begin puts
 * the object's present place before the given points, and Measure then stores the running length
 * at ten samples per point. Show turns time into progress, PlaceAt looks up which place holds that
 * share of the length, and PointAt computes the position there. Begin has to run before Show,
 * since the length table is empty until then.
 */
#include "engine/animation/PathMotion.h"

#include "engine/base/Console.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Engine {
namespace {

// More samples follow curves more closely, at the cost of a longer table.
constexpr int kSamplesPerPoint = 10;

/// Runs from `b` to `c`, coming from `a` and going on to `d`.
Vector3 CatmullRom(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) {
    // At t = 0 the terms leave b, at t = 1 they add up to c, so neighbouring pieces meet exactly.
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}

} // namespace

PathMotion::PathMotion(Ticks duration, Transform* transform, std::vector<Vector3> points, TweenPath path)
    : Motion(duration), _transform(transform), _points(std::move(points)), _path(std::move(path)) {}

void PathMotion::Begin() {
    // Without a transform the path starts at a default Vector3, which keeps the list from being
    // empty.
    _points.insert(_points.begin(), _transform ? _transform->Position() : Vector3());
    Measure();
}

void PathMotion::Measure() {
    _lengths.assign(1, 0);
    Vector3 previous = _points.front();
    for (size_t i = 1; i <= LastPoint() * kSamplesPerPoint; ++i) {
        const Vector3 point = PointAt(static_cast<float>(i) / kSamplesPerPoint);
        _lengths.push_back(_lengths.back() + (point - previous).Length());
        previous = point;
    }
}

float PathMotion::PlaceAt(float progress) const {
    const float length = progress * _lengths.back();
    // The first sample strictly longer than the wanted length, so the division below can't be by
    // zero, even where points coincide. With lengths 0, 2, 5 and a wanted length of 3, the place
    // is (1 + 1/3) / 10, about 0.13.
    const auto behind = std::upper_bound(_lengths.begin(), _lengths.end(), length);
    if (behind == _lengths.end())
        return static_cast<float>(LastPoint());
    if (behind == _lengths.begin())
        return 0;
    const float before = *(behind - 1);
    const auto sample = static_cast<float>(behind - _lengths.begin() - 1);
    return (sample + (length - before) / (*behind - before)) / kSamplesPerPoint;
}

Vector3 PathMotion::PointAt(float place) const {
    const size_t from = std::min(static_cast<size_t>(place), LastPoint());
    // At the last point both ends are the same and t is 0.
    const size_t to = std::min(from + 1, LastPoint());
    const float t = place - static_cast<float>(from);
    const Vector3 b = _points[from], c = _points[to];
    if (_path.shape == TweenPath::Shape::Straight)
        return Lerp(b, c, t);
    // Beyond its ends the path goes on straight.
    const Vector3 a = from > 0 ? _points[from - 1] : b * 2 - c;
    const Vector3 d = to < LastPoint() ? _points[to + 1] : c * 2 - b;
    return CatmullRom(a, b, c, d, t);
}

void PathMotion::Show(Ticks time, Walk& walk) {
    const float progress = ProgressAt(std::max<Ticks>(time, 0));
    const float place = PlaceAt(progress);
    if (_transform) {
        _transform->SetPosition(PointAt(place));
        if (_path.lookAhead)
            Turn(progress);
    }
    TellPoints(time < 0 ? -1 : static_cast<int>(place), walk);
}

void PathMotion::Turn(float progress) {
    constexpr float kNearest = 0.001f; // what counts as ahead when nothing else is asked
    // At progress 1 this looks from 0.999 to 1, so the object keeps a direction at its end.
    const float from = std::min(progress, 1 - kNearest);
    const float to = std::min(from + std::max(*_path.lookAhead, kNearest), 1.0f);
    const Vector3 way = PointAt(PlaceAt(to)) - PointAt(PlaceAt(from));
    // Without any movement in the plane the old angle stays.
    if (way.x != 0 || way.y != 0)
        _transform->SetAngle(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
}

void PathMotion::TellPoints(int reached, Walk& walk) {
    // Going back or moving silently takes over the new count without calls, so points passed again
    // later are told again.
    if (walk.isSilent || !_path.onPoint || reached < _reached) {
        _reached = reached;
        return;
    }
    // An interruption leaves the remaining points for the next call. The count rises before the
    // callback runs, so a callback that throws doesn't get the same point twice.
    while (_reached < reached && !walk.isInterrupted)
        Guard([&] { _path.onPoint(++_reached); });
}

} // namespace Engine
