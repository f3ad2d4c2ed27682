/*
 * Turns invitation links and letters into friends, referrals and milestone rewards. Outward, an
 * opened link or a referred install sends letters to the inviter through the inbox. Inward, each
 * inbox update is read into the friends and the invite history, and the letters are deleted. The
 * number of invited players in the history then decides, together with the last claimed amount,
 * which milestone can be collected. Referrals and incoming letters wait until the game is loaded,
 * because both write to the history.
 */
#include "game/social/invites/InviteManager.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/config/TableRows.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/invites/InviteTracking.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Lexmoor {

// --- What invitations pay --------------------------------------------------------------------------------------------

void InviteRewardConfig::InjectMembers(Dependency::Injector& injector) { injector.Required(_config); }

// The argument isn't used; the rows come from the global table. The old milestones are cleared
// first, so parsing again doesn't double them.
void InviteRewardConfig::Parse(const AttrDic&) {
    _milestones.clear();
    ForEachRow("invite_friends_milestones", _config->GetGlobal("invite_friends_milestones"),
               [this](const AttrDic& row) {
                   _milestones.push_back({.InviteAmount = row.GetValue("amount").ToInt(),
                                          .Reward = ResourcePoolParser::Parse(row["reward"])});
               });
    // Ascending order matters: CurrentMilestone returns the first one above the count and relies
    // on it being the nearest.
    std::ranges::sort(_milestones, {}, &InviteReward::InviteAmount);
}

// Replaces the whole reward of such a milestone, not just its NO_ADS part: whatever else was in
// that pool goes too.
void InviteRewardConfig::RemoveNoAdsReward() {
    const auto replacement = _config->GetGlobal<ResourcePool>("invite_friends_no_ads_replacement");
    for (InviteReward& milestone : _milestones)
        if (milestone.Reward.Get(ResourceType::NO_ADS) > 0)
            milestone.Reward = replacement;
}

// --- Invitations -----------------------------------------------------------------------------------------------------

void InviteManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_friends);
    injector.Required(_inbox);
    injector.Required(_rewards);
    injector.Required(_history);
    injector.Required(_playerData);
    injector.Required(_player);
    injector.Required(_appEvents);
    injector.Initializer<&InviteManager::OnDependencyReady>(this);
}

