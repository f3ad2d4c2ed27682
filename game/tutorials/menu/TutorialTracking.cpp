// What analytics hear of the menus' tutorials.

#include "game/tutorials/Register.h"

#include "framework/ui/tutorials/ITutorial.h"
#include "framework/ui/tutorials/observers/StringAdditionalDataSource.h"

#include "engine/assets/Registry.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

using Tutorial::ITutorial;
using Tutorial::ITutorialStep;

/// Adds which tutorial it was, and which of its steps.
class TutorialNamesDataSource : public Tutorial::StringAdditionalDataSource {
    using Texts = StringAdditionalDataSource;

    // The base class builds the operation first, and Name then adds to that same operation, so
    // whatever the base has put in is kept unless it uses one of Name's two keys.
    Operation OnTriggered(ITutorial& tutorial) override { return Name(Texts::OnTriggered(tutorial), tutorial); }
    Operation OnCompleted(ITutorial& tutorial) override { return Name(Texts::OnCompleted(tutorial), tutorial); }
    Operation OnReset(ITutorial& tutorial) override { return Name(Texts::OnReset(tutorial), tutorial); }
    Operation OnStepStarted(ITutorial& tutorial, ITutorialStep& step) override {
        return Name(Texts::OnStepStarted(tutorial, step), tutorial, step.Name());
    }
    Operation OnStepCompleted(ITutorial& tutorial, ITutorialStep& step) override {
        return Name(Texts::OnStepCompleted(tutorial, step), tutorial, step.Name());
    }
    // The checkpoint goes under the same key as a step's name, so the added data alone do not tell
    // the two apart.
    Operation OnCheckpointReached(ITutorial& tutorial, const std::string& checkpoint) override {
        return Name(Texts::OnCheckpointReached(tutorial, checkpoint), tutorial, checkpoint);
    }

    // Hooks for a whole tutorial leave `step` empty, and "tutorial_step" is then left out rather
    // than written blank.
    static Operation Name(Operation operation, const ITutorial& tutorial, const std::string& step = {}) {
        // Bound by reference, so the names land in the operation that is returned. The operation
        // and its AdditionalData must both be set by now.
        auto& data = *operation->AdditionalData;
        data["tutorial"] = tutorial.Name();
        if (!step.empty())
            data["tutorial_step"] = step;
        return operation;
    }
};

} // namespace

void RegisterMenuTutorialTracking(Registry& registry) {
    registry.Add<TutorialNamesDataSource>("TutorialNamesDataSource");
}

} // namespace Lexmoor
