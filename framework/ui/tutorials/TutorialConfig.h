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

#include "framework/config/objects/BaseConfig.h"
#include "framework/config/objects/References.h"
#include "framework/ui/tutorials/ITutorialComponent.h"
#include "framework/ui/tutorials/ITutorialObserver.h"

#include <memory>
#include <string>
#include <vector>

namespace Brindle::Tutorial {

struct TutorialStepConfig {
    std::string Name = "New step";
    bool IsCheckpoint = false;
    /// A disabled step is passed over.
    bool Enabled = true;
    /// Comes even where the player is spared the tutorial.
    bool IsAlwaysWanted = false;
    std::shared_ptr<ITutorialComponent> Action;

    void VisitFields(FieldVisitor& fields);
};

class TutorialConfig : public GameData::BaseConfig, public Utils::IIdentifiedItem {
public:
    TutorialConfig();
    std::string GetId() const override { return Name; }
    std::string ListNiceName() const override { return Name; }

    /// Also the key of the player's progress.
    std::string Name = "New tutorial";
    bool Enabled = true;
    bool Repeatable = true;
    /// Sends the player's state to the backend before the first step.
    bool ForceSyncAtStart = true;
    /// Keeps the player's state from being sent while the tutorial runs.
    bool DisableStateSyncing = true;
    /// None lets the tutorial begin at once.
    std::shared_ptr<ITutorialComponent> Trigger;
    /// Asked when the trigger has completed. Where it holds, the player needs no lesson: the tutorial is done, unseen.
    std::shared_ptr<ITutorialComponent> Known;
    std::vector<TutorialStepConfig> Steps;
    std::vector<std::shared_ptr<ITutorialObserver>> Observers;

    /// Tells each component where it runs.
    void LoadComponents(ITutorial& tutorial, ITutorialManager& manager) const;

    void VisitFields(FieldVisitor& fields) override;
    /// The name makes an identifier where content gives none.
    void AfterRead() override;
};

class TutorialManagerConfig : public GameData::BaseConfig {
public:
    TutorialManagerConfig() { Tutorials.Identifier = "tutorials"; }

    GameData::ListBaseConfig<TutorialConfig> Tutorials;
    bool SaveCompletedTutorials = true;
    bool SaveTutorialCheckpoints = true;
    /// Hear of all tutorials.
    std::vector<std::shared_ptr<ITutorialObserver>> Observers;

    void VisitFields(FieldVisitor& fields) override;
    void AfterRead() override { std::erase(Tutorials.Configs, nullptr); }
};

/// Bound by the game.
class ITutorialManagerConfigSource : public Utils::IIdentifiedItemProvider<TutorialConfig> {
public:
    virtual const class TutorialManagerConfig* TutorialManagerConfig() const = 0;
    std::shared_ptr<TutorialConfig> Load(const std::string& name) override;
};

/// A tutorial that another part of the content names.
using ITutorialConfigReference = Utils::IdentifiedItemReference<TutorialConfig, ITutorialManagerConfigSource>;

} // namespace Brindle::Tutorial
