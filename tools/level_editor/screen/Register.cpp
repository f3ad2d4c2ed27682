/*
 * Makes the editor's controller, panels and small controls known to the engine's registry, each
 * under a name of its own.
 */
#include "tools/level_editor/screen/Register.h"

#include "tools/level_editor/screen/Controls.h"
#include "tools/level_editor/screen/LevelEditorController.h"
#include "tools/level_editor/screen/Panels.h"

#include "engine/assets/Registry.h"

namespace Lexmoor::LevelEditor {

void RegisterLevelEditor(Registry& registry) {
    // The names are separate from the C++ types: `GridPanel` goes by "LevelEditorGridPanel", so
    // renaming a class leaves its registered name as it was.
    registry.Add<LevelEditorController>("LevelEditorController");
    registry.Add<GridPanel>("LevelEditorGridPanel");
    registry.Add<WordsPanel>("LevelEditorWordsPanel");
    registry.Add<CollectiblesPanel>("LevelEditorCollectiblesPanel");
    registry.Add<BoardCellController>("BoardCellController");
    registry.Add<WordButtonController>("WordButtonController");
    registry.Add<ToggleColorController>("ToggleColorController");
}

} // namespace Lexmoor::LevelEditor
