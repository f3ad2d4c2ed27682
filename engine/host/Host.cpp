#include "engine/host/Host.h"

#include "engine/assets/Resources.h"
#include "engine/audio/AudioDevice.h"
#include "engine/base/Application.h"
#include "engine/base/BackgroundWork.h"
#include "engine/base/Clock.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/Files.h"
#include "engine/base/MainThread.h"
#include "engine/base/Preferences.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/host/FolderLock.h"
#include "engine/host/Window.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/canvas/Screen.h"

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <malloc.h>
#include <thread>
#include <utility>

namespace Engine {
namespace {

constexpr double kHeadlessFrame = 1.0 / 60;
/// What is sent on the way out has so long to arrive.
constexpr double kLastSendSeconds = 0.5;
constexpr double kLongestFrame = 1.0 / 20;
constexpr int kIconSize = 128;

/// The length of a frame at the game's pace. A rate of 0 or less says that it has none.
double TargetFrame() {
    const int rate = Application::Current().targetFrameRate;
    return 1.0 / (rate > 0 ? rate : 60);
}

std::filesystem::path DefaultDataFolder() {
    const std::string& name = Application::Current().folderName;
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
        return std::filesystem::path(data) / name;
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share" / name;
}

void DescribeApplication(const LaunchOptions& options) {
    Application& application = Application::Current();
    application.persistentFolder = std::filesystem::absolute(options.data.empty() ? DefaultDataFolder() : options.data);
    application.packagedFolder = std::filesystem::absolute(options.assets);
    application.frameworkFolder = std::filesystem::absolute(options.frameworkAssets);
    application.launchUrl = options.openUrl;
    ServerOptions::Current() = options.server;
    if (!std::filesystem::is_directory(application.packagedFolder))
        throw FileNotFoundException("The game's content is not in '" + options.assets.string() + "'.");
    std::error_code error;
    if (!std::filesystem::create_directories(application.persistentFolder, error) && error)
        throw IoException("The player's folder '" + application.persistentFolder.string() + "': " + error.message());
    // Only its owner can make it private; others may have been let in on purpose.
    std::filesystem::permissions(application.persistentFolder, std::filesystem::perms::owner_all, error);
}

/// Left alone, the allocator takes ever larger blocks from its heap, and keeps the holes that they leave.
void ReturnFreedPictures() {
    mallopt(M_MMAP_THRESHOLD, 512 << 10);
    mallopt(M_TRIM_THRESHOLD, 1 << 20);
}

volatile std::sig_atomic_t endingSignal = 0;

/// As SDL does it for a window.
void EndInOrderOnSignals() {
    endingSignal = 0;
    struct sigaction action{}, usual{};
    action.sa_handler = [](int signal) { endingSignal = signal; };
    action.sa_flags = SA_RESTART;
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        if (sigaction(signal, nullptr, &usual) == 0 && usual.sa_handler == SIG_DFL)
            sigaction(signal, &action, nullptr);
}

std::string ReadScript(const std::filesystem::path& file) {
    if (auto text = ReadWholeFile(file))
        return *std::move(text);
    throw FileNotFoundException("There is no play-through '" + file.string() + "'.");
}

} // namespace

/// Goes with the host, also when a signal ends it.
class Host::TemporaryFolder {
public:
    TemporaryFolder() {
        EndInOrderOnSignals();
        if (!mkdtemp(path.data()))
            throw IoException("Could not make a folder like '" + path + "'.");
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
        if (endingSignal) {
            std::signal(endingSignal, SIG_DFL);
            std::raise(endingSignal);
        }
    }

