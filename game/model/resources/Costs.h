#pragma once

// What the player pays, and gets. A cost is validated before it is spent.

#include "game/model/ModelError.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/core/attributes/FamilyParser.h"
#include "framework/core/logging/Error.h"

#include <functional>

namespace Lexmoor {

class NotEnoughResourcesError : public ModelError {
public:
    explicit NotEnoughResourcesError(const ResourcePool& missing) : MissingResources(missing) {}
    std::string ToString() const override;

    ResourcePool MissingResources;
};

class PurchaseError : public ModelError {
public:
    explicit PurchaseError(ErrorPtr error) : Error(std::move(error)) {}
    std::string ToString() const override;

    ErrorPtr Error;
};

class ICost {
public:
    /// Hears no error when the cost can be paid.
    using Finished = std::function<void(const ModelErrorPtr& error)>;

    virtual ~ICost() = default;
    virtual void Validate(PlayerModel& playerModel, Finished finished) = 0;
    virtual void Spend(PlayerModel& playerModel) = 0;
};
using CostPtr = std::shared_ptr<ICost>;

/// Spends the cost when it validates.
void ValidateAndSpend(CostPtr cost, PlayerModel& playerModel, ICost::Finished finished = {});

class ResourcesCost : public ICost {
public:
    ResourcesCost() = default;
    explicit ResourcesCost(const ResourcePool& cost) : CostPool(cost) {}

    /// None when the player has enough.
    std::shared_ptr<NotEnoughResourcesError> CheckEnoughResources(const PlayerModel& playerModel) const;
    /// Answers at once.
    void Validate(PlayerModel& playerModel, Finished finished) override;
    /// Unseen by analytics. A `ModelException` when something is missing.
    void Spend(PlayerModel& playerModel) override;
    void ApplyDiscount(double discountPercentage);
    std::string ToString() const { return CostPool.ToString(); }

    ResourcePool CostPool;
};

/// Real money: validating it is the purchase.
class PurchaseCost : public ICost {
public:
    using PurchaseDelegate = std::function<void(const std::string& productId, ErrorDelegate finished)>;

    PurchaseCost(std::string productId, PurchaseDelegate purchase);

    void Validate(PlayerModel& playerModel, Finished finished) override;
    void Spend(PlayerModel&) override {}

private:
    std::string _productId;
    PurchaseDelegate _purchase;
};

/// The store's side of a `PurchaseCost`.
class IProductPurchaser {
public:
    virtual ~IProductPurchaser() = default;
    virtual void Purchase(const std::string& productIdName, ErrorDelegate finished) = 0;
};

/// Without a store its costs fail.
class PurchaseCostFactory : public Object {
public:
    std::shared_ptr<PurchaseCost> CreatePurchaseCost(std::string productId) const;
    static void Purchase(const std::string& productIdName, ErrorDelegate finished);
};

class IResourcesReward {
public:
    virtual ~IResourcesReward() = default;
    virtual ResourcePool Resources() const = 0;
};

class ResourcesReward : public IResourcesReward {
public:
    ResourcesReward(const ResourcePool& resources, bool isEnabled) : IsEnabled(isEnabled), _resources(resources) {}
    ResourcePool Resources() const override { return _resources; }

    /// Only carried along: a reward is granted either way.
    bool IsEnabled;

private:
    ResourcePool _resources;
};

/// {"enabled": true, "rewards": {"gold": 50}}
class ResourcesRewardParser {
public:
    static std::shared_ptr<ResourcesReward> Parse(const Attr& data);
};

// The children of the bound `IAttrObjParser<CostPtr>`, which reads {"type": "resources", "value": {"gold": 150}}.

class ResourcesCostParser : public Object, public IChildParser<CostPtr> {
public:
    std::string Name() const override { return "resources"; }
    void SetParent(FamilyParser<CostPtr>&) override {}
    CostPtr Parse(const Attr& data) override;
};

class PurchaseCostParser : public Object, public IChildParser<CostPtr> {
public:
    std::string Name() const override { return "purchase"; }
    void SetParent(FamilyParser<CostPtr>&) override {}
    CostPtr Parse(const Attr& data) override;
};

} // namespace Lexmoor
