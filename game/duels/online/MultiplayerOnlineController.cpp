/*
 * Plays a duel in which the server decides who scores. A word completed on this board is claimed
 * from the server, at once or after a delay, and scores when OnWordResolved brings the verdict;
 * words resolved for the first time there are also written onto this board. The two paths meet in
 * _words and _opponentsCrossings, which keep a word from being claimed twice. The match ends by
 * the server's word or by an error.
 */
#include "game/duels/online/MultiplayerOnlineController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/words/WordValidationManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/logging/Log.h"

#include "BR/Rpc/Cindral/errors.pb.h"

namespace Lexmoor {

// The match must have a Server: it is used without a test, down to the destructor.
MultiplayerOnlineController::MultiplayerOnlineController(BaseBoardController& board, const MatchInfoPtr& match)
    : MultiplayerGameManager(board, match), _server(match->Server) {}

// The match shares the server object, which may outlive this controller and must not keep a
// pointer to it.
MultiplayerOnlineController::~MultiplayerOnlineController() { _server->SetListener(nullptr); }

void MultiplayerOnlineController::OnIntroEnded() {
    // Before the listener, so that _writer already takes part when the first resolved word is
    // validated.
    _board.WordValidation().RegisterWordChecker(_writer);
    _server->SetListener(this);
}

void MultiplayerOnlineController::OnAbandoned() { _server->Leave(); }

/// A word belongs to whoever wrote its last letter, and letters land later in the writer's game than here. When both
/// have written at once, each takes the other for the writer: then nobody else claims it.
void MultiplayerOnlineController::OnWordFound(const WordData& word) {
    constexpr double kWritersLead = 1;
    // Also stops words that OnWordResolved is just writing: it puts them into _words before
    // validating them.
    if (IsOver() || !_words.insert(word.Word).second)
        return;
    if (_writer->IsPlayer)
        return Claim(word);
    // The opponent's letters completed it here, so the opponent is expected to claim it. If the
    // verdict comes within the second, OnWordResolved removes the entry and the late claim finds
    // nothing; otherwise the player claims the word.
    _opponentsCrossings.insert(word.Word);
    const auto claimLate = [this, word] {
        if (!IsOver() && _opponentsCrossings.erase(word.Word) > 0)
            Claim(word);
    };
    MainThread::PostAfter(kWritersLead, Callback<>(Bind(this, claimLate)));
}

// The tokens are taken with the claim, so OnWordResolved must not take them again for a claimed
// word.
void MultiplayerOnlineController::Claim(const WordData& word) { _server->ClaimWord(word.Word, TakeTokens(word)); }

/// The server ends the match as soon as it hears of the last word.
void MultiplayerOnlineController::OnBoardCompleted() {
    constexpr double kUsualWait = 3;
    // The match may have ended during the wait, and then there is nothing to tell.
    const auto tell = [this] {
        if (!IsOver())
            OnServerAwaited();
    };
    MainThread::PostAfter(kUsualWait, Callback<>(Bind(this, tell)));
}

void MultiplayerOnlineController::OnWordResolved(const std::string& userId, const std::string& text, int extraPoints) {
    const WordData* word = _board.Level().FindWord(text);
    if (!word)
        return Log::e("Tried to set wrong word " + text);
    if (IsOver())
        return;
    // Inserted before Validate, so that finding the word doesn't lead to a claim.
    const bool isNew = _words.insert(text).second;
    if (isNew)
        _board.WordValidation().Validate(text, false);
    // Takes the tokens if no claim has done so: the word is new here, or was still waiting in
    // _opponentsCrossings. Erasing it there also calls off the late claim.
    if (isNew || _opponentsCrossings.erase(text) > 0)
        TakeTokens(*word);
    ScoreWord(*word, IsOpponent(userId) ? kOpponentIndex : kPlayerIndex, extraPoints);
}

bool MultiplayerOnlineController::IsOpponent(const std::string& userId) const {
    return userId == Match()->OpponentData->Id;
}

void MultiplayerOnlineController::OnMatchFinished(const std::string& winnerId, bool hasOpponentLeft) {
    // The id "0" stands for a draw and is tested first. An id that is neither that nor the
    // opponent's counts as the player's win.
    const BoardResult result = winnerId == "0"        ? BoardResult::Draw
                               : IsOpponent(winnerId) ? BoardResult::Failure
                                                      : BoardResult::Success;
    if (!hasOpponentLeft)
        return Finish(result);
    if (IsOver())
        return;
    QuitReason = Lexmoor::QuitReason::OPPONENT_QUIT;
    // The result is settled now, but the match finishes when the popup has gone.
    Settle(result);
    ConfirmationPopupController::SpawnPopup(Bind(this, [this](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription("opponent_disconnect_title", "opponent_disconnect_desc")
            .SetConfirmationCallback({}, "connection_error_button");
        FinishAfter(popup);
    }));
}

void MultiplayerOnlineController::OnError(const PlatformError& error) {
    if (IsOver())
        return;
    QuitReason = Lexmoor::QuitReason::ERROR;
    // A broken connection counts as a draw, whatever the score.
    Settle(BoardResult::Draw);
    NiceErrorPopupController::SpawnPopup(Bind(this, [this, error](NiceErrorPopupController& popup) {
        popup.Init(error, {}).SetTitleAndDescription("connection_error_title", "duels.draw_by_error");
        FinishAfter(popup);
    }));
}

void MultiplayerOnlineController::FinishAfter(const Component& popup) {
    // Hangs on the removal of the popup's screen, so it doesn't matter how the popup was closed.
    popup.Get<UIScreen>()->Remove.Add(Bind(this, [this](UIScreen&) {
        // A frame later, since the board may be going, too.
        MainThread::Post(Callback<>(Bind(this, [this] { Finish(Match()->Result); })));
    }));
}

} // namespace Lexmoor
