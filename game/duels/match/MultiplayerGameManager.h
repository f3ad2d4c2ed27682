#pragma once

// The rules that all duels share: both scores, whose word a word is, and one end. Whoever referees derives a manager of
// its own: `MultiplayerOfflineController` against a bot, `MultiplayerOnlineController` for the server.

#include "game/board/level/GameModeManager.h"
#include "game/duels/match/MatchInfo.h"
#include "game/model/definitions/LanguageInPlay.h"

#include "framework/core/utils/DateTime.h"

#include <array>

namespace Lexmoor {

class ExtraScoreCollectible;
class MultiplayerViewController;
class PlayerMultiplayerModel;

class MultiplayerGameManager : public EngineObject, public ClassicGameModeManager {
public:
    static constexpr size_t kPlayerIndex = 0;
    static constexpr size_t kOpponentIndex = 1;

    ~MultiplayerGameManager() override;

    const MatchInfoPtr& Match() const { return _match; }
    /// The player's, the opponent's.
    const std::array<int, 2>& Scores() const { return _scores; }

    /// The index of a player, and the new score.
    Event<size_t, int> OnScoreModified;
    /// All words are on the board, and the server's last answer is late.
    Event<> OnServerAwaited;
    /// The match is decided.
    Event<> OnFinished;

    GameModeView& View() override;
    bool CollectBonusWords() const override { return false; }
    bool AllowsCollectibles() const override { return false; }
    bool DisableTimeMode() const override { return true; }
    bool IsBoardTutorialAllowed() const override { return false; }
    // A video stops only the game of whoever watches it.
    bool IsVideoAdsPowerUpAllowed() const override { return false; }
    bool AutoPlayInterstitialVideoAllowed() const override { return false; }
    /// Asks first while the match is open.
    void QuitLevel(bool playerDriven, Callback<> onQuitLevel) override;
    void LaunchEndLevelSuccess(Callback<> action) override;

protected:
    MultiplayerGameManager(BaseBoardController& board, MatchInfoPtr match);

    /// The board is ready for words.
    virtual void OnIntroEnded() = 0;
    /// A word has come onto this board, whoever found it.
    virtual void OnWordFound(const WordData& word) = 0;
    /// All words are on the board.
    virtual void OnBoardCompleted() {}
    /// The result once nothing can change it any more, not even leaving; none before.
    virtual std::optional<BoardResult> DecidedResult() const { return {}; }
    /// Points have flown to their score.
    virtual void OnPointsArrived() {}
    /// The player leaves an open match: by choice, or because something else took the board away.
    virtual void OnAbandoned() {}

    bool HasIntroEnded() const { return _hasIntroEnded; }
    /// Decided or left: nothing changes any more.
    bool IsOver() const { return _isOver; }
    bool IsBoardCompleted() const { return static_cast<bool>(_endLevel); }
    bool ArePointsFlying() const { return !_awards.empty(); }
    /// With the points that still fly.
    std::array<int, 2> FullScores() const;

    /// Paints the word in the player's colour, and flies its letters to the score: a point for each, and the extra
    /// ones.
    void ScoreWord(const WordData& word, size_t playerIndex, int extraPoints = 0);
    /// Takes the tokens under the word off the board, and gives what they are worth to it. `onTaken` hears of each
    /// before it goes.
    int TakeTokens(const WordData& word, const Callback<ExtraScoreCollectible&, int>& onTaken = {});
    void FlyToken(ExtraScoreCollectible& token, size_t playerIndex, int points);

    /// Counts the match. Only the first result does.
    void Settle(BoardResult result);
    /// Ends the match, and settles it unless that has happened.
    void Finish(BoardResult result);

private:
    /// Points on their way to a score.
    struct Award {
        size_t PlayerIndex;
        int Left;
    };
    using AwardPtr = std::shared_ptr<Award>;

    AwardPtr NewAward(size_t playerIndex, int points);
    void AddPoints(Award& award, int points);
    void Complete(const AwardPtr& award);
    void LandPoints();
    void SettleDecided();
    void Abandon();

    MatchInfoPtr _match;
    LanguageInPlay _language;
    PlayerMultiplayerModel& _player;
    std::unique_ptr<MultiplayerViewController> _view;
    std::array<int, 2> _scores{};
    std::vector<AwardPtr> _awards;
    /// Seconds between the words of each player.
    std::array<std::vector<float>, 2> _wordFoundTimes;
    std::array<DateTime, 2> _lastWordFound;
    bool _hasIntroEnded = false;
    bool _isOver = false;
    /// The board, too, shows the match's end or is being left.
    bool _hasEnded = false;
    Callback<> _endLevel;
    Subscription _settling;
};

} // namespace Lexmoor
