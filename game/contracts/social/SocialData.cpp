/*
 * Translates a player between the game's `SocialData` and the protobuf message, where the id is a
 * number instead of text.
 */
#include "game/contracts/social/SocialData.h"

#include "Lexmoor/Rpc/social_service.pb.h"

#include <charconv>

namespace Lexmoor {

// `from_chars` stops at the first character that is no digit, so the comparison with the end turns
// away "12a", which would else read as 12. Empty text, a sign or a number from 2^64 up gives an
// error.
std::optional<std::uint64_t> ParseUserId(std::string_view id) {
    std::uint64_t number = 0;
    const auto [end, error] = std::from_chars(id.begin(), id.end(), number);
    return error == std::errc() && end == id.end() ? std::optional(number) : std::nullopt;
}

SocialData ReadSocialPlayer(const lexmoor::rpc::Social_Player& player) {
    return {.Id = std::to_string(player.id()),
            .Name = player.name(),
            .MaxLevel = player.level(),
            .Level = player.level(),
            .LevelByLanguage = {player.progression().begin(), player.progression().end()},
            .Points = player.points(),
            .MultiplayerPoints = player.multiplayer_points(),
            .AvatarId = player.avatar(),
            .PictureUrl = player.picture_url(),
            .CustomTile = player.custom_tile(),
            .CustomBackground = player.custom_background(),
            .PortraitTexture = nullptr};
}

// `Level` isn't sent, so a player read back has `MaxLevel` as both. An id that doesn't parse goes
// out as 0.
void WriteSocialPlayer(const SocialData& data, lexmoor::rpc::Social_Player& player) {
    player.set_id(ParseUserId(data.Id).value_or(0));
    player.set_name(data.Name);
    player.set_level(data.MaxLevel);
    player.set_points(data.Points);
    player.set_multiplayer_points(data.MultiplayerPoints);
    player.set_avatar(data.AvatarId);
    player.set_picture_url(data.PictureUrl);
    player.set_custom_tile(data.CustomTile);
    player.set_custom_background(data.CustomBackground);
    // Inserting leaves a language that is already in the map at its old level, so the map is
    // emptied first.
    player.mutable_progression()->clear();
    player.mutable_progression()->insert(data.LevelByLanguage.begin(), data.LevelByLanguage.end());
}

} // namespace Lexmoor
