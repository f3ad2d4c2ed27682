/*
 * Runs one search for an opponent at a time, from the lobby's request to the opening of the board.
 * A search goes from Idle through Joining and Searching to Found, and Reset brings it back to
 * Idle. Server answers, notifications and the app's pausing all arrive as callbacks, and the state
 * decides which of them still count. A timeout or an error leads to PlayWithBot, so the popup ends
 * up with an opponent anyway. The popup and the search share one MatchInfo and may become ready in
 * either order.
 */
#include "game/duels/online/MatchmakingManager.h"

#include "game/duels/friends/FriendlyMatchPopupController.h"
#include "game/duels/match/MultiplayerTracking.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/duels/online/OnlineMatch.h"
#include "game/model/config/GameModel.h"

#include "framework/dependency/Service.h"

#include "engine/base/Application.h"
#include "engine/scene/World.h"

#include "Lexmoor/Rpc/multiplayer_service.pb.h"

namespace Lexmoor {

void MatchmakingManager::StartMatchmaking(bool againstBot) {
    if (_state != State::Idle)
        return;
    // Set before anything is asked, since PlayWithBot does nothing unless the state is Joining or
    // Searching.
    _state = State::Joining;
    _match = std::make_shared<MatchInfo>();
    auto& service = Service<MultiplayerService>();
    // Subscribed before the join is sent, so that no news falls in between. Reset ends the
    // subscriptions by clearing _news.
    _news.push_back(service.NotificationReceived.Subscribe(Bind<&MatchmakingManager::OnNotification>(this)));
    _news.push_back(
        service.NotificationError.Subscribe(Bind(this, [this](const PlatformError&) { OnNotificationError(); })));
    _news.push_back(Application::Current().paused.Subscribe(
        Bind(this, [this](bool isAway) { isAway ? OnPlayerAway() : OnPlayerBack(); })));
    OpenPopup();
    if (againstBot)
        PlayWithBot(true);
    else
        Join();
}

void MatchmakingManager::OpenPopup() {
    // The popup may arrive late. If the search has ended by then it is dismissed at once, and if
    // an opponent has been found it goes straight to the countdown.
    FriendlyMatchPopupController::SpawnPopup(Bind(this, [this](FriendlyMatchPopupController& popup) {
        if (!_match)
            return popup.Dismiss();
        _popup = &popup;
        popup.OnCancelMatch = Bind<&MatchmakingManager::Leave>(this);
        popup.OnStartMatch = Bind<&MatchmakingManager::StartMatch>(this);
        popup.Init(_match, FriendlyMatchPopupController::PopupState::MATCHMAKING);
        if (_isOpponentShown)
            ShowOpponent();
    }));
}

void MatchmakingManager::Join() {
    // Tracking sits here and not in AskServer, which runs again for the same search after a pause
    // or early news.
    const auto& player = Service<PlayerMultiplayerModel>();
    MultiplayerTracking::TrackLookForGame(player.IsChestActive(), player.VictoriesAchievedForChest,
                                          player.VictoriesObjectiveForChest);
    AskServer();
}

void MatchmakingManager::AskServer() {
    // From here on LeaveQueue has something to take back, even before the server answers.
    _queue.emplace();
    const auto onAnswer = [this](const PlatformError* error) {
        if (error)
            return PlayWithBot(false);
        // A notification error may have brought in a bot while the answer was under way.
        if (_state != State::Joining)
            return;
        // Set before the repeat below, whose own answer then finds Searching and returns above, so
        // it doesn't ask forever.
        _state = State::Searching;
        if (_hasEarlyNews) // perhaps of this search, which then is over; the server goes on with one that isn't
            AskServer();
    };
    Service<MultiplayerService>().JoinCompetitive(Service<GameModel>().CampaignLanguage()->Config, Bind(this, onAnswer),
                                                  _joining.Token());
}

void MatchmakingManager::OnNotification(const lexmoor::rpc::MultiPlayer_Notification& notification) {
    // Taken before the opponent may be replaced just below, so the later test still sees how
    // things stood when the news came.
    const bool hasOpponent = _state == State::Found && !_match->IsBot();
    if (hasOpponent && notification.has_competitive_player_left_before_enter_notification())
        _match->ReplaceOpponentWithBot();
    // Noted but not acted on: the answer to the join decides what to do about it.
    if (_state == State::Joining)
        _hasEarlyNews |=
            notification.has_competitive_timeout_notification() || notification.has_match_started_notification();
    // Unlike the other bad news, this ends the search without a bot. The popup goes first, because
    // Reset clears _popup.
    if ((hasOpponent || _state == State::Searching) && notification.has_competitive_player_left_notification()) {
        if (_popup)
            _popup->Dismiss();
        return Reset();
    }
    if (_state != State::Searching)
        return;
    if (notification.has_competitive_timeout_notification()) {
        MultiplayerTracking::TrackTimeoutLookForGame();
        PlayWithBot(false);
    } else if (notification.has_match_started_notification()) {
        if (!OnlineMatch::Begin(*_match, notification.match_started_notification().match_data()))
            return PlayWithBot(false);
        _state = State::Found;
        // The server has paired the player, so the queue is forgotten without sending
        // LeaveCompetitive.
        _queue.reset();
        ShowOpponent();
    }
}

/// The server has forgotten this player.
void MatchmakingManager::OnNotificationError() {
    // A person already found is replaced within the same match, and the countdown goes on. In the
    // other states PlayWithBot decides whether there is anything left to do.
    if (_state == State::Found && !_match->IsBot())
        _match->ReplaceOpponentWithBot();
    else
        PlayWithBot(false);
}

void MatchmakingManager::PlayWithBot(bool isForced) {
    // Errors, timeouts and failed starts may each ask for a bot; the first one wins, and a found
    // opponent isn't overwritten.
    if (_state != State::Joining && _state != State::Searching)
        return;
    _state = State::Found;
    LeaveQueue();
    _match->PlayWithBot(isForced);
    _botWait = World::Current().StartRoutine(WaitAndShowBot());
}

Routine MatchmakingManager::WaitAndShowBot() {
    // Until then the popup still shows the search. Reset stops this wait, so it can't announce a
    // bot in a later search.
    co_await Seconds(2);
    ShowOpponent();
}

void MatchmakingManager::ShowOpponent() {
    // Remembered for a popup that is still being spawned; OpenPopup then calls this again.
    _isOpponentShown = true;
    if (_popup)
        _popup->SetState(FriendlyMatchPopupController::PopupState::COUNTDOWN_MATCHMAKING);
}

void MatchmakingManager::StartMatch() {
    // Reset drops _match, so the board needs a pointer of its own.
    const MatchInfoPtr match = _match;
    _popup->Dismiss();
    Reset();
    // The other player may have gone during the countdown; the board then opens with a bot
    // instead.
    if (match->Server && match->Server->IsOver())
        match->ReplaceOpponentWithBot();
    OpenMatchBoard(match);
}

void MatchmakingManager::Leave() {
    // The destructor comes through here as well, when the service may already be gone.
    if (_state == State::Idle || !FindService<MultiplayerService>()) // the game may be ending
        return;
    if (_match->Server)
        _match->Server->Leave();
    LeaveQueue();
    MultiplayerTracking::TrackCancelLookForGame();
    Reset();
}

void MatchmakingManager::LeaveQueue() {
    // Nothing is sent for a bot asked for directly, or a second time for the same queue.
    if (!_queue)
        return;
    _queue.reset();
    Service<MultiplayerService>().LeaveCompetitive(Service<GameModel>().CampaignLanguage()->Config);
}

/// While the player is away no frame runs: a match would be lost before its board opens.
void MatchmakingManager::OnPlayerAway() {
    if (_state == State::Found) {
        if (!_match->Server) // a bot waits
            return;
        // The blank MatchInfo is written into the existing object, not put in a new one, because
        // the popup was given this very pointer in Init.
        _match->Server->Leave();
        *_match = MatchInfo();
        _isOpponentShown = false;
        if (_popup)
            _popup->SetState(FriendlyMatchPopupController::PopupState::MATCHMAKING);
    }
    // The exchange leaves a fresh source behind, so that the next AskServer doesn't start with a
    // cancelled token.
    std::exchange(_joining, {}).Cancel();
    LeaveQueue();
    _state = State::Joining;
}

/// The search begins anew.
void MatchmakingManager::OnPlayerBack() {
    // Joining without a queue is what OnPlayerAway leaves behind. A waiting bot has the state
    // Found and isn't disturbed.
    if (_state == State::Joining && !_queue)
        AskServer();
}

void MatchmakingManager::Reset() {
    // Tells the server nothing: whoever gives up a search must call LeaveQueue first, since _queue
    // is emptied here.
    std::exchange(_joining, {}).Cancel();
    _botWait.Stop();
    _state = State::Idle;
    _match = nullptr;
    _news.clear();
    _popup = nullptr;
    _queue.reset();
    _hasEarlyNews = _isOpponentShown = false;
}

} // namespace Lexmoor
