#pragma once

#include "game/board/words/WordCheckers.h"
#include "game/duels/match/MultiplayerGameManager.h"
#include "game/duels/online/OnlineMatch.h"

#include "engine/scene/Component.h"

#include <set>

namespace Lexmoor {

/// Notes whether the player has written the word that is judged.
class WriterChecker : public IWordChecker {
public:
    WriterChecker() : IWordChecker(WordCheckerOrder::TOO_SHORT) {}
    WordValidationResult ValidateWord(const std::string&, bool userWritten) override {
        IsPlayer = userWritten;
        return WordValidationResult::NO_RESULT;
    }

    bool IsPlayer = true;
};

/// A duel against a person. Each has the level on a board of their own, and the server referees: a word is written at
/// once, and scores when the server says whose it is.
class MultiplayerOnlineController : public MultiplayerGameManager, private IOnlineMatchListener {
public:
    MultiplayerOnlineController(BaseBoardController& board, const MatchInfoPtr& match);
    ~MultiplayerOnlineController() override;

private:
    void OnIntroEnded() override;
    void OnWordFound(const WordData& word) override;
    void OnBoardCompleted() override;
    void OnAbandoned() override;

    void OnWordResolved(const std::string& userId, const std::string& word, int extraPoints) override;
    void OnMatchFinished(const std::string& winnerId, bool hasOpponentLeft) override;
    void OnError(const PlatformError& error) override;
    bool IsOpponent(const std::string& userId) const;
    void Claim(const WordData& word);
    /// Once the player has closed the popup that says why.
    void FinishAfter(const Component& popup);

    std::shared_ptr<OnlineMatch> _server;
    std::shared_ptr<WriterChecker> _writer = std::make_shared<WriterChecker>();
    /// The found words of this board, whoever found them.
    std::set<std::string> _words;
    /// Those of them that the opponent's letters have completed, until somebody claims them.
    std::set<std::string> _opponentsCrossings;
};

} // namespace Lexmoor
