/*
 * Turns SDL's events into one `InputFrame` for each `ReadInput`. `State::Read` moves what SDL has
 * queued into the window's own queue and handles it from the front, up to and including the first
 * press or release; the rest waits for later reads. `Handle` writes into the one `InputFrame` in
 * `State`, where held buttons and touches last from frame to frame while keys, wheel and ways
 * start empty, and the caller gets a copy. While the window is minimised, `WaitWhileMinimized`
 * keeps reading in place of the game's frames. The constructor also lends the program the
 * desktop's clipboard, and the destructor gives the old one back.
 */
#include "engine/host/Window.h"

#include "engine/base/Application.h"
#include "engine/base/BackgroundWork.h"
#include "engine/base/Clock.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/graphics/Bitmap.h"
#include "engine/host/XDesktop.h"
#include "engine/ui/input/Clipboard.h"
#include "engine/ui/input/Closing.h"
#include "engine/ui/input/Input.h"

#include <SDL.h>
#include <algorithm>
#include <csignal>
#include <deque>
#include <optional>
#include <string_view>
#include <utility>

namespace Engine {
namespace {

// Pixels. The constructor takes the smaller of this and the size asked for, so a window opened 200
// wide may stay 200 wide.
constexpr int kLeastSide = 240;

/// A layout without Latin letters has their shortcuts in the same places as the others.
SDL_Keycode LatinOf(const SDL_Keysym& pressed) {
    // Arrows, Home and the like lie above 0x7F too, but carry the scancode bit; they have to keep
    // their own code.
    const bool isForeignLetter = pressed.sym > 0x7F && (pressed.sym & SDLK_SCANCODE_MASK) == 0;
    const bool isLettersPlace = pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z;
    // The Cyrillic letter on the place of C comes as 0x441 with scancode 6; A is scancode 4, so
    // this gives 'a' + 2 = 'c', and Ctrl+C works there.
    return isForeignLetter && isLettersPlace ? SDLK_a + (pressed.scancode - SDL_SCANCODE_A) : pressed.sym;
}

// A key without a counterpart is dropped by `AddKey`. Of the letters only those listed are needed
// as keys, since written text comes by itself with `SDL_TEXTINPUT`.
std::optional<Key> KeyOf(const SDL_Keysym& pressed) {
    switch (LatinOf(pressed)) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return Key::Escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return Key::Enter;
    case SDLK_TAB:
        return Key::Tab;
    case SDLK_SPACE:
        return Key::Space;
    case SDLK_BACKSPACE:
        return Key::Backspace;
    case SDLK_DELETE:
        return Key::Delete;
    case SDLK_LEFT:
        return Key::Left;
    case SDLK_RIGHT:
        return Key::Right;
    case SDLK_UP:
        return Key::Up;
    case SDLK_DOWN:
        return Key::Down;
    case SDLK_HOME:
        return Key::Home;
    case SDLK_END:
        return Key::End;
    case SDLK_a:
        return Key::A;
    case SDLK_c:
        return Key::C;
    case SDLK_v:
        return Key::V;
    case SDLK_x:
        return Key::X;
    default:
        return std::nullopt;
    }
}

// Focus, moves and other such events say nothing about it, so the last known state has to be
// handed in and kept.
bool IsMinimizedAfter(const SDL_WindowEvent& event, bool wasMinimized) {
    switch (event.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
        return true;
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
        return false;
    default:
        return wasMinimized;
    }
}

bool LosesPicture(const SDL_WindowEvent& event) {
    return event.event == SDL_WINDOWEVENT_EXPOSED || event.event == SDL_WINDOWEVENT_SHOWN ||
           event.event == SDL_WINDOWEVENT_RESTORED || event.event == SDL_WINDOWEVENT_SIZE_CHANGED;
}

[[noreturn]] void FailToOpen(const std::string& why) {
    throw NoWindowException("No window can be opened: " + why + ".");
}

/// Without a display in reach, SDL plays one that nobody sees. Only who asks for that gets it.
bool IsSeen() {
    // The driver has a name only once SDL's video has started, so this must come after
    // `SDL_InitSubSystem`. A driver asked for through the hint is taken whatever it is,
    // "offscreen" too.
    return SDL_GetHint(SDL_HINT_VIDEODRIVER) || std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen";
}

// Closing is a question first: an empty `Closing::isAllowed` agrees, a set one may refuse, and
// then the window simply stays.
void RaiseWindowEvent(const SDL_WindowEvent& event) {
    Application& application = Application::Current();
    if (event.event == SDL_WINDOWEVENT_FOCUS_GAINED)
        application.focused.Raise(true);
    else if (event.event == SDL_WINDOWEVENT_FOCUS_LOST)
        application.focused.Raise(false);
    else if (event.event == SDL_WINDOWEVENT_CLOSE && (!Closing::isAllowed || Closing::isAllowed()))
        application.Quit();
}

// SDL hands out a text that the caller has to give back with `SDL_free`; the string is a copy of
// it made before that.
Clipboard DesktopClipboard() {
    return {[] {
                const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
                return std::string(text.get());
            },
            [](const std::string& text) { SDL_SetClipboardText(text.c_str()); }};
}

/// SDL ends the game on SIGTERM. A closed terminal does the same, unless the game was told to outlive it.
void EndWithTerminal() {
    struct sigaction action{};
    // Without a new action this only asks for the present one. A program started with nohup finds
    // `SIG_IGN` here and keeps it.
    sigaction(SIGHUP, nullptr, &action);
    if (action.sa_handler != SIG_IGN)
        std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
}

/// Such an event is the last one of its frame, or it would be lost or be told in another place.
bool IsPressOrRelease(const SDL_Event& event) {
    // If a press and its release were handled in one frame, the button would be up again before
    // the game looked, and a quick click would go unnoticed.
    return event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_MOUSEBUTTONUP || event.type == SDL_FINGERDOWN ||
           event.type == SDL_FINGERUP;
}

} // namespace

