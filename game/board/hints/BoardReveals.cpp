/*
 * Picks hidden tiles for power-ups and reveals their letters, by a letter that flies there or at
 * once. `BuildTilesSelectableByPowerUps` sorts the candidates by their place in the word, and
 * `TakeTile` draws from the earliest place that has one left. For a flight, `HintTile` claims the
 * tile and saves the level before `FlyHint` starts, so the outcome doesn't depend on the
 * animation. Flying or not, the reveal ends in `RevealTileAndCheckWords`, which updates the words
 * and saves again. Letter selection by the player stands apart and uses the view's front layer to
 * mark the tiles on offer.
 */
#include "game/board/hints/BoardReveals.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/combos/ComboController.h"
#include "game/board/flights/TravelParticleController.h"
#include "game/board/flights/TravelingElements.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/tiles/Tile.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/core/collections/ListExtensions.h"

#include "engine/base/Random.h"

namespace Lexmoor {
namespace {

/// Any of the earliest letters that are still hidden; none when there is none.
Tile* TakeTile(BoardReveals::SelectableTiles& lists) {
    // The lists are pruned on every call, since tiles may have stopped being hidden after they
    // were built. A second letter is drawn only when no first letter is left.
    for (auto& list : lists) {
        std::erase_if(list, [](const Ref<Tile>& tile) { return !tile || !tile->IsHidden(); });
        if (!list.empty())
            return Random::Shared().Pick(list);
    }
    return nullptr;
}

/// The letter is the player's, with all that it brings, also if they leave before it lands.
void Claim(Tile& tile) {
    // `HintTile` claims ahead of the flight, and `RevealTileAndCheckWords` claims for callers that
    // come without one, so a tile may get here twice.
    if (!tile.IsHidden())
        return;
    tile.MarkedForReveal = true;
    BaseBoardController& board = tile.Board();
    board.OnPowerupCompleteWords(board.Finder().GetCompletedOrCompletingWordsForTile(tile), tile);
}

} // namespace

BoardReveals::BoardReveals(BaseBoardController& board) : _board(board) {
    // There has to be a handler: `all_of` over an empty list is true and would let every tile
    // through.
    RegisterRevealHandler(std::make_shared<ClassicRevealHandler>());
}

// Which tiles.

bool ClassicRevealHandler::IsTryingToRevealTile(const Tile& tile) const { return !tile.IsLetterRevealed(); }

bool ClassicRevealHandler::CanUsePowerUpSelectOnTile(const Tile& tile) const {
    using enum CollectibleType;
    const CollectibleType kind = tile.GetCollectibleType();
    // These three kinds are ruled out without asking the collectible; any other kind decides for
    // itself below.
    if (kind == BOMB || kind == EXTRA_SCORE || kind == SQUIRREL || !tile.Object().IsActive() || !tile.IsHidden())
        return false;
    return !tile.HasCollectible() || tile.Collectible()->CanBeCollectedByPowerUp();
}

// The same object is registered once, but two objects of one class both count. As all handlers
// must agree, their order decides only who is asked first.
void BoardReveals::RegisterRevealHandler(std::shared_ptr<RevealTileHandler> handler) {
    if (std::ranges::count(_revealTileHandlers, handler) == 0)
        Collections::AddSorted(_revealTileHandlers, std::move(handler), &RevealTileHandler::Order);
}

// `lists[i]` holds the tiles that are letter `i` of some open word. For CAT and DOG, all hidden,
// that gives C and D, then A and O, then T and G. A tile shared by two words is entered for each,
// which makes it likelier to be drawn.
BoardReveals::SelectableTiles BoardReveals::BuildTilesSelectableByPowerUps() const {
    SelectableTiles lists;
    for (const WordData* word : _board.OpenWords()) {
        const auto tiles = _board.GetWordTiles(*word);
        for (size_t i = 0; i < tiles.size(); ++i) {
            if (!std::ranges::all_of(_revealTileHandlers, [&](const auto& handler) {
                    return handler->CanUsePowerUpSelectOnTile(*tiles[i]);
                }))
                continue;
            // Grown only for a tile that qualifies, so `empty()` on the result means there is
            // nothing to select. Lists inside it can still be empty: if only the T of CAT
            // qualifies, there are three, and the first two hold nothing.
            lists.resize(std::max(lists.size(), i + 1));
            lists[i].push_back(tiles[i]);
        }
    }
    return lists;
}

// Letters that fly.

bool BoardReveals::HintAllLetters(SceneObject& origin) {
    // The number of tiles is just an upper bound; the loop in `HintLetters` stops when no tile is
    // left.
    return HintLetters(origin, _board.TileList.size(), HintAction::Hint);
}

// True means that there was something to hint when asked, not that letters have left: they are
// chosen in the callback.
bool BoardReveals::HintLetters(SceneObject& origin, size_t count, HintAction hintAction) {
    if (count == 0 || BuildTilesSelectableByPowerUps().empty())
        return false;
    _board.GameMode().View().InitiatePauseHintTilePowerUp(
        Bind(this, [this, origin = Ref(&origin), count, hintAction](float delay) {
            // Built anew, because the board may have changed since the check above.
            SelectableTiles lists = BuildTilesSelectableByPowerUps();
            for (size_t i = 0; i < count; ++i) {
                Tile* tile = TakeTile(lists);
                if (!tile)
                    break;
                // With a delay of 0.5 s and 0.2 s between letters, the third one leaves at 0.9 s.
                HintTile(*tile, *origin, delay + _board.Config.SecondsBetweenLettersReveal * static_cast<float>(i),
                         hintAction);
            }
        }));
    return true;
}

void BoardReveals::HintTileFromLetterSelection(Tile& tile, SceneObject& origin, float delay) {
    HintTile(tile, origin, delay, HintAction::HintAndReveal, _board.Config.TravelingLetterForLetterSelection);
}

void BoardReveals::HintTile(Tile& tile, SceneObject& origin, float delay, HintAction hintAction,
                            std::shared_ptr<Template> hintTemplate) {
    // Claimed first and then saved, so that the save already holds the claim while the letter is
    // still in the air.
    Claim(tile);
    _board.UpdateSavedLevelData();
    _board.StartRoutine(FlyHint(&tile, &origin, delay, hintAction,
                                hintTemplate ? hintTemplate : _board.Config.TravelingLetterHintTemplate));
}

Routine BoardReveals::FlyHint(Ref<Tile> tile, Ref<SceneObject> origin, float delay, HintAction hintAction,
                              std::shared_ptr<Template> hintTemplate) {
    // Read before the wait, because the origin may be gone once the delay is over.
    const Vector3 from = origin->GetTransform().Position();
    const Vector2 size = origin->GetTransform().GetRect().Size();
    if (delay > 0)
        co_await Seconds(delay);
    // During the delay the level may have been won or the tile removed; then no letter flies.
    if (_board.Result() == BoardResult::Success || !tile)
        co_return;

    auto& letter = InstantiateAt<TravelingLetterHint>(from, _board.Config.BoardFxContainer, hintTemplate);
    // Added before `TravelTo`, so that the arrival can't be missed. The points for the hint start
    // where the letter came from, not at the tile.
    letter.OnComplete.Add(Bind(this, [this, tile, hintAction, from] {
        RevealTileAndCheckWords(*tile, hintAction);
        const int score = _board.GetHintScore();
        if (score <= 0)
            return;
        auto& points = InstantiateAt<TravelPointsComboParticleController>(
            from, _board.Config.BoardFxContainer, _board.Config.ComboController->TravelPointsParticle());
        points.Animate(_board, score, [](TravelParticleController& finished) { finished.Object().Destroy(); }, true);
    }));
    letter.Setup(*tile, size);
    letter.TravelTo(tile->Center());
}

// Removes the flying letters only; what `HintTile` has claimed and saved for them stays.
void BoardReveals::StopHints() const {
    for (auto* letter : _board.Config.BoardFxContainer->GetAllInChildren<TravelingLetterHint>(Search::WithInactive))
        letter->Object().Destroy();
}

// Letters that show at once.

bool BoardReveals::GiveHintTile() {
    SelectableTiles lists = BuildTilesSelectableByPowerUps();
    Tile* tile = TakeTile(lists);
    if (tile)
        RevealTileAndCheckWords(*tile, HintAction::HintAndReveal);
    return tile;
}

bool BoardReveals::TryRevealTile(Tile& tile) {
    if (!std::ranges::all_of(_revealTileHandlers,
                             [&](const auto& handler) { return handler->IsTryingToRevealTile(tile); }))
        return false;
    RevealTileAndCheckWords(tile, HintAction::HintAndReveal);
    return true;
}

// `Hint` shows just the letter, while `HintAndReveal` also claims the tile and has its words
// checked. A tile that is already revealed skips both, but the board is still notified and saved.
void BoardReveals::RevealTileAndCheckWords(Tile& tile, HintAction hintAction) {
    if (tile.IsLetterRevealed()) {
        // A word got here first.
    } else if (hintAction == HintAction::Hint) {
        tile.RevealLetter();
    } else {
        Claim(tile);
        // Asked before the reveal, while the words still lack this letter. With C and A showing,
        // CAT misses one letter and is found; once the T shows, it misses none and would not be.
        const auto words = _board.Finder().GetWordsForTile(tile, WordConditionMissingLetters(1));
        tile.RevealLetter(); // whatever the checkers will say of the words
        _board.ValidateWords(words, true, true);
        for (const Ref<ICollectible>& collectible : _board.Collectibles().GetAllCollectibles())
            collectible->OnWordCompleted();
    }
    _board.OnTileRevealed();
    _board.UpdateSavedLevelData();
}

// The player picks a tile.

void BoardReveals::StartLetterSelection(Callback<Tile&> onSelected, const SelectableTiles& hiddenTiles) {
    for (const auto& list : hiddenTiles) {
        for (const Ref<Tile>& tile : list) {
            tile->StartLetterSelection(onSelected);
            tile->Object().SetParent(&_board.GameMode().View().TilesFrontLayer());
        }
    }
    OnLetterSelectionStarted();
}

// Being in the front layer is the only record of which tiles were offered, so tiles with another
// parent are passed over. Moving a tile between layers by other means during a selection would
// break this.
void BoardReveals::StopLetterSelection() {
    const GameModeView& view = _board.GameMode().View();
    for (const Ref<Tile>& tile : _board.TileList) {
        if (tile->Object().Parent() != &view.TilesFrontLayer())
            continue;
        tile->StopLetterSelection();
        tile->Object().SetParent(&view.TilesBackLayer());
    }
    OnLetterSelectionStopped();
}

} // namespace Lexmoor
