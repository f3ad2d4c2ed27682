#pragma once

// Plays the `TweenAnimation`s on its own object and below, all at once. The one that runs once and ends last is the
// end.
//
//     object appear {
//         TweenAnimableScreen
//         TweenAnimation { object: panel, value: Scale, from: true, to: { number: 0.8 }, duration: 0.25 }
//         TweenAnimation { object: root, value: Alpha, from: true, duration: 0.15 }
//     }
//
// `widgets/popup-in` and `widgets/popup-out` are how popups come and go.

#include "framework/ui/screens/animation/AnimableScreen.h"

#include <vector>

namespace Engine {
class TweenAnimation;
}

namespace Brindle::UI {

class TweenAnimableScreen : public AnimableScreen {
public:
    /// Seconds behind the delays; 0 is the start with the delays.
    void PlayAnimation(float time);
    using AnimableScreen::PlayAnimation;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnLateUpdate() override;

protected:
    void PlayAnimationImpl() override { PlayAnimation(0.0f); }
    void SkipAnimationImpl() override;
    void StopAnimationImpl() override;

private:
    std::vector<TweenAnimation*> Animations() const;

    Ref<TweenAnimation> _tweenLongestAnimation;
    /// Puts what moves at its parent's pivot, upright and unscaled, before it starts.
    bool _resetTransformBeforeAnimating = true;
};

} // namespace Brindle::UI
