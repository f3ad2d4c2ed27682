#pragma once

// Lays a level's grid out as tiles, as large as their layer allows.

#include "game/board/Forward.h"
#include "game/board/level/BoardHooks.h"
#include "game/contracts/board/GameType.h"
#include "game/model/levels/LevelKinds.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <memory>

namespace Lexmoor {

class IBoardGeneratorTileValidator {
public:
    virtual ~IBoardGeneratorTileValidator() = default;
    virtual bool CanDisplayTile(GridPosition position) const = 0;
};

/// Every service that is bound as this may put its collectibles on each new board.
class ITilesModifier {
public:
    virtual ~ITilesModifier() = default;
    virtual void ModifyTiles(const std::vector<Ref<Tile>>& tiles, GameType gameType, const LevelModel& levelModel) = 0;
};

class BaseTilesModifier : public ITilesModifier {
public:
    void ModifyTiles(const std::vector<Ref<Tile>>& tiles, GameType gameType, const LevelModel& levelModel) override;

protected:
    virtual bool CanModifyTiles(const std::vector<Ref<Tile>>& tiles, GameType gameType,
                                const LevelModel& levelModel) = 0;
    virtual void ModifyTilesImpl(const std::vector<Ref<Tile>>& tiles, const LevelModel& levelModel) = 0;

    static std::vector<Ref<Tile>> GetValidTilesToPlaceCollectibles(const std::vector<Ref<Tile>>& tiles);
    static std::vector<Ref<Tile>> GetValidTilesToRemoveCollectibles(const std::vector<Ref<Tile>>& tiles);
};

/// Puts collectibles on free tiles for as long as it has any to give.
class CollectibleAdder : public BaseTilesModifier {
protected:
    virtual void AddCollectibleSetup() = 0;
    /// The tile that got one; none when it is done.
    virtual Tile* TryAddCollectible(const std::vector<Ref<Tile>>& freeTiles) = 0;

private:
    void ModifyTilesImpl(const std::vector<Ref<Tile>>& tiles, const LevelModel& levelModel) override;
};

class BoardGenerator : public OnBaseBoardStartInitManager {
public:
    enum class VerticalAlignment { CENTER, BOTTOM };

    struct Sizes {
        float TileSize = 0;
        /// From the layer's top left corner to the centre of the first cell.
        Vector2 Margins;
    };
    /// `largestTile` and `separation` are in the layer's units, too.
    static Sizes Fit(Vector2 layer, int rows, int columns, Vector2 separation, float largestTile,
                     VerticalAlignment alignment);

    explicit BoardGenerator(BaseBoardController& board);

    VerticalAlignment VerticalAlign = VerticalAlignment::CENTER;
    Event<> OnBoardGenerated;

    void GenerateBoard();

    float FinalSize() const { return _sizes.TileSize; }
    float LineHeight() const;
    /// The height of the last row, in the layer.
    float Bottom() const;
    SceneObject& TileParent() const;
    /// In the layer, from its top left corner. It changes with the window: ask again rather than remember it.
    Vector2 CellPosition(GridPosition cell) const;
    void SetMargins(Vector2 margins) { _sizes.Margins = margins; }
    void ResetMargins() { SetMargins({}); }

    /// The validator belongs to the caller, who takes it out before it goes.
    void RegisterTileValidator(const IBoardGeneratorTileValidator& validator);
    void UnRegisterTileValidator(const IBoardGeneratorTileValidator& validator) { std::erase(_validators, &validator); }

    void OnStartInit() override { VerticalAlign = VerticalAlignment::CENTER; }

protected:
    virtual void CalculateBoardSizes();
    virtual void GenerateTiles();
    /// Each frame: lays the tiles out anew when their layer has another size by now.
    virtual void FollowLayer();

    BaseBoardController& _board;
    Sizes _sizes;

private:
    void CreateGrid();
    void PlaceLayers() const;
    bool CanDisplayTile(GridPosition position) const;
    void Place(Tile& tile) const;

    std::vector<const IBoardGeneratorTileValidator*> _validators;
    Vector2 _layerSize;
    Subscription _sceneUpdate;
};

} // namespace Lexmoor
