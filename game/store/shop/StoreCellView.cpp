/*
 * Fills one cell of the shop from a product and its visual template. SetData stores the product
 * and the callbacks first, because the Show methods that follow read them, and then does pictures,
 * texts, badges, timer and rewards. For most parts, Place gets the template's asset or none, and
 * the part is filled only if Place says yes. RewardWidgets shows the reward as a row that is
 * reused from call to call, and leaves one resource to the flag. A tap goes back through the
 * callback from SetData, except for subscriptions, which open their own popup.
 */
#include "game/store/shop/StoreCellView.h"

#include "game/contracts/features/Features.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/catalogue/ProductDataProvider.h"
#include "game/store/subscriptions/SubscriptionsManager.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/resources/ResourceDisplay.h"
#include "game/ui/resources/SimpleResourceWidget.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

using Locale::LocalizeTextKey;

namespace {

// Many parts of a cell are optional, so an unset one is passed over.
void SetActive(const Ref<SceneObject>& object, bool isActive) {
    if (object)
        object->SetActive(isActive);
}

} // namespace

void ExtraRewardFlagController::Init(const ExtraRewardFlagData& flagData, std::int64_t amount) {
    // Everything else sits on the flag: if that is not placed, the icon, the colours and the
    // amount stay untouched.
    if (!Place(_flagAsset, flagData.FlagAsset))
        return;
    Place(_iconAsset, flagData.IconAsset);
    Place(_amountAsset, flagData.AmountAsset);
    Place(_freeAsset, flagData.FreeAsset);
    _colors.Apply(*_flagAsset->Get<Graphic>(), flagData.FlagColor);
    LXResourcesUtils::ShowResourceInImage(*_icon, flagData.Reward);
    _amount->SetText("+" + std::to_string(amount));
}

// Splits the reward between the row and the flag. With 100 of A, 5 of B and a flag for B, the row
// gets one widget for A, and the flag gets 5 and reads "+5". Without a flag, or without its asset,
// both stay in the row.
void RewardWidgets::Show(const ResourcePool& reward, const Ref<ExtraRewardFlagController>& flag,
                         const ExtraRewardFlagData& flagData, bool forceImages) {
    const bool hasFlag = flag && flagData.FlagAsset;
    std::int64_t flaggedAmount = 0;
    size_t used = 0;
    SceneObject& original = _template->Object();
    for (const auto& entry : reward) {
        if (hasFlag && entry.Name == flagData.Reward) {
            flaggedAmount = entry.Amount;
            continue;
        }
        // Clones only when the row runs short. Three entries and later one: the first call makes
        // three widgets, the second fills the first of them and hides the other two.
        if (used == _widgets.size())
            _widgets.emplace_back(original.Clone(original.Parent()).Get<SimpleResourceWidget>());
        SimpleResourceWidget& widget = *_widgets[used++];
        // Needed for clones and old widgets alike: the template is inactive after the first call,
        // and a shorter reward may have hidden this widget.
        widget.Object().SetActive(true);
        widget.Setup(entry, SimpleResourceWidget::Format::None, forceImages);
    }
    for (size_t i = used; i < _widgets.size(); ++i)
        _widgets[i]->Object().SetActive(false);
    original.SetActive(false);
    if (flag)
        flag->Init(flagData, flaggedAmount);
}

void BaseStoreCellView::SetData(const StoreItemProductData& data, Selected onPurchaseSelected,
                                Callback<> onPurchaseDisabled) {
    // The methods below use both without asking. Leaving before anything is stored keeps the
    // cell's former product and callbacks together.
    if (!data.Template || !data.DisplayData) {
        Log::e("Tried to set a store item with empty data");
        return;
    }
    _data = data;
    _onPurchaseSelected = std::move(onPurchaseSelected);
    _onPurchaseDisabled = std::move(onPurchaseDisabled);
    Object().SetName(Format("{0}_{1}__{2}", data.Item.ItemId, data.Item.IapId, data.Template->Id));
    ShowPictures(*data.Template);
    ShowTexts(*data.Template);
    ShowBadges(*data.Template);
    ShowTimer(*data.Template);
    ShowRewards(*data.Template);
}

