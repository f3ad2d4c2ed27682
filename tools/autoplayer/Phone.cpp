/*
 * Turns a player's gestures into input for the hosted game, one frame at a time. Gestures fill
 * `_input` and hand it to `Frame`, which steps the host, notes the time it took, drops what counts
 * for one frame only and calls `_afterFrame` last. What that callback throws leaves the gesture
 * through its caller. Counts, timings and chance live in the shared `Record`, while the last moves
 * and the screen being watched belong to this object.
 */
#include "tools/autoplayer/Phone.h"

#include "game/bootstrap/RegisterGame.h"
#include "tools/autoplayer/Options.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Sight.h"

#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Console.h"

#include <cstdio>
#include <ctime>

namespace Lexmoor::Autoplay {
namespace {

constexpr int kPaintedInAHurry = 1000;
constexpr size_t kMovesKept = 30;
constexpr int kFramesToSettle = 40;
constexpr float kTremble = 3;
constexpr int kTapsForTwoFingers = 20;

double SecondsOn(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

} // namespace

Phone::Phone(const Options& options, Record& record, std::function<void()> afterFrame)
    : _options(options), _record(record), _afterFrame(std::move(afterFrame)), _host(options.Game) {
    Console::SetQuiet(!options.IsVerbose);
    ++record.Starts;
    // A new player's id is drawn from it, too, and a server must not meet one twice.
    if (!options.Game.server.isAllowed)
        Random::Shared().Seed(static_cast<std::int32_t>(record.Chance.Next()));
    RegisterGame();
    SceneLoader::Load(0);
}

void Phone::Wait(int frames) {
    while (frames-- > 0)
        Frame();
}

void Phone::Tap(Point point) {
    Random& chance = _record.Chance;
    const Point lifted = point + Point{chance.Range(-kTremble, kTremble), chance.Range(-kTremble, kTremble)};
    // Roughly one tap in twenty becomes a two-finger touch. Either kind takes three frames: down,
    // moved, up.
    if (chance.Range(0, kTapsForTwoFingers) == 0)
        return TapWithTwoFingers(point, lifted);
    Trace(std::array{point, lifted}, 1);
    Lift();
}

void Phone::TapWithTwoFingers(Point first, Point second) {
    using enum Touch::Phase;
    for (const Touch::Phase phase : {Began, Moved, Ended}) {
        _input.touches = {{.id = 0, .position = first, .phase = phase}, {.id = 1, .position = second, .phase = phase}};
        Frame();
    }
    // Touches outlast a frame, so they must go here or the next gesture would send them again.
    _input.touches.clear();
}

// Needs at least one point. Three points with 3 frames between take 1 + 2 * 3 = 7 frames, and the
// fractions 1/3, 2/3 and 3/3 make the finger land exactly on each point.
void Phone::Trace(std::span<const Point> points, int framesBetween) {
    _input.mouse = points.front();
    _input.buttons[InputFrame::Left] = true;
    Frame();
    for (size_t next = 1; next < points.size(); ++next) {
        for (int i = 1; i <= framesBetween; ++i) {
            _input.mouse =
                Lerp(points[next - 1], points[next], static_cast<float>(i) / static_cast<float>(framesBetween));
            Frame();
        }
    }
}

void Phone::Lift() {
    _input.buttons[InputFrame::Left] = false;
    Frame();
}

void Phone::Scroll(Point point, float steps) {
    _input.mouse = point;
    _input.scroll.y = steps;
    Frame();
}

void Phone::Press(Key key) {
    _input.keys.push_back({.key = key});
    Frame();
}

void Phone::Type(const std::string& text) {
    _input.keys.push_back({.key = Key::Text, .text = text});
    Frame();
}

void Phone::PutAway(double seconds) {
    _host.SendToBackground(seconds);
    Frame();
}

void Phone::RunLowOnMemory() {
    Guard([] { Application::Current().lowMemory.Raise(); });
    Frame();
}

void Phone::CloseGame() {
    // The picture comes first, while the host still has the screen to show.
    PictureScreen(Sight::TopScreen());
    _host.Leave();
    _record.UtcTicks = Clock::Current().UtcTicks();
}

// One step of the game. Pointer and button keep their state from frame to frame, which is how
// `Trace` holds the finger down until `Lift`.
void Phone::Frame() {
    // The thread's processor time leaves out what it spends asleep or waiting; the monotonic clock
    // counts that, too.
    const double processorStart = SecondsOn(CLOCK_THREAD_CPUTIME_ID), start = SecondsOn(CLOCK_MONOTONIC);
    // In a hurry only frames 0, 1000, 2000 and so on are painted. `NoteTime` raises the count
    // afterwards, so the first frame is among them.
    _host.Step(_input, !_options.IsHurried || _record.Frames % kPaintedInAHurry == 0);
    NoteTime(SecondsOn(CLOCK_THREAD_CPUTIME_ID) - processorStart, SecondsOn(CLOCK_MONOTONIC) - start);
    // Comes after the measurement, so that this wait isn't charged to the game.
    GameLoop::WaitForOthers(1.0 / 60);
    // Keys and scrolling are events of a single frame; left in place, they would be repeated in
    // the next.
    _input.keys.clear();
    _input.scroll = {};
    if (!_options.Screenshots.empty() && !_options.IsHurried)
        PictureNewScreen();
    _afterFrame();
}

void Phone::NoteTime(double processorSeconds, double seconds) {
    ++_record.Frames;
    _record.ProcessorSeconds += processorSeconds;
    // 3.45 ms gives 34.5 and so lands in slot 34; 50 ms or more goes to the last slot, 499.
    if (Sight::OpenBoard())
        ++_record.BoardFrames[std::min(static_cast<size_t>(processorSeconds * 10'000), _record.BoardFrames.size() - 1)];

    // Sorted with the slowest first, so the last row is the one to beat, and most frames end at
    // this comparison before any screen is looked up.
    auto& slowest = _record.SlowestFrames;
    if (processorSeconds <= slowest.back().ProcessorSeconds)
        return;
    const std::string screen = Sight::TopScreen();
    if (screen.empty() || Sight::Screens().find("loading") != std::string::npos) // no frame of play
        return;
    const auto known = std::ranges::find_if(slowest, [&](const SlowFrame& it) { return it.Screen.Text() == screen; });
    SlowFrame& frame = known == slowest.end() ? slowest.back() : *known;
    // A screen keeps one row. With 8 ms in the last row and 20 ms in its own, a frame of 12 ms
    // gets this far but must not replace the 20.
    if (processorSeconds > frame.ProcessorSeconds)
        frame = {processorSeconds, seconds, ShortText(screen), _record.Frames};
    std::ranges::sort(slowest, std::greater(), &SlowFrame::ProcessorSeconds);
}

void Phone::PictureNewScreen() {
    if (const std::string screen = Sight::TopScreen(); std::exchange(_screen, screen) != screen)
        _framesOnScreen = 0;
    // Equality, not "at least", makes this happen once per stay on a screen, at its fortieth
    // frame.
    if (++_framesOnScreen == kFramesToSettle)
        PictureScreen(_screen);
}

void Phone::PictureScreen(const std::string& screen) {
    if (_options.Screenshots.empty() || _options.IsHurried)
        return;
    // A picture that exists is kept, so later visits to the screen cost no new one.
    if (const auto file = _options.Screenshots / (screen + ".png"); !screen.empty() && !std::filesystem::exists(file))
        _host.SaveScreenshot(file);
}

void Phone::Tell(const std::string& move) {
    PictureScreen(Sight::TopScreen()); // the move may leave it
    _lastMoves.push_back("frame " + std::to_string(_record.Frames) + ", " + Sight::TopScreen() + ": " + move);
    if (_options.IsVerbose)
        std::puts(_lastMoves.back().c_str());
    if (_lastMoves.size() > kMovesKept)
        _lastMoves.pop_front();
}

void Phone::ShowLastMoments() {
    for (const std::string& move : _lastMoves)
        std::printf("  %s\n", move.c_str());
    // Without a folder for screenshots the failure is still pictured, and in a hurry, too, since
    // this goes round `PictureScreen`.
    const auto folder = _options.Screenshots.empty() ? std::filesystem::temp_directory_path() : _options.Screenshots;
    const auto file = folder / ("autoplay-failure-" + std::to_string(_options.Seed) + ".png");
    Guard([&] { _host.SaveScreenshot(file); });
    std::printf("At frame %s the screens are %s: %s\n", std::to_string(_record.Frames).c_str(),
                Sight::Screens().c_str(), file.c_str());
}

} // namespace Lexmoor::Autoplay
