/*
 * Shows the open row of guesses while letters are typed, and gives tiles and keys their looks once
 * they are judged. SelectWord lays a preview tile over each board tile of a row and puts the
 * cursor on the first. The keyboard then writes, selects and removes letters by index. Preview
 * tiles belong to the open row only and are destroyed when another row is selected. Init must come
 * first, since the board it stores is used by SelectWord and ScrollTo.
 */
#include "game/minigames/word_row/WordRowWordPreview.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/messages/TextFeedback.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

constexpr float kScrollSeconds = 0.3f;

} // namespace

// One entry serves two places for the same state: RevealTile reads the tile's part,
// SetKeyboardButtonState the key's.
void WordRowLetterStateVisuals::VisitFields(FieldVisitor& fields) {
    fields.Field("state", State);
    fields.Field("fontColor", FontColor);
    fields.Field("tile", TileBackground);
    fields.Field("tileScale", TileScale);
    fields.Field("keyFontColor", KeyboardFontColor);
    fields.Field("key", KeyboardKeyBackground);
    fields.Field("pressedKey", KeyboardKeyPressedBackground);
}

void WordRowWordPreview::Init(BaseBoardController& board) {
    _board = &board;
    BoardTextFeedbackController& feedback = board.BoardScene().TextFeedback();
    feedback.SetFeedbackControllerParent(*_boardTextPosition, false);
    feedback.ShowTooShortMsg = true;
    _keyboard->SetPreview(this);
}

// The open row.

void WordRowWordPreview::SelectWord(int indexWord) {
    ClearAllPreviewTile();
    // Selecting the same row again rebuilds its tiles but doesn't scroll.
    if (std::exchange(_previewWordIdx, indexWord) != indexWord)
        ScrollTo(indexWord);
    for (const Ref<Tile>& tile : _board->TileBoard.at(static_cast<size_t>(indexWord))) {
        Tile& typed = *_board->Config.TileTemplate->Instantiate(&tile->Object()).Get<Tile>();
        // The copy is a child of the board tile, so a zero position and the same width make it
        // cover that tile.
        typed.GetTransform().SetAnchoredPosition({});
        typed.SetSize(tile->GetTransform().Width());
        typed.InitForPreview(*tile);
        _previewTiles.emplace_back(&typed);
    }
    _cursor = 0;
    _previewTiles.at(0)->SetWaitingForInputVisible(true);
    _isInAnimation = false;
}

void WordRowWordPreview::ScrollTo(int row) {
    // Position 1 is the first row and 0 the last: with 6 rows, row 2 scrolls to 1 - 2/5 = 0.6.
    // Counting at least 2 rows keeps the divisor from becoming 0 on a board with a single row.
    const auto last = static_cast<float>(std::max<size_t>(_board->TileBoard.size(), 2) - 1);
    // An earlier scroll may still be running, and both would then set the position.
    _scrolling.Kill();
    _scrolling = Tween::Value([this] { return _scroll->Position(Axis::Vertical); },
                              [this](float position) { _scroll->SetPosition(Axis::Vertical, position); },
                              1 - static_cast<float>(row) / last, kScrollSeconds)
                     .SetOwner(this);
}

void WordRowWordPreview::ClearAllPreviewTile() {
    // The list is emptied before the tiles are destroyed, so it doesn't hold on to any of them.
    // Those already gone are skipped.
    for (const Ref<Tile>& tile : std::exchange(_previewTiles, {}))
        if (tile)
            tile->Object().Destroy();
}

void WordRowWordPreview::SetTileSize(float size) {
    for (const Ref<Tile>& tile : _previewTiles)
        if (tile) // a won row has taken them with it
            tile->SetSize(size);
}

// For the keyboard.

