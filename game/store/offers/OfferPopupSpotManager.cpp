/*
 * Picks what may pop up at set moments of play and opens it. Most moments end in
 * TryShowOfferPopup, which asks the reward feature, then the other providers, then the configured
 * spots, and stops at the first that has something to show. Parse fills the spots, and until then
 * that last step finds nothing. The counts in _counts are shared by the moments and must be
 * brought up to date before they are read or raised. The same search can run as a mere check,
 * which opens nothing and uses up no spot.
 */
#include "game/store/offers/OfferPopupSpotManager.h"

#include "game/board/firefly/FireflyBoardWidgetController.h"
#include "game/board/firefly/FireflyManager.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/adverts/IRemoveAdsReminder.h"
#include "game/contracts/features/Features.h"
#include "game/model/config/TableRows.h"
#include "game/model/offers/OfferRecords.h"
#include "game/model/player/PlayerModel.h"
#include "game/store/catalogue/StoreFoldedSlotManager.h"
#include "game/store/catalogue/StoreModel.h"
#include "game/store/offers/OfferManager.h"
#include "game/store/offers/OfferPopups.h"
#include "game/store/subscriptions/SubscriptionsManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include "engine/ui/input/Initiative.h"

#include <algorithm>

namespace Lexmoor {

using enum TrackingOpenSource;

void OfferPopupSpotManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_counts);
    injector.Required(_rules);
    injector.Required(_store);
    injector.Required(_offers);
    injector.Required(_slots);
    injector.Required(_subscriptions);
    injector.Required(_fireflies);
    injector.Required(_rewardPopups);
    injector.Initializer<&OfferPopupSpotManager::OnDependencyReady>(this);
}

// Spending adds up per resource from one level's end to the next, since EndLevel empties the sums.
// What is spent between two levels therefore counts towards the later one.
void OfferPopupSpotManager::OnDependencyReady() {
    _player->Resources().Spend.Add([this](const std::string& resource, std::int64_t amount) {
        _counts->ResourceLevelSpend.Add(resource, amount);
    });
}

void OfferPopupSpotManager::Parse(const AttrDic& config) {
    // Emptied first, so that parsing again replaces the spots instead of adding them twice.
    _spots.clear();
    ForEachRow("store_v11/offers_spots", config["store_v11"].AsDic()["offers_spots"], [this](const AttrDic& row) {
        const std::string id = row.GetValue("spot_id").ToString();
        _spots.push_back({.Id = id,
                          .Priority = row.GetValue("spot_priority").ToInt(),
                          .Type = EnumUtils::FromDescription<OfferPopupSpotType>(row.GetValue("spot_type").ToString()),
                          .Criterias = StoreSlotDataParser::GetCriterias(id, row["criteria"]),
                          .Rules = _rules->Parse(row["rules"])});
    });
    // TryShowOfferPopup walks the list from the front, so priorities 30, 10 and 20 are tried as
    // 10, 20, 30. The sort is not stable: spots of equal priority have no set order.
    std::ranges::sort(_spots, {}, &OfferPopupSpotConfig::Priority);
}

// The moments.

bool OfferPopupSpotManager::OnOpenMap(ScreenCallback onCreated) {
    return TryShowOfferPopup(std::move(onCreated), OfferPopup_OpenMap, OfferPopupSpotType::OnOpenMap);
}

bool OfferPopupSpotManager::OnStartLevel(ScreenCallback onCreated) {
    return TryShowOfferPopup(std::move(onCreated), OfferPopup_StartLevel, OfferPopupSpotType::OnStartLevel);
}

bool OfferPopupSpotManager::OnWordRowBeforeLevel(ScreenCallback onCreated) {
    return TryShowOfferPopup(std::move(onCreated), OfferPopup_WordRowBeforeLevel,
                             OfferPopupSpotType::OnWordRowBeforeLevel);
}

bool OfferPopupSpotManager::OnBeforeInterstitial(ScreenCallback onCreated) {
    return TryShowOfferPopup(std::move(onCreated), OfferPopup_BeforeInterstitial,
                             OfferPopupSpotType::OnBeforeInterstitial);
}

bool OfferPopupSpotManager::OnAfterInterstitial(ScreenCallback onCreated) {
    // Counted before the search, so the interstitial counts even when no popup follows it.
    _counts->CountInterstitial();
    return TryShowOfferPopup(std::move(onCreated), OfferPopup_AfterInterstitial,
                             OfferPopupSpotType::OnAfterInterstitial);
}

