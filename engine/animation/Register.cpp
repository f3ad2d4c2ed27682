/*
 * Registers the animation components and the two assets they play in one registry, under fixed
 * names.
 */
#include "engine/animation/Register.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/animation/StateAnimation.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/assets/Registry.h"

namespace Engine {

void RegisterAnimation(Registry& registry) {
    registry.Add<TweenAnimation>("TweenAnimation");
    registry.Add<ClipAnimation>("ClipAnimation");
    registry.Add<TimelineDirector>("TimelineDirector");
    registry.Add<StateAnimation>("StateAnimation");

    // Unlike the overload for a ComponentRegistry, this one puts assets beside the components.
    registry.Add<AnimationClip>("AnimationClip");
    registry.Add<Timeline>("Timeline");
}

} // namespace Engine
