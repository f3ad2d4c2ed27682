/*
 * Decides which timed and event offers run for the player, starts and ends them, and says which
 * product a running offer shows. Nothing starts until products have loaded; then the offers in the
 * history are taken up again, and from there each update may start one more and ends those whose
 * time is over. The list of running offers lives only in memory, while starts, purchases and
 * showings go to the history, from which the list is rebuilt after a restart. An offer is known by
 * its Offer::ItemId(), even when it has several items.
 */
#include "game/store/offers/OfferManager.h"

#include "game/contracts/Session.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/offers/OfferRecords.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/catalogue/StoreModel.h"
#include "game/store/purchase/GameStorePurchaseHandler.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include <algorithm>

namespace Lexmoor {
namespace {

constexpr float kUpdateInterval = 1;

std::int64_t AmountIn(const StoreItem& item, std::string_view resource) {
    return item.Reward ? item.Reward->Get(resource) : 0;
}

std::string NoAdsName() { return LXResourcesUtils::ResourceTypeToName(ResourceType::NO_ADS); }

} // namespace

// The scheduler holds a plain pointer to this object; it is null here if nothing was ever
// injected.
OfferManager::~OfferManager() {
    if (_scheduler)
        _scheduler->Remove(this);
}

void OfferManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_history);
    injector.Required(_unlocked);
    injector.Required(_store);
    injector.Required(_products);
    injector.Required(_purchases);
    injector.Required(_scheduler);
    injector.Initializer<&OfferManager::OnDependencyReady>(this);
}

void OfferManager::OnDependencyReady() {
    _purchases->OnPaid.Add([this](const StoreItem& item) { OnPurchaseSuccess(item); });
    _products->ProductsLoaded.Add([this](const auto&) { OnProductsLoaded(); });
}

void OfferManager::OnGameWasLoaded() {
    if (!IsSessionOffline())
        _scheduler->Add(this, kUpdateInterval);
}

void OfferManager::OnGameWillRestart() {
    StopEndedOffers(); // after a long time away, the restart comes before the next update
    _scheduler->Remove(this);
    _areOffersRestored = _areProductsLoaded = false;
    _runningOffers.clear(); // the next player's are others
}

// Can be called more than once. A load without products leaves the restoring for a later one, and
// after the first success the flag keeps it from happening again until the game restarts.
void OfferManager::OnProductsLoaded() {
    _areProductsLoaded = true;
    if (_areOffersRestored || !_products->HasAnyProducts())
        return;
    _areOffersRestored = true;
    RestoreRunningOffers();
    TryTriggerOffer();
}

void OfferManager::RestoreRunningOffers() {
    // Whoever asks for an item without a record adds one.
    const std::vector records(_history->begin(), _history->end());
    for (const auto& [itemId, history] : records) {
        const auto offer = _store->Offers.Find(itemId);
        if (!offer || !ShouldOfferBeRunning(*offer) || IsBoughtOut(*offer) || !IsOfferConfigValid(*offer))
            continue;
        const std::int64_t start = history.LastTimeOfferStartTs;
        // Only a purchase within this run counts. For a start at 1000 and a duration of 600, one
        // at 1300 keeps the offer from coming back, while one at 900 belongs to an earlier run.
        // AddOfferStart isn't called, so the recorded start stays and the clock goes on.
        const bool wasBought = start <= history.LastPurchaseTs && history.LastPurchaseTs <= start + offer->Duration;
        if (!wasBought && TryAddRunningOffer(offer, start))
            OnRunningOffersChanged();
    }
}

// Since starting comes first, an offer whose time is over still holds its group and its place for
// this update; they are free in the next one.
void OfferManager::Update() {
    TryTriggerOffer();
    StopEndedOffers();
}

// Ids are gathered first because StopOffer erases from the list that the loop walks.
void OfferManager::StopEndedOffers() {
    std::vector<int> ended;
    for (const RunningOfferData& running : _runningOffers)
        if (!ShouldOfferBeRunning(*running.Offer))
            ended.push_back(running.Offer->ItemId());
    for (const int itemId : ended)
        StopOffer(itemId, StopOfferReason::Finished);
}

