#include "tools/autoplayer/Mischief.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/levels/LevelModel.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Record.h"

#include "engine/ui/canvas/Screen.h"

namespace Lexmoor::Autoplay {

bool Mischief::TakeChance() {
    if (!OneIn(3))
        return false;
    do {
        DoAnything();
        _phone.Wait(OneIn(2) ? _chance.Range(0, 4) : _chance.Range(4, 40));
    } while (OneIn(2));
    return true;
}

bool Mischief::IsForbidden(const Sight::Target& target) { return target.Path.find("delete") != std::string::npos; }

void Mischief::DoAnything() {
    struct Habit {
        int Weight;
        void (Mischief::*Do)();
    };
    static constexpr Habit kHabits[] = {
        {30, &Mischief::SwipeWrongWord},
        {12, &Mischief::RepeatWord},
        {10, &Mischief::BreakOffWord},
        {20, &Mischief::UsePowerUp},
        {4, &Mischief::LeaveBoard},
        {60, &Mischief::TapButton},
        {15, &Mischief::TapTwoButtons},
        {30, &Mischief::TapAnywhere},
        {10, &Mischief::Drag},
        {4, &Mischief::Scroll},
        {16, &Mischief::PressEscape},
        {6, &Mischief::UseKeyboard},
        {2, &Mischief::Idle},
        {8, &Mischief::PutAway},
        {2, &Mischief::RunLowOnMemory},
        {1, &Mischief::CloseGame},
        {4, &Mischief::Rummage},
        {20, &Mischief::Flail},
    };
    int total = 0;
    for (const Habit& habit : kHabits)
        total += habit.Weight;
    int lot = _chance.Range(0, total);
    for (const Habit& habit : kHabits)
        if ((lot -= habit.Weight) < 0)
            return (this->*habit.Do)();
}

// --- On the board ----------------------------------------------------------------------------------------------------

void Mischief::SwipeWrongWord() {
    const BoardSceneController* board = Sight::OpenBoard();
    if (!board)
        return;
    auto boxes = board->LetterSelector().LetterBoxes();
    std::string word;
    for (int letters = _chance.Range(1, 6); letters > 0 && !boxes.empty(); --letters) {
        const Ref<LetterBox> box = _chance.Pick(boxes);
        word += box->Letter();
        std::erase(boxes, box);
    }
    Swipe(word);
    _phone.Lift();
}

/// Wrong words until a bomb goes off.
void Mischief::Flail() {
    const auto hasBomb = [] {
        const BoardSceneController* board = Sight::OpenBoard();
        return board && !board->Board().Collectibles().GetAllCollectibles(CollectibleType::BOMB).empty();
    };
    for (int words = 0; words < 20 && hasBomb(); ++words) {
        SwipeWrongWord();
        _phone.Wait(_chance.Range(0, 30));
    }
}

void Mischief::RepeatWord() {
    const BoardSceneController* board = Sight::OpenBoard();
    if (!board || board->Board().WordsFound.empty())
        return;
    Swipe(_chance.Pick(board->Board().WordsFound));
    _phone.Lift();
}

/// Something else happens while the finger is on a right word.
void Mischief::BreakOffWord() {
    const BoardSceneController* board = Sight::OpenBoard();
    if (!board || board->Board().RemainingWords() == 0)
        return;
    Swipe(_chance.Pick(board->Board().OpenWords())->Word);
    OneIn(2) ? PressEscape() : PutAway();
    _phone.Wait(_chance.Range(0, 30));
    _phone.Lift();
}

void Mischief::UsePowerUp() {
    constexpr std::string_view kPowerUps[] = {"/hint_button",       "/select_button", "/super_hint_button",
                                              "/definition_button", "shuffle_button", "firefly"};
    TapOneOf(_chance.Pick(kPowerUps));
}

void Mischief::LeaveBoard() {
    if (Sight::OpenBoard())
        TapOneOf("back");
}

void Mischief::Swipe(const std::string& word) {
    if (const auto way = Sight::WayOf(word, *Sight::OpenBoard()); !way.empty() && MayPress(way.front())) {
        _phone.Tell("scribbles " + word);
        _phone.Trace(way, _chance.Range(1, 4));
    }
}

// --- Anywhere --------------------------------------------------------------------------------------------------------

void Mischief::TapButton() { TapOneOf(""); }

/// The second one before the screen has answered the first.
void Mischief::TapTwoButtons() {
    const auto targets = Sight::Targets();
    for (int i = 0; i < 2 && !targets.empty(); ++i)
        Tap(_chance.Pick(targets).Point);
}

/// Ever deeper into the menus, by the buttons that were tried least.
void Mischief::Rummage() {
    for (int taps = _chance.Range(5, 30); taps > 0; --taps) {
        auto targets = Sight::Targets();
        std::erase_if(targets, [](const Sight::Target& it) { return it.Name.starts_with("tile_") || IsForbidden(it); });
        if (!targets.empty()) {
            std::swap(targets.front(), targets[_chance.Next() % targets.size()]);
            const auto& least =
                *std::ranges::min_element(targets, {}, [this](const auto& it) { return _visits[it.Path]; });
            ++_visits[least.Path];
            Tap(least.Point);
        }
        _phone.Wait(_chance.Range(5, 50));
    }
}

void Mischief::TapAnywhere() { Tap(AnyPoint()); }

void Mischief::Drag() {
    const std::array way{AnyPoint(), AnyPoint()};
    if (!MayPress(way.front()))
        return;
    _phone.Tell("drags");
    _phone.Trace(way, _chance.Range(2, 20));
    _phone.Lift();
}

void Mischief::Scroll() {
    _phone.Tell("scrolls");
    const Vector2 point = AnyPoint();
    _phone.Scroll(point, _chance.Range(-20.0f, 20.0f));
}

void Mischief::PressEscape() {
    do {
        _phone.Tell("presses Escape");
        _phone.Press(Key::Escape);
        _phone.Wait(_chance.Range(0, 5));
    } while (OneIn(3));
}

void Mischief::UseKeyboard() {
    constexpr const char* kTexts[] = {
        "Ann", " ", "<b>{0}</color>", "ÄÑß", "مرحبا", "👩‍👩‍👧", "a name that is far too long to fit"};
    constexpr Key kKeys[] = {Key::Enter, Key::Backspace, Key::Tab, Key::Space};
    _phone.Tell("types");
    _phone.Type(_chance.Pick(kTexts));
    _phone.Press(_chance.Pick(kKeys));
}

void Mischief::Idle() {
    _phone.Tell("idles");
    _phone.Wait(_chance.Range(60, 1500));
}

void Mischief::TapOneOf(std::string_view part) {
    auto targets = Sight::Targets();
    std::erase_if(targets, [&](const Sight::Target& it) { return it.Path.find(part) == std::string::npos; });
    // Else the many tiles would take most taps.
    if (!OneIn(4))
        std::erase_if(targets, [](const Sight::Target& it) { return it.Name.starts_with("tile_"); });
    if (!targets.empty())
        Tap(_chance.Pick(targets).Point);
}

void Mischief::Tap(Vector2 point) {
    for (int taps = OneIn(4) ? 2 : 1; taps > 0 && MayPress(point); --taps) {
        const auto target = Sight::TargetAt(point);
        _phone.Tell("pokes " + (target ? target->Path : "nothing"));
        _phone.Tap(point);
        _phone.Wait(_chance.Range(0, 4));
    }
}

bool Mischief::MayPress(Vector2 point) {
    const auto target = Sight::TargetAt(point);
    return !target || !IsForbidden(*target);
}

// --- With the phone --------------------------------------------------------------------------------------------------

void Mischief::PutAway() {
    constexpr int kSeconds[] = {1, 1, 1, 5, 5, 30, 30, 120, 600, 2000, 90'000};
    const int seconds = _chance.Pick(kSeconds);
    _phone.Tell("puts the phone away for " + std::to_string(seconds) + " s");
    _phone.PutAway(seconds);
}

void Mischief::RunLowOnMemory() {
    _phone.Tell("runs low on memory");
    _phone.RunLowOnMemory();
}

void Mischief::CloseGame() {
    _phone.Tell("closes the game");
    throw GameClosed();
}

Vector2 Mischief::AnyPoint() {
    return {_chance.Range(0.0f, Screen::Current().Width()), _chance.Range(0.0f, Screen::Current().Height())};
}

bool Mischief::OneIn(int cases) { return _chance.Range(0, cases) == 0; }

} // namespace Lexmoor::Autoplay
