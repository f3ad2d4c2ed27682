#pragma once

// Tutorials as the game's content describes them:
//
//     TutorialConfig {
//         name: "first_word"
//         trigger: SceneChangedTutorialComponent { newScene: "level" }
//         steps: [
//             { name: "welcome", action: AlertTutorialComponent { alertTitle: "Welcome!" } }
//             { name: "wait", checkpoint: true, action: WaitTutorialComponent { time: 2 } }
//         ]
//     }
//
// The components named here are the ones that run: each belongs to one place.

#include "framework/ui/tutorials/ITutorialComponent.h"
#include "framework/ui/tutorials/ITutorialObserver.h"

#include <memory>
#include <string>
#include <vector>

namespace Brindle::Tutorial {

struct TutorialStepConfig {
    std::string name = "New step";
    bool checkpoint = false;
    /// A disabled step is passed over.
    bool enabled = true;
    std::shared_ptr<ITutorialComponent> action;

    void VisitFields(FieldVisitor& fields);
};

class TutorialConfig : public DataAsset {
public:
    TutorialConfig();

    /// Also the key of the player's progress.
    std::string name = "New tutorial";
    bool enabled = true;
    bool repeatable = true;
    /// Sends the player's state to the backend before the first step.
    bool forceSyncAtStart = true;
    /// Keeps the player's state from being sent while the tutorial runs.
    bool disableStateSyncing = true;
    /// None lets the tutorial begin at once.
    std::shared_ptr<ITutorialComponent> trigger;
    std::vector<TutorialStepConfig> steps;
    std::vector<std::shared_ptr<ITutorialObserver>> observers;

    void VisitFields(FieldVisitor& fields) override;
};

class TutorialManagerConfig : public DataAsset {
public:
    std::vector<std::shared_ptr<TutorialConfig>> tutorials;
    bool saveCompletedTutorials = true;
    bool saveTutorialCheckpoints = true;
    /// Hear of all tutorials.
    std::vector<std::shared_ptr<ITutorialObserver>> observers;

    void VisitFields(FieldVisitor& fields) override;
    void AfterRead() override { std::erase(tutorials, nullptr); }
};

/// Bound by the game.
class ITutorialManagerConfigSource {
public:
    virtual ~ITutorialManagerConfigSource() = default;
    virtual const class TutorialManagerConfig* TutorialManagerConfig() const = 0;
};

} // namespace Brindle::Tutorial
