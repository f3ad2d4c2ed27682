#pragma once

// What the player has met so far: screens, and rewards by kind and source.

#include "engine/base/Event.h"
#include "game/Forward.h"

#include <string>

namespace Lexmoor::Autoplay {

struct Record;

class Encounters {
public:
    explicit Encounters(Record& record) : _record(record) {}

    /// Once the game has its services.
    void ListenToGame();
    void WatchFrame();

    static void Report(const Record& record);

private:
    Record& _record;
    std::string _screen;
    Subscription _tracked;
};

} // namespace Lexmoor::Autoplay
