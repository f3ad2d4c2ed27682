#pragma once

// Goes every short way through the game's screens, the shortest first. One that ends the game, logs an error or leads
// to where no way leads back is a fault.

#include "tools/autoplayer/Ways.h"

#include "engine/base/Math.h"

namespace Lexmoor::Autoplay {

class Phone;
class Player;
class Referee;

class Crawler {
public:
    Crawler(Phone& phone, Referee& referee, Player& player, Ways& ways)
        : _phone(phone), _referee(referee), _player(player), _ways(ways) {}

    /// Lists the ways to the places from which all others begin.
    static void Begin(Ways& ways, int taps);

    /// In one start of the game, until the player has changed too much or no way is left.
    void Crawl();

private:
    void Go(const Way& way);
    /// False when it is not there this time.
    bool Take(const std::string& step);
    bool TapOn(const std::string& name);
    void TapBanner();
    void WinBoard();

    /// The longer ones that this one leads to.
    std::vector<Way> WaysOnFrom(const Way& way);
    void FindWayBack();
    void CloseSomething();

    void Tap(Engine::Vector2 point);
    /// Until the screen has offered the same for a while.
    void Settle();

    Phone& _phone;
    Referee& _referee;
    Player& _player;
    Ways& _ways;
};

} // namespace Lexmoor::Autoplay