void BaseStoreCellView::ShowPictures(const StoreTemplateData& visuals) {
    if (Place(_topBackgroundAsset, visuals.TopBackgroundAsset) && _topBackground)
        _topColors.Apply(*_topBackground, visuals.TopBackgroundColor);
    SetActive(_sparks, visuals.Sparks);
    SetActive(_backgroundContainer, !visuals.BackgroundName.empty());
    if (_background && !visuals.BackgroundName.empty())
        TextureLoadManager::ReplaceTexture(visuals.BackgroundName, *_background);
    // The picture's name comes from the product, and how it is placed comes from the template, so
    // one template serves many products.
    Place(_iconAsset, visuals.IconAsset
                          ? std::optional(DownloadableUiAsset(_data.DisplayData->ImageName, *visuals.IconAsset))
                          : std::nullopt);
    Place(_decorationAsset, visuals.DecoAsset);
}

void BaseStoreCellView::ShowTexts(const StoreTemplateData& visuals) {
    const BasicStoreDisplayData& display = *_data.DisplayData;
    const auto& product = _data.IapProduct;
    // A title in the template wins over the product's own.
    if (Place(_titleAsset, visuals.TitleAsset))
        _title->SetTextKey(visuals.TitleTid.empty() ? display.Title : visuals.TitleTid);
    if (Place(_priceAsset, visuals.PriceAsset)) {
        // The special text is a key to be translated and takes the place of the price. The
        // formatted price is shown as it is, or left empty while there is no IapProduct.
        if (display.SpecialText.empty())
            _price->SetTextValue(product ? product->FormattedPrice : "");
        else
            _price->SetTextKey(display.SpecialText);
    }
    // The price is the reduced one, so the crossed one is worked out backwards: 7.50 at 25 percent
    // off gives 7.50 / 0.75 = 10. At 0 there is nothing to cross out, and 100 would divide by
    // zero.
    const bool isReduced = display.DiscountPercentage > 0 && display.DiscountPercentage < 100 && product;
    if (Place(_priceCrossedAsset, isReduced ? visuals.PriceCrossedAsset : std::nullopt))
        _priceCrossed->SetText(
            GetFormattedPrice(*product, product->Price.To<double>() / (1 - display.DiscountPercentage * 0.01)));
}

void BaseStoreCellView::ShowBadges(const StoreTemplateData& visuals) {
    Place(_newAsset, visuals.NewAsset);
    Place(_bestValueAsset, visuals.BestValueAsset);
    const int percentage = _data.DisplayData->DiscountPercentage;
    // Only the key is kept from the label, and the percentage is put in anew, so one from an
    // earlier product does not linger. Unlike the crossed price, the badge needs no IapProduct.
    if (Place(_discountAsset, percentage > 0 ? visuals.DiscountAsset : std::nullopt))
        _discount->SetLocalizedTextKey(LocalizeTextKey(_discount->Key()).AddParamValue(percentage));
}

void BaseStoreCellView::ShowTimer(const StoreTemplateData& visuals) {
    const std::int64_t end = _data.DisplayData->EndTimeStamp();
    // Comes before the check for an end, so a cell that is given an item without a timer no longer
    // reacts to the old offer.
    _timeEnded.Reset();
    if (Place(_timerAsset, end > 0 ? visuals.TimerAsset : std::nullopt)) {
        // Subscribed before SetUp, so that an end which is reported during it would not be missed.
        _timeEnded = _timer->OnTimeEnded.Subscribe(Bind(this, [this] { _onPurchaseDisabled(); }));
        _timer->SetUp(static_cast<double>(end), true, CounterComponent::DisplayType::OFFERS);
    }
}

