#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

/// Until the first visit's tutorial lies over the screen.
constexpr int kFramesForTutorial = 60;

// The questions are won as every board is. What a run gives comes by itself.
const Activity kTrivia("answers five questions", [](Player& player) {
    if (!player.Tap({"TriviaWidget/face"}))
        return;
    player.Device().Wait(kFramesForTutorial);
    player.Tap({"buttons/play"});
});

} // namespace
} // namespace Lexmoor::Autoplay
