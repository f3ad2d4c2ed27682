/*
 * Splits the screen into panels that draw a workbench and hand edits back to it. State flows down
 * through `Show`, and changes flow up as an `Action` given to `Run`. Because a run ends in a fresh
 * `Show`, a panel need not update its siblings itself.
 */
#pragma once

// The parts of the editor's screen that show the workbench.

#include "tools/level_editor/levels/Collectible.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <functional>
#include <memory>

namespace Engine {
class Button;
class Dropdown;
class InputField;
class Template;
class Text;
} // namespace Engine

namespace Lexmoor::LevelEditor {

class BoardCellController;
class WordButtonController;
class Workbench;

// `Run` is empty until the screen sets it, and calling an empty `std::function` throws
// `std::bad_function_call`, so no edit may start before that.
class WorkbenchPanel : public Component {
public:
    using Action = std::function<void(Workbench&)>;

    /// Set by the screen: runs the action and shows all panels anew.
    std::function<void(const Action&)> Run;

    // The workbench is const here, so that drawing can't change it; an edit needs the mutable
    // reference that an `Action` receives.
    virtual void Show(const Workbench& workbench) = 0;
};

class GridPanel : public WorkbenchPanel {
public:
    void Show(const Workbench& workbench) override;

    // Steps are written as row, then column: {0, 1} stays in the row and goes one column right,
    // {1, 0} goes one row down.
    void SetRightWriteDirection() { SetWriteDirection({0, 1}); }
    void SetDownWriteDirection() { SetWriteDirection({1, 0}); }
    void MoveBoardToLeft() { MoveBoard({0, -1}); }
    void MoveBoardToRight() { MoveBoard({0, 1}); }
    void MoveBoardToUp() { MoveBoard({-1, 0}); }
    void MoveBoardToDown() { MoveBoard({1, 0}); }

    // Gives typing a direction from the start, before either direction button has been pressed.
    void OnStart() override { SetRightWriteDirection(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void AddCell(Cell cell, int columns);
    void OnTyped(Workbench& workbench, Cell cell, char32_t letter);
    void SetWriteDirection(Cell step);
    void MoveBoard(Cell step);

    std::shared_ptr<Template> _cellButton;
    Ref<SceneObject> _boardGrid;
    Ref<Button> _rightWriteDirectionButton;
    Ref<Button> _downWriteDirectionButton;
    std::vector<Ref<BoardCellController>> _boardCells; // row by row
    Cell _writeStep;
};

/// The candidate words, and the figures of the selected ones.
class WordsPanel : public WorkbenchPanel {
public:
    void Show(const Workbench& workbench) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<Template> _wordButton;
    Ref<SceneObject> _possibleWords;
    Ref<Text> _numBoardWordsLabel;
    Ref<Text> _avgFreqLabel;
    Ref<Text> _mainFreqLabel;
    Ref<Text> _lowestFreqLabel;
    std::vector<Ref<WordButtonController>> _wordButtons;
};

class CollectiblesPanel : public WorkbenchPanel {
public:
    void Show(const Workbench& workbench) override;

    void PlaceBomb();
    void PlaceBag();
    void Delete();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Edit(const Action& action);

    Ref<Button> _bombButton;
    Ref<Button> _bagButton;
    Ref<SceneObject> _deleteButton;
    Ref<SceneObject> _optionTries;
    Ref<SceneObject> _optionReward;
    Ref<InputField> _inputTries;
    Ref<InputField> _inputQuantity;
    Ref<Dropdown> _dropdownRewardType;
    bool _isShowing = false;
};

} // namespace Lexmoor::LevelEditor
