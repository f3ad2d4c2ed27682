/*
 * Defines an activity that taps through the piggy bank's popup to the payment panel's buy button.
 */
#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kPiggyBank("opens the piggy bank", [](Player& player) {
    player.Tap({"piggy_button", "PiggyBankPopup/buy", "payment/panel/buttons/buy"});
});

} // namespace
} // namespace Lexmoor::Autoplay
