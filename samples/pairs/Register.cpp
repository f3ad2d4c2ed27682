/*
 * Adds the framework's types and then the game's to the engine's registry, under the names by
 * which they can be looked up.
 */
#include "samples/pairs/Register.h"

#include "samples/pairs/Board.h"
#include "samples/pairs/Lessons.h"
#include "samples/pairs/Levels.h"
#include "samples/pairs/Menu.h"
#include "samples/pairs/PairsInstaller.h"
#include "samples/pairs/Progress.h"

#include "framework/config/gamedata/Register.h"
#include "framework/keystone/RegisterKeystone.h"

#include "engine/assets/Registry.h"

namespace Pairs {

void RegisterPairs() {
    auto& registry = Engine::Registry::Current();
    Brindle::RegisterKeystone(registry);
    Brindle::GameData::RegisterGameData(registry);

    // The names are written out, so renaming a class in C++ does not change what it is registered
    // as.
    registry.Add<PairsConfig>("PairsConfig");
    registry.Add<PairsModel>("PairsModel");
    registry.Add<PairsInstaller>("PairsInstaller");
    registry.Add<LessonTutorialComponent>("LessonTutorialComponent");
    registry.Add<LoadingScreen>("LoadingScreen");
    registry.Add<MenuScreen>("MenuScreen");
    registry.Add<BoardScreen>("BoardScreen");
    registry.Add<WonPopup>("WonPopup");
    registry.Add<Card>("Card");
}

} // namespace Pairs
