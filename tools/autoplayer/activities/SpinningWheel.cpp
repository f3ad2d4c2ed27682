/*
 * Spins the free wheel, then again for up to five videos, and then the premium wheel for as long
 * as spinning and collecting succeed.
 */
#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

void ChooseWheel(Player& player, std::string_view tab) {
    constexpr int kUntilItsButtonWorks = 60;
    player.Tap({tab});
    player.Device().Wait(kUntilItsButtonWorks);
}

// False when the steps or the tap that collects the prize fail, which is what ends the loops in
// kSpins.
bool Spin(Player& player, std::initializer_list<std::string_view> steps) {
    constexpr int kFramesOfTurning = 5 * 60;
    if (!player.Tap(steps))
        return false;
    player.Device().Wait(kFramesOfTurning);
    return player.Tap({"prize/buttons/collect"});
}

constexpr int kMostVideos = 5; // a table may allow any number

const Activity kSpins("spins the wheel", [](Player& player) {
    if (!player.Tap({"wheel_button"}))
        return;
    ChooseWheel(player, "free_tab");
    Spin(player, {"spin"});
    // The count is tested before Spin runs, so there is no sixth video; Spin does all the work and
    // the body stays empty.
    for (int videos = 0; videos < kMostVideos && Spin(player, {"watch", "DemoVideo/collect"}); ++videos) {
    }
    ChooseWheel(player, "premium_tab");
    while (Spin(player, {"spin"})) {
    }
});

} // namespace
} // namespace Lexmoor::Autoplay
