#include "game/tutorials/Register.h"

#include "engine/assets/Registry.h"
#include "game/tutorials/GUITutorialInstaller.h"

namespace Lexmoor {

void RegisterGameTutorials(Registry& registry) { registry.Add<GUITutorialInstaller>("GUITutorialInstaller"); }

} // namespace Lexmoor
