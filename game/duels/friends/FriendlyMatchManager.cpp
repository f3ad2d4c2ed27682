/*
 * Leads the player's challenge from request or banner through the popup to the board, or to a
 * message about how it ended. _match holds the one challenge that owns the popup, from before the
 * popup spawns until TakeMatch clears it. Connection events are judged against it: a start or an
 * ending of that match changes or closes the popup, while for other matches a start is left and an
 * ending may pass in silence. When the app goes to the background, a challenge that could start is
 * withdrawn, and the player's own request is sent anew on return.
 */
#include "game/duels/friends/FriendlyMatchManager.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/duels/friends/FriendlyMatchBanner.h"
#include "game/duels/lobby/MultiplayerLobbyController.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/duels/online/OnlineMatch.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/users/SocialUsersManager.h"
#include "game/ui/popups/ConfirmationVariants.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "BR/Rpc/Cindral/errors.pb.h"

namespace Lexmoor {

void FriendlyMatchManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_friendsManager);
    injector.Required(_multiplayerService);
    injector.Required(_appEvents);
    // Init uses the pointers requested above, so it has to run after they are filled.
    injector.Initializer<&FriendlyMatchManager::Init>(this);
}

void FriendlyMatchManager::Init() {
    _connection = std::make_unique<OnlineFriendlyMatchConnectionManager>(*_multiplayerService);
    _connection->OnEvent = Bind<&FriendlyMatchManager::OnEvent>(this);
    _connection->OnFailure = Bind<&FriendlyMatchManager::OnFailure>(this);
    _appEvents->WillGoBackground().Add(0, Bind<&FriendlyMatchManager::OnPlayerAway>(this));
    _appEvents->WasOnBackground().Add(0, Bind<&FriendlyMatchManager::OnPlayerBack>(this));
    // A challenge whose popup hasn't spawned has no button to withdraw it, so the restart does
    // that here.
    _appEvents->GameWillRestart().Add(0, Bind(this, [this] {
                                          if (_match && !_currentPopup) // nor will it come
                                              Cancel();
                                          _connection->ForgetAll();
                                      }));
}

bool FriendlyMatchManager::HasOpponentAsked(const MatchInfo& match) {
    // An own request has the player's id here, or none yet while the server hasn't answered, so it
    // gives false in both cases.
    return match.RequestPlayerId == match.OpponentData->Id;
}

MultiplayerTracking::Friend FriendlyMatchManager::OpponentOf(const MatchInfo& match) const {
    const std::string& id = match.OpponentData->Id;
    return {id, _friendsManager->IsFriendOnline(id), _friendsManager->GetFriendTrackingType(id)};
}

// --- The player's wishes ---------------------------------------------------------------------------------------------

void FriendlyMatchManager::SendMatchRequest(const SocialDataPtr& opponent, const std::string& source,
                                            const std::string& matchId) {
    // One challenge at a time: while _match is set, even before its popup has spawned, a further
    // request is dropped without being sent.
    if (PopupIsShown())
        return;
    const MatchInfoPtr match = _connection->SendMatchRequest(opponent);
    OpenPopup(match, PopupState::WAITING);
    _lastMatchRequestSource = source;
    MultiplayerTracking::MatchRequest(source, OpponentOf(*match), matchId);
}

void FriendlyMatchManager::RematchRequest(const SocialDataPtr& opponent, const std::string& source,
                                          const std::string& matchId) {
    if (auto* lobby = UI::UIScreenManagerExtension::GetStackedComponent<MultiplayerLobbyController>(&UI::Screens()))
        lobby->RematchRequestStart();
    const auto& pending = _connection->PendingMatches();
    // Searches by who asked, not by opponent: the player's own pending challenge to the same
    // opponent carries the player's id and isn't found, so it can't be accepted by mistake.
    const auto found = std::ranges::find(pending, opponent->Id, &MatchInfo::RequestPlayerId);
    if (found == pending.end())
        return SendMatchRequest(opponent, source, matchId);
    if (PopupIsShown())
        return;
    // A copy, since the pending list may change while the popup opens and the accept is sent.
    const MatchInfoPtr match = *found;
    // Opened before accepting, so that _match is already set when the start or a failure comes
    // back. The popup shows the question as answered.
    OpenPopup(match, PopupState::CONFIRM, true);
    MultiplayerTracking::MatchAcceptSent(source, match->RequestId, OpponentOf(*match));
    _connection->AcceptMatchRequest(match);
    Service<IInGameNotificationManager>().PauseVisualNotifications();
}

