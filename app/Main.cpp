/*
 * Starts the game, or the level editor when its option is on the command line, by handing both to
 * one runner.
 */
#include "game/bootstrap/RegisterGame.h"
#include "tools/level_editor/screen/Register.h"

#include "engine/assets/Registry.h"
#include "engine/base/Application.h"
#include "platform/program/RunProgram.h"

int main(int argc, char** argv) {
#ifdef LEXMOOR_DEVELOPMENT
    Engine::Application::Current().isDevelopment = true;
#endif
    const Engine::LaunchMode editor{.option = "--level-editor",
                                    .about = "open the level editor in place of the game",
                                    .scene = Lexmoor::LevelEditor::kScene,
                                    .width = 1600,
                                    .height = 900};
    // Handed over as a function, so the runner chooses when to call it; the editor's classes are
    // registered after the game's.
    const auto registerClasses = [] {
        Lexmoor::RegisterGame();
        Lexmoor::LevelEditor::RegisterLevelEditor(Engine::Registry::Current());
    };
    return Engine::RunProgram(argc, argv, registerClasses, {editor});
}
