#pragma once

#include "game/Forward.h"

#include "engine/graphics/Forward.h"

#include <memory>
#include <string>

namespace Lexmoor {

/// A player as others see them.
struct SocialData {
    std::string Id;
    std::string Name;
    std::string AvatarId;
    std::string PictureUrl;
    /// None until it is loaded.
    std::shared_ptr<Texture> PortraitTexture;
};

} // namespace Lexmoor
