/*
 * Runs the game for days on end or crawls through its screens, one forked process for each start.
 * The parent prepares language, folder, clock and first level, then maps a `Record` that it shares
 * with its children. A child plays in `Sit` and tells its `Ending` by the exit code, while all
 * else it has to tell goes through the record. Meanwhile the parent watches the record's frame
 * count, to end a game that hangs. `PlayDays` carries one player from day to day; `CrawlAll`
 * starts over from the same document until no way is left.
 */
#include "tools/autoplayer/Run.h"

#include "tools/autoplayer/Beginning.h"
#include "tools/autoplayer/Crawler.h"
#include "tools/autoplayer/Options.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Player.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Referee.h"
#include "tools/autoplayer/Report.h"

#include "engine/base/Console.h"

#include <csignal>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <map>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace Lexmoor::Autoplay {
namespace {

/// How the game's process ends. The sanitizers end it with 1, too.
enum Ending { Done = 0, Failed = 1, Closed = 10 };

// How long the frame count may stand still before `WaitFor` kills the game.
constexpr std::chrono::seconds kLongestFrame(120);
constexpr std::int64_t kDay = 86'400 * 10'000'000ll; // of the device's clock

// Only the closing of the game is caught here and leads to another start; a `Failure` goes on to
// `Sit`, which prints it.
Ending PlayUntilClosed(Phone& phone, Referee& referee, const Options& options, Record& record) {
    Player player(phone, referee, options, record);
    try {
        if (options.TapsToCrawl == 0) {
            player.Play();
        } else {
            // While crawling, the game's data lies in a folder of one start, and the list of ways
            // one level up, where all starts share it.
            Ways ways(options.Game.data.parent_path());
            Crawler(phone, referee, player, ways).Crawl();
        }
        return Done;
    } catch (const GameClosed&) {
        return Closed;
    }
}

/// One start of the game.
Ending Sit(const Options& options, Record& record) {
    Referee referee(options, record);
    Ending ending = Failed;
    {
        // The phone calls the referee at its frames, so the referee is declared first and outlives
        // it. The inner scope ends the phone before the referee is asked for errors, so that those
        // logged while closing count, too.
        Phone phone(options, record, [&] { referee.WatchFrame(); });
        try {
            ending = PlayUntilClosed(phone, referee, options, record);
        } catch (const Failure& failure) {
            phone.ShowLastMoments();
            std::printf("FAILED: %s\n", failure.what());
        }
        phone.CloseGame();
    }
    // A run that failed has told its reason already; here a `Done` or `Closed` becomes `Failed`
    // when an error was logged.
    if (ending != Failed && !referee.FirstError().empty()) {
        std::printf("FAILED: on its way out the game logged: %s\n", referee.FirstError().c_str());
        return Failed;
    }
    return ending;
}

Ending WaitFor(pid_t game, const Record& record) {
    using Steady = std::chrono::steady_clock;
    auto lastFrameAt = Steady::now();
    int status = 0;
    // Without blocking, waitpid gives 0 as long as the child runs. After a kill the loop goes on
    // until the child is reaped, and the signal is then found in `status`.
    for (std::int64_t frames = 0; waitpid(game, &status, WNOHANG) == 0;) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (frames != record.Frames) {
            frames = record.Frames;
            lastFrameAt = Steady::now();
        } else if (Steady::now() - lastFrameAt > kLongestFrame) {
            std::puts("FAILED: the game hangs.");
            kill(game, SIGKILL);
        }
    }
    if (WIFSIGNALED(status))
        std::printf("FAILED: the game ended with '%s'.\n", strsignal(WTERMSIG(status)));
    // Who was ended by a signal has no exit code, and counts as failed.
    return WIFEXITED(status) ? static_cast<Ending>(WEXITSTATUS(status)) : Failed;
}

// The parent returns from here with the child's ending; the child leaves by std::exit and doesn't
// come back to the caller's loops.
Ending SitInOwnProcess(const Options& options, Record& record) {
    const pid_t game = fork();
    if (game != 0)
        return game < 0 ? Failed : WaitFor(game, record);
    // The kernel kills the child when its parent dies, so an aborted run leaves no game behind.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    Ending ending = Failed;
    Engine::Guard([&] { ending = Sit(options, record); });
    std::exit(ending);
}

