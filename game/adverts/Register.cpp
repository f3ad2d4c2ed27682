#include "game/adverts/Register.h"

#include "game/adverts/demo/DemoViews.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterAdverts(Registry& registry) {
    registry.Add<DemoShopView>("DemoShopView");
    registry.Add<DemoVideoController>("DemoVideoController");
    registry.Add<DemoSurveyController>("DemoSurveyController");
    registry.Add<DemoBannerController>("DemoBannerController");
}

} // namespace Lexmoor
