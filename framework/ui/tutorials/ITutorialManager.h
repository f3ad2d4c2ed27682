#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::Tutorial {

class ITutorialObserver;

/// Runs the game's tutorials, one at a time.
class ITutorialManager {
public:
    virtual ~ITutorialManager() = default;

    /// Whether a tutorial is under way.
    virtual bool HasActive() const = 0;
    /// False when completed tutorials are not remembered.
    virtual bool HasCompletedTutorial(const std::string& name) const = 0;

    // These set the tutorials up first, unless that has happened. They are false for a tutorial that does not exist.

    virtual void Start() = 0;
    /// Begins a tutorial, or jumps inside the active one. False also when another one is active.
    virtual bool Run(const std::string& tutorialName, const std::string& stepName = {}) = 0;
    /// Records the tutorial as completed, wherever it is.
    virtual bool ForceComplete(const std::string& name) = 0;
    /// Forgets its progress and lets it wait for its trigger again.
    virtual bool ForceRestart(const std::string& name) = 0;

    // Observers of all tutorials.

    virtual void AddObserver(ITutorialObserver* observer) = 0;
    virtual void RemoveObserver(ITutorialObserver* observer) = 0;
};

} // namespace Brindle::Tutorial
