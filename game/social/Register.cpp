/*
 * Enters the component types of the social features in the registry, each under a string key equal
 * to its class name. One function does it all, in groups: the inbox, sign-in and sharing, the
 * rankings, and the social screen with its cards. The types of the provider integrations come from
 * RegisterProviders, which is handed the same registry.
 */
#include "game/social/Register.h"

#include "game/social/inbox/InboxPopupController.h"
#include "game/social/local/LocalAccountPopupController.h"
#include "game/social/local/LocalShareSheet.h"
#include "game/social/page/InstagramReminder.h"
#include "game/social/page/SocialCards.h"
#include "game/social/rankings/RankingsPopupController.h"
#include "game/social/signin/LinkConnectionPopupController.h"
#include "game/social/signin/LinkingManager.h"

#include "framework/integrations/providers/ProviderInstallers.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

// The keys are literals and not derived from the types, so renaming a class leaves its key as it
// was. Whoever looks a type up by name depends on the string, which should change only together
// with its users.
void RegisterSocial(Registry& registry) {
    // The four cell views are types of their own and need their own entries; registering the list
    // doesn't bring them in.
    registry.Add<InboxPopupController>("InboxPopupController");
    registry.Add<InboxScrollList>("InboxScrollList");
    registry.Add<RewardInboxCellView>("RewardInboxCellView");
    registry.Add<SurveyInboxCellView>("SurveyInboxCellView");
    registry.Add<CommunicationInboxCellView>("CommunicationInboxCellView");
    registry.Add<TestMessageInboxCellView>("TestMessageInboxCellView");
    registry.Add<InboxButtonController>("InboxButtonController");

    // Provider types have their own function, so a new one belongs there and not in this list.
    RegisterProviders(registry);
    registry.Add<LocalAccountPopupController>("LocalAccountPopupController");
    registry.Add<ShowKeyButtonController>("ShowKeyButtonController");
    registry.Add<ShareSheetPopupController>("ShareSheetPopupController");
    registry.Add<LinkConnectionPopupController>("LinkConnectionPopupController");
    registry.Add<FacebookButtonController>("FacebookButtonController");
    registry.Add<GamesButtonController>("GamesButtonController");
    registry.Add<LinkRewardBadgeWidget>("LinkRewardBadgeWidget");
    registry.Add<SaveProgressButtonController>("SaveProgressButtonController");
    registry.Add<AccountMergePopupController>("AccountMergePopupController");
    registry.Add<AccountMergeData>("AccountMergeData");

    registry.Add<RankingsPopupController>("RankingsPopupController");
    registry.Add<RankingListController>("RankingListController");
    registry.Add<RankingListCell>("RankingListCell");
    registry.Add<RankingsPortrait>("RankingsPortrait");
    registry.Add<RankingsButtonController>("RankingsButtonController");

    // A new card needs its line here and its header above: Add takes the class as a template
    // argument, so the type has to be known at this point.
    registry.Add<SocialScreenController>("SocialScreenController");
    registry.Add<SocialScreenListController>("SocialScreenListController");
    registry.Add<SocialScreenTutorialPopupController>("SocialScreenTutorialPopupController");
    registry.Add<SocialScreenAlertController>("SocialScreenAlertController");
    registry.Add<SocialScreenButtonLockController>("SocialScreenButtonLockController");
    registry.Add<IsSocialScreenTutorialActiveTrigger>("IsSocialScreenTutorialActiveTrigger");
    registry.Add<SocialFacebookConnectOfferCardController>("SocialFacebookConnectOfferCardController");
    registry.Add<SocialRankingsCardController>("SocialRankingsCardController");
    registry.Add<SocialInboxCardController>("SocialInboxCardController");
    registry.Add<SocialShareCardController>("SocialShareCardController");
    registry.Add<SocialCommunityCardController>("SocialCommunityCardController");
    registry.Add<SocialInviteCardController>("SocialInviteCardController");
    registry.Add<InviteFriendsRewardDetail>("InviteFriendsRewardDetail");
    registry.Add<InviteFriendsPopupController>("InviteFriendsPopupController");
    registry.Add<ShareButtonController>("ShareButtonController");
    registry.Add<ShareButtonFxController>("ShareButtonFxController");
    registry.Add<InstagramReminderPopupController>("InstagramReminderPopupController");
}

} // namespace Lexmoor
