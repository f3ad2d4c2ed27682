#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Brindle::UI {

class AnimableScreen;

/// Plays a screen's animations for coming and going. Where one is missing, the screen comes or goes at once.
class ScreenAnimator : public Component {
public:
    Callback<> AnimationInEnd;
    Callback<> AnimationOutEnd;

    // What the other one has left unfinished is ended first and doesn't report its end.
    void OnAnimationIn(bool skip);
    void OnAnimationOut(bool skip);
    /// Puts the screen where its show animation leaves it, also out of a hide animation, and reports nothing.
    void SkipAnimationIn();

    void VisitFields(FieldVisitor& fields) override;

private:
    static void Run(AnimableScreen* animation, bool skip, const Callback<>& onEnd);

    Ref<AnimableScreen> _animationIn;
    Ref<AnimableScreen> _animationOut;
};

} // namespace Brindle::UI
