/*
 * Makes the configurers and settings of the dependency system known to the registry, each type
 * together with a string name. The strings are written out apart from the type arguments, so
 * renaming a class does not change the name it is registered under. A further class of this kind
 * needs its own line and include here.
 */
#include "framework/dependency/Register.h"

#include "framework/dependency/GlobalDependencyConfigurer.h"
#include "framework/dependency/scene/DependencyConfigurer.h"
#include "framework/dependency/settings/AppStoreSettings.h"
#include "framework/dependency/settings/ConfigurationSettings.h"
#include "framework/dependency/settings/DependencyBuildTimeSettings.h"
#include "framework/dependency/settings/KeystoneVersionSetting.h"
#include "framework/dependency/settings/UrlSchemeSettings.h"

#include "engine/assets/Registry.h"

namespace Brindle::Dependency {

void RegisterDependency(Registry& registry) {
    registry.Add<DependencyConfigurer>("DependencyConfigurer");
    registry.Add<GlobalDependencyConfigurer>("GlobalDependencyConfigurer");
    registry.Add<AppStoreSettings>("AppStoreSettings");
    registry.Add<ConfigurationSettings>("ConfigurationSettings");
    registry.Add<DependencyBuildTimeSettings>("DependencyBuildTimeSettings");
    registry.Add<KeystoneVersionSetting>("KeystoneVersionSetting");
    registry.Add<UrlSchemeSettings>("UrlSchemeSettings");
}

} // namespace Brindle::Dependency
