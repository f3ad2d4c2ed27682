/*
 * Reports changes of name and avatar as tracking events that carry the place they were made from.
 * Both events start from the same source attribute and add their own detail. The avatar listener
 * feeds the same tracking when an avatar is activated among the cosmetics.
 */
#include "game/profile/ProfileTrackingManager.h"

#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/model/player/PlayerModel.h"
#include "game/tracking/TrackingManager.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

AttrDic ProfileData(PlayerNameEditionSource source) {
    AttrDic data;
    data.SetValue("edit_source", TrackingManager::GetTrackingString(source));
    return data;
}

} // namespace

void ProfileTrackingManager::TrackPlayerNameSetting(PlayerNameEditionSource source, bool firstTime) {
    AttrDic data = ProfileData(source);
    data.SetValue("first_time", firstTime);
    TrackEvent("profile.name_set", "profile", data);
}

void ProfileTrackingManager::TrackPlayerAvatarSetting(PlayerNameEditionSource source, const std::string& avatarId) {
    AttrDic data = ProfileData(source);
    data.SetValue("avatar_id", avatarId);
    TrackEvent("profile.avatar_set", "profile", data);
}

void ProfileAvatarListener::OnAvatarActivated(bool changed) {
    // The picture is refreshed on every activation, but an event is sent only if the avatar really
    // changed.
    AvatarHelper::UpdatePlayerImage();
    if (changed)
        Service<IProfileTrackingManager>().TrackPlayerAvatarSetting(PlayerNameEditionSource::FromVanityStore,
                                                                    Service<PlayerModel>().AvatarId);
}

} // namespace Lexmoor
