#pragma once

#include "engine/host/LaunchOptions.h"

namespace Lexmoor::Autoplay {

/// What the command line asks for; `Help` explains each.
struct Options {
    int Levels = 1; // each day
    int Days = 1;
    int FirstLevel = 1; // of a new player
    int Seed = 1;
    int TapsToCrawl = 0;
    std::string Language = "en";
    std::filesystem::path Screenshots;
    bool IsWild = false;
    bool IsCurious = false;
    bool IsHurried = false;
    bool BearsErrors = false;
    bool SavesOften = false;
    bool LeavesAtWins = false;
    bool DiesAtWins = false;
    bool IsVerbose = false;
    /// The player may leave the game.
    bool MayLeave() const { return IsWild || TapsToCrawl > 0; }
    /// Whatever else was given is the game's.
    Engine::LaunchOptions Game;

    /// Raises an `ArgumentException` that names the option it does not understand.
    static Options Parse(int argc, const char* const* argv);
    static const char* Help();
};

} // namespace Lexmoor::Autoplay
