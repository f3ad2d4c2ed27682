#pragma once

// Refreshes the configuration and the levels that ship with the game from what the designers have saved.

#include "game/model/Forward.h"
#include "tools/level_editor/service/ServiceSettings.h"

#include <filesystem>

namespace Brindle::Network {
class IHttpClient;
}

namespace Lexmoor::LXBuildUtils {

struct LocalConfigUpdater {
    /// One that answers before its `Send` returns.
    Network::IHttpClient& Client;
    LevelEditor::ServiceSettings Settings;
    std::filesystem::path AssetsFolder;
    std::string AppVersion;
    std::string ConfigEnvironment = "stable";
    /// Asked where `ConfigEnvironment` fails, when it is another.
    std::string FallbackConfigEnvironment = "stable";

    /// Ends with an error at the first failure; the files written until then stay.
    void UpdateConfig() const;
};

} // namespace Lexmoor::LXBuildUtils
