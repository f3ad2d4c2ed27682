#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kTrivia("answers five questions",
                       [](Player& player) { player.Tap({"TriviaWidget/face", "buttons/play"}); });

} // namespace
} // namespace Lexmoor::Autoplay
