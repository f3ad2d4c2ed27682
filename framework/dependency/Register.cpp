#include "framework/dependency/Register.h"

#include "framework/dependency/GlobalDependencyConfigurer.h"
#include "framework/dependency/scene/DependencyConfigurer.h"
#include "framework/dependency/settings/AppStoreSettings.h"
#include "framework/dependency/settings/ConfigurationSettings.h"
#include "framework/dependency/settings/DependencyBuildTimeSettings.h"
#include "framework/dependency/settings/KeystoneVersionSetting.h"
#include "framework/dependency/settings/UrlSchemeSettings.h"

#include "engine/assets/DataAssets.h"
#include "engine/scene/ComponentType.h"

namespace Brindle::Dependency {

void Register(ComponentRegistry& components, DataAssetRegistry& assets) {
    components.Add<DependencyConfigurer>("DependencyConfigurer");
    assets.Add<GlobalDependencyConfigurer>("GlobalDependencyConfigurer");
    assets.Add<AppStoreSettings>("AppStoreSettings");
    assets.Add<ConfigurationSettings>("ConfigurationSettings");
    assets.Add<DependencyBuildTimeSettings>("DependencyBuildTimeSettings");
    assets.Add<KeystoneVersionSetting>("KeystoneVersionSetting");
    assets.Add<UrlSchemeSettings>("UrlSchemeSettings");
}

} // namespace Brindle::Dependency
