/*
 * Declares the one call that registers the advert types.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Ads {

void RegisterAds(Registry& registry);

} // namespace Brindle::Ads
