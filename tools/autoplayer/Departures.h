#pragma once

// Leaves the game at the last word of a level of any mode, or within the seconds after it, and sees that the win counts
// all the same. Some come back on the next day, or choose another puzzle language first.

#include "tools/autoplayer/Record.h"

namespace Lexmoor {
class BaseBoardController;
}

namespace Lexmoor::Autoplay {

struct Options;

class Departures {
public:
    Departures(const Options& options, Record& record) : _options(options), _record(record) {}

    /// Raises a `GameClosed`, or kills the whole run.
    void WatchBoard(const BaseBoardController& board);
    /// Once the game is loaded: raises a `Failure` when a win has been lost.
    void CheckWins();

private:
    void Leave();

    const Options& _options;
    Record& _record;
    bool _hasChecked = false;
    bool _wasWon = true;
    /// Until the player leaves; none while they stay.
    int _framesLeft = -1;
    /// What has to be counted once they are back.
    Wins _expected;
};

} // namespace Lexmoor::Autoplay
