/*
 * Reaches through SDL to the X display beneath a window, for its scale, for a button's release and
 * for the loss of the display. `Find` yields the X handles, or nothing on another system, where
 * the callers fall back to doing nothing or to a scale of 1. The action for a lost display is kept
 * for the whole program, since Xlib's handlers are plain functions that can't carry it.
 */
#include "engine/host/XDesktop.h"

#include <SDL_syswm.h>
#include <cstdlib>
#include <optional>
#include <utility>

namespace Engine {
namespace {

struct XWindow {
    Display* display;
    Window window;
};

std::optional<XWindow> Find(SDL_Window* window) {
    SDL_SysWMinfo info;
    // SDL reads this version to learn which layout the caller expects, and refuses without it.
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11)
        return std::nullopt;
    return XWindow{info.info.x11.display, info.info.x11.window};
}

std::function<void()> displayGone;

} // namespace

double XDesktop::Scale(SDL_Window* window) {
    const auto found = Find(window);
    const char* dpi = found ? XGetDefault(found->display, "Xft", "dpi") : nullptr;
    // 96 is the usual density, so "144" gives 1.5. A missing or unreadable entry gives 0 and ends
    // up as 1.
    const double scale = dpi ? std::atof(dpi) / 96 : 0;
    return scale > 0 ? scale : 1;
}

void XDesktop::ReleaseButton(SDL_Window* window, int button) {
    const auto found = Find(window);
    if (!found)
        return;
    XEvent event{};
    event.xbutton.type = ButtonRelease;
    event.xbutton.window = found->window;
    event.xbutton.button = static_cast<unsigned>(button);
    XSendEvent(found->display, found->window, False, NoEventMask, &event);
    XSync(found->display, False); // or a press that follows would be the one that it ends
}

void XDesktop::OnDisplayGone(SDL_Window* window, std::function<void()> action) {
    displayGone = std::move(action);
    const auto tell = [](Display*) {
        displayGone();
        return 0;
    };
    XSetIOErrorHandler(displayGone ? XIOErrorHandler(tell) : nullptr);
    // Where the action returns, the call that has failed does so, too.
    if (const auto found = displayGone ? Find(window) : std::nullopt)
        XSetIOErrorExitHandler(found->display, [](Display*, void*) {}, nullptr);
}

} // namespace Engine
