#pragma once

// The rules that all duels share: both scores, whose word a word is, and one end. Who referees derives a manager of his
// own: `MultiplayerOfflineController` against a bot, `MultiplayerOnlineController` for the server.

#include "game/board/level/GameModeManager.h"
#include "game/board/tiles/TileLookups.h"
#include "game/duels/match/MatchInfo.h"

#include "framework/core/utils/DateTime.h"

#include <array>

namespace Lexmoor {

class ExtraScoreCollectible;
class MultiplayerViewController;

class MultiplayerGameManager : public ClassicGameModeManager {
public:
    static constexpr size_t kPlayerIndex = 0;
    static constexpr size_t kOpponentIndex = 1;

    ~MultiplayerGameManager() override;

    const MatchInfoPtr& Match() const { return _match; }
    /// The player's, the opponent's.
    const std::array<int, 2>& Scores() const { return _scores; }

    /// The index of a player, and the new score.
    Event<size_t, int> OnScoreModified;
    /// The match is decided.
    Event<> OnFinished;

    GameModeView& View() override;
    bool CollectBonusWords() const override { return false; }
    bool AllowsCollectibles() const override { return false; }
    bool DisableTimeMode() const override { return true; }
    bool AutoPlayInterstitialVideoAllowed() const override { return false; }
    bool IsBoardTutorialAllowed() const override { return false; }
    /// Asks first while the match is open.
    void QuitLevel(bool playerDriven, Callback<> onQuitLevel) override;
    void LaunchEndLevelSuccess(Callback<> action) override;

protected:
    MultiplayerGameManager(BaseBoardController& board, MatchInfoPtr match);

    /// The board is ready for words.
    virtual void OnIntroEnded() = 0;
    /// A word was found on this board, by whomever.
    virtual void OnWordFound(const WordData& word) = 0;
    /// All words are on the board.
    virtual void OnBoardCompleted() {}
    /// Flying points have arrived.
    virtual void OnPointsArrived() {}
    /// The player has left an open match, however: by the button, or because the board was taken away.
    virtual void OnAbandoned() {}

    bool HasIntroEnded() const { return _hasIntroEnded; }
    /// Finished or left: nothing changes any more.
    bool IsOver() const { return _isOver; }
    bool IsBoardCompleted() const { return _endLevel != nullptr; }
    int PendingPoints() const { return _pendingPoints; }

    /// Paints the word in the player's colour, and flies its letters to the score: a point for each, and the extra
    /// ones.
    void ScoreWord(const WordData& word, size_t playerIndex, int extraPoints = 0);
    /// Takes the tokens under the word off the board. The callback may show each; the sum of their points is given.
    int TakeTokens(const WordData& word, const Callback<ExtraScoreCollectible&, int>& onTaken = {});
    /// Flies a token's points to the score.
    void ScoreToken(ExtraScoreCollectible& token, size_t playerIndex, int points);

    /// Ends the match; only the first call does.
    void Finish(BoardResult result);

private:
    struct Award;

    void CollectTokens();
    void Quit(bool playerDriven);
    std::shared_ptr<Award> NewAward(size_t playerIndex, int points);
    void AddPoints(Award& award, int points);

    MatchInfoPtr _match;
    std::unique_ptr<MultiplayerViewController> _view;
    std::array<int, 2> _scores{};
    std::array<std::vector<float>, 2> _wordFoundTimes;
    std::array<DateTime, 2> _lastWordFound;
    BoardDictionary<Ref<ExtraScoreCollectible>> _tokens;
    int _pendingPoints = 0;
    bool _hasIntroEnded = false;
    bool _isOver = false;
    Callback<> _endLevel;
};

} // namespace Lexmoor
