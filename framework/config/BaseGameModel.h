#pragma once

#include "framework/Forward.h"

#include "engine/base/Asset.h"

#include <string>

namespace Brindle::GameData {

/// The root of the player's saved state. A game derives its own.
class BaseGameModel : public DataAsset {
public:
    /// Under which the consent platform knows the player; empty while they have not agreed.
    std::string ConsentManagementPlatformUserId;
};

} // namespace Brindle::GameData
