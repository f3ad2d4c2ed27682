/*
 * Runs the action of one configured step through a ComponentRun. A step that is disabled or has no
 * action counts as completed even before Start, so nothing waits for it.
 */
#include "framework/ui/tutorials/TutorialStep.h"

#include "framework/ui/tutorials/TutorialConfig.h"

#include "engine/base/Console.h"

namespace Brindle::Tutorial {

TutorialStep::~TutorialStep() {
    // Guarded because an exception that leaves a destructor would end the program.
    Guard([this] { Reset(); }); // a jump to another step leaves the old one running
}

const std::string& TutorialStep::Name() const { return _config.Name; }

bool TutorialStep::IsCheckpoint() const { return _config.IsCheckpoint; }

ITutorialComponent* TutorialStep::Action() const { return _config.Action.get(); }

void TutorialStep::Start() {
    if (_config.Enabled)
        _run.Begin(_config.Action);
}

bool TutorialStep::Completed() const { return !_config.Enabled || !Action() || Action()->Completed(); }

void TutorialStep::Update(float elapsed) {
    // An action that has completed gets no further updates.
    if (!Completed())
        _run.Update(elapsed);
}

} // namespace Brindle::Tutorial
