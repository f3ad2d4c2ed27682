/*
 * Declares the component that holds references to the screen's controls and owns the state they
 * edit. That state sits in a nested struct that is only named here, so files including this header
 * don't pull in the workbench, the network client or the dictionaries. Actions reach it through
 * three small templates that all end in Run.
 */
#pragma once

// The editor's screen. Its buttons name the actions of the workbench and of the import and export controller; after
// each one the whole screen is brought in line with them.

#include "game/Forward.h"

#include "engine/scene/Component.h"

#include <functional>
#include <memory>

namespace Engine {
class Dropdown;
class InputField;
class ScrollView;
class Slider;
class Text;
} // namespace Engine

namespace Lexmoor::LevelEditor {

class LevelEditorImportExportController;
class Workbench;
class WorkbenchPanel;

class LevelEditorController : public Component {
public:
    // Constructor and destructor are only declared, as Editor is incomplete here and unique_ptr
    // could not delete it.
    LevelEditorController();
    ~LevelEditorController() override;

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    struct Editor;

    // The templates are defined in the source file, which is enough because they are private and
    // used only there.
    template <void (Workbench::*Action)()>
    void Edit();
    template <void (Workbench::*Action)()>
    void ReplaceBoard();
    template <void (LevelEditorImportExportController::*Action)()>
    void Manage();
    void Run(const std::function<void()>& action);
    Routine FollowOperation();

    void LinkControls();
    void OnLanguageChanged(int languageId);
    bool MayClose();
    void Show();
    Routine ScrollLogToEnd();

    // Null until OnStart has run; the private methods use it without checking.
    std::unique_ptr<Editor> _editor;
    // Tells Run whether a routine is already advancing an operation.
    RoutineHandle _following;

    std::vector<Ref<WorkbenchPanel>> _panels;
    Ref<Dropdown> _langDropdown;
    Ref<InputField> _inputWord;
    Ref<InputField> _inputNumLetters;
    Ref<InputField> _inputMainFreqLimit;
    Ref<InputField> _inputNumWords;
    Ref<InputField> _inputFreqLimit;
    Ref<Slider> _squareShapeSlider;
    Ref<Slider> _smallBoardSlider;
    Ref<Slider> _intersectionsSlider;
    Ref<InputField> _inputBoardId;
    Ref<InputField> _inputFromLevel;
    Ref<InputField> _inputToLevel;
    Ref<InputField> _inputBranch;
    // Active only while the import and export controller offers to redo the grid.
    Ref<SceneObject> _redoGrid;
    Ref<InputField> _logText;
    Ref<ScrollView> _logScroll;
    Ref<Slider> _progressBar;
    Ref<Text> _progressMessage;
};

} // namespace Lexmoor::LevelEditor
