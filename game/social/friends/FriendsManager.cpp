/*
 * Keeps the player's friends, the wins and losses against them and the blocked users, in step with
 * the player document and the server. Parse fills the lists, and OnGameWasLoaded then starts the
 * exchange with the server. New friends pass through TryAddFriend, which holds the rules for
 * joining the list. `_isGameLoaded` holds back achievements and Facebook friends until loading is
 * done, and `_calls` supplies the tokens by which a restart cancels running requests. Changes to
 * the list are announced through OnFriendListChanged, for fetched data when the answer arrives.
 */
#include "game/social/friends/FriendsManager.h"

#include "game/contracts/Session.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/services/Clients.h"
#include "game/social/friends/FriendsTracking.h"
#include "game/social/invites/InviteHistory.h"
#include "game/ui/popups/LMRpcExceptionExtensions.h"

#include "framework/backend/grpc/UntilAnswered.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/login/ILinkingService.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "BR/Rpc/Cindral/user_service.pb.h"
#include "Lexmoor/Rpc/social_service.pb.h"

namespace Lexmoor {
namespace {

using lexmoor::rpc::Social;

bool Contains(const std::vector<std::string>& ids, const std::string& id) { return std::ranges::count(ids, id) > 0; }
// The server wants numbers where the lists hold strings; an id that can't be parsed becomes 0.
std::uint64_t Number(const std::string& id) { return ParseUserId(id).value_or(0); }

/// False when it is there already, or no id at all.
bool TryAdd(std::vector<std::string>& ids, const std::string& id, const std::string& purpose) {
    // An invalid id is logged as an error, while a duplicate below is refused silently, as it is
    // an ordinary case.
    if (!ParseUserId(id)) {
        Log::e("Error trying to " + purpose + ". Invalid user id: " + id);
        return false;
    }
    if (Contains(ids, id))
        return false;
    ids.push_back(id);
    return true;
}

} // namespace

// Gives null when the user carries no data or when the data doesn't unpack as a Social::Player.
// UpdateSocialData takes that null as a reason to remove a custom friend.
SocialDataPtr ReadSocialData(const Login::User& user) {
    Social::Player player;
    return user.Info().has_data() && user.Info().data().UnpackTo(&player)
               ? std::make_shared<SocialData>(ReadSocialPlayer(player))
               : nullptr;
}

void FriendsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_appEvents);
    injector.Required(_playerData);
    injector.Required(_inviteHistory);
    injector.Initializer<&FriendsManager::OnDependencyReady>(this);
}

void FriendsManager::OnDependencyReady() {
    _appEvents->GameWasLoaded().Add(-1, Bind<&FriendsManager::OnGameWasLoaded>(this)); // after the achievements
    _appEvents->GameWillRestart().Add(0, Bind<&FriendsManager::OnGameWillRestart>(this));
}

void FriendsManager::OnGameWasLoaded() {
    // Set first, because Record does nothing before. Friends read by Parse were added while the
    // flag was off, so the loop records them now; ids already recorded don't count again.
    _isGameLoaded = true;
    for (const FriendData& each : _friends)
        Record(each.Id);
    SynchronizeBlockedUsers().Forget();
    ImportInvited();
    // Comes after ImportInvited, so that the friends just imported, who have no social data yet,
    // are part of the same request.
    UpdateFriends();
    AddFacebookFriends();
}

void FriendsManager::OnGameWillRestart() {
    _isGameLoaded = false;
    // Puts a fresh source in place and cancels the old one: requests under way see their token
    // cancelled, while those started later get a live one.
    std::exchange(_calls, {}).Cancel();
}

// --- In the player document ------------------------------------------------------------------------------------------

