#pragma once

// Counts what nobody asked for: popups at a day's first start and between two levels, and the tutorials of each level.

#include "game/model/Forward.h"

#include "framework/ui/tutorials/ITutorialObserver.h"

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <string>
#include <vector>

namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor::Autoplay {

struct Record;
enum class Pause;

class Interruptions : private Tutorial::ITutorialObserver {
public:
    explicit Interruptions(Record& record) : _record(record) {}

    /// The player now waits for the next level.
    void Begin(Pause pause);
    /// The player plays again, or opens what they want.
    void End();
    /// The player's last tap may have opened one on purpose.
    void ExpectPopup(bool isExpecting) { _isExpecting = isExpecting; }
    /// The player does something besides levels, and walks through its screens.
    void SetOccupied(bool isOccupied);
    void WatchFrame();
    void OnGameLoaded(const PlayerModel& player);

private:
    /// A tutorial of the menu that the player isn't spared.
    void OnTriggered(Tutorial::ITutorial& tutorial) override;
    /// Of one level, of whatever mode, and of the pause before it.
    void CountTutorials(const PlayerModel& player);

    Record& _record;
    bool _isWaiting = false;
    bool _isOccupied = false;
    Pause _pause{};
    std::vector<std::string> _popups;
    bool _isExpecting = false;
    std::vector<Ref<UI::UIScreen>> _seen;
    /// The board's that the player had seen when the last level ended, and the menu's since then.
    std::vector<std::string> _boardTutorials, _menuTutorials;
    Subscription _levelEnded;
};

} // namespace Lexmoor::Autoplay
