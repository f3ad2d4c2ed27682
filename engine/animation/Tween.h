#pragma once

// Takes a value from where it is to where it shall be, over some time:
//
//     Tween::MoveTo(object, {0, 2}, 0.3f).SetEase(Ease::OutBack);
//     Tween::FadeTo(_group, 1, 0.5f).SetDelay(0.2f).OnComplete([this] { Show(); });
//     Tween::Value([this] { return _amount; }, [this](int amount) { Write(amount); }, 500, 0.4f).SetOwner(this);
//     co_await Tween::ScaleTo(object, 0, 0.3f);
//
// A tween starts by itself and takes its start value when it begins, after its delay. It runs on while its object is
// inactive. Tweens of one axis leave the others alone.

#include "engine/animation/Numbers.h"
#include "engine/animation/TweenHandle.h"
#include "engine/animation/TweenPath.h"
#include "engine/animation/TweenTarget.h"

#include <concepts>
#include <type_traits>
#include <vector>

namespace Engine {

class Sequence;

template <class T>
concept HasAlpha = requires(T widget) {
    { widget.Alpha() } -> std::convertible_to<float>;
    widget.SetAlpha(1.0f);
};
template <class T>
concept HasColor = requires(T widget) {
    { widget.GetColor() } -> std::convertible_to<Color>;
    widget.SetColor(Color());
};

class Tween : public TweenHandle<Tween> {
public:
    /// None: over from the start.
    Tween() = default;
    /// A sequence can go wherever a tween can.
    Tween(const TweenHandle<Sequence>& sequence) : TweenHandle(static_cast<const TweenControl&>(sequence)) {}

    /// Begins here instead of at the present value, and shows it at once.
    template <class T = Vector3>
    Tween& From(const T& value) {
        return Begin(ToNumbers(value));
    }
    /// The end value is a distance. Such tweens add up with whatever else changes the value.
    Tween& SetRelative();

    // Where an object is: in the world, in its parent, from its anchors.
    static Tween MoveTo(TweenTarget object, Vector3 position, float seconds);
    static Tween MoveXTo(TweenTarget object, float x, float seconds);
    static Tween MoveYTo(TweenTarget object, float y, float seconds);
    static Tween MoveLocalTo(TweenTarget object, Vector3 position, float seconds);
    static Tween MoveLocalYTo(TweenTarget object, float y, float seconds);
    static Tween MoveAnchoredTo(TweenTarget object, Vector2 position, float seconds);
    static Tween MoveAnchoredXTo(TweenTarget object, float x, float seconds);
    static Tween MoveAnchoredYTo(TweenTarget object, float y, float seconds);
    /// From its place through the points of the world.
    static Tween FollowPath(TweenTarget object, std::vector<Vector3> points, float seconds, TweenPath path = {});
    /// In as many hops of that height.
    static Tween JumpTo(TweenTarget object, Vector3 position, float height, int hops, float seconds);

    // How large it is and how it is turned, in its parent.
    static Tween ScaleTo(TweenTarget object, Vector3 scale, float seconds);
    static Tween ScaleTo(TweenTarget object, float scale, float seconds);
    static Tween ResizeXTo(TweenTarget object, float sizeDelta, float seconds);
    /// To this very number of degrees, over full turns if need be.
    static Tween RotateTo(TweenTarget object, float angle, float seconds);
    /// To this direction, the shorter way around.
    static Tween TurnTo(TweenTarget object, float angle, float seconds);

    // There and back, weaker and weaker. `vibrato` is swings per second, `elasticity` (0 to 1) how far it swings
    // beyond its place, `randomness` how many degrees a shake leaves its line.
    static Tween PunchScale(TweenTarget object, Vector3 by, float seconds, int vibrato = 10, float elasticity = 1);
    static Tween PunchRotation(TweenTarget object, float by, float seconds, int vibrato = 10, float elasticity = 1);
    static Tween ShakePosition(TweenTarget object, Vector2 by, float seconds, int vibrato = 10, float randomness = 90);
    static Tween ShakeRotation(TweenTarget object, float by, float seconds, int vibrato = 10, float randomness = 90);

    // How a widget looks. It is given as itself, by pointer or by handle.
    template <class Widget>
    static Tween FadeTo(Widget&& widget, float alpha, float seconds);
    template <class Widget>
    static Tween ColorTo(Widget&& widget, const Color& color, float seconds);

    /// Any number, vector or colour: `get` tells where it is, `set` is told where it goes.
    template <class Get, class Set>
    static Tween Value(Get get, Set set, std::remove_cvref_t<std::invoke_result_t<Get>> to, float seconds);
    /// What most tweens above are made of.
    static Tween Change(EngineObject* target, ValueAccess value, const Numbers& to, float seconds);

private:
    friend class Sequence;

    Tween(EngineObject* target, EngineObject* owner, std::shared_ptr<Motion> motion);
    static Tween Swing(TweenTarget object, ValueAccess value, float seconds, int vibrato,
                       const std::function<Numbers(int)>& extreme);
    Tween& Begin(const Numbers& start);
};

// ---------------------------------------------------------------------------------------------------------------------

template <class Get, class Set>
ValueAccess MakeAccess(Get get, Set set) {
    using T = std::remove_cvref_t<std::invoke_result_t<Get>>;
    return {[get = std::move(get)] { return ToNumbers(get()); },
            [set = std::move(set)](const Numbers& numbers) { set(FromNumbers<T>(numbers)); }};
}

template <HasAlpha T>
ValueAccess AlphaOf(T& widget) {
    return MakeAccess([&widget] { return widget.Alpha(); }, [&widget](float alpha) { widget.SetAlpha(alpha); });
}
template <HasColor T>
ValueAccess ColorOf(T& widget) {
    return MakeAccess([&widget] { return widget.GetColor(); }, [&widget](const Color& c) { widget.SetColor(c); });
}

template <class Widget>
Tween Tween::FadeTo(Widget&& widget, float alpha, float seconds) {
    auto* target = ComponentOf(widget);
    return Change(target, target ? AlphaOf(*target) : ValueAccess(), ToNumbers(alpha), seconds);
}

template <class Widget>
Tween Tween::ColorTo(Widget&& widget, const Color& color, float seconds) {
    auto* target = ComponentOf(widget);
    return Change(target, target ? ColorOf(*target) : ValueAccess(), ToNumbers(color), seconds);
}

template <class Get, class Set>
Tween Tween::Value(Get get, Set set, std::remove_cvref_t<std::invoke_result_t<Get>> to, float seconds) {
    return Change(nullptr, MakeAccess(std::move(get), std::move(set)), ToNumbers(to), seconds);
}

} // namespace Engine
