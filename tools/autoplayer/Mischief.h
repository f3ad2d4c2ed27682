#pragma once

// What impatient people do.

#include "tools/autoplayer/Sight.h"

#include <map>

namespace Engine {
class Random;
}

namespace Lexmoor::Autoplay {

class Phone;

class Mischief {
public:
    Mischief(Phone& phone, Random& chance) : _phone(phone), _chance(chance) {}

    /// Does something now and then; false when it did not. May raise `GameClosed`.
    bool TakeChance();

    /// Whoever deletes their account loses their levels by right.
    static bool IsForbidden(const Sight::Target& target);

private:
    void DoAnything();

    void SwipeWrongWord();
    void Flail();
    void RepeatWord();
    void BreakOffWord();
    void UsePowerUp();
    void LeaveBoard();

    void TapButton();
    void TapTwoButtons();
    void Rummage();
    void TapAnywhere();
    void Drag();
    void Scroll();
    void PressEscape();
    void UseKeyboard();
    void Idle();

    void PutAway();
    void RunLowOnMemory();
    void CloseGame();

    void Swipe(const std::string& word);
    /// A target that a finger reaches, and whose path has `part` in it.
    void TapOneOf(std::string_view part);
    /// At times twice.
    void Tap(Vector2 point);
    static bool MayPress(Vector2 point);
    Vector2 AnyPoint();
    bool OneIn(int cases);

    Phone& _phone;
    Random& _chance;
    std::map<std::string, int> _visits; // by path
};

} // namespace Lexmoor::Autoplay
