/*
 * Runs a word search on a grid: the player drags along a row or a column, a word from the
 * language's list is taken away, and the tiles above it fall. TileBoard tells which tile is in
 * which cell, TileList which tiles are left. Both change at once while the tweens catch up, so the
 * search for words sees the final layout. TakeWord ends by starting CheckShuffle, which lays the
 * tiles anew if no word stands on the board, or calls LevelWin if none of the level's own words
 * can be laid.
 */
#include "game/minigames/bonus_games/RidoZudBoardController.h"

#include "game/board/flights/TravelingElements.h"
#include "game/board/level/TimeLeftController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/BoardGenerator.h"
#include "game/board/tiles/Tile.h"
#include "game/minigames/bonus_games/RidoZudLevelModel.h"
#include "game/minigames/bonus_games/WordSearchPanel.h"
#include "game/minigames/quiz/BonusGameChoicePanels.h"
#include "game/model/levels/LevelManager.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Random.h"

namespace Lexmoor {
namespace {

// For each letter before it: the third one of a word starts to vanish after 0.1 seconds.
constexpr float kLetterDelay = 0.05f;
constexpr float kSecondsPerRow = 0.2f;
constexpr float kShuffleSeconds = 1;
constexpr float kDelayBeforeCheck = 0.5f;

/// Tiles that have fallen stay in their new places when the window changes.
class RidoZudBoardGenerator : public BoardGenerator {
public:
    using BoardGenerator::BoardGenerator;

protected:
    // The first cell and the tile size tell whether the layout has changed. If not, falling tiles
    // go on undisturbed. If so, their tweens still aim at the old places, so they are stopped and
    // each tile is put straight into its cell.
    void FollowLayer() override {
        const Vector2 before = CellPosition({});
        const float sizeBefore = FinalSize();
        BoardGenerator::FollowLayer();
        if (CellPosition({}) == before && FinalSize() == sizeBefore)
            return;
        static_cast<RidoZudBoardController&>(_board).StopMoves();
        for (int row = 0; row < std::ssize(_board.TileBoard); ++row)
            for (int column = 0; column < std::ssize(_board.TileBoard[row]); ++column)
                if (Tile* tile = _board.TileBoard[row][column])
                    tile->GetTransform().SetAnchoredPosition(CellPosition({row, column}));
    }
};

} // namespace

RidoZudBoardController::RidoZudBoardController(HintManager& hintManager, BoardSceneController& boardSceneController)
    : BonusGameChoiceBoardController(hintManager, boardSceneController) {
    CurrentGameType = GameType::RIDOZUD;
}

// FollowLayer casts its board to RidoZudBoardController, so this generator must not be given any
// other kind.
std::unique_ptr<BoardGenerator> RidoZudBoardController::InitBoardGenerator() {
    return std::make_unique<RidoZudBoardGenerator>(*this);
}

// Once is enough: falling and shuffling move the same tiles and make no new ones.
void RidoZudBoardController::StartGameCustom() {
    for (const Ref<Tile>& tile : TileList)
        tile->SetDragCallbacks(Bind<&RidoZudBoardController::OnTileDragStart>(this),
                               Bind<&RidoZudBoardController::OnTileDragHover>(this),
                               Bind<&RidoZudBoardController::OnTileDragEnd>(this));
}

// The finger.

GridPosition RidoZudBoardController::CellOf(const Tile& tile) const {
    // A row of -1 means that the tile has left the board. Tiles of a taken word can still be on
    // screen, vanishing, and the drag handlers turn them away by this.
    for (int row = 0; row < std::ssize(TileBoard); ++row)
        for (int column = 0; column < std::ssize(TileBoard[row]); ++column)
            if (TileBoard[row][column] == &tile)
                return {row, column};
    return {-1, -1};
}

void RidoZudBoardController::OnTileDragStart(Tile& tile) {
    if (Result() != BoardResult::None || IsFinished() || CellOf(tile).Row < 0)
        return;
    _dragStart = &tile;
    SwitchSelected({&tile});
}

void RidoZudBoardController::OnTileDragHover(Tile& tile) {
    if (!_dragStart || CellOf(tile).Row < 0)
        return;
    // Sorting the two ends makes the run read rightwards or downwards, whichever way the finger
    // goes: from (2, 4) to (2, 1) it covers columns 1 to 4. A tile off the line, or a gap within
    // it, leaves the former selection.
    const auto [first, last] = std::minmax({CellOf(*_dragStart), CellOf(tile)});
    if (first.Row != last.Row && first.Column != last.Column)
        return;
    Tiles run;
    for (int row = first.Row; row <= last.Row; ++row)
        for (int column = first.Column; column <= last.Column; ++column)
            run.push_back(TileBoard[row][column]);
    if (std::ranges::all_of(run, [](const Ref<Tile>& each) { return bool(each); }))
        SwitchSelected(std::move(run));
}

void RidoZudBoardController::OnTileDragEnd(Tile&) {
    // Clearing the start makes a second end do nothing, such as the one that follows a shuffle or
    // ShowReplayTimePopup.
    if (!std::exchange(_dragStart, nullptr))
        return;
    if (Result() == BoardResult::None && IsWord(_selected))
        TakeWord();
    SwitchSelected({});
}

void RidoZudBoardController::SwitchSelected(Tiles newSelected) {
    // Only tiles that leave or join the selection are touched, so the rest don't play their change
    // again at each hover. _selected is replaced last, as both loops compare with the old one.
    for (const Ref<Tile>& tile : _selected) {
        if (!tile || std::ranges::count(newSelected, tile) > 0)
            continue;
        tile->HideLetter();
        tile->ShowLetter();
    }
    if (newSelected.size() > _selected.size())
        Audio::Play("sfx_letter_selection");
    for (const Ref<Tile>& tile : newSelected)
        if (std::ranges::count(_selected, tile) == 0)
            tile->ShowWord();
    _selected = std::move(newSelected);
}

// Words.

bool RidoZudBoardController::IsWord(const Tiles& tiles) const {
    const LevelManager& language = Service<LevelManager>();
    std::string word;
    for (const Ref<Tile>& tile : tiles)
        word += tile->Letter();
    // The list holds numbers, not texts, so the word is turned into its number first. Without a
    // list nothing is a word.
    return language.BonusWordsValues && language.BonusWordsValues->Contains(
                                            WordFreqExtensions::ComputeLongValue(word, language.AlphabetConstraints));
}

RidoZudBoardController::Tiles RidoZudBoardController::FindBoardWord() const {
    for (int row = 0; row < Level().Rows; ++row) {
        for (int column = 0; column < Level().Columns; ++column) {
            for (const GridPosition step : {GridPosition{0, 1}, GridPosition{1, 0}}) {
                Tiles run;
                // Goes on until a gap or the edge, where GetTileFromPosition has to give null, and
                // tests each run of two or more letters. The two steps are the directions in which
                // a drag is read, so what is found here can also be selected.
                for (GridPosition at{row, column}; Tile* tile = GetTileFromPosition(at);
                     at = {at.Row + step.Row, at.Column + step.Column}) {
                    run.emplace_back(tile);
                    if (run.size() > 1 && IsWord(run))
                        return run;
                }
            }
        }
    }
    return {};
}

void RidoZudBoardController::TakeWord() {
    const Tiles word = std::exchange(_selected, {});
    const float height = GameMode().View().TilesBackLayer().GetTransform().Height();
    std::map<int, int> lowestRows; // by column
    for (size_t i = 0; i < word.size(); ++i) {
        const GridPosition cell = CellOf(*word[i]);
        TileBoard[cell.Row][cell.Column] = nullptr;
        std::erase(TileList, word[i]);
        word[i]->Object().MoveToFront();
        word[i]->DisappearAnimation(height, static_cast<float>(i) * kLetterDelay);
        // The run goes downwards, so the last write for a column is its lowest gap. A word in rows
        // 2 to 4 of column 1 leaves {1: 4}, and a horizontal one gives an entry for each column.
        lowestRows[cell.Column] = cell.Row;
    }
    for (const auto& [column, row] : lowestRows)
        LetFall(column, row);
    Audio::Play("sfx_tiles_destroy");
    Answers.assign(++_score, true);
    // Needs the tiles gone from TileList and the others already in their new cells. The run is
    // finished here at once; LevelWin follows from CheckShuffle after its delay.
    if (FindBoardWord().empty() && TilesForNextWord().empty())
        FinishRun();
    SendPoint(*word.front());
    _wordCheck.Stop();
    _wordCheck = StartRoutine(CheckShuffle());
}

/// What stands above the gap.
void RidoZudBoardController::LetFall(int column, int fromRow) {
    // The lowest cell still empty. With rows 2 to 4 gone, the tile of row 1 goes to 4 and that of
    // row 0 to 3, each in 3 * 0.2 = 0.6 seconds.
    int free = fromRow;
    for (int row = fromRow; row >= 0; --row)
        if (const Ref<Tile> tile = std::exchange(TileBoard[row][column], nullptr)) {
            MoveTo(tile, {free, column}, static_cast<float>(free - row) * kSecondsPerRow);
            --free;
        }
}

void RidoZudBoardController::MoveTo(const Ref<Tile>& tile, GridPosition cell, float seconds) {
    // The cell is taken before the tile arrives. A tile still on its way drops its old tween, or
    // two would pull at it.
    TileBoard[cell.Row][cell.Column] = tile;
    Tween& move = _moves[tile.Get()];
    move.Kill();
    move = Tween::MoveAnchoredTo(*tile, Generator().CellPosition(cell), seconds).SetEase(Ease::InQuad);
}

void RidoZudBoardController::SendPoint(const Tile& tile) {
    auto& panel = *Panel().Get<WordSearchPanel>();
    auto& point = InstantiateAt<TravelingComboScore>(tile.Center(), Config.BoardFxContainer, panel.PointTemplate());
    point.Setup(panel.PointIcon());
    // The score is captured by value: the point for the third word shows 3, even if a fourth is
    // taken while it flies.
    point.OnComplete.Add(Bind(this, [&panel, score = _score] { panel.ShowScore(score); }));
    point.TravelTo(panel.PointIcon().GetTransform().Position());
    Audio::Play("sfx_travel_point_awarded");
}

/// A newer word begins it anew.
Routine RidoZudBoardController::CheckShuffle() {
    co_await Seconds(kDelayBeforeCheck);
    // A word on the board means there is nothing to do. Otherwise Shuffle has to lay one, and if
    // it can't, the level is won.
    if (FindBoardWord().empty() && !Shuffle())
        LevelWin();
}

// A new order.

RidoZudBoardController::Tiles RidoZudBoardController::TilesFor(const std::string& word) const {
    Tiles tiles;
    for (const std::string& letter : SplitCharacters(word)) {
        // Each tile serves once, so "noon" needs two tiles with n and two with o. One missing
        // letter gives an empty result.
        const auto match = std::ranges::find_if(TileList, [&](const Ref<Tile>& tile) {
            return tile->Letter() == letter && std::ranges::count(tiles, tile) == 0;
        });
        if (match == TileList.end())
            return {};
        tiles.push_back(*match);
    }
    return tiles;
}

RidoZudBoardController::Tiles RidoZudBoardController::TilesForNextWord() const {
    const auto longest = static_cast<size_t>(std::max(Level().Rows, Level().Columns));
    // Takes the first word, in the level's order, that the tiles left can spell and that fits the
    // longer side. On 6 rows and 5 columns a word of 7 letters is passed over.
    for (const std::string& word : static_cast<const RidoZudLevelModel&>(Level()).BaseWords)
        if (Tiles tiles = TilesFor(word); !tiles.empty() && tiles.size() <= longest)
            return tiles;
    return {};
}

bool RidoZudBoardController::Shuffle() {
    // Found before anything is changed, so a false result leaves the board as it was.
    const Tiles word = TilesForNextWord();
    if (word.empty())
        return false;
    // The cells are about to change under the finger, so a running drag ends without taking a
    // word.
    SwitchSelected({});
    _dragStart = nullptr;

    const int rows = Level().Rows, columns = Level().Columns, length = static_cast<int>(word.size());
    TileBoard.assign(rows, Tiles(columns));
    Random& random = Random::Shared();
    // TilesForNextWord made sure that one direction fits. If only one does, it is taken, and the
    // coin decides when both do.
    const bool isHorizontal = length <= columns && (length > rows || random.FlipCoin());
    const int column = random.Range(0, isHorizontal ? columns - length : columns);
    // The word lies at the very bottom: in 5 rows, three letters placed vertically take rows 2, 3
    // and 4. So no gap is left beneath it.
    for (int i = 0; i < length; ++i)
        MoveTo(word[i], isHorizontal ? GridPosition{rows - 1, column + i} : GridPosition{rows - length + i, column},
               kShuffleSeconds);

    Tiles others = random.Shuffled(TileList);
    std::erase_if(others, [&word](const Ref<Tile>& tile) { return std::ranges::count(word, tile) > 0; });
    // Filled from the bottom row up, around the word, so that the empty cells end up on top.
    for (int row = rows - 1; row >= 0; --row)
        for (int place = 0; place < columns && !others.empty(); ++place)
            if (!TileBoard[row][place]) {
                MoveTo(others.back(), {row, place}, kShuffleSeconds);
                others.pop_back();
            }
    return true;
}

// The rules.

RidoZudGameModeView::RidoZudGameModeView(BaseBoardController& board) : GameModeView(board) {
    constexpr float kBottom = 0.2f, kTop = 0.8f, kMargin = 30;
    Transform& layer = TilesBackLayer().GetTransform();
    // The tiles get the middle 60 percent of the height, and the full width less 30 on each side.
    layer.SetAnchors({0, kBottom}, {1, kTop});
    layer.SetOffsetMin({kMargin, 0});
    layer.SetOffsetMax({-kMargin, 0});
}

int RidoZudGameModeManager::RowsToDisplayCount() const { return _board.Level().Rows; }

int RidoZudGameModeManager::ColumnsToDisplayCount() const { return _board.Level().Columns; }

// The end.

void RidoZudBoardController::ShowReplayTimePopup(Callback<> noPressed, Callback<> yesPressed) {
    // Ends the drag as if the finger were lifted, so a word already selected still counts before
    // the popup comes.
    if (_dragStart)
        OnTileDragEnd(*_dragStart);
    BonusGameChoiceBoardController::ShowReplayTimePopup(std::move(noPressed), std::move(yesPressed));
}

} // namespace Lexmoor
