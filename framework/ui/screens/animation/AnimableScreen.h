#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Brindle::UI {

/// An animation by which a screen comes or goes. It stands on an object of its own below the screen.
class AnimableScreen : public Component {
public:
    /// From the start. `onEnd` is called once.
    void PlayAnimation(Callback<> onEnd);
    /// Goes to the end.
    void SkipAnimation(Callback<> onEnd);
    /// Ends the animation without reporting it.
    void StopAnimation();

    void VisitFields(FieldVisitor& fields) override;

protected:
    virtual void PlayAnimationImpl() = 0;
    virtual void SkipAnimationImpl() = 0;
    virtual void StopAnimationImpl() = 0;

    void EndAnimation();

private:
    Callback<> _endAnimation;
    bool _enableInteractionsWhilePlayingAnimations = false;
};

} // namespace Brindle::UI
