#pragma once

#include "game/board/collectibles/FeatureCollectible.h"
#include "game/features/core/FeatureTilesModifier.h"
#include "game/model/levels/CollectibleModels.h"

namespace Lexmoor {

/// Spreads the items of a collection event over the hidden tiles. The same level always has them in the same places.
class CollectionTilesModifier : public FeatureTilesModifier {
public:
    explicit CollectionTilesModifier(const ScheduledFeature& feature) : FeatureTilesModifier(feature, &feature) {}

    /// A share of all tiles, but at least so many, and never more than are free.
    static int GetCollectibleAmount(size_t allTiles, size_t freeTiles, float share, int atLeast);

protected:
    virtual bool NeedsItems() const = 0;
    virtual float BoardShare() const = 0;
    virtual int BoardMinAmount() const = 0;
    virtual std::shared_ptr<BaseCollectibleModel> CreateCollectibleModel(GridPosition position) const = 0;

private:
    bool CanModifyTilesCustomCheck(const std::vector<Ref<Tile>>& tiles, GameType gameType,
                                   const LevelModel& levelModel) override;
    void ModifyTilesImpl(const std::vector<Ref<Tile>>& tiles, const LevelModel& levelModel) override;
};

/// The model of an item whose `Behavior` says what it gives.
template <class Behavior>
class CollectionItemModel : public FeatureCollectibleModel {
public:
    using FeatureCollectibleModel::FeatureCollectibleModel;

    IFeatureCollectibleController* AddFeatureBehavior(SceneObject& collectible) const override {
        return &collectible.Add<Behavior>();
    }
};

} // namespace Lexmoor
