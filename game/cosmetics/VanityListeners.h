#pragma once

// What the cosmetics need of the floors above them, where it is bound.

#include "game/Forward.h"

#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

class CustomAvatar;

/// The saga map, asked while the table "vanity" is read, after the map's own.
class IVanityMap {
public:
    struct WorldBackground {
        std::string WorldMapNodeName;
        std::string NameTid;
        int StartingLevel = 0;
        std::string Thumbnail;
        std::string Image;
    };

    virtual ~IVanityMap() = default;

    virtual std::vector<WorldBackground> WorldBackgrounds() const = 0;
    virtual void AddAvatarReward(int level, std::shared_ptr<const CustomAvatar> avatar) = 0;
};

/// The player's profile.
class IVanityAvatarListener {
public:
    virtual ~IVanityAvatarListener() = default;

    /// Updates the player's pictures; a changed avatar is tracked as set from the cosmetics shop.
    virtual void OnAvatarActivated(bool changed) = 0;
};

} // namespace Lexmoor
