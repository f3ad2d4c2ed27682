#pragma once

// Letters that show before their word is found: hinted ones fly to their tiles, others the player picks.

#include "game/board/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/base/Routine.h"

#include <memory>
#include <vector>

namespace Lexmoor {

/// With the words that the letter completes, or only the letter.
enum class HintAction { HintAndReveal, Hint };

enum class RevealHandlerOrder { CLASSIC, BLOCKEK_TILE, PYRAMID, WHACK_A_MOLE };

/// May forbid a tile to be revealed.
class RevealTileHandler {
public:
    explicit RevealTileHandler(RevealHandlerOrder order) : Order(order) {}
    virtual ~RevealTileHandler() = default;

    virtual bool IsTryingToRevealTile(const Tile& tile) const = 0;
    virtual bool CanUsePowerUpSelectOnTile(const Tile& tile) const = 0;

    const RevealHandlerOrder Order;
};

/// Keeps power-ups away from bombs, squirrels and extra points.
class ClassicRevealHandler : public RevealTileHandler {
public:
    ClassicRevealHandler() : RevealTileHandler(RevealHandlerOrder::CLASSIC) {}

    bool IsTryingToRevealTile(const Tile& tile) const override;
    bool CanUsePowerUpSelectOnTile(const Tile& tile) const override;
};

class BoardReveals : public EngineObject {
public:
    /// Of the open words' tiles, the first letters in the first list, the second ones in the second, and so on.
    using SelectableTiles = std::vector<std::vector<Ref<Tile>>>;

    explicit BoardReveals(BaseBoardController& board);

    Event<> OnLetterSelectionStarted;
    Event<> OnLetterSelectionStopped;

    /// The tiles that hints and power-ups may take.
    SelectableTiles BuildTilesSelectableByPowerUps() const;

    // Letters fly from `origin`.
    /// One after the other, drawn when they leave. False when there is no tile to hint.
    bool HintLetters(SceneObject& origin, size_t count, HintAction hintAction = HintAction::HintAndReveal);
    bool HintAllLetters(SceneObject& origin);
    void HintTile(Tile& tile, SceneObject& origin, float delay, HintAction hintAction,
                  std::shared_ptr<Template> hintTemplate = {});
    void HintTileFromLetterSelection(Tile& tile, SceneObject& origin, float delay);
    /// Takes back what is still flying.
    void StopHints() const;

    // At once.
    bool GiveHintTile();
    void RevealTileAndCheckWords(Tile& tile, HintAction hintAction);
    /// When every reveal handler agrees.
    bool TryRevealTile(Tile& tile);

    /// The player picks one of the tiles.
    void StartLetterSelection(Callback<Tile&> onSelected, const SelectableTiles& hiddenTiles);
    void StopLetterSelection();

    void RegisterRevealHandler(std::shared_ptr<RevealTileHandler> handler);
    void UnregisterRevealHandler(const std::shared_ptr<RevealTileHandler>& handler) {
        std::erase(_revealTileHandlers, handler);
    }

private:
    Routine FlyHint(Ref<Tile> tile, Ref<SceneObject> origin, float delay, HintAction hintAction,
                    std::shared_ptr<Template> hintTemplate);

    BaseBoardController& _board;
    std::vector<std::shared_ptr<RevealTileHandler>> _revealTileHandlers;
};

} // namespace Lexmoor
