/*
 * Hosts the game in a window without a display and turns what a test does into SDL events. The
 * input methods only put events into SDL's queue; nothing comes of them until `Play` runs frames.
 * Points come in the engine's pixels, counted from the lower edge, and are turned over for SDL.
 * The application's settings are shared by the whole process, so the constructor keeps a copy and
 * the destructor puts it back.
 */
#include "tests/support/TestWindow.h"

#include "engine/base/Preferences.h"
#include "engine/ui/canvas/Screen.h"

#include <SDL.h>

namespace Tests {

using namespace Engine;

namespace {

SDL_Window* FindWindow() {
    SDL_Window* window = nullptr;
    // Windows of earlier tests in this process have used up numbers, so the live one needn't have
    // 1. The limit ends the search with null when there is none.
    for (unsigned id = 1; !window && id < 1000; ++id) // each new one has the next number
        window = SDL_GetWindowFromID(id);
    return window;
}

/// SDL counts from the upper edge.
int FromTop(float y) { return static_cast<int>(Screen::Current().Height() - y); }

} // namespace

TestWindow::TestWindow(LaunchOptions options) : _before(Application::Current()) {
    // SDL reads these when its video and audio start, so they must be set before the host is made.
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    if (options.data.empty())
        options.data = _folder.Path();
    _host.emplace(options);
    _window = FindWindow();
    Application::Current().targetFrameRate = 1000;
}

TestWindow::~TestWindow() {
    // The host goes first, while its settings and folder still exist. The preferences are read
    // again last, when the former application is back.
    _host.reset();
    Application::Current() = _before;
    Preferences::Reload();
}

void TestWindow::Play(int frames) {
    while (frames-- > 0)
        _host->RunFrame();
}

void TestWindow::MoveTo(Vector2 point) {
    SDL_Event event{SDL_MOUSEMOTION};
    event.motion.x = static_cast<int>(point.x);
    event.motion.y = FromTop(point.y);
    SDL_PushEvent(&event);
}

void TestWindow::Press(Vector2 point) { Click(SDL_MOUSEBUTTONDOWN, point); }

void TestWindow::Release(Vector2 point) { Click(SDL_MOUSEBUTTONUP, point); }

void TestWindow::Click(unsigned type, Vector2 point) {
    MoveTo(point);
    SDL_Event event{type};
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = static_cast<int>(point.x);
    event.button.y = FromTop(point.y);
    SDL_PushEvent(&event);
}

void TestWindow::Touch(int finger, Vector2 point, Engine::Touch::Phase phase) {
    using enum Engine::Touch::Phase;
    // SDL wants a finger's place as a fraction of the window, from the upper edge. On 1024 x 768
    // the point (256, 192) becomes (0.25, 0.75).
    const Vector2 size = Screen::Current().Size();
    SDL_Event event{phase == Began ? SDL_FINGERDOWN : phase == Moved ? SDL_FINGERMOTION : SDL_FINGERUP};
    event.tfinger.fingerId = finger;
    event.tfinger.x = point.x / size.x;
    event.tfinger.y = 1 - point.y / size.y;
    SDL_PushEvent(&event);
}

void TestWindow::PressKey(char32_t letter, char place, bool hasControl) {
    // Down and up are queued together, so no frame can run between them.
    for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
        SDL_Event event{type};
        // The place gives the physical key and the letter gives its meaning. On a French keyboard,
        // 'q' lies at place 'a'.
        event.key.keysym.scancode = SDL_GetScancodeFromKey(place);
        event.key.keysym.sym = static_cast<SDL_Keycode>(letter);
        event.key.keysym.mod = hasControl ? KMOD_LCTRL : KMOD_NONE;
        SDL_PushEvent(&event);
    }
}

void TestWindow::Type(const std::string& text) {
    SDL_Event event{SDL_TEXTINPUT};
    text.copy(event.text.text, sizeof event.text.text - 1);
    SDL_PushEvent(&event);
}

std::string TestWindow::Clipboard() {
    // SDL allocates this text for the caller, who must give it back with SDL_free.
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text.get();
}

void TestWindow::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

// This asks SDL to change the window itself, whereas `Minimize`, `Restore` and `Close` only queue
// the message that such a change would bring.
void TestWindow::Resize(int width, int height) { SDL_SetWindowSize(_window, width, height); }

void TestWindow::Minimize() { Tell(SDL_WINDOWEVENT_MINIMIZED); }

void TestWindow::Restore() { Tell(SDL_WINDOWEVENT_RESTORED); }

void TestWindow::Close() { Tell(SDL_WINDOWEVENT_CLOSE); }

void TestWindow::Tell(int windowEvent) {
    SDL_Event event{SDL_WINDOWEVENT};
    event.window.event = static_cast<Uint8>(windowEvent);
    SDL_PushEvent(&event);
}

} // namespace Tests
