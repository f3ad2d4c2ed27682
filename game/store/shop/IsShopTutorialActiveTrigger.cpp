/*
 * Judges the shop and the player's level anew at each screen that is reported, so a later screen
 * can also take the completion back.
 */
#include "game/store/shop/IsShopTutorialActiveTrigger.h"

#include "game/contracts/Session.h"
#include "game/contracts/store/Store.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"

namespace Lexmoor {

void IsShopTutorialActiveTrigger::Start() {
    // Drops the subscription of an earlier Start.
    Reset();
    // The else branch calls the base's Reset on purpose: the one of this class would end the
    // subscription, and no later screen would be judged.
    _screenShown = UI::Screens().ShownScreen().Subscribe([this](UI::UIScreen&) {
        const bool isOpen = !IsSessionOffline() && Service<IGameProductProvider>().HasAnyProducts();
        if (isOpen && Service<PlayerModel>().HighestLevelInCurrentLanguageCampaign() >=
                          Service<ConfigModel>().GetTutorialGlobal<int>("min_level_for_shop"))
            Complete();
        else
            TutorialComponent::Reset();
    });
}

void IsShopTutorialActiveTrigger::Reset() {
    TutorialComponent::Reset();
    _screenShown.Reset();
}

} // namespace Lexmoor
