/*
 * Builds the offers and their shared limits from the configuration, in the constructor. The
 * globals fill the limits and the enabled groups. Each offer row then loses the items the store
 * lacks and is checked against the offers already taken. What remains is kept in table order, and
 * the lookups search that list by an offer's first item.
 */
#include "game/store/offers/OffersModel.h"

#include "game/model/config/TableRows.h"
#include "game/store/catalogue/SlotCriteria.h"
#include "game/store/catalogue/StoreModel.h"

#include "framework/core/logging/Log.h"

#include <algorithm>

namespace Lexmoor {
namespace {

/// Those that are on sale.
std::vector<int> ItemIdsOf(const Attr& data, const StoreModel& store) {
    // The cell may hold one id or a list. Order matters, since the first id left names the offer:
    // from 12 and 40, with 12 unknown to the store, comes an offer named 40.
    std::vector<int> itemIds = data.IsValue() ? std::vector{data.AsValue().ToInt()} : data.AsList().ToList<int>();
    std::erase_if(itemIds, [&](int itemId) { return !store.FindStoreItem(itemId); });
    return itemIds;
}

std::vector<OfferAction> ActionsOf(const Attr& list) {
    // An entry with another action name matches nothing here and adds no action.
    static constexpr std::pair<std::string_view, OfferAction::Kind> kKinds[] = {
        {"unlock", OfferAction::Kind::Unlock},
        {"remove_unlock", OfferAction::Kind::RemoveUnlock},
        {"start_cooldown", OfferAction::Kind::StartCooldown}};
    std::vector<OfferAction> actions;
    for (const Attr& entry : list.AsList())
        for (const auto& [name, kind] : kKinds)
            if (entry.AsDic().GetValue("action") == name)
                actions.push_back({kind, entry.AsDic().GetValue("item_id").ToInt()});
    return actions;
}

} // namespace

bool Offer::CanBeDisplayed() const {
    // The rules take a pointer, so the terms must live until the call returns.
    const OfferTerms terms = Terms();
    return Rules.ValidateRules(&terms);
}

OffersModel::OffersModel(const AttrDic& table, const StoreModel& store, RuleListParser& rules) {
    for (const Attr& node : table["offers_globals"].AsList()) {
        const AttrDic global = node.AsDic();
        const std::string key = global.GetValue("key").ToString();
        if (key == "max_offers")
            MaxOffers = global.GetValue("value").ToInt();
        else if (key == "purchase_cooldown")
            PurchaseCooldown = global.GetValue("value").ToLong();
        else if (key == "offer_button_criteria")
            OfferButtonCriteria = StoreSlotDataParser::GetCriterias(key, global["value"]);
        else if (key == "enabled_groups")
            for (const int group : global["value"].AsList().ToList<int>())
                _enabledGroups.insert(group);
    }
    // Offers of groups that aren't enabled are loaded too; IsValidOfferGroup answers for the group
    // separately.
    ForEachRow("store_v11/offers_config", table["offers_config"], [&](const AttrDic& row) {
        const std::vector<int> itemIds = ItemIdsOf(row["item_id"], store);
        if (itemIds.empty())
            return;
        // Of two rows led by the same item, the earlier one stays. An item may still stand further
        // back in another offer.
        if (IsOffer(itemIds.front())) {
            Log::e("ERROR: Duplicated offer id: " + std::to_string(itemIds.front()));
            return;
        }
        _offers.push_back(std::make_shared<Offer>(Offer{.ItemIds = itemIds,
                                                        .Group = row.GetValue("group").ToInt(),
                                                        .PurchaseLimit = row.GetValue("purchase_limit").ToInt(),
                                                        .Duration = row.GetValue("duration").ToLong(),
                                                        .Cooldown = row.GetValue("cooldown").ToLong(),
                                                        .Rules = rules.Parse(row["rules"]),
                                                        .AtEndActions = ActionsOf(row["at_end_actions"])}));
    });
}

std::shared_ptr<const Offer> OffersModel::Find(int itemId) const {
    // An offer of 40 and 41 is found by 40, not by 41.
    const auto found = std::ranges::find(_offers, itemId, [](const auto& offer) { return offer->ItemId(); });
    return found != _offers.end() ? *found : nullptr;
}

bool OffersModel::IsEventOffer(int itemId) const {
    const auto offer = Find(itemId);
    return offer && offer->IsEventOffer();
}

} // namespace Lexmoor
