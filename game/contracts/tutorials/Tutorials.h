#pragma once

// What the floors below the tutorials need of them.

#include "game/Forward.h"

#include <string>

namespace Lexmoor {

/// The explaining popups that the player has seen.
class ITutorialPopupsHistory {
public:
    virtual ~ITutorialPopupsHistory() = default;

    virtual bool HasVisitedPopup(const std::string& id) const = 0;
    virtual void VisitPopup(const std::string& id) = 0;
};

/// The component that a tutorial puts on what it points at.
class ITutorialHighlight {
public:
    virtual ~ITutorialHighlight() = default;

    virtual void CleanUp() = 0;
};

} // namespace Lexmoor
