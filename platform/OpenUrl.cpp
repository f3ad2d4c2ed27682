#include "platform/OpenUrl.h"

#include "engine/base/Console.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <string>

namespace Engine {
namespace {

bool IsAllowed(std::string_view url) {
    static constexpr std::array<std::string_view, 4> kSchemes{"http", "https", "mailto", "market"};
    std::string scheme(url.substr(0, url.find(':')));
    for (char& c : scheme)
        c = static_cast<char>(SDL_tolower(c));
    const bool isPlain = std::ranges::none_of(url, [](unsigned char c) { return c <= ' ' || c == 0x7f; });
    return isPlain && scheme.size() < url.size() && std::ranges::find(kSchemes, scheme) != kSchemes.end();
}

AddressViewer& Viewer() {
    static AddressViewer viewer;
    return viewer;
}

bool HasDisplay() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && driver != std::string_view("dummy") && driver != std::string_view("offscreen");
}

} // namespace

void SetAddressViewer(AddressViewer viewer) { Viewer() = std::move(viewer); }

bool OpenUrl(std::string_view url) {
    if (const AddressViewer viewer = Viewer(); viewer && viewer(url))
        return true;
    const std::string address(url);
    if (!IsAllowed(url)) {
        Console::Warning("Refused to open the address '" + address + "'");
        return false;
    }
    if (HasDisplay())
        return SDL_OpenURL(address.c_str()) == 0;
    Console::Info("Opening " + address);
    return true;
}

} // namespace Engine