void FriendsManager::Parse(const AttrDic& document) {
    const AttrDic data = document["friends"].AsDic();
    _friends.clear();
    _accountTallies.clear();
    _blockedUserIds.clear();
    _recordedFriendIds.clear();
    _unblockedUserIds = data["unblocked_users"].AsList().ToList<std::string>();
    _importedInvited = data.GetValue("imported_invited").ToBool();
    for (const std::string& id : data["recorded_friends"].AsList().ToList<std::string>())
        TryAddRecordedFriend(id);
    // Blocked users and tallies have to be read before the friends, because TryAddFriend refuses
    // blocked ids and looks up old tallies.
    for (const std::string& id : data["blocked_users"].AsList().ToList<std::string>())
        TryAddBlockedUser(id);
    for (const auto& [id, record] : data["account_friends"].AsDic())
        _accountTallies[std::string(id)] = {record.AsList().Get<int>(0), record.AsList().Get<int>(1)};
    for (const auto& [id, record] : data["custom_friends"].AsDic()) {
        // The empty source keeps loading from being tracked as a new friendship. After success the
        // new friend is the last in the list, so back() is the right one. A record of 3 and 1
        // gives 3 wins and 1 loss.
        if (TryAddFriend(std::string(id), FriendType::Custom, nullptr, {})) {
            _friends.back().Wins = record.AsList().Get<int>(0);
            _friends.back().Losses = record.AsList().Get<int>(1);
        }
    }
}

void FriendsManager::Serialize(AttrDic& document) const {
    // A generic lambda, because it writes both friends and tallies; it needs no more than their
    // Wins and Losses. Parse reads the two in this order.
    const auto record = [](const auto& tally) {
        return AttrList::Of({std::to_string(tally.Wins), std::to_string(tally.Losses)});
    };
    AttrDic friends, accountFriends;
    // Facebook friends are left out: SetFacebookFriends delivers them anew, and their results are
    // kept under `account_friends`.
    for (const FriendData& each : _friends)
        if (each.FriendType == FriendType::Custom)
            friends.Set(each.Id, record(each));
    for (const auto& [id, tally] : _accountTallies)
        accountFriends.Set(id, record(tally));
    AttrDic data;
    data.Set("custom_friends", friends);
    if (!_accountTallies.empty())
        data.Set("account_friends", accountFriends);
    data.Set("blocked_users", AttrList::Of(_blockedUserIds));
    if (!_unblockedUserIds.empty())
        data.Set("unblocked_users", AttrList::Of(_unblockedUserIds));
    data.SetValue("imported_invited", _importedInvited);
    data.Set("recorded_friends", AttrList::Of(_recordedFriendIds));
    document.Set("friends", data);
}

// Takes over just the ids of custom friends from the other document. Its wins, losses and blocked
// users are not merged.
void FriendsManager::InheritFrom(const AttrDic& beaten, PlayerModel&) {
    for (const std::string& id : beaten["friends"].AsDic()["custom_friends"].AsDic().Keys())
        if (!Contains(_recordedFriendIds, id)) // else the player has removed them here
            TryAddFriend(id, FriendType::Custom, nullptr, {});
}

// --- Friends ---------------------------------------------------------------------------------------------------------

FriendData* FriendsManager::Find(const std::string& id) {
    // The pointer leads into `_friends`, so it should be used at once, before the list changes.
    const auto found = std::ranges::find(_friends, id, &FriendData::Id);
    return found == _friends.end() ? nullptr : &*found;
}

// Null has two meanings here: no such friend, or a friend whose social data hasn't been fetched
// yet.
SocialDataPtr FriendsManager::GetFriend(const std::string& id) const {
    const auto found = std::ranges::find(_friends, id, &FriendData::Id);
    return found == _friends.end() ? nullptr : found->SocialData;
}

FriendType FriendsManager::TypeOf(const std::string& id) const {
    const auto found = std::ranges::find(_friends, id, &FriendData::Id);
    return found == _friends.end() ? FriendType::NoFriend : found->FriendType;
}

std::string FriendsManager::GetFriendTrackingType(const std::string& id) const {
    return EnumUtils::GetDescription(TypeOf(id));
}

// The one place where `_friends` grows. Refuses invalid ids, the player's own id, blocked users
// and friends already listed. It doesn't announce the change: callers do that, or fetch the social
// data, whose answer does.
bool FriendsManager::TryAddFriend(const std::string& id, FriendType type, SocialDataPtr socialData,
                                  const std::string& source) {
    const std::string typeName = EnumUtils::GetDescription(type);
    const auto number = ParseUserId(id);
    if (!number) {
        Log::e("Invalid friend id: " + id + ", type: " + typeName + ", source: " + source);
        return false;
    }
    if (*number == _playerData->IdAsULong() || Contains(_blockedUserIds, id) || Find(id))
        return false;
    // Tallies outlive the friendship they come from. If a Facebook friend with 3 wins and 1 loss
    // drops off the account's list and is later added by invitation, the new entry starts at 3 and
    // 1.
    const auto tally = _accountTallies.find(id);
    const auto [wins, losses] = tally == _accountTallies.end() ? Tally() : tally->second;
    _friends.push_back(
        {.Id = id, .FriendType = type, .SocialData = std::move(socialData), .Wins = wins, .Losses = losses});
    Record(id);
    // Parse, InheritFrom and AddFacebookFriends pass no source, and so their friends aren't
    // tracked.
    if (!source.empty())
        FriendsTracking::AddFriend(id, typeName, source);
    return true;
}

