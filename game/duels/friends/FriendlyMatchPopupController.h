#pragma once

// One popup for every way to a match, from the search or the challenge to the countdown:
//
//     FriendlyMatchPopupController::SpawnPopup(Bind(this, [this](FriendlyMatchPopupController& popup) {
//         popup.OnCancelMatch = Bind<&Search::Leave>(this);
//         popup.OnStartMatch = Bind<&Search::StartMatch>(this);
//         popup.Init(_match, FriendlyMatchPopupController::PopupState::MATCHMAKING);
//     }));
//
// However the popup closes, the action that its state has for closing runs, unless its owner has dismissed it.

#include "game/contracts/adverts/Adverts.h"
#include "game/duels/match/MatchInfo.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"

namespace Lexmoor {

class MultiplayerPortraitController;
class RouletteController;

class FriendlyMatchPopupController : public ConfirmationPopupController, public IBarsAdverts {
public:
    /// The player waits for an answer, is asked, counts down, searches, has found somebody.
    enum class PopupState { WAITING, CONFIRM, COUNTDOWN, MATCHMAKING, COUNTDOWN_MATCHMAKING };

    static constexpr const char* kTemplate = "FriendlyMatchPopup";
    static void SpawnPopup(Callback<FriendlyMatchPopupController&> onCreated);

    // What its owner does.
    Callback<> OnAcceptMatch;
    Callback<> OnDeclineMatch;
    Callback<> OnBlockMatch;
    Callback<> OnCancelMatch;
    Callback<> OnStartMatch;

    void Init(MatchInfoPtr match, PopupState state);
    void SetState(PopupState state);
    /// The player has accepted, and may only take that back.
    void ShowAnswered();
    /// Closes the popup without any of its actions.
    void Dismiss();

    const MatchInfoPtr& Match() const { return _match; }
    /// The screen from which it was opened, for analytics.
    const std::string& OpenedSource() const { return _openedSource; }

    void Confirm() override;
    void CloseScreen() override { Close(); }
    void Block();

    void OnCreate() override;
    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowOpponent();
    void ShowCountdown();
    void RunCloseAction();

    Ref<MultiplayerPortraitController> _playerPortrait;
    Ref<MultiplayerPortraitController> _opponentPortrait;
    Ref<RouletteController> _roulette;
    Ref<SceneObject> _blockButton;
    /// One row has a single button, the other has two.
    std::vector<Ref<SceneObject>> _buttonRows;

    MatchInfoPtr _match;
    PopupState _state = PopupState::WAITING;
    std::string _openedSource;
    Callback<> _closeAction;
    /// Seconds until the match starts; 0 while nothing is counted down.
    float _timeLeft = 0;
};

/// Says how a challenge has ended.
class FriendlyMatchErrorPopupController : public ConfirmationPopupController {
public:
    /// The last: the player was away.
    enum class PopupState { BUSY, CANCELLED, DECLINED, OFFLINE, AWAY };

    static constexpr const char* kTemplate = "FriendlyMatchErrorPopup";
    /// What is returned expires when the popup is gone, or will not come.
    static std::weak_ptr<void> SpawnPopup(SocialDataPtr player, PopupState state);

    void Init(const SocialData& player, PopupState state);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<MultiplayerPortraitController> _playerPortrait;
    std::shared_ptr<void> _life;
};

} // namespace Lexmoor
