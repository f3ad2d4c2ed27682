#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

constexpr int kFramesOfSearch = 10 * 60;

// The words are found on the way back to the menu.
const Activity kDuels("plays a duel", [](Player& player) {
    if (player.Tap({"duels_button", "random"}))
        player.Device().Wait(kFramesOfSearch);
});

} // namespace
} // namespace Lexmoor::Autoplay
