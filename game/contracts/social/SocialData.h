#pragma once

#include "game/Forward.h"

#include "engine/graphics/Forward.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace lexmoor::rpc {
class Social_Player;
}

namespace Lexmoor {

/// A player as others see them.
struct SocialData {
    /// The user id in digits.
    std::string Id;
    /// As it was typed: it is shown with `ShowName`.
    std::string Name;
    /// The highest of all languages.
    int MaxLevel = 0;
    /// Of the player, the next one in the campaign's language; of others, `MaxLevel`.
    int Level = 0;
    std::map<std::string, int> LevelByLanguage;
    std::int64_t Points = 0;
    std::int64_t MultiplayerPoints = 0;
    /// Empty for those who show a photo.
    std::string AvatarId;
    std::string PictureUrl;
    std::string CustomTile;
    std::string CustomBackground;
    /// None until it is loaded.
    std::shared_ptr<Texture> PortraitTexture;
};

using SocialDataPtr = std::shared_ptr<SocialData>;

/// None for what is no unsigned number of 64 bits in digits.
std::optional<std::uint64_t> ParseUserId(std::string_view id);

SocialData ReadSocialPlayer(const lexmoor::rpc::Social_Player& player);
void WriteSocialPlayer(const SocialData& data, lexmoor::rpc::Social_Player& player);

} // namespace Lexmoor
