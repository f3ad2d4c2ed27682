/*
 * Keeps the device's identity, the current player and the other users that are known. The id, the
 * registered flag and the token are read at first use, and made up where storage has none; the id
 * and flag lie in the JSON storage, the token in `CredentialStore`. A support link overrides the
 * id in memory, and from then on `IsExternalUser` keeps the id and flag from being written, so the
 * device's own identity is back at the next start.
 */
#include "framework/login/services/account/UserService.h"

#include "framework/core/io/PathsManager.h"
#include "framework/core/logging/ILoginDebugInfo.h"
#include "framework/core/logging/Log.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/JsonStorageExtensions.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/utils/TextDictionary.h"
#include "framework/dependency/Injector.h"
#include "framework/login/services/account/Credentials.h"
#include "framework/runtime/platform/AppSource.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::Login {
namespace {

constexpr const char* kTag = "UserService";

/// 0 for what is no id.
std::uint64_t ParseUserId(std::string_view text) {
    // Stays 0 when there are no digits or the number exceeds 64 bits. The whole text has to be
    // used up: "12" gives 12, but "12a" gives 0.
    std::uint64_t id = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), id);
    return end == text.end() ? id : 0;
}

// Compares the users themselves and not their pointers, so two objects for one user match. Null
// when there is none.
UserPtr FindEqual(const UserList& users, const User& user) {
    const auto found = std::ranges::find_if(users, [&](const UserPtr& each) { return *each == user; });
    return found == users.end() ? nullptr : *found;
}

} // namespace

std::string UserFolder(std::uint64_t userId) {
    return PathsManager::Combine(PathsManager::AppPersistentDataPath(), "Keystone/" + std::to_string(userId));
}

void UserService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_storage, Storage::PersistentTag);
    injector.Required(_userIdGenerator);
    injector.Required(_securityTokenGenerator);
    injector.Optional(_loginDebugInfo);
}

void UserService::Dispose() {
    _friends.clear();
    _users.clear();
}

std::uint64_t UserService::UserId() const {
    if (_userId != 0)
        return _userId;
    Guard([&] { _userId = ParseUserId(LoadValue<std::string>(*_storage, UserIdStorageKey, "")); });
    // Reached at the first start, after `ClearStoredUser`, or when the stored text is no id.
    if (_userId == 0) {
        _userId = _userIdGenerator->GenerateNewUserId();
        _hasRegistered.reset(); // stored even if it was false before: an id without the flag counts as registered
        // Goes before the id on purpose: if the app dies in between, a flag without an id does no
        // harm, whereas an id without a flag would count as registered.
        StoreRegistered(false);
        StoreUserId();
    }
    ShowUserId();
    return _userId;
}

// An id that is set from outside counts as registered unless it is 0; just the ids drawn in
// `UserId` start as unregistered.
void UserService::SetUserId(std::uint64_t userId) {
    _userId = userId;
    StoreRegistered(userId != 0);
    StoreUserId();
    ShowUserId();
}

void UserService::StoreUserId() const {
    if (!IsExternalUser())
        Guard([&] { SaveValue(*_storage, UserIdStorageKey, std::to_string(_userId)); });
}

void UserService::ShowUserId() const {
    if (_loginDebugInfo)
        _loginDebugInfo->AddDebugInfo(kTag, "User ID: " + std::to_string(_userId));
}

// With neither flag nor id in storage the answer is false; with an id but no flag it is true.
// `StoreRegistered` fills the member in either case, so the dereference at the end holds.
bool UserService::UserHasRegistered() const {
    if (!_hasRegistered) {
        const auto stored = LoadValue(*_storage, UserHasRegisteredStorageKey);
        if (stored && stored->ValueType() == Attributes::AttrValueType::BOOL)
            _hasRegistered = stored->ToValue<bool>();
        else // identities from before there was a flag had all logged in
            StoreRegistered(_storage->ContainsKey(UserIdStorageKey));
    }
    return *_hasRegistered;
}

void UserService::StoreRegistered(bool hasRegistered) const {
    // An empty optional differs from both true and false, so a flag that hasn't been read yet is
    // written in any case. The member changes for an external user too; just the storage is
    // spared.
    if (std::exchange(_hasRegistered, hasRegistered) != hasRegistered && !IsExternalUser())
        Guard([&] { SaveValue(*_storage, UserHasRegisteredStorageKey, hasRegistered); });
}

// Callers have to expect an empty string, which means that the store failed. Since the member then
// stays empty, the next call tries again, but the failure is logged once only.
std::string UserService::SecurityToken() const {
    try {
        if (_securityToken.empty())
            _securityToken = LoadOrMakeSecurityToken();
    } catch (const IoException& error) {
        // A new token would lock the player out of their account for good; this one may be readable next time.
        if (!std::exchange(_isTokenFailureLogged, true))
            Log::e(kTag, error.what());
    }
    return _securityToken;
}

