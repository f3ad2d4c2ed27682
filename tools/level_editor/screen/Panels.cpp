/*
 * Draws the workbench as a grid of cells, a list of words and a form for the active collectible,
 * and turns input on them into actions on it. Each panel's Show reads a const workbench and
 * adjusts its controls; changes go the other way, as a function given to Run. Cells and word
 * buttons are reused from one Show to the next, with new ones made at the end of the list and
 * surplus ones destroyed. The collectibles panel must also keep its own filling of the form from
 * counting as an edit.
 */
#include "tools/level_editor/screen/Panels.h"

#include "tools/level_editor/screen/Controls.h"
#include "tools/level_editor/workbench/Workbench.h"

#include "framework/core/utils/Format.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/layout/GridLayout.h"

namespace Lexmoor::LevelEditor {
namespace {

constexpr Color kInvalidWordColor = Rgb(229, 115, 115);
constexpr Color kValidLetterColor = Rgb(220, 220, 220);

// Other leaves the switch by break, so it shares the colour at the end with values that match no
// case.
Color GridColor(CollectibleType type) {
    switch (type) {
    case CollectibleType::Bomb:
        return {0.58f, 0.58f, 0.58f, 1};
    case CollectibleType::Bag:
        return {0.65f, 0.29f, 0.27f, 1};
    case CollectibleType::Gold:
        return {1, 0.99f, 0.32f, 1};
    case CollectibleType::Other:
        break;
    }
    return Rgb(186, 160, 226);
}

bool Covers(const CrossWords& words, Cell cell) {
    for (const CrossWord& word : words)
        for (int i = 0; i < word.Length(); ++i)
            if (word.CellOf(i) == cell)
                return true;
    return false;
}

// The order of the tests sets which colour wins. A collectible hides the state of its letter, and
// a letter where a valid word crosses an invalid one shows as invalid. Letters in neither list
// stay grey.
Color ColorOf(const Workbench& workbench, Cell cell) {
    if (const Collectible* collectible = workbench.Collectibles.TryGetCollectible(cell))
        return GridColor(collectible->Type);
    if (!workbench.Grid().HasLetter(cell))
        return kWhite;
    if (Covers(workbench.Scan().InvalidCrossWords, cell))
        return kInvalidWordColor;
    return Covers(workbench.Scan().ValidCrossWords, cell) ? kGreenColor : kValidLetterColor;
}

// Takes controls off the end, so the rest keep their index. The object is destroyed before its
// reference is dropped. It never adds any; the callers do that while they fill the list.
template <class T>
void Shorten(std::vector<Ref<T>>& controls, std::size_t count) {
    for (; controls.size() > count; controls.pop_back())
        controls.back()->Object().Destroy();
}

} // namespace

void GridPanel::Show(const Workbench& workbench) {
    const LetterGrid& grid = workbench.Grid();
    const int count = grid.Rows() * grid.Columns();
    Shorten(_boardCells, count);
    for (int index = 0; index < count; ++index) {
        // Cells are numbered row by row: with 5 columns, index 7 is row 1, column 2.
        const Cell cell{index / grid.Columns(), index % grid.Columns()};
        // The list is at most one short at this point, because each earlier pass has filled its
        // own place, so adding a single cell is enough.
        if (index == std::ssize(_boardCells))
            AddCell(cell, grid.Columns());
        _boardCells[index]->Show(grid.At(cell), ColorOf(workbench, cell), workbench.Collectibles.Pos() == cell);
    }
}

void GridPanel::AddCell(Cell cell, int columns) {
    _boardGrid->Get<GridLayout>()->SetColumns(columns);
    SceneObject& object = _cellButton->Instantiate(_boardGrid);
    object.SetName(Format("cell_{0}_{1}", cell.Row, cell.Column));
    BoardCellController& controller = *_boardCells.emplace_back(object.Get<BoardCellController>());
    // The handlers run long after this method has returned, so they hold the cell by value.
    controller.Clicked.Add(
        Bind(this, [this, cell] { Run([&](Workbench& workbench) { workbench.CellClicked(cell); }); }));
    controller.Typed.Add(Bind(
        this, [this, cell](char32_t letter) { Run([&](Workbench& workbench) { OnTyped(workbench, cell, letter); }); }));
}

void GridPanel::OnTyped(Workbench& workbench, Cell cell, char32_t letter) {
    workbench.Type(cell, letter);
    // Backspace walks against the writing direction. When writing to the right, a letter typed in
    // row 2, column 3 moves the focus to column 4, and Backspace moves it to column 2.
    const Cell next = Input::WentDown(Key::Backspace) ? cell - _writeStep : cell + _writeStep;
    // At the edge of the board there is no next cell, and the focus stays where it is. The test
    // also guards the index below it.
    if (workbench.Grid().Contains(next))
        _boardCells[next.Row * workbench.Grid().Columns() + next.Column]->Focus();
}

// The step is a distance between cells: column 1 means writing to the right, row 1 downwards.
// OnTyped adds it to the typed cell, so it must be one cell long to skip none.
void GridPanel::SetWriteDirection(Cell step) {
    _writeStep = step;
    ShowChosen(*_rightWriteDirectionButton, step.Column == 1);
    ShowChosen(*_downWriteDirectionButton, step.Row == 1);
}

void GridPanel::MoveBoard(Cell step) {
    Run([&](Workbench& workbench) { workbench.MoveBoard(step); });
}

void GridPanel::VisitFields(FieldVisitor& fields) {
    fields.Required("cellButton", _cellButton);
    fields.Required("boardGrid", _boardGrid);
    fields.Required("rightWriteDirectionButton", _rightWriteDirectionButton);
    fields.Required("downWriteDirectionButton", _downWriteDirectionButton);
    fields.Operation<&GridPanel::SetRightWriteDirection>("SetRightWriteDirection", this);
    fields.Operation<&GridPanel::SetDownWriteDirection>("SetDownWriteDirection", this);
    fields.Operation<&GridPanel::MoveBoardToLeft>("MoveBoardToLeft", this);
    fields.Operation<&GridPanel::MoveBoardToRight>("MoveBoardToRight", this);
    fields.Operation<&GridPanel::MoveBoardToUp>("MoveBoardToUp", this);
    fields.Operation<&GridPanel::MoveBoardToDown>("MoveBoardToDown", this);
}

void WordsPanel::Show(const Workbench& workbench) {
    // Surplus buttons go first; the loop then refills those that remain and makes the missing
    // ones.
    Shorten(_wordButtons, workbench.Candidates().size());
    for (int index = 0; const Candidate& candidate : workbench.Candidates()) {
        if (index == std::ssize(_wordButtons)) {
            _wordButtons.emplace_back(_wordButton->Instantiate(_possibleWords).Get<WordButtonController>());
            // A button remembers its place in the list, not its word. When the candidates change,
            // the button is shown with the new word of that place, and a click toggles that one.
            _wordButtons.back()->Clicked.Add(
                Bind(this, [this, index] { Run([&](Workbench& edited) { edited.ToggleWord(index); }); }));
        }
        _wordButtons[index++]->Show(candidate);
    }
    // Taken once, so the four labels describe the same state.
    const WordStats stats = workbench.Stats();
    _numBoardWordsLabel->SetText(std::to_string(stats.NumBoardWords));
    _avgFreqLabel->SetText(FrequencyText(stats.AvgFreq));
    _mainFreqLabel->SetText(FrequencyText(stats.MainFreq));
    _lowestFreqLabel->SetText(FrequencyText(stats.LowestFreq));
}

void WordsPanel::VisitFields(FieldVisitor& fields) {
    fields.Required("wordButton", _wordButton);
    fields.Required("possibleWords", _possibleWords);
    fields.Required("numBoardWordsLabel", _numBoardWordsLabel);
    fields.Required("avgFreqLabel", _avgFreqLabel);
    fields.Required("mainFreqLabel", _mainFreqLabel);
    fields.Required("lowestFreqLabel", _lowestFreqLabel);
}

void CollectiblesPanel::OnCreate() {
    // Builds a listener for either number field. The setter is passed as a member pointer and
    // copied into the listener, since onNumber itself is gone once OnCreate returns.
    const auto onNumber = [this](void (CollectiblesController::*set)(int)) {
        return Bind(this, [this, set](const std::string& text) {
            if (!text.empty()) // on the way from one number to another
                Edit([&](Workbench& workbench) { (workbench.Collectibles.*set)(ToInt(text)); });
        });
    };
    _inputTries->changed.Add(onNumber(&CollectiblesController::SetTries));
    _inputQuantity->changed.Add(onNumber(&CollectiblesController::SetRewardQuantity));
    // The option's index is used as the BagType value, and Show casts it back, so the dropdown's
    // options must stand in the order of the enum.
    _dropdownRewardType->changed.Add(Bind(this, [this](int option) {
        Edit([&](Workbench& workbench) { workbench.Collectibles.SetBagType(static_cast<BagType>(option)); });
    }));
}

// While Show fills the form, its change events end here. Passed on, they would write the values
// back as edits, and each edit would bring another Show.
void CollectiblesPanel::Edit(const Action& action) {
    if (!_isShowing)
        Run(action);
}

void CollectiblesPanel::PlaceBomb() {
    Run([](Workbench& workbench) {
        workbench.Collectibles.Place(CollectibleType::Bomb);
        // Active can be null even after Place, so it is tested before its tries are read.
        if (const Collectible* bomb = workbench.Collectibles.Active(); bomb && bomb->Tries == 0)
            workbench.AppendLogText("A bomb with 0 tries goes off after the first word");
    });
}

void CollectiblesPanel::PlaceBag() {
    Run([](Workbench& workbench) { workbench.Collectibles.Place(CollectibleType::Bag); });
}

void CollectiblesPanel::Delete() {
    Run([](Workbench& workbench) { workbench.Collectibles.Delete(); });
}

void CollectiblesPanel::Show(const Workbench& workbench) {
    const Collectible* active = workbench.Collectibles.Active();
    const bool isBag = active && active->Type == CollectibleType::Bag;
    ShowChosen(*_bombButton, active && !isBag);
    ShowChosen(*_bagButton, isBag);
    _deleteButton->SetActive(active && workbench.Collectibles.CanDelete(active->Type));
    _optionTries->SetActive(active != nullptr);
    _optionReward->SetActive(isBag);
    // With nothing active there are no values to read. The fields keep their old text, but the
    // options around them have just been hidden.
    if (!active)
        return;
    // Covers exactly the three setters whose listeners lead to Edit. It must be lowered again
    // afterwards, or the designer's own changes would be ignored.
    _isShowing = true;
    _inputTries->SetText(std::to_string(active->Tries));
    _inputQuantity->SetText(std::to_string(active->RewardQuantity));
    _dropdownRewardType->SetValue(static_cast<int>(active->Bag));
    _isShowing = false;
}

void CollectiblesPanel::VisitFields(FieldVisitor& fields) {
    fields.Required("bombButton", _bombButton);
    fields.Required("bagButton", _bagButton);
    fields.Required("deleteButton", _deleteButton);
    fields.Required("optionTries", _optionTries);
    fields.Required("optionReward", _optionReward);
    fields.Required("inputTries", _inputTries);
    fields.Required("inputQuantity", _inputQuantity);
    fields.Required("dropdownRewardType", _dropdownRewardType);
    // Buttons find these methods by the given names. The inputs and the dropdown are not listed as
    // operations because OnCreate listens to them directly.
    fields.Operation<&CollectiblesPanel::PlaceBomb>("PlaceBomb", this);
    fields.Operation<&CollectiblesPanel::PlaceBag>("PlaceBag", this);
    fields.Operation<&CollectiblesPanel::Delete>("Delete", this);
}

} // namespace Lexmoor::LevelEditor
