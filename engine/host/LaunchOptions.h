#pragma once

// What the command line asks for.

#include "engine/base/Application.h"
#include "engine/base/Network.h"

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

/// Another way to open a program than to play, in a window of its own size.
struct LaunchMode {
    std::string option;
    std::string about;
    std::string scene; // the first, in place of the game's own
    int width = 0;
    int height = 0;
};

struct LaunchOptions {
    bool isHeadless = false;
    /// The option of the program's mode that was asked for; empty to play.
    std::string mode;
    /// Ends after so many frames; none plays until the player leaves.
    std::optional<int> frames;
    int width = 540;
    int height = 960;
    bool hasOwnSize = false;          // named on the command line, and kept on a desktop that is too small
    int notch = 0;                    // pixels that the device covers at the top
    std::filesystem::path screenshot; // of the last frame
    std::filesystem::path input;      // a scripted play-through
    std::filesystem::path data;       // the player's files; empty for the usual folder
    std::filesystem::path assets = Application::Current().packagedFolder;
    std::filesystem::path frameworkAssets = Application::Current().frameworkFolder;
    std::string openUrl;
    std::optional<std::int64_t> utcTicks; // the device's clock at the start
    std::filesystem::path clock;          // a file that it is kept in, for a server that follows it
    /// Without a window only a server that is named is dialled: others on this machine may be somebody else's.
    ServerOptions server;

    /// Raises an `ArgumentException` that names the option it does not understand.
    static LaunchOptions Parse(int argc, const char* const* argv, const std::vector<LaunchMode>& modes = {});
    static std::string Help(const std::vector<LaunchMode>& modes);

    bool wantsHelp = false;
    bool wantsCheck = false; // of the content, in place of playing
};

} // namespace Engine