bool OfferPopupSpotManager::OnOpenEvent(ScreenCallback onCreated) {
    // TryShowOfferPopup updates the date too, but only after the daily count has been raised,
    // which would be too late for the first event of a new day.
    _counts->UpdateDate();
    ++_counts->DailyEventOpen;
    return TryShowOfferPopup(std::move(onCreated), OfferPopup_OpenEvent, OfferPopupSpotType::OnOpenEvent);
}

bool OfferPopupSpotManager::OnAfterLevel(ScreenCallback onCreated) {
    _counts->UpdateDate();
    ++_counts->SessionLevel;
    // After a level that ended with a popup, the next one does no search at all. If level 5 shows
    // one, level 6 is passed over and EndLevel stores false, so level 7 may show one again. The
    // search must come before EndLevel, which wipes the level's spending.
    const bool isShown = !_counts->PopupOnLastLevel && TryShowOfferPopup(std::move(onCreated), OfferPopup_AfterLevel,
                                                                         OfferPopupSpotType::OnAfterLevel);
    EndLevel(isShown);
    return isShown;
}

// Counts as a level without a popup, so it also lifts the pause that a popup on the level before
// has set for OnAfterLevel.
void OfferPopupSpotManager::OnAfterLevelNoPopup() {
    _counts->UpdateDate();
    ++_counts->SessionLevel;
    EndLevel(false);
}

void OfferPopupSpotManager::EndLevel(bool hadPopup) {
    _counts->ResourceLevelSpend = {};
    _counts->PopupOnLastLevel = hadPopup;
}

bool OfferPopupSpotManager::OnEndLevelAnimationComplete(ScreenCallback onCreated) {
    // This moment goes past the spots, their rules and their daily limit: the firefly manager
    // alone decides.
    if (_fireflies->CanShowFireflyOfferPopup(OfferPopup_AfterLevelAnimationFinished))
        PushPopup(IFireflyOfferPopup::kTemplate, [onCreated](UIScreen& screen) {
            screen.Get<IFireflyOfferPopup>()->Init(OfferPopup_AfterLevelAnimationFinished, {}, {});
            onCreated(screen);
        });
    return false;
}

bool OfferPopupSpotManager::IsPopupAvailable(OfferPopupSpotType type) {
    // The source given here has no effect, because a check returns from TryShow before the source
    // or the callback is used.
    return TryShowOfferPopup({}, OfferPopup_StartLevel, type, true);
}

std::int64_t OfferPopupSpotManager::SessionStart() const { return _counts->SessionStart; }

// What opens.

bool OfferPopupSpotManager::TryShowOfferPopup(ScreenCallback onCreated, TrackingOpenSource source,
                                              OfferPopupSpotType type, bool onlyCheck) {
    const auto initiative = Initiative::OfGame(); // also when a tap has opened what it comes with
    _counts->UpdateDate();
    // The callback is handed on as a copy or reference and not moved, since a later candidate may
    // still need it.
    if (_rewardPopups->TryShowRewardPopup(onCreated, type, onlyCheck))
        return true;
    for (auto* provider : FindServices<IPopupSpotProvider>())
        if (provider->TryShowPopup(onCreated, type, onlyCheck))
            return true;
    // Built only when a spot has passed the tests below, then kept for the spots after it, as
    // building it walks through all store items.
    std::optional<std::vector<int>> excludeItems;
    for (const OfferPopupSpotConfig& spot : _spots) {
        if (spot.Type != type || _counts->DailySpotTriggered.contains(spot.Id) || !spot.Rules.ValidateRules())
            continue;
        if (!excludeItems)
            excludeItems = GetExcludeList();
        // A spot that finds nothing to offer is not marked as used, and the next by priority gets
        // its turn.
        if (TryShow(spot, *excludeItems, onCreated, source, onlyCheck))
            return true;
    }
    return false;
}

