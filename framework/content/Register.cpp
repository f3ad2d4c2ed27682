#include "framework/content/Register.h"

#include "framework/content/bundles/AssetBundleManagerInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle {

void RegisterContent(Registry& registry) {
    registry.Add<AssetBundlesClient::AssetBundleManagerInstaller>("AssetBundleManagerInstaller");
    registry.Add<AssetBundlesClient::AssetBundleListConfig>("AssetBundleListConfig");
}

} // namespace Brindle