    std::string path = std::filesystem::temp_directory_path() / (Application::Current().folderName + "-XXXXXX");
};

Host::Host(const LaunchOptions& options) : _options(options) {
    MainThread::Claim();
    ReturnFreedPictures();
    if (options.isHeadless && options.data.empty()) {
        _newPlayersData = std::make_unique<TemporaryFolder>();
        _options.data = _newPlayersData->path;
    }
    DescribeApplication(_options);
    _lock = std::make_unique<FolderLock>(Application::Current().persistentFolder);
    RemoveAbandonedWrites(Application::Current().persistentFolder);
    if (options.isHeadless) {
        _clock = std::make_unique<ManualClock>();
        _renderer = Renderer::CreateHeadless(options.width, options.height);
    } else {
        _clock = std::make_unique<Clock>();
        _window = std::make_unique<Window>(Application::Current().name, options.width, options.height);
        _renderer = Renderer::CreateForWindow(_window->Handle());
        _window->OnDisplayGone([this] { EndWithDisplay(); });
        if (!options.hasOwnSize)
            _window->FitDesktop();
        _audio = std::make_unique<AudioDevice>();
        Screen::Current().SetDpi(_window->Dpi());
    }
    if (options.utcTicks)
        _clock->SetUtcTicks(*options.utcTicks);
    if (!options.clock.empty())
        _clock->ShareThrough(options.clock);
    FitScreen();
    if (!options.input.empty())
        _script.emplace(ReadScript(options.input),
                        PlayScript::Host{.takeScreenshot = [this](const auto& file) { SaveScreenshot(file); },
                                         .sendToBackground = [this](double seconds) { SendToBackground(seconds); }});
    _loop = std::make_unique<GameLoop>();
    if (const auto icon = _window ? Resources::Load<Texture>(Application::Current().icon) : nullptr)
        _window->SetIcon(icon->Resized(kIconSize, kIconSize)->GetBitmap());
}

Host::~Host() {
    _loop = nullptr; // its end may still change preferences
    Guard(Preferences::Save);
}

bool Host::Run() {
    for (int frame = 0; !IsOver(frame); ++frame)
        RunFrame();
    if (_script)
        _script->Stop();
    if (!_options.screenshot.empty())
        SaveScreenshot(_options.screenshot);
    Leave();
    return !_script || !_script->HasFailed();
}

void Host::Leave() {
    GoToBackground(); // a phone ends no game that is in front, so that is where everything is saved
    AwaitedAnswer::WaitForAll(kLastSendSeconds);
}

bool Host::IsOver(int frame) const {
    if (Application::Current().isQuitting || endingSignal)
        return true;
    if (_options.frames)
        return frame >= *_options.frames;
    return _options.isHeadless && _script && _script->IsOver();
}

void Host::RunFrame() {
    const InputFrame input = ReadInput();
    if (_window && _window->IsMinimized())
        return StayInBackground([this] { _window->WaitWhileMinimized(); });
    if (_window && _window->TakeRepaintWish()) {
        Guard([this] { FitScreen(); });
        _drawnVersion = 0;
    }
    Step(input);
    if (_window)
        WaitForNextFrame();
    else
        GameLoop::WaitForOthers(kHeadlessFrame);
}

void Host::Step(const InputFrame& input, bool isPainted) {
    Play([&] { _loop->Update(SecondsSinceLastFrame(), input); });
    if (isPainted)
        Draw();
    Play([&] { _loop->EndFrame(); });
}

/// A part of the frame that the game must finish before it can be saved.
void Host::Play(const std::function<void()>& part) {
    _isPlaying = true;
    part();
    _isPlaying = false;
    if (_isDisplayGone)
        EndWithDisplay();
}

/// The display is gone. Nothing can be asked of it any more, so that the window isn't even closed.
void Host::EndWithDisplay() {
    _isDisplayGone = true;
    if (_isPlaying) // the game itself has called the display, as for the clipboard
        return;
    Leave();
    Console::Error("The display is gone, and the game has ended with it.");
    std::_Exit(1);
}

InputFrame Host::ReadInput() {
    InputFrame input = _window ? _window->ReadInput() : InputFrame{};
    if (_script && !_script->IsOver())
        return _script->Next();
    return input;
}

void Host::FitScreen() {
    const Vector2 size{static_cast<float>(_renderer->Width()), static_cast<float>(_renderer->Height())};
    Screen::Current().Resize(size);
    Screen::Current().SetSafeArea({0, 0, size.x, size.y - static_cast<float>(_options.notch)});
}

/// A frame that shows the same as the last one is not drawn again.
void Host::Draw() {
    const DrawList& list = UiSystem::Draw();
    if (_drawnVersion == list.Version())
        return;
    _drawnVersion = list.Version();
    _renderer->Draw(list, Application::Current().background);
    _renderer->Present();
}

double Host::SecondsSinceLastFrame() {
    if (_options.isHeadless)
        return kHeadlessFrame;
    const double now = _clock->RealTimeSinceStart();
    const double seconds = _frameStart == 0 ? kHeadlessFrame : now - _frameStart;
    _frameStart = now;
    _clock->SetLongestFrame(std::max(kLongestFrame, 2 * TargetFrame()));
    return seconds;
}

void Host::WaitForNextFrame() {
    const double left = _frameStart + TargetFrame() - _clock->RealTimeSinceStart();
    if (left > 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

void Host::SendToBackground(double seconds) {
    StayInBackground([&] {
        _clock->PassOutsideFrames(seconds);
        BackgroundWork::Run();
    });
}

void Host::GoToBackground() {
    if (std::exchange(_isInBackground, true))
        return;
    Guard([] { Application::Current().paused.Raise(true); });
    Guard(Preferences::Save);
}

/// As on a phone, a game that the player does not see stands still: no frame runs and no sound plays during `wait`.
void Host::StayInBackground(const std::function<void()>& wait) {
    Application& application = Application::Current();
    GoToBackground();
    const bool wasSilent = _audio && _audio->IsPaused();
    if (_audio) {
        _audio->SetPaused(true);
        _audio->StopAnnouncement();
    }
    wait();
    if (_audio)
        _audio->SetPaused(wasSilent);
    _frameStart = 0;
    _isInBackground = application.isQuitting;
    if (!_isInBackground)
        Guard([&] { application.paused.Raise(false); });
}

void Host::SaveScreenshot(const std::filesystem::path& file) {
    Draw();
    WriteWholeFile(file, _renderer->Capture()->ToPng());
}

} // namespace Engine
