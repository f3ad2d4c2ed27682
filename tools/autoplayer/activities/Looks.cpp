#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kLooks("buys a portrait and wears it", [](Player& player) {
    player.Tap({"looks_tab", "avatars", "avatar_dragon", "pay"});
    player.Tap({"looks_tab", "collection_tab", "avatars", "avatar_dragon"});
});

// A wild finger also taps what only levels bring.
const ExpectedError kNotForSale("Unhandled vanity item click");

} // namespace
} // namespace Lexmoor::Autoplay
