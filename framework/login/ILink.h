#pragma once

#include "framework/core/logging/Error.h"
#include "framework/dependency/IDisposable.h"
#include "framework/login/User.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Brindle::Login {

enum class LinkState { Connected, Disconnected };
ENUM_NAMES(LinkState, Connected, Disconnected)

using StateChangeDelegate = Callback<LinkState>;

/// The player's account at one provider. Whatever is bound under this interface joins the linking service.
class ILink : public Dependency::IDisposable {
public:
    virtual LinkProvider Provider() const = 0;
    virtual LinkState State() const = 0;
    virtual void AddStateChangeDelegate(StateChangeDelegate delegate) = 0;
    virtual void ClearStateChangeDelegate() = 0;

    /// May show the provider's own screens. The delegates hear of the connection, `callback` of the end.
    virtual void Login(ErrorDelegate callback) = 0;
    virtual void Logout() = 0;

    /// Adds what the provider knows of somebody else.
    virtual void UpdateUser(User& user) = 0;
    /// Adds the player's account and name while connected.
    virtual void UpdateLocalUser(LocalUser& user) = 0;

    /// There are credentials to send.
    virtual bool HasData() const = 0;
    virtual void AddLinkData(LinkRequest& request) = 0;
    /// Appends an account for each of the player's friends.
    virtual void GetFriendsData(std::vector<Account>& accounts) = 0;
    /// Stores a photo and gives the user its path; calls back at once where there is none.
    virtual void UpdateUserPhoto(UserPtr user, std::uint32_t photoSize, ErrorDelegate callback) = 0;
    virtual bool IsFriend(const User& user) const = 0;
};

} // namespace Brindle::Login
