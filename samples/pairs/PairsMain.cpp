/*
 * Describes the application, with its names, asset folder, icon and background, before
 * `RunProgram` takes over with `RegisterPairs` as the hook for the game's own types.
 */
#include "samples/pairs/Register.h"

#include "engine/base/Application.h"
#include "platform/program/RunProgram.h"

int main(int argc, char** argv) {
    auto& application = Engine::Application::Current();
    application.name = "Pairs";
    application.identifier = "com.lexmoor.pairs";
    application.folderName = "pairs";
    application.packagedFolder = "samples/pairs/assets";
    application.icon = "cards/star";
    application.background = {0.12f, 0.44f, 0.33f, 1};
    return Engine::RunProgram(argc, argv, Pairs::RegisterPairs);
}
