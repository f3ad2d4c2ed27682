/*
 * Registers the animation components in the registry it is given, but their assets in the current
 * DataAssetRegistry.
 */
#include "engine/animation/RegisterAnimation.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/animation/StateAnimation.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/assets/DataAssets.h"

namespace Engine {

void RegisterAnimation(ComponentRegistry& registry) {
    registry.Add<TweenAnimation>("TweenAnimation");
    registry.Add<ClipAnimation>("ClipAnimation");
    registry.Add<TimelineDirector>("TimelineDirector");
    registry.Add<StateAnimation>("StateAnimation");

    // This registry doesn't come from the caller, so the right one must be current before the
    // call.
    auto& assets = DataAssetRegistry::Current();
    assets.Add<AnimationClip>("AnimationClip");
    assets.Add<Timeline>("Timeline");
}

} // namespace Engine
