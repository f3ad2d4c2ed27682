#include "game/duels/online/MultiplayerOnlineController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/words/WordValidationManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/logging/Log.h"

#include "BR/Rpc/Cindral/errors.pb.h"

namespace Lexmoor {

MultiplayerOnlineController::MultiplayerOnlineController(BaseBoardController& board, const MatchInfoPtr& match)
    : MultiplayerGameManager(board, match), _server(match->Server) {}

MultiplayerOnlineController::~MultiplayerOnlineController() { _server->SetListener(nullptr); }

void MultiplayerOnlineController::OnIntroEnded() { _server->SetListener(this); }

void MultiplayerOnlineController::OnAbandoned() { _server->Leave(); }

void MultiplayerOnlineController::OnWordFound(const WordData& word) {
    if (IsOver() || !_words.insert(word.Word).second)
        return;
    _server->ClaimWord(word.Word, TakeTokens(word));
}

/// The server ends the match as soon as it hears of the last word.
void MultiplayerOnlineController::OnBoardCompleted() {
    constexpr double kUsualWait = 3;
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
    if (_words.insert(text).second) {
        _board.WordValidation().Validate(text, false);
        TakeTokens(*word);
    }
    ScoreWord(*word, IsOpponent(userId) ? kOpponentIndex : kPlayerIndex, extraPoints);
}

bool MultiplayerOnlineController::IsOpponent(const std::string& userId) const {
    return userId == Match()->OpponentData->Id;
}

void MultiplayerOnlineController::OnMatchFinished(const std::string& winnerId, bool hasOpponentLeft) {
    const BoardResult result = winnerId == "0"        ? BoardResult::Draw
                               : IsOpponent(winnerId) ? BoardResult::Failure
                                                      : BoardResult::Success;
    if (!hasOpponentLeft)
        return Finish(result);
    if (IsOver())
        return;
    QuitReason = Lexmoor::QuitReason::OPPONENT_QUIT;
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
    Settle(BoardResult::Draw);
    NiceErrorPopupController::SpawnPopup(Bind(this, [this, error](NiceErrorPopupController& popup) {
        popup.Init(error, {}).SetTitleAndDescription("connection_error_title", "duels.draw_by_error");
        FinishAfter(popup);
    }));
}

void MultiplayerOnlineController::FinishAfter(const Component& popup) {
    popup.Get<UIScreen>()->Remove.Add(Bind(this, [this](UIScreen&) {
        // A frame later, since the board may be going, too.
        MainThread::Post(Callback<>(Bind(this, [this] { Finish(Match()->Result); })));
    }));
}

} // namespace Lexmoor
