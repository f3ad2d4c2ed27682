#pragma once

// What lies on a level's tiles, as its row says. These don't change; the board's collectibles hold the state of play.

#include "game/model/levels/LevelKinds.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/core/attributes/AttrDic.h"

namespace Engine {
class SceneObject;
}

namespace Lexmoor {

class IFeatureCollectibleController;

class BaseCollectibleModel {
public:
    static constexpr int kNoTries = -1;
    /// Who lays a level's own.
    static constexpr const char* kLevel = "level";

    BaseCollectibleModel() = default;
    BaseCollectibleModel(CollectibleType type, int tries, GridPosition position)
        : Position(position), Tries(tries), Type(type) {}
    virtual ~BaseCollectibleModel() = default;

    /// One entry of a row's "collectibles": {"bomb": {"pos": [2, 3], "tries": 5}}. None when it names no kind.
    static std::shared_ptr<BaseCollectibleModel> Parse(const AttrDic& entry);
    /// Reads "tries" and "pos".
    void Init(const AttrDic& data, CollectibleType type);

    /// Where it is laid. It may move from there.
    GridPosition Position;
    /// `kLevel`, or an event with its run. Empty for what is dropped in play.
    std::string LaidBy;
    int Tries = kNoTries;
    /// `NONE` when its data is of no use.
    CollectibleType Type = CollectibleType::BOMB;
};

class BagCollectibleModel : public BaseCollectibleModel {
public:
    explicit BagCollectibleModel(const AttrDic& data);

    ResourcePool Reward;
};

class PowerUpCollectibleModel : public BaseCollectibleModel {
public:
    explicit PowerUpCollectibleModel(const AttrDic& data);

    ResourceType PowerType = ResourceType::NONE;
};

class ResourceCollectibleModel : public BaseCollectibleModel {
public:
    explicit ResourceCollectibleModel(const AttrDic& data);
    /// From {"type": "gold", "amount": 1}.
    ResourceCollectibleModel(const AttrDic& data, GridPosition position);
    ResourceCollectibleModel(Lexmoor::ResourceType resourceType, std::int64_t amount, GridPosition position);

    Lexmoor::ResourceType ResourceType;
    std::int64_t Amount;
};

class SquirrelCollectibleModel : public BaseCollectibleModel {
public:
    explicit SquirrelCollectibleModel(const AttrDic& data);

    int MaxAmountCoins;
    AttrDic ResourceToLeave;
};

class ExtraScoreCollectibleModel : public BaseCollectibleModel {
public:
    enum class Function { Sum, Mult };

    ExtraScoreCollectibleModel(Function function, int scoreValue);
    int GetExtraScore(std::string_view word) const;

    Function ModifierFunction;
    int ModifierValue;
};

/// Of a scheduled feature, which gives it its behaviour.
class FeatureCollectibleModel : public BaseCollectibleModel {
public:
    explicit FeatureCollectibleModel(GridPosition position)
        : BaseCollectibleModel(CollectibleType::FEATURE_COLLECTIBLE, kNoTries, position) {}

    virtual IFeatureCollectibleController* AddFeatureBehavior(SceneObject& collectible) const = 0;
};

} // namespace Lexmoor
