#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/ui/screens/IBackButtonDelegate.h"

#include "engine/base/Object.h"

namespace Brindle::Tutorial {

class ITutorialManager;

/// The back key does nothing while a tutorial is under way.
class TutorialBackButtonDelegate : public Object, public UI::IBackButtonDelegate, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    bool IsBackButtonAllowed() const override;

private:
    ITutorialManager* _tutorialManager = nullptr;
};

} // namespace Brindle::Tutorial
