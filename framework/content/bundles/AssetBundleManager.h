#pragma once

// Pictures, figures and word sets by name, from the package or, where the configuration names a newer version, from
// the content server by way of the cache:
//
//     auto words = co_await _bundles->LoadAsset<TextAsset>("wordvalues_en_bytes", "wordvalues_en");   // none: failed
//     _bundles->DownloadPngAsyncRequestAndForget("events/winter");                                    // ahead of need
//
// Screens show pictures through `TextureLoadManager`. assets/README.md says how a file becomes a packaged bundle.

#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/content/ContentCache.h"
#include "framework/content/bundles/AssetBundleList.h"
#include "framework/content/bundles/AssetBundleOperations.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Routine.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Attributes {
class Attr;
}
namespace Brindle::Connectivity {
class IConnectivityWatcher;
}
namespace Brindle::Network {
class IHttpClient;
}
namespace Brindle::Scheduler {
class IRoutineRunner;
class IUpdateScheduler;
} // namespace Brindle::Scheduler

namespace Brindle::AssetBundlesClient {

class AssetBundleDownloadOperation;

struct AssetBundleEndpoint {
    /// The game's folder on the content server.
    std::string Name;
    EnvironmentType Type;
    std::string Url;

    void VisitFields(FieldVisitor& fields);
};

struct AssetBundleSettings {
    static constexpr const char* DefaultGame = "basegame";
    static constexpr const char* DefaultServer = "https://content.lexmoor.example/int-br-static-content/static";

    AssetBundleEndpoint IntegrationEndpoint{DefaultGame, EnvironmentType::Development, DefaultServer};
    AssetBundleEndpoint ProductionIosEndpoint{DefaultGame, EnvironmentType::Production, DefaultServer};
    AssetBundleEndpoint ProductionAndroidEndpoint{DefaultGame, EnvironmentType::Production, DefaultServer};
    bool TransformNamesToLowercase = false;

