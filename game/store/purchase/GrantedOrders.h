#pragma once

#include "game/model/Sections.h"
#include "game/model/resources/ResourcePool.h"

#include "engine/base/Object.h"

namespace Lexmoor {

struct GrantedOrder {
    std::string Id;
    /// 0 where an earlier version noted no more than the id.
    int ItemId = 0;
    /// Empty where an earlier version sent them by letter.
    ResourcePool Goods;
    bool IsInLetter = false;
};

/// The paid orders that this player was given: one that comes again gives nothing. None is ever forgotten, since the
/// player's other device may come back with a document as old as the first.
class GrantedOrders : public Object, public IPlayerSection {
public:
    bool Contains(const std::string& orderId) const {
        return std::ranges::count(_orders, orderId, &GrantedOrder::Id) > 0;
    }
    void Add(GrantedOrder order) { _orders.push_back(std::move(order)); }

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    /// Gives what was bought on the other device only.
    void InheritFrom(const AttrDic& beaten, PlayerModel& player) override;

private:
    std::vector<GrantedOrder> MissingOf(const GrantedOrders& other) const;
    void Take(const GrantedOrder& order, PlayerModel& player);

    std::vector<GrantedOrder> _orders; // in the order they were granted
};

} // namespace Lexmoor
