#pragma once

// One product as the shop draws it: `store/cell` and its variants. What the product's template has no layout for is not
// shown, nor what the cell lacks.

#include "game/contracts/store/StoreItem.h"
#include "game/store/catalogue/StoreVisuals.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

class CounterComponent;
class SimpleResourceWidget;

/// The flag with the resource that stands out.
class ExtraRewardFlagController : public Component {
public:
    /// Without a layout it is hidden.
    void Init(const ExtraRewardFlagData& flagData, std::int64_t amount);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _icon;
    Ref<Text> _amount;
    Ref<UiAssetController> _flagAsset;
    Ref<UiAssetController> _iconAsset;
    Ref<TextUiAssetController> _amountAsset;
    Ref<TextUiAssetController> _freeAsset;
    ConfiguredGradient _colors;
};

/// The resources of a reward in a row of widgets, all but the one that has the flag.
class RewardWidgets : public Component {
public:
    /// Where there is no flag, or it has no layout, the row has them all.
    void Show(const ResourcePool& reward, const Ref<ExtraRewardFlagController>& flag,
              const ExtraRewardFlagData& flagData, bool forceImages = false);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SimpleResourceWidget> _template;
    std::vector<Ref<SimpleResourceWidget>> _widgets;
};

class BaseStoreCellView : public Component {
public:
    using Selected = Callback<const StoreItemProductData&>;

    /// `onPurchaseDisabled`: its time is up.
    void SetData(const StoreItemProductData& data, Selected onPurchaseSelected, Callback<> onPurchaseDisabled = {});

    // The buttons.
    void OnPurchaseSelected();
    void OnInfoButtonPressed();

    void VisitFields(FieldVisitor& fields) override;
    void OnDisable() override;

private:
    void ShowPictures(const StoreTemplateData& visuals);
    void ShowTexts(const StoreTemplateData& visuals);
    void ShowBadges(const StoreTemplateData& visuals);
    void ShowTimer(const StoreTemplateData& visuals);
    void ShowRewards(const StoreTemplateData& visuals);

    Ref<SceneObject> _backgroundContainer;
    Ref<Image> _background;
    Ref<Graphic> _topBackground;
    Ref<SceneObject> _sparks;
    Ref<SceneObject> _infoButton;
    Ref<RewardWidgets> _rewards;
    Ref<ExtraRewardFlagController> _extraRewardFlag;
    Ref<Locale::LocalizedTextBase> _title;
    Ref<Locale::LocalizedTextBase> _price;
    Ref<Text> _priceCrossed;
    Ref<Locale::LocalizedTextBase> _discount;
    Ref<CounterComponent> _timer;

    Ref<UiAssetController> _topBackgroundAsset;
    Ref<UiAssetController> _rewardsAsset;
    Ref<UiAssetController> _bestValueAsset;
    Ref<UiAssetController> _newAsset;
    Ref<UiAssetController> _discountAsset;
    Ref<UiAssetController> _timerAsset;
    Ref<DownloadableUiAssetController> _iconAsset;
    Ref<DownloadableUiAssetController> _decorationAsset;
    Ref<TextUiAssetController> _titleAsset;
    Ref<TextUiAssetController> _priceAsset;
    Ref<TextUiAssetController> _priceCrossedAsset;

    ConfiguredGradient _topColors;
    StoreItemProductData _data;
    Selected _onPurchaseSelected;
    Callback<> _onPurchaseDisabled;
    Subscription _timeEnded;
};

} // namespace Lexmoor
