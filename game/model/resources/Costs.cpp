/*
 * Checks and takes what an action costs, in resources or real money, and parses costs and rewards
 * from attributes. ValidateAndSpend drives both kinds: a resource cost answers from the player's
 * balance and is deducted in Spend, while a purchase cost goes to the store in Validate and leaves
 * Spend nothing to do.
 */
#include "game/model/resources/Costs.h"

#include "game/model/player/PlayerModel.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

std::string NotEnoughResourcesError::ToString() const {
    return "Not enough resources. Missing resources: " + MissingResources.ToString();
}

std::string PurchaseError::ToString() const { return Error ? Error->ToString() : ""; }

void ValidateAndSpend(CostPtr cost, PlayerModel& playerModel, ICost::Finished finished) {
    // The lambda shares ownership of the cost, since a store may answer after the caller has
    // returned; the player model is held by reference and must live until then. Spending comes
    // before finished, so the callback sees the reduced balance.
    cost->Validate(playerModel, [cost, &playerModel, finished = std::move(finished)](const ModelErrorPtr& error) {
        if (!error)
            cost->Spend(playerModel);
        if (finished)
            finished(error);
    });
}

std::shared_ptr<NotEnoughResourcesError> ResourcesCost::CheckEnoughResources(const PlayerModel& playerModel) const {
    const ResourcePool missing = ResourcePool::Missing(playerModel.Resources(), CostPool);
    return missing.IsEmpty() ? nullptr : std::make_shared<NotEnoughResourcesError>(missing);
}

void ResourcesCost::Validate(PlayerModel& playerModel, Finished finished) {
    if (finished)
        finished(CheckEnoughResources(playerModel));
}

void ResourcesCost::Spend(PlayerModel& playerModel) {
    // Checked again because Spend can be called without Validate, and the balance may have changed
    // in between.
    if (auto error = CheckEnoughResources(playerModel))
        throw ModelException(std::move(error));
    playerModel.Resources().Substract(CostPool);
}

// The percentage becomes a factor: 25 gives 25 / -100 + 1 = 0.75. The pool is changed in place, so
// a second 25 brings the overall factor to 0.5625, before any rounding.
void ResourcesCost::ApplyDiscount(double discountPercentage) { CostPool.Multiply(discountPercentage / -100 + 1); }

PurchaseCost::PurchaseCost(std::string productId, PurchaseDelegate purchase)
    : _productId(std::move(productId)), _purchase(std::move(purchase)) {}

void PurchaseCost::Validate(PlayerModel&, Finished finished) {
    const auto answer = [finished = std::move(finished)](const ErrorPtr& error) {
        // An error object that is empty counts as success, just like null.
        if (finished)
            finished(Error::IsNullOrEmpty(error) ? nullptr : std::make_shared<PurchaseError>(error));
    };
    if (_purchase)
        _purchase(_productId, answer);
    else
        answer(nullptr);
}

std::shared_ptr<PurchaseCost> PurchaseCostFactory::CreatePurchaseCost(std::string productId) const {
    return std::make_shared<PurchaseCost>(std::move(productId), &Purchase);
}

void PurchaseCostFactory::Purchase(const std::string& productIdName, ErrorDelegate finished) {
    if (auto* store = FindService<IProductPurchaser>())
        store->Purchase(productIdName, std::move(finished));
    else if (finished)
        finished(std::make_shared<Error>("The store is not available"));
}

std::shared_ptr<ResourcesReward> ResourcesRewardParser::Parse(const Attr& data) {
    const AttrDic reward = data.AsDic();
    return std::make_shared<ResourcesReward>(ResourcePoolParser::Parse(reward["rewards"]),
                                             reward.GetValue("enabled").ToBool());
}

CostPtr ResourcesCostParser::Parse(const Attr& data) {
    return std::make_shared<ResourcesCost>(ResourcePoolParser::Parse(data));
}

CostPtr PurchaseCostParser::Parse(const Attr& data) {
    return PurchaseCostFactory().CreatePurchaseCost(data.AsValue().ToString());
}

} // namespace Lexmoor
