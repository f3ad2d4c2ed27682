/*
 * Opens the achievements and taps on claims until a tap finds none.
 */
#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kAchievements("claims achievements", [](Player& player) {
    player.Tap({"achievements"});
    while (player.Tap({"claim"})) {
    }
});

} // namespace
} // namespace Lexmoor::Autoplay
