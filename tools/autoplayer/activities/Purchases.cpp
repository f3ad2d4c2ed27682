/*
 * Defines two activities that take the same way through the shop to the payment panel, where one
 * buys and the other cancels, and the error to expect when the test store declines.
 */
#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kPurchase("buys the first thing in the shop",
                         [](Player& player) { player.Tap({"shop_tab", "buy", "payment/panel/buttons/buy"}); });
const Activity kSecondThoughts("doesn't buy it after all",
                               [](Player& player) { player.Tap({"shop_tab", "buy", "payment/panel/buttons/cancel"}); });
/// The payment sheet's "Decline".
const ExpectedError kDeclined("HandlePurchase: The test store says so.");

} // namespace
} // namespace Lexmoor::Autoplay
