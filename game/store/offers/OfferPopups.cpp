/*
 * Fills the offer popups and follows them from opening to close: one for a single timed offer or a
 * survey, and one for a row of products. Open and Init hand over the data, which has to be in
 * place before the popup is filled. A shared tracking helper reports the showing and the close.
 * The close is reported when the screen is removed, so whoever closes a popup for a special reason
 * has to set CloseReason first.
 */
#include "game/store/offers/OfferPopups.h"

#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/features/Features.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/EconomyManager.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/store/catalogue/StoreModel.h"
#include "game/store/offers/OfferManager.h"
#include "game/store/shop/PurchaseViewController.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/Scalers.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/ReadingDirection.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

using Locale::LocalizeTextKey;

namespace {

/// With its light and sparks, once the picture is there.
void ShowIcon(DownloadableUiAssetController& icon, const std::optional<DownloadableUiAsset>& asset,
              const Ref<SceneObject>& light, bool hasLight, const Ref<SceneObject>& sparks, bool hasSparks) {
    // Both go off before loading starts, so that they do not shine around an empty place while the
    // picture is on its way.
    light->SetActive(false);
    sparks->SetActive(false);
    icon.Init(asset, Bind(&icon, [=] {
                  light->SetActive(hasLight);
                  sparks->SetActive(hasSparks);
              }));
}

void PlaceDecorations(const std::vector<Ref<DownloadableUiAssetController>>& places,
                      const DecorationList& decorations) {
    // The shorter list decides. With three places and two decorations the third place is not
    // touched, and decorations beyond the last place are dropped.
    for (size_t i = 0; i < std::min(places.size(), decorations.size()); ++i)
        Place(places[i], decorations[i]);
}

/// Without a place of its own it stays where the template has it.
void PlaceButton(const Ref<UiAssetController>& button, const std::optional<UiAsset>& place) {
    // A configured place is used as given, also for right-to-left text. Only a button left where
    // the template has it changes sides. The close and info buttons are optional fields, hence the
    // null check.
    if (place)
        Place(button, place);
    else if (button && Locale::TextLabelExtensions::IsRightToLeft())
        Locale::ReadingDirection::ChangeSides(button->GetTransform());
}

// Points into the given product, so it is valid only as long as that product lives and keeps its
// IapProduct. The tracking passes its own copy for this reason.
const Purchase::Product* PlatformProductOf(const StoreItemProductData& product) {
    return product.IapProduct ? &*product.IapProduct : nullptr;
}

} // namespace

bool OfferPopupTracking::Opened(std::string popupType, const StoreItemProductData& product) {
    // A type that is not empty marks the popup as opened. The first call wins, and later ones
    // change neither product nor time.
    if (!_popupType.empty())
        return false;
    _popupType = std::move(popupType);
    // A copy, so that the close is reported for the same product as the showing, whatever the
    // popup holds by then.
    _product = product;
    _openTime = DateUtils::NowServerTimestamp();
    return true;
}

void OfferPopupTracking::Shown(std::optional<TrackingOpenSource> source, bool automaticOpen, std::string popupType,
                               const StoreItemProductData& product, const std::string& spotId) {
    // A screen can raise its show event more than once, but the showing is reported only the first
    // time.
    if (!Opened(std::move(popupType), product))
        return;
    auto& tracking = Service<TrackingManager>();
    // Without a source, the one that the tracking already has stays in force.
    if (source)
        tracking.SetTransactionSource(*source);
    tracking.OfferPopupShown(automaticOpen, _popupType, &_product.Item, PlatformProductOf(_product), spotId);
}

void OfferPopupTracking::Closed() {
    auto* tracking = FindService<TrackingManager>(); // gone at the program's end
    // A popup that was never reported as shown reports no close either. This covers timed offers
    // that close themselves early in OnStart. The time reported is a difference: opened at 1000
    // and closed at 1045 gives 45.
    if (tracking && !_popupType.empty())
        tracking->OfferPopupClosed(CloseReason, _popupType, DateUtils::NowServerTimestamp() - _openTime, &_product.Item,
                                   PlatformProductOf(_product));
}

