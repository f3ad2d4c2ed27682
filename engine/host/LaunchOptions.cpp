/*
 * Turns the command line into one filled-in `LaunchOptions`. `Parse` walks the arguments once:
 * flags set a field directly, and options with a value go through a table of small setters, whose
 * helpers throw an `ArgumentException` for malformed text. What depends on several options
 * together, such as whether a server may be dialled or how large a mode's window is, is settled
 * only after the walk, so that the order on the command line doesn't matter. `Help` builds the
 * text that describes the options.
 */
#include "engine/host/LaunchOptions.h"

#include "engine/base/Clock.h"
#include "engine/base/Exception.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <functional>
#include <map>

namespace Engine {
namespace {

// `from_chars` stops at the first character that can't belong to the number, so the text is
// accepted only if it was read to its end: "60" gives 60, while "60fps", "+5", "0", "-3", an empty
// text and a number too large for an int are refused.
int ParseNumber(const std::string& option, const std::string& text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number <= 0)
        throw ArgumentException(option + " takes a positive number, not '" + text + "'.");
    return number;
}

// "1080x1920" is cut at the first x into 1080 and 1920. A second x ends up in the height, where
// `ParseNumber` refuses it.
void ParseSize(LaunchOptions& options, const std::string& text) {
    const size_t cross = text.find('x');
    if (cross == std::string::npos)
        throw ArgumentException("--size takes WIDTHxHEIGHT, not '" + text + "'.");
    options.width = ParseNumber("--size", text.substr(0, cross));
    options.height = ParseNumber("--size", text.substr(cross + 1));
    // Keeps the size of a mode from replacing this one in `Parse`, and the host from fitting the
    // window to the desktop.
    options.hasOwnSize = true;
}

int ParsePort(const std::string& option, const std::string& text) {
    const int port = ParseNumber(option, text);
    if (port > 65535)
        throw ArgumentException(option + " takes a port up to 65535, not " + text + ".");
    return port;
}

void ParseServer(ServerOptions& server, const std::string& text) {
    // The last colon separates the port, so that a host may hold colons itself: "[::1]:7000" gives
    // the host "[::1]" and the port 7000. A slash or an @ means that a whole address was given,
    // not just a host.
    const size_t colon = text.rfind(':');
    if (colon == std::string::npos || colon == 0 || text.find_first_of("/@") != std::string::npos)
        throw ArgumentException("--server takes HOST:PORT, not '" + text + "'.");
    server.host = text.substr(0, colon);
    server.port = ParsePort("--server", text.substr(colon + 1));
}

// Needs the final values of `isHeadless` and the server, so it runs after the last argument is
// read. Being offline wins over a server that was named: its options are reset first.
void SettleServer(LaunchOptions& options, bool isOffline) {
    ServerOptions& server = options.server;
    if (isOffline)
        server = {};
    // With a window a server may be dialled unless the run is offline; without one, only if a host
    // is set as well.
    server.isAllowed = !isOffline && (!options.isHeadless || !server.host.empty());
    server.patience = options.isHeadless ? server.patience : 1;
    // A port of 0 means that none was given. After "--server host:7000" it becomes 7001, while a
    // value from --http-port stays.
    if (!server.host.empty() && server.httpPort == 0)
        server.httpPort = server.port + 1;
}

} // namespace

