#include "game/bootstrap/RegisterGame.h"
#include "tools/level_editor/screen/Register.h"

#include "engine/assets/Registry.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "platform/program/RunProgram.h"

int main(int argc, char** argv) {
#ifdef LEXMOOR_DEVELOPMENT
    Engine::Application::Current().isDevelopment = true;
#endif
    const Engine::LaunchMode editor{.option = "--level-editor",
                                    .about = "open the level editor in place of the game",
                                    .width = 1600,
                                    .height = 900};
    const auto setUp = [&](const Engine::LaunchOptions& options) {
        Lexmoor::RegisterGame();
        if (options.mode == editor.option) {
            Lexmoor::LevelEditor::RegisterLevelEditor(Engine::Registry::Current());
            Engine::SceneLoader::Load(Lexmoor::LevelEditor::kScene);
        } else {
            Engine::SceneLoader::Load(0);
        }
    };
    return Engine::RunProgram(argc, argv, setUp, {editor});
}
