#include "game/features/Register.h"

#include "game/features/core/EventFeature.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterFeatures(Registry& registry) {
    registry.Add<StandardEventCardController>("StandardEventCardController");
    registry.Add<FeatureTutorialController>("FeatureTutorialController");
    registry.Add<FeatureTutorialSlidesCellView>("FeatureTutorialSlidesCellView");
    registry.Add<FeatureTutorialSlidesPopupController>("FeatureTutorialSlidesPopupController");
    registry.Add<FeatureRepeatPopupController>("FeatureRepeatPopupController");
}

} // namespace Lexmoor
