/*
 * Keeps the books of a duel, whoever referees it. `ScoreWord` and `FlyToken` create awards, and
 * the callbacks they give the view move the points from there into `_scores`. Two flags guard the
 * end: `_isOver` means that the outcome has been counted, `_hasEnded` that the board has been
 * ended or left. `Finish` and `Abandon` both set the second, and whichever comes first shuts out
 * the other. Settling can happen earlier than either, so both have to cope with a match that is
 * already counted.
 */
#include "game/duels/match/MultiplayerGameManager.h"

#include "game/board/collectibles/Prizes.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/contracts/engagement/Engagement.h"
#include "game/duels/match/MultiplayerViewController.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerServices.h"
#include "game/modes/EventModeHandlers.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/social/friends/FriendsManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Lexmoor {

// `_match` is declared before `_language` and thus initialised first; the language is read from it
// because `match` has been moved from by then.
MultiplayerGameManager::MultiplayerGameManager(BaseBoardController& board, MatchInfoPtr match)
    : ClassicGameModeManager(board), _match(std::move(match)), _language(_match->Language),
      _player(Service<PlayerMultiplayerModel>()), _view(std::make_unique<MultiplayerViewController>(board, *this)) {
    // Gives each player's first word a moment to be measured from.
    _lastWordFound.fill(DateUtils::NowServer());
    board.OnIntroAnimationsEnded.Add(Bind(this, [this] {
        // Set before the hook, so that `HasIntroEnded()` is already true inside it.
        _hasIntroEnded = true;
        OnIntroEnded();
    }));
    board.OnWordFoundSignal.Add(Bind<&MultiplayerGameManager::OnWordFound>(this));
    _settling = board.Gains().OweAnew(Bind<&MultiplayerGameManager::SettleDecided>(this));
    board.OnClose.Add(Bind<&MultiplayerGameManager::Abandon>(this));
    // The board closes after the last save, or never.
    auto& appEvents = Service<AppEvents::IAppEvents>();
    // Leaving an open match has to be booked before the save, or the save would lack it. A later
    // `OnClose` finds `_hasEnded` set and does nothing.
    for (auto* event : {&appEvents.ApplicationQuit(), &appEvents.GameWillRestart()})
        event->Add(IGameSaver::kBeforeSaving, Bind<&MultiplayerGameManager::Abandon>(this));
}

// Defined here because the header only forward-declares the view's class, and its `unique_ptr`
// needs the whole type to delete it.
MultiplayerGameManager::~MultiplayerGameManager() = default;

GameModeView& MultiplayerGameManager::View() { return *_view; }

// --- Points ----------------------------------------------------------------------------------------------------------

void MultiplayerGameManager::ScoreWord(const WordData& word, size_t playerIndex, int extraPoints) {
    const DateTime now = DateUtils::NowServer(), last = std::exchange(_lastWordFound[playerIndex], now);
    _wordFoundTimes[playerIndex].push_back(std::chrono::duration<float>(now - last).count());

    // Five letters and 3 extra points make an award of 8. The first callback lands one point per
    // call, the second whatever is left.
    const AwardPtr award = NewAward(playerIndex, word.Length() + extraPoints);
    _view->ShowWord(word, playerIndex, Bind(this, [this, award] { AddPoints(*award, 1); }),
                    Bind(this, [this, award] { Complete(award); }));
}

int MultiplayerGameManager::TakeTokens(const WordData& word, const Callback<ExtraScoreCollectible&, int>& onTaken) {
    int sum = 0;
    const auto tiles = _board.GetWordTiles(word);
    // Also those that a hint has hidden.
    for (auto* token :
         _board.Config.CollectibleSpawner->Object().GetAllInChildren<ExtraScoreCollectible>(Search::WithInactive)) {
        if (std::ranges::find(tiles, Ref(token->GetTile())) == tiles.end())
            continue;
        // Read before the token is destroyed below.
        const int points = token->GetExtraScore(word.Word);
        sum += points;
        onTaken(*token, points);
        // A hidden token still counts, but is not told that it is being collected.
        if (token->Object().IsActive())
            token->OnCollecting();
        token->Object().Destroy();
    }
    return sum;
}

void MultiplayerGameManager::FlyToken(ExtraScoreCollectible& token, size_t playerIndex, int points) {
    const AwardPtr award = NewAward(playerIndex, points);
    _view->FlyToken(token, playerIndex, points, Bind(this, [this, award] { AddPoints(*award, 1); }),
                    Bind(this, [this, award] { Complete(award); }));
}

MultiplayerGameManager::AwardPtr MultiplayerGameManager::NewAward(size_t playerIndex, int points) {
    // Shared with the view's callbacks, which may still come after the list has let the award go.
    return _awards.emplace_back(std::make_shared<Award>(playerIndex, points));
}

void MultiplayerGameManager::AddPoints(Award& award, int points) {
    // An award can't pay out more than it holds: surplus or late callbacks find nothing left, and
    // then no event is raised either.
    points = std::min(points, award.Left);
    if (points <= 0)
        return;
    award.Left -= points;
    _scores[award.PlayerIndex] += points;
    OnScoreModified(award.PlayerIndex, _scores[award.PlayerIndex]);
}

