#pragma once

// The player's friends, and whom the player has blocked. Friends of the connected account come with each load; all
// others are kept in the player document. The matches won and lost against either are.
//
//     _friends->AddNewCustomFriend(opponent);
//     _friends->RequestFriendsStatus(Bind(this, [this] { ShowWhoIsOnline(); }));

#include "game/contracts/social/Social.h"
#include "game/model/Sections.h"

#include "framework/dependency/IInjectable.h"
#include "framework/login/User.h"

#include "engine/base/Task.h"

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Lexmoor {

class IAchievementsModel;
class InviteHistoryModel;
struct SocialServiceClient;

enum class FriendType { Facebook, Custom, NoFriend };
ENUM_TEXTS(FriendType, (Facebook, "facebook"), (Custom, "custom"), (NoFriend, "no_friend"))

struct FriendData {
    std::string Id;
    Lexmoor::FriendType FriendType = FriendType::Custom;
    /// None until it is fetched.
    SocialDataPtr SocialData = nullptr;
    int Wins = 0;
    int Losses = 0;
};

/// What the backend tells of a user to everybody; none when it tells nothing.
SocialDataPtr ReadSocialData(const Login::User& user);

class FriendsManager : public Object, public IFriendsManager, public IPlayerSection, public Dependency::IInjectable {
public:
    ~FriendsManager() override { _calls.Cancel(); }

    void InjectMembers(Dependency::Injector& injector) override;

    /// In the order in which they were added.
    const std::vector<FriendData>& Friends() const { return _friends; }
    bool HasFriends() const override { return !_friends.empty(); }
    /// None for a stranger, and until it is fetched.
    SocialDataPtr GetFriend(const std::string& id) const;
    bool IsCustomFriend(const std::string& userId) const { return TypeOf(userId) == FriendType::Custom; }
    bool IsFacebookFriend(const std::string& userId) const { return TypeOf(userId) == FriendType::Facebook; }
    /// For analytics.
    std::string GetFriendTrackingType(const std::string& id) const;

    void AddNewCustomFriend(SocialDataPtr socialData);
    void AddCustomFriendId(const std::string& friendId);
    /// By value, as below: the id may come from the lists that this changes.
    void RemoveCustomFriend(std::string userId, const std::string& reason);
    /// How far they have come by now; `OnFriendListChanged` tells the answer.
    void UpdateFriends();
    /// A friend who gives no answer may have deleted the account, and then goes.
    void CheckCustomFriend(const std::string& userId);
    void AddWin(const std::string& userId);
    void AddLoss(const std::string& userId);

    /// A copy, so that each can be freed in turn.
    std::vector<std::string> BlockedUserIds() const { return _blockedUserIds; }
    bool IsBlocked(const std::string& userId) const;
    /// The connected account's friends stay in the list.
    void BlockUserId(std::string userId, const std::string& source, const std::string& matchId = {});
    /// Makes a friend of them.
    void UnBlockUserId(std::string userId);

    /// As the last request found it.
    bool IsFriendOnline(const std::string& userId) const { return _onlineIds.contains(userId); }
    /// Calls back also when the backend doesn't answer: then nobody is online.
    void RequestFriendsStatus(Callback<> onFriendsStatusReady);

    /// The connected account's friends, anew.
    void SetFacebookFriends(std::vector<SocialDataPtr> friends);

    Event<> OnFacebookFriendsAdded;
    Event<> OnFriendListChanged;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InheritFrom(const AttrDic& beaten, PlayerModel& player) override;

private:
    /// Matches against a friend.
    struct Tally {
        int Wins = 0;
        int Losses = 0;
    };

    void OnDependencyReady();
    void OnGameWasLoaded();
    void OnGameWillRestart();

    FriendData* Find(const std::string& id);
    void Count(const std::string& userId, int FriendData::* result);
    FriendType TypeOf(const std::string& id) const;
    bool TryAddFriend(const std::string& id, FriendType type, SocialDataPtr socialData, const std::string& source);
    bool TryAddRecordedFriend(const std::string& id);
    /// Once the game is loaded: earlier there are no achievements that could count it.
    void Record(const std::string& id);
    bool TryAddBlockedUser(const std::string& userId);

    void ImportInvited();
    void AddFacebookFriends();
    void UpdateSocialData(std::vector<std::string> ids);
    Task<> RequestStatus(Callback<> onReady);
    Task<> SynchronizeBlockedUsers();
    Task<> SendBlock(std::string userId, bool isBlocked);

    SocialServiceClient* _client = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    IPlayerData* _playerData = nullptr;
    InviteHistoryModel* _inviteHistory = nullptr;

    std::vector<FriendData> _friends;
    /// Of the connected account's friends, who come later than the document.
    std::map<std::string, Tally> _accountTallies;
    std::vector<std::string> _blockedUserIds;
    /// Of whom the server doesn't know it yet.
    std::vector<std::string> _unblockedUserIds;
    /// Whoever has ever been a friend.
    std::vector<std::string> _recordedFriendIds;
    bool _importedInvited = false;

    std::set<std::string> _onlineIds;
    std::optional<std::vector<SocialDataPtr>> _pendingFacebookFriends;
    bool _isGameLoaded = false;
    CancellationSource _calls;
};

} // namespace Lexmoor
