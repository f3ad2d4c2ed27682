#pragma once

#include "game/ui/Forward.h"

#include "framework/core/logging/Error.h"

#include <string>

namespace Lexmoor {

/// Bound by the feature that knows players' portraits.
class IAvatarLoader {
public:
    virtual ~IAvatarLoader() = default;
    virtual void LoadRankingAvatar(Image& image, const std::string& avatarId, const std::string& pictureUrl,
                                   ErrorDelegate onLoaded) = 0;
};

} // namespace Lexmoor
