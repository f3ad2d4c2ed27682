#pragma once

#include "framework/login/IUserService.h"

#include "engine/base/Object.h"

namespace Brindle::Login {

/// Is whoever the test says.
struct FakeUserService : Object, IUserService {
    std::uint64_t userId = 1;
    std::string securityToken = "token";
    std::string privilegedToken;
    bool hasRegistered = true;
    std::shared_ptr<LocalUser> user = std::make_shared<LocalUser>();
    UserList friends;

    std::uint64_t UserId() const override { return userId; }
    void ClearStoredUser() override { userId = 0; }
    const std::shared_ptr<LocalUser>& User() const override { return user; }
    UserList& Friends() override { return friends; }
    std::uint64_t SessionId() const override { return user->SessionId; }
    std::string SecurityToken() const override { return securityToken; }
    std::string PrivilegedToken() const override { return privilegedToken; }
    bool UserHasRegistered() const override { return hasRegistered; }
    void ClearUser() override { user = std::make_shared<LocalUser>(); }
};

} // namespace Brindle::Login