void BaseStoreCellView::ShowRewards(const StoreTemplateData& visuals) {
    // Both are hidden before the early return; otherwise a reused cell could keep the button or
    // the flag of its former product.
    SetActive(_infoButton, false);
    if (_extraRewardFlag)
        _extraRewardFlag->Object().SetActive(false);
    if (!Place(_rewardsAsset, visuals.RewardsAsset) || !_rewards)
        return;
    ResourcePool reward = _data.Item.Reward ? *_data.Item.Reward : ResourcePool();
    // A subscription shows what it brings each day, from the configuration, instead of the item's
    // own reward. Having no adverts is added as one more entry, so that it gets a widget like the
    // others.
    if (_data.Item.IsSubscription) {
        reward = Service<SubscriptionsManager>().Config().DailyRewards;
        reward.Set(LXResourcesUtils::ResourceTypeToName(ResourceType::NO_ADS), 1);
    }
    _rewards->Show(reward, _extraRewardFlag, visuals.ExtraRewardFlagData, true);
    // Goes through the whole pool, so a gacha that stands on the flag and not in the row brings up
    // the info button as well.
    for (const auto& [name, amount] : reward)
        if (LXResourcesUtils::ResourceNameToType(name) == ResourceType::GACHA)
            SetActive(_infoButton, true);
}

void BaseStoreCellView::OnPurchaseSelected() {
    // Returns before the sounds and the callback: the seller does not hear of a tap on a
    // subscription.
    if (_data.Item.IsSubscription)
        return Service<ISubscriptions>().TryShowSubscriptionPopup(TrackingOpenSource::SubscriptionsPopup_ShopItem);
    if (!_onPurchaseSelected)
        return;
    Audio::Play("btn_main");
    Audio::Play("btn_shop");
    _onPurchaseSelected(_data);
}

void BaseStoreCellView::OnInfoButtonPressed() { Service<IGachaFeature>().ShowEntries(*_data.Item.Reward); }

// A hidden cell must not report the end of its offer. ShowTimer, by way of SetData, is what
// subscribes and starts the counter again.
void BaseStoreCellView::OnDisable() {
    _timeEnded.Reset();
    if (_timer)
        _timer->Stop();
}

// --- Fields ----------------------------------------------------------------------------------------------------------

void ExtraRewardFlagController::VisitFields(FieldVisitor& fields) {
    // Init uses the icon, the amount and the flag's asset without a check, so a layout can't leave
    // them out.
    fields.Required("icon", _icon);
    fields.Required("amount", _amount);
    fields.Required("flagAsset", _flagAsset);
    fields.Required("iconAsset", _iconAsset);
    fields.Required("amountAsset", _amountAsset);
    fields.Field("freeAsset", _freeAsset);
}

// Show clones the template and takes its parent for the row, so it can't do without it.
void RewardWidgets::VisitFields(FieldVisitor& fields) { fields.Required("template", _template); }

// Some optional fields belong together: a layout that sets timerAsset, discountAsset or
// priceCrossedAsset has to set timer, discount or priceCrossed too, since these are used as soon
// as the asset is placed.
void BaseStoreCellView::VisitFields(FieldVisitor& fields) {
    fields.Field("backgroundContainer", _backgroundContainer);
    fields.Field("background", _background);
    fields.Field("topBackground", _topBackground);
    fields.Field("sparks", _sparks);
    fields.Field("infoButton", _infoButton);
    fields.Field("rewards", _rewards);
    fields.Field("extraRewardFlag", _extraRewardFlag);
    fields.Required("title", _title);
    fields.Required("price", _price);
    fields.Field("priceCrossed", _priceCrossed);
    fields.Field("discount", _discount);
    fields.Field("timer", _timer);
    fields.Field("topBackgroundAsset", _topBackgroundAsset);
    fields.Field("rewardsAsset", _rewardsAsset);
    fields.Field("bestValueAsset", _bestValueAsset);
    fields.Field("newAsset", _newAsset);
    fields.Field("discountAsset", _discountAsset);
    fields.Field("timerAsset", _timerAsset);
    fields.Field("iconAsset", _iconAsset);
    fields.Field("decorationAsset", _decorationAsset);
    fields.Required("titleAsset", _titleAsset);
    fields.Required("priceAsset", _priceAsset);
    fields.Field("priceCrossedAsset", _priceCrossedAsset);
    fields.Operation<&BaseStoreCellView::OnPurchaseSelected>("Buy", this);
    fields.Operation<&BaseStoreCellView::OnInfoButtonPressed>("ShowInfo", this);
}

} // namespace Lexmoor
