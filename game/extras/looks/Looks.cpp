/*
 * Makes the looks feature known to the rest of the game in two ways. One binding answers code that
 * asks for the unlock popup by its interface. A table of names lets component types be found by
 * text. The two functions share no state and do not call each other.
 */
#include "game/extras/looks/Looks.h"

#include "game/extras/looks/VanityItemCell.h"
#include "game/extras/looks/VanityLists.h"
#include "game/extras/looks/VanityPopups.h"
#include "game/extras/looks/VanityShopPage.h"
#include "game/extras/looks/VanityTutorials.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void InstallLooks(Dependency::IBindingContainer& container) {
    // A single popup object serves whoever asks for the interface, so anything it remembers is
    // shared between its users.
    container.Bind<IVanityItemUnlockPopup>().ToSingle<VanityItemUnlockPopup>();
}

void RegisterLooks(Registry& registry) {
    // The text is the key and the template argument is the type, and nothing ties one to the
    // other. Renaming a class leaves its key as it was, and a new component needs a line of its
    // own here.
    registry.Add<IsCollectionsTutorialActiveTrigger>("IsCollectionsTutorialActiveTrigger");
    registry.Add<IsVanityTutorialActiveTrigger>("IsVanityTutorialActiveTrigger");
    registry.Add<TravelingVanityItem>("TravelingVanityItem");
    registry.Add<VanityConfirmationPopupController>("VanityConfirmationPopupController");
    registry.Add<VanityDisplayAreaViewController>("VanityDisplayAreaViewController");
    registry.Add<VanityGroupCellController>("VanityGroupCellController");
    registry.Add<VanityGroupScrollList>("VanityGroupScrollList");
    registry.Add<VanityItemDataHandlerLockStateActive>("VanityItemDataHandlerLockStateActive");
    registry.Add<VanityItemDataHandlerUnlockTypeActive>("VanityItemDataHandlerUnlockTypeActive");
    registry.Add<VanityItemResourceCostController>("VanityItemResourceCostController");
    registry.Add<VanityItemUnlockPopupController>("VanityItemUnlockPopupController");
    registry.Add<VanityListCellController>("VanityListCellController");
    registry.Add<VanityListController>("VanityListController");
    registry.Add<VanityShopAlertController>("VanityShopAlertController");
    registry.Add<VanityShopButtonLockController>("VanityShopButtonLockController");
    registry.Add<VanityShopPage>("VanityShopPage");
    registry.Add<VanityStoreMenuViewController>("VanityStoreMenuViewController");
    registry.Add<VanityTutorialPopupController>("VanityTutorialPopupController");
}

} // namespace Lexmoor
