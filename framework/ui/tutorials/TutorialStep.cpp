#include "framework/ui/tutorials/TutorialStep.h"

#include "framework/ui/tutorials/TutorialConfig.h"

#include "engine/base/Console.h"

namespace Brindle::Tutorial {

TutorialStep::~TutorialStep() {
    Guard([this] { Reset(); }); // a jump to another step leaves the old one running
}

const std::string& TutorialStep::Name() const { return _config.Name; }

bool TutorialStep::IsCheckpoint() const { return _config.IsCheckpoint; }

ITutorialComponent* TutorialStep::Action() const { return _config.Action.get(); }

void TutorialStep::Start() {
    if (!_config.Enabled)
        return;
    Reset();
    if (Action())
        StartComponent(*Action());
    _running = true;
}

bool TutorialStep::Completed() const { return !_config.Enabled || !Action() || Action()->Completed(); }

void TutorialStep::Update(float elapsed) {
    if (Completed())
        return;
    if (!_running)
        Start(); // its first start has failed
    if (_running)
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