// Which offer starts, and when.

bool OfferManager::IsReady() const { return !IsSessionOffline() && _areProductsLoaded && _products->HasAnyProducts(); }

// A duration of 0 means no end. The end itself is outside: started at 1000 for 600, an offer runs
// at 1599 but not at 1600.
bool OfferManager::ShouldOfferBeRunning(const Offer& offer) const {
    const std::int64_t elapsed =
        DateUtils::NowServerTimestamp() - _history->GetHistory(offer.ItemId()).LastTimeOfferStartTs;
    return offer.Duration == 0 || elapsed < offer.Duration;
}

/// One that shall never come again rests for longer than there has been time.
bool OfferManager::ShouldOfferBeInCooldown(const Offer& offer) const {
    // The rest is counted from the end of the run. With a start at 1000, a duration of 600 and a
    // cooldown of 300, the offer rests from 1600 to 1899 and is free at 1900. A start of 0 means
    // that it never ran.
    const std::int64_t start = _history->GetHistory(offer.ItemId()).LastTimeOfferStartTs;
    const std::int64_t rested = DateUtils::NowServerTimestamp() - start - offer.Duration;
    return start != 0 && !ShouldOfferBeRunning(offer) && rested < offer.Cooldown;
}

// One cooldown for all offers, measured from the latest purchase of any item in them. Find is used
// instead of GetHistory, which would add a record for each item asked for.
bool OfferManager::OffersInPurchaseCooldown() const {
    std::int64_t lastPurchase = 0;
    for (const auto& offer : _store->Offers.Offers())
        for (const int itemId : offer->ItemIds)
            if (const ProductHistory* history = _history->Find(itemId))
                lastPurchase = std::max(lastPurchase, history->LastPurchaseTs);
    return DateUtils::NowServerTimestamp() - lastPurchase < _store->Offers.PurchaseCooldown;
}

// A limit of 0 means none. Purchases of all items are added up: with a limit of 3, two of one and
// one of another are enough.
bool OfferManager::IsBoughtOut(const Offer& offer) const {
    return offer.PurchaseLimit > 0 && _history->GetPurchaseCount(offer.ItemIds) >= offer.PurchaseLimit;
}

bool OfferManager::IsOfferConfigValid(const Offer& offer) const {
    return _products->Find(offer.ItemId()) && _store->Offers.IsValidOfferGroup(offer.Group);
}

std::vector<std::shared_ptr<const Offer>> OfferManager::PickValidOffers() const {
    std::vector<std::shared_ptr<const Offer>> offers;
    for (const auto& offer : _store->Offers.Offers()) {
        // One offer at a time for each group, except that event offers may join a group already
        // taken.
        const bool isGroupTaken = std::ranges::any_of(
            _runningOffers, [&](const RunningOfferData& running) { return running.Offer->Group == offer->Group; });
        if (IsOfferConfigValid(*offer) && !FindRunning(offer->ItemId()) && (!isGroupTaken || offer->IsEventOffer()) &&
            offer->CanBeDisplayed() && !IsBoughtOut(*offer) && !ShouldOfferBeInCooldown(*offer))
            offers.push_back(offer);
    }
    return offers;
}

// Starts at most one offer. A candidate that can't start is removed and the choice made anew, so
// the loop ends. The limit on running offers and the purchase cooldown hold back only ordinary
// offers, which is why they are checked after the pick.
bool OfferManager::TryTriggerOffer() {
    if (!IsReady())
        return false;
    auto candidates = PickValidOffers();
    while (!candidates.empty()) {
        // Event offers first, in the order of their beginnings, whatever else runs.
        auto picked = std::ranges::min_element(candidates, {}, [](const auto& offer) {
            return offer->Rules.GetLatestScheduledStartTime().value_or(std::numeric_limits<std::int64_t>::max());
        });
        if (!(*picked)->IsEventOffer()) {
            if (std::ssize(_runningOffers) >= _store->Offers.MaxOffers || OffersInPurchaseCooldown())
                return false;
            picked = candidates.begin() + RandomUtils::Range(0, static_cast<int>(candidates.size()));
        }
        if (TryStartOffer(*picked))
            return true;
        candidates.erase(picked);
    }
    return false;
}

