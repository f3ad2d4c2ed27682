#include "tools/autoplayer/Departures.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/events/daily/PlayerDailyPuzzleModel.h"
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/modes/LevelStrategies.h"
#include "tools/autoplayer/Options.h"

#include "framework/dependency/Service.h"

#include <csignal>
#include <cstdio>

namespace Lexmoor::Autoplay {
namespace {

constexpr int kMostFrames = 5 * 60;

/// What the player's document has counted in modes whose levels are never won again.
Wins CountWins() {
    const auto excursion = Service<EventsModel>().RunningEvent<LevelEventModel>();
    auto& events = Service<PlayerEventsModel>();
    const bool hasBegun = excursion && events.HasBegun(*excursion);
    Wins wins{.Excursion = hasBegun ? events.GetPlayerEventModel(*excursion)->Level : 0,
              .Duels = Service<PlayerMultiplayerModel>().GameCount};
    for (const auto& [day, puzzle] : Service<PlayerDailyPuzzleModel>().FinishedDailyPuzzleData)
        wins.DailyPuzzles += puzzle.Played + puzzle.Finished; // the second tells of one that was played again
    return wins;
}

bool IsWon(const BaseBoardController& board) {
    return board.Result() == BoardResult::Success ||
           (!board.Level().Words().empty() && board.RemainingWords() == 0 && board.Result() != BoardResult::Quit);
}

/// Once none is hidden the next save counts the win, though the last word may still be on its way.
bool HidesLetters(const BaseBoardController& board) {
    return std::ranges::any_of(board.OpenWords(), [&](const WordData* word) {
        return std::ranges::any_of(board.GetWordTiles(*word), &Tile::IsHidden);
    });
}

/// None where the win is one of the campaign, or only a step of a longer game.
int Wins::* CounterOf(const BaseBoardController& board) {
    if (board.CurrentGameType == GameType::DAILY_PUZZLE)
        return &Wins::DailyPuzzles;
    if (board.CurrentGameType == GameType::MULTIPLAYER)
        return &Wins::Duels;
    const bool isExcursion = board.CurrentGameType == GameType::SAGA_MAP && !board.IsRepeatingLevel &&
                             !board.Handlers().SaveLevelHander->CanSaveLoadLevel();
    return isExcursion ? &Wins::Excursion : nullptr;
}

} // namespace

void Departures::WatchBoard(const BaseBoardController& board) {
    const bool isWon = IsWon(board);
    int Wins::* counter = CounterOf(board);
    if (!isWon && (!counter || HidesLetters(board)))
        _record.WinsBefore = CountWins();
    if (!isWon) // the player has gone on to the next level
        _framesLeft = -1;
    if (!std::exchange(_wasWon, isWon) && isWon && _record.Chance.FlipCoin()) {
        _framesLeft = _record.Chance.Range(0, kMostFrames);
        _expected = _record.WinsBefore;
        if (counter)
            ++(_expected.*counter);
    }
    if (_framesLeft >= 0 && _framesLeft-- == 0)
        Leave();
}

void Departures::Leave() {
    if (_options.DiesAtWins)
        kill(0, SIGKILL);
    _record.ComesBackTomorrow = _record.Chance.Range(0, 3) == 0;
    if (_record.ComesBackTomorrow) // another excursion may be on by then
        _expected.Excursion = 0;
    _record.ExpectedWins = _expected;
    _record.WantsOtherLanguage = _record.Chance.Range(0, 3) == 0;
    std::puts("Left at a win.");
    throw GameClosed();
}

void Departures::CheckWins() {
    if (std::exchange(_hasChecked, true))
        return;
    const std::optional<Wins> expected = std::exchange(_record.ExpectedWins, {});
    if (!expected)
        return;
    const Wins counted = CountWins();
    for (const auto& [counter, name] :
         {std::pair(&Wins::Excursion, "an excursion's level"), std::pair(&Wins::DailyPuzzles, "a daily puzzle"),
          std::pair(&Wins::Duels, "a duel")})
        if (counted.*counter < (*expected).*counter)
            throw Failure(std::string("the win of ") + name + " was lost with the window.");
}

} // namespace Lexmoor::Autoplay
