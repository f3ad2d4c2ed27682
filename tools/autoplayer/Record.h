#pragma once

// What outlasts the game's process. It lies in memory that all processes of a run share, so it holds no pointer.

#include "engine/base/Random.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <optional>
#include <stdexcept>
#include <string>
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

/// Values by name, in the order of their arrival.
template <class Value, size_t Capacity>
class Table {
public:
    struct Row {
        ShortText Name;
        Value Held{};
    };

    Value& operator[](std::string_view name) {
        const auto row = std::ranges::find(*this, name, [](const Row& it) { return std::string_view(it.Name.Text()); });
        if (row != end())
            return row->Held;
        if (_count == Capacity)
            throw Failure("the record has no room for " + std::string(name) + ".");
        _rows[_count] = {ShortText(name), Value()};
        return _rows[_count++].Held;
    }
    void EraseIf(auto isOld) { _count = static_cast<size_t>(std::remove_if(begin(), end(), isOld) - begin()); }

    auto begin() { return _rows.begin(); }
    auto end() { return _rows.begin() + _count; }
    auto begin() const { return _rows.begin(); }
    auto end() const { return _rows.begin() + _count; }

private:
    std::array<Row, Capacity> _rows;
    size_t _count = 0;
};

/// The slowest one of a screen.
struct SlowFrame {
    double ProcessorSeconds = 0;
    double Seconds = 0;
    ShortText Screen;
    std::int64_t Number = 0;
};

/// When a player waits for the next level.
enum class Pause { FirstStartOfDay, BetweenLevels };

/// What one source gave of one kind.
struct Gift {
    int Times = 0;
    /// In coins; boosters at their price.
    std::int64_t Worth = 0;
};

/// The player's level in one language.
struct Standing {
    ShortText Language;
    int Level = 0;
    /// Whether the level's last word was seen on the board, though the player's level doesn't say so yet.
    bool IsSolved = false;
};

/// By the player's document.
struct Wins {
    int Excursion = 0;
    int DailyPuzzles = 0;
    int Duels = 0;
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
    // When the player leaves at a win.
    Wins WinsBefore;
    std::optional<Wins> ExpectedWins;
    bool ComesBackTomorrow = false;
    bool WantsOtherLanguage = false;
    /// What the player owns, by the economy events, from the first balance on.
    bool HasAccounts = false;
    Table<std::int64_t, 500> Accounts;
    /// What the player was given: "gold from map".
    Table<Gift, 300> Gifts;
    /// The orders that the store calls paid; true once the player was given what they bought.
    Table<bool, 80> Orders;
    bool HasLetterWithPrize = false;
    /// In a row, at whose end one was left.
    int DaysWithLetter = 0;
    /// By `Pause`: how often so many popups came unasked; the last also counts what was more.
    std::array<std::array<int, 5>, 2> Interruptions{};
    /// How many levels had so many tutorials.
    std::array<int, 4> Tutorials{};
    Table<int, 100> Popups;
    /// How often each came to the top.
    Table<int, 200> Screens;
    /// The slowest first.
    std::array<SlowFrame, 12> SlowestFrames;
    /// Frames of an open board, by tenths of a millisecond; the last also counts what took longer.
    std::array<int, 500> BoardFrames{};
};

} // namespace Lexmoor::Autoplay