// Looks in the encrypted store, then in the old plain storage, and makes a token only when neither
// has one. A store that can't be read throws before the later steps, so no new token replaces it.
std::string UserService::LoadOrMakeSecurityToken() const {
    if (const auto token = CredentialStore::Load(SecurityTokenStorageKey); token && !token->empty())
        return *token;

    // Earlier versions kept it in the clear.
    const std::string plain = LoadValue<std::string>(*_storage, SecurityTokenStorageKey, "");
    if (!plain.empty()) {
        // If the saving throws, the plain copy isn't removed, and the move is tried again at a
        // later start.
        Guard([&] {
            CredentialStore::Save(SecurityTokenStorageKey, plain);
            _storage->Remove(SecurityTokenStorageKey);
        });
        return plain;
    }
    // No server knows the new token. If one refuses it for the stored id, the login draws another id and the player
    // goes on with the device's document, instead of being locked out.
    StoreRegistered(false);
    const std::string token = _securityTokenGenerator->GenerateNewSecurityToken();
    // Not guarded: if this fails, the exception goes up to `SecurityToken`, which returns an empty
    // string. So a token that couldn't be kept is never sent to the server.
    CredentialStore::Save(SecurityTokenStorageKey, token);
    return token;
}

// Memory follows only after the store has succeeded; a failure throws and leaves the token in use
// as it was.
void UserService::SetSecurityToken(std::string token) {
    if (token.empty())
        CredentialStore::Remove(SecurityTokenStorageKey);
    else
        CredentialStore::Save(SecurityTokenStorageKey, token);
    _securityToken = std::move(token);
}

// The security token stays, so the next id is used with the same one. With a support link the
// stored identity stays as well, and the next `UserId` reads the device's own id from it.
void UserService::ClearStoredUser() {
    _userId = 0;
    _hasRegistered = false;
    if (!IsExternalUser()) {
        _storage->Remove(UserIdStorageKey);
        _storage->Remove(UserHasRegisteredStorageKey);
    }
    // Told after the clearing, so a listener that asks for the id gets the new one.
    _listeners.Tell(&IUserServiceListener::OnStoredUserCleared);
}

void UserService::SetStoredUser(std::uint64_t userId, std::string securityToken) {
    SetUserId(userId);
    SetSecurityToken(std::move(securityToken));
    StoreRegistered(true);
}

void UserService::OnReceivedAppSource(const AppEvents::AppSource& source) {
    // Drops the fragment, which would otherwise end up in the last query value. Without a '#' the
    // search gives `npos` and the whole URL is kept.
    const std::string_view url = std::string_view(source.Url()).substr(0, source.Url().find('#'));
    if (url.find("load-external-user") == url.npos)
        return;
    const auto query = TextDictionary::FromQuery(url);
    const std::uint64_t userId = ParseUserId(query.Get("userId"));
    const std::string token = query.Get("privilegedToken");
    // Both parts or nothing: with one of them missing the identity stays unchanged.
    if (userId == 0 || token.empty())
        return Log::e(kTag, "The support link lacks its user or its token.");
    // Assigned directly, because `SetUserId` would write it to storage: `IsExternalUser` turns
    // true only with the next line.
    _userId = userId;
    _privilegedToken = token;
}

// Null becomes an empty player, as `SessionId` and `UpdateUsersCache` use `_user` without a check.
void UserService::SetUser(std::shared_ptr<LocalUser> user) {
    _user = user ? std::move(user) : std::make_shared<LocalUser>();
}

void UserService::LoadLocalUser(const UserData& data, const TermsData& terms) {
    _user = std::make_shared<LocalUser>(data, terms);
}

void UserService::AddFriends(const UserList& users) { _friends.insert(_friends.end(), users.begin(), users.end()); }

// Adds to `friends` without clearing it. Users with an empty `TempId` are passed over, or an empty
// entry in `tempIds` would match them all.
void UserService::GetFriendsByTempId(const std::vector<std::string>& tempIds, UserList& friends) const {
    for (const UserPtr& user : _friends)
        if (!user->TempId.empty() && std::ranges::count(tempIds, user->TempId) > 0)
            friends.push_back(user);
}

// Only builds the object; it gets into the cache through `UpdateUsersCache`.
UserPtr UserService::LoadUser(const MappingData& data) const {
    std::vector<Account> accounts;
    for (const auto& account : data.accounts())
        accounts.push_back({account.provider(), account.external_id()});
    return std::make_shared<Login::User>(data.user_id(), std::move(accounts), std::make_shared<LinkInfo>(data.info()));
}

void UserService::UpdateUsersCache(const UserList& users) {
    // Walks over a copy, because the caller may pass `Users()` itself, and the `push_back` below
    // would then invalidate the loop.
    for (const UserPtr& user : UserList(users)) {
        if (*_user == *user)
            _user->Combine(*user);
        if (const UserPtr known = FindEqual(_friends, *user))
            known->Combine(*user);
        // One user may be the player, a friend and a cached user at once, and each of these
        // objects is updated. If the list has a user twice, the first is added and the second
        // combined into it.
        if (const UserPtr cached = FindEqual(_users, *user))
            cached->Combine(*user);
        else
            _users.push_back(user);
    }
}

} // namespace Brindle::Login