    const AssetBundleEndpoint& GetEnvironment(EnvironmentType type) const;
    void VisitFields(FieldVisitor& fields);
};

class AssetBundleManager : public Object,
                           public Scheduler::IUpdateable,
                           public Dependency::IInjectable,
                           public Dependency::IDisposable {
public:
    static constexpr size_t DefaultMaxConcurrentDownloads = 2;

    AssetBundleSettings Data;
    size_t MaxConcurrentDownloads = DefaultMaxConcurrentDownloads;

    ~AssetBundleManager() override;

    /// Chooses the server and reads the packaged list.
    void Setup(EnvironmentType environment);
    /// Merges the list of a game configuration document, and asks for the bundles that it requires.
    void Init(const Attributes::Attr& gameConfig);
    void Init(const AssetBundleListConfig& config);
    /// In place of an entry of the same name.
    void AddAssetBundle(AssetBundleParsedData data);
    /// None for a name that no list has.
    const AssetBundleParsedData* GetAssetBundleParsedData(std::string_view name) const;

    /// In memory.
    bool IsAssetBundleLoaded(const std::string& name) const;
    /// On the device.
    bool IsAssetBundleDownloaded(const std::string& name) const;
    bool IsPngDownloaded(const std::string& assetName) const;

    // In the background, once the game has loaded and no screen waits.
    void DownloadPngAsyncRequestAndForget(const std::string& assetName);
    void DownloadBundleAsyncRequestAndForget(const std::string& name);
    Routine DownloadBundleAsyncRequest(std::string name);

    // For somebody who waits. These always end.
    template <class T>
    Task<std::shared_ptr<T>> LoadAsset(std::string bundleName, std::string assetName) {
        co_return std::dynamic_pointer_cast<T>(co_await LoadAsset(bundleName, assetName, typeid(T)));
    }
    Routine LoadAssetAsyncRequest(std::string bundleName, std::string assetName, const std::type_info& type,
                                  Callback<AssetBundleLoadAssetOperation&> callback);
    Routine LoadLevelAsyncRequest(std::string bundleName, std::string sceneName, LoadSceneBundleMode mode,
                                  Callback<AssetBundleLoadLevelOperation&> callback);

    // At once, however many bundles are in flight. Each takes a reference to a bundle that is loaded.
    void LoadAssetBundle(const std::string& name);
    std::shared_ptr<AssetBundleLoadAssetOperation> LoadAssetAsync(const std::string& bundleName, std::string assetName,
                                                                  const std::type_info& type);
    std::shared_ptr<AssetBundleLoadLevelOperation> LoadLevelAsync(const std::string& bundleName, std::string sceneName,
                                                                  LoadSceneBundleMode mode);

    /// None until it and all it needs are in memory; `outcome` has an error when that won't happen.
    LoadedAssetBundle* GetLoadedAssetBundle(const std::string& name, AssetBundleOutcome& outcome);
    /// Fetches what it or its dependencies lack, unless that has failed.
    void FetchMissing(const std::string& name);
    void UnloadAssetBundle(const std::string& name);
    void ClearLoadedBundles();
    /// Forgets a bundle that proved useless, in memory and in the cache; false when the cache keeps it.
    bool Purge(const std::string& name);

    size_t NumberOfInProgressOperations() const { return _inProgressOperations.size(); }
    const std::map<std::string, LoadedAssetBundle>& GetLoadedAssetBundles() const { return _loadedAssetBundles; }
    const std::map<std::string, AssetBundleOutcome>& GetDownloadingErrors() const { return _downloadingErrors; }
    const std::string& GetBaseDownloadingURL() const { return _baseDownloadingURL; }
    const std::filesystem::path& GetLocalAssetBundlesPath() const { return _localAssetBundlesPath; }
    const std::vector<std::string>& GetMergeIssues() const { return _mergeIssues; }

    void InjectMembers(Dependency::Injector& injector) override;
    void Update() override;
    void Dispose() override;

private:
    enum class Priority { Low, High };

    void Initialize();
    Routine AllowLowPriorityOperations();
    void MergeList(const std::vector<AssetBundleConfig>& list);
    bool IsCached(const AssetBundleParsedData& data) const;
    bool IsListed(const std::string& name) const;
    std::string Transformed(std::string name) const;

    void Forget(const std::string& name);
    /// Another version is listed.
    void Outdate(const std::string& name);
    void Take(const std::string& name);
    void StartFetch(const AssetBundleParsedData& data);
    void Finish(const AssetBundleDownloadOperation& fetch);
    Routine WaitForReady(Priority priority);
    void StartRoutine(Routine routine);
    Task<std::shared_ptr<Asset>> LoadAsset(std::string bundleName, std::string assetName, const std::type_info& type);

    AppEvents::IAppEvents* _appEvents = nullptr;
    Connectivity::IConnectivityWatcher* _connectivityWatcher = nullptr;
    Network::IHttpClient* _httpClient = nullptr;
    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;

    ContentAssets::ContentCache _cache;
    std::string _baseDownloadingURL;
    std::filesystem::path _localAssetBundlesPath;
    AssetBundlesParsedData _mergedAssetBundlesParsedData;
    std::vector<std::string> _mergeIssues;

    std::map<std::string, LoadedAssetBundle> _loadedAssetBundles;
    std::map<std::string, AssetBundleOutcome> _downloadingErrors;
    std::set<std::string> _downloadingBundles;
    std::shared_ptr<std::set<std::string>> _downloadBundleRequested = std::make_shared<std::set<std::string>>();
    std::vector<std::shared_ptr<AssetBundleLoadOperation>> _inProgressOperations;
    std::vector<RoutineHandle> _routines;
    int _waitingPriorityOperations = 0;
    bool _allowLowPriorityOperations = false;
};

} // namespace Brindle::AssetBundlesClient

namespace Brindle {
using AssetBundlesClient::AssetBundleManager;
}
