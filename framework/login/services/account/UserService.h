/*
 * Declares the service behind the device's identity, the current player and the lists of other
 * users. Its const getters load or create the identity on demand and cache it in mutable members,
 * so even a plain read of the id can write to storage. A login asks it for the id and tokens and
 * then hands back the user it received. `_privilegedToken` switches it over to a support link's
 * user, whose id isn't stored.
 */
#pragma once

#include "framework/core/collections/ListenerList.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

#include "engine/base/Object.h"

#include <optional>

namespace Brindle::Logging {
class ILoginDebugInfo;
}

namespace Brindle::Storage {
class IJsonStorage;
}

namespace Brindle::Login {

class ISecurityTokenGenerator;
class IUserIdGenerator;

/// Where the files of one user lie.
std::string UserFolder(std::uint64_t userId);

class UserService : public Object,
                    public IUserServiceInternal,
                    public IUserSwitcher,
                    public AppEvents::IReceivedAppSourceListener,
                    public Dependency::IInjectable,
                    public Dependency::IDisposable {
public:
    // Changing this key would leave the ids of existing installations behind, and their players
    // would start with new ones.
    static constexpr const char* UserIdStorageKey = "BrindleLoginUserId";
    // Serves both as the key of the old plain entry and as the name in `CredentialStore`, where it
    // also goes into the encryption key. Under another name the saved token couldn't be found.
    static constexpr const char* SecurityTokenStorageKey = "BrindleLoginClientToken";
    static constexpr const char* UserHasRegisteredStorageKey = "BrindleLoginHasRegistered";

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;
    void AddListener(IUserServiceListener* listener) { _listeners.Add(listener); }

    // The device's identity
    std::uint64_t UserId() const override;
    // Marks the user as registered too, unless the id is 0.
    void SetUserId(std::uint64_t userId) override;
    std::string SecurityToken() const override;
    /// An empty one is removed.
    void SetSecurityToken(std::string token);
    bool UserHasRegistered() const override;
    void SetUserHasRegistered(bool hasRegistered) override { StoreRegistered(hasRegistered); }
    // Forgets the id and the flag, but keeps the token.
    void ClearStoredUser() override;
    void SetStoredUser(std::uint64_t userId, std::string securityToken) override;

    // The support link, with which the device is another user for the rest of the run
    std::string PrivilegedToken() const override { return _privilegedToken; }
    int ReceviedAppSourcePriority() const override { return 0; }
    void OnReceivedAppSource(const AppEvents::AppSource& source) override;

    // The player
    const std::shared_ptr<LocalUser>& User() const override { return _user; }
    // Null is allowed and gives an empty player.
    void SetUser(std::shared_ptr<LocalUser> user) override;
    std::uint64_t SessionId() const override { return _user->SessionId; }
    void ClearUser() override { SetUser(nullptr); }
    void LoadLocalUser(const UserData& data, const TermsData& terms) override;

    // Other users
    UserList& Friends() override { return _friends; }
    void AddFriends(const UserList& users) override;
    // Adds the matches to what `friends` already holds.
    void GetFriendsByTempId(const std::vector<std::string>& tempIds, UserList& friends) const;
    const UserList& Users() const override { return _users; }
    UserPtr LoadUser(const MappingData& data) const override;
    void ClearUsersCache() override { _users.clear(); }
    void UpdateUsersCache(const UserList& users) override;

private:
    // Const like the getters that call it, as it changes nothing but storage. Does nothing for an
    // external user.
    void StoreUserId() const;
    // Writes to storage only when the value differs from the one in memory.
    void StoreRegistered(bool hasRegistered) const;
    void ShowUserId() const;
    // Throws an `IoException` when the store can't be read or a new token can't be kept.
    std::string LoadOrMakeSecurityToken() const;
    // Decides whether the identity may be written to storage.
    bool IsExternalUser() const { return !_privilegedToken.empty(); }

    Storage::IJsonStorage* _storage = nullptr;
    IUserIdGenerator* _userIdGenerator = nullptr;
    ISecurityTokenGenerator* _securityTokenGenerator = nullptr;
    Logging::ILoginDebugInfo* _loginDebugInfo = nullptr;
    ListenerList<IUserServiceListener> _listeners;

    // Read or made at their first use.
    mutable std::uint64_t _userId = 0;
    // Empty until it is read or set, which is different from false.
    mutable std::optional<bool> _hasRegistered;
    // Empty until it is loaded, and still empty after a failed load, which is then tried again.
    mutable std::string _securityToken;
    mutable bool _isTokenFailureLogged = false;

    // Set by a support link and held in memory only, so it ends with the run.
    std::string _privilegedToken;
    // Not null from the start, and both `SetUser` and `LoadLocalUser` keep it so.
    std::shared_ptr<LocalUser> _user = std::make_shared<LocalUser>();
    UserList _friends;
    // Holds each user once, as `UpdateUsersCache` combines equal ones.
    UserList _users;
};

} // namespace Brindle::Login
