#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::UserProfile {

/// How a player presents themselves to others.
class IUserProfile {
public:
    virtual ~IUserProfile() = default;
    virtual std::string Name() const = 0;
    virtual std::string PortraitId() const = 0;
};

class IUserProfileProvider {
public:
    virtual ~IUserProfileProvider() = default;
    /// The player's own; none when there is none yet.
    virtual const IUserProfile* OwnUserProfile() const = 0;
};

} // namespace Brindle::UserProfile
