#pragma once

#include "game/contracts/adverts/AdsSource.h"

namespace Lexmoor {

/// On the root of the template "ShopAdsPopup", which offers what is free. The shop opens it where the adverts' global
/// "rewarded_videos_store_popup_enabled" is true.
class IShopAdsPopup {
public:
    static constexpr const char* kTemplate = "ShopAdsPopup";

    virtual ~IShopAdsPopup() = default;
    virtual void InitWithSource(AdsSource source) = 0;
};

} // namespace Lexmoor
