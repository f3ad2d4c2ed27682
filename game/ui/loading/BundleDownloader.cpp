/*
 * Finds an asset by deriving its bundle's name from path and extension, then trying the bundles in
 * memory and after that a routine of the bundle manager. A hit in memory reaches the caller before
 * `Start` returns; otherwise the routine's report picks one of the two callbacks. The handle of
 * that routine is the only state, so one object follows one request at a time.
 */
#include "game/ui/loading/BundleDownloader.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

namespace Lexmoor {
namespace {

using namespace AssetBundlesClient;

AssetBundleManager& Bundles() { return Service<AssetBundleManager>(); }

std::shared_ptr<Asset> FindInMemory(const std::string& name, const std::type_info& type, const std::string& path) {
    AssetBundleOutcome outcome;
    const LoadedAssetBundle* loaded = Bundles().GetLoadedAssetBundle(name, outcome);
    // Null covers both a bundle that isn't loaded and one that lacks the asset, so in the second
    // case `Start` still goes on to the request.
    if (!loaded)
        return nullptr;
    auto asset = loaded->Bundle->LoadAsset(type, path);
    if (!asset)
        Log::e("Asset not found: " + name);
    return asset;
}

// A failure with neither flag set isn't logged here, but the caller still gets `onError`.
void OnFailure(const std::string& name, const AssetBundleOutcome& outcome) {
    if (outcome.IsLoadedFromCache) {
        Log::e("Error loading AssetBundle " + name + " from web cache -> " + outcome.Error);
        if (!Bundles().Purge(name))
            Log::e("Cannot clear AssetBundle " + name + " cache because it's in use");
    } else if (outcome.IsServerError) {
        Log::e("Error downloading AssetBundle " + name + " -> " + outcome.Error);
    }
}

} // namespace

// The member is emptied before the stop, so code that runs during it finds no current routine.
void BundleRequest::CancelDownload() { std::exchange(_currentCor, {}).Stop(); }

// Whoever is called back may destroy this object: nothing of it is used afterwards.
void BundleRequest::Start(const std::type_info& type, const std::string& path, const std::string& extension,
                          AssetCallback onSuccess, Callback<> onError, bool local) {
    CancelDownload();
    if (path.empty()) {
        Log::e("Path is null");
        return onError();
    }
    const std::string name = BundleNameOf(path, extension);
    if (const auto asset = FindInMemory(name, type, path))
        return onSuccess(asset);
    if (local)
        return onError();

    // Copies the name and both callbacks and doesn't touch the object, which may be gone by then.
    const auto report = [=](AssetBundleLoadAssetOperation& operation) {
        if (const auto asset = operation.GetAsset<Asset>())
            return onSuccess(asset);
        OnFailure(name, operation);
        onError();
    };
    _currentCor =
        Service<Scheduler::IRoutineRunner>().StartRoutine(Bundles().LoadAssetAsyncRequest(name, path, type, report));
}

void BundleRequest::Register(const std::string& path, const std::string& extension, int version) {
    Bundles().AddAssetBundle({.Name = BundleNameOf(path, extension), .Version = version, .RemoteIsNewest = true});
}

} // namespace Lexmoor
