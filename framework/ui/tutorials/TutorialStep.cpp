#include "framework/ui/tutorials/TutorialStep.h"

#include "framework/ui/tutorials/TutorialConfig.h"

#include "engine/base/Console.h"

namespace Brindle::Tutorial {

TutorialStep::~TutorialStep() {
    Guard([this] { Reset(); }); // a jump to another step leaves the old one running
}

const std::string& TutorialStep::Name() const { return _config.name; }

bool TutorialStep::IsCheckpoint() const { return _config.checkpoint; }

ITutorialComponent* TutorialStep::Action() const { return _config.action.get(); }

void TutorialStep::Start() {
    if (!_config.enabled)
        return;
    Reset();
    if (Action())
        Action()->Start();
    _running = true;
}

bool TutorialStep::Completed() const { return !_config.enabled || !Action() || Action()->Completed(); }

void TutorialStep::Update(float elapsed) {
    if (!Completed())
        UpdateComponent(Action(), elapsed);
}

void TutorialStep::Reset() {
    if (!_running)
        return;
    _running = false;
    if (Action())
        Action()->Reset();
}

} // namespace Brindle::Tutorial
