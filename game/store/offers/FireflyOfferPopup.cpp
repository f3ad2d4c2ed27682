#include "game/store/offers/FireflyOfferPopup.h"

#include "game/contracts/Service.h"
#include "game/model/config/ConfigModel.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/logging/Log.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void FireflyOfferPopup::Init(TrackingOpenSource openingSource, Callback<> onSuccessPurchase, Callback<> onPressClose) {
    _onClose = std::move(onPressClose);
    const auto itemIds =
        Service<ConfigModel>().GetBoosterGlobal<AttrList>("firefly_offer_popup_store_items").ToList<int>();
    const auto products = ShowProducts(itemIds, *_cell, Bind(this, [this] { _tracking.CloseReason = "purchase"; }),
                                       std::move(onSuccessPurchase));
    if (products.empty()) {
        OnPressClose();
        return Log::e("No fireflies products configured in shop or ids are not correct");
    }
    ShowView();
    UIScreen& screen = *Get<UIScreen>();
    screen.Show.Add(Bind(this, [this, openingSource, first = products.front()](UIScreen&) {
        _tracking.Shown(openingSource, openingSource != TrackingOpenSource::FireflyPopup_ButtonLevel, "firefly_offer",
                        first);
    }));
    screen.Remove.Add(Bind(this, [this](UIScreen&) { _tracking.Closed(); }));
}

void FireflyOfferPopup::ShowView() {
    const auto& config = Service<ConfigModel>();
    const auto assetOf = [&](const char* name, const AttrDic& data) {
        AttrDic named;
        named.Set(name, data);
        return TextUiAsset::GetAsset(named, name);
    };
    TextureLoadManager::LoadTexture(config.GetBoosterGlobal<std::string>("firefly_offer_popup_bg"), *_background);
    _light->SetActive(false);
    _sparks->SetActive(false);
    const UiAsset place(config.GetBoosterGlobal<AttrDic>("firefly_offer_popup_reward_image_config"));
    _icon->Init(DownloadableUiAsset(config.GetBoosterGlobal<std::string>("firefly_offer_popup_reward_image"), place),
                Bind(this, [this] {
                    _light->SetActive(true);
                    _sparks->SetActive(true);
                }));
    _titleAsset->Init(assetOf("title", config.GetBoosterGlobal<AttrDic>("firefly_offer_popup_title_config")));
    _subtitleAsset->Init(assetOf("subtitle", config.GetBoosterGlobal<AttrDic>("firefly_offer_popup_subtitle_config")));
    _descriptionAsset->Init(
        assetOf("description", config.GetBoosterGlobal<AttrDic>("firefly_offer_popup_description_config")));
    _title->SetTextKey(config.GetBoosterGlobal<std::string>("firefly_offer_popup_title"));
    _subtitle->SetTextKey(config.GetBoosterGlobal<std::string>("firefly_offer_popup_subtitle"));
    _description->SetTextKey(config.GetBoosterGlobal<std::string>("firefly_offer_popup_description"));
}

void FireflyOfferPopup::OnPressClose() {
    PopPopup(*this);
    Audio::Play("btn_close");
    _onClose();
}

void FireflyOfferPopup::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("light", _light);
    fields.Required("sparks", _sparks);
    fields.Required("icon", _icon);
    fields.Required("title", _title);
    fields.Required("subtitle", _subtitle);
    fields.Required("description", _description);
    fields.Required("titleAsset", _titleAsset);
    fields.Required("subtitleAsset", _subtitleAsset);
    fields.Required("descriptionAsset", _descriptionAsset);
    fields.Required("cell", _cell);
    fields.Operation<&FireflyOfferPopup::OnPressClose>("Close", this);
}

} // namespace Lexmoor