// Starting and stopping.

bool OfferManager::TryStartOffer(const std::shared_ptr<const Offer>& offer) {
    const std::int64_t trigger = DateUtils::NowServerTimestamp();
    // A scheduled offer counts from its schedule, not from now: scheduled at 1000 for 600 and
    // started at 1400, it has 200 left.
    const std::int64_t start = offer->Rules.GetLatestScheduledStartTime().value_or(trigger);
    if (start > trigger) {
        Log::e("Error: Trying to start an offer with start time scheduled in the future");
        return false;
    }
    // The history is written only after this succeeds, so a failed start causes no cooldown.
    if (!TryAddRunningOffer(offer, start))
        return false;
    _history->AddOfferStart(offer->ItemId(), start, trigger);
    OnRunningOffersChanged();
    return true;
}

bool OfferManager::TryAddRunningOffer(const std::shared_ptr<const Offer>& offer, std::int64_t start) {
    const StoreItemProductData* product = _products->Find(offer->ItemId());
    if (!product || !product->DisplayData)
        return false;
    // DisplayData is shared, so whoever holds the same object sees these times.
    if (offer->Duration > 0) {
        product->DisplayData->StartTime = start;
        product->DisplayData->Duration = offer->Duration;
    }
    if (!IsOfUse(product->Item))
        return false;
    if (!FindRunning(offer->ItemId()))
        _runningOffers.push_back({offer, *product});
    return true;
}

/// Neither a look that the player owns, nor a game without adverts to who has none.
bool OfferManager::IsOfUse(const StoreItem& item) const {
    if (AmountIn(item, NoAdsName()) > 0 && LXResourcesUtils::GetResource(*_player, ResourceType::NO_ADS) > 0)
        return false;
    return !item.Reward || std::ranges::none_of(*item.Reward, [this](const auto& resource) {
        return LXResourcesUtils::ResourceNameToType(resource.Name) == ResourceType::VANITY_ITEM &&
               _player->Resources().Get(resource.Name) > 0;
    });
}

// Only an offer that finished runs its AtEndActions; a bought one doesn't.
void OfferManager::StopOffer(int itemId, StopOfferReason reason) {
    const RunningOfferData* running = FindRunning(itemId);
    if (!running)
        return;
    // A copy, as `running` points into the list and is invalid after the erase, while the
    // listeners still need the offer. They are told last, when it is no longer among the running
    // ones.
    const RunningOfferData stopped = *running;
    if (reason == StopOfferReason::Finished)
        for (const OfferAction& action : stopped.Offer->AtEndActions)
            Run(action);
    std::erase_if(_runningOffers, [=](const RunningOfferData& other) { return other.Offer->ItemId() == itemId; });
    OnRunningOfferStopped(stopped);
    OnRunningOffersChanged();
}

void OfferManager::Run(const OfferAction& action) {
    using enum OfferAction::Kind;
    if (action.What == Unlock)
        _unlocked->ItemIds.insert(action.ItemId);
    else if (action.What == RemoveUnlock)
        _unlocked->ItemIds.erase(action.ItemId);
    else if (const auto offer = _store->Offers.Find(action.ItemId))
        _history->StartCooldown(action.ItemId, offer->Duration);
    else
        Log::e(Format("trying to start offer cooldown with itemId: {0}, but the offer doesn't exists", action.ItemId));
}

// These stop as finished, though a purchase caused it, so their AtEndActions do run.
void OfferManager::StopOffersWith(std::string_view resource) {
    std::vector<int> pointless;
    for (const RunningOfferData& running : _runningOffers)
        if (AmountIn(running.ProductData.Item, resource) > 0)
            pointless.push_back(running.Offer->ItemId());
    for (const int itemId : pointless)
        StopOffer(itemId, StopOfferReason::Finished);
}

/// Any item of an offer counts towards its limit.
void OfferManager::StopBoughtOutOffers() {
    std::vector<int> boughtOut;
    for (const RunningOfferData& running : _runningOffers)
        if (IsBoughtOut(*running.Offer))
            boughtOut.push_back(running.Offer->ItemId());
    for (const int itemId : boughtOut)
        StopOffer(itemId, StopOfferReason::Bought);
}

