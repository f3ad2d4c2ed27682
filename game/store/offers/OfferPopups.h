#pragma once

// The popups that make an offer by themselves: one running offer, or several products side by side.

#include "game/contracts/TrackingOpenSource.h"
#include "game/store/shop/StoreCellView.h"
#include "game/store/shop/StoreScrollList.h"
#include "game/ui/BackButtonManager.h"

namespace Lexmoor {

/// Tells analytics how long a popup was open, and why it closed.
class OfferPopupTracking {
public:
    std::string CloseReason = "close_button";

    /// `product` stands for all that the popup offers. Without a source it belongs to the screen that opened it.
    void Shown(std::optional<TrackingOpenSource> source, bool automaticOpen, std::string popupType,
               const StoreItemProductData& product, const std::string& spotId = "no_spot");
    /// The same for a popup of which only the closing is told. False when it comes back from under another screen.
    bool Opened(std::string popupType, const StoreItemProductData& product);
    /// Nothing, unless it was shown.
    void Closed();

private:
    std::string _popupType;
    StoreItemProductData _product;
    std::int64_t _openTime = 0;
};

/// On the screen "OfferPopup", which a `PurchaseViewController` leads: it buys what is chosen here. Who opens that
/// screen without an offer gets the latest one.
class TimedOfferPopup : public Component, public IStorePurchaser {
public:
    static constexpr const char* kTemplate = "OfferPopup";
    /// Is paid by answering a survey.
    static constexpr int kSurveyItemId = 157;

    static void Open(const StoreItemProductData& offer, TrackingOpenSource source, const std::string& spotId,
                     ScreenCallback onCreated = {});

    // The buttons.
    void OnBuy();
    void ShowSurvey();
    void OnInfoButtonPressed();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void ShowItem(const TimedOfferPopupDisplayData& visuals);
    void ShowRewards(const TimedOfferPopupDisplayData& visuals);
    ResourcePool Reward() const;
    void OnSurveyReward(std::int64_t amount);
    void CloseFor(const std::string& reason);

    Ref<Image> _background;
    Ref<SceneObject> _light;
    Ref<SceneObject> _sparks;
    Ref<CounterComponent> _timer;
    Ref<RewardWidgets> _rewards;
    Ref<ExtraRewardFlagController> _extraRewardFlag;
    Ref<Locale::LocalizedTextBase> _title;
    Ref<Locale::LocalizedTextBase> _price;
    Ref<Locale::LocalizedTextBase> _discount;
    Ref<DownloadableUiAssetController> _icon;
    Ref<TextUiAssetController> _titleAsset;
    Ref<TextUiAssetController> _subtitleAsset;
    Ref<TextUiAssetController> _discountAsset;
    Ref<UiAssetController> _closeAsset;
    Ref<UiAssetController> _infoAsset;
    std::vector<Ref<DownloadableUiAssetController>> _decorations;
    Ref<SceneObject> _infoButton;
    Ref<SceneObject> _purchaseButton;
    Ref<SceneObject> _surveyButton;

    StoreItemProductData _offer;
    TrackingOpenSource _source = TrackingOpenSource::Empty;
    std::string _spotId;
    OfferPopupTracking _tracking;
    Subscription _surveyReward;
};

/// Sells several products side by side.
class ProductsPopup : public Component, public ICloseScreen {
public:
    /// What it would show of the items: not those that can't be bought now, or have no look.
    static std::vector<StoreItemProductData> ProductsOf(const std::vector<int>& itemIds);

    void OnPressClose();
    void CloseScreen() override { OnPressClose(); }

    void VisitFields(FieldVisitor& fields) override;

protected:
    /// How analytics know the popup.
    struct Opening {
        TrackingOpenSource Source;
        bool IsAutomatic;
        std::string PopupType;
        // What the console hears when there is no first product, which stands for all, or the platform doesn't sell it.
        const char* NoItem;
        const char* NoProduct;
    };

    /// False when none of the products can be bought.
    bool Offer(const MultiPackPopupData& data, const Opening& opening, Callback<> onSuccessPurchase,
               Callback<> onPressClose);

private:
    void ShowProducts(const std::vector<StoreItemProductData>& products, Callback<> onSuccessPurchase);
    void ShowView(const MultiPackPopupData& data);

    Ref<Image> _background;
    Ref<SceneObject> _light;
    Ref<SceneObject> _sparks;
    Ref<DownloadableUiAssetController> _icon;
    Ref<Locale::LocalizedTextBase> _title;
    Ref<Locale::LocalizedTextBase> _subtitle;
    Ref<Locale::LocalizedTextBase> _description;
    Ref<TextUiAssetController> _titleAsset;
    Ref<TextUiAssetController> _subtitleAsset;
    Ref<TextUiAssetController> _descriptionAsset;
    Ref<UiAssetController> _closeAsset;
    Ref<UiAssetController> _productsAsset;
    std::vector<Ref<DownloadableUiAssetController>> _decorations;
    Ref<BaseStoreCellView> _cell; // is copied for each product

    OfferPopupTracking _tracking;
    Callback<> _onClose;
};

class MultiPackPopup : public ProductsPopup {
public:
    static constexpr const char* kTemplate = "MultiPackPopup";

    void Init(TrackingOpenSource openingSource, std::shared_ptr<const MultiPackPopupData> data,
              Callback<> onSuccessPurchase = {}, Callback<> onPressClose = {});
};

} // namespace Lexmoor
