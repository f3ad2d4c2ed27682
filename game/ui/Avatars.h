#pragma once

#include "game/ui/Forward.h"

#include "framework/core/logging/Error.h"

namespace Lexmoor {

struct SocialData;

/// Bound by the feature that knows players' portraits.
class IAvatarLoader {
public:
    virtual ~IAvatarLoader() = default;
    virtual void LoadRankingAvatar(Image& image, const SocialData& user, ErrorDelegate onLoaded) = 0;
};

} // namespace Lexmoor
