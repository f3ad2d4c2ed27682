#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Player.h"

#include "engine/base/Clock.h"

namespace Lexmoor::Autoplay {
namespace {

constexpr int kFramesOfSearch = 10 * 60;
/// Online the search takes real time, as much as all the rest of a day.
constexpr int kDaysBetween = 5;

bool IsDayForDuels() { return Clock::Current().UtcTicks() / (86'400 * 10'000'000ll) % kDaysBetween == 0; }

// The words are found on the way back to the menu.
const Activity kDuels("plays a duel", [](Player& player) {
    if (IsDayForDuels() && player.Tap({"duels_button", "random"}))
        player.Device().Wait(kFramesOfSearch);
});

} // namespace
} // namespace Lexmoor::Autoplay
