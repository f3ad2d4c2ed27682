#pragma once

#include "framework/Forward.h"

#include "engine/scene/Component.h"

namespace Brindle::IntroAnimation {

/// The first thing the player sees. Loads the next scene behind its animation and makes room for it when that is ready
/// and the intro has been seen long enough.
class IntroScreenController : public Component {
public:
    float DelaySecsBeforeLoading = 0.3f;
    /// From the start of the load.
    float DelaySecsDeleteAfterLoading = 1;
    Ref<SceneObject> IntroAnimation;
    float LandscapeScale = 1;
    float PortraitScale = 1;

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnUpdate() override;

private:
    Routine LoadNextScene();
    void ScaleFor(bool isPortrait);

    bool _wasPortrait = false;
};

} // namespace Brindle::IntroAnimation