void WordRowWordPreview::AddLetterAtPos(const std::string& letter, int index) {
    // Writing a letter leaves the cursor where it is; SelectTileAtPos moves it. An index outside
    // the row throws.
    Tile& tile = *_previewTiles.at(static_cast<size_t>(index));
    tile.FakeRevealLetter(letter);
    tile.SetWordSelectedBackgroundVisible(true);
    tile.SetWaitingForInputVisible(false);
}

void WordRowWordPreview::SelectTileAtPos(int index) {
    _previewTiles.at(static_cast<size_t>(_cursor))->SetWaitingForInputVisible(false);
    _cursor = index;
    _previewTiles.at(static_cast<size_t>(_cursor))->SetWaitingForInputVisible(true);
}

void WordRowWordPreview::RemoveLastLetter() {
    // Stopping at the first tile also keeps the cursor from going below 0.
    if (_cursor == 0)
        return;
    // Asked before a tile is emptied, as that could change the answer. With HOU typed in a row of
    // 5, the cursor waits on tile 3: that tile loses its mark, tile 2 loses the U and becomes the
    // waiting one. In a full row the cursor is still on the last letter, so only that tile is
    // emptied and the cursor stays.
    const bool isFull = _keyboard->AreAllLettersFilled();
    EmptyTile(_cursor);
    if (!isFull)
        EmptyTile(--_cursor);
    _previewTiles[static_cast<size_t>(_cursor)]->SetWaitingForInputVisible(true);
}

void WordRowWordPreview::EmptyTile(int index) {
    Tile& tile = *_previewTiles.at(static_cast<size_t>(index));
    tile.HideLetter();
    tile.SetWordSelectedBackgroundVisible(true);
    tile.SetWaitingForInputVisible(false);
}

std::string WordRowWordPreview::CheckPreviewTileIsActive(int index) const {
    const auto place = static_cast<size_t>(index);
    // Despite the name, this returns the letter itself, or an empty text for a hidden tile. An
    // index outside the row, even a negative one, which turns into a huge size_t, gives the empty
    // text too.
    return place < _previewTiles.size() && !_previewTiles[place]->IsHidden() ? _previewTiles[place]->Letter() : "";
}

// The looks.

const WordRowLetterStateVisuals& WordRowWordPreview::VisualsOf(WordRowLetterState state) const {
    const auto visuals = std::ranges::find(_letterStateVisuals, state, &WordRowLetterStateVisuals::State);
    // A state without an entry in "looks" throws here instead of leaving a tile or key with its
    // former look. If a state is listed twice, the first entry counts.
    if (visuals == _letterStateVisuals.end())
        throw InvalidOperationException("The rows of guesses have no look for " + EnumName(state) + ".");
    return *visuals;
}

void WordRowWordPreview::RevealTile(Tile& tile, const std::string& letter, WordRowLetterState state) const {
    // Looked up before the tile is touched, so a missing look doesn't leave it half changed.
    const WordRowLetterStateVisuals& visuals = VisualsOf(state);
    tile.FakeRevealLetter(letter);
    tile.OverrideVisuals(visuals.TileBackground, visuals.FontColor, visuals.TileScale);
}

void WordRowWordPreview::SetKeyboardButtonState(TextKeyboardKeyButton& key, WordRowLetterState state) const {
    const WordRowLetterStateVisuals& visuals = VisualsOf(state);
    key.OverrideVisuals(visuals.KeyboardFontColor, visuals.KeyboardKeyBackground, visuals.KeyboardKeyPressedBackground);
}

void WordRowWordPreview::VisitFields(FieldVisitor& fields) {
    fields.Required("rows", _scroll);
    fields.Required("keyboard", _keyboard);
    fields.Required("boosters", _boostersContainer);
    fields.Required("feedback", _boardTextPosition);
    fields.Required("looks", _letterStateVisuals);
    fields.Field("tileSeparation", _tileSeparation);
    fields.Required("travelHint", _travelHintTemplate);
    fields.Required("endLevelPopup", _endLevelPopupTemplate);
}

} // namespace Lexmoor
