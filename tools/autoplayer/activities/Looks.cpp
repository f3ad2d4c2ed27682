#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kLooks("buys a look and wears another one", [](Player& player) {
    player.Tap({"looks_tab", "cell", "pay"});
    player.Tap({"looks_tab", "collection_tab", "cell"});
});

} // namespace
} // namespace Lexmoor::Autoplay
