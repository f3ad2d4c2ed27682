/*
 * Turns the command line and a few environment variables into `Settings`. `Parse` begins with the
 * defaults and goes through the arguments once from left to right, so the last of a repeated
 * option counts. What depends on more than one option is settled after that. Values that are
 * refused raise an exception with the offending text, so the caller gets no half-read settings.
 */
#include "server/Settings.h"

#include <charconv>
#include <cstdlib>
#include <ctime>
#include <stdexcept>

namespace Server {
namespace {

std::string Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

/// Below the player's own files.
std::filesystem::path DefaultData() {
    const std::filesystem::path shared = Variable("XDG_DATA_HOME");
    return (shared.empty() ? std::filesystem::path(Variable("HOME")) / ".local/share" : shared) / "lexmoor/server";
}

// -1 stays when there are no digits or the number is too big for an int, so the range check
// catches both. `80a` fails because reading ends before the text does.
int ParsePort(std::string_view text) {
    int port = -1;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), port);
    if (end != text.end() || port < 0 || port > 65535)
        throw std::invalid_argument(std::string(text) + " is no port.");
    return port;
}

double ParseHurry(const std::string& text) {
    const double hurry = std::strtod(text.c_str(), nullptr);
    if (hurry < 1 || hurry > 100)
        throw std::invalid_argument(text + " is no number from 1 to 100.");
    return hurry;
}

/// In this machine's time zone.
std::int64_t ParseDate(const std::string& text) {
    std::tm date{};
    // -1 lets `mktime` find out whether summer time holds on that date; with 0, summer dates would
    // be an hour off.
    date.tm_isdst = -1;
    // `strptime` returns null on a mismatch, else the place where it stopped; if that is not the
    // end, something was left over.
    if (const char* end = strptime(text.c_str(), "%Y-%m-%dT%H:%M", &date); !end || *end)
        throw std::invalid_argument(text + " is no date like 2027-03-02T10:00.");
    return std::mktime(&date);
}

} // namespace

Settings Settings::Parse(std::span<const char* const> arguments) {
    Settings settings;
    settings.Data = DefaultData();
    settings.OperatorToken = Variable("LEXMOOR_OPERATOR_TOKEN");
    settings.EditorToken = Variable("LEXMOOR_EDITOR_TOKEN");

    // Kept apart until the loop is over, as its default depends on `--port`, which may come later.
    std::optional<int> httpPort;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string argument = arguments[i];
        const size_t equals = argument.find('=');
        const std::string option = argument.substr(0, equals);
        // Takes both `--port=9000` and `--port 9000`. In the second form it moves `i` on, so that
        // the loop does not read the value as an option. Hence a branch calls it just once, and
        // only when its option takes a value.
        const auto value = [&] {
            if (equals != std::string::npos)
                return argument.substr(equals + 1);
            if (++i == arguments.size())
                throw std::invalid_argument(option + " needs a value.");
            return std::string(arguments[i]);
        };
        if (option == "--data")
            settings.Data = value();
        else if (option == "--assets")
            settings.Assets = value();
        else if (option == "--package")
            settings.Package = value();
        else if (option == "--port")
            settings.Port = ParsePort(value());
        else if (option == "--http-port")
            httpPort = ParsePort(value());
        else if (option == "--certificate")
            settings.Certificate = value();
        else if (option == "--key")
            settings.Key = value();
        else if (option == "--date")
            settings.Date = ParseDate(value());
        else if (option == "--clock")
            settings.Clock = value();
        else if (option == "--wait-by-clock")
            settings.WaitsByClock = true;
        else if (option == "--obey-test-links")
            settings.ObeysTestLinks = true;
        else if (option == "--obey-mock-purchases")
            settings.ObeysMockPurchases = true;
        else if (option == "--hurry")
            settings.Hurry = ParseHurry(value());
        else if (option == "--help")
            settings.WantsHelp = true;
        else
            throw std::invalid_argument("There is no option " + option + ".");
    }
    // `--port 9000` alone gives 9001 here. 0 stays 0, since the port that the system will pick is
    // not known yet.
    settings.HttpPort = httpPort.value_or(settings.Port == 0 ? 0 : settings.Port + 1);
    if (settings.Certificate.empty() != settings.Key.empty())
        throw std::invalid_argument("--certificate and --key go together.");
    return settings;
}

// The defaults are written out by hand: whoever changes them in `Settings` or `DefaultData` has to
// change this text as well.
const char* Settings::Help() {
    return R"(Lexmoor's local server. It listens on 127.0.0.1 only.

  --data DIR            where it keeps accounts and events (~/.local/share/lexmoor/server)
  --assets DIR          the content that ships with the game
  --package NAME        the game whose purchases are valid (com.lexmoor.game)
  --port N              for the game's calls (11001); 0 takes any that is free
  --http-port N         for files and the level editor (the next one)
  --certificate FILE    with --key FILE: the game's calls travel over TLS
  --date DATE           as if it were then: 2027-03-02T10:00
  --clock FILE          follow the time that a game keeps there (its --clock)
  --wait-by-clock       duels wait for players by that time, too
  --obey-test-links     the test link may dictate the answer to its request
  --obey-mock-purchases the mock store may say whether its purchases are valid
  --hurry N             frozen callers are noticed N times sooner

LEXMOOR_EDITOR_TOKEN is the token that the level editor must bring, LEXMOOR_OPERATOR_TOKEN the one for support links
and for publishing notifications. Without them these are refused.
)";
}

} // namespace Server