void FriendlyMatchManager::ShowPopupConfirm(const MatchInfoPtr& match) {
    if (!IsWaiting(match)) // its banner has outlived it
        return ShowEnding(match, Ending::CANCELLED);
    if (_currentPopup)
        _currentPopup->Close();
    // OpenPopup does nothing while _match is set, so closing the old popup has to release its
    // match first.
    OpenPopup(match, PopupState::CONFIRM);
}

bool FriendlyMatchManager::IsWaiting(const MatchInfoPtr& match) const {
    // False for the challenge that already has the popup, for one that has ended or been answered
    // with a decline or busy, and for a blocked player's, which may still be in the pending list.
    return _match != match && _connection->IsPending(match) && !_friendsManager->IsBlocked(match->OpponentData->Id);
}

void FriendlyMatchManager::BusyMatchRequest() {
    if (!_connection->PendingMatches().empty())
        _connection->BusyMatchRequest(MatchInfoPtr(_connection->PendingMatches().front()));
}

// --- The popup -------------------------------------------------------------------------------------------------------

void FriendlyMatchManager::OpenPopup(const MatchInfoPtr& match, PopupState state, bool isAnswered) {
    if (PopupIsShown())
        return;
    // Set before the popup exists, so PopupIsShown holds while it is on its way and no second one
    // is requested.
    _match = match;
    _time.emplace();
    Popup::SpawnPopup(Bind(this, [this, match, state, isAnswered](Popup& popup) {
        // The challenge may have ended, or OnPlayerBack may have replaced it with a new request,
        // before this popup spawned. The popup then belongs to nobody and goes away without
        // touching the present state.
        if (_match != match) // it is over already
            return popup.Dismiss();
        _currentPopup = &popup;
        popup.OnAcceptMatch = Bind<&FriendlyMatchManager::Accept>(this);
        popup.OnDeclineMatch = Bind<&FriendlyMatchManager::Decline>(this);
        popup.OnBlockMatch = Bind<&FriendlyMatchManager::Block>(this);
        popup.OnCancelMatch = Bind<&FriendlyMatchManager::Cancel>(this);
        popup.OnStartMatch = Bind<&FriendlyMatchManager::StartMatch>(this);
        // Server is set once the match has begun. If that happened before the popup spawned,
        // OnMatchStart had no popup to switch, so the countdown is chosen here.
        popup.Init(match, match->Server ? PopupState::COUNTDOWN : state);
        if (isAnswered && !match->Server)
            popup.ShowAnswered();
    }));
}

// Clears the time, the popup and the match together, so none of them is left over from a finished
// challenge. The popup itself isn't dismissed; ClosePopup does that.
MatchInfoPtr FriendlyMatchManager::TakeMatch() {
    _time.reset();
    _currentPopup = nullptr;
    return std::exchange(_match, nullptr);
}

void FriendlyMatchManager::ClosePopup() {
    // Keeps the popup before TakeMatch clears the member. By the time it is dismissed, the manager
    // is free for another challenge.
    const Ref<Popup> popup = _currentPopup;
    TakeMatch();
    if (popup)
        popup->Dismiss();
}

void FriendlyMatchManager::Accept() {
    MultiplayerTracking::MatchAcceptSent(_currentPopup->OpenedSource(), _match->RequestId, OpponentOf(*_match));
    // The popup and _match stay after accepting: the start, an ending or a failure decides what
    // becomes of them.
    _currentPopup->ShowAnswered();
    _connection->AcceptMatchRequest(_match);
}

