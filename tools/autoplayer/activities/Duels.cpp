#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

// The words are found on the way back to the menu.
const Activity kDuels("plays a duel", [](Player& player) { player.Tap({"duels_button", "random"}); });

} // namespace
} // namespace Lexmoor::Autoplay
