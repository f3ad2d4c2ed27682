/*
 * Offers firefly packs in a popup with several products, described by booster globals instead of a
 * row in the store's table. The globals are gathered into a row of the usual shape, turned into
 * MultiPackPopupData, and passed to the inherited Offer, which tells by its result whether there
 * was something to show.
 */
#include "game/store/offers/FireflyOfferPopup.h"

#include "game/model/config/ConfigModel.h"
#include "game/store/catalogue/StoreVisuals.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

/// The globals hold what a row of the other popups does.
MultiPackPopupData FireflyOffer() {
    const auto& config = Service<ConfigModel>();
    AttrDic row;
    row.Set("item_ids", config.GetBoosterGlobal<AttrList>("firefly_offer_popup_store_items"));
    row.SetValue("background", config.GetBoosterGlobal<std::string>("firefly_offer_popup_bg"));
    row.SetValue("show_light", true);
    row.SetValue("show_sparks", true);
    row.SetValue("title_tid", config.GetBoosterGlobal<std::string>("firefly_offer_popup_title"));
    row.SetValue("subtitle_tid", config.GetBoosterGlobal<std::string>("firefly_offer_popup_subtitle"));
    row.SetValue("description_tid", config.GetBoosterGlobal<std::string>("firefly_offer_popup_description"));
    row.Set("title", config.GetBoosterGlobal<AttrDic>("firefly_offer_popup_title_config"));
    row.Set("subtitle", config.GetBoosterGlobal<AttrDic>("firefly_offer_popup_subtitle_config"));
    row.Set("description", config.GetBoosterGlobal<AttrDic>("firefly_offer_popup_description_config"));

    // The constructor must run first, since it sets Image from the row, which has no "image" here.
    // The texture's name and its layout are separate globals, so the asset is put together by hand
    // afterwards.
    MultiPackPopupData offer(row);
    offer.Image =
        DownloadableUiAsset(config.GetBoosterGlobal<std::string>("firefly_offer_popup_reward_image"),
                            UiAsset(config.GetBoosterGlobal<AttrDic>("firefly_offer_popup_reward_image_config")));
    return offer;
}

} // namespace

// Only an opening by the level's button counts as the player's own wish; other sources are marked
// as automatic. When Offer returns false, the popup closes itself through OnPressClose.
void FireflyOfferPopup::Init(TrackingOpenSource openingSource, Callback<> onSuccessPurchase, Callback<> onPressClose) {
    const bool isAutomatic = openingSource != TrackingOpenSource::FireflyPopup_ButtonLevel;
    if (Offer(FireflyOffer(),
              {.Source = openingSource,
               .IsAutomatic = isAutomatic,
               .PopupType = "firefly_offer",
               .NoItem = "Could not retrieve product id in firefly offer popup.",
               .NoProduct = "Could not retrieve product IapProduct in firefly offer popup."},
              std::move(onSuccessPurchase), std::move(onPressClose)))
        return;
    Log::e("No fireflies products configured in shop or ids are not correct");
    OnPressClose();
}

} // namespace Lexmoor
