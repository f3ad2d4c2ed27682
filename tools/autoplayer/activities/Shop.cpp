#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kShop("takes what is free in the shop",
                     [](Player& player) { player.Tap({"shop_tab", "free", "collect"}); });

// Offline there is nothing to sell.
const ExpectedError kNoProducts("No pack products configured in shop");

} // namespace
} // namespace Lexmoor::Autoplay
