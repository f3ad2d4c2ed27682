/*
 * Earns the shop's free gifts, with one activity for each kind and one helper that repeats its
 * steps.
 */
#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

/// As often as it is offered, which may be without end.
void EarnGifts(Player& player, std::initializer_list<std::string_view> steps) {
    // The first is in frames, the second limits the rounds.
    constexpr int kUntilThePageRests = 60, kMostGifts = 10;
    player.Tap({"shop_tab"});
    player.Device().Wait(kUntilThePageRests);
    // Ends early at the first round whose steps can't all be tapped; without the free offers
    // nothing is tried.
    if (player.Tap({"free"}))
        for (int gifts = 0; gifts < kMostGifts && player.Tap(steps); ++gifts) {
        }
}

const Activity kVideo("watches a video for coins",
                      [](Player& player) { EarnGifts(player, {"video/go", "DemoVideo/collect"}); });
const Activity kSurvey("answers a survey for an hour without adverts", [](Player& player) {
    EarnGifts(player, {"survey/go", "first/yes", "second/no", "third/yes", "DemoSurvey/panel/collect"});
});
const Activity kAudio("listens to an advert for coins", [](Player& player) { EarnGifts(player, {"audio/go"}); });

} // namespace
} // namespace Lexmoor::Autoplay
