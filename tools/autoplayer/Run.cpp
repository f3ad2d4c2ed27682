#include "tools/autoplayer/Run.h"

#include "tools/autoplayer/Options.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Player.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Referee.h"

#include "engine/base/Console.h"

#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>
#include <thread>

namespace Lexmoor::Autoplay {
namespace {

/// How the game's process ends. The sanitizers end it with 1, too.
enum Ending { Done = 0, Failed = 1, Closed = 10 };

constexpr std::chrono::seconds kLongestFrame(120);

Ending PlayUntilClosed(Phone& phone, Referee& referee, const Options& options, Record& record) {
    try {
        Player(phone, referee, record.Chance, options.IsWild).Play();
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
        Phone phone(options, record, [&] { referee.WatchFrame(); });
        try {
            ending = PlayUntilClosed(phone, referee, options, record);
        } catch (const Failure& failure) {
            phone.ShowLastMoments();
            std::printf("FAILED: %s\n", failure.what());
        }
        phone.CloseGame();
    }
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
    return WIFEXITED(status) ? static_cast<Ending>(WEXITSTATUS(status)) : Failed;
}

Ending SitInOwnProcess(const Options& options, Record& record) {
    const pid_t game = fork();
    if (game != 0)
        return game < 0 ? Failed : WaitFor(game, record);
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    Ending ending = Failed;
    Engine::Guard([&] { ending = Sit(options, record); });
    std::exit(ending);
}

void Report(const Record& record) {
    const auto frames = static_cast<double>(record.Frames);
    std::printf("%d levels won in %.0f frames of %.2f ms; starts of the game: %d. The slowest frames:\n",
                record.LevelsWon, frames, 1000 * record.ProcessorSeconds / frames, record.Starts);
    for (const SlowFrame& frame : record.SlowestFrames)
        std::printf("  %6.1f ms of work, %6.1f ms in all: %s\n", 1000 * frame.ProcessorSeconds, 1000 * frame.Seconds,
                    frame.Where.Text());
}

} // namespace

bool Run(const Options& given) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    setenv("LC_ALL", given.Locale.c_str(), 1);
    Options options = given;
    if (std::string folder = std::filesystem::temp_directory_path() / "lexmoor-XXXXXX"; given.Game.data.empty())
        options.Game.data = mkdtemp(folder.data());

    void* shared = mmap(nullptr, sizeof(Record), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Record& record = *new (shared) Record(options.Seed);
    Ending ending = Closed;
    while (ending == Closed)
        ending = SitInOwnProcess(options, record);
    Report(record);

    if (given.Game.data.empty())
        std::filesystem::remove_all(options.Game.data);
    return ending == Done;
}

} // namespace Lexmoor::Autoplay
