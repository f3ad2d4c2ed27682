/*
 * Explores the game by walking ways, which are lists of steps that start at home. Crawl takes ways
 * from a shared store, Go performs the steps of one, and WaysOnFrom makes longer ways out of what
 * is seen at its end. After each way FindWayBack must reach home again, or the run fails. Nearly
 * every action ends in Settle, which waits until the screens stop changing, because the next
 * decision is made from what is visible.
 */
#include "tools/autoplayer/Crawler.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/engagement/Engagement.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/GameFlowHelper.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "tools/autoplayer/Mischief.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Player.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Referee.h"
#include "tools/autoplayer/Sight.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/ui/canvas/Screen.h"
#include "engine/ui/controls/InputField.h"

#include <cstdio>
#include <set>

namespace Lexmoor::Autoplay {
namespace {

// What may happen besides taps.
constexpr const char* kBanner = "(a banner is tapped)";
constexpr const char* kScroll = "(the page is scrolled)";
constexpr const char* kText = "(a text is typed)";
constexpr const char* kWin = "(all words are found)";
constexpr const char* kWait = "(10 seconds pass)";
constexpr const char* kTimeout = "(2 minutes pass)"; // enough for any quiz
constexpr const char* kShortBreak = "(25 minutes in the background)";
constexpr const char* kLongBreak = "(half an hour in the background)"; // after which the game starts anew

/// Where all ways begin, from the menu.
const std::vector<std::string> kPlaces[] = {
    {},
    {"events_tab", "LevelEventCard/open", "EventsPopup/panel/play"},
    {"events_tab", "LevelEventCard/open", "EventsPopup/panel/play", "safe_area/play"},
    {"safe_area/play"},
    {"safe_area/play", kWin},
    {"safe_area/play", kWin, "EndLevelStarPopup/skip", kWait, "next_button", kWait}, // what comes between two levels
    {"calendar_button", "today/play"},
    {"duels_button", "random", kWait},
    {"TriviaWidget/face", "buttons/play"},
    {"DailyGrammarButton", "panel/play"},
    {"play", "WordRowWidget"},
    {"shop_tab"},
    {kLongBreak, "friends_tab", "inbox/body/act"}, // letters come with the second login
    {"events_tab", "EventFeatureCard/open", "card/start", "first/select", "selection/play"},
};

constexpr int kWaysPerStart = 70; // the player should stay much as they were
constexpr int kFramesPerLook = 10;
// In a row and alike: at 10 frames a look, a still screen is left after 50 frames.
constexpr int kLooksToSettle = 5;
// For a screen that never rests: 600 frames, or 10 seconds.
constexpr int kMostLooks = 60;
constexpr int kLooksForButton = 15;
constexpr int kStepsBack = 15;
constexpr int kTriesToPlayOn = 5;
constexpr int kMovesToWin = 400;
constexpr int kSecond = 60; // in frames

constexpr const char* kMenu = "SwipyMenu";
constexpr std::string_view kWaysToClose[] = {"close", "cancel", "second", "back",   "home_button", "collect",
                                             "claim", "ok",     "got_it", "accept", "accept_terms"};
/// What these buttons do depends on what was chosen before, though none shows it.
constexpr std::string_view kWaysToConfirm[] = {"confirm", "ok", "save", "submit", "play", "pay", "buy"};

bool IsTile(const Sight::Target& target) { return target.Name.starts_with("tile_"); }

/// One of each path, since a list's rows do the same, and one tile.
std::vector<Sight::Target> Buttons() {
    std::vector<Sight::Target> buttons = Sight::Targets();
    std::set<std::string> paths;
    // Forbidden targets are dropped before their path is entered, so they can't take the place of
    // a permitted one with the same path.
    std::erase_if(buttons, [&](const Sight::Target& it) {
        return Mischief::IsForbidden(it) || !paths.insert(IsTile(it) ? "a tile" : it.Path).second;
    });
    return buttons;
}

/// What tells one state of the screens from another, whatever the level.
std::string Look() {
    std::string buttons;
    for (const Sight::Target& button : Buttons())
        if (!IsTile(button))
            buttons += "\n" + button.Path;
    // Without digits, buttons that differ only in a level or a count give the same look, as
    // "row_12" and "row_7" both become "row_". Otherwise each level would seem a new state to
    // explore.
    std::erase_if(buttons, [](char it) { return it >= '0' && it <= '9'; });
    const BoardSceneController* board = Sight::Board();
    const int mode = board ? static_cast<int>(board->Board().CurrentGameType) : -1;
    return Sight::Screens() + " in mode " + std::to_string(mode) + buttons;
}

/// Nobody has any use for it before the first world is won.
bool HasMenu() { return !GameFlowHelper::IsSagaMapDisabled(Service<PlayerModel>()); }

/// In the menu, with all its pages to be had, or else on the board.
bool IsHome() {
    // Fewer visible tabs mean that the menu is not fully at hand, even if it is the top screen.
    constexpr int kPages = 5;
    const auto isTab = [](const Sight::Target& it) { return it.Name.ends_with("_tab"); };
    if (Sight::TopScreen() != kMenu)
        return !HasMenu() && Sight::OpenBoard();
    return HasMenu() ? std::ranges::count_if(Sight::Targets(), isTab) == kPages
                     : Sight::TargetNamed("play").has_value();
}

// Told by the key of a text and not by a screen's name, so it holds in any language.
bool AsksWhetherToLeave() {
    const UI::UIScreen* top = Sight::Top();
    return top && std::ranges::any_of(top->Object().GetAllInChildren<Locale::LocalizedTextBase>(), [](auto* text) {
               return text->GetLocalizedTextKey().Key() == "exit_game_popup_title";
           });
}

} // namespace

void Crawler::Begin(Ways& ways, int taps) {
    for (const auto& place : kPlaces)
        ways.Add({place, taps});
}

void Crawler::Crawl() {
    auto way = _ways.Take(true); // before the game is loaded, which may be what fails
    _player.Play();
    _referee.SetOccupied(true);
    FindWayBack();
    const std::string language = Service<PlayerModel>().CampaignLanguage();
    // Ends when no way is left, after 70 ways, or when a way has changed the campaign's language,
    // since the ways after it would run in another campaign.
    for (int left = kWaysPerStart; way; way = _ways.Take(false)) {
        Go(*way);
        if (--left == 0 || Service<PlayerModel>().CampaignLanguage() != language)
            return;
    }
}

void Crawler::Go(const Way& way) {
    _phone.Tell("begins a way");
    if (Sight::TopScreen() == kMenu)
        TapOn(HasMenu() ? "map_tab" : "play"); // a banner leads there before the menu is of use
    std::vector<Way> waysOn;
    // The search itself performs the steps, in order, and stops at the first one that can't be
    // taken.
    const auto missing = std::ranges::find_if_not(way.Steps, [this](const std::string& step) { return Take(step); });
    if (missing == way.Steps.end())
        waysOn = WaysOnFrom(way);
    else if (!way.WantsStart) // some things come once
        waysOn = {{way.Steps, way.Taps, true}};
    else
        std::printf("Not there on %s: %s\n", Sight::TopScreen().c_str(), missing->c_str());
    FindWayBack();
    // Added only once the player is back home, so a way that ends in a Failure there leaves no
    // longer ways behind.
    for (const Way& longer : waysOn)
        _ways.Add(longer);
}

// Steps in brackets are compared as whole strings; any other step is a button to tap. Only such a
// tap can fail, the rest return true even if nothing changed.
bool Crawler::Take(const std::string& step) {
    _phone.Tell(step);
    if (step == kBanner)
        TapBanner();
    else if (step == kScroll)
        _phone.Scroll({Screen::Current().Width() / 2, Screen::Current().Height() / 2}, -20);
    else if (step == kText)
        _phone.Type("Ann");
    else if (step == kWin)
        WinBoard();
    else if (step == kWait)
        _phone.Wait(10 * kSecond);
    else if (step == kTimeout)
        _phone.Wait(120 * kSecond);
    else if (step == kShortBreak)
        _phone.PutAway(25 * 60);
    else if (step == kLongBreak)
        _phone.PutAway(31 * 60);
    else
        return TapOn(step);
    Settle();
    // The game starts anew after this break, so the steps that follow need the player at home
    // first.
    if (step == kLongBreak)
        FindWayBack();
    return true;
}

bool Crawler::TapOn(const std::string& name) {
    // A button may appear late, so it is looked for 15 times with 10 frames between. Tap settles
    // by itself, which is why Take returns its result directly.
    for (int looks = 0; looks < kLooksForButton; ++looks) {
        if (const auto target = Sight::TargetNamed(name)) {
            Tap(target->Point);
            return true;
        }
        if (Sight::TopScreen().find("Tutorial") != std::string::npos) // it explains what lies under it
            _player.Move();
        _phone.Wait(kFramesPerLook);
    }
    return false;
}

void Crawler::TapBanner() {
    const auto& achievements = Service<IAchievementsModel>().Achievements();
    // Puts up a banner by hand, as waiting for a real one would take luck. It needs at least one
    // achievement in the list.
    Service<IInGameNotificationManager>().AddMessage(
        std::make_shared<AchievementGameNotificationMessage>(*achievements.front()));
    Settle();
    if (const auto banner = Sight::TargetNamed("GUIGameNotification"))
        Tap(banner->Point);
}

void Crawler::WinBoard() {
    const BoardSceneController* board = Sight::OpenBoard();
    // With no open board the mode is just a placeholder, and the loop doesn't run.
    const GameType mode = board ? board->Board().CurrentGameType : GameType::SAGA_MAP;
    // After some levels another game opens.
    for (int moves = 0; board && board->Board().CurrentGameType == mode && moves < kMovesToWin; ++moves) {
        _player.Move();
        board = Sight::OpenBoard();
    }
}

std::vector<Way> Crawler::WaysOnFrom(const Way& way) {
    std::vector<Way> ways;
    // Taps is how many steps may still be added. A way with 2 gives ways with 1, and those give
    // ways with 0, which are walked but not extended.
    if (way.Taps == 0)
        return ways;
    const auto add = [&](const std::string& step, bool wantsStart = false) {
        ways.push_back({way.Steps, way.Taps - 1, wantsStart || way.WantsStart});
        ways.back().Steps.push_back(step);
    };
    const std::string screens = Sight::Screens(), last = way.Steps.empty() ? "" : way.Steps.back();
    const bool isNew = _ways.IsNew(Look());
    if (_ways.IsNew(screens)) {
        std::printf("Met %s\n", screens.c_str());
        if (Service<IAchievementsFeatureStatus>().IsOpen()) // else the game shows no such banner
            add(kBanner);
        add(kScroll);
        for (const char* pause : {kLongBreak, kShortBreak}) { // what is on now may be over by then
            add(pause, true);
            // A way through a break is walked to its end but not continued from there.
            ways.back().Taps = 0;
        }
        if (Sight::OpenBoard())
            add(kTimeout, true);
    }
    if (isNew && Sight::OpenBoard())
        add(kWin);
    // Typing twice in a row would lead nowhere new.
    if (InputField::Active() && last != kText)
        add(kText);
    for (const Sight::Target& button : Buttons()) {
        // A confirming button is also tried again after a different last step, even if the look is
        // known: "save" after one choice and "save" after another are two ways.
        const bool confirms = std::ranges::count(kWaysToConfirm, button.Name) > 0;
        if (isNew || (confirms && _ways.IsNew(screens + last + button.Path)))
            add(button.Path);
    }
    return ways;
}

/// By Escape, and where that does nothing by what closes something.
void Crawler::FindWayBack() {
    Settle();
    const std::string start = Sight::Screens();
    for (int steps = 0; steps < kStepsBack; ++steps) {
        if (IsHome())
            return;
        const std::string before = Look();
        // Asked before the key is pressed, so that only a question which this Escape brought up
        // counts as a failure. On the menu itself, or before there is a menu, the question is in
        // order.
        const bool hasAsked = AsksWhetherToLeave();
        _phone.Press(Key::Escape);
        Settle();
        if (!hasAsked && AsksWhetherToLeave() && HasMenu() && !before.starts_with(kMenu))
            throw Failure("Escape asks whether to leave the game on " + before.substr(0, before.find('\n')) + ".");
        if (Look() == before)
            CloseSomething();
    }
    // A tutorial or a prize wants to be seen to its end, and a started game to be given up.
    for (int tries = 0; tries < kTriesToPlayOn && !IsHome(); ++tries) {
        // After 15 steps back in vain, the player itself tries up to 5 times to get to the menu.
        _player.GoToMenu();
        Settle();
    }
    if (!IsHome())
        throw Failure("no way leads back from " + start + ", but to " + Look());
}

void Crawler::CloseSomething() {
    const std::string before = Look();
    // The order matters: the first button whose tap changes the look ends the search. If none
    // does, 3 seconds pass, in case an animation is in the way.
    for (const std::string_view name : kWaysToClose)
        if (const auto button = Sight::TargetNamed(name)) {
            Tap(button->Point);
            if (Look() != before)
                return;
        }
    _phone.Wait(3 * kSecond);
}

void Crawler::Tap(Vector2 point) {
    _phone.Trace(std::array{point}, 1);
    _phone.Lift();
    Settle();
}

void Crawler::Settle() {
    std::string look;
    // While the game loads, the limits don't count and no looks are compared. The first look after
    // that sets the count to 1, and any change sets it back to 1.
    for (int looks = 0, alike = 0; !_referee.IsLoaded() || (looks < kMostLooks && alike < kLooksToSettle); ++looks) {
        _phone.Wait(kFramesPerLook);
        if (_referee.IsLoaded()) {
            const std::string now = Look();
            alike = now == std::exchange(look, now) ? alike + 1 : 1;
        }
    }
    _referee.RenewPatience();
}

} // namespace Lexmoor::Autoplay
