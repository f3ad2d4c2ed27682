/*
 * Adds the advert components to the engine's registry, each under a string equal to its class
 * name. The simulated installer and the demo views and controllers come first, then the
 * controllers of the real popups and buttons.
 */
#include "game/adverts/Register.h"

#include "game/adverts/demo/DemoViews.h"
#include "game/adverts/gateway/GameVideoAdsManagerEmpty.h"
#include "game/adverts/popups/BoardAdButtons.h"
#include "game/adverts/popups/RemoveAdsReminderPopup.h"
#include "game/adverts/popups/ShopAdsPopupController.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterAdverts(Registry& registry) {
    registry.Add<SimulatedAdvertsInstaller>("SimulatedAdvertsInstaller");

    // The string is the key under which the type is registered. Renaming the class doesn't change
    // it, so the two have to be kept in step by hand.
    registry.Add<DemoShopView>("DemoShopView");
    registry.Add<DemoVideoController>("DemoVideoController");
    registry.Add<DemoSurveyController>("DemoSurveyController");
    registry.Add<DemoAudioController>("DemoAudioController");
    registry.Add<DemoBannerController>("DemoBannerController");

    registry.Add<PullAdsPopupButtonController>("PullAdsPopupButtonController");
    registry.Add<AudioAdButtonController>("AudioAdButtonController");
    registry.Add<AudioAdTypeController>("AudioAdTypeController");
    registry.Add<ShopAdsPopupController>("ShopAdsPopupController");
    registry.Add<ShopAdsPopupWidget>("ShopAdsPopupWidget");
    registry.Add<RemoveAdsReminderPopup>("RemoveAdsReminderPopup");
}

} // namespace Lexmoor
