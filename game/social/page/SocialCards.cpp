/*
 * Fills the cards of the friends page and answers their buttons. The list calls SetData on a card,
 * which reads the services and sets texts, images and glow; buttons reach their methods through
 * the names given in VisitFields. The rankings card finishes later, when its figures arrive, and
 * the invite card redraws itself after a claim. Where a change can alter which cards or templates
 * are shown, the card asks the whole page to refresh. The invitation popup waits on the share
 * service's events to close or to offer its buttons again.
 */
#include "game/social/page/SocialCards.h"

#include "game/contracts/Session.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/model/player/PlayerModel.h"
#include "game/profile/ProfilePopupController.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/inbox/InboxPopupController.h"
#include "game/social/invites/InviteManager.h"
#include "game/social/rankings/RankingsPopupController.h"
#include "game/social/sharing/ShareController.h"
#include "game/social/signin/ConnectionController.h"
#include "game/social/users/SocialUsersManager.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Slider.h"
#include "platform/OpenUrl.h"

namespace Lexmoor {
namespace {

// Pads to at least two digits: 7 gives "07", 12 gives "12" and 100 stays "100".
std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

} // namespace

// --- Connecting ------------------------------------------------------------------------------------------------------

void SocialFacebookConnectOfferCardController::Connect() {
    Audio::Play("btn_main");
    // Nothing is redrawn here. The list listens to LoggedIn, and its IsListed leaves this card out
    // for a connected player.
    Service<FacebookConnectionController>().Login(SocialActionSource::SocialScreenCard);
}

void SocialFacebookConnectOfferCardController::VisitFields(FieldVisitor& fields) {
    BaseSocialCellView::VisitFields(fields);
    fields.Operation<&SocialFacebookConnectOfferCardController::Connect>("Connect", this);
}

// --- Rankings --------------------------------------------------------------------------------------------------------

void SocialRankingsCardController::SetData(const SocialScreenCardModel& card) {
    // The base call comes first because it switches the glow off; a glow set before it would be
    // lost.
    BaseSocialCellView::SetData(card);
    ShowPlayerName(*_userNameText);
    _userLevelText->SetText(NextCampaignLevelText());
    AvatarHelper::LoadPlayerAvatar(*_portrait);
    // Name, level and avatar are renewed on every call, but a second load is not started while one
    // is under way. DisplayUserData clears the flag, so each way out of a load has to end there or
    // the card would not load again.
    if (std::exchange(_isLoading, true))
        return;
    if (IsSessionOffline()) {
        // The offline path does not go through Load, so the opening is tracked here by hand.
        RankingsDataLoader::TrackOpen(RankingType::Local);
        return DisplayUserData({});
    }
    // Success and failure both end in DisplayUserData; a failure passes default data.
    Service<RankingsDataLoader>().Load(RankingType::Local, nullptr,
                                       Bind<&SocialRankingsCardController::DisplayUserData>(this),
                                       Bind(this, [this] { DisplayUserData({}); }));
}

void SocialRankingsCardController::DisplayUserData(const RankingData& data) {
    _isLoading = false;
    _spinner->SetActive(false);
    // Medal i stands for place i + 1: position 2 lights _medals[1] alone, and a position beyond
    // the last medal lights none.
    for (int i = 0; i < std::ssize(_medals); ++i)
        _medals[static_cast<size_t>(i)]->SetActive(i + 1 == data.PlayerPosition);
    // Positions count from 1, so anything lower means there is no rank to show, and dashes replace
    // both figures.
    if (data.PlayerPosition < 1) {
        _userScoreText->SetText("--");
        _userPositionText->SetText("--");
        return SetGlow(false);
    }
    // The points come from the player's own social data; the loaded ranking supplies just the
    // position.
    _userScoreText->SetText(std::to_string(Service<SocialUsersManager>().LocalPlayerSocialData()->Points));
    _userPositionText->SetText(std::to_string(data.PlayerPosition));
    // Positions below 1 have returned above, so the glow goes with the places that have a medal.
    SetGlow(data.PlayerPosition <= std::ssize(_medals));
}

void SocialRankingsCardController::OnButtonClick() {
    if (!IsSessionOffline()) {
        Audio::Play("btn_main");
        return PushPopup(RankingsPopupController::kTemplate);
    }
    // Rankings are not opened offline; the click explains the state instead.
    ConfirmationPopupController::SpawnPopup(
        [](ConfirmationPopupController& popup) { popup.SetOfflineWithRestartContent("social_rankings_card"); });
}

void SocialRankingsCardController::VisitFields(FieldVisitor& fields) {
    BaseSocialCellView::VisitFields(fields);
    fields.Required("userNameText", _userNameText);
    fields.Required("userScoreText", _userScoreText);
    fields.Required("userLevelText", _userLevelText);
    fields.Required("userPositionText", _userPositionText);
    fields.Required("spinner", _spinner);
    fields.Required("portrait", _portrait);
    fields.Field("medals", _medals);
    fields.Operation<&SocialRankingsCardController::OnButtonClick>("OnButtonClick", this);
}

// --- Inbox, sharing, the publisher's pages ---------------------------------------------------------------------------

void SocialInboxCardController::SetData(const SocialScreenCardModel& card) {
    BaseSocialCellView::SetData(card);
    const int count = Service<InboxManager>().GetMessageAlertCount();
    _countText->SetText(std::to_string(count));
    // The switch is on the parent, so whatever surrounds the number disappears with it at zero.
    _countText->Object().Parent()->SetActive(count > 0);
    // Glow follows messages with rewards, not the count, so a card can show a number without
    // glowing.
    SetGlow(Service<InboxManager>().HasRewardedMessages());
}

void SocialInboxCardController::OnButtonClick() {
    Audio::Play("btn_main");
    // Refreshes the page and not just this card, because IsListed drops the inbox card once there
    // are no messages to show.
    InboxPopupController::Open(Bind(this, [this] { RefreshPage(); }));
}

void SocialInboxCardController::VisitFields(FieldVisitor& fields) {
    BaseSocialCellView::VisitFields(fields);
    fields.Required("countText", _countText);
    fields.Operation<&SocialInboxCardController::OnButtonClick>("OnButtonClick", this);
}

void SocialShareCardController::Share() {
    Service<ShareController>().Share(ShareType::ALL);
    Audio::Play("btn_main");
}

void SocialShareCardController::VisitFields(FieldVisitor& fields) {
    BaseSocialCellView::VisitFields(fields);
    fields.Operation<&SocialShareCardController::Share>("Share", this);
}

void SocialCommunityCardController::OnInstaButtonClick() {
    Audio::Play("btn_main");
    OpenUrl(Service<SocialScreenModel>().InstagramUrl);
    // InstagramReminderPopupInserter tests this flag, so a visit from here also stands in the way
    // of later reminders.
    Service<PlayerModel>().InstagramLinkPressed = true;
}

void SocialCommunityCardController::OnFbButtonClick() {
    Audio::Play("btn_main");
    OpenUrl(Service<SocialScreenModel>().FacebookUrl);
}

void SocialCommunityCardController::OnFbGroupButtonClick() {
    Audio::Play("btn_main");
    OpenUrl(Service<SocialScreenModel>().FacebookGroupUrl);
    // Of the three buttons, this one alone counts towards the achievement, by one for each press.
    Service<IAchievementsModel>().IncreaseAchievementProgress(AchievementType::VISIT_COMMUNITY, 1);
}

void SocialCommunityCardController::VisitFields(FieldVisitor& fields) {
    BaseSocialCellView::VisitFields(fields);
    fields.Operation<&SocialCommunityCardController::OnInstaButtonClick>("OnInstaButtonClick", this);
    fields.Operation<&SocialCommunityCardController::OnFbButtonClick>("OnFbButtonClick", this);
    fields.Operation<&SocialCommunityCardController::OnFbGroupButtonClick>("OnFbGroupButtonClick", this);
}

// --- Invitations -----------------------------------------------------------------------------------------------------

void InviteFriendsRewardDetail::Setup(const InviteReward& milestone, int nextAmount) {
    const MilestoneState state = Service<InviteManager>().StateOf(milestone);
    // Just the first entry of the reward is drawn, even if the milestone grants more; the popup in
    // CollectReward receives the whole reward.
    const ResourcePool::Entry reward = milestone.Reward.FirstElement();
    _neededFriends->SetText(TwoDigits(milestone.InviteAmount));
    // Both states mean reached but not yet claimed, whether or not it is this milestone's turn to
    // be collected.
    _achievedImage->SetActive(state == MilestoneState::Collectable || state == MilestoneState::ReachedButNotNext);
    _completedImage->SetActive(state == MilestoneState::Claimed);
    Locale::TextLabelExtensions::Set(
        *_rewardAmount,
        LXResourcesUtils::ShortAmountText(LXResourcesUtils::ResourceNameToType(reward.Name), reward.Amount));
    // A claimed milestone gives up its amount and picture and keeps the completed mark.
    _rewardAmount->Object().SetActive(state != MilestoneState::Claimed);
    _rewardImage->Object().SetActive(state != MilestoneState::Claimed);
    LXResourcesUtils::ShowResourceInImage(*_rewardImage, reward.Name);

    // With a milestone at 5, the next at 10 and 7 invited, beyond is 2, way is 5 and the slider
    // stands at 0.4. For the last milestone nextAmount is 0, way turns negative and the slider is
    // hidden. The same test keeps a way of 0 from being divided by.
    const int beyond = Service<InviteManager>().InvitedPlayersCount() - milestone.InviteAmount;
    const int way = nextAmount - milestone.InviteAmount; // none between two of one amount
    _percentageCompleted->Object().SetActive(way > 0);
    _percentageCompleted->SetValue(way > 0 ? static_cast<float>(beyond) / static_cast<float>(way) : 0);
}

void InviteFriendsRewardDetail::VisitFields(FieldVisitor& fields) {
    fields.Required("achievedImage", _achievedImage);
    fields.Required("completedImage", _completedImage);
    fields.Required("neededFriends", _neededFriends);
    fields.Required("rewardAmount", _rewardAmount);
    fields.Required("rewardImage", _rewardImage);
    fields.Required("percentage", _percentageCompleted);
}

void SocialInviteCardController::SetData(const SocialScreenCardModel& card) {
    BaseSocialCellView::SetData(card);
    const std::string noAds = LXResourcesUtils::ResourceTypeToName(ResourceType::NO_ADS);
    // A player who has the no-ads item, or has it waiting in the inbox, is not offered it again.
    // This must precede UpdateState, which reads the milestones from the same config.
    if (Service<PlayerModel>().Resources()[noAds] > 0 || Service<IInbox>().Holds(noAds))
        Service<InviteRewardConfig>().RemoveNoAdsReward();
    UpdateState();
}

void SocialInviteCardController::UpdateState() {
    const auto& invites = Service<InviteManager>();
    const auto& config = Service<InviteRewardConfig>();
    const InviteReward* ready = invites.MilestoneToCollect();
    _buttonText->SetTextKey(ready ? "social_screen_collect_button" : "invite_button");
    SetGlow(ready);
    // Beyond this point CurrentMilestone is dereferenced and the fields that VisitFields does not
    // mark as required are used. Button text and glow are set before it, so they are right on the
    // completed card too.
    if (invites.InvitationsCompleted())
        return;

    const auto& milestones = config.InviteMilestoneRewards();
    // Views without a milestone are hidden, and milestones beyond the last view are not drawn.
    // Amounts of 3, 5 and 10 pass 5, 10 and 0 as the next amount.
    for (size_t i = 0; i < _rewardDetailList.size(); ++i) {
        _rewardDetailList[i]->Object().SetActive(i < milestones.size());
        if (i < milestones.size())
            _rewardDetailList[i]->Setup(milestones[i], i + 1 < milestones.size() ? milestones[i + 1].InviteAmount : 0);
    }
    // Capped so that the text does not run past its goal: 27 invited with a highest milestone of
    // 20 reads "20/20".
    const int invited = std::min(invites.InvitedPlayersCount(), config.MaxMilestone());
    _amountText->SetText(TwoDigits(invited) + "/" + TwoDigits(config.MaxMilestone()));
    const auto pending = invites.PendingMilestoneClaims();
    // Unclaimed milestones go before the current one. With 7 invited and the milestone at 5
    // pending, the bar gets 5 of 5; with none pending and the next at 10, it gets 7 of 10. The
    // reference may point into pending, which therefore has to outlive it.
    const InviteReward& next = pending.empty() ? *invites.CurrentMilestone() : pending.front();
    _currentMilestoneProgressBar->Init(pending.empty() ? invited : next.InviteAmount, next.InviteAmount);
    LXResourcesUtils::ShowResourceInImage(*_currentMilestoneRewardImage, next.Reward.FirstElement().Name);
}

void SocialInviteCardController::OnButtonClick() {
    Audio::Play("btn_main");
    if (Service<InviteManager>().MilestoneToCollect())
        CollectReward();
    else
        PushPopup(InviteFriendsPopupController::kTemplate);
}

void SocialInviteCardController::CollectReward() {
    auto& invites = Service<InviteManager>();
    // Copied, so that amount and reward do not depend on the manager's pointer after the claim.
    // The dereference relies on OnButtonClick having found a milestone first.
    const InviteReward milestone = *invites.MilestoneToCollect();
    // A refused claim shows no reward and leaves the card as it is.
    if (!invites.ClaimMilestone(milestone.InviteAmount))
        return;
    RewardInstantPopupController::SpawnPopup(
        [reward = milestone.Reward](RewardInstantPopupController& popup) { popup.Init(reward); });
    // After the last claim the card needs another template, which OriginalOf picks during a page
    // refresh. Until then the same card can be redrawn in place.
    if (invites.InvitationsCompleted())
        RefreshPage();
    else
        UpdateState();
}

void SocialInviteCardController::VisitFields(FieldVisitor& fields) {
    BaseSocialCellView::VisitFields(fields);
    // The four entries given to Field are those UpdateState touches after its check for completed
    // invitations, so the button text is the one it needs in either case.
    fields.Field("amountText", _amountText);
    fields.Field("rewardDetailList", _rewardDetailList);
    fields.Required("buttonText", _buttonText);
    fields.Field("currentMilestoneProgressBar", _currentMilestoneProgressBar);
    fields.Field("currentMilestoneRewardImage", _currentMilestoneRewardImage);
    fields.Operation<&SocialInviteCardController::OnButtonClick>("OnButtonClick", this);
}

void InviteFriendsPopupController::OnCreate() {
    auto& sharing = Service<IShareController>();
    // A successful share takes the same way out as the close button, sound included; a failed one
    // brings the buttons back for another try.
    sharing.OnShareReady.Add(Bind<&InviteFriendsPopupController::Close>(this));
    sharing.OnShareFailed.Add(Bind(this, [this] { SetWaiting(false); }));
    SetWaiting(false);
}

void InviteFriendsPopupController::SetWaiting(bool isWaiting) {
    _activeVisuals->SetActive(!isWaiting);
    _waitingVisuals->SetActive(isWaiting);
}

void InviteFriendsPopupController::Share(const std::string& type) {
    // Set before sharing starts: if a failure were reported during the call, the reverse order
    // would leave the popup waiting.
    SetWaiting(true);
    // The type arrives as text from the template; a name the enum does not know falls back to ALL.
    Service<ShareController>().Share(ParseEnum<ShareType>(type).value_or(ShareType::ALL));
}

void InviteFriendsPopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void InviteFriendsPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("activeVisuals", _activeVisuals);
    fields.Required("waitingVisuals", _waitingVisuals);
    fields.Operation<&InviteFriendsPopupController::Share>("Share", this);
    fields.Operation<&InviteFriendsPopupController::Close>("Close", this);
}

void ShareButtonFxController::OnEnable() {
    // Enabling can happen many times, so the effect is created once and then kept.
    if (!_effect)
        _effect = TransformFxExtension::InstantiateFx(&Object(), _effectTemplate);
}

// The name "effect" binds the template to copy from, not the instance in _effect, which OnEnable
// makes.
void ShareButtonFxController::VisitFields(FieldVisitor& fields) { fields.Required("effect", _effectTemplate); }

void ShareButtonController::Share() {
    PushPopup(InviteFriendsPopupController::kTemplate);
    Audio::Play("btn_close");
}

void ShareButtonController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&ShareButtonController::Share>("Share", this);
}

} // namespace Lexmoor
