#pragma once

#include "framework/ui/screens/animation/AnimableScreen.h"

namespace Engine {
class TimelineDirector;
}

namespace Brindle::UI {

/// Plays the timeline of the director on the same object.
class TimelineAnimableScreen : public AnimableScreen {
public:
    void PlayAnimation(double time);
    using AnimableScreen::PlayAnimation;

    void OnCreate() override;
    void OnEnable() override;

protected:
    void PlayAnimationImpl() override;
    void SkipAnimationImpl() override;
    void StopAnimationImpl() override;

private:
    Ref<TimelineDirector> _director;
};

} // namespace Brindle::UI