LaunchOptions LaunchOptions::Parse(int argc, const char* const* argv, const std::vector<LaunchMode>& modes) {
    // The defaults for the asset folders are copied from the current `Application` here, so it
    // must be described before the command line is parsed.
    LaunchOptions options;
    bool isOffline = false;
    // The setters hold references to `options`, and so are of use only within this call. An option
    // that is given twice keeps its last value.
    const std::map<std::string, std::function<void(const std::string&)>> withValue{
        {"--frames", [&](const std::string& value) { options.frames = ParseNumber("--frames", value); }},
        {"--size", [&](const std::string& value) { ParseSize(options, value); }},
        {"--notch", [&](const std::string& value) { options.notch = ParseNumber("--notch", value); }},
        {"--screenshot", [&](const std::string& value) { options.screenshot = value; }},
        {"--input", [&](const std::string& value) { options.input = value; }},
        {"--data", [&](const std::string& value) { options.data = value; }},
        {"--assets", [&](const std::string& value) { options.assets = value; }},
        {"--framework-assets", [&](const std::string& value) { options.frameworkAssets = value; }},
        {"--open-url", [&](const std::string& value) { options.openUrl = value; }},
        {"--date", [&](const std::string& value) { options.utcTicks = Clock::ParseUtcTicks(value); }},
        {"--clock", [&](const std::string& value) { options.clock = value; }},
        {"--server", [&](const std::string& value) { ParseServer(options.server, value); }},
        {"--http-port", [&](const std::string& value) { options.server.httpPort = ParsePort("--http-port", value); }},
    };
    for (int i = 1; i < argc; ++i) {
        const std::string argument = argv[i];
        const size_t equals = argument.find('=');
        const std::string name = argument.substr(0, equals);
        if (name == "--headless") {
            options.isHeadless = true;
        } else if (name == "--offline") {
            isOffline = true;
        } else if (std::ranges::count(modes, name, &LaunchMode::option) > 0) {
            options.mode = name;
        } else if (name == "--help") {
            options.wantsHelp = true;
        } else if (name == "--check") {
            options.wantsCheck = true;
        } else if (const auto option = withValue.find(name); option != withValue.end()) {
            const bool hasOwn = equals != std::string::npos;
            // Takes both "--frames=60" and "--frames 60". The second form moves `i` on, so that
            // the value isn't read as an option of its own; at the end of the line it yields an
            // empty text.
            const std::string value = hasOwn ? argument.substr(equals + 1) : ++i < argc ? argv[i] : "";
            // Without this, "--data --headless" would take the flag for a folder. A value that
            // really begins with two dashes can still be given after an equals sign.
            if (value.empty() || (!hasOwn && value.starts_with("--")))
                throw ArgumentException(name + " needs a value.");
            option->second(value);
        } else {
            throw ArgumentException("Unknown option '" + argument + "'.");
        }
    }
    SettleServer(options, isOffline);
    // Done after the walk because --size may stand before or after the mode, and wins in both
    // cases.
    for (const LaunchMode& mode : modes)
        if (mode.option == options.mode && !options.hasOwnSize) {
            options.width = mode.width;
            options.height = mode.height;
        }
    return options;
}

// The names and folders shown are those of the current `Application`, not of parsed options, so
// that must be filled in beforehand.
std::string LaunchOptions::Help(const std::vector<LaunchMode>& modes) {
    const Application& application = Application::Current();
    std::string help = application.name + "\n\n";
    for (const LaunchMode& mode : modes)
        help += "  " + mode.option + std::string(std::max<size_t>(1, 19 - mode.option.size()), ' ') + mode.about +
                " (" + std::to_string(mode.width) + "x" + std::to_string(mode.height) + ")\n";
    return help +
           "  --size WxH         window size in pixels (540x960 by the desktop's scale, or what it holds)\n"
           "  --notch N          as if the device covered the upper N pixels\n"
           "  --data DIR         keep the player's files there, not in ~/.local/share/" +
           application.folderName +
           "\n"
           "  --assets DIR       the game's content, in place of " +
           application.packagedFolder.string() +
           "\n"
           "  --open-url URL     start as if the game was opened through this address\n"
           "  --date DATE        as if it were then: 2027-03-02T10:00\n"
           "  --server HOST:PORT play against this server; over TLS unless it is on this machine\n"
           "  --http-port N      where that server has its files (PORT + 1)\n"
           "  --offline          dial no server\n"
           "\n"
           "Without a window:\n"
           "  --check            read all templates, scenes and data assets, and say what is wrong in them\n"
           "  --headless         draw into memory; time passes by frames, 60 to the second, and\n"
           "                     without --data each run is a new player's\n"
           "  --frames N         end after N frames\n"
           "  --screenshot FILE  write the last frame as a PNG\n"
           "  --input FILE       play scripted taps, drags and keys; `tests/play/` has examples\n"
           "  --clock FILE       keep the time there, for a server that was given the same file\n";
}

} // namespace Engine
