/*
 * Adds the component classes of the duels to a registry, each under a text key, in one call.
 */
#include "game/duels/Register.h"

#include "game/duels/end/MultiplayerEndLevelPopupController.h"
#include "game/duels/friends/BlockList.h"
#include "game/duels/friends/FriendlyMatchBanner.h"
#include "game/duels/friends/FriendlyMatchPopupController.h"
#include "game/duels/friends/MultiplayerFriendsController.h"
#include "game/duels/lobby/MultiplayerButtons.h"
#include "game/duels/lobby/MultiplayerChest.h"
#include "game/duels/lobby/MultiplayerLobbyController.h"
#include "game/duels/lobby/MultiplayerMilestones.h"
#include "game/duels/match/MultiplayerParts.h"
#include "game/duels/match/MultiplayerViewController.h"
#include "game/duels/portraits/Portraits.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

// Each key is a literal that spells the class name. Renaming a class does not change its key, so
// whatever looks a component up by text depends on the literal and not on the type. The entries
// are in alphabetical order, which makes a missing or doubled one easy to spot.
void RegisterDuels(Registry& registry) {
    // The three classes of the blocked players' screen work together: the view holds a reference
    // to the list, and the list asks each row it fills for its cell controller.
    registry.Add<BlockListCellController>("BlockListCellController");
    registry.Add<BlockListListController>("BlockListListController");
    registry.Add<BlockListViewController>("BlockListViewController");
    registry.Add<FriendlyMatchErrorPopupController>("FriendlyMatchErrorPopupController");
    registry.Add<FriendlyMatchGameNotificationMessageController>("FriendlyMatchGameNotificationMessageController");
    registry.Add<FriendlyMatchPopupController>("FriendlyMatchPopupController");
    registry.Add<IsMultiplayerTutorialComponent>("IsMultiplayerTutorialComponent");
    registry.Add<MilestoneCellController>("MilestoneCellController");
    registry.Add<MilestonesPopupController>("MilestonesPopupController");
    registry.Add<MultiplayerButtonController>("MultiplayerButtonController");
    registry.Add<MultiplayerChestController>("MultiplayerChestController");
    // Three of its methods can be reached by name as well, through the operations it declares in
    // its `VisitFields`.
    registry.Add<MultiplayerEndLevelPopupController>("MultiplayerEndLevelPopupController");
    registry.Add<MultiplayerFriendCellController>("MultiplayerFriendCellController");
    registry.Add<MultiplayerFriendsController>("MultiplayerFriendsController");
    registry.Add<MultiplayerFriendsListController>("MultiplayerFriendsListController");
    registry.Add<MultiplayerFriendsTitleController>("MultiplayerFriendsTitleController");
    registry.Add<MultiplayerIngameController>("MultiplayerIngameController");
    registry.Add<MultiplayerIngamePanelController>("MultiplayerIngamePanelController");
    registry.Add<MultiplayerLobbyController>("MultiplayerLobbyController");
    registry.Add<MultiplayerMilestoneController>("MultiplayerMilestoneController");
    // Used by more than one screen: the end of a match and the cells of the block list both hold
    // references to it and call its `Init`.
    registry.Add<MultiplayerPortraitController>("MultiplayerPortraitController");
    registry.Add<MultiplayerRewardPopupController>("MultiplayerRewardPopupController");
    registry.Add<MultiplayerScoreController>("MultiplayerScoreController");
    registry.Add<MultiplayerTutorialPopupController>("MultiplayerTutorialPopupController");
    registry.Add<RotatingSceneObject>("RotatingSceneObject");
    registry.Add<RouletteController>("RouletteController");
    registry.Add<SocialMultiplayerCardController>("SocialMultiplayerCardController");
    registry.Add<TrophiesParticleController>("TrophiesParticleController");
}

} // namespace Lexmoor
