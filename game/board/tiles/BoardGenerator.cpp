/*
 * Turns the level in play into a grid of tiles and keeps that grid fitted to its layer.
 * GenerateBoard clears the old tiles, measures the layer, works out the tile size and margins,
 * creates the tiles, lets the modifiers lay their collectibles and then tells its listeners. Each
 * step needs the one before it. After that, every scene update compares the layer's size with the
 * remembered one and lays the same tiles out anew if it differs. The computed sizes are shared by
 * all position queries, so these are right only after the sizes have been worked out.
 */
#include "game/board/tiles/BoardGenerator.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/modes/EventModeHandlers.h"

#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/extensions/RectTransformExtensions.h"

#include "engine/assets/Template.h"

namespace Lexmoor {

void BaseTilesModifier::ModifyTiles(const std::vector<Ref<Tile>>& tiles, GameType gameType,
                                    const LevelModel& levelModel) {
    if (CanModifyTiles(tiles, gameType, levelModel))
        ModifyTilesImpl(tiles, levelModel);
}

std::vector<Ref<Tile>> BaseTilesModifier::GetValidTilesToPlaceCollectibles(const std::vector<Ref<Tile>>& tiles) {
    // An open tile is left out because its letter has been revealed already and nothing more would
    // be collected there.
    return TileBoardHelper::PickTiles(tiles,
                                      [](const Tile& tile) { return tile.IsHidden() && !tile.HasCollectible(); });
}

std::vector<Ref<Tile>> BaseTilesModifier::GetValidTilesToRemoveCollectibles(const std::vector<Ref<Tile>>& tiles) {
    return TileBoardHelper::PickTiles(tiles, [](const Tile& tile) { return tile.IsHidden() && tile.HasCollectible(); });
}

void CollectibleAdder::ModifyTilesImpl(const std::vector<Ref<Tile>>& tiles, const LevelModel&) {
    // Runs before the free tiles are picked, so a setup that changes tiles is taken into account.
    AddCollectibleSetup();
    auto freeTiles = GetValidTilesToPlaceCollectibles(tiles);
    while (!freeTiles.empty()) {
        const Tile* used = TryAddCollectible(freeTiles);
        // The loop ends when no tile was used or when the tile isn't in the list. Otherwise the
        // list shrinks with each round, so it can't run forever: 5 free tiles and 3 collectibles
        // take 3 rounds, and the fourth ends it.
        if (std::erase(freeTiles, used) == 0)
            break;
    }
}

// A layer of 430 by 800 with 5 rows, 4 columns, gaps of 10 and a largest tile of 200 leaves room
// for 400 by 760. The size is the least of 100, 152 and 200, so 100. Of the height 260 is spare:
// centred, the first cell's centre is 50 from the left and 180 from the top; at the bottom it is
// 310 from the top.
BoardGenerator::Sizes BoardGenerator::Fit(Vector2 layer, int rows, int columns, Vector2 separation, float largestTile,
                                          VerticalAlignment alignment) {
    // At least one cell each way, or a grid without rows or columns would divide by zero.
    const Vector2 cells{static_cast<float>(std::max(columns, 1)), static_cast<float>(std::max(rows, 1))};
    const Vector2 room = layer - separation * (cells - Vector2{1, 1});
    const float size = std::min({room.x / cells.x, room.y / cells.y, largestTile});
    const Vector2 spare = room - cells * size;
    return {size, {(size + spare.x) / 2, size / 2 + (alignment == VerticalAlignment::BOTTOM ? spare.y : spare.y / 2)}};
}

BoardGenerator::BoardGenerator(BaseBoardController& board)
    : OnBaseBoardStartInitManager(OnBaseBoardStartInitManagerOrder::FIRSTS), _board(board) {
    board.InitializationManager().RegisterOnStartInitManager(*this);
    _sceneUpdate = board.BoardScene().OnSceneUpdate.Subscribe([this] {
        // The layers are aligned before the tiles are followed, because collectibles snap to tiles
        // and need their own layer in place.
        PlaceLayers();
        FollowLayer();
    });
}

void BoardGenerator::GenerateBoard() {
    CreateGrid();
    _layerSize = TileParent().GetTransform().GetRect().Size();
    CalculateBoardSizes();
    GenerateTiles();
    if (_board.GameMode().IsTilesModificationAllowed()) {
        for (auto* modifier : FindServices<ITilesModifier>())
            modifier->ModifyTiles(_board.TileList, _board.CurrentGameType, _board.Level());
        // Comes after the modifiers, so it also sees the collectibles they have just added.
        _board.Collectibles().RemoveCollected();
    }
    OnBoardGenerated();
}

void BoardGenerator::FollowLayer() {
    const Vector2 size = TileParent().GetTransform().GetRect().Size();
    // Stores the new size and compares the old one in a single step, so a frame without a change
    // costs little.
    if (std::exchange(_layerSize, size) == size)
        return;
    CalculateBoardSizes();
    for (const Ref<Tile>& tile : _board.TileList) {
        Place(*tile);
        // A collectible isn't moved along by its tile and has to be brought after it.
        if (tile->HasCollectible())
            tile->Collectible()->SnapToTile();
    }
}

void BoardGenerator::CreateGrid() {
    // The board's list is emptied before the tiles are destroyed, so nobody finds a dying tile in
    // it.
    for (const Ref<Tile>& tile : std::exchange(_board.TileList, {}))
        if (tile)
            tile->Object().Destroy();
    const LevelModel& level = _board.LevelInPlay();
    // Every cell starts empty, and those without a tile stay so. Readers of TileBoard have to
    // expect empty entries.
    _board.TileBoard.assign(level.Rows, std::vector<Ref<Tile>>(level.Columns));
    PlaceLayers();
}

/// What lies on tiles, and tiles that are lifted, keep their places, wherever a mode has its tiles.
void BoardGenerator::PlaceLayers() const {
    for (SceneObject* layer :
         {&_board.GameMode().View().TilesFrontLayer(), &_board.Config.CollectibleSpawner->Object()})
        EngineExtensions::RectTransformExtensions::Cover(layer->GetTransform(), TileParent().GetTransform());
}

void BoardGenerator::CalculateBoardSizes() {
    GameModeManager& mode = _board.GameMode();
    // The shorter side of the layer divided by this is the largest tile: with 600 that is 500 for
    // trivia and 150 otherwise.
    const float tilesPerSide = _board.Level().SharedData->Type == LevelType::TRIVIA ? 1.2f : 4;
    // Replaces the margins too, so those given through SetMargins last until the next calculation.
    // The counts are of rows and columns to display, which the mode may set apart from the level's
    // own.
    _sizes = Fit(_layerSize, mode.RowsToDisplayCount(), mode.ColumnsToDisplayCount(),
                 {static_cast<float>(_board.Config.TileSeparation), mode.View().VerticalTileSeparation()},
                 std::min(_layerSize.x, _layerSize.y) / tilesPerSide, VerticalAlign);
}

void BoardGenerator::GenerateTiles() {
    const LevelModel& level = _board.LevelInPlay();
    const BoardModifier& colors = *_board.Handlers().BoardModifier;
    for (int row = 0; row < level.Rows; ++row) {
        for (int column = 0; column < level.Columns; ++column) {
            if (!CanDisplayTile({row, column}))
                continue;
            Tile& tile = *_board.Config.TileTemplate->Instantiate(&TileParent()).Get<Tile>();
            tile.Object().SetName(Format("tile_{0}_{1}", row, column));
            if (_board.GameMode().View().ResetTileScale())
                tile.GetTransform().SetLocalScale(1);
            // Init comes before Place, which asks the tile for its position, and the collectible
            // follows once the tile has its place and size.
            tile.Init(_board, {row, column}, Bind<&BaseBoardController::OnTileSelected>(&_board), colors.BaseColor(),
                      colors.WheelLetterColor(), _board.Config.CustomTile);
            Place(tile);
            tile.SpawnCollectible(_board.Collectibles().GetCollectibleAtPos({row, column}));
            _board.TileBoard[row][column] = &tile;
            _board.TileList.emplace_back(&tile);
        }
    }
}

bool BoardGenerator::CanDisplayTile(GridPosition position) const {
    // Every validator has to agree. Without validators the level alone decides.
    return !_board.LevelInPlay().IsBoardTileEmpty(position.Row, position.Column) &&
           std::ranges::all_of(_validators, [&](const auto* validator) { return validator->CanDisplayTile(position); });
}

void BoardGenerator::Place(Tile& tile) const {
    constexpr Vector2 kTopLeft{0, 1};
    // CellPosition measures from the layer's top left corner, so the anchors must be there.
    tile.GetTransform().SetAnchors(kTopLeft, kTopLeft);
    tile.GetTransform().SetAnchoredPosition(CellPosition(tile.BoardPosition()));
    tile.SetSize(FinalSize());
}

// The step from one column to the next, as CellPosition uses it. Rows have a gap of their own,
// which comes from the mode's view.
float BoardGenerator::LineHeight() const { return FinalSize() + static_cast<float>(_board.Config.TileSeparation); }

float BoardGenerator::Bottom() const {
    GameModeManager& mode = _board.GameMode();
    // The same height that CellPosition gives for the last displayed row: with tiles of 100, gaps
    // of 10, 5 rows and a margin of 180 it is 110 * -4 - 180 = -620.
    return (FinalSize() + mode.View().VerticalTileSeparation()) * static_cast<float>(1 - mode.RowsToDisplayCount()) -
           _sizes.Margins.y;
}

SceneObject& BoardGenerator::TileParent() const { return _board.GameMode().View().TilesBackLayer(); }

Vector2 BoardGenerator::CellPosition(GridPosition cell) const {
    // Heights are negative because y grows upwards from the top edge. With tiles of 100, gaps of
    // 10 and margins of 50 and 180, row 2 and column 3 lie at 380 and -400.
    return {_sizes.Margins.x + LineHeight() * static_cast<float>(cell.Column),
            -_sizes.Margins.y -
                (FinalSize() + _board.GameMode().View().VerticalTileSeparation()) * static_cast<float>(cell.Row)};
}

void BoardGenerator::RegisterTileValidator(const IBoardGeneratorTileValidator& validator) {
    // Taken out first, so a validator that registers twice is still held once and a single removal
    // is enough.
    UnRegisterTileValidator(validator);
    _validators.push_back(&validator);
}

} // namespace Lexmoor
