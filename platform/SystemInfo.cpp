#include "platform/SystemInfo.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Files.h"

#include <arpa/inet.h>
#include <net/if.h>

#include <SDL.h>
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <ifaddrs.h>
#include <random>
#include <sys/utsname.h>

namespace Engine {
namespace {

std::string ReadLine(const char* path) {
    std::string line;
    std::getline(std::ifstream(path), line);
    return line;
}

/// The value of the first line "key : value" of a file.
std::string ReadEntry(const char* path, std::string_view key) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);)
        if (const size_t colon = line.find(": "); line.starts_with(key) && colon != std::string::npos)
            return line.substr(colon + 2);
    return {};
}

/// "de_AT.UTF-8" gives "de" and "AT".
void ReadLocale(SystemInfo& info) {
    std::string locale;
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && *value && locale.empty())
            locale = value;
    locale = locale.substr(0, locale.find_first_of(".@"));
    if (locale.empty() || locale == "C" || locale == "POSIX")
        locale = "en_US";
    const size_t separator = locale.find('_');
    info.language = locale.substr(0, separator);
    info.country = separator == std::string::npos ? "" : locale.substr(separator + 1);
}

/// What draws the game's window; before there is one, what would.
void ReadGraphics(SystemInfo& info) {
    SDL_Window* window = SDL_GetWindowFromID(1);
    SDL_Renderer* chosen = window ? SDL_GetRenderer(window) : nullptr;
    if (window && !chosen) {
        info.graphicsName = info.graphicsApi = "software";
        return;
    }
    SDL_RendererInfo renderer;
    if ((chosen ? SDL_GetRendererInfo(chosen, &renderer) : SDL_GetRenderDriverInfo(0, &renderer)) != 0)
        return;
    info.graphicsName = info.graphicsApi = renderer.name;
    info.maxTextureSize = std::max(info.maxTextureSize, renderer.max_texture_width);
}

Reachability ReadReachability() {
    ifaddrs* interfaces = nullptr;
    if (getifaddrs(&interfaces) != 0)
        return Reachability::NotReachable;
    Reachability found = Reachability::NotReachable;
    for (const ifaddrs* entry = interfaces; entry; entry = entry->ifa_next) {
        const bool isInternet =
            entry->ifa_addr && (entry->ifa_addr->sa_family == AF_INET || entry->ifa_addr->sa_family == AF_INET6);
        if (!isInternet || !(entry->ifa_flags & IFF_RUNNING) || (entry->ifa_flags & IFF_LOOPBACK))
            continue;
        const std::string_view name = entry->ifa_name;
        const bool isCarrier = name.starts_with("ww") || name.starts_with("ppp");
        found = std::max(found, isCarrier ? Reachability::CarrierNetwork : Reachability::LocalNetwork);
    }
    freeifaddrs(interfaces);
    return found;
}

Battery ReadBattery() {
    int percent = -1;
    Battery battery;
    switch (SDL_GetPowerInfo(nullptr, &percent)) {
    case SDL_POWERSTATE_ON_BATTERY:
        battery.status = "Discharging";
        break;
    case SDL_POWERSTATE_CHARGING:
        battery.status = "Charging";
        break;
    case SDL_POWERSTATE_CHARGED:
        battery.status = "Full";
        break;
    case SDL_POWERSTATE_NO_BATTERY:
        battery.status = "NotCharging";
        break;
    default:
        break;
    }
    if (percent >= 0)
        battery.level = static_cast<float>(percent) / 100;
    return battery;
}

Display ReadDisplay() {
    SDL_Window* window = SDL_GetWindowFromID(1);
    SDL_DisplayMode mode{};
    if (window)
        SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode);
    return {mode.w, mode.h, mode.refresh_rate};
}

SystemInfo ReadSystem() {
    SystemInfo info;
    utsname system{};
    uname(&system);
    info.operatingSystem = std::string(system.sysname) + " " + system.release;
    info.architecture = system.machine;
    info.manufacturer = ReadLine("/sys/class/dmi/id/sys_vendor");
    info.model = ReadLine("/sys/class/dmi/id/product_name");
    if (info.model.empty())
        info.model = system.sysname;

    info.processorType = ReadEntry("/proc/cpuinfo", "model name");
    info.processorCount = SDL_GetCPUCount();
    info.processorFrequency = std::atoi(ReadEntry("/proc/cpuinfo", "cpu MHz").c_str());

    ReadLocale(info);
    ReadGraphics(info);
    info.reachability = ReadReachability;
    info.battery = ReadBattery;
    info.display = ReadDisplay;
    return info;
}

} // namespace

SystemInfo& SystemInfo::Current() {
    static auto& info = *new SystemInfo(ReadSystem());
    return info;
}

std::string SystemProxy() {
    const char* variable = std::getenv("http_proxy");
    std::string proxy = variable ? variable : "";
    if (const size_t scheme = proxy.find("://"); scheme != std::string::npos)
        proxy.erase(0, scheme + 3);
    return proxy.substr(0, proxy.find('/'));
}

std::string DeviceIdentifier() {
    const auto isIdentifier = [](const std::string& text) {
        return text.size() == 16 && text.find_first_not_of("0123456789abcdef") == text.npos;
    };
    // The player's account can't be opened without it, so there are two copies.
    const std::filesystem::path& folder = Application::Current().persistentFolder;
    const std::filesystem::path files[] = {folder / "device-id", folder / "device-id-copy"};
    const std::string stored[] = {ReadWholeFile(files[0]).value_or(""), ReadWholeFile(files[1]).value_or("")};
    std::string identifier = isIdentifier(stored[0]) ? stored[0] : stored[1];
    if (!isIdentifier(identifier)) {
        std::random_device random;
        char digits[17];
        std::snprintf(digits, sizeof digits, "%08x%08x", random(), random());
        identifier = digits;
    }
    for (int i = 0; i < 2; ++i)
        if (!folder.empty() && stored[i] != identifier)
            Guard([&] { WriteWholeFile(files[i], identifier); });
    return identifier;
}

} // namespace Engine
