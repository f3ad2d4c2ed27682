#pragma once

// What outlasts the game's process. It lies in memory that all processes of a run share, so it holds no pointer.

#include "engine/base/Random.h"

#include <array>
#include <atomic>
#include <stdexcept>
#include <string_view>

namespace Lexmoor::Autoplay {

/// Ends the run.
struct Failure : std::runtime_error {
    using runtime_error::runtime_error;
};

/// The player has closed the game, and will open it again.
struct GameClosed {};

/// A text that is cut to fit.
struct ShortText {
    std::array<char, 96> Bytes{};

    ShortText() = default;
    ShortText(std::string_view text) { text.copy(Bytes.data(), Bytes.size() - 1); }
    const char* Text() const { return Bytes.data(); }
};

struct SlowFrame {
    double ProcessorSeconds = 0;
    double Seconds = 0;
    ShortText Where;
};

/// When a player waits for the next level.
enum class Pause { FirstStartOfDay, BetweenLevels };

/// The player's level in one language.
struct Standing {
    ShortText Language;
    int Level = 0;
    /// Its last word was seen on the board, though the player's level doesn't say so yet.
    bool IsSolved = false;
};

struct Record {
    explicit Record(int seed) : Chance(seed) {}

    Engine::Random Chance;
    std::atomic<std::int64_t> Frames = 0;
    double ProcessorSeconds = 0;
    /// The device's clock when the game was last closed.
    std::int64_t UtcTicks = 0;
    int Starts = 0;
    int LevelsWon = 0;
    int LevelsToWin = 0;
    int StartsToday = 0;
    /// Of today's activities.
    int ActivitiesDone = 0;
    std::array<Standing, 8> Standings;
    /// By the economy events; `Books` says of what.
    std::array<std::int64_t, 10> Balances{};
    bool HasBalances = false;
    /// By `Pause`: how often so many popups came unasked; the last also counts what was more.
    std::array<std::array<int, 5>, 2> Interruptions{};
    std::array<std::pair<ShortText, int>, 40> Popups;
    /// The slowest first.
    std::array<SlowFrame, 5> SlowestFrames;
};

} // namespace Lexmoor::Autoplay
