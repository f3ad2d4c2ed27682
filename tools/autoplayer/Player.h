#pragma once

// Wins levels: swipes the board's words, and elsewhere taps what looks most like the way on. It never leaves a board or
// restarts the game to get out of trouble, so what would stop a person stops it, too.

#include "tools/autoplayer/Mischief.h"
#include "tools/autoplayer/Sight.h"

#include <map>

namespace Lexmoor::Autoplay {

class Referee;

class Player {
public:
    Player(Phone& phone, const Referee& referee, Random& chance, bool isWild);

    /// Until the levels are won.
    void Play();

private:
    void Move();
    void PlayBoard(const BoardSceneController& board);
    void SwipeWord(const BoardSceneController& board);
    void FindWayOn();
    int ReluctanceTo(const Sight::Target& target) const;

    Phone& _phone;
    const Referee& _referee;
    Random& _chance;
    std::optional<Mischief> _mischief;
    /// By path, since the last word.
    std::map<std::string, int> _taps;
    int _looksInVain = 0;
};

} // namespace Lexmoor::Autoplay