void FriendlyMatchManager::Decline() {
    // Tracked first, because TakeMatch clears both the popup and the match that are read here.
    MultiplayerTracking::MatchDeclineSent(_currentPopup->OpenedSource(), _match->RequestId, OpponentOf(*_match));
    const MatchInfoPtr match = TakeMatch();
    _connection->DeclineMatchRequest(match);
}

void FriendlyMatchManager::Block() {
    const MatchInfoPtr match = TakeMatch();
    // Takes the challenge off the pending list without sending a decline; the block is what
    // follows.
    _connection->Forget(match);
    _friendsManager->BlockUserId(match->OpponentData->Id, "end_level", match->RequestId);
}

void FriendlyMatchManager::Cancel() {
    // Needs a match in _match, as Withdraw reads it. Its RequestId can still be empty in the
    // tracking below when the server hasn't answered the request yet.
    const MatchInfoPtr match = TakeMatch();
    Withdraw(match);
    MultiplayerTracking::MatchCancelSent(_lastMatchRequestSource, match->RequestId, OpponentOf(*match));
}

void FriendlyMatchManager::Withdraw(const MatchInfoPtr& match) {
    // A begun match is left through its server connection; before that there is just a request to
    // cancel, the player's own or one they accepted.
    if (match->Server)
        match->Server->Leave();
    else
        _connection->CancelMatchRequest(match);
}

void FriendlyMatchManager::StartMatch() {
    // Kept here, since ClosePopup clears _match.
    const MatchInfoPtr match = _match;
    ClosePopup();
    // A match without a server connection has nobody who could have left, so its board opens at
    // once.
    if (!match->Server || !match->Server->IsOver())
        return OpenMatchBoard(match);
    match->TakeBack(); // nobody has won anything yet
    // A failed connection is shown as an error. Otherwise the other side has left during the
    // countdown: that reads as cancelled if the opponent had asked, as declined if the player had.
    if (const PlatformError* failure = match->Server->Failure())
        ShowFailure(*failure);
    else
        ShowEnding(match, HasOpponentAsked(*match) ? Ending::CANCELLED : Ending::DECLINED);
}

// --- The other side --------------------------------------------------------------------------------------------------

void FriendlyMatchManager::OnEvent(Event event, const MatchInfoPtr& match, bool onLogin) {
    using enum FriendlyMatchConnectionManager::Event;
    const std::string &source = _lastMatchRequestSource, &id = match->RequestId;
    const MultiplayerTracking::Friend opponent = OpponentOf(*match);
    switch (event) {
    case MATCH_START:
        MultiplayerTracking::MatchAcceptReceived(source, id, opponent);
        return OnMatchStart(match);
    case MATCH_CREATED:
        return MultiplayerTracking::MatchRequestAccepted(source, id, opponent);
    case MATCH_RECEIVED:
        MultiplayerTracking::MatchRequestReceived(onLogin, id, opponent);
        // Answered as busy when the mode is off or still locked for this player, so no banner is
        // added. The challenge has been tracked as received by then.
        if (!Service<MultiplayerModel>().Active || !Service<PlayerMultiplayerModel>().IsMultiplayerUnlocked())
            return _connection->BusyMatchRequest(match);
        // The challenger isn't among the known friends, so the list is refreshed; the banner
        // doesn't wait for that.
        if (!_friendsManager->GetFriend(match->OpponentData->Id))
            Service<SocialUsersManager>().RefreshFriends();
        return Service<IInGameNotificationManager>().AddMessage(
            std::make_shared<FriendlyMatchGameNotificationMessage>(match));
    case MATCH_ACCEPTED:
        return;
    case MATCH_DECLINED:
        MultiplayerTracking::MatchDeclineReceived(source, id, opponent);
        return OnMatchEnded(match, Ending::DECLINED);
    case MATCH_CANCELED:
        MultiplayerTracking::MatchCancelReceived(source, id, opponent);
        return OnMatchEnded(match, Ending::CANCELLED);
    case OPPONENT_BUSY:
        _friendsManager->CheckCustomFriend(match->OpponentData->Id);
        return OnMatchEnded(match, Ending::BUSY);
    case TIMEOUT:
        MultiplayerTracking::MatchTimeout(source, id, opponent);
        return OnMatchEnded(match, Ending::BUSY);
    }
}

