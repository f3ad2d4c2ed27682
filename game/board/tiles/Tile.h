#pragma once

// A cell of the crossword. It also serves in the rows of the guessing game, and as the sample of a tile in the shop.

#include "game/board/Forward.h"
#include "game/cosmetics/items/CustomItems.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"
#include "engine/ui/input/Handlers.h"

#include <deque>

namespace Lexmoor {

/// On a tile's label: plain while it is only hinted, in the cosmetic's colours once its word is found.
class TileLetterColorController : public Component {
public:
    enum class LetterState { Undefined, Hinted, Filled };

    void Init(const TileGradientColor& filledColor, const Color& hintedColor);
    void Init(const CustomTile& customTile);
    void ShowHinted();
    void ShowFilled();
    void OverrideColors(const Color& color);

    LetterState State() const { return _state; }
    Text& Label() const;

private:
    LetterState _state = LetterState::Undefined;
    TileGradientColor _filledColor;
    Color _hintedColor;
};

class Tile : public Component,
             public ISavedTile,
             public ICustomTilePreview,
             public IBeginDragHandler,
             public IDragHandler,
             public IEndDragHandler {
public:
    using Handler = Callback<Tile&>;

    /// A word or a hint has claimed it: its letter is shown, or on its way.
    bool MarkedForReveal = false;
    Event<Tile&> OnTileRevealed;

    /// Hidden, and without a collectible.
    void Init(BaseBoardController& board, GridPosition position, Handler onTileSelected, const Color& baseColor,
              const Color& hintedLetter, std::shared_ptr<const CustomTile> customization);
    void InitForPreview(const Tile& tile);
    void InitForShowingCustomTile(const CustomTile& item, std::optional<Color> shadow, bool padlock) override;
    /// With its letter.
    void SetSize(float size);
    void OverrideVisuals(const std::shared_ptr<Sprite>& sprite, const Color& letterColor, float customScale);

    GridPosition BoardPosition() const { return _position; }
    BaseBoardController& Board() const;
    /// May be none.
    const CustomTile* Customization() const { return _customization.get(); }
    /// In the world.
    Vector3 Center() const { return GetTransform().Position(); }
    Text& Label() const { return _letter->Label(); }
    const Color& HintedColor() const { return _letterHinted; }
    Image& Background() const;
    CanvasGroup& Group() const;
    SceneObject* FxContainer() const { return _fxContainer; }

    // The tile's letter.
    const std::string& Letter() const;
    void SetLetter(const std::string& letter) override;
    bool IsLetterRevealed() const { return _letter->Object().IsActive(); }
    /// Neither shown nor on its way.
    bool IsHidden() const { return !IsLetterRevealed() && !MarkedForReveal; }
    // At once. A collectible is dropped.
    void ShowLetter();
    void ShowWord() override;
    void HideLetter();
    // In play. A collectible is collected.
    void RevealLetter();
    void RevealWord();
    /// Shows a letter of a guess.
    void FakeRevealLetter(const std::string& letter);
    void AlreadyFound(WordData::WordDirection direction);
    /// Pulses until its letter is shown.
    void Highlight(float initialDelay);

    // What lies on the tile.
    ICollectible* Collectible() const;
    bool HasCollectible() const { return _collectible; }
    /// `NONE` without one.
    CollectibleType GetCollectibleType() const;
    void SpawnCollectible(std::shared_ptr<BaseCollectibleModel> model);
    /// Disables the one it held.
    void UpdateCollectible(ICollectible* collectible);
    void RemoveCollectible();
    /// Lets go of this one, if it holds it, and leaves it as it is.
    void ForgetCollectible(const ICollectible& collectible);
    void CollectCollectible();
    static void SwapCollectible(Tile& first, Tile& second);
    void GiveResource(ResourceType resourceType, std::int64_t amount, CollectibleType collectibleType,
                      bool addTracking) const;

    // In a duel: filled by one player, and then by the other, too.
    void ShowFilled(const Color& color, const CustomTile* customTile, size_t playerIndex);
    void ShowSemiFilled(const Color& color, const CustomTile* customTile, size_t playerIndex);

    // In a row of the guessing game.
    void SetWordSelectedBackgroundVisible(bool isVisible);
    void SetWaitingForInputVisible(bool isVisible);

    // Motions. Those with a result give the seconds until their end.
    /// Sequences of one tile play one after another.
    void LaunchSequence(Tween sequence, Callback<> onComplete = {});
    bool IsAnimating() const { return !_sequences.empty(); }
    void DoRevealScaleAnimation(float delay);
    float AppearScaleAnimation(float delay);
    float DisappearAnimation(float height, float delay);
    float FadeAnimation(float endValue, float duration, float delay, Callback<> endAction = {});

    // The finger.
    void ButtonClicked();
    /// Taps go to `onSelected` for a while.
    void StartLetterSelection(Handler onSelected) { _onPicked = std::move(onSelected); }
    void StopLetterSelection() { _onPicked = nullptr; }
    void SetDragCallbacks(Handler start, Handler hover, Handler end);

    void UpdateTileState(SavedTileInfo& savedInfo) const override;
    void LoadTileState(const SavedTileInfo& savedInfo) override;

    void VisitFields(FieldVisitor& fields) override;
    void OnBeginDrag(PointerData&) override { _onDragStart(*this); }
    void OnDrag(PointerData& pointer) override;
    void OnEndDrag(PointerData&) override { _onDragEnd(*this); }

private:
    static Routine PlaySequences(Ref<Tile> tile);

    void ApplyCustomImages(const CustomTile& item);
    void ShowLockedSample(const CustomTile& item, const std::optional<Color>& shadow);
    void FinalizeTileActivation();
    void StopHighlight();
    void Fill(float seconds);
    void ShowHalvesOf(const std::string& picture);

    Ref<TileLetterColorController> _letter;
    Ref<Image> _background;
    Ref<Image> _filled;
    Ref<SceneObject> _fxContainer;
    // Only the tile of duels and guesses has these.
    Ref<Image> _semiFilledLeft;
    Ref<Image> _semiFilledRight;
    std::vector<Ref<Image>> _bordersLeft;
    std::vector<Ref<Image>> _bordersRight;
    Ref<SceneObject> _wordSelectedBackground;
    Ref<SceneObject> _waitingForInput;

    Ref<BaseBoardController> _board;
    GridPosition _position;
    Ref<ICollectible> _collectible;
    std::shared_ptr<const CustomTile> _customization;
    std::shared_ptr<Sprite> _defaultFilledSprite;
    Color _letterHinted;
    Color _highlightColor;

    std::deque<Tween> _sequences; // the first one plays
    Tween _highlight;
    Tween _shake;
    Handler _onTileSelected;
    Handler _onPicked;
    Handler _onDragStart;
    Handler _onDragHover;
    Handler _onDragEnd;
};

} // namespace Lexmoor
