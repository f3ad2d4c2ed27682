/*
 * Runs a duel in which the opponent is a bot on the same board. The constructor hooks Update to
 * the scene, the end of the intro has the bot work out its first move, and later updates let it
 * offer words to the board's validation. OnWordFound handles the words of both sides, scoring them
 * and sending off their tokens. The match ends once the board is complete and no points are in
 * flight.
 */
#include "game/duels/match/MultiplayerOfflineController.h"

#include "game/board/collectibles/Prizes.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/model/levels/LevelModel.h"

#include "framework/dependency/Service.h"

#include "engine/base/Clock.h"

namespace Lexmoor {

MultiplayerOfflineController::MultiplayerOfflineController(BaseBoardController& board, const MatchInfoPtr& match)
    : MultiplayerGameManager(board, match),
      _bot(board, Service<MultiplayerModel>(), Service<PlayerMultiplayerModel>().CurrentGame,
           Random::Shared().Range(0, 1000)) {
    const auto& player = Service<PlayerMultiplayerModel>();
    if (player.CurrentGame.AllowTimeBoost)
        _fun.emplace(_bot, Service<MultiplayerModel>(), player.DefeatCount);
    board.BoardScene().OnSceneUpdate.Add(Bind<&MultiplayerOfflineController::Update>(this));
}

void MultiplayerOfflineController::OnIntroEnded() {
    if (_fun)
        _fun->OnIntroEnded();
    _bot.ComputeNextAiMove();
}

void MultiplayerOfflineController::Update() {
    if (IsOver())
        return;
    const float seconds = Clock::Current().DeltaTime();
    if (_fun)
        _fun->Update(seconds);
    if (HasIntroEnded())
        _bot.Update(seconds, [this](const WordData& word) { _board.WordValidation().Validate(word.Word, false); });
}

void MultiplayerOfflineController::OnWordFound(const WordData& word) {
    if (IsOver())
        return;
    // The bot hears of a find only while the level is still open, since a completed board leaves
    // it no word to choose.
    if (!_board.Completion().CheckLevelCompleted())
        _bot.OnWordFound(word);
    const bool isPlayers = _board.IsWordOfPlayer(); // also when its letters have completed it only on landing
    if (_fun && isPlayers)
        _fun->OnHumanPlayerFoundWord();

    const size_t finder = isPlayers ? kPlayerIndex : kOpponentIndex;
    ScoreWord(word, finder);
    TakeTokens(word, [this, finder](ExtraScoreCollectible& token, int points) { FlyToken(token, finder, points); });
}

void MultiplayerOfflineController::FinishWhenCounted() {
    // Completion and the last arrival may come in either order, so both handlers call this and
    // both conditions are tested each time.
    if (IsBoardCompleted() && !ArePointsFlying())
        Finish(DecidedResult().value());
}

std::optional<BoardResult> MultiplayerOfflineController::DecidedResult() const {
    if (!_board.Completion().CheckLevelCompleted())
        return {};
    const auto [player, opponent] = FullScores();
    // Equal totals, such as 42 to 42, fail both comparisons and give a draw.
    return player > opponent ? BoardResult::Success : player < opponent ? BoardResult::Failure : BoardResult::Draw;
}

} // namespace Lexmoor
