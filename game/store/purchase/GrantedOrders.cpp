#include "game/store/purchase/GrantedOrders.h"

#include "game/contracts/features/Features.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/catalogue/StoreModel.h"
#include "game/tracking/Categories.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

constexpr const char* kIds = "granted_orders"; // all that earlier versions know
constexpr const char* kGoods = "granted_goods";
constexpr const char* kGiven = "goods";
constexpr const char* kInLetter = "letter"; // of its own, since earlier versions would give these goods themselves
/// Earlier versions forget the oldest of more.
constexpr size_t kMostInEarlierVersions = 50;

/// An item that was bought more often there; 0 without one.
int BoughtMoreOftenIn(const StoreHistory& other) {
    const auto& own = Service<StoreHistory>();
    for (const auto& [itemId, history] : other)
        if (const ProductHistory* known = own.Find(itemId);
            history.PurchaseAmount > (known ? known->PurchaseAmount : 0))
            return itemId;
    return 0;
}

} // namespace

void GrantedOrders::Parse(const AttrDic& document) {
    _orders.clear();
    const AttrDic details = document[kGoods].AsDic();
    for (const std::string& id : document[kIds].AsList().ToList<std::string>()) {
        const AttrDic order = details[id].AsDic();
        const bool isInLetter = order.ContainsKey(kInLetter);
        _orders.push_back({id, order.GetValue("item_id").ToInt(),
                           ResourcePoolParser::TryParse(order[isInLetter ? kInLetter : kGiven]), isInLetter});
    }
}

void GrantedOrders::Serialize(AttrDic& document) const {
    AttrList ids;
    AttrDic details;
    for (const GrantedOrder& order : _orders) {
        ids.AddValue(order.Id);
        if (order.ItemId == 0)
            continue;
        AttrDic detail;
        detail.SetValue("item_id", order.ItemId);
        detail.Set(order.IsInLetter ? kInLetter : kGiven, ResourcePoolParser::Serialize(order.Goods));
        details.Set(order.Id, detail);
    }
    document.Set(kIds, ids);
    document.Set(kGoods, details);
}

std::vector<GrantedOrder> GrantedOrders::MissingOf(const GrantedOrders& other) const {
    const auto isKnown = [this](const GrantedOrder& order) { return Contains(order.Id); };
    // What came before all that both know may have been forgotten here.
    const auto first =
        _orders.size() < kMostInEarlierVersions ? other._orders.begin() : std::ranges::find_if(other._orders, isKnown);
    std::vector<GrantedOrder> missing;
    std::copy_if(first, other._orders.end(), std::back_inserter(missing), std::not_fn(isKnown));
    return missing;
}

void GrantedOrders::InheritFrom(const AttrDic& beaten, PlayerModel& player) {
    GrantedOrders other;
    other.Parse(beaten);
    std::vector<GrantedOrder> missing = MissingOf(other);
    for (const GrantedOrder& order : missing)
        if (order.ItemId != 0)
            Take(order, player);

    // What the others were, the count of purchases tells.
    StoreHistory purchases;
    purchases.Parse(beaten);
    for (GrantedOrder& order : missing)
        if (order.ItemId == 0 && (order.ItemId = BoughtMoreOftenIn(purchases)) != 0)
            Take(order, player);
}

void GrantedOrders::Take(const GrantedOrder& order, PlayerModel& player) {
    const StoreItem* item = Service<StoreModel>().FindPaidItem(order.ItemId);
    if (order.Goods.IsEmpty()) {
        // As if it were paid for now. The letter that it may have brought already is the same one, and comes once.
        if (item)
            Service<Purchase::IPurchaseGranter>()
                .GrantPurchase(StoreModel::ProductIdOf(*item), order.Id, {}, true)
                .Forget();
        return;
    }
    Add(order);
    if (!order.IsInLetter) // which the server has, or the inbox inherits
        LXResourcesUtils::GiveReward(player, order.Goods, Tracking::CategoryStore, "other_device");
    Service<StoreHistory>().AddPurchase(order.ItemId, DateUtils::NowServerTimestamp());
    if (auto& piggyBank = Service<IPiggyBank>(); item && piggyBank.IsPiggyBankPurchase(*item))
        piggyBank.OnEmptiedElsewhere(order.Goods);
}

} // namespace Lexmoor
