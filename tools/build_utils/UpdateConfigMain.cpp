// Brings the built-in configuration and levels in line with the configuration manager.

#include "tools/build_utils/LocalConfigUpdater.h"

#include "framework/backend/http/HttpClients.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"

#include <cstdio>

// Returns 0 after a complete update, 2 for arguments it can't use and 1 when anything was thrown.
int main(int argc, char** argv) {
    using namespace Lexmoor;
    // An argument that begins with a dash, such as "--help", prints the usage instead of being
    // taken for a folder.
    if (argc > 2 || (argc == 2 && argv[1][0] == '-')) {
        std::fputs("update_config [ASSETS_FOLDER]\n\n"
                   "Replaces the built-in configuration and levels with those of the configuration manager.\n"
                   "It needs LEXMOOR_EDITOR_TOKEN; tools/level_editor/README.md has the other settings.\n",
                   stderr);
        return 2;
    }
    try {
        Network::ImmediateWebRequestHttpClient client;
        const Application& application = Application::Current();
        // Without an argument the packaged folder of the application itself is updated.
        const std::filesystem::path assets = argc == 2 ? argv[1] : application.packagedFolder;
        // The settings are read inside the try block, so an exception from there also ends as a
        // message and exit code 1.
        LXBuildUtils::LocalConfigUpdater{client, LevelEditor::ServiceSettings::FromEnvironment(), assets,
                                         application.version}
            .UpdateConfig();
        std::printf("The configuration and the levels in %s are up to date.\n", assets.c_str());
        return 0;
    } catch (...) {
        std::fprintf(stderr, "%s\n", MessageOf(std::current_exception()).c_str());
        return 1;
    }
}
