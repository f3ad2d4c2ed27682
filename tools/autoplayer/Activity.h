#pragma once

// What a curious player does once a day besides winning levels. Each feature lists its own, from a file in
// `activities/`:
//
//     const Activity kWheel("spins the wheel", [](Player& player) { player.Tap({"wheel_button", "spin"}); });
//     const ExpectedError kNoTicket("The player has no ticket");
//
// An activity begins in the menu, and the player finds back there: through popups, and by winning what is on a board.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Lexmoor::Autoplay {

class Player;

struct Activity {
    Activity(std::string name, std::function<void(Player&)> action);

    /// In the order of their names.
    static const std::vector<const Activity*>& All();

    std::string Name;
    std::function<void(Player&)> Do;
};

/// What the game logs as an error though the player did nothing unusual. Any other ends the run.
struct ExpectedError {
    /// A piece of it.
    explicit ExpectedError(std::string text);

    static bool Holds(std::string_view error);
};

} // namespace Lexmoor::Autoplay