bool FriendsManager::TryAddRecordedFriend(const std::string& id) {
    return TryAdd(_recordedFriendIds, id, "add recorded friend");
}

// Progress counts once per id. Removing a friend leaves the id recorded, so adding the same friend
// again earns nothing.
void FriendsManager::Record(const std::string& id) {
    if (_isGameLoaded && TryAddRecordedFriend(id))
        Service<IAchievementsModel>().IncreaseAchievementProgress(AchievementType::ADD_FRIEND, 1);
}

void FriendsManager::AddNewCustomFriend(SocialDataPtr socialData) {
    // Copied before the call, because the pointer is moved in the same argument list and the order
    // in which arguments are evaluated isn't fixed.
    const std::string id = socialData->Id;
    if (TryAddFriend(id, FriendType::Custom, std::move(socialData), "end_level"))
        OnFriendListChanged();
}

void FriendsManager::AddCustomFriendId(const std::string& friendId) {
    // Only the id is known so far. The list is announced as changed when the answer to this
    // request arrives.
    if (TryAddFriend(friendId, FriendType::Custom, nullptr, "invite"))
        UpdateSocialData({friendId});
}

// The id is taken by value, since a reference might lead into the very entry that is erased.
// Friends of other types stay.
void FriendsManager::RemoveCustomFriend(std::string userId, const std::string& reason) {
    if (!IsCustomFriend(userId))
        return;
    std::erase_if(_friends, [&](const FriendData& each) { return each.Id == userId; });
    OnFriendListChanged();
    FriendsTracking::DeleteCustomFriend(userId, reason);
}

void FriendsManager::UpdateFriends() {
    std::vector<std::string> ids;
    std::ranges::transform(_friends, std::back_inserter(ids), &FriendData::Id);
    UpdateSocialData(std::move(ids));
}

// Fetches one friend's data again; if it comes back empty, the callback in UpdateSocialData
// removes the friend.
void FriendsManager::CheckCustomFriend(const std::string& userId) {
    if (IsCustomFriend(userId))
        UpdateSocialData({userId});
}

void FriendsManager::AddWin(const std::string& userId) { Count(userId, &FriendData::Wins); }

void FriendsManager::AddLoss(const std::string& userId) { Count(userId, &FriendData::Losses); }

// The pointer to member chooses between Wins and Losses. Results against someone who isn't a
// friend are not counted.
void FriendsManager::Count(const std::string& userId, int FriendData::* result) {
    FriendData* opponent = Find(userId);
    if (!opponent)
        return;
    ++(opponent->*result);
    // Serialize doesn't save Facebook friends themselves, so their result is copied to where it
    // will be saved.
    if (opponent->FriendType == FriendType::Facebook)
        _accountTallies[userId] = {opponent->Wins, opponent->Losses};
}

// May be called before the game is loaded: the list then waits, and OnGameWasLoaded applies it. A
// later call replaces a list that is still waiting.
void FriendsManager::SetFacebookFriends(std::vector<SocialDataPtr> friends) {
    _pendingFacebookFriends = std::move(friends);
    if (_isGameLoaded)
        AddFacebookFriends();
}

void FriendsManager::AddFacebookFriends() {
    // No value means that no list has arrived. An empty list is something else: it removes all
    // Facebook friends below.
    if (!_pendingFacebookFriends)
        return;
    const auto friends = *std::exchange(_pendingFacebookFriends, std::nullopt);
    std::erase_if(_friends, [&](const FriendData& each) {
        return each.FriendType == FriendType::Facebook && std::ranges::count(friends, each.Id, &SocialData::Id) == 0;
    });
    // Someone already listed gets fresh data but keeps the type, so a custom friend who is also on
    // Facebook stays custom and can still be removed.
    for (const SocialDataPtr& each : friends)
        if (FriendData* known = Find(each->Id))
            known->SocialData = each;
        else
            TryAddFriend(each->Id, FriendType::Facebook, each, {});
    OnFriendListChanged();
    OnFacebookFriendsAdded();
}

