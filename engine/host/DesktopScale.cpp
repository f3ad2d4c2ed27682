/*
 * Divides the X11 setting `Xft.dpi` by the usual 96, so 144 gives 1.5; other window systems and
 * missing or unusable values give 1.
 */
#include "engine/host/DesktopScale.h"

#include <SDL_syswm.h>
#include <cstdlib>

namespace Engine {

double DesktopScale(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11)
        return 1;
    const char* dpi = XGetDefault(info.info.x11.display, "Xft", "dpi");
    const double scale = dpi ? std::atof(dpi) / 96 : 0;
    return scale > 0 ? scale : 1;
}

} // namespace Engine
