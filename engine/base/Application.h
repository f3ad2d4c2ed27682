#pragma once

// Facts about the running program that the host fills in before anything else runs, and its few wishes to the host.

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <filesystem>
#include <string>

namespace Engine {

struct Application {
    std::string name = "Lexmoor";
    std::string identifier = "com.lexmoor.game";
    std::string version = "1.0.0";
    /// The player's folder is called so, among those of other programs.
    std::string folderName = "lexmoor";
    /// The window's picture, and what lies behind all scenes.
    std::string icon = "art/lexmoor";
    Color background{0.18f, 0.15f, 0.31f, 1};
    /// How the program was opened, when through an address; else empty.
    std::string launchUrl;
    /// The player's files; private to the user.
    std::filesystem::path persistentFolder;
    /// What ships with the game; read only.
    std::filesystem::path packagedFolder = "assets";
    /// What the framework brings for every game, behind the game's own content. Without one, empty.
    std::filesystem::path frameworkFolder = "framework/assets";
    bool isDevelopment = false;
    /// Frames per second that the host aims at.
    int targetFrameRate = 60;
    /// Set by `Quit`: the host ends after this frame.
    bool isQuitting = false;

    void Quit() { isQuitting = true; }

    /// Raised by the host: true when the program goes to the background, false when it is back.
    Event<bool> paused;
    /// Raised by the host: true when the window has the focus.
    Event<bool> focused;
    Event<> lowMemory;
    /// Raised once before any scene object is destroyed.
    Event<> quitting;

    static Application& Current();
};

} // namespace Engine
