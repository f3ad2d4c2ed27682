#pragma once

#include "game/duels/match/MultiplayerGameManager.h"
#include "game/duels/online/OnlineMatch.h"

#include "engine/scene/Component.h"

#include <set>

namespace Lexmoor {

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
    /// Once the player has closed the popup that says why.
    void FinishAfter(const Component& popup);

    std::shared_ptr<OnlineMatch> _server;
    /// The found words of this board, whoever found them.
    std::set<std::string> _words;
};

} // namespace Lexmoor
