#pragma once

#include "game/contracts/social/Social.h"

namespace Lexmoor {

/// The pictures of players' accounts, which show where no known avatar is worn.
class IUserPhotos {
public:
    virtual ~IUserPhotos() = default;
    /// False, and nobody is called back, when there is none.
    virtual bool LoadPhoto(const SocialData& user, UserImageCallback onLoaded) = 0;
};

} // namespace Lexmoor
