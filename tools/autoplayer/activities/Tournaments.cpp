#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Player.h"

namespace Lexmoor::Autoplay {
namespace {

const Activity kExcursion("wins a level of the excursion", [](Player& player) {
    player.Tap({"events_tab", "LevelEventCard/open", "EventsPopup/panel/play", "safe_area/play"});
});

// When it is over, this pays the prize.
const Activity kTournament("looks at the tournament's ranking",
                           [](Player& player) { player.Tap({"events_tab", "TournamentEventCard/open"}); });

// The server may be down.
const ExpectedError kNoRanking("NiceErrorPopup: Brindle.GRPC.RpcException: failed to connect to all addresses");

} // namespace
} // namespace Lexmoor::Autoplay
