#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

// The inbox is closed on the way back to the menu.
const Activity kLetters("collects what letters bring", [](Player& player) {
    if (player.Tap({"friends_tab", "inbox/body/act"}))
        while (player.Tap({"reward/collect"})) {
        }
});

} // namespace
} // namespace Lexmoor::Autoplay
