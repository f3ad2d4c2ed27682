#include "game/home/Register.h"

#include "game/home/HomeInstaller.h"
#include "game/home/LanguageChoice.h"

#include "engine/assets/DataAssets.h"
#include "engine/scene/ComponentType.h"

namespace Lexmoor {

void RegisterHome(Engine::ComponentRegistry& components, Engine::DataAssetRegistry& assets) {
    components.Add<LanguageChoice>("LanguageChoice");
    assets.Add<HomeInstaller>("HomeInstaller");
}

} // namespace Lexmoor
