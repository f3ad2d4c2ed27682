/*
 * Keeps the player's social profile, works out which friend stands on which level, and delivers
 * names and pictures for those places. Friends of the connected Facebook account are matched with
 * the game's own users and given to FriendsManager; when its list changes, CampaignLanguageChanged
 * rebuilds _friendsInLevel. Picture requests wait in _imageCallbacks under a level, or under
 * kOwnPlace for the player, until a load finishes. Photos are cached in shared SocialData records,
 * which loads in progress hold on to. Game load and restart decide when these caches are dropped.
 */
#include "game/social/users/SocialUsersManager.h"

#include "game/contracts/Session.h"
#include "game/cosmetics/VanityManager.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/model/config/GameModel.h"
#include "game/model/languages/Languages.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/services/Clients.h"
#include "game/social/friends/FriendsManager.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/LMRpcExceptionExtensions.h"

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scenes/EngineRoutineRunnerExtensions.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"
#include "Lexmoor/Rpc/social_service.pb.h"

#include <limits>

namespace Lexmoor {
namespace {

constexpr Login::LinkProvider kFacebook = br::rpc::cindral::User::Link::FACEBOOK;
/// The place of who waits for the player's own picture: a friend may come to any level, also to one they have left.
constexpr int kOwnPlace = std::numeric_limits<int>::min();

} // namespace

void SocialUsersManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_userService);
    injector.Required(_requestContext);
    injector.Required(_client);
    injector.Required(_routineRunner);
    injector.Required(_connection);
    injector.Required(_facebook);
    injector.Required(_friends);
    injector.Required(_game);
    injector.Required(_player);
    injector.Required(_vanity);
    injector.Required(_appEvents);
    // OnDependencyReady uses the pointers asked for above, so it is registered as the initializer
    // instead of being called here.
    injector.Initializer<&SocialUsersManager::OnDependencyReady>(this);
}

