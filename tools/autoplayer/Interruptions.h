#pragma once

// Counts the popups that nobody asked for: at a day's first start, and between two levels.

#include "engine/base/Ref.h"
#include "game/Forward.h"

#include <vector>

namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor::Autoplay {

struct Record;
enum class Pause;

class Interruptions {
public:
    explicit Interruptions(Record& record) : _record(record) {}

    /// The player now waits for the next level.
    void Begin(Pause pause);
    /// They play, or open what they want.
    void End();
    /// The player taps what may open one.
    void ExpectPopup() { _isExpecting = true; }
    void WatchFrame();

private:
    Record& _record;
    bool _isWaiting = false;
    Pause _pause{};
    int _popups = 0;
    bool _isExpecting = false;
    std::vector<Ref<UI::UIScreen>> _seen;
};

} // namespace Lexmoor::Autoplay