/// With the starts that it takes.
Ending PlayDay(Options& options, Record& record) {
    // The goal grows with the days, as the record goes on: with 20 levels a day it is 60 on the
    // third.
    record.LevelsToWin += options.Levels;
    record.ActivitiesDone = 0;
    record.StartsToday = 0;
    Ending ending = Closed;
    while (ending == Closed) {
        ending = SitInOwnProcess(options, record);
        // The next start takes up the time where the last one left it. The exchange clears the
        // wish to come back tomorrow, so it moves the clock by one day only.
        options.Game.utcTicks = record.UtcTicks + (std::exchange(record.ComesBackTomorrow, false) ? kDay : 0);
    }
    constexpr int kDaysToCollect = 3;
    // Counts days in a row; one day without such a letter sets it back to 0, and the third in a
    // row fails.
    record.DaysWithLetter = record.HasLetterWithPrize ? record.DaysWithLetter + 1 : 0;
    if (ending == Done && options.IsCurious && record.DaysWithLetter == kDaysToCollect) {
        std::puts("FAILED: a prize has lain in the inbox for days.");
        return Failed;
    }
    return ending;
}

// Set before any fork, so that the children inherit it; "de" becomes "de_DE.UTF-8". A language
// that the map lacks throws.
void SpeakAsDevice(const std::string& language) {
    const std::map<std::string, const char*> locales{
        {"en", "en_US"}, {"es", "es_ES"}, {"de", "de_DE"}, {"ar", "ar_EG"}};
    setenv("LC_ALL", (locales.at(language) + std::string(".UTF-8")).c_str(), 1);
}

/// A folder's time goes on where it was left.
void SetClock(Engine::LaunchOptions& game) {
    game.clock = game.data / "clock";
    std::int64_t ticks = 0;
    // A time that was asked for goes before the stored one. A missing or too short file leaves the
    // time unset.
    if (!game.utcTicks &&
        std::ifstream(game.clock, std::ios::binary).read(reinterpret_cast<char*>(&ticks), sizeof ticks) && ticks > 0)
        game.utcTicks = ticks;
}

bool PlayDays(Options& options, Record& record) {
    Ending ending = PlayDay(options, record);
    int days = 1;
    for (; ending == Done && days < options.Days; ++days) {
        // `PlayDay` has set the time by now, as it makes at least one start.
        options.Game.utcTicks = *options.Game.utcTicks + kDay;
        ending = PlayDay(options, record);
    }
    if (options.Levels > 0) // else only a folder was made
        ReportFrames(record);
    if (!options.IsWild && record.LevelsWon > 0) {
        ReportPopups(record);
        ReportGifts(record, days);
        ReportScreens(record);
    }
    return ending == Done;
}

/// Each start begins with the player as they were, in a folder of its own, which stays when something was wrong there.
bool CrawlAll(const Options& given, Record& record) {
    const std::filesystem::path folder = given.Game.data, document = folder / "local_user.json";
    Ways::BeginAnew(folder);
    if (Ways ways(folder); ways.IsEmpty())
        Crawler::Begin(ways, given.TapsToCrawl);
    Options options = given;
    options.IsHurried = true;
    int faults = 0;
    // Read from the folder anew each time, since the ways are taken and added in the child's
    // memory and reach the parent only through the files.
    while (!Ways(folder).IsEmpty()) {
        // The number rises only with a fault, so a start without one has its folder emptied and
        // used again: fine, faulty, fine use start-1, start-1 and start-2.
        options.Game.data = options.Screenshots = folder / ("start-" + std::to_string(faults + 1));
        std::filesystem::remove_all(options.Game.data);
        std::filesystem::create_directory(options.Game.data);
        if (std::filesystem::exists(document))
            std::filesystem::copy(document, options.Game.data);
        // Built in the same shared memory, so the counts begin anew and the next child still
        // writes where the parent reads.
        new (&record) Record(options.Seed);
        faults += SitInOwnProcess(options, record) == Failed;
    }
    std::printf("Went all ways. Faults: %d\n", faults);
    return faults == 0;
}

} // namespace

bool Run(const Options& given) {
    // Written line by line even into a pipe or file; text still in the buffer at a fork would be
    // printed by both processes.
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    SpeakAsDevice(given.Language);
    Options options = given;
    if (std::string folder = std::filesystem::temp_directory_path() / "lexmoor-XXXXXX"; given.Game.data.empty())
        options.Game.data = mkdtemp(folder.data());
    SetClock(options.Game);
    if (options.FirstLevel > 1 && !std::filesystem::exists(options.Game.data / "local_user.json"))
        BeginAt(options.FirstLevel, options.Language == "ar" ? "en" : options.Language, options.Game.data,
                options.Game.assets);

    // Shared, or the fork would give the child a copy and the parent would see none of its counts.
    // For the same reason what the record holds has to lie within it: memory that a child
    // allocates elsewhere doesn't reach the parent.
    void* shared = mmap(nullptr, sizeof(Record), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Record& record = *new (shared) Record(options.Seed);
    const bool isFine = options.TapsToCrawl > 0 ? CrawlAll(options, record) : PlayDays(options, record);
    // Only a folder made here is removed; one that was given stays.
    if (given.Game.data.empty())
        std::filesystem::remove_all(options.Game.data);
    return isFine;
}

} // namespace Lexmoor::Autoplay
