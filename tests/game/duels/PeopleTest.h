#pragma once

// Duels against people, with the real server between them.

#include "tests/game/OnlineTest.h"
#include "tests/game/duels/DuelTest.h"
#include "tests/support/Duelist.h"

#include "framework/backend/grpc/Clients.h"

#include "BR/Rpc/Cindral/ping_service.pb.h"

namespace Tests {

using namespace Lexmoor;

inline constexpr const char* kTable = "language_english_v3";

class PeopleTest : public DuelSteps<OnlineTest> {
protected:
    PeopleTest() {
        server.Value(std::string("REPLACE INTO sections VALUES ('master', '") + kTable + "', 'multiplayer', '" +
                     kLevels + "')");
        GivePlayerAtLevel(60);
        GivePlayer(R"({"name": "Ann", "multiplayer": {"game_count": 5}, "tutorial_popups_history":
            {"visited_tutorial_popups": [{"id": "id_multiplayer_tutorial_popup"}]}})");
        SaveGivenPlayer();
        BindToo([](auto& container) { container.template Bind<IShop>({}, 100).ToInstance(&ClosedShop::Instance()); });
    }
};

/// Ben, the opponent, has no game.
class BenTest : public PeopleTest {
protected:
    void Begin() {
        Launch();
        Service<MultiplayerModel>().CollectiblesEnabled = false;
        OpenLobby();
    }
    Notification PlayUntilBenHears() {
        Notification next;
        PlayUntil([&] {
            if (next.Notification_case() == 0)
                next = ben.Next(0);
            return next.Notification_case() != 0;
        });
        return next;
    }
    /// Which a new match announces twice.
    void ExpectPlayerLeft(Notification news) {
        if (news.has_competitive_player_left_before_enter_notification())
            news = ben.Next();
        EXPECT_TRUE(news.match_finished_notification().opponent_left());
    }
    std::string Started() { return PlayUntilBenHears().match_started_notification().match_data().match_id(); }
    /// The player and Ben look for an opponent. Returns the match's id.
    std::string Meet() {
        Play("tap random\nwait FriendlyMatchPopup");
        EXPECT_EQ(ben.Join(kTable), "ok");
        return Started();
    }

    /// Ben and the server live in the game's time, so frames need none of the real one. Now and then one awaits an
    /// answer: by then all is here that was said before.
    void WaitForOthers() override {
        constexpr int kFramesAhead = 8;
        const auto* pings = Brindle::FindService<GRPC::PingServiceClient>();
        if (pings && Clock::Current().FrameCount() % kFramesAhead == 0)
            pings->PingAsync({}).Then([](const auto& answer) { answer.Error(); }); // the server may be away
        GameLoop::WaitForOthers(0);
    }

    ServerClient others{server};
    Duelist ben{others, 7};
};

} // namespace Tests
