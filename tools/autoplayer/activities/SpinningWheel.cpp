#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kSpin("spins the wheel",
                     [](Player& player) { player.Tap({"wheel_button", "spin", "prize/buttons/collect"}); });
const Activity kVideoSpin("spins the wheel for a video", [](Player& player) { player.Tap({"wheel_button", "watch"}); });

} // namespace
} // namespace Lexmoor::Autoplay
