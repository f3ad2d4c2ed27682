#pragma once

// Challenges between two who know each other:
//
//     Service<FriendlyMatchManager>().SendMatchRequest(friendData, "friends_list");
//
// The manager keeps the popup of the player's present challenge, announces others with a banner, and opens the board.

#include "game/duels/friends/FriendlyMatchConnectionManager.h"
#include "game/duels/friends/FriendlyMatchPopupController.h"
#include "game/duels/match/MultiplayerTracking.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Network.h"

#include <optional>

namespace Lexmoor {

class FriendsManager;
class IInGameNotificationManager;

class FriendlyMatchManager : public EngineObject, public Dependency::IInjectable {
public:
    /// `matchId` is that of the match just played.
    void SendMatchRequest(const SocialDataPtr& opponent, const std::string& source, const std::string& matchId = {});
    /// Accepts the opponent's own challenge, if there is one.
    void RematchRequest(const SocialDataPtr& opponent, const std::string& source, const std::string& matchId);
    /// Asks the player about a challenge, for which their own gives way, or says that it is over.
    void ShowPopupConfirm(const MatchInfoPtr& match);

    /// The player has yet to see to it.
    bool IsWaiting(const MatchInfoPtr& match) const;
    /// Or on its way.
    bool PopupIsShown() const { return _match != nullptr; }
    /// Turns the oldest challenge down for now.
    void BusyMatchRequest();

    void InjectMembers(Dependency::Injector& injector) override;

private:
    using Popup = FriendlyMatchPopupController;
    using PopupState = Popup::PopupState;
    using Event = FriendlyMatchConnectionManager::Event;
    using Ending = FriendlyMatchErrorPopupController::PopupState;

    void Init();
    void OpenPopup(const MatchInfoPtr& match, PopupState state, bool isAnswered = false);
    void ClosePopup();
    /// Lets go of the challenge, whose popup is closing.
    MatchInfoPtr TakeMatch();

    // The popup's buttons.
    void Accept();
    void Decline();
    void Block();
    void Cancel();
    void StartMatch();

    /// Neither side waits for the other any more.
    void Withdraw(const MatchInfoPtr& match);
    void OnEvent(Event event, const MatchInfoPtr& match, bool onLogin);
    void OnPlayerAway();
    void OnPlayerBack();
    void OnMatchStart(const MatchInfoPtr& match);
    void OnMatchEnded(const MatchInfoPtr& match, Ending ending);
    void ShowEnding(const MatchInfoPtr& match, Ending ending);
    void OnFailure(const MatchInfoPtr& match, const PlatformError& error);
    void ShowFailure(const PlatformError& error);
    static bool HasOpponentAsked(const MatchInfo& match);
    MultiplayerTracking::Friend OpponentOf(const MatchInfo& match) const;

    FriendsManager* _friendsManager = nullptr;
    MultiplayerService* _multiplayerService = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;

    std::unique_ptr<FriendlyMatchConnectionManager> _connection;
    /// Whose popup is open, or about to.
    MatchInfoPtr _match;
    std::optional<SharedTime> _time;
    Ref<Popup> _currentPopup;
    /// Expires with the popup that says how a match has ended.
    std::weak_ptr<void> _shownEnding;
    /// Of the last challenge sent, for analytics.
    std::string _lastMatchRequestSource;
};

} // namespace Lexmoor