// One offer.

void TimedOfferPopup::Open(const StoreItemProductData& offer, TrackingOpenSource source, const std::string& spotId,
                           ScreenCallback onCreated) {
    PushPopup(kTemplate, [=](UIScreen& screen) {
        screen.Get<PurchaseViewController>()->Init(source);
        // The search takes in inactive objects, so the popup is found even while its part of the
        // screen is switched off.
        auto& popup = *screen.Object().GetInChildren<TimedOfferPopup>(Search::WithInactive);
        popup._offer = offer;
        popup._source = source;
        popup._spotId = spotId;
        // Called last, so that the caller gets a screen whose offer, source and spot are already
        // set.
        onCreated(screen);
    });
}

void TimedOfferPopup::OnStart() {
    UIScreen& screen = *Object().GetInParents<UIScreen>();
    // An offer without display data cannot be drawn, so the one triggered last takes its place. If
    // that is missing too, the popup closes.
    if (!_offer.DisplayData)
        _offer = Service<OfferManager>().GetLatestTriggeredOfferProductData().value_or(_offer);
    if (!_offer.DisplayData)
        return PopPopup(*this);
    screen.Remove.Add(Bind(this, [this](UIScreen&) { _tracking.Closed(); }));

    const auto visuals = Service<StoreModel>().GetPopupDisplayData(_offer.DisplayData->PopupVisualsId);
    if (!visuals)
        return PopPopup(*this);
    // An end of 0 means that the offer has none: the timer is hidden and nothing expires. With an
    // end of 5000 the popup still opens at 4999 but closes at once at 5000.
    const std::int64_t end = _offer.DisplayData->EndTimeStamp();
    if (end > 0 && end <= DateUtils::NowServerTimestamp())
        return PopPopup(*this); // it ended on the way here
    _timer->Object().SetActive(end > 0);
    // Listens before SetUp starts the counter, so that an offer about to end still closes the
    // popup.
    _timer->OnTimeEnded.Add(Bind(this, [this] { PopPopup(*this); }));
    if (end > 0)
        _timer->SetUp(static_cast<double>(end), true, CounterComponent::DisplayType::OFFERS);
    if (!visuals->Background.empty())
        TextureLoadManager::LoadTexture(visuals->Background, *_background);
    ShowItem(*visuals);

    // Only the offer buttons on map and level count as the player's own wish. Any other source is
    // reported as an automatic opening.
    const bool wasAsked = _source == TrackingOpenSource::Shop_ButtonTimedOfferSagaMap ||
                          _source == TrackingOpenSource::Shop_ButtonTimedOfferLevel;
    _tracking.Shown(_source, !wasAsked, "timed_offer", _offer, _spotId);
    // Loading starts as the popup opens, because ShowSurvey does not wait: it closes the popup if
    // the wall is not ready by then.
    if (auto* surveys = FindService<ISurveyWall>())
        surveys->LoadSurveyWall(AdsSource::SurveyPopup);
}

void TimedOfferPopup::ShowItem(const TimedOfferPopupDisplayData& visuals) {
    // Dereferenced without a check, since OnStart has closed the popup and returned when there is
    // no display data.
    const BasicStoreDisplayData& display = *_offer.DisplayData;
    Place(_titleAsset, visuals.Title);
    Place(_subtitleAsset, display.EndTimeStamp() > 0 ? visuals.Subtitle : std::nullopt); // "only for a short time"
    PlaceButton(_closeAsset, visuals.CloseButton);
    PlaceButton(_infoAsset, visuals.InfoButton);
    Place(_discountAsset, display.DiscountPercentage > 0 ? visuals.Discount : std::nullopt);
    _discount->SetLocalizedTextKey(LocalizeTextKey(_discount->Key()).AddParamValue(display.DiscountPercentage));
    PlaceDecorations(_decorations, visuals.Decorations);
    // The configured title goes before the one from the platform's store. With neither, the text
    // is emptied so that the template's own does not show.
    if (!display.Title.empty())
        _title->SetTextKey(display.Title);
    else
        _title->SetTextValue(_offer.IapProduct ? _offer.IapProduct->Title : "");

    // A survey is answered and not bought, so its button stands in for the purchase button. The
    // two are never active together.
    const bool isSurvey = _offer.Item.ItemId == kSurveyItemId;
    _surveyButton->SetActive(isSurvey);
    _purchaseButton->SetActive(!isSurvey);
    if (_offer.IapProduct)
        _price->SetTextValue(_offer.IapProduct->FormattedPrice);
    // The offer names the picture and the visuals supply the rest, which lets several offers share
    // one set of visuals. Visuals without an image give no picture, whatever the offer names.
    ShowIcon(*_icon,
             visuals.Image ? std::optional(DownloadableUiAsset(display.ImageName, *visuals.Image)) : std::nullopt,
             _light, visuals.ShowLight, _sparks, visuals.Sparks);
    ShowRewards(visuals);
}

