#pragma once

// What the floors below the tutorials need of them.

#include "game/Forward.h"

#include "engine/base/Enum.h"

#include <string>

namespace Lexmoor {

/// Where lessons of the menus lead. The player's document has the names.
enum class TaughtPage { Shop, Friends, Looks, PiggyBank, Duels, FreeWheel, PremiumWheel, DailyGoalReward };
ENUM_NAMES(TaughtPage, Shop, Friends, Looks, PiggyBank, Duels, FreeWheel, PremiumWheel, DailyGoalReward)

/// The explaining popups that the player has seen.
class ITutorialPopupsHistory {
public:
    virtual ~ITutorialPopupsHistory() = default;

    virtual bool HasVisitedPopup(const std::string& id) const = 0;
    virtual void VisitPopup(const std::string& id) = 0;

    // Pages that were open to the player stand among the popups.
    bool HasVisited(TaughtPage page) const { return HasVisitedPopup(EnumName(page)); }
    void Visit(TaughtPage page) { VisitPopup(EnumName(page)); }
};

/// The component that a tutorial puts on what it points at.
class ITutorialHighlight {
public:
    virtual ~ITutorialHighlight() = default;

    virtual void CleanUp() = 0;
};

} // namespace Lexmoor