// What has to outlast a single read. `input` is changed in place and never rebuilt, so whatever
// isn't cleared in `BeginFrame` or let go carries over.
struct Window::State {
    /// An event that waits for its frame.
    struct Heard {
        SDL_Event event;
        double madeAfter; // when events were read before it came
    };

    SDL_Window* window = nullptr;
    Clipboard ownClipboard; // the program's, without a window
    InputFrame input;
    bool isTypingShortcut = false;
    bool isMinimized = false;
    bool wishesRepaint = false;
    std::deque<Heard> heard;
    double readAt = 0;
    // A bit mask as from `SDL_GetMouseState`. It is kept from one look to the next because only a
    // button found in two looks running counts as lost.
    Uint32 seenUp = 0; // buttons that SDL took for held at the last look, and the desktop didn't
    bool hasLostMouse = false;

    /// From SDL's upper left corner to the engine's lower left one.
    Vector2 ToPixel(float x, float y) const {
        int width = 1, height = 1, pixelWidth = 1, pixelHeight = 1;
        SDL_GetWindowSize(window, &width, &height);
        SDL_GetWindowSizeInPixels(window, &pixelWidth, &pixelHeight);
        // Mouse events count in window units, which may be coarser than pixels. With a window of
        // 800 x 600 that has 1600 x 1200 pixels, (200, 150) becomes (400, 1200 - 300) = (400,
        // 900).
        return {x * static_cast<float>(pixelWidth) / static_cast<float>(width),
                static_cast<float>(pixelHeight) - y * static_cast<float>(pixelHeight) / static_cast<float>(height)};
    }

    void AddTouch(const SDL_TouchFingerEvent& event, Touch::Phase phase) {
        int width = 1, height = 1;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        // Fingers come as fractions of the window, from 0 to 1, so they are multiplied by the
        // pixels directly; `ToPixel` would be wrong for them.
        const Vector2 position{event.x * static_cast<float>(width), (1 - event.y) * static_cast<float>(height)};
        const int id = static_cast<int>(event.fingerId);
        const auto known = std::find_if(input.touches.begin(), input.touches.end(),
                                        [&](const Touch& touch) { return touch.id == id; });
        // This may be a motion or a release as well: after `LetGo` a finger still on the glass is
        // unknown and enters anew with whatever phase it brings.
        if (known == input.touches.end()) {
            input.touches.push_back({.id = id, .position = position, .phase = phase});
            return;
        }
        known->position = position;
        // A `Began` isn't overwritten within its frame, because the press ends the frame's
        // reading. Several motions in one frame leave the last position here and all of them in
        // `way`.
        known->phase = phase;
        known->way.push_back(position);
    }

    void AddKey(const SDL_KeyboardEvent& event) {
        if (const auto key = KeyOf(event.keysym))
            input.keys.push_back({.key = *key,
                                  .isRepeat = event.repeat != 0,
                                  .hasShift = (event.keysym.mod & KMOD_SHIFT) != 0,
                                  .hasControl = (event.keysym.mod & KMOD_CTRL) != 0});
    }

