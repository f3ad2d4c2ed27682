// The board's hints: which tiles they may take, and how a letter gets there.

#include "engine/base/Random.h"
#include "framework/core/collections/ListExtensions.h"
#include "game/board/collectibles/ICollectible.h"
#include "game/board/combos/ComboController.h"
#include "game/board/flights/TravelParticleController.h"
#include "game/board/flights/TravelingElements.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/tiles/Tile.h"
#include "game/model/config/ConfigModel.h"
#include "game/ui/parts/SmallComponents.h"

namespace Lexmoor {
namespace {

/// Any of the earliest letters that are still hidden; none when there is none.
Tile* TakeTile(BaseBoardController::SelectableTiles& lists) {
    // Takes from the first list that still has a hidden tile, so no second letter is picked while
    // a first one is left. The pick stays in its list; a later call on the same lists drops it
    // once it no longer reports itself hidden. That also covers a tile listed twice because two
    // words cross on it.
    for (auto& list : lists) {
        std::erase_if(list, [](const Ref<Tile>& tile) { return !tile || !tile->IsHidden(); });
        if (!list.empty())
            return Random::Shared().Pick(list);
    }
    return nullptr;
}

} // namespace

// The same handler object is kept once, and a repeated registration changes nothing.
void BaseBoardController::RegisterRevealHandler(std::shared_ptr<RevealTileHandler> handler) {
    if (std::ranges::count(_revealTileHandlers, handler) == 0)
        Collections::AddSorted(_revealTileHandlers, std::move(handler), &RevealTileHandler::Order);
}

BaseBoardController::SelectableTiles BaseBoardController::BuildTilesSelectableByPowerUps() const {
    // List `i` gathers the letters at place `i` of all open words. Open words of 3 and 5 letters
    // with no tile refused give five lists, the first three with two tiles and the last two with
    // one. A tile where words cross is entered once for each of them.
    SelectableTiles lists;
    for (const WordData* word : OpenWords()) {
        const auto tiles = GetWordTiles(*word);
        for (size_t i = 0; i < tiles.size(); ++i) {
            // One refusal keeps the tile out; with no handlers registered, each tile is let in.
            if (!std::ranges::all_of(_revealTileHandlers, [&](const auto& handler) {
                    return handler->CanUsePowerUpSelectOnTile(*tiles[i]);
                }))
                continue;
            // Grows only as far as a tile needs, so refused tiles can leave an empty list in
            // between, which `TakeTile` skips.
            lists.resize(std::max(lists.size(), i + 1));
            lists[i].push_back(tiles[i]);
        }
    }
    return lists;
}

bool BaseBoardController::HintPowerUp(SceneObject& origin) { return HintSeveral(origin, 1, HintAction::HintAndReveal); }

bool BaseBoardController::SuperHintPowerUp(SceneObject& origin) {
    // Clamped before it turns into a `size_t`: a configured -1 would otherwise become a huge
    // count.
    return HintSeveral(origin, std::max(0, _globals.GetGlobal<int>("super_hint_max_letter")),
                       HintAction::HintAndReveal);
}

bool BaseBoardController::HintAllLetters(SceneObject& origin) {
    return HintSeveral(origin, BuildTilesSelectableByPowerUps().size(), HintAction::Hint);
}

bool BaseBoardController::HintSeveral(SceneObject& origin, size_t count, HintAction hintAction) {
    // Refused before the view is told to pause, so a false result means that nothing was started.
    // True means that the hint is under way, not that a letter has landed.
    if (count == 0 || BuildTilesSelectableByPowerUps().empty())
        return false;
    _gameMode->View().InitiatePauseHintTilePowerUp(
        Bind(this, [this, origin = Ref(&origin), count, hintAction](float delay) {
            // Built anew, since the view decides when this runs and tiles may have been revealed
            // since the check above.
            SelectableTiles lists = BuildTilesSelectableByPowerUps();
            // When the tiles run out, the remaining rounds do nothing. With a delay of 0.5 and 0.1
            // between letters, the third letter leaves at 0.7.
            for (size_t i = 0; i < count; ++i)
                if (Tile* tile = TakeTile(lists))
                    HintTile(*tile, *origin, delay + Config.SecondsBetweenLettersReveal * static_cast<float>(i),
                             hintAction);
        }));
    return true;
}

void BaseBoardController::HintTileFromLetterSelection(Tile& tile, SceneObject& origin, float delay) {
    HintTile(tile, origin, delay, HintAction::HintAndReveal, Config.TravelingLetterForLetterSelection);
}

void BaseBoardController::HintTile(Tile& tile, SceneObject& origin, float delay, HintAction hintAction,
                                   std::shared_ptr<Template> hintTemplate) {
    // Set before the save and before the flight, so the tile is already claimed while its letter
    // is in the air.
    tile.MarkedForReveal = true;
    UpdateSavedLevelData(); // it is the player's, also if they leave before it lands
    // Without a template of its own, a hint flies with the usual one from the configuration.
    StartRoutine(
        FlyHint(&tile, &origin, delay, hintAction, hintTemplate ? hintTemplate : Config.TravelingLetterHintTemplate));
}

Routine BaseBoardController::FlyHint(Ref<Tile> tile, Ref<SceneObject> origin, float delay, HintAction hintAction,
                                     std::shared_ptr<Template> hintTemplate) {
    // Place and size are read before the wait, so the flight does not need `origin` afterwards,
    // even if it has moved by then.
    const Vector3 from = origin->GetTransform().Position();
    const Vector2 size = origin->GetTransform().GetRect().Size();
    if (delay > 0)
        co_await Seconds(delay);
    // Checked after the wait, because the board can be won during it; a hint that has not yet left
    // is then dropped.
    if (_result == BoardResult::Success)
        co_return;

    auto& letter = InstantiateAt<TravelingLetterHint>(from, Config.BoardFxContainer, hintTemplate);
    // The tile is revealed only on landing. The points, if a hint earns any, then start from where
    // the hint started and not from the tile.
    letter.OnComplete.Add(Bind(this, [this, tile, hintAction, from] {
        RevealTileAndCheckWords(*tile, hintAction);
        if (GetHintScore() <= 0)
            return;
        auto& points = InstantiateAt<TravelPointsComboParticleController>(
            from, Config.BoardFxContainer, Config.ComboController->TravelPointsParticle());
        points.Animate(
            *this, GetHintScore(), [](TravelParticleController& finished) { finished.Object().Destroy(); }, true);
    }));
    letter.Setup(*tile, size);
    letter.TravelTo(tile->Center());
}

void BaseBoardController::ClearFxContainer() const {
    // Removes the hint letters alone, inactive ones included; other effects in the container stay.
    for (auto* letter : Config.BoardFxContainer->GetAllInChildren<TravelingLetterHint>(Search::WithInactive))
        letter->Object().Destroy();
}

bool BaseBoardController::GiveHintTile() {
    // Picks as the hint power-up does, but reveals at once, without pause or flight.
    SelectableTiles lists = BuildTilesSelectableByPowerUps();
    Tile* tile = TakeTile(lists);
    if (tile)
        RevealTileAndCheckWords(*tile, HintAction::HintAndReveal);
    return tile;
}

bool BaseBoardController::TryRevealTile(Tile& tile) {
    // Each handler has to agree. The first refusal ends the round, so the handlers after it are
    // not asked.
    if (!std::ranges::all_of(_revealTileHandlers,
                             [&](const auto& handler) { return handler->IsTryingToRevealTile(tile); }))
        return false;
    RevealTileAndCheckWords(tile, HintAction::HintAndReveal);
    return true;
}

void BaseBoardController::RevealTileAndCheckWords(Tile& tile, HintAction hintAction) {
    // A tile revealed while the hint was flying is not revealed again, yet the notice and the save
    // at the end still run.
    if (tile.IsLetterRevealed()) {
        // A word got here first.
    } else if (hintAction == HintAction::Hint) {
        // A plain hint shows the letter and validates no word.
        tile.RevealLetter();
    } else {
        // The words must be looked up while this tile is still hidden: it is their one missing
        // letter, and after the reveal they would miss none.
        const auto words = _finder.GetWordsForTile(tile, WordConditionMissingLetters(1));
        OnPowerupCompleteWords(words, tile);
        tile.RevealLetter(); // whatever the checkers will say of the words
        CompletingByPowerUp = true;
        ValidateWords(words, true);
        CompletingByPowerUp = false;
        for (const Ref<ICollectible>& collectible : GetAllCollectibles())
            collectible->OnWordCompleted();
    }
    OnTileRevealed();
    UpdateSavedLevelData();
}

void BaseBoardController::StartLetterSelection(Callback<Tile&> onSelected, const SelectableTiles& hiddenTiles) {
    // Moving the tiles to the front layer lifts them above the darkening, and it is also the mark
    // by which `StopLetterSelection` finds them again.
    for (const auto& list : hiddenTiles) {
        for (const Ref<Tile>& tile : list) {
            tile->StartLetterSelection(onSelected);
            tile->Object().SetParent(&_gameMode->View().TilesFrontLayer());
        }
    }
    OnLetterSelectionStarted();
}

void BaseBoardController::StopLetterSelection() {
    const GameModeView& view = _gameMode->View();
    for (const Ref<Tile>& tile : TileList) {
        // The parent is the only record of which tiles took part, so a tile moved to another layer
        // during the selection would not be stopped here.
        if (tile->Object().Parent() != &view.TilesFrontLayer())
            continue;
        tile->StopLetterSelection();
        tile->Object().SetParent(&view.TilesBackLayer());
    }
    OnLetterSelectionStopped();
}

} // namespace Lexmoor