/// While the player is away no frame runs: a match would be lost before its board opens.
void FriendlyMatchManager::OnPlayerAway() {
    const MatchInfoPtr match = _match;
    // Nothing is withdrawn when the match is already over or can't start by itself. An opponent's
    // challenge the player hasn't answered is such a case: MayStart is false, and its popup stays
    // open.
    if (!match || (match->Server ? match->Server->IsOver() : !_connection->MayStart(match)))
        return;
    Withdraw(match);
    // Withdrawing has made MayStart false, and _match stays set; by these two OnPlayerBack
    // recognises a request to send again. A begun match or an accepted challenge can't be asked
    // anew, so it ends below.
    if (!match->Server && !HasOpponentAsked(*match))
        return; // the popup waits for the player's return
    ClosePopup();
    ShowEnding(match, Ending::AWAY);
}

/// Asks anew what was taken back meanwhile.
void FriendlyMatchManager::OnPlayerBack() {
    if (!_match || _match->Server || HasOpponentAsked(*_match) || _connection->MayStart(_match))
        return;
    // Empties _match first, since OpenPopup refuses to work while one is set. If the earlier popup
    // is still on its way, it will find another match there and dismiss itself.
    const MatchInfoPtr match = _connection->SendMatchRequest(std::exchange(_match, nullptr)->OpponentData);
    if (!_currentPopup)
        return OpenPopup(match, PopupState::WAITING);
    _match = match;
    // The popup that stayed open is set up again for the new request, which is a different
    // MatchInfo with its own id to come.
    _currentPopup->Init(match, PopupState::WAITING);
}

void FriendlyMatchManager::OnMatchStart(const MatchInfoPtr& match) {
    // A start for a match that no longer has the popup is left at once, so the opponent doesn't
    // play against nobody. Without a popup yet, the spawn callback picks the countdown.
    if (_match != match)
        match->Server->Leave();
    else if (_currentPopup)
        _currentPopup->SetState(PopupState::COUNTDOWN);
}

/// Over a board or the search for an opponent, or while the player still reads how another has ended, a challenge that
/// the player hasn't looked at ends quietly, a blocked player's always: only a tap on its banner still says so.
void FriendlyMatchManager::OnMatchEnded(const MatchInfoPtr& match, Ending ending) {
    using Stack = UI::UIScreenManagerExtension;
    const auto* screens = &UI::Screens();
    const bool plays = Stack::GetStackedComponent<BoardSceneController>(screens) ||
                       Stack::GetStackedComponent<FriendlyMatchPopupController>(screens);
    const bool isBlocked = _friendsManager->IsBlocked(match->OpponentData->Id);
    // The challenge in the popup gets past this in every case. Say A has the popup and B times
    // out: _match is A, so B ends in silence. With _match empty, no board or popup open and no
    // ending on show, B's ending is told.
    if (_match != match && (plays || isBlocked || _match || !_shownEnding.expired()))
        return;
    ClosePopup();
    ShowEnding(match, ending);
}

void FriendlyMatchManager::ShowEnding(const MatchInfoPtr& match, Ending ending) {
    // Held weakly, so OnMatchEnded can ask whether the message is still open without keeping it
    // alive.
    _shownEnding = FriendlyMatchErrorPopupController::SpawnPopup(match->OpponentData, ending);
}

void FriendlyMatchManager::OnFailure(const MatchInfoPtr& match, const PlatformError& error) {
    // A failure of a challenge the player has already let go of, by cancelling for example, isn't
    // shown.
    if (_match != match)
        return;
    ClosePopup();
    ShowFailure(error);
}

void FriendlyMatchManager::ShowFailure(const PlatformError& error) {
    // The error is captured by value, as the popup may spawn after the caller's reference has
    // gone.
    NiceErrorPopupController::SpawnPopup([error](NiceErrorPopupController& popup) { popup.Init(error, {}); });
}

} // namespace Lexmoor