bool OfferPopupSpotManager::TryShow(const OfferPopupSpotConfig& spot, const std::vector<int>& excludeItems,
                                    const ScreenCallback& onCreated, TrackingOpenSource source, bool onlyCheck) {
    // Read once, so that all criteria of the spot judge the same shop contents.
    const ShopContents shop = _slots->Contents();
    for (const auto& criteria : spot.Criterias) {
        const auto product = criteria->GetProduct(shop, excludeItems);
        const auto multiPack = product ? nullptr : criteria->GetMultiPackPopup(shop);
        // A product must pass CanOffer. Without one, the criterion must name a multipack of which
        // at least one item can be shown: with items 4, 7 and 9, it is enough that 7 is found. An
        // empty pack would only open to close itself again in MultiPackPopup::Init.
        if (product ? !CanOffer(product->Item) : !multiPack || ProductsPopup::ProductsOf(multiPack->ItemIds).empty())
            continue;
        // Must stay above the insert below, or a check would use up the spot for the day.
        if (onlyCheck)
            return true;
        // Marked when the popup is asked for, not when it is seen. A timed offer that closes
        // itself in OnStart has still used its spot.
        _counts->DailySpotTriggered.insert(spot.Id);
        if (product)
            Show(spot, *product, onCreated, source);
        else
            PushPopup(MultiPackPopup::kTemplate, [=](UIScreen& screen) {
                screen.Get<MultiPackPopup>()->Init(source, multiPack);
                onCreated(screen);
            });
        return true;
    }
    return false;
}

// A missing service counts differently by item: without a reminder its item is treated like any
// other, while the survey item needs a survey wall with surveys to offer.
bool OfferPopupSpotManager::CanOffer(const StoreItem& item) const {
    if (item.IsSubscription)
        return _subscriptions->IsEnabled();
    if (const auto* reminder = FindService<IRemoveAdsReminder>();
        reminder && item.ItemId == reminder->ShopOfferItemId())
        return reminder->CanShow();
    if (item.ItemId != TimedOfferPopup::kSurveyItemId)
        return true;
    const auto* surveys = FindService<ISurveyWall>();
    return surveys && surveys->AreSurveysAvailable();
}

void OfferPopupSpotManager::Show(const OfferPopupSpotConfig& spot, const StoreItemProductData& product,
                                 const ScreenCallback& onCreated, TrackingOpenSource source) {
    const int itemId = product.Item.ItemId;
    auto* reminder = FindService<IRemoveAdsReminder>();
    // The reminder and the subscription have popups of their own with their own tracking source,
    // so the spot's source is dropped and no offer showing is recorded.
    if (reminder && itemId == reminder->ShopOfferItemId())
        return reminder->ShowPopup(NoAdsPopup_Reminder, onCreated);
    if (product.Item.IsSubscription)
        return _subscriptions->TryShowSubscriptionPopup(SubscriptionsPopup_Reminder, onCreated);
    // The showing is recorded before the current item is asked for. Where the offer manager has no
    // such item, the product that the criterion found is shown.
    _offers->AddActiveOfferShown(itemId);
    TimedOfferPopup::Open(_offers->GetCurrentProductDataInOfferItems(itemId).value_or(product), source, spot.Id,
                          onCreated);
}

// Lists what is left once the running offers and the enabled subscriptions are taken out. Take
// item 1 as a running offer, 2 as a running event offer, 3 as not running and 4 as an enabled
// subscription: the list is 3, and during the purchase cooldown it is 1 and 3.
std::vector<int> OfferPopupSpotManager::GetExcludeList() const {
    const bool onlyEvents = _offers->OffersInPurchaseCooldown();
    std::vector<int> excludeItems;
    for (const StoreItem& item : _store->StoreItems) {
        const RunningOfferData* running = _offers->FindRunning(item.ItemId);
        const bool isOffered = running && (!onlyEvents || running->Offer->IsEventOffer());
        if (!isOffered && !(item.IsSubscription && _subscriptions->IsEnabled()))
            excludeItems.push_back(item.ItemId);
    }
    return excludeItems;
}

const RunningOfferData* OfferPopupSpotManager::GetOfferButtonProductData(int shownItemId) const {
    if (!_offers->IsReady() || _offers->RunningOffersList().empty())
        return nullptr;
    const std::vector<int> excludeItems = GetExcludeList();
    // The shown offer is kept before the criteria are asked, so the button does not jump to
    // another offer while this one still runs and is not excluded.
    if (const RunningOfferData* shown = _offers->FindRunning(shownItemId);
        shown && std::ranges::count(excludeItems, shownItemId) == 0)
        return shown;
    for (const auto& criteria : _store->Offers.OfferButtonCriteria) {
        const auto product = criteria->GetProduct(_slots->Contents(), excludeItems);
        // A subscription can pass the exclude list without running as an offer, so the product has
        // to be looked up among the running ones as well.
        const RunningOfferData* running = product ? _offers->FindRunning(product->Item.ItemId) : nullptr;
        if (running && running->ProductData.DisplayData && !running->ProductData.DisplayData->MapImageName.empty())
            return running;
    }
    return nullptr;
}

} // namespace Lexmoor
