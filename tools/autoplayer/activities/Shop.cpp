#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kShop("takes what is free in the shop",
                     [](Player& player) { player.Tap({"shop_tab", "free", "collect"}); });

} // namespace
} // namespace Lexmoor::Autoplay
