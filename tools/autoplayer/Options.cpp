#include "tools/autoplayer/Options.h"

#include "framework/core/utils/Numbers.h"

#include "engine/base/Exception.h"

#include <vector>

namespace Lexmoor::Autoplay {
namespace {

using Engine::ArgumentException;

int NumberOf(const std::string& text) {
    const int number = Brindle::ParseNumber<int>(text).value_or(-1);
    if (number < 0)
        throw ArgumentException("'" + text + "' is no number.");
    return number;
}

std::string LanguageOf(const std::string& text) {
    if (text != "en" && text != "es" && text != "de" && text != "ar")
        throw ArgumentException("--language takes en, es, de or ar, not '" + text + "'.");
    return text;
}

} // namespace

Options Options::Parse(int argc, const char* const* argv) {
    Options options;
    std::vector<const char*> forTheGame{argv[0], "--headless"};
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        const auto value = [&]() -> std::string {
            if (++i == argc)
                throw ArgumentException(name + " needs a value.");
            return argv[i];
        };
        if (name == "--levels")
            options.Levels = NumberOf(value());
        else if (name == "--days")
            options.Days = NumberOf(value());
        else if (name == "--level")
            options.FirstLevel = NumberOf(value());
        else if (name == "--seed")
            options.Seed = NumberOf(value());
        else if (name == "--crawl")
            options.TapsToCrawl = NumberOf(value());
        else if (name == "--language")
            options.Language = LanguageOf(value());
        else if (name == "--screenshots")
            options.Screenshots = value();
        else if (name == "--wild")
            options.IsWild = true;
        else if (name == "--curious")
            options.IsCurious = true;
        else if (name == "--hurry")
            options.IsHurried = true;
        else if (name == "--bear-errors")
            options.BearsErrors = true;
        else if (name == "--save-often")
            options.SavesOften = true;
        else if (name == "--leave-at-wins")
            options.LeavesAtWins = true;
        else if (name == "--die-at-wins")
            options.DiesAtWins = true;
        else if (name == "--verbose")
            options.IsVerbose = true;
        else
            forTheGame.push_back(argv[i]);
    }
    options.Game = Engine::LaunchOptions::Parse(static_cast<int>(forTheGame.size()), forTheGame.data());
    return options;
}

const char* Options::Help() {
    return R"(Plays Lexmoor without a window, through pointer and keys alone. Ends with 1 and a screenshot when the game logs
an error, can't be played on, loses a won level, or pays the player more or less than its economy events say.

  --data DIR          go on from the player's files there, and from their time; without it, a new player's
  --level L           a new player begins there, with the earlier tutorials done
  --levels N          until so many more are won (1); 0 only loads the game, so that a person can go on there
  --days K            so many days in a row, with --levels on each (1)
  --date DATE         of the first day: 2027-03-02T10:00
  --curious           first do each day all that the game offers besides levels
  --crawl N           try every way of up to N taps through the screens instead, and fail at crashes and dead ends
  --wild              also do what impatient people do
  --language L        of the device, which a new player's campaign follows: en, es, de or ar
  --seed S            of all chance; offline, the same seed and files give the same run (1)
  --serve             play against a server of its own, with its data in the player's folder
  --server HOST:PORT  play against this server; else offline
  --screenshots DIR   keep a picture of each screen that was met, and that of a failure
  --hurry             paint only every 1000th frame, and keep the picture of a failure alone
  --bear-errors       play on when the game logs an error
  --save-often        save the game at any moment, and fail at a payment that comes later than its reason was noted
  --leave-at-wins     close the game at a last word or soon after it, and fail when the win was lost
  --die-at-wins       kill it there, which ends the run
  --verbose           tell every move, and what the player owns

--size, --notch, --assets and --http-port are the game's: ./play --help
)";
}

} // namespace Lexmoor::Autoplay