void TimedOfferPopup::ShowRewards(const TimedOfferPopupDisplayData& visuals) {
    const ResourcePool reward = Reward();
    _rewards->Show(reward, _extraRewardFlag, visuals.ExtraRewardFlagData);
    // One GACHA entry among the rewards is enough for the info button.
    _infoButton->SetActive(std::ranges::any_of(reward, [](const auto& entry) {
        return LXResourcesUtils::ResourceNameToType(entry.Name) == ResourceType::GACHA;
    }));
}

// The survey item takes its reward from the economy settings and not from the store: both parts
// are added up, and a missing one is left out. The ad-free part shown is the minimum, while
// OnSurveyReward gives the amount that the survey reports. Any other item without a reward yields
// an empty pool.
ResourcePool TimedOfferPopup::Reward() const {
    if (_offer.Item.ItemId != kSurveyItemId)
        return _offer.Item.Reward ? *_offer.Item.Reward : ResourcePool();
    ResourcePool reward;
    for (const auto type : {LXEconomy::RewardType::SurveyGoldReward, LXEconomy::RewardType::SurveyNoAdsMinReward})
        if (const ResourcePool* part = Service<IEconomyManager>().TryGetReward(type))
            reward.Add(*part);
    return reward;
}

void TimedOfferPopup::OnBuy() {
    // Set before the purchase starts, because Closed reads it when the screen goes.
    _tracking.CloseReason = "purchase";
    OnPurchaseSelected(_offer);
}

void TimedOfferPopup::OnInfoButtonPressed() { Service<IGachaFeature>().ShowEntries(*_offer.Item.Reward); }

void TimedOfferPopup::ShowSurvey() {
    auto* surveys = FindService<ISurveyWall>();
    if (!surveys || !surveys->IsSurveyWallReady(AdsSource::SurveyPopup))
        return CloseFor("survey_not_available");
    // Subscribed before the wall opens, so that no reward can arrive unheard. The subscription is
    // kept in a field for OnSurveyReward to end.
    _surveyReward = surveys->OnSurveyReward.Subscribe(Bind<&TimedOfferPopup::OnSurveyReward>(this));
    surveys->ShowSurveyWall(AdsSource::SurveyPopup);
}

void TimedOfferPopup::OnSurveyReward(std::int64_t amount) {
    // Ended first, so that a further reward event does not pay this popup's survey a second time.
    _surveyReward.Reset();
    const ResourcePool* gold = Service<IEconomyManager>().TryGetReward(LXEconomy::RewardType::SurveyGoldReward);
    ResourcePool reward = gold ? *gold : ResourcePool();
    // Set replaces an amount where Add would raise it, so the ad-free time is exactly what the
    // survey reported. With 50 gold configured and an amount of 600, the player gets 50 gold and
    // 600 of TIMED_NO_ADS. Without a gold reward only the latter is given.
    reward.Set(LXResourcesUtils::ResourceTypeToName(ResourceType::TIMED_NO_ADS), amount);
    LXResourcesUtils::GiveReward(Service<PlayerModel>(), reward, "remove_ads_temporarily_survey", "survey");
    // The reward is captured by value, as this method's own pool is gone once it returns.
    RewardInstantPopupController::SpawnPopup([reward](RewardInstantPopupController& popup) { popup.Init(reward); });
    CloseFor("survey_completed");
}