void SocialUsersManager::OnDependencyReady() {
    _connection->LoggedIn.Add(Bind<&SocialUsersManager::OnSocialLogin>(this));
    _connection->LoggedOut.Add(Bind<&SocialUsersManager::OnSocialLogout>(this));
    _friends->OnFriendListChanged.Add(Bind<&SocialUsersManager::OnFriendListChanged>(this));
    _appEvents->GameWasLoaded().Add(0, Bind<&SocialUsersManager::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(0, Bind<&SocialUsersManager::OnGameWillRestart>(this));
}

void SocialUsersManager::OnGameWasLoaded() {
    // Must come first: the postponed friend request below would otherwise only postpone itself
    // again.
    _isGameLoaded = true;
    // The exchange stores the new id and compares the old one in one step. After a restart with
    // the same player the friends are kept; with another id both maps are emptied.
    if (const std::string id = Service<IPlayerData>().Id(); std::exchange(_playerId, id) != id) {
        _friendsInLevel.clear();
        _facebookUsers.clear();
    }
    if (std::exchange(_pendingRequestSocialData, false))
        RequestFacebookFriendsSocialData();
    // OnSocialLogin saves as well, so both branches send the profile.
    if (_facebook->IsConnected())
        OnSocialLogin();
    else
        SaveSocialData(); // the rankings lack what was won offline
}

void SocialUsersManager::OnGameWillRestart() {
    _isGameLoaded = false;
    // The friend maps stay for now, since the same player may come back. OnGameWasLoaded clears
    // them if the id has changed.
    ForgetPhoto(); // the next player's is another
    _strangers.clear();
}

// --- The player ------------------------------------------------------------------------------------------------------

SocialData* SocialUsersManager::LocalPlayerSocialData() {
    // Refills the one shared record in place. PortraitTexture isn't touched, so a loaded photo
    // survives, and the returned pointer refers to the current record until ForgetPhoto replaces
    // it.
    auto& wear = _vanity->PlayerData;
    _local->Id = Service<IPlayerData>().Id();
    _local->Name = _player->Name();
    _local->MaxLevel = _player->LanguagesProgressionData.MaxLevel();
    _local->Level = _player->HighestLevelNotCompleted();
    _local->Points = LXResourcesUtils::GetResource(*_player, ResourceType::TRAVEL_POINTS);
    _local->MultiplayerPoints = LXResourcesUtils::GetResource(*_player, ResourceType::MULTI_PLAYER_TROPHIES);
    _local->AvatarId = _player->AvatarId;
    _local->CustomTile = wear.GetActiveItem(VanityItem::ItemType::Tile);
    _local->CustomBackground = wear.GetActiveItem(VanityItem::ItemType::Background);
    for (const auto& language : _game->LanguageModelCollection.LanguageModels)
        _local->LevelByLanguage[language.Id] = _player->LanguagesProgressionData.Of(language.Id).Level;
    return _local.get();
}

void SocialUsersManager::OnSocialLogin() {
    SaveSocialData();
    if (_facebook->IsConnected())
        DoLoadUserImage(*LocalPlayerSocialData(), kOwnPlace, false);
    AvatarHelper::UpdatePlayerImage();
}

void SocialUsersManager::OnSocialLogout() {
    ForgetPhoto();
    // Emptied before the friend list is replaced, because a list change makes Friends() look
    // accounts up in this map.
    _facebookUsers.clear();
    _friends->SetFacebookFriends({});
    AvatarHelper::UpdatePlayerImage();
}

Task<> SocialUsersManager::Save() {
    // Without a session there is nobody to save for. The call ends quietly, and the next load or
    // login saves again.
    if (IsSessionOffline() || _userService->SessionId() == 0)
        co_return;
    // The request is filled before the wait, so it holds the player as they are now, even if
    // _local is refilled or replaced meanwhile.
    lexmoor::rpc::Social::SavePlayerRequest request;
    *request.mutable_context() = _requestContext->Create();
    WriteSocialPlayer(*LocalPlayerSocialData(), *request.mutable_player());
    try {
        co_await _client->SavePlayerAsync(request);
    } catch (const GRPC::RpcException& failure) {
        LMRpcExceptionExtensions::LogAsErrorFiltered(failure, "SavePlayer");
        const auto error = GRPC::RpcExceptionExtensions::GetError(failure);
        // SaveSocialData forgets the task, so no caller learns of a failure. It is logged through
        // a filter, and only errors not counted as safe are tracked.
        if (!LMRpcExceptionExtensions::IsSafeError(error))
            Service<TrackingManager>().TrackSocialServiceError(GRPC::ErrorExtensions::ToRecord(error));
    }
}

// --- Friends ---------------------------------------------------------------------------------------------------------

void SocialUsersManager::OnLinkCompleted(Login::ILink& link, bool) {
    if (link.Provider() == kFacebook)
        RequestFacebookFriendsSocialData();
}

void SocialUsersManager::RefreshFriends() {
    if (_facebook->IsConnected())
        _facebook->RefreshFriends({});
}

void SocialUsersManager::RequestFacebookFriendsSocialData() {
    if (!_isGameLoaded) {
        // One flag is enough: however many requests come before the game is loaded, a single one
        // is made afterwards.
        _pendingRequestSocialData = true;
        return;
    }
    if (_facebook->GetFriendsIds().empty())
        return;
    _facebookUsers.clear();
    std::vector<SocialDataPtr> friends;
    // A friend must be known to both sides. A game user whose external id is "42" is kept only if
    // Facebook lists a friend with UserId "42" and their profile can be read.
    for (const Login::UserPtr& user : _userService->Friends()) {
        const std::string externalId = user->GetExternalId(kFacebook);
        const auto known =
            std::ranges::find(_facebook->Friends(), externalId, [](const auto& each) { return each.UserId; });
        if (externalId.empty() || known == _facebook->Friends().end())
            continue;
        if (const SocialDataPtr data = ReadSocialData(*user)) {
            // The key is the game's user id, not Facebook's, because FacebookUserOf and AccountOf
            // search by it.
            _facebookUsers[data->Id] = *known;
            friends.push_back(data);
        }
    }
    _friends->SetFacebookFriends(std::move(friends));
}

std::optional<Facebook::FacebookUser> SocialUsersManager::FacebookUserOf(const std::string& userId) const {
    const auto found = _facebookUsers.find(userId);
    return found == _facebookUsers.end() ? std::nullopt : std::optional(found->second);
}

std::vector<FacebookAndSocialData> SocialUsersManager::Friends() const {
    std::vector<FacebookAndSocialData> friends;
    // Friends without a profile are left out, so callers may use SocialData without a check.
    // Friends made in the game have no FacebookUser.
    for (const FriendData& each : _friends->Friends())
        if (each.SocialData)
            friends.push_back({FacebookUserOf(each.Id), each.SocialData});
    return friends;
}

void SocialUsersManager::OnFriendListChanged() {
    if (_player->CampaignLanguage().empty())
        return;
    CampaignLanguageChanged(_player->CampaignLanguage());
    // Comes after the places are rebuilt, so that whoever reacts finds the new ones.
    FriendsMoved();
}

void SocialUsersManager::CampaignLanguageChanged(const std::string& language) {
    _friendsInLevel.clear();
    for (FacebookAndSocialData& each : Friends()) {
        const auto& levels = each.SocialData->LevelByLanguage;
        const auto found = levels.find(language);
        // A friend who has no entry for this language stands at their MaxLevel. With MaxLevel 40
        // and an entry of 12 they stand at 12; without the entry, at 40.
        const int level = found == levels.end() ? each.SocialData->MaxLevel : found->second;
        // try_emplace moves the friend only if the level is still free, so a second friend at 12
        // is left out.
        const auto [place, isFirst] = _friendsInLevel.try_emplace(level, std::move(each));
        // Answers requests that came before a friend was known at this level. The player's own
        // level is skipped, as their picture takes that place.
        if (isFirst && !IsPlayerInLevel(level, language) && _imageCallbacks.contains(level))
            DoLoadUserImage(*place->second.SocialData, level, false);
    }
}

bool SocialUsersManager::IsPlayerInLevel(int level, const std::string& language) {
    return _player->LanguagesProgressionData.Of(language).Level == level;
}

const SocialData* SocialUsersManager::TryGetSocialData(int level, const std::string& language) {
    // The player goes before any friend at the same level. The language decides only about the
    // player: friends are found by the language last given to CampaignLanguageChanged.
    if (IsPlayerInLevel(level, language))
        return LocalPlayerSocialData();
    const auto found = _friendsInLevel.find(level);
    return found == _friendsInLevel.end() ? nullptr : found->second.SocialData.get();
}

// --- Names -----------------------------------------------------------------------------------------------------------

bool SocialUsersManager::ShouldDisplayUserName() const { return !_player->Name().empty() || _facebook->IsConnected(); }

std::string SocialUsersManager::GetUserName(int level, const std::string& language, bool forceFacebookData) {
    if (!ShouldDisplayUserName())
        return {};
    if (!IsPlayerInLevel(level, language)) {
        const SocialData* data = TryGetSocialData(level, language);
        return data ? data->Name : "";
    }
    const std::string name = _player->Name();
    // The account's name is used only when connected, and then if it is forced or the player has
    // no name. With a name set and no force, the player's own name wins.
    return _facebook->IsConnected() && (forceFacebookData || name.empty()) ? _facebook->User().Name : name;
}

std::string SocialUsersManager::GetFakeUserName(int level) {
    // The service is optional; without it the name is empty.
    const auto* opponents = FindService<IOpponentNames>();
    return opponents ? opponents->GetOpponentName(level) : "";
}

// --- Pictures --------------------------------------------------------------------------------------------------------

void SocialUsersManager::LoadUserImage(int level, const std::string& language, UserImageCallback onLoaded,
                                       bool forceFacebookData) {
    const bool isPlayer = IsPlayerInLevel(level, language);
    // Queued before loading starts, because a cached photo is delivered within the call. If no
    // friend stands at the level, the request waits until CampaignLanguageChanged finds one.
    _imageCallbacks[isPlayer ? kOwnPlace : level].push_back(std::move(onLoaded));
    if (isPlayer) {
        DoLoadUserImage(*LocalPlayerSocialData(), kOwnPlace, _facebook->IsConnected() && forceFacebookData);
    } else if (const auto found = _friendsInLevel.find(level); found != _friendsInLevel.end()) {
        DoLoadUserImage(*found->second.SocialData, level, false);
    }
}

void SocialUsersManager::CancelLoadUserImage(int level, const UserImageCallback& onLoaded) {
    // The player may have reached or left this level since the request, so it can be waiting in
    // either place.
    for (const int place : {kOwnPlace, level}) {
        auto& waiting = _imageCallbacks[place];
        if (const auto callback = std::ranges::find(waiting, onLoaded); callback != waiting.end())
            waiting.erase(callback);
    }
}

void SocialUsersManager::DoLoadUserImage(const SocialData& data, int level, bool forceFacebookData) {
    // Captures the level but not data, whose reference may be gone when the texture arrives.
    const auto show = [this, level](const std::shared_ptr<Texture>& texture) {
        CallUserImageCallbacks(level, texture);
    };
    const auto& avatars = _vanity->Config.Avatars;
    // The check for an empty list also protects the fallback below, which takes the first avatar
    // when the id is unknown.
    if (forceFacebookData || data.AvatarId.empty() || avatars.size() == 0) {
        LoadAccountPhoto(data, show);
        return;
    }
    const auto avatar = avatars.Find(data.AvatarId);
    (avatar ? avatar : avatars.begin()[0])->LoadAvatarTexture(show);
}

SocialDataPtr SocialUsersManager::RecordOf(const SocialData& user) {
    // Callers may pass copies of a profile, so the photo is kept in one record per user: the
    // player's, the friend's or a stranger's. A stranger's key includes the picture's address, so
    // a new picture gets a new record and is loaded afresh.
    if (user.Id == Service<IPlayerData>().Id())
        return _local;
    if (SocialDataPtr known = _friends->GetFriend(user.Id))
        return known;
    return _strangers.try_emplace(user.Id + user.PictureUrl, std::make_shared<SocialData>()).first->second;
}

std::string SocialUsersManager::AccountOf(const std::string& userId) const {
    if (!_facebook->IsConnected())
        return {};
    if (userId == Service<IPlayerData>().Id())
        return _facebook->User().UserId;
    const auto user = FacebookUserOf(userId);
    return user ? user->UserId : "";
}

bool SocialUsersManager::LoadPhoto(const SocialData& user, UserImageCallback onLoaded) {
    // False means onLoaded will not be called, either because the user wears a known avatar or
    // because there is no photo to load.
    return !_vanity->Config.Avatars.Find(user.AvatarId) && LoadAccountPhoto(user, std::move(onLoaded));
}

bool SocialUsersManager::LoadAccountPhoto(const SocialData& user, UserImageCallback onLoaded) {
    const SocialDataPtr record = RecordOf(user);
    if (record->PortraitTexture) {
        onLoaded(record->PortraitTexture);
        return true;
    }
    // Holding the record keeps it alive through the load. After ForgetPhoto a late photo lands in
    // the old record and not in the next player's. A null photo leaves the record empty, so the
    // next call tries again.
    const auto keep = [record, onLoaded](const std::shared_ptr<Texture>& photo, const ErrorPtr&) {
        record->PortraitTexture = photo;
        onLoaded(photo);
    };
    if (const std::string account = AccountOf(user.Id); !account.empty())
        _facebook->LoadPhoto(account, keep);
    else if (!user.PictureUrl.empty())
        Scheduler::EngineRoutineRunnerExtensions::DownloadTexture(*_routineRunner, user.PictureUrl, keep);
    else
        return false;
    return true;
}

void SocialUsersManager::CallUserImageCallbacks(int level, const std::shared_ptr<Texture>& texture) {
    // The whole list is taken out first, so each callback runs once per request and a repeated
    // request goes into a new list without disturbing this loop.
    if (const auto waiting = _imageCallbacks.extract(level)) // they may ask again
        for (const UserImageCallback& callback : waiting.mapped())
            callback(texture);
}

} // namespace Lexmoor
