#pragma once

#include "game/board/tiles/BoardGenerator.h"
#include "game/board/tiles/Tile.h"
#include "game/features/core/ScheduledFeature.h"
#include "game/model/levels/CollectibleModels.h"

namespace Lexmoor {

/// Puts a feature's items on the tiles of each new board, while its run is on and all its pictures are there.
class FeatureTilesModifier : public BaseTilesModifier {
public:
    /// `scheduled` is the same feature when it has runs.
    explicit FeatureTilesModifier(const Feature& feature, const ScheduledFeature* scheduled = nullptr)
        : _feature(feature), _scheduled(scheduled) {}

    /// How many items lie on the latest board.
    int TilesModified = 0;

    void ModifyTiles(const std::vector<Ref<Tile>>& tiles, GameType gameType, const LevelModel& levelModel) final {
        TilesModified = 0;
        BaseTilesModifier::ModifyTiles(tiles, gameType, levelModel);
    }

protected:
    virtual bool CanModifyTilesCustomCheck(const std::vector<Ref<Tile>>& /*tiles*/, GameType /*gameType*/,
                                           const LevelModel& /*levelModel*/) {
        return true;
    }
    /// Of the run that is on: no other has the same.
    virtual std::int64_t RunId() const { return _scheduled ? _scheduled->Schedule.CurrentScheduleHashId() : 0; }
    void Lay(std::shared_ptr<BaseCollectibleModel> item, Tile& tile) {
        item->LaidBy = _feature.ConfigTableName() + " " + std::to_string(RunId());
        tile.SpawnCollectible(std::move(item));
        ++TilesModified;
    }

private:
    bool CanModifyTiles(const std::vector<Ref<Tile>>& tiles, GameType gameType, const LevelModel& levelModel) final {
        return _feature.IsUnlocked() &&
               (!_scheduled || (_scheduled->Schedule.IsScheduleRunning() && _scheduled->AreAllAssetsDownloaded())) &&
               CanModifyTilesCustomCheck(tiles, gameType, levelModel);
    }

    const Feature& _feature;
    const ScheduledFeature* const _scheduled;
};

} // namespace Lexmoor
