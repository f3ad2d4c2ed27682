#pragma once

// Wins levels: swipes the board's words, and elsewhere taps what looks most like the way on. It never leaves a board or
// restarts the game to get out of trouble, so what would stop a person stops it, too. A curious one begins the day with
// all that the game offers besides levels.

#include "tools/autoplayer/Mischief.h"
#include "tools/autoplayer/Sight.h"

#include <map>
#include <set>

namespace Lexmoor::Autoplay {

class Referee;
struct Options;
struct Record;

class Player {
public:
    Player(Phone& phone, Referee& referee, const Options& options, Record& record);

    /// Until the levels are won.
    void Play();

    /// False when level after level is won on the way: a table may hide the button that leads there.
    bool GoToMenu();

    /// One word of an open board, or a tap that leads on.
    void Move();

    // For activities.
    /// One after the other, each once it is there. Names are those of `Sight::Target`, or the end of its path. False
    /// when one never comes.
    bool Tap(std::initializer_list<std::string_view> names);
    Phone& Device() const { return _phone; }

private:
    void DoActivities();
    void PlayBoard(BoardSceneController& board);
    bool TapWhatCalls();
    void SwipeWord(BoardSceneController& board);
    void Swipe(std::span<const Engine::Vector2> way);
    void TypeAnswer(const BoardSceneController& board);
    void FindWayOn();
    int ReluctanceTo(const Sight::Target& target) const;

    Phone& _phone;
    Referee& _referee;
    Record& _record;
    Random& _chance;
    bool _isCurious;
    int _firstActivity;
    std::span<const std::string_view> _waysOn;
    std::optional<Mischief> _mischief;
    /// By path, since the last word.
    std::map<std::string, int> _taps;
    int _looksInVain = 0;
    /// With the levels won by then.
    std::set<std::pair<std::string_view, int>> _answeredCalls;
};

} // namespace Lexmoor::Autoplay
