/*
 * Turns the collectible entries of level rows into typed models, and marks unusable ones with the
 * type `NONE` instead of failing. `Parse` picks a class by the entry's key; that class's
 * constructor reads its own fields and calls `Init` for the shared "tries" and "pos". `Init`
 * overwrites `Tries`, `Type` and `Position`, so a constructor that wants other values has to pass
 * them in or set them afterwards.
 */
#include "game/model/levels/CollectibleModels.h"

#include "game/model/utils/LXUtils.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Unicode.h"

namespace Lexmoor {
namespace {

std::shared_ptr<BaseCollectibleModel> MakeCollectible(CollectibleType type, const AttrDic& data) {
    switch (type) {
    case CollectibleType::BAG:
        return std::make_shared<BagCollectibleModel>(data);
    case CollectibleType::POWER_UP:
        return std::make_shared<PowerUpCollectibleModel>(data);
    case CollectibleType::RESOURCE:
        return std::make_shared<ResourceCollectibleModel>(data);
    case CollectibleType::SQUIRREL:
        return std::make_shared<SquirrelCollectibleModel>(data);
    default:
        auto plain = std::make_shared<BaseCollectibleModel>();
        plain->Init(data, type);
        return plain;
    }
}

} // namespace

std::shared_ptr<BaseCollectibleModel> BaseCollectibleModel::Parse(const AttrDic& entry) {
    std::shared_ptr<BaseCollectibleModel> collectible;
    // Unknown keys are skipped. If an entry names several known kinds, the last one visited wins;
    // with none the result stays null.
    for (const auto& [kind, data] : entry)
        if (CollectibleType type{}; LXUtils::TryParseEnum(type, kind))
            collectible = MakeCollectible(type, data.AsDic());
    if (collectible)
        collectible->LaidBy = kLevel;
    return collectible;
}

void BaseCollectibleModel::Init(const AttrDic& data, CollectibleType type) {
    Tries = data.ContainsKey("tries") ? data.GetValue("tries").ToInt() : kNoTries;
    const AttrList pos = data["pos"].AsList();
    // Anything but a list of exactly two numbers makes the collectible `NONE`, whatever its kind;
    // [2, 3] becomes `GridPosition{2, 3}`.
    const bool isPlaced = data["pos"].IsList() && pos.Count() == 2;
    Type = isPlaced ? type : CollectibleType::NONE;
    Position = isPlaced ? GridPosition{pos.Get<int>(0), pos.Get<int>(1)} : GridPosition{};
}

BagCollectibleModel::BagCollectibleModel(const AttrDic& data) : Reward(ResourcePoolParser::Parse(data["reward"])) {
    Init(data, CollectibleType::BAG);
}

PowerUpCollectibleModel::PowerUpCollectibleModel(const AttrDic& data)
    : PowerType(LXResourcesUtils::ResourceNameToType(ToLower(data.GetValue("type").ToString()))) {
    // `PowerType` is already set here, as members are initialised before the body runs. A name
    // that isn't a power-up's makes the model `NONE`.
    Init(data, LXResourcesUtils::IsPowerUp(PowerType) ? CollectibleType::POWER_UP : CollectibleType::NONE);
}

ResourceCollectibleModel::ResourceCollectibleModel(const AttrDic& data) : ResourceCollectibleModel(data, {}) {
    // The delegated constructor has already judged type and amount. Passing its `Type` on keeps a
    // `NONE`, where a fixed `RESOURCE` would revive a useless entry. The empty position is
    // replaced here.
    Init(data, Type);
}

ResourceCollectibleModel::ResourceCollectibleModel(const AttrDic& data, GridPosition position)
    : ResourceCollectibleModel(LXResourcesUtils::ResourceNameToType(data.GetValue("type").ToString()),
                               data.GetValue("amount").ToLong(), position) {}

ResourceCollectibleModel::ResourceCollectibleModel(Lexmoor::ResourceType resourceType, std::int64_t amount,
                                                   GridPosition position)
    : BaseCollectibleModel(CollectibleType::RESOURCE, kNoTries, position), ResourceType(resourceType), Amount(amount) {
    if (amount < 1 || resourceType == Lexmoor::ResourceType::NONE)
        Type = CollectibleType::NONE;
}

SquirrelCollectibleModel::SquirrelCollectibleModel(const AttrDic& data)
    : MaxAmountCoins(data.GetValue("amount").ToInt()), ResourceToLeave(data["reward"].AsDic()) {
    Init(data, CollectibleType::SQUIRREL);
    // Must follow `Init`, which would put the row's "tries" or -1 here.
    Tries = 0;
    // An amount below 1 means no limit.
    if (MaxAmountCoins < 1)
        MaxAmountCoins = std::numeric_limits<int>::max();
}

ExtraScoreCollectibleModel::ExtraScoreCollectibleModel(Function function, int scoreValue)
    : BaseCollectibleModel(CollectibleType::EXTRA_SCORE, kNoTries, {}), ModifierFunction(function),
      ModifierValue(scoreValue) {}

int ExtraScoreCollectibleModel::GetExtraScore(std::string_view word) const {
    // Gives only what comes on top of one point per letter: five letters with a value of 3 give 5
    // * (3 - 1) = 10. Code points are counted, since an accented letter can take several bytes.
    if (ModifierFunction == Function::Mult)
        return static_cast<int>(ToCodePoints(word).size()) * (ModifierValue - 1);
    return ModifierFunction == Function::Sum ? ModifierValue : 0;
}

} // namespace Lexmoor
