/*
 * Checks the running game after each frame and ends the run by throwing when a rule is broken.
 * Listeners on the console and the game's events only set state; `WatchFrame` reads it and does
 * the throwing for logged errors, lost patience and quitting. Once the game is loaded it hands the
 * player to the books, saves, departures and interruptions, then follows level and board.
 * Standings lie in the shared `Record`, so a level won before a restart can be compared with what
 * the game offers after it.
 */
#include "tools/autoplayer/Referee.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/Documents.h"
#include "game/modes/EventModeHandlers.h"
#include "game/modes/LevelStrategies.h"
#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Options.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Sight.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/dependency/Service.h"
#include "framework/dependency/Services.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"

#include <cstdio>
#include <ctime>
#include <fstream>
#include <unistd.h>

namespace Lexmoor::Autoplay {
namespace {

// In frames: 10,800 of them are three minutes at sixty a second.
constexpr int kPatience = 3 * 60 * 60;

double ResidentMegabytes() {
    double pages = 0, resident = 0;
    // The first two numbers are the total and the resident size in pages. With pages of 4096
    // bytes, 25,000 resident ones make 102.4 MB; if nothing can be read, the result is 0.
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return resident * getpagesize() / 1e6;
}

void PrintPlayer(const char* occasion, const PlayerModel& player) {
    std::printf("%s: level %d in %s, %s coins, %.1f MB\n", occasion, player.CurrentLevel(),
                player.CampaignLanguage().c_str(), std::to_string(player.Resources().Get("gold")).c_str(),
                ResidentMegabytes());
}

} // namespace

Referee::Referee(const Options& options, Record& record)
    : _options(options), _record(record), _books(record), _interruptions(record), _departures(options, record) {
    // The listener may run on any thread, so it only stores the text under the lock, and
    // `WatchFrame` throws it later. Just the first error is kept, as later ones may follow from
    // it.
    _console = Console::Listen([this](std::string_view text, std::string_view, Console::Kind kind) {
        const std::lock_guard lock(_mutex);
        const bool isError = kind != Console::Kind::Log && kind != Console::Kind::Warning;
        if (isError && !_options.BearsErrors && _firstError.empty() && !ExpectedError::Holds(text))
            _firstError = text;
    });
}

bool Referee::IsOver() const { return _isLoaded && _record.LevelsWon >= _record.LevelsToWin; }

std::string Referee::FirstError() const {
    const std::lock_guard lock(_mutex);
    return _firstError;
}

// The order decides which reason is reported: a logged error comes before lost patience, and that
// before quitting. These checks also run while the game is loading.
void Referee::WatchFrame() {
    if (const std::string error = FirstError(); !error.empty())
        throw Failure("the game logged: " + error);
    if (++_framesWithoutProgress > kPatience)
        throw Failure("the game can't be played on: no word was found for three minutes.");
    if (Application::Current().isQuitting && _options.MayLeave())
        throw GameClosed();
    if (Application::Current().isQuitting)
        throw Failure("the game has quit.");
    // The services may not exist in the first frames, so this is tried until they do.
    if (!_isListening && Dependency::Services::Instance())
        ListenToGame();
    if (!_isLoaded)
        return;
    _departures.CheckWins();
    PlayerModel& player = Service<PlayerModel>();
    if (_options.SavesOften)
        _saves.WatchFrame(player, _record.Chance);
    _books.Check(player);
    if (_options.IsVerbose)
        TellBalance(player);
    _interruptions.WatchFrame();
    // An empty name doesn't replace `_screen`, so a screen that returns after a gap without any is
    // not counted twice.
    if (const std::string screen = Sight::TopScreen(); !screen.empty() && std::exchange(_screen, screen) != screen)
        ++_record.Screens[screen];
    // The level goes first: it clears `IsSolved` after a win, before `WatchBoard` could take the
    // next level for the old one.
    WatchLevel(player);
    WatchBoard(player);
}

void Referee::ListenToGame() {
    _isListening = true;
    _books.ListenToGame();
    _saves.ListenToGame();
    auto& events = Service<AppEvents::IAppEvents>();
    // Until the game is loaded again, `WatchFrame` stops before it touches the player.
    events.GameWillRestart().Add(0, [this] { _isLoaded = false; });
    events.GameWasLoaded().Add(0, [this] {
        _isLoaded = true;
        if (++_record.StartsToday == 1)
            _interruptions.Begin(Pause::FirstStartOfDay);
        _interruptions.OnGameLoaded(Service<PlayerModel>());
        PrintPlayer("Loaded", Service<PlayerModel>());
        // `std::clock` gives the processor time of the process, not the time that passed.
        std::printf("  after %.2f s of work\n", static_cast<double>(std::clock()) / CLOCKS_PER_SEC);
    });
}

/// With the time that the player's document bears.
void Referee::TellBalance(const PlayerModel& player) {
    const std::string balance = Documents::ToJson(ResourcePoolParser::Serialize(player.Resources()));
    if (std::exchange(_balance, balance) != balance)
        std::printf("Owned at %lld: %s\n", static_cast<long long>(TimeUtils::Timestamp()), balance.c_str());
}

// From level 12 only 13 counts as a win; 11 or 14 ends the run. A change of language is no jump,
// because each language has its own standing.
void Referee::WatchLevel(const PlayerModel& player) {
    Standing& standing = StandingOf(player);
    const int level = player.CurrentLevel();
    if (level == standing.Level)
        return;
    if (level != standing.Level + 1)
        throw Failure("the player went from level " + std::to_string(standing.Level) + " to " + std::to_string(level) +
                      ".");
    standing.Level = level;
    standing.IsSolved = false;
    ++_record.LevelsWon;
    _interruptions.Begin(Pause::BetweenLevels);
    _framesWithoutProgress = 0;
    PrintPlayer("Won", player);
}

void Referee::WatchBoard(const PlayerModel& player) {
    const BoardSceneController* scene = Sight::Board();
    if (!scene)
        return;
    const BaseBoardController& board = scene->Board();
    if (_options.LeavesAtWins || _options.DiesAtWins)
        _departures.WatchBoard(board);
    // Only one more word than in the last frame is progress. From 3 to 4 resets the count; from 0
    // to 5, as when a board appears with words already found, does not.
    if (const size_t words = board.WordsFound.size(); std::exchange(_wordsFound, words) + 1 == words)
        _framesWithoutProgress = 0;
    const bool isOnMap =
        board.CurrentGameType == GameType::SAGA_MAP || board.CurrentGameType == GameType::SAGA_MAP_INFINITE;
    if (!isOnMap) // the player has gone to another mode
        _interruptions.End();
    // An event's levels are never saved.
    if (board.IsRepeatingLevel || !isOnMap || !board.Handlers().SaveLevelHander->CanSaveLoadLevel())
        return;
    Standing& standing = StandingOf(player);
    const bool isWon = board.Result() == BoardResult::Success;
    // Acts only in the frame where the result turns to success. If the player already stands at 13
    // while `_levelOnBoard` is 12, the win has been counted, and marking 13 as solved would be
    // wrong.
    if (!std::exchange(_wasWon, isWon) && isWon && _levelOnBoard == standing.Level)
        standing.IsSolved = true;
    // Past this point the wheel takes words and some remain, so the level is really being played.
    if (isWon || !scene->LetterSelector().Enabled() || board.RemainingWords() == 0)
        return;
    _levelOnBoard = standing.Level;
    _interruptions.End();
    // `IsSolved` outlasts the process, so this also finds a win that was lost between two starts.
    if (standing.IsSolved && standing.Level > 1) // the first one always begins anew, for its tutorial
        throw Failure("level " + std::to_string(standing.Level) + " was won, and must be played again.");
}

// Finds the row of the player's language or fills a free one. Level 0 marks a free row, and rows
// fill from the front, so reaching one means that the language is new.
Standing& Referee::StandingOf(const PlayerModel& player) {
    for (Standing& standing : _record.Standings) {
        if (standing.Level == 0)
            standing = {ShortText(player.CampaignLanguage()), player.CurrentLevel()};
        if (standing.Language.Text() == player.CampaignLanguage())
            return standing;
    }
    throw Failure("there are more languages than the record holds.");
}

} // namespace Lexmoor::Autoplay
