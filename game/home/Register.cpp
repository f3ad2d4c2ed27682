/*
 * Makes the language choice and the home installer known to the registry under their text names.
 */
#include "game/home/Register.h"

#include "game/home/HomeInstaller.h"
#include "game/home/LanguageChoice.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterHome(Registry& registry) {
    registry.Add<LanguageChoice>("LanguageChoice");
    registry.Add<HomeInstaller>("HomeInstaller");
}

} // namespace Lexmoor
