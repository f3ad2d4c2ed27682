/*
 * Lets the back button act only while no tutorial is active, asking the injected manager afresh at
 * each call, so no state is kept here.
 */
#include "framework/ui/tutorials/TutorialBackButtonDelegate.h"

#include "framework/dependency/Injector.h"
#include "framework/ui/tutorials/ITutorialManager.h"

namespace Brindle::Tutorial {

void TutorialBackButtonDelegate::InjectMembers(Dependency::Injector& injector) { injector.Required(_tutorialManager); }

bool TutorialBackButtonDelegate::IsBackButtonAllowed() const { return !_tutorialManager->HasActive(); }

} // namespace Brindle::Tutorial
