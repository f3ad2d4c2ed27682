#pragma once

#include "framework/login/User.h"

namespace Brindle::Login {

/// The identity that this device keeps.
class IUserStorage {
public:
    virtual ~IUserStorage() = default;

    /// Made and stored when first asked for.
    virtual std::uint64_t UserId() const = 0;
    /// The next login is a new user's. The security token stays.
    virtual void ClearStoredUser() = 0;
};

/// Knows who plays on this device.
class IUserService : public IUserStorage {
public:
    /// Has the id 0 until a login. Each login and each restart replaces it: don't keep it.
    virtual const std::shared_ptr<LocalUser>& User() const = 0;
    virtual UserList& Friends() = 0;
    /// 0 until a login.
    virtual std::uint64_t SessionId() const = 0;
    /// Proves the id to the backend; never to be logged. Empty while the stored one can't be read.
    virtual std::string SecurityToken() const = 0;
    /// Not empty when a support link has opened another user's account, which must not mix with this device's progress.
    virtual std::string PrivilegedToken() const = 0;
    /// The backend has accepted the user.
    virtual bool UserHasRegistered() const = 0;
    /// Forgets the login, not the identity.
    virtual void ClearUser() = 0;
};

/// What the login and the linking change.
class IUserServiceInternal : public IUserService {
public:
    virtual void SetUser(std::shared_ptr<LocalUser> user) = 0;
    /// Stores it; the user counts as registered.
    virtual void SetUserId(std::uint64_t userId) = 0;
    virtual void SetUserHasRegistered(bool hasRegistered) = 0;
    virtual void LoadLocalUser(const UserData& data, const TermsData& terms) = 0;

    /// The cache of users that were fetched from the backend.
    virtual const UserList& Users() const = 0;
    virtual UserPtr LoadUser(const MappingData& data) const = 0;
    virtual void AddFriends(const UserList& users) = 0;
    virtual void ClearUsersCache() = 0;
    /// The player, friends and cached users take what these know of them; unknown ones join the cache.
    virtual void UpdateUsersCache(const UserList& users) = 0;
};

/// Only bound where the login's settings allow it.
class IUserSwitcher {
public:
    virtual ~IUserSwitcher() = default;
    virtual void SetStoredUser(std::uint64_t userId, std::string securityToken) = 0;
};

/// A service bound under this interface hears when the device forgets its user.
class IUserServiceListener {
public:
    virtual ~IUserServiceListener() = default;
    virtual void OnStoredUserCleared() = 0;
};

} // namespace Brindle::Login
