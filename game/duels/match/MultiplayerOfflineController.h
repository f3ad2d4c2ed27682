#pragma once

#include "game/duels/match/MultiplayerBotController.h"
#include "game/duels/match/MultiplayerGameManager.h"

namespace Lexmoor {

/// A duel against a bot: both write on one board, and a word belongs to whoever finds it first. No server hears of it.
class MultiplayerOfflineController : public MultiplayerGameManager {
public:
    MultiplayerOfflineController(BaseBoardController& board, const MatchInfoPtr& match);

private:
    void OnIntroEnded() override;
    void OnWordFound(const WordData& word) override;
    void OnBoardCompleted() override { FinishWhenCounted(); }
    void OnPointsArrived() override { FinishWhenCounted(); }
    std::optional<BoardResult> DecidedResult() const override;

    void Update();
    void FinishWhenCounted();

    MultiplayerBotController _bot;
    /// None against a bot that has a pace of its own.
    std::optional<MultiPlayerFunManager> _fun;
};

} // namespace Lexmoor