void OfferManager::OnVanityItemPurchased(const std::string& itemId) { StopOffersWith(itemId); }

void OfferManager::OnPurchaseSuccess(const StoreItem& item) {
    // First, so that whoever hears of the stop finds the purchase.
    _history->AddPurchase(item.ItemId, DateUtils::NowServerTimestamp());
    // Finds the offer only by its own id. A purchase of another of its items ends it through
    // StopBoughtOutOffers, once the limit is reached.
    StopOffer(item.ItemId, StopOfferReason::Bought);
    StopBoughtOutOffers();
    if (AmountIn(item, NoAdsName()) > 0)
        StopOffersWith(NoAdsName());
}

// Answers.

const RunningOfferData* OfferManager::FindRunning(int itemId) const {
    const auto found = std::ranges::find(_runningOffers, itemId,
                                         [](const RunningOfferData& running) { return running.Offer->ItemId(); });
    return found != _runningOffers.end() ? &*found : nullptr;
}

bool OfferManager::HasTimeLimitedRunningOffer() const {
    return std::ranges::any_of(_runningOffers,
                               [](const RunningOfferData& running) { return running.Offer->Duration > 0; });
}

std::optional<StoreItemProductData> OfferManager::GetCurrentProductDataInOfferItems(int offerItemId) const {
    const RunningOfferData* running = FindRunning(offerItemId);
    if (!running)
        return std::nullopt;
    const std::vector<int>& itemIds = running->Offer->ItemIds;
    const int shown = _history->GetHistory(offerItemId).Shown;
    // Steps through the items by the number of showings and begins again after the last. With
    // three items, 0 or 1 showings give the first, 2 the second, 3 the third and 4 the first
    // again.
    const auto next = itemIds.begin() + std::max(shown - 1, 0) % std::ssize(itemIds);
    const auto isOfUse = [this](int id) {
        const StoreItemProductData* product = _products->Find(id);
        return product && IsOfUse(product->Item);
    };
    // Looks from the item whose turn it is to the end, then from the beginning up to it, so each
    // item is tried once.
    auto found = std::find_if(next, itemIds.end(), isOfUse);
    if (found == itemIds.end())
        found = std::find_if(itemIds.begin(), next, isOfUse);
    const int itemId = *found; // `next`, when none is
    auto product = GetItemGivenId(*_products, itemId);
    // The copy keeps the offer's times out of the item's own display data. The running offer's
    // DisplayData can't be null, since TryAddRunningOffer refuses a product without it.
    if (product && product->DisplayData && itemId != offerItemId) {
        // It ends with its offer, whose times only the first item has.
        product->DisplayData = std::make_shared<BasicStoreDisplayData>(*product->DisplayData);
        product->DisplayData->StartTime = running->ProductData.DisplayData->StartTime;
        product->DisplayData->Duration = running->ProductData.DisplayData->Duration;
    }
    return product;
}

std::optional<StoreItemProductData> OfferManager::GetLatestTriggeredOfferProductData() const {
    const RunningOfferData* latest = nullptr;
    const auto timesOf = [this](const RunningOfferData& running) {
        const ProductHistory& history = _history->GetHistory(running.Offer->ItemId());
        // Pairs compare by their first part, so the start counts only between offers triggered at
        // the same moment.
        return std::pair(history.LastTimeOfferTriggerTs, history.LastTimeOfferStartTs);
    };
    for (const RunningOfferData& running : _runningOffers)
        if (!latest || (running.Offer->IsEventOffer() && !latest->Offer->IsEventOffer()) ||
            timesOf(running) > timesOf(*latest))
            latest = &running;
    return latest ? std::optional(latest->ProductData) : std::nullopt;
}

// Moves GetCurrentProductDataInOfferItems on to the next item from the second showing onwards.
// Offers that don't run are not counted.
void OfferManager::AddActiveOfferShown(int offerItemId) {
    if (FindRunning(offerItemId))
        ++_history->GetHistory(offerItemId).Shown;
}

} // namespace Lexmoor
