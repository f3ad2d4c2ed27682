#include "framework/ui/tutorials/components/RunTutorialTutorialComponent.h"

#include "framework/ui/tutorials/Tutorial.h"
#include "framework/ui/tutorials/TutorialConfig.h"

#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

RunTutorialTutorialComponent::RunTutorialTutorialComponent() = default;
RunTutorialTutorialComponent::~RunTutorialTutorialComponent() = default;

void RunTutorialTutorialComponent::Load(ITutorial& tutorial, ITutorialManager& manager) {
    if (_tutorialConfig)
        _tutorialConfig->LoadComponents(tutorial, manager);
}

void RunTutorialTutorialComponent::Start() {
    if (!_tutorialConfig)
        return;
    _tutorial = std::make_unique<Tutorial>(_tutorialConfig, false);
    _tutorial->Start();
}

bool RunTutorialTutorialComponent::Completed() const {
    return !_waitForCompletion || !_tutorial || _tutorial->Completed();
}

void RunTutorialTutorialComponent::Update(float elapsed) {
    if (_tutorial)
        _tutorial->Update(elapsed);
}

void RunTutorialTutorialComponent::Reset() {
    if (_tutorial)
        _tutorial->Reset();
}

void RunTutorialTutorialComponent::VisitFields(FieldVisitor& fields) {
    fields.Field("tutorial", _tutorialConfig);
    fields.Field("waitForCompletion", _waitForCompletion);
}

} // namespace Brindle::Tutorial
