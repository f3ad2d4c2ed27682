/*
 * Enters the classes of content loading in a registry, each under a text equal to its class name.
 * Those for asset bundles come first, then the installer, build-time settings, components and
 * placeholders of the content assets. The texts are literals, so renaming a class leaves its
 * registered name as it was until that is changed by hand.
 */
#include "framework/content/Register.h"

#include "framework/content/ContentAssetsEnvironmentManager.h"
#include "framework/content/ContentAssetsInstaller.h"
#include "framework/content/bundles/AssetBundleManagerInstaller.h"
#include "framework/content/components/ContentComponents.h"

#include "engine/assets/Registry.h"

namespace Brindle {

void RegisterContent(Registry& registry) {
    registry.Add<AssetBundlesClient::AssetBundleManagerInstaller>("AssetBundleManagerInstaller");
    registry.Add<AssetBundlesClient::AssetBundleListConfig>("AssetBundleListConfig");

    using namespace ContentAssets;
    registry.Add<ContentAssetsInstaller>("ContentAssetsInstaller");
    registry.Add<ContentAssetsBuildTimeSettings>("ContentAssetsBuildTimeSettings");
    registry.Add<ContentImage>("ContentImage");
    registry.Add<ContentTexture>("ContentTexture");
    registry.Add<ContentSceneObject>("ContentSceneObject");
    registry.Add<SceneObjectPlaceholder>("SceneObjectPlaceholder");
    registry.Add<PlaceholderSprite>("PlaceholderSprite");
    registry.Add<PlaceholderTexture>("PlaceholderTexture");
    registry.Add<ContentSceneObjectPlaceholder>("ContentSceneObjectPlaceholder");
    registry.Add<ContentPlaceholderSprite>("ContentPlaceholderSprite");
    registry.Add<ContentPlaceholderTexture>("ContentPlaceholderTexture");
}

} // namespace Brindle
