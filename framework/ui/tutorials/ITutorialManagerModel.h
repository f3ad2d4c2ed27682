#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::Tutorial {

/// The player's progress, stored by the game.
class ITutorialManagerModel {
public:
    virtual ~ITutorialManagerModel() = default;

    virtual bool HasCompletedTutorial(const std::string& name) const = 0;
    virtual void AddCompletedTutorial(const std::string& name) = 0;
    /// False when it was not there.
    virtual bool RemoveCompletedTutorial(const std::string& name) = 0;

    /// The last checkpoint that was reached; empty for none.
    virtual std::string GetTutorialCheckpoint(const std::string& name) const = 0;
    virtual void SetTutorialCheckpoint(const std::string& name, const std::string& checkpoint) = 0;
};

/// Bound by the game.
class ITutorialManagerModelSource {
public:
    virtual ~ITutorialManagerModelSource() = default;
    /// None while there is no player.
    virtual ITutorialManagerModel* TutorialManagerModel() = 0;
};

} // namespace Brindle::Tutorial
