#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kEvents("opens the first event", [](Player& player) { player.Tap({"events_tab", "cards"}); });

} // namespace
} // namespace Lexmoor::Autoplay