void FriendsManager::ImportInvited() {
    // Runs once per player document, as the flag is saved with it. Otherwise an invited friend
    // whom the player has removed would be tried again at each load.
    if (std::exchange(_importedInvited, true))
        return;
    for (const InviteInboxMessage& invited : _inviteHistory->Invited())
        TryAddFriend(invited.InvitedUserId, FriendType::Custom, nullptr, "invite");
    if (!_inviteHistory->ReferrerId.empty())
        TryAddFriend(_inviteHistory->ReferrerId, FriendType::Custom, nullptr, "invite");
}

void FriendsManager::UpdateSocialData(std::vector<std::string> ids) {
    if (!IsSessionOffline()) // whoever is remembered has played on
        Service<Login::IUserServiceInternal>().ClearUsersCache();
    if (ids.empty())
        return;
    std::vector<std::uint64_t> numbers;
    std::ranges::transform(ids, std::back_inserter(numbers), Number);
    Service<Login::ILinkingService>().GetUsersById(
        std::move(numbers), [this, token = _calls.Token()](const Login::UserList& users, const ErrorPtr& error) {
            // The token was taken when the request was made, so an answer that arrives after a
            // restart is dropped. An error leaves the list as it is.
            if (token.IsCancelled() || !ErrorHandling::Error::IsNullOrEmpty(error))
                return;
            for (const Login::UserPtr& user : users) {
                // Taken from the user and not from the data, which may be null. Users whom the
                // answer doesn't mention are left alone, and so is anyone who is no longer a
                // friend by now.
                const std::string id = std::to_string(user->Id);
                if (const SocialDataPtr data = ReadSocialData(*user); !data)
                    RemoveCustomFriend(id, "empty social data");
                else if (FriendData* known = Find(data->Id))
                    known->SocialData = data;
            }
            OnFriendListChanged();
        });
}

// --- Who is online ---------------------------------------------------------------------------------------------------

void FriendsManager::RequestFriendsStatus(Callback<> onFriendsStatusReady) {
    // Cleared before asking, so old answers don't linger if the request fails. Without friends
    // there is nothing to ask, and the callback runs at once.
    _onlineIds.clear();
    if (_friends.empty())
        return onFriendsStatusReady();
    RequestStatus(std::move(onFriendsStatusReady)).Forget();
}

Task<> FriendsManager::RequestStatus(Callback<> onReady) {
    Social::UsersStatusRequest request;
    for (const FriendData& each : _friends)
        request.add_users(Number(each.Id));
    try {
        const auto response = co_await _client->UsersStatusAsync(request, {.Cancellation = _calls.Token()});
        for (const auto& [id, isOnline] : response.users_status())
            if (isOnline)
                _onlineIds.insert(std::to_string(id));
    } catch (const GRPC::RpcException& failure) {
        LMRpcExceptionExtensions::LogAsErrorFiltered(failure, "UsersStatus");
    }
    // Reached after an RpcException too, so the caller isn't left waiting; without an answer, no
    // one is added as online.
    onReady();
}

// --- Blocked users ---------------------------------------------------------------------------------------------------

bool FriendsManager::IsBlocked(const std::string& userId) const { return Contains(_blockedUserIds, userId); }

bool FriendsManager::TryAddBlockedUser(const std::string& userId) {
    return TryAdd(_blockedUserIds, userId, "block user");
}

void FriendsManager::BlockUserId(std::string userId, const std::string& source, const std::string& matchId) {
    if (!TryAddBlockedUser(userId))
        return;
    // Withdraws an unblocking that the server may not have confirmed yet; SendBlock stops
    // repeating it once the id is gone from this list.
    std::erase(_unblockedUserIds, userId);
    RemoveCustomFriend(userId, "user blocked");
    // Still found means a friend who isn't custom, such as one from Facebook. That entry stays,
    // and RemoveCustomFriend has announced nothing for it.
    if (Find(userId))
        OnFriendListChanged();
    SendBlock(userId, true).Forget();
    FriendsTracking::BlockUser(userId, GetFriendTrackingType(userId), source, matchId);
}

