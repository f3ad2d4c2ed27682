// The session began offline, and the server answers pings by now: what needs a login stays closed, and says so.

#include "game/duels/lobby/MultiplayerLobbyController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/OnlineTest.h"
#include "tests/support/ServerClient.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"

#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using Connectivity::ConnectivityStatus;

class OfflineSessionTest : public Tests::OnlineTest {
protected:
    void SetUp() override {
        GivePlayer(R"({"name": "Ann", "multiplayer": {"game_count": 5},
            "tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_multiplayer_tutorial_popup"}]}})");
        GivePlayerAtLevel(60);
        SaveGivenPlayer();
        // One login fails while the server stays up. That is how the session comes to be offline
        // although pings are answered.
        server.SetFaults(R"([{"method": "Login", "times": 1, "error": {"unavailableError": {}}}])");
        Open();
        PlayUntil([] { return FindService<GameModel>() != nullptr && IsShown("SagaMapPage"); });
        Settle();
        // Without this wait the button could be closed merely because the server seemed away, and
        // the test would show nothing about the missing login.
        PlayUntil([] {
            return Service<Connectivity::IConnectivityWatcher>().Connectivity() == ConnectivityStatus::Connected;
        });
        // The precondition of the tests here: the connection is back, but it has not turned the
        // session into an online one.
        ASSERT_FALSE(IsOnline());
    }
};

TEST_F(OfflineSessionTest, NobodyCanBeChallenged) {
    PushAlone(MultiplayerLobbyController::kTemplate);
    PlayFor(5);
    // The button is looked up in the lobby pushed above, and it has to be there, but closed to
    // taps.
    EXPECT_FALSE(FindByPath("MultiplayerLobby/friends").at(0)->Get<Button>()->IsInteractable());
}

} // namespace
} // namespace Lexmoor
