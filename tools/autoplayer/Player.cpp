#include "tools/autoplayer/Player.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/model/levels/LevelModel.h"
#include "tools/autoplayer/Activity.h"
#include "tools/autoplayer/Options.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Referee.h"

#include "framework/core/utils/Unicode.h"

#include "engine/host/ObjectPath.h"

#include <ranges>

namespace Lexmoor::Autoplay {
namespace {

constexpr int kFramesPerLook = 10;
constexpr int kFramesPerLetter = 3;
/// Mischief could free a game that is stuck, so it stops until the next word is found.
constexpr int kFramesOfMischief = 40 * 60;

/// The names of buttons that lead towards the next word, the best first. Of these a popup's ways out are called
/// "collect", "ok", "cancel", "close" and "back"; a new one needs no other.
constexpr std::string_view kWaysToWords[] = {
    "accept_terms", "got_it",  "PlayerNode", "accept", "next_button", "play",   "replay", "collect",
    "claim",        "map_tab", "open",       "ok",     "close",       "cancel", "second", "back",
};
constexpr std::string_view kWaysToMenu[] = {
    "accept_terms", "got_it", "accept", "collect", "claim", "ok", "home_button", "close", "cancel", "second", "back",
};
/// So many looks pass before a button of no known name is tried: a better one may be on its way.
constexpr int kLooksBeforeGuessing = 12;
/// That a curious player finds in a level.
constexpr size_t kBonusWords = 2;
constexpr int kLooksForButton = 30;
/// On a button beside the wheel.
struct Call {
    std::string_view Sign;
    bool WantsVideo = false;
};
/// A chest to open, or for a video, and caught keys to look at.
constexpr Call kCallsBesideWheel[] = {
    {"DelayedChestButton/claim"}, {"DelayedChestButton/video", true}, {"CatchTheKeyButton/badge"}};
/// Something may open over the menu until it was there for so many frames.
constexpr int kFramesToSettle = 90;
constexpr int kLevelsToMenu = 5;
constexpr const char* kMenu = "SwipyMenu";
constexpr const char* kEventMap = "EventMap";

} // namespace

Player::Player(Phone& phone, Referee& referee, const Options& options, Record& record)
    : _phone(phone), _referee(referee), _record(record), _chance(record.Chance), _isCurious(options.IsCurious),
      _firstActivity(options.Seed), _waysOn(kWaysToWords) {
    if (options.IsWild)
        _mischief.emplace(phone, _chance);
}

void Player::Play() {
    if (std::exchange(_record.WantsOtherLanguage, false) && GoToMenu())
        Tap({"settings", "puzzle_language", _chance.FlipCoin() ? "language_es" : "language_de", "confirm"});
    if (_isCurious)
        DoActivities();
    while (!_referee.IsOver()) {
        if (_mischief && _referee.FramesWithoutProgress() < kFramesOfMischief && _mischief->TakeChance())
            _taps.clear();
        else
            Move();
    }
}

/// Each seed begins with another one.
void Player::DoActivities() {
    const auto& all = Activity::All();
    while (GoToMenu() && _record.ActivitiesDone < std::ssize(all)) {
        _referee.SetOccupied(true);
        const Activity& activity = *all[(_firstActivity + _record.ActivitiesDone) % all.size()];
        ++_record.ActivitiesDone; // also when it ends the game
        _phone.Tell(activity.Name);
        activity.Do(*this);
        _referee.RenewPatience();
    }
    _referee.SetOccupied(false);
}

bool Player::GoToMenu() {
    const int enoughLevels = _record.LevelsWon + kLevelsToMenu;
    _waysOn = kWaysToMenu;
    for (int frames = 0; frames < kFramesToSettle && _record.LevelsWon < enoughLevels; ++frames) {
        _phone.Wait(1);
        if (!_referee.IsLoaded() || Sight::TopScreen() != kMenu) {
            Move();
            frames = 0;
        }
    }
    _waysOn = kWaysToWords;
    Tap({"map_tab"});
    return _record.LevelsWon < enoughLevels;
}

bool Player::Tap(std::initializer_list<std::string_view> names) {
    for (const std::string_view name : names) {
        std::optional<Sight::Target> target;
        for (int looks = 0; !target && looks < kLooksForButton; ++looks) {
            if (Sight::TopScreen().starts_with("PopupTutorial")) // it explains what lies under it
                Move();
            _phone.Wait(kFramesPerLook);
            target = Sight::TargetNamed(name);
        }
        _phone.Tell((target ? "taps " : "finds no ") + std::string(name));
        if (!target)
            return false;
        _phone.Tap(target->Point);
    }
    return true;
}

void Player::Move() {
    if (BoardSceneController* board = Sight::OpenBoard())
        PlayBoard(*board);
    else
        FindWayOn();
    _phone.Wait(_mischief ? _chance.Range(1, 2 * kFramesPerLook) : kFramesPerLook);
}

void Player::PlayBoard(BoardSceneController& board) {
    if (Sight::IsWheelFree(board) && board.Board().RemainingWords() > 0) {
        if (!_isCurious || !TapWhatCalls())
            SwipeWord(board);
    } else if (const auto answer = Sight::TargetNamed("answers/first")) // of a quiz; they are mixed each time
        _phone.Tap(answer->Point);
    else if (const auto way = Sight::WayOverField(board); !way.empty())
        Swipe(way);
    else if (Sight::TargetNamed("send"))
        TypeAnswer(board);
    else if (board.IsTutorialRunning() || !FindByPath("lifted_tiles/1").empty() || // or a tile is to be picked
             Sight::TargetNamed("DemoVideo/collect"))                              // mischief may have asked for one
        FindWayOn();
}

/// Once a level.
bool Player::TapWhatCalls() {
    for (const Call& call : kCallsBesideWheel) {
        if (FindByPath(call.Sign).empty() || !_answeredCalls.emplace(call.Sign, _record.LevelsWon).second)
            continue;
        Tap({call.Sign.substr(0, call.Sign.find('/'))});
        _phone.Wait(kFramesToSettle);
        if (call.WantsVideo && !Sight::OpenBoard()) // it is asked for at the first times only
            Tap({"confirm"});
        if (call.WantsVideo)
            Tap({"DemoVideo/collect"});
        return true;
    }
    return false;
}

/// Rather one that brings something. What the wheel's letters don't spell takes a hint.
void Player::SwipeWord(BoardSceneController& board) {
    auto words = board.Board().OpenWords();
    std::erase_if(words, [&](const WordData* word) { return Sight::WayOf(word->Word, board).empty(); });
    if (words.empty()) {
        Tap({"hint_button"});
        return;
    }
    const auto bringsNothing = [&](const WordData* word) {
        return std::ranges::none_of(board.Board().GetWordTiles(*word), &Tile::HasCollectible);
    };
    if (!std::ranges::all_of(words, bringsNothing))
        std::erase_if(words, bringsNothing);
    std::string word = board.Board().BoardWordOverride;
    if (word.empty() && _isCurious && board.Board().BonusWordsList.size() < kBonusWords)
        word = Sight::BonusWord(board);
    if (word.empty())
        word = words[_chance.Next() % words.size()]->Word;
    const auto way = Sight::WayOf(word, board);
    _phone.Tell((way.empty() ? "misses letters of " : "swipes ") + word);
    if (!way.empty())
        Swipe(way);
}

void Player::Swipe(std::span<const Vector2> way) {
    _phone.Trace(way, kFramesPerLetter);
    _phone.Lift();
    _taps.clear();
    _looksInVain = 0;
}

void Player::TypeAnswer(const BoardSceneController& board) {
    const std::string word = board.Board().AnswerWord().value_or("");
    std::vector<std::string> keys(CountCharacters(word), "backspace"); // mischief types, too
    std::ranges::copy(SplitCharacters(word), std::back_inserter(keys));
    keys.emplace_back("send");
    _phone.Tell("types " + word);
    for (const std::string& key : keys)
        if (const auto target = Sight::TargetNamed(key))
            _phone.Tap(target->Point);
}

void Player::FindWayOn() {
    std::vector<Sight::Target> targets = Sight::Targets();
    std::erase_if(targets, &Mischief::IsForbidden);
    if (_isCurious) // and sees videos to their end, for what they pay
        std::erase_if(targets, [](const auto& it) { return it.Path == "DemoVideo/close"; });
    const auto best = std::ranges::min_element(targets, {}, [this](const auto& it) { return ReluctanceTo(it); });
    if (best == targets.end())
        return;
    const bool isGuess = ReluctanceTo(*best) >= static_cast<int>(_waysOn.size());
    if (isGuess && ++_looksInVain < kLooksBeforeGuessing)
        return;
    const bool isOffer = best->Path.starts_with(kMenu) && best->Name != "PlayerNode"; // what the menu's pages offer
    _referee.ExpectPopup(isGuess || isOffer);
    _looksInVain = 0;
    ++_taps[best->Path];
    _phone.Tell("taps " + best->Path);
    _phone.Tap(best->Point);
}

/// What was tapped in vain becomes as good as anything else, and then worse.
int Player::ReluctanceTo(const Sight::Target& target) const {
    const auto taps = _taps.find(target.Path);
    // An event's map offers its last level again and again.
    const auto ways = Sight::TopScreen() == kEventMap ? std::span(kWaysToMenu) : _waysOn;
    const auto rank = static_cast<int>(std::ranges::find(ways, target.Name) - ways.begin());
    return rank + (taps == _taps.end() ? 0 : 2 * taps->second);
}

} // namespace Lexmoor::Autoplay
