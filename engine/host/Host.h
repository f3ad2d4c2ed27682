#pragma once

// Runs the game: in a window, or without one for tests, pictures and measurements.

#include "engine/host/GameLoop.h"
#include "engine/host/LaunchOptions.h"
#include "engine/host/PlayScript.h"

#include <functional>
#include <memory>
#include <optional>

namespace Engine {

class AudioDevice;
class Clock;
class FolderLock;
class Renderer;
class Window;

class Host {
public:
    explicit Host(const LaunchOptions& options);
    ~Host();

    /// Plays until the game or the player ends it, or the frames are up. Without a window and a number of frames also
    /// to the end of the play-through. False when that has failed.
    bool Run();
    /// One frame of `Run`.
    void RunFrame();

    // In place of `Run`, for a program that plays without a window.
    /// One frame. Unless `isPainted`, nothing is drawn.
    void Step(const InputFrame& input, bool isPainted = true);
    void SendToBackground(double seconds);
    void SaveScreenshot(const std::filesystem::path& file);
    /// After the last frame.
    void Leave();

private:
    class TemporaryFolder;

    bool IsOver(int frame) const;
    InputFrame ReadInput();
    void FitScreen();
    void Draw();
    void WaitForNextFrame();
    double SecondsSinceLastFrame();
    void GoToBackground();
    void StayInBackground(const std::function<void()>& wait);
    void Play(const std::function<void()>& part);
    void EndWithDisplay();

    LaunchOptions _options;
    std::unique_ptr<TemporaryFolder> _newPlayersData;
    std::unique_ptr<FolderLock> _lock;
    std::unique_ptr<Clock> _clock;
    std::unique_ptr<Window> _window;
    std::unique_ptr<Renderer> _renderer;
    std::unique_ptr<AudioDevice> _audio; // a run without a window is silent
    std::optional<PlayScript> _script;
    std::unique_ptr<GameLoop> _loop;
    std::uint64_t _drawnVersion = 0;
    double _frameStart = 0;
    bool _isInBackground = false;
    bool _isPlaying = false;
    bool _isDisplayGone = false;
};

} // namespace Engine