void MultiplayerGameManager::Complete(const AwardPtr& award) {
    // What the single steps haven't landed comes in now. An award that `LandPoints` has already
    // taken off the list is not reported as arrived again.
    AddPoints(*award, award->Left);
    if (std::erase(_awards, award) > 0)
        OnPointsArrived();
}

std::array<int, 2> MultiplayerGameManager::FullScores() const {
    // The same total whether or not the animations are through: a score of 12 with 4 points still
    // in flight gives 16.
    auto scores = _scores;
    for (const AwardPtr& award : _awards)
        scores[award->PlayerIndex] += award->Left;
    return scores;
}

// The list is emptied before the points land, so listeners to the score already see that nothing
// flies. `OnPointsArrived` is not called on this way.
void MultiplayerGameManager::LandPoints() {
    for (const AwardPtr& award : std::exchange(_awards, {}))
        AddPoints(*award, award->Left);
}

// --- The end ---------------------------------------------------------------------------------------------------------

void MultiplayerGameManager::LaunchEndLevelSuccess(Callback<> action) {
    // Stored first, because `IsBoardCompleted()` reads it and the hook below may ask.
    _endLevel = std::move(action);
    OnBoardCompleted();
}

void MultiplayerGameManager::Finish(BoardResult result) {
    // Does nothing if the match was settled before; the earlier result then stands.
    Settle(result);
    if (std::exchange(_hasEnded, true))
        return;
    LandPoints();
    OnFinished();
    _board.LevelWin(); // words may be missing
    // What the match has completed is announced over its result.
    Service<IInGameNotificationManager>().PauseVisualNotifications();
    _endLevel();
}

/// All that the match changes, in one step: the end popup only shows it, and may never open.
void MultiplayerGameManager::Settle(BoardResult result) {
    if (std::exchange(_isOver, true))
        return;
    _match->Result = result;
    _player.AddResult(result);
    _player.LogPlayerSpeed(_wordFoundTimes[kPlayerIndex]);
    // With a possible loss of 20 and a gain of 15, a win gives back 35 points and a draw 20, while
    // a defeat gives none. Net of what was taken, that is +15, 0 and -20.
    const bool isWin = result == BoardResult::Success;
    if (!_match->IsBot()) {
        _player.LogOpponentSpeed(_wordFoundTimes[kOpponentIndex]);
        auto& friends = Service<FriendsManager>();
        if (isWin)
            friends.AddWin(_match->OpponentData->Id);
        else if (result == BoardResult::Failure)
            friends.AddLoss(_match->OpponentData->Id);
    }
    // The possible loss was taken when the match was set up.
    if (result != BoardResult::Failure)
        _player.MatchMakingPoints += _match->MatchMakingPointLoss + (isWin ? _match->MatchMakingPointGain : 0);
    // Points in flight count as well, since settling may come before they land. Without a win the
    // player still gets trophies for the score, only not the bonus.
    _match->Trophies = FullScores()[kPlayerIndex] + (isWin ? Service<MultiplayerModel>().WinBonusTrophies : 0);
    _player.GiveTrophies(_match->Trophies, &_board);

    auto& achievements = Service<IAchievementsModel>();
    achievements.IncreaseAchievementProgress(AchievementType::PLAY_MULTIPLAYER, 1);
    if (_match->IsFriendly())
        achievements.IncreaseAchievementProgress(AchievementType::PLAY_FRIENDLY_MATCH, 1);
}

void MultiplayerGameManager::SettleDecided() {
    if (const auto decided = DecidedResult())
        Settle(*decided);
}

void MultiplayerGameManager::QuitLevel(bool playerDriven, Callback<> onQuitLevel) {
    // Copies `onQuitLevel`, as the popup may call this long after `QuitLevel` has returned.
    const auto quit = [this, playerDriven, onQuitLevel] {
        onQuitLevel();
        if (playerDriven)
            Abandon();
    };
    // Leaving can't change the outcome any more, so there is nothing to ask.
    if (_isOver || DecidedResult())
        return quit();
    ConfirmationPopupController::SpawnPopup(Bind(this, [this, quit](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription("confirmation_leave_title", "confirmation_leave_desc")
            .SetConfirmationCallback(Bind(this,
                                          [this, quit] {
                                              if (!_isOver) // else its end is on the way
                                                  quit();
                                          }),
                                     "confirmation_leave_button");
    }));
}

void MultiplayerGameManager::Abandon() {
    if (std::exchange(_hasEnded, true))
        return;
    // Comes before the check of `_isOver`, so that a match already decided counts with its result
    // and not as a quit.
    SettleDecided();
    if (std::exchange(_isOver, true)) {
        LandPoints();
    } else {
        // A more precise reason set earlier is kept. This branch bypasses `Settle`: no trophies
        // are given, and the matchmaking points taken at the start are not returned.
        if (QuitReason == Lexmoor::QuitReason::NONE)
            QuitReason = Lexmoor::QuitReason::PLAYER_QUIT;
        _match->Result = BoardResult::Quit;
        _player.AddResult(BoardResult::Quit);
        if (!_match->IsBot())
            Service<FriendsManager>().AddLoss(_match->OpponentData->Id);
        OnAbandoned();
    }
    // `Result` is set on both ways here, by `Settle` or as a quit.
    _board.TrackLevelEnd(_match->Result, QuitReason);
    _board.Handlers().MusicHandler->PlayMapMusic();
}

} // namespace Lexmoor
