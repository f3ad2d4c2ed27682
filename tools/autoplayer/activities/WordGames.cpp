#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

// What they open is played as every board is, on the way back to the menu.
const Activity kWordRow("guesses a word in WordRow", [](Player& player) { player.Tap({"play", "WordRowWidget"}); });
const Activity kDailyGrammar("plays the daily quiz",
                             [](Player& player) { player.Tap({"DailyGrammarButton", "panel/play"}); });

} // namespace
} // namespace Lexmoor::Autoplay