void InviteManager::OnDependencyReady() {
    _inbox->InboxUpdated.Add(Bind<&InviteManager::OnInboxUpdated>(this));
    _appEvents->GameWasLoaded().Add(0, Bind<&InviteManager::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(0, Bind<&InviteManager::OnGameWillRestart>(this));
}

void InviteManager::OnGameWasLoaded() {
    // Must be set before the two calls below, which would otherwise put their work off again.
    // Letters that came before the game was loaded are read now.
    _gameLoaded = true;
    OnInboxUpdated();
    if (!_waitingReferrerId.empty())
        ReferredInstall(std::exchange(_waitingReferrerId, {}));
    // An entry holds the inviter and the player's own id at that time. If a guest with id 10
    // opened the link of 7 and now plays as 20, the entry 7 to 10 is another's, and AddFriend(7)
    // writes to 7 again, this time from 20. The loop below goes over a copy, since AddFriend
    // erases from the map and may add to it.
    const auto isAnothers = [this](const auto& each) { return each.second != _playerData->Id(); };
    if (Service<Login::IUserService>().User()->IsNewUser) // who hasn't opened any link yet
        std::erase_if(_guestsInviters, isAnothers);
    // The guest may have signed in since, and the links aren't opened again.
    for (const auto& each : std::map(_guestsInviters))
        if (isAnothers(each))
            AddFriend(each.first);
}

Deeplink::DeepLinkData InviteManager::GenerateDeepLink(const std::string& myUserId, const std::string& campaign) {
    Deeplink::DeepLinkData data{.Action = Action, .Campaign = campaign};
    data.Parameters.Set(IdKey, myUserId);
    return data;
}

void InviteManager::HandleDeepLink(const Deeplink::DeepLinkData& data) {
    if (data.Action == Action)
        AddFriend(data.Parameters.Get(IdKey));
}

// None for an id that can't be parsed, for zero and for the player's own. The result is written
// anew from the number, so that one player has one spelling in the comparisons and keys that use
// it.
std::optional<std::string> InviteManager::StrangersId(const std::string& id) const {
    const auto number = ParseUserId(id);
    return number && *number != 0 && *number != _playerData->IdAsULong() ? std::optional(std::to_string(*number))
                                                                         : std::nullopt;
}

void InviteManager::AddFriend(const std::string& requesterId) {
    if (const auto id = StrangersId(requesterId)) {
        _inbox->SendMessage(FriendshipInboxMessage(_playerData->Id()), *id, {"FRIENDSHIP"});
        if (*id == _history->ReferrerId) // whose server may have been away the first time; it counts each player once
            _inbox->SendMessage(InviteInboxMessage(_playerData->Id()), *id, {"INVITE"});
        _friends->AddCustomFriendId(*id);
        Service<IGameSaver>().SaveLocalGameInBackground(); // the link isn't opened again
        // Erased first, because emplace wouldn't overwrite an entry with an older player id. Only
        // a user without links is noted again; for a linked one the matter ends here.
        _guestsInviters.erase(*id);
        if (Service<Login::IUserService>().User()->Links.empty())
            _guestsInviters.emplace(*id, _playerData->Id());
    }
}

void InviteManager::ReferredInstall(const std::string& referrerId) {
    // Only the latest referrer is kept while waiting. OnGameWasLoaded takes it out and calls again
    // with the flag set.
    if (!_gameLoaded) {
        _waitingReferrerId = referrerId;
        return;
    }
    const auto id = StrangersId(referrerId);
    // The first referrer stays for good: a later one is ignored, as is an id that is unusable or
    // the player's own.
    if (!id || !_history->ReferrerId.empty())
        return;
    // Also what lets AddFriend send the INVITE letter again if the player opens this referrer's
    // link later.
    _history->ReferrerId = *id;
    _inbox->SendMessage(InviteInboxMessage(_playerData->Id()), *id, {"INVITE"});
    InviteTracking::TrackInviteAttribution(*id, _playerData->Id());
    _friends->AddCustomFriendId(*id);
    Service<IGameSaver>().SaveLocalGameInBackground();
}

void InviteManager::OnConversionSuccess(const AppsFlyer::AppsFlyerConversionData& data) {
    // Later launches don't count as an install, nor does one without a referrer.
    if (data.IsFirstLaunch() && !data.ReferrerCustomerId().empty())
        ReferredInstall(data.ReferrerCustomerId());
}

void InviteManager::OnInboxUpdated() {
    if (!_gameLoaded)
        return;
    std::vector<std::string> read;
    for (const auto& message : _inbox->Invites()) {
        const auto& invite = dynamic_cast<const InviteInboxMessage&>(*message);
        // Noted before the check, so that an unusable letter is deleted too and doesn't come up at
        // each update.
        read.push_back(invite.MessageId);
        if (!StrangersId(invite.InvitedUserId)) {
            Log::e("A letter tells of an invited player, but not of whom: " + invite.MessageId);
            continue;
        }
        _friends->AddCustomFriendId(invite.InvitedUserId);
        // A second letter about the same player still adds the friend, but neither the history nor
        // the achievement counts them twice.
        if (!_history->HasInvitedPlayer(invite.InvitedUserId)) {
            _history->AddInviteData(invite);
            Service<IAchievementsModel>().IncreaseAchievementProgress(AchievementType::INVITATION_ACCEPTED, 1);
        }
    }
    for (const auto& message : _inbox->Friendship()) {
        _friends->AddCustomFriendId(dynamic_cast<const FriendshipInboxMessage&>(*message).FriendUserId);
        read.push_back(message->MessageId);
    }
    // Deleted in one go after both loops, since these walk the manager's own lists, and after the
    // history has taken in what the letters told.
    _inbox->DeleteMessages(read);
}

// --- Milestones ------------------------------------------------------------------------------------------------------

const InviteReward* InviteManager::CurrentMilestone() const {
    // The next goal, strictly above the count: with milestones at 1, 3 and 5 and three players
    // invited, it is 5. Null once all are reached. The pointer leads into the config's list and
    // doesn't outlive a new Parse.
    for (const InviteReward& milestone : _rewards->InviteMilestoneRewards())
        if (milestone.InviteAmount > InvitedPlayersCount())
            return &milestone;
    return nullptr;
}

// All that are reached but unclaimed. With milestones at 1, 3 and 5, five players invited and 1
// claimed last, these are 3 and 5.
std::vector<InviteReward> InviteManager::PendingMilestoneClaims() const {
    std::vector<InviteReward> pending;
    for (const InviteReward& milestone : _rewards->InviteMilestoneRewards())
        if (milestone.InviteAmount <= InvitedPlayersCount() && milestone.InviteAmount > _history->LastRewardMilestone)
            pending.push_back(milestone);
    return pending;
}

// Milestones are claimed in ascending order, as one number stands for all claims up to it. With
// milestones at 1, 3 and 5, five players invited and 1 claimed last, 1 is Claimed, 3 Collectable
// and 5 ReachedButNotNext. With four invited, 5 would be Ahead.
MilestoneState InviteManager::StateOf(const InviteReward& milestone) const {
    if (InvitedPlayersCount() < milestone.InviteAmount)
        return MilestoneState::Ahead;
    if (_history->LastRewardMilestone >= milestone.InviteAmount)
        return MilestoneState::Claimed;
    // Needn't look at the count: whatever lies below a reached milestone is reached as well.
    const auto isOwedBefore = [&](const InviteReward& each) {
        return each.InviteAmount > _history->LastRewardMilestone && each.InviteAmount < milestone.InviteAmount;
    };
    return std::ranges::none_of(_rewards->InviteMilestoneRewards(), isOwedBefore) ? MilestoneState::Collectable
                                                                                  : MilestoneState::ReachedButNotNext;
}

const InviteReward* InviteManager::MilestoneToCollect() const {
    for (const InviteReward& milestone : _rewards->InviteMilestoneRewards())
        if (StateOf(milestone) == MilestoneState::Collectable)
            return &milestone;
    return nullptr;
}

// The amount must be that of the milestone now collectable. A second call with the same amount
// fails, because the first has moved LastRewardMilestone up to it.
bool InviteManager::ClaimMilestone(int inviteAmount) {
    const InviteReward* milestone = MilestoneToCollect();
    if (!milestone || milestone->InviteAmount != inviteAmount)
        return false;
    // Set before the reward is given and saved with it below, so the save holds both the claim and
    // what it paid.
    _history->LastRewardMilestone = inviteAmount;
    InviteTracking::TrackInviteClaimedMilestone(inviteAmount);
    LXResourcesUtils::GiveReward(*_player, milestone->Reward, "invite_multi_reward", std::to_string(inviteAmount));
    Service<IGameSaver>().SaveLocalGame();
    return true;
}

} // namespace Lexmoor
