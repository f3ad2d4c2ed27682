/*
 * Takes a game from its command line to its exit code. Help and the content check return before
 * there is a host; otherwise the host is built, the classes are registered, the first scene is
 * loaded and the host runs. The code is 0 for success, 1 for a failure and 2 for bad arguments.
 */
#include "platform/program/RunProgram.h"

#include "engine/assets/ContentCheck.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/host/FolderLock.h"
#include "engine/host/Host.h"
#include "engine/host/Window.h"
#include "platform/Memory.h"
#include "platform/services/CrashHandler.h"

#include <algorithm>
#include <cstdio>
#include <optional>

namespace Engine {

namespace {

// Turns the fault count into an exit code: three faults print "3 faults." and give 1, none gives
// 0.
int Check() {
    const size_t count = CheckContent().size(); // the console has shown them
    if (count == 0)
        std::puts("All templates, scenes and data assets are sound.");
    else
        std::printf("%zu faults.\n", count);
    return count == 0 ? 0 : 1;
}

void LoadFirstScene(const LaunchOptions& options, const std::vector<LaunchMode>& modes) {
    // Compares each mode's `option` with the one chosen; the first match wins. Without a match, as
    // with an empty list, scene 0 loads.
    const auto mode = std::ranges::find(modes, options.mode, &LaunchMode::option);
    if (mode == modes.end())
        SceneLoader::Load(0);
    else
        SceneLoader::Load(mode->scene);
}

} // namespace

int RunProgram(int argc, char** argv, const std::function<void()>& registerClasses,
               const std::vector<LaunchMode>& modes) {
    try {
        const auto options = LaunchOptions::Parse(argc, argv, modes);
        if (options.wantsHelp) {
            std::fputs(LaunchOptions::Help(modes).c_str(), stdout);
            return 0;
        }
        if (options.wantsCheck) {
            // The check runs without a host, so the folders are set here, before anything looks
            // for content.
            Application::Current().packagedFolder = options.assets;
            Application::Current().frameworkFolder = options.frameworkAssets;
            registerClasses();
            return Check();
        }
        Host host(options);
#if !__has_feature(address_sanitizer) // which has handlers of its own
        CrashHandler::Install();
#endif
        // A player's terminal hears only of what goes wrong.
        Console::SetQuiet(!options.isHeadless && !Application::Current().isDevelopment);
        // Stays empty in a headless run. Declared after the host, it is destroyed before it, and
        // it lives until the run is over.
        std::optional<MemoryWatch> memory;
        if (!options.isHeadless)
            memory.emplace();
        registerClasses();
        LoadFirstScene(options, modes);
        return host.Run() ? 0 : 1;
    } catch (const ArgumentException& error) {
        // Any ArgumentException that gets this far ends here, not only one from parsing. The
        // specific handlers must stand before the catch-all.
        std::fprintf(stderr, "%s\nTry --help.\n", error.what());
        return 2;
    } catch (const FolderInUseException& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    } catch (const NoWindowException& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    } catch (...) {
        Console::WriteException(std::current_exception());
        return 1;
    }
}

} // namespace Engine
