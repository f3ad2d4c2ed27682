#pragma once

// What SDL leaves open where the desktop is one of X. Elsewhere these do nothing.

#include <functional>

struct SDL_Window;

namespace Engine::XDesktop {

/// How much larger than usual the player wants everything to be. 1 where the desktop enlarges windows by itself.
double Scale(SDL_Window* window);

/// Lets SDL know that a button of the mouse is up, when nobody told it so: it takes no press of one that is held.
void ReleaseButton(SDL_Window* window, int button);

/// Calls `action` when the display is gone, from within whatever call finds that out. No other call to the display may
/// follow; those that do fail, or wait for ever. Without an action, Xlib ends the program.
void OnDisplayGone(SDL_Window* window, std::function<void()> action);

} // namespace Engine::XDesktop