void TimedOfferPopup::CloseFor(const std::string& reason) {
    // The reason has to be there before Close, which leads to the screen's removal and so to the
    // report.
    _tracking.CloseReason = reason;
    Object().GetInParents<PurchaseViewController>()->Close();
}

// Several products.

bool ProductsPopup::Offer(const MultiPackPopupData& data, const Opening& opening, Callback<> onSuccessPurchase,
                          Callback<> onPressClose) {
    // Stored before anything can fail, because Init answers a failure with OnPressClose, which
    // calls it.
    _onClose = std::move(onPressClose);
    const auto products = ProductsOf(data.ItemIds);
    // The first product stands for the whole popup in the tracking. With no products it is a blank
    // one, so both errors are logged.
    const auto first = products.empty() ? StoreItemProductData() : products.front();
    if (products.empty())
        Log::e(opening.NoItem);
    // Only logged: a first product without platform data does not keep the popup from opening.
    if (!first.IapProduct)
        Log::e(opening.NoProduct);
    UIScreen& screen = *Get<UIScreen>();
    screen.Show.Add(Bind(this, [this, opening, first](UIScreen&) {
        _tracking.Shown(opening.Source, opening.IsAutomatic, opening.PopupType, first);
    }));
    screen.Remove.Add(Bind(this, [this](UIScreen&) { _tracking.Closed(); }));
    // Returns before any view is filled. The caller has to close the popup on false, as
    // MultiPackPopup::Init does.
    if (products.empty())
        return false;
    ShowView(data);
    ShowProducts(products, std::move(onSuccessPurchase));
    return true;
}

// Keeps the order of the ids and leaves out those that are unknown or have no cell template. If 7
// is unknown, 4, 7, 9 gives 4 and 9. The spot manager uses the same test before it opens a
// multipack, so both agree on what can be shown.
std::vector<StoreItemProductData> ProductsPopup::ProductsOf(const std::vector<int>& itemIds) {
    std::vector<StoreItemProductData> products;
    for (const int itemId : itemIds)
        if (const auto* product = Service<IGameProductProvider>().Find(itemId); product && product->Template)
            products.push_back(*product);
    return products;
}

/// A chosen one is bought in the popup's place.
void ProductsPopup::ShowProducts(const std::vector<StoreItemProductData>& products, Callback<> onSuccessPurchase) {
    const auto buy = Bind(this, [this, onSuccessPurchase](const StoreItemProductData& product) {
        // Set before StartPurchase, which is given this screen, so that a removal during the
        // purchase is already reported with the right reason.
        _tracking.CloseReason = "purchase";
        Service<IGameStorePurchaseHandler>().StartPurchase(product.Item,
                                                           GameStoreTrackingSource::RemoveAdsReminderPopup,
                                                           {.OnSuccess = onSuccessPurchase}, Get<UIScreen>());
    });
    // The cell from the template serves as the pattern: each product gets a clone beside it under
    // the same parent.
    SceneObject& original = _cell->Object();
    for (const StoreItemProductData& product : products) {
        SceneObject& copy = original.Clone(original.Parent());
        copy.SetActive(true);
        copy.Get<BaseStoreCellView>()->SetData(product, buy);
    }
    // Switched off only after cloning, so that the pattern does not stand in the row as a cell
    // without a product.
    original.SetActive(false);
    // Comes last, when the row has its final cells and the pattern no longer counts as visible.
    ShrinkToWidth(*original.Parent());
}

