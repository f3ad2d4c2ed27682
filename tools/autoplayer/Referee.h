#pragma once

// Watches every frame of one start of the game, counts the levels, and raises a `Failure` at what must never happen.

#include "game/board/Forward.h"
#include "tools/autoplayer/Books.h"
#include "tools/autoplayer/Departures.h"
#include "tools/autoplayer/Interruptions.h"
#include "tools/autoplayer/Saves.h"

#include "engine/base/Event.h"

#include <mutex>

namespace Lexmoor::Autoplay {

struct Options;
struct Record;
struct Standing;

class Referee {
public:
    Referee(const Options& options, Record& record);

    void WatchFrame();

    bool IsLoaded() const { return _isLoaded; }
    /// The game is loaded, and the levels are won.
    bool IsOver() const;
    /// While the player does what the game offers besides levels.
    void SetOccupied(bool isOccupied) { _interruptions.SetOccupied(isOccupied); }
    void ExpectPopup(bool isExpecting) { _interruptions.ExpectPopup(isExpecting); }
    /// The player did something worth while besides words.
    void RenewPatience() { _framesWithoutProgress = 0; }
    /// Since the start, or since a word was found or a level won.
    int FramesWithoutProgress() const { return _framesWithoutProgress; }
    /// Empty while the game has logged none.
    std::string FirstError() const;

private:
    void ListenToGame();
    void TellBalance(const PlayerModel& player);
    void WatchLevel(const PlayerModel& player);
    void WatchBoard(const PlayerModel& player);
    Standing& StandingOf(const PlayerModel& player);

    const Options& _options;
    Record& _record;
    Books _books;
    Interruptions _interruptions;
    Saves _saves;
    Departures _departures;
    bool _isListening = false;
    bool _isLoaded = false;
    int _framesWithoutProgress = 0;
    size_t _wordsFound = 0;
    int _levelOnBoard = 0; // as it was while its wheel took words
    bool _wasWon = false;
    std::string _screen;
    std::string _balance;
    mutable std::mutex _mutex; // errors are logged on any thread
    std::string _firstError;
    Subscription _console;
};

} // namespace Lexmoor::Autoplay
