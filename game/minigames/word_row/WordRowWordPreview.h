/*
 * Joins a scrolled set of tiles to an on-screen keyboard and keeps the state of the row being
 * typed: its index, a cursor and the preview tiles. Letters come in and go out through the
 * overrides of IWordRowPreview, while the other public methods serve the code that runs the board.
 * Tiles and keys take their looks from one list of visuals, an entry of which names the letter
 * state it is for.
 */
#pragma once

// The rows of guesses and the keyboard beneath them.

#include "game/board/Forward.h"
#include "game/minigames/word_row/TextKeyboard.h"
#include "game/minigames/word_row/WordRowGuess.h"

#include "engine/animation/Tween.h"
#include "engine/base/Math.h"
#include "engine/ui/controls/ScrollView.h"

namespace Lexmoor {

/// How a letter of that state looks, in its row and on its key.
struct WordRowLetterStateVisuals {
    WordRowLetterState State = WordRowLetterState::NotUsed;
    Color FontColor;
    std::shared_ptr<Sprite> TileBackground;
    // The neutral factor: an entry that sets nothing here leaves the size of the tile alone.
    float TileScale = 1;
    Color KeyboardFontColor;
    std::shared_ptr<Sprite> KeyboardKeyBackground;
    std::shared_ptr<Sprite> KeyboardKeyPressedBackground;

    void VisitFields(FieldVisitor& fields);
};

class WordRowWordPreview : public Component, public IWordRowPreview {
public:
    static constexpr const char* kTemplate = "word_row/WordRowBoard";

    // The fields start without a board, so this must come before any call that needs one.
    void Init(BaseBoardController& board);

    // The row that is typed into. Tiles of its own lie over it, until the next one is opened.
    void SelectWord(int indexWord);
    void ClearAllPreviewTile();
    int PreviewWordIdx() const { return _previewWordIdx; }
    // The live list, not a copy. Don't loop over it across calls that change the preview tiles.
    const std::vector<Ref<Tile>>& PreviewTiles() const { return _previewTiles; }
    void SetTileSize(float size);
    int TileSeparation() const { return _tileSeparation; }
    /// No key is taken meanwhile.
    void SetInAnimation(bool isInAnimation) { _isInAnimation = isInAnimation; }

    // Returns a reference, so there must be something to return for a state without an entry too.
    const WordRowLetterStateVisuals& VisualsOf(WordRowLetterState state) const;
    void RevealTile(Tile& tile, const std::string& letter, WordRowLetterState state) const;
    void SetKeyboardButtonState(TextKeyboardKeyButton& key, WordRowLetterState state) const;

    // The return type is qualified because this method has the name of the type and hides it
    // inside the class.
    Lexmoor::TextKeyboard& TextKeyboard() const { return *_keyboard; }
    /// What the first rows must fit into.
    SceneObject& BoardContainer() const { return _scroll->Object(); }
    SceneObject& TilesContainer() const { return *_scroll->Content(); }
    SceneObject& BoostersContainer() const { return *_boostersContainer; }
    const std::shared_ptr<Template>& TravelHintTemplate() const { return _travelHintTemplate; }
    const std::string& EndLevelPopupTemplate() const { return _endLevelPopupTemplate; }

    bool IsInAnimation() const override { return _isInAnimation; }
    void AddLetterAtPos(const std::string& letter, int index) override;
    void SelectTileAtPos(int index) override;
    void RemoveLastLetter() override;
    std::string CheckPreviewTileIsActive(int index) const override;

    void VisitFields(FieldVisitor& fields) override;

private:
    void ScrollTo(int row);
    void EmptyTile(int index);

    Ref<ScrollView> _scroll;
    Ref<Lexmoor::TextKeyboard> _keyboard;
    Ref<SceneObject> _boostersContainer;
    Ref<SceneObject> _boardTextPosition;
    std::vector<WordRowLetterStateVisuals> _letterStateVisuals;
    int _tileSeparation = 12;
    std::shared_ptr<Template> _travelHintTemplate;
    std::string _endLevelPopupTemplate;

    Ref<BaseBoardController> _board;
    std::vector<Ref<Tile>> _previewTiles;
    int _cursor = 0;
    int _previewWordIdx = 0;
    // Whoever sets this for an animation must also clear it, or keys stay refused.
    bool _isInAnimation = false;
    Tween _scrolling;
};

} // namespace Lexmoor