void ProductsPopup::ShowView(const MultiPackPopupData& data) {
    if (!data.Background.empty())
        TextureLoadManager::LoadTexture(data.Background, *_background);
    ShowIcon(*_icon, data.Image, _light, data.ShowLight, _sparks, data.Sparks);
    Place(_titleAsset, data.Title);
    Place(_subtitleAsset, data.Subtitle);
    Place(_descriptionAsset, data.Description);
    PlaceButton(_closeAsset, data.CloseButton);
    // Without a configured area the row of products stays where the template has it.
    if (data.ProductsArea)
        Place(_productsAsset, data.ProductsArea);
    PlaceDecorations(_decorations, data.Decorations);
    _title->SetTextKey(data.TitleTid);
    _subtitle->SetTextKey(data.SubtitleTid);
    _description->SetTextKey(data.DescriptionTid);
}

void ProductsPopup::OnPressClose() {
    Audio::Play("btn_close");
    // The popup is told to go before the callback runs, so whatever the caller opens next does not
    // come up beneath it. CloseReason is not touched, so the report carries the value it already
    // had.
    PopPopup(*this);
    _onClose();
}

void MultiPackPopup::Init(TrackingOpenSource openingSource, std::shared_ptr<const MultiPackPopupData> data,
                          Callback<> onSuccessPurchase, Callback<> onPressClose) {
    // Counts as an automatic opening whatever the source, unlike the timed offer, which tells the
    // two apart.
    if (Offer(*data,
              {.Source = openingSource,
               .IsAutomatic = true,
               .PopupType = "multipack",
               .NoItem = "Could not retrieve product id in multipack popup.",
               .NoProduct = "Could not retrieve product IapProduct in multipack popup."},
              std::move(onSuccessPurchase), std::move(onPressClose)))
        return;
    Log::e("No pack products configured in shop or ids are not correct");
    // Takes the same way out as the close button, so that the caller's onPressClose still runs and
    // its flow goes on without the popup.
    OnPressClose();
}

// --- Fields ----------------------------------------------------------------------------------------------------------

void TimedOfferPopup::VisitFields(FieldVisitor& fields) {
    // The strings are lookup names apart from the members, so renaming a member does not rename
    // them. Required parts are used elsewhere without a null check.
    fields.Required("background", _background);
    fields.Required("light", _light);
    fields.Required("sparks", _sparks);
    fields.Required("timer", _timer);
    fields.Required("rewards", _rewards);
    fields.Field("extraRewardFlag", _extraRewardFlag);
    fields.Required("title", _title);
    fields.Required("price", _price);
    fields.Required("discount", _discount);
    fields.Required("icon", _icon);
    // These go through Field and not Required, so code that uses them has to allow for a missing
    // part.
    fields.Field("titleAsset", _titleAsset);
    fields.Field("subtitleAsset", _subtitleAsset);
    fields.Field("discountAsset", _discountAsset);
    fields.Field("closeAsset", _closeAsset);
    fields.Field("infoAsset", _infoAsset);
    fields.Field("decorations", _decorations);
    fields.Required("infoButton", _infoButton);
    fields.Required("purchaseButton", _purchaseButton);
    fields.Required("surveyButton", _surveyButton);
    // OnBuy, ShowSurvey and the info button's method are reached through these names, with no
    // direct call here.
    fields.Operation<&TimedOfferPopup::OnBuy>("Buy", this);
    fields.Operation<&TimedOfferPopup::ShowSurvey>("ShowSurvey", this);
    fields.Operation<&TimedOfferPopup::OnInfoButtonPressed>("ShowInfo", this);
}

void ProductsPopup::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("light", _light);
    fields.Required("sparks", _sparks);
    fields.Required("icon", _icon);
    fields.Required("title", _title);
    fields.Required("subtitle", _subtitle);
    fields.Required("description", _description);
    fields.Field("titleAsset", _titleAsset);
    fields.Field("subtitleAsset", _subtitleAsset);
    fields.Field("descriptionAsset", _descriptionAsset);
    fields.Field("closeAsset", _closeAsset);
    fields.Field("productsAsset", _productsAsset);
    fields.Field("decorations", _decorations);
    // Required because ShowProducts clones it for every product and has no other source of cells.
    fields.Required("cell", _cell);
    fields.Operation<&ProductsPopup::OnPressClose>("Close", this);
}

} // namespace Lexmoor