    void Handle(const SDL_Event& event) {
        switch (event.type) {
        case SDL_QUIT: // a signal
            Application::Current().Quit();
            break;
        case SDL_APP_LOWMEMORY:
            Application::Current().lowMemory.Raise();
            break;
        case SDL_WINDOWEVENT:
            // The new state has to be known before the next step, so that the event that minimises
            // the window already lets go of buttons and touches.
            isMinimized = IsMinimizedAfter(event.window, isMinimized);
            if (isMinimized)
                LetGo();
            // Wishes add up until `TakeRepaintWish` fetches them; a later event that loses nothing
            // must not wipe out an earlier one.
            wishesRepaint |= LosesPicture(event.window);
            RaiseWindowEvent(event.window);
            break;
        case SDL_MOUSEMOTION:
            input.mouse = ToPixel(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y));
            // The way matters only for a drag with the left button, and keeps the points between
            // two frames that `mouse` alone would skip.
            if (input.buttons[InputFrame::Left])
                input.way.push_back(input.mouse);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            input.mouse = ToPixel(static_cast<float>(event.button.x), static_cast<float>(event.button.y));
            if (event.button.button == SDL_BUTTON_LEFT)
                input.buttons[InputFrame::Left] = event.type == SDL_MOUSEBUTTONDOWN;
            else if (event.button.button == SDL_BUTTON_RIGHT)
                input.buttons[InputFrame::Right] = event.type == SDL_MOUSEBUTTONDOWN;
            break;
        case SDL_MOUSEWHEEL:
            // Several turns within a frame are summed, so two events of 1 and 0.5 scroll by 1.5.
            input.scroll += {event.wheel.preciseX, event.wheel.preciseY};
            break;
        case SDL_FINGERDOWN:
            AddTouch(event.tfinger, Touch::Phase::Began);
            break;
        case SDL_FINGERMOTION:
            AddTouch(event.tfinger, Touch::Phase::Moved);
            break;
        case SDL_FINGERUP:
            AddTouch(event.tfinger, Touch::Phase::Ended);
            break;
        case SDL_KEYDOWN:
            AddKey(event.key);
            [[fallthrough]];
        case SDL_KEYUP:
            // Text comes after the key that makes it, so the state of Ctrl noted here decides
            // whether the text belongs to a shortcut. Releases count too, or the mark would
            // outlast Ctrl.
            isTypingShortcut = (event.key.keysym.mod & KMOD_CTRL) != 0;
            break;
        case SDL_TEXTINPUT:
            if (!isTypingShortcut) // layouts without Latin letters send theirs all the same
                input.keys.push_back({.key = Key::Text, .text = event.text.text});
            break;
        default:
            break;
        }
    }

    /// Nobody tells what is let go outside the window.
    void LetGo() {
        LoseMouse();
        input.touches.clear();
    }

    void LoseMouse() {
        // Stays set until `ReadInput` has told it to a frame that the game plays, so the game can
        // tell a lost press from a real release.
        hasLostMouse = true;
        input.buttons = {};
    }

    /// A button that is let go while the window is minimised or while another program holds the mouse: SDL still takes
    /// it for held. A release that is only on its way is there with the next frame.
    void FindLostButtons() {
        const Uint32 held = SDL_GetMouseState(nullptr, nullptr);
        // The desktop is only asked when SDL holds something. Left is bit 1: with SDL at 1 and the
        // desktop at 0, `up` is 1.
        const Uint32 up = held ? held & ~SDL_GetGlobalMouseState(nullptr, nullptr) : 0;
        // At the first look `seenUp` was 0, so nothing is lost yet; if the next look finds 1
        // again, 1 & 1 = 1 is. Had the release arrived in between, `held` and so `up` would be 0.
        const Uint32 lost = up & std::exchange(seenUp, up);
        if (!lost)
            return;
        LoseMouse();
        for (const int button : {SDL_BUTTON_LEFT, SDL_BUTTON_MIDDLE, SDL_BUTTON_RIGHT})
            if (lost & SDL_BUTTON(button))
                XDesktop::ReleaseButton(window, button);
        // The release just sent may not have been read by the next look; starting over keeps it
        // from being sent again at once.
        seenUp = 0;
    }

    /// What lasts over frames stays; what happened once is forgotten.
    void BeginFrame() {
        input.scroll = {};
        input.way.clear();
        input.keys.clear();
        // An ended touch is shown for one frame and goes here, at the start of the next.
        std::erase_if(input.touches, [](const Touch& touch) { return touch.phase == Touch::Phase::Ended; });
        for (Touch& touch : input.touches) {
            touch.phase = Touch::Phase::Moved;
            touch.way.clear();
        }
    }

    void Read() {
        BeginFrame();
        // Leaves the time of the previous read for the new events and puts the present one into
        // `readAt`.
        const double madeAfter = std::exchange(readAt, Clock::Current().RealTimeSinceStart());
        SDL_PumpEvents();
        // Must follow the pumping, which brings SDL's own view of the buttons up to date.
        FindLostButtons();
        SDL_Event event;
        while (SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0)
            heard.push_back({event, madeAfter});

        // Of press, motion and release, the press makes up this frame; motion and release are both
        // handled in the next.
        for (bool isLast = false; !isLast && !heard.empty();) {
            const Heard next = heard.front();
            heard.pop_front();
            Guard([&] { Handle(next.event); });
            isLast = IsPressOrRelease(next.event);
            // The longest the event can have waited. With reads at 10.00 and 10.02, a press found
            // in the second counts 0.02; if it has to queue until 10.04, it counts 0.04.
            if (isLast)
                Input::TellWait(readAt - next.madeAfter);
        }
    }
};

