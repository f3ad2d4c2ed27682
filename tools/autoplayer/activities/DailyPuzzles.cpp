#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

// What they open is won before the next activity.
const Activity kPuzzle("plays the daily puzzle", [](Player& player) { player.Tap({"calendar_button", "today/play"}); });
const Activity kPastPuzzle("buys an earlier puzzle",
                           [](Player& player) { player.Tap({"calendar_button", "days/day", "panel/pay"}); });

const Activity kPostcards("looks at a postcard", [](Player& player) { player.Tap({"calendar_button", "sticker"}); });

} // namespace
} // namespace Lexmoor::Autoplay
