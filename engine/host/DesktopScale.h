#pragma once

struct SDL_Window;

namespace Engine {

/// How much larger than usual the player wants everything to be. 1 where the desktop enlarges windows by itself.
double DesktopScale(SDL_Window* window);

} // namespace Engine
