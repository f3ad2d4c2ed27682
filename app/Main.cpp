#include "engine/assets/Registry.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/host/FolderLock.h"
#include "engine/host/Host.h"
#include "engine/host/Window.h"
#include "game/bootstrap/RegisterGame.h"
#include "platform/Memory.h"
#include "platform/services/CrashHandler.h"
#include "tools/level_editor/screen/Register.h"

#include <cstdio>
#include <optional>

int main(int argc, char** argv) {
    try {
        const auto options = Engine::LaunchOptions::Parse(argc, argv);
        if (options.wantsHelp) {
            std::fputs(Engine::LaunchOptions::Help(), stdout);
            return 0;
        }
        Engine::Host host(options);
#ifdef LEXMOOR_DEVELOPMENT
        Engine::Application::Current().isDevelopment = true;
#endif
#if !__has_feature(address_sanitizer) // which has handlers of its own
        Engine::CrashHandler::Install();
#endif
        // A player's terminal hears only of what goes wrong.
        Engine::Console::SetQuiet(!options.isHeadless && !Engine::Application::Current().isDevelopment);
        std::optional<Engine::MemoryWatch> memory;
        if (!options.isHeadless)
            memory.emplace();
        Lexmoor::RegisterGame();
        if (options.opensEditor) {
            Lexmoor::LevelEditor::RegisterLevelEditor(Engine::Registry::Current());
            Engine::SceneLoader::Load(Lexmoor::LevelEditor::kScene);
        } else {
            Engine::SceneLoader::Load(0);
        }
        return host.Run() ? 0 : 1;
    } catch (const Engine::ArgumentException& error) {
        std::fprintf(stderr, "%s\nTry --help.\n", error.what());
        return 2;
    } catch (const Engine::FolderInUseException& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    } catch (const Engine::NoWindowException& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    } catch (...) {
        Engine::Console::WriteException(std::current_exception());
        return 1;
    }
}
