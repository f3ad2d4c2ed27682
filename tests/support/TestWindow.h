#pragma once

// The game in a window of SDL's dummy driver, on a display of 1024 x 768 and of unknown density. What a hand does there
// reaches it as real events:
//
//     TestWindow window;
//     SceneLoader::Load("Main");
//     window.Press({100, 200});
//     window.Release({102, 200});
//     window.Play(2);
//
// Points are the engine's pixels. For the tests of modules that link `tests_window`.

#include "tests/support/TemporaryFolder.h"

#include "engine/base/Application.h"
#include "engine/host/Host.h"

#include <optional>
#include <string>

struct SDL_Window;

namespace Tests {

class TestWindow {
public:
    /// Without a folder in the options, the player is a new one.
    explicit TestWindow(Engine::LaunchOptions options = {});
    ~TestWindow();
    TestWindow(const TestWindow&) = delete;

    /// So many frames, as fast as they can be.
    void Play(int frames = 1);

    // What the next frames see.
    void MoveTo(Engine::Vector2 point);
    void Press(Engine::Vector2 point);
    void Release(Engine::Vector2 point);
    void Touch(int finger, Engine::Vector2 point, Engine::Touch::Phase phase);
    /// The key with this letter, which lies where an American keyboard has `place`. '\b' is backspace.
    void PressKey(char32_t letter, char place, bool hasControl = false);
    void Type(const std::string& text);

    void Resize(int width, int height);
    void Minimize();
    void Restore();
    void Close();

    /// The desktop's clipboard, as other programs see it.
    static std::string Clipboard();
    static void SetClipboard(const std::string& text);

private:
    void Click(unsigned type, Engine::Vector2 point);
    void Tell(int windowEvent);

    const Engine::Application _before;
    const TemporaryFolder _folder;
    std::optional<Engine::Host> _host;
    SDL_Window* _window = nullptr;
};

} // namespace Tests
