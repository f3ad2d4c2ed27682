#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"

#include <cstdint>
#include <memory>
#include <string>

namespace br::rpc::userprofile {
class UserProfile;
}

namespace Brindle::UserProfile {

using ProfileMessage = br::rpc::userprofile::UserProfile;
using ProfilePtr = std::shared_ptr<const ProfileMessage>;

/// How a player presents themselves to others.
class IUserProfile {
public:
    virtual ~IUserProfile() = default;

    virtual std::uint64_t UserId() const = 0;
    virtual std::string Name() const = 0;
    virtual void SetName(std::string name) = 0;
    virtual std::string PortraitId() const = 0;
    virtual void SetPortraitId(std::string portraitId) = 0;
    virtual std::int64_t Trophies() const = 0;
    virtual void SetTrophies(std::int64_t trophies) = 0;

    /// As the backend keeps it.
    virtual ProfilePtr ToGrpc() const = 0;
};

class IUserProfileProvider {
public:
    virtual ~IUserProfileProvider() = default;

    /// The player's own; none when there is none yet.
    virtual IUserProfile* OwnUserProfile() = 0;
    virtual void UpdateOwnUserProfile(const IUserProfile& value) = 0;
    virtual Event<>& OwnUserProfileCreated() = 0;
    virtual Event<>& OwnUserProfileUpdated() = 0;
};

} // namespace Brindle::UserProfile
