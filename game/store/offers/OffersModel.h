#pragma once

// The offers of the configuration: an item for a while, under rules, at most one of a group at a time.

#include "game/model/offers/OfferRules.h"

#include <set>
#include <string>

namespace Lexmoor {

class ISlotCriteria;
class StoreModel;

enum class StopOfferReason { Finished, Bought };

/// What the end of an offer does to another one.
struct OfferAction {
    enum class Kind { Unlock, RemoveUnlock, StartCooldown };

    Kind What;
    int ItemId;
};

struct Offer {
    /// What it shows in turn. The first one names the offer.
    std::vector<int> ItemIds;
    int Group = 0;
    /// 0 for none.
    int PurchaseLimit = 0;
    // In seconds. A duration of 0 has no end.
    std::int64_t Duration = 0;
    std::int64_t Cooldown = 0;
    RuleList Rules;
    std::vector<OfferAction> AtEndActions;

    int ItemId() const { return ItemIds.front(); }
    OfferTerms Terms() const { return {.ItemId = ItemId(), .Duration = Duration}; }
    bool CanBeDisplayed() const;
    /// Whether the offer begins at a set time. It then goes before all others.
    bool IsEventOffer() const { return Rules.GetLatestScheduledStartTime().has_value(); }
};

class OffersModel {
public:
    OffersModel() = default;
    /// Items that the store lacks are left out, and offers without any.
    OffersModel(const AttrDic& table, const StoreModel& store, RuleListParser& rules);

    /// How many may run at once.
    int MaxOffers = 0;
    /// After any offer was bought, in seconds.
    std::int64_t PurchaseCooldown = 0;
    std::vector<std::shared_ptr<const ISlotCriteria>> OfferButtonCriteria;

    /// Whoever holds an offer keeps it when the next configuration comes.
    const std::vector<std::shared_ptr<const Offer>>& Offers() const { return _offers; }
    std::shared_ptr<const Offer> Find(int itemId) const;
    bool IsOffer(int itemId) const { return Find(itemId) != nullptr; }
    bool IsEventOffer(int itemId) const;
    bool IsValidOfferGroup(int group) const { return _enabledGroups.contains(group); }

private:
    std::set<int> _enabledGroups;
    std::vector<std::shared_ptr<const Offer>> _offers;
};

} // namespace Lexmoor
