#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kEvents("plays the first event", [](Player& player) {
    // The cat eats by itself; a full cage is a bingo, whose lit numbers want to be marked.
    if (player.Tap({"events_tab", "EventFeatureCard/open", "card/start", "first/select", "selection/play"}))
        while (player.Tap({"BingoCardNumber"})) {
        }
});

} // namespace
} // namespace Lexmoor::Autoplay
