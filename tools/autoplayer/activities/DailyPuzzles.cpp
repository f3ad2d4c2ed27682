#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

// What it opens is won before the next activity.
const Activity kPuzzle("plays the daily puzzle", [](Player& player) { player.Tap({"calendar_button", "today/play"}); });

const Activity kPostcards("opens a postcard", [](Player& player) {
    if (player.Tap({"calendar_button", "footer/ready"}))
        player.Tap({"collect"});
});

} // namespace
} // namespace Lexmoor::Autoplay