Window::Window(const std::string& title, int width, int height) : _state(std::make_unique<State>()) {
    // SDL would otherwise make mouse events out of touches and the other way round, and one tap
    // would arrive twice. The hints are set before the video starts, because SDL looks at the one
    // for the screen saver there.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0"); // the window asks first
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // who comes back from another window swipes at once
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        FailToOpen(SDL_GetError());
    if (!IsSeen())
        FailToOpen("there is no display in reach");
    _state->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                      SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE);
    if (!_state->window)
        FailToOpen(SDL_GetError());
    SDL_SetWindowMinimumSize(_state->window, std::min(width, kLeastSide), std::min(height, kLeastSide));
    // Comes after all that can fail, so a window that doesn't open leaves the program's clipboard
    // in place.
    _state->ownClipboard = std::exchange(Clipboard::Current(), DesktopClipboard());
    EndWithTerminal();
}

Window::~Window() {
    // First, since the desktop's clipboard calls SDL, which is shut down below.
    Clipboard::Current() = _state->ownClipboard;
    SDL_DestroyWindow(_state->window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    XDesktop::OnDisplayGone(nullptr, {});
}

void* Window::Handle() const { return _state->window; }

void Window::SetIcon(const Bitmap& icon) {
    // The surface only borrows the icon's pixels, at 4 bytes each. SDL makes its own copy for the
    // window, so the surface can go at once.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(icon.pixels.data()), icon.width,
                                                              icon.height, 32, icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(_state->window, surface);
    SDL_FreeSurface(surface);
}

void Window::FitDesktop() {
    SDL_Window* window = _state->window;
    SDL_PumpEvents(); // the desktop says how wide its frame is
    SDL_Rect space;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &space) != 0)
        return;
    int top = 0, left = 0, bottom = 0, right = 0, width = 0, height = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    SDL_GetWindowSize(window, &width, &height);
    // From here on `space` is what is left for the picture inside the frame, which is also what
    // SDL's window size and position mean.
    space = {space.x + left, space.y + top, space.w - left - right, space.h - top - bottom};
    // A window of 500 x 1000 at scale 2, with 1920 x 1500 free, takes min(2, 3.84, 1.5) = 1.5 and
    // becomes 750 x 1500. One factor for both sides keeps the shape, and it may fall below 1.
    const double scale = std::min({XDesktop::Scale(window), double(space.w) / width, double(space.h) / height});
    width = static_cast<int>(width * scale);
    height = static_cast<int>(height * scale);
    SDL_SetWindowSize(window, width, height);
    SDL_SetWindowPosition(window, space.x + (space.w - width) / 2, space.y + (space.h - height) / 2);
}

float Window::Dpi() const {
    float dpi = 0;
    SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(_state->window), &dpi, nullptr, nullptr);
    return dpi;
}

bool Window::IsMinimized() const { return _state->isMinimized; }

bool Window::TakeRepaintWish() { return std::exchange(_state->wishesRepaint, false); }

void Window::WaitWhileMinimized() {
    while (IsMinimized() && !Application::Current().isQuitting) {
        const std::optional<double> next = BackgroundWork::Run();
        // Events already in `heard` have left SDL's queue and would wake nobody, so there is no
        // waiting then. Work due in 0.25 seconds gives 251 ms, the 1 making up for the cut-off
        // fraction; without any work, only an event ends the wait. With a null event SDL leaves
        // what came in its queue for `Read`.
        if (_state->heard.empty())
            SDL_WaitEventTimeout(nullptr, next ? static_cast<int>(std::clamp(*next * 1000 + 1, 1.0, 1e9)) : -1);
        _state->Read();
    }
}

InputFrame Window::ReadInput() {
    _state->Read();
    InputFrame input = _state->input;
    // While minimised the loss stays noted, so the first frame after the return still hears of it;
    // the one after that has its mouse again.
    if (!IsMinimized()) // the game plays this frame
        input.hasMouse = !std::exchange(_state->hasLostMouse, false);
    return input;
}

void Window::OnDisplayGone(std::function<void()> action) { XDesktop::OnDisplayGone(_state->window, std::move(action)); }

} // namespace Engine
