#pragma once

// Whoever opens a player's link becomes their friend. Whoever installs the game by it also counts for the milestones.

#include "game/contracts/social/Social.h"
#include "game/model/Sections.h"
#include "game/social/invites/InviteHistory.h"

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/attribution/BrindleAppsFlyer.h"
#include "framework/integrations/links/DeepLinkPlugins.h"

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Lexmoor {

class ConfigModel;
class FriendsManager;
class InboxManager;

struct InviteReward {
    /// How many invited players reach it.
    int InviteAmount = 0;
    ResourcePool Reward;
};

class InviteRewardConfig : public Object, public IConfigSection, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void Parse(const AttrDic& config) override;

    /// The lowest first.
    const std::vector<InviteReward>& InviteMilestoneRewards() const { return _milestones; }
    int MaxMilestone() const { return _milestones.empty() ? 0 : _milestones.back().InviteAmount; }
    /// For who has no adverts any more: something else in the place of that reward, until the next load.
    void RemoveNoAdsReward();

private:
    ConfigModel* _config = nullptr;
    std::vector<InviteReward> _milestones;
};

enum class MilestoneState { Ahead, Collectable, ReachedButNotNext, Claimed };

class InviteManager : public Object,
                      public IInviteManager,
                      public Deeplink::IDeepLinkHandler,
                      public AppsFlyer::IAppsFlyerConversionListener,
                      public Dependency::IInjectable {
public:
    static constexpr char Action[] = "invite";
    static constexpr char IdKey[] = "sender-id";

    void InjectMembers(Dependency::Injector& injector) override;

    /// What a link to invite others says.
    static Deeplink::DeepLinkData GenerateDeepLink(const std::string& myUserId, const std::string& campaign);
    void HandleDeepLink(const Deeplink::DeepLinkData& data) override;
    /// Tells the requester that they are friends now.
    void AddFriend(const std::string& requesterId);
    /// This game was installed by the referrer's link. Only the first one counts.
    void ReferredInstall(const std::string& referrerId);
    void OnConversionSuccess(const AppsFlyer::AppsFlyerConversionData& data) override;
    void OnConversionFailure(const std::string&) override {}

    int InvitedPlayersCount() const override { return _history->InvitedPlayersCount(); }
    /// None once all are reached.
    const InviteReward* CurrentMilestone() const;
    /// Reached, and not claimed.
    std::vector<InviteReward> PendingMilestoneClaims() const;
    bool HasPendingMilestoneClaim() const { return !PendingMilestoneClaims().empty(); }
    bool InvitationsCompleted() const { return !CurrentMilestone() && !HasPendingMilestoneClaim(); }
    MilestoneState StateOf(const InviteReward& milestone) const;
    /// The one whose turn it is; none while there is nothing to collect.
    const InviteReward* MilestoneToCollect() const;
    /// Pays it and saves that. False when it isn't its turn.
    bool ClaimMilestone(int inviteAmount);

private:
    void OnDependencyReady();
    void OnGameWasLoaded();
    void OnGameWillRestart() { _gameLoaded = false; }
    void OnInboxUpdated();
    /// Somebody else's id, without leading zeros; none otherwise.
    std::optional<std::string> StrangersId(const std::string& id) const;

    FriendsManager* _friends = nullptr;
    InboxManager* _inbox = nullptr;
    InviteRewardConfig* _rewards = nullptr;
    InviteHistoryModel* _history = nullptr;
    IPlayerData* _playerData = nullptr;
    PlayerModel* _player = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    bool _gameLoaded = false;
    std::string _waitingReferrerId;
    /// Whose links this run has opened for a guest, and for which one.
    std::map<std::string, std::string> _guestsInviters;
};

} // namespace Lexmoor