void FriendsManager::UnBlockUserId(std::string userId) {
    if (std::erase(_blockedUserIds, userId) == 0)
        return;
    // Remembers what the server has yet to hear. The id goes in before SendBlock, which strikes it
    // out on success and repeats the call only while it is listed.
    _unblockedUserIds.push_back(userId);
    SendBlock(userId, false).Forget();
    // Works only now that the id is off the blocked list, which TryAddFriend checks. An unblocked
    // user becomes a custom friend unless already listed.
    if (TryAddFriend(userId, FriendType::Custom, nullptr, "friends_list"))
        UpdateSocialData({userId});
    OnFriendListChanged();
    FriendsTracking::UnblockUser(userId, GetFriendTrackingType(userId));
}

Task<> FriendsManager::SendBlock(std::string userId, bool isBlocked) {
    // Generic because the two requests are different types with the same setters.
    const auto fill = [&](auto request) {
        request.set_user_id(_playerData->IdAsULong());
        request.set_blocked_user_id(Number(userId));
        return request;
    };
    const CancellationToken token = _calls.Token();
    try {
        if (isBlocked) {
            co_await _client->BlockUserAsync(fill(Social::BlockUserRequest()));
        } else {
            co_await _client->UnblockUserAsync(fill(Social::UnblockUserRequest()));
            if (!token.IsCancelled())
                std::erase(_unblockedUserIds, userId);
        }
        co_return;
    } catch (const GRPC::RpcException& failure) { // the next load mends it
        LMRpcExceptionExtensions::LogAsErrorFiltered(failure, isBlocked ? "BlockUser" : "UnblockUser");
        // Only an unreachable backend leads on to the wait and another try. The wait stands
        // outside the handler because C++ doesn't allow co_await inside a catch block.
        if (!GRPC::RpcExceptionExtensions::IsBackendAway(failure))
            co_return;
    }
    co_await Delay(GRPC::kSecondsToTryAgain);
    // The player may have changed their mind during the wait. If the id has left the list for this
    // direction, or the game has restarted, the call isn't repeated.
    if (!token.IsCancelled() && Contains(isBlocked ? _blockedUserIds : _unblockedUserIds, userId))
        SendBlock(userId, isBlocked).Forget();
}

// Merges both sides' blocked users. With 5 and 7 blocked here and 7 and 9 on the server, 9 is
// added here, 7 is struck off the copy, and 5 is sent. If 9 had been unblocked here without the
// server knowing, it would not be added, and the unblocking would be sent again.
Task<> FriendsManager::SynchronizeBlockedUsers() {
    Social::BlockedUsersRequest request;
    request.set_user_id(_playerData->IdAsULong());
    const CancellationToken token = _calls.Token();
    Social::BlockedUsersResponse response;
    try {
        response = co_await GRPC::UntilAnswered(request, _client->BlockedUsersAsync, {.Cancellation = token});
    } catch (const GRPC::RpcException& failure) {
        LMRpcExceptionExtensions::LogAsErrorFiltered(failure, "BlockedUsers");
        co_return;
    }
    if (token.IsCancelled())
        co_return;
    // Copied after the answer, so that it includes users blocked during the wait, and before the
    // loop below adds the server's own.
    std::vector<std::string> unknownToServer = _blockedUserIds;
    // Walks over a copy, because SendBlock erases from `_unblockedUserIds` on success, which could
    // happen while the loop is still running.
    for (const std::string& id : std::vector(_unblockedUserIds))
        SendBlock(id, false).Forget();
    for (const Social::Player& player : response.blocked_users()) {
        const std::string id = std::to_string(player.id());
        // An unblocking still waiting to be confirmed outranks the server's list, which would
        // otherwise block the user again.
        if (!Contains(_unblockedUserIds, id) && TryAddBlockedUser(id))
            RemoveCustomFriend(id, "user blocked");
        std::erase(unknownToServer, id);
    }
    for (const std::string& id : unknownToServer)
        SendBlock(id, true).Forget();
}

} // namespace Lexmoor
