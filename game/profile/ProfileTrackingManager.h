/*
 * Defines where a profile edit can come from, and the interface through which such edits are
 * tracked. The edit popup and the avatar listener both report through that interface.
 */
#pragma once

#include "game/cosmetics/VanityListeners.h"

#include "engine/base/Enum.h"
#include "engine/base/Object.h"

namespace Lexmoor {

// The source does double duty: it goes into the tracking data, and the edit popup chooses its next
// screen by it.
enum class PlayerNameEditionSource {
    Unknown,
    FromRankings,
    FromPlayerProfile,
    FromPlayerProfileFirstTime,
    FromMultiplayer,
    FromVanityStore,
};
// Repeats the enumerators by hand, so a new source has to be added to both lists.
ENUM_NAMES(PlayerNameEditionSource, Unknown, FromRankings, FromPlayerProfile, FromPlayerProfileFirstTime,
           FromMultiplayer, FromVanityStore)

class IProfileTrackingManager {
public:
    virtual ~IProfileTrackingManager() = default;

    virtual void TrackPlayerNameSetting(PlayerNameEditionSource source, bool firstTime) = 0;
    virtual void TrackPlayerAvatarSetting(PlayerNameEditionSource source, const std::string& avatarId) = 0;
};

class ProfileTrackingManager : public Object, public IProfileTrackingManager {
public:
    void TrackPlayerNameSetting(PlayerNameEditionSource source, bool firstTime) override;
    void TrackPlayerAvatarSetting(PlayerNameEditionSource source, const std::string& avatarId) override;
};

/// Follows the avatar that the player puts on among the cosmetics.
class ProfileAvatarListener : public Object, public IVanityAvatarListener {
public:
    void OnAvatarActivated(bool changed) override;
};

} // namespace Lexmoor
