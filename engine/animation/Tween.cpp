/*
 * Creates the motions behind the tween functions. A Placement pairs a getter and a setter of a
 * transform, and Of ties them to one object as a ValueAccess. Place turns that into a ValueMotion
 * towards a goal, while swings, jumps and paths build motions of their own. In each case the
 * target's object and owner are handed on to the tween.
 */
#include "engine/animation/Tween.h"

#include "engine/animation/JumpMotion.h"
#include "engine/animation/PathMotion.h"
#include "engine/animation/SwingMotion.h"
#include "engine/base/Random.h"

#include <numbers>

namespace Engine {
namespace {

Transform* TransformOf(const TweenTarget& target) {
    // A target without an object gives null, which the callers here have to expect.
    return target.Object() ? &target.Object()->GetTransform() : nullptr;
}

/// A value of transforms.
template <class Get, class Set>
struct Placement {
    Get get;
    Set set;

    // Without a transform the access is empty. Otherwise it holds a plain pointer, so it must not
    // be used after the transform is gone.
    ValueAccess Of(const TweenTarget& target) const {
        Transform* transform = TransformOf(target);
        if (!transform)
            return {};
        return MakeAccess([transform, get = get] { return get(*transform); },
                          [transform, set = set](const auto& value) { set(*transform, value); });
    }
};

/// One axis of such a value; the others stay as they are.
template <auto Axis>
auto On(const auto& placement) {
    return Placement{[=](const Transform& transform) { return placement.get(transform).*Axis; },
                     [=](Transform& transform, float number) {
                         // The whole value is read afresh at each write, so a tween of x and
                         // another of y can run on the same object without undoing each other.
                         auto value = placement.get(transform);
                         value.*Axis = number;
                         placement.set(transform, value);
                     }};
}

// World and local positions are separate placements. Two tweens that use both on one object still
// write to the same transform.
constexpr Placement kPosition{[](const Transform& t) { return t.Position(); },
                              [](Transform& t, Vector3 position) { t.SetPosition(position); }};
constexpr Placement kLocalPosition{[](const Transform& t) { return t.LocalPosition(); },
                                   [](Transform& t, Vector3 position) { t.SetLocalPosition(position); }};
constexpr Placement kAnchoredPosition{[](const Transform& t) { return t.AnchoredPosition(); },
                                      [](Transform& t, Vector2 position) { t.SetAnchoredPosition(position); }};
constexpr Placement kScale{[](const Transform& t) { return t.LocalScale(); },
                           [](Transform& t, Vector3 scale) { t.SetLocalScale(scale); }};
constexpr Placement kSize{[](const Transform& t) { return t.SizeDelta(); },
                          [](Transform& t, Vector2 size) { t.SetSizeDelta(size); }};
constexpr Placement kAngle{[](const Transform& t) { return t.LocalAngle(); },
                           [](Transform& t, float angle) { t.SetLocalAngle(angle); }};

template <class T>
Tween Place(const TweenTarget& object, const auto& placement, const T& to, float seconds) {
    // Change leaves the owner empty, so it is set here.
    return Tween::Change(object.Object(), placement.Of(object), ToNumbers(to), seconds).SetOwner(object.Owner());
}

/// Out, and back beyond the place by the part that elasticity leaves.
auto Punch(const Numbers& by, float elasticity) {
    // With 0.2 and an elasticity of 0.5 the extremes alternate between 0.2 and -0.1. SwingMotion
    // weakens them further from swing to swing.
    return [=](int index) {
        Numbers extreme = by;
        if (index % 2 == 1)
            for (double& number : extreme)
                number *= -elasticity;
        return extreme;
    };
}

/// To alternate sides of a line, leaving it by up to `randomness` degrees.
auto Shake(Vector2 by, float randomness, float lineAngle) {
    // Not the game's shared generator: what others draw from it must not depend on what shakes on the screen.
    static Random random(1);
    return [=](int index) {
        // For a line at 45 degrees and a randomness of 10, even swings point to between 35 and 55
        // degrees, odd ones to between 215 and 235.
        const float degrees = lineAngle + 180 * static_cast<float>(index % 2) + random.Range(-randomness, randomness);
        const float angle = degrees * std::numbers::pi_v<float> / 180;
        return Numbers{by.x * std::cos(angle), by.y * std::sin(angle), 0, 0};
    };
}

} // namespace

Tween::Tween(EngineObject* target, EngineObject* owner, std::shared_ptr<Motion> motion)
    : TweenHandle(std::move(motion)) {
    // Both are written through the pointer, so a motion must be given.
    _motion->target = target;
    _motion->owner = owner;
}

Tween Tween::Change(EngineObject* target, ValueAccess value, const Numbers& to, float seconds) {
    return {target, nullptr, std::make_shared<ValueMotion>(ToTicks(seconds), std::move(value), to)};
}

Tween& Tween::Begin(const Numbers& start) {
    // For a motion that isn't a ValueMotion, such as a PathMotion, the call has no effect.
    if (auto* motion = As<ValueMotion>(_motion.get()))
        motion->SetStart(start);
    return *this;
}

Tween& Tween::SetRelative() {
    // Ignored for other motions, like Begin.
    if (auto* motion = As<ValueMotion>(_motion.get()))
        motion->SetKind(ValueMotion::Kind::By);
    return *this;
}

// --- Places ----------------------------------------------------------------------------------------------------------

Tween Tween::MoveTo(TweenTarget object, Vector3 position, float seconds) {
    return Place(object, kPosition, position, seconds);
}

Tween Tween::MoveXTo(TweenTarget object, float x, float seconds) {
    // Wraps the placement so that y and z keep whatever they are when the tween writes.
    return Place(object, On<&Vector3::x>(kPosition), x, seconds);
}

Tween Tween::MoveYTo(TweenTarget object, float y, float seconds) {
    return Place(object, On<&Vector3::y>(kPosition), y, seconds);
}

Tween Tween::MoveLocalTo(TweenTarget object, Vector3 position, float seconds) {
    return Place(object, kLocalPosition, position, seconds);
}

Tween Tween::MoveLocalYTo(TweenTarget object, float y, float seconds) {
    return Place(object, On<&Vector3::y>(kLocalPosition), y, seconds);
}

Tween Tween::MoveAnchoredTo(TweenTarget object, Vector2 position, float seconds) {
    return Place(object, kAnchoredPosition, position, seconds);
}

Tween Tween::MoveAnchoredXTo(TweenTarget object, float x, float seconds) {
    return Place(object, On<&Vector2::x>(kAnchoredPosition), x, seconds);
}

Tween Tween::MoveAnchoredYTo(TweenTarget object, float y, float seconds) {
    return Place(object, On<&Vector2::y>(kAnchoredPosition), y, seconds);
}

Tween Tween::FollowPath(TweenTarget object, std::vector<Vector3> points, float seconds, TweenPath path) {
    // A missing transform is passed on as null. The motion then moves nothing but still tells the
    // points it reaches.
    return {object.Object(), object.Owner(),
            std::make_shared<PathMotion>(ToTicks(seconds), TransformOf(object), std::move(points), std::move(path))};
}

Tween Tween::JumpTo(TweenTarget object, Vector3 position, float height, int hops, float seconds) {
    // The access is to the world position, as in MoveTo, so `position` isn't relative to a parent.
    return {object.Object(), object.Owner(),
            std::make_shared<JumpMotion>(ToTicks(seconds), kPosition.Of(object), ToNumbers(position), height, hops)};
}

// --- Sizes and angles ------------------------------------------------------------------------------------------------

Tween Tween::ScaleTo(TweenTarget object, Vector3 scale, float seconds) { return Place(object, kScale, scale, seconds); }

Tween Tween::ScaleTo(TweenTarget object, float scale, float seconds) { return Place(object, kScale, scale, seconds); }

Tween Tween::ResizeXTo(TweenTarget object, float sizeDelta, float seconds) {
    return Place(object, On<&Vector2::x>(kSize), sizeDelta, seconds);
}

Tween Tween::RotateTo(TweenTarget object, float angle, float seconds) { return Place(object, kAngle, angle, seconds); }

Tween Tween::TurnTo(TweenTarget object, float angle, float seconds) {
    Tween tween = RotateTo(object, angle, seconds);
    // RotateTo makes its motion through Change, which creates a ValueMotion, so the cast holds.
    // The kind is set before the tween is handed out.
    static_cast<ValueMotion&>(*tween._motion).SetKind(ValueMotion::Kind::ShortestTurn);
    return tween;
}

// --- Swings ----------------------------------------------------------------------------------------------------------

Tween Tween::PunchScale(TweenTarget object, Vector3 by, float seconds, int vibrato, float elasticity) {
    // Here `by` is the first swing at full strength, added to the scale rather than multiplied
    // with it.
    return Swing(object, kScale.Of(object), seconds, vibrato, Punch(ToNumbers(by), elasticity));
}

Tween Tween::PunchRotation(TweenTarget object, float by, float seconds, int vibrato, float elasticity) {
    // The angle is a single number, so the punch swings by degrees to one side and then the other.
    return Swing(object, kAngle.Of(object), seconds, vibrato, Punch(ToNumbers(by), elasticity));
}

Tween Tween::ShakePosition(TweenTarget object, Vector2 by, float seconds, int vibrato, float randomness) {
    // The line at 45 degrees gives both axes a share: by 10 and 10 without randomness, the first
    // extreme is about 7.07 on each, the second the opposite. Depth gets no offset.
    return Swing(object, kLocalPosition.Of(object), seconds, vibrato, Shake(by, randomness, 45));
}

Tween Tween::ShakeRotation(TweenTarget object, float by, float seconds, int vibrato, float randomness) {
    // With y at 0 and the line at 0 degrees, just the first number swings. A randomness of 60
    // makes its size vary between half of `by` and the whole, since the cosine of 60 degrees is
    // 0.5.
    return Swing(object, kAngle.Of(object), seconds, vibrato, Shake({by, 0}, randomness, 0));
}

Tween Tween::Swing(TweenTarget object, ValueAccess value, float seconds, int vibrato,
                   const std::function<Numbers(int)>& extreme) {
    // The function is called while SwingMotion is constructed and isn't kept, so it may refer to
    // things that end with this call.
    return {object.Object(), object.Owner(),
            std::make_shared<SwingMotion>(ToTicks(seconds), std::move(value), vibrato, extreme)};
}

} // namespace Engine
