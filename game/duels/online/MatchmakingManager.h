#pragma once

#include "game/duels/match/MatchInfo.h"

#include "engine/base/Network.h"
#include "engine/base/Routine.h"
#include "engine/base/Task.h"

#include <optional>

namespace lexmoor::rpc {
class MultiPlayer_Notification;
}

namespace Lexmoor {

class FriendlyMatchPopupController;

/// Finds an opponent for the lobby: a person when the server knows one, else a bot. There is always a match.
class MatchmakingManager : public EngineObject {
public:
    ~MatchmakingManager() override { Leave(); }

    /// Opens the popup and, once the countdown is over, the board. Does nothing while a search runs.
    void StartMatchmaking(bool againstBot);
    /// The player doesn't want to any more.
    void Leave();

private:
    /// Whatever comes before the server has answered the join is meant for an earlier search.
    enum class State { Idle, Joining, Searching, Found };

    void OpenPopup();
    void Join();
    void AskServer();
    void OnNotification(const lexmoor::rpc::MultiPlayer_Notification& notification);
    void OnNotificationError();
    void PlayWithBot(bool isForced);
    void LeaveQueue();
    void OnPlayerAway();
    void OnPlayerBack();
    Routine WaitAndShowBot();
    /// The popup shows who was found, and counts down.
    void ShowOpponent();
    void StartMatch();
    void Reset();

    State _state = State::Idle;
    MatchInfoPtr _match;
    std::vector<Subscription> _news;
    Ref<FriendlyMatchPopupController> _popup;
    CancellationSource _joining;
    RoutineHandle _botWait;
    /// While the server may look for somebody.
    std::optional<SharedTime> _queue;
    /// A search has ended while this one was joining.
    bool _hasEarlyNews = false;
    bool _isOpponentShown = false;
};

} // namespace Lexmoor
