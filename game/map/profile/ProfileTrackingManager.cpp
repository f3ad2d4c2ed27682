/*
 * Sends the profile events for a name or an avatar that has been set, each with the place of the
 * edit, and lets an activated avatar refresh the player's picture and, if it is a new one, send
 * its event.
 */
#include "game/map/profile/ProfileTrackingManager.h"

#include "game/contracts/Service.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/model/player/PlayerModel.h"
#include "game/tracking/TrackingManager.h"

namespace Lexmoor {

void ProfileTrackingManager::TrackPlayerNameSetting(PlayerNameEditionSource source, bool firstTime) {
    TrackEvent("profile.name_set", "profile",
               {{"edit_source", TrackingManager::GetTrackingString(source)}, {"first_time", firstTime}});
}

void ProfileTrackingManager::TrackPlayerAvatarSetting(PlayerNameEditionSource source, const std::string& avatarId) {
    TrackEvent("profile.avatar_set", "profile",
               {{"edit_source", TrackingManager::GetTrackingString(source)}, {"avatar_id", avatarId}});
}

void ProfileAvatarListener::OnAvatarActivated(bool changed) {
    AvatarHelper::UpdatePlayerImage();
    // The id is read from PlayerModel only now, so the model must already hold the new avatar.
    if (changed)
        Service<IProfileTrackingManager>().TrackPlayerAvatarSetting(PlayerNameEditionSource::FromVanityStore,
                                                                    Service<PlayerModel>().AvatarId);
}

} // namespace Lexmoor
