/*
 * Keeps the table of known bundles, fetches them from the package, the cache or the server, and
 * holds the loaded ones with reference counts. Setup reads the packaged list and has to come
 * before server lists are merged over it. A request passes through Take to StartFetch, which
 * queues an operation; Update polls the queue, and Finish files an ended fetch under the loaded
 * bundles or the errors. Asset and level operations wait in the same queue, and the routines hold
 * requests back until there is room for another download.
 */
#include "framework/content/bundles/AssetBundleManager.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/content/bundles/AssetBundleDownloads.h"
#include "framework/content/catalogs/ContentSystem.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"

namespace Brindle::AssetBundlesClient {
namespace {

constexpr const char* kConfigKey = "config";
constexpr const char* kBundleDataKey = "bundle_data";
constexpr const char* kBundlesRequiredKey = "bundles_required";

std::string NotListed(const std::string& name) { return "Bundle " + name + " not present in bundle_data config"; }

/// Escapes all but the slashes.
std::string EscapedForAddress(const std::string& name) {
    std::string path;
    for (const std::string_view piece : StringUtils::Split(name, '/'))
        path += "/" + StringUtils::EscapeUriData(piece);
    return path;
}

Wait UntilDone(std::shared_ptr<AssetBundleLoadOperation> operation) {
    // The condition holds the operation, so it lives on after Update has dropped it from the
    // queue.
    return Until([operation] { return operation->IsDone(); });
}

} // namespace

AssetBundleManager::~AssetBundleManager() { Dispose(); }

void AssetBundleManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Optional(_connectivityWatcher);
    injector.Optional(_httpClient, ContentAssets::ContentSystem::HttpClientTag); // runs several downloads at once
    injector.Required(_httpClient);
    injector.Required(_routineRunner);
    injector.Required(_scheduler);
    injector.Initializer<&AssetBundleManager::Initialize>(this);
}

void AssetBundleManager::Initialize() {
    _appEvents->AfterGameWasLoaded().Add(Bind<&AssetBundleManager::AllowLowPriorityOperations>(this));
    _scheduler->Add(this);
}

// Opens the gate in WaitForReady. Background requests made before the game has loaded wait there
// until this has run.
Routine AssetBundleManager::AllowLowPriorityOperations() {
    _allowLowPriorityOperations = true;
    co_return;
}

// Also runs from the destructor, perhaps for the second time: the containers are then empty and
// the exchanged pointers null, so nothing is removed twice. The routines are stopped first, while
// the state that they use is still there.
void AssetBundleManager::Dispose() {
    for (const RoutineHandle& routine : std::exchange(_routines, {}))
        routine.Stop();
    _inProgressOperations.clear();
    _loadedAssetBundles.clear();
    _downloadingErrors.clear();
    _downloadingBundles.clear();
    _mergedAssetBundlesParsedData.clear();
    _mergeIssues.clear();
    if (auto* scheduler = std::exchange(_scheduler, nullptr))
        scheduler->Remove(this);
    if (auto* appEvents = std::exchange(_appEvents, nullptr))
        appEvents->AfterGameWasLoaded().Remove(Bind<&AssetBundleManager::AllowLowPriorityOperations>(this));
}

// The lists -----------------------------------------------------------------------------------------------------------

void AssetBundleManager::Setup(EnvironmentType environment) {
    const AssetBundleEndpoint& endpoint = Data.GetEnvironment(environment);
    const std::filesystem::path& package = Application::Current().packagedFolder;
    _baseDownloadingURL = endpoint.Url + "/" + endpoint.Name + "/" + Utility::GetPlatformName();
    _localAssetBundlesPath = package / Utility::GetPlatformName();

    const auto text = ReadWholeFile(package / "local_bundle_data.json");
    if (!text)
        throw IoException("The list of the packaged bundles, local_bundle_data.json, can't be read.");
    const AttrDic list = Attributes::JsonAttrParser().Parse(*text).AsDic();
    // Load keeps entries that are already there, so this has to come before Init: a server entry
    // merged earlier would stay in place without its version being compared with the packaged one.
    _mergedAssetBundlesParsedData.Load(AssetBundleConfig::ReadList(list["local_bundle_data"].AsList()));
}

void AssetBundleManager::Init(const Attr& gameConfig) {
    const AttrDic config = gameConfig.AsDic()[kConfigKey].AsDic();
    // The list lies under its key twice, bundle_data within bundle_data. It is merged before the
    // required bundles are asked for, because a name that isn't listed yet would be turned down.
    MergeList(AssetBundleConfig::ReadList(config[kBundleDataKey].AsDic()[kBundleDataKey].AsList()));
    const AttrList required = config[kBundlesRequiredKey].AsDic()[kBundlesRequiredKey].AsList();
    for (const Attr& entry : required)
        DownloadBundleAsyncRequestAndForget(entry.AsDic().GetValue("name").ToString());
}

void AssetBundleManager::Init(const AssetBundleListConfig& config) { MergeList(config.AssetBundleConfig); }

void AssetBundleManager::MergeList(const std::vector<AssetBundleConfig>& list) {
    AssetBundlesParsedData remote;
    remote.Load(list);
    // Merge reports on the whole table, so merging an empty list would add the earlier notes to
    // _mergeIssues once more.
    if (remote.empty())
        return;
    // Has to precede the merge, after which the versions no longer differ. With 3 known and 4
    // listed, the copy at 3 leaves memory and a fetch of it is dropped.
    for (const auto& [name, data] : remote)
        if (const auto* known = GetAssetBundleParsedData(name); known && known->Version < data.Version)
            Outdate(name);
    std::ranges::move(_mergedAssetBundlesParsedData.Merge(remote), std::back_inserter(_mergeIssues));
}

void AssetBundleManager::AddAssetBundle(AssetBundleParsedData data) {
    // A copy, since data is moved from in the same call that uses the name as key.
    const std::string name = data.Name;
    if (!IsValidBundleName(name)) {
        Log::e("The bundle name '" + StringUtils::EscapeUriData(name) + "' is refused");
        return;
    }
    // Unlike in MergeList, a lower version replaces the known one too. The dependencies are stored
    // as given, so they have to name the indirect needs as well: GetLoadedAssetBundle looks no
    // further than this set.
    if (const auto* known = GetAssetBundleParsedData(name); known && known->Version != data.Version)
        Outdate(name);
    _mergedAssetBundlesParsedData.insert_or_assign(name, std::move(data));
}

const AssetBundleParsedData* AssetBundleManager::GetAssetBundleParsedData(std::string_view name) const {
    return _mergedAssetBundlesParsedData.Find(name);
}

bool AssetBundleManager::IsListed(const std::string& name) const {
    const bool isListed = GetAssetBundleParsedData(name);
    if (!isListed)
        Log::e(NotListed(name));
    return isListed;
}

bool AssetBundleManager::IsCached(const AssetBundleParsedData& data) const {
    return _cache.Contains(data.Name, std::to_string(data.Version));
}

bool AssetBundleManager::IsAssetBundleLoaded(const std::string& name) const {
    return _loadedAssetBundles.contains(name);
}

bool AssetBundleManager::IsAssetBundleDownloaded(const std::string& name) const {
    if (!IsListed(name))
        return false;
    const AssetBundleParsedData& data = *GetAssetBundleParsedData(name);
    // The package's copy counts as present without a look at the file. The server's counts when it
    // is in memory or the cache has exactly the listed version.
    return IsAssetBundleLoaded(name) || !data.RemoteIsNewest || IsCached(data);
}

bool AssetBundleManager::IsPngDownloaded(const std::string& assetName) const {
    // No name means that there is no picture to wait for.
    return assetName.empty() || IsAssetBundleDownloaded(BundleNameOf(assetName, "_png"));
}

// Fetching ------------------------------------------------------------------------------------------------------------

void AssetBundleManager::LoadAssetBundle(const std::string& name) {
    // Determined before Take, which marks the name as in flight. A new bundle takes a reference to
    // each dependency already loaded; a repeated request leaves those alone and takes just the
    // missing ones. If a needs b and both are loaded, another request for a raises a's count but
    // not b's.
    const bool isNew = !IsAssetBundleLoaded(name) && !_downloadingBundles.contains(name);
    Take(name);
    if (const auto* data = GetAssetBundleParsedData(name))
        for (const std::string& dependency : data->Dependencies)
            if (isNew || !IsAssetBundleLoaded(dependency))
                Take(dependency);
}

// A loaded bundle gains a reference, an unlisted one gets an error, and one in flight is left to
// the fetch under way, so that two requests don't fetch it twice. Otherwise a fetch starts.
void AssetBundleManager::Take(const std::string& name) {
    if (const auto loaded = _loadedAssetBundles.find(name); loaded != _loadedAssetBundles.end())
        ++loaded->second.ReferencedCount;
    else if (const auto* data = GetAssetBundleParsedData(name); !data)
        _downloadingErrors[name] = {NotListed(name)};
    else if (!_downloadingBundles.contains(name))
        StartFetch(*data);
}

void AssetBundleManager::FetchMissing(const std::string& name) {
    // Loaded bundles are passed over, so repeated calls add no references. So are recorded
    // failures, which would otherwise be tried again on each call; a new LoadAssetBundle is what
    // retries them.
    const auto fetch = [this](const std::string& bundle) {
        if (!IsAssetBundleLoaded(bundle) && !_downloadingErrors.contains(bundle))
            Take(bundle);
    };
    fetch(name);
    if (const auto* data = GetAssetBundleParsedData(name))
        std::ranges::for_each(data->Dependencies, fetch);
}

void AssetBundleManager::StartFetch(const AssetBundleParsedData& data) {
    // Without a watcher the device counts as online. Being offline stops only what would need the
    // server: packaged and cached bundles still open.
    const bool isOffline =
        _connectivityWatcher && _connectivityWatcher->Connectivity() == Connectivity::ConnectivityStatus::Disconnected;
    if (data.RemoteIsNewest && isOffline && !IsCached(data)) {
        _downloadingErrors[data.Name] = {"Tried to download asset bundle '" + data.Name + "', but you are offline"};
        return;
    }
    // GetLoadedAssetBundle looks at the errors first, so an old one left here would hide the
    // bundle even after it has loaded.
    _downloadingErrors.erase(data.Name);
    _downloadingBundles.insert(data.Name);
    // Version 4 of "events/winter_png" lies at the base address followed by
    // "/4/events/winter_png". The slash after the version comes from EscapedForAddress.
    if (data.RemoteIsNewest)
        _inProgressOperations.push_back(std::make_shared<AssetBundleDownloadFromEngineWebRequestOperation>(
            data.Name, data.Version,
            _baseDownloadingURL + "/" + std::to_string(data.Version) + EscapedForAddress(data.Name), _cache,
            *_httpClient));
    else
        _inProgressOperations.push_back(
            std::make_shared<AssetBundleLoadLocalOperation>(data.Name, _localAssetBundlesPath / data.Name));
}

void AssetBundleManager::Update() {
    // Else the pictures of every world that the player has passed would stay in memory.
    constexpr int kFramesBetweenFreeing = 300;
    // Happens on frames 300, 600 and so on, if the queue is empty just then. A busy frame isn't
    // made up for; the next chance is 300 frames later.
    if (_inProgressOperations.empty() && Clock::Current().FrameCount() % kFramesBetweenFreeing == 0)
        for (const auto& [name, loaded] : _loadedAssetBundles)
            loaded.Bundle->FreeLargePictures();

    // An index and a held pointer stay usable when an operation's Update adds to the queue, as
    // FetchMissing does; an iterator might not. After a removal the next operation moves into slot
    // i, so i stays as it is.
    for (size_t i = 0; i < _inProgressOperations.size();) {
        const auto operation = _inProgressOperations[i];
        // True means that the operation has more to do and keeps its place.
        if (operation->Update()) {
            ++i;
            continue;
        }
        std::erase(_inProgressOperations, operation);
        if (const auto* fetch = As<AssetBundleDownloadOperation>(operation.get()))
            Finish(*fetch);
    }
}

// Success or not, the name leaves the set of bundles in flight, which is what WaitForReady counts.
// On failure the error stays until a new fetch of the name starts.
void AssetBundleManager::Finish(const AssetBundleDownloadOperation& fetch) {
    const std::string& name = fetch.AssetBundleName;
    _downloadingBundles.erase(name);
    if (fetch.AssetBundleLoaded)
        _loadedAssetBundles[name] = {.Bundle = fetch.AssetBundleLoaded, .IsLoadedFromCache = fetch.IsLoadedFromCache};
    else
        _downloadingErrors[name] = {"Failed downloading bundle " + name + " from " + fetch.GetSourceURL() + ": " +
                                        fetch.Error,
                                    fetch.IsLoadedFromCache, fetch.IsServerError};
}

// In memory -----------------------------------------------------------------------------------------------------------

LoadedAssetBundle* AssetBundleManager::GetLoadedAssetBundle(const std::string& name, AssetBundleOutcome& outcome) {
    // A failure is copied to outcome, while a bundle that is merely absent leaves outcome
    // untouched. That is how a caller tells "failed" from "not there yet", as both give null.
    const auto find = [&](const std::string& bundle) -> LoadedAssetBundle* {
        if (const auto failure = _downloadingErrors.find(bundle); failure != _downloadingErrors.end()) {
            outcome = failure->second;
            return nullptr;
        }
        const auto loaded = _loadedAssetBundles.find(bundle);
        return loaded == _loadedAssetBundles.end() ? nullptr : &loaded->second;
    };
    LoadedAssetBundle* loaded = find(name);
    if (!loaded)
        return nullptr;
    const AssetBundleParsedData* data = GetAssetBundleParsedData(name);
    if (!data) {
        outcome.Error = "Failed parsing bundle " + name;
        return nullptr;
    }
    // A single dependency that is absent or has failed holds the whole bundle back, since its
    // assets might refer to something in there.
    std::vector<std::weak_ptr<AssetBundle>> dependencies;
    for (const std::string& dependency : data->Dependencies) {
        const LoadedAssetBundle* needed = find(dependency);
        if (!needed)
            return nullptr;
        dependencies.push_back(needed->Bundle);
    }
    // Set anew on each successful call, so that after a dependency was replaced by another version
    // the bundle looks into the new copy. The links are weak and keep no bundle in memory.
    loaded->Bundle->SetDependencies(std::move(dependencies));
    outcome.IsLoadedFromCache = loaded->IsLoadedFromCache;
    // Entries of a map don't move, so the pointer holds until the bundle is forgotten or the
    // loaded bundles are cleared.
    return loaded;
}

void AssetBundleManager::UnloadAssetBundle(const std::string& name) {
    AssetBundleOutcome outcome;
    // The count goes down only if the bundle and all its dependencies are in memory without a
    // recorded error; otherwise the call changes nothing. At zero the bundle is forgotten.
    if (LoadedAssetBundle* loaded = GetLoadedAssetBundle(name, outcome); loaded && --loaded->ReferencedCount == 0)
        Forget(name);
}

void AssetBundleManager::Forget(const std::string& name) {
    // Taken out of the map before OnUnload, so that a lookup during that call no longer finds it.
    // A name that isn't loaded gives an empty node, and nothing happens.
    if (auto entry = _loadedAssetBundles.extract(name))
        entry.mapped().OnUnload();
}

void AssetBundleManager::Outdate(const std::string& name) {
    Forget(name);
    _downloadingBundles.erase(name); // who waits for it has the new version fetched
    // Otherwise the old fetch would reach Finish and put the outdated version in memory under this
    // name. Asset and level operations stay queued.
    std::erase_if(_inProgressOperations, [&](const auto& operation) {
        const auto* fetch = As<AssetBundleDownloadOperation>(operation.get());
        return fetch && fetch->AssetBundleName == name;
    });
}

void AssetBundleManager::ClearLoadedBundles() {
    // Reference counts play no part here. The map is emptied before the first OnUnload, as in
    // Forget; fetches in flight go on and add their bundles later.
    for (auto& [name, loaded] : std::exchange(_loadedAssetBundles, {}))
        loaded.OnUnload();
}

bool AssetBundleManager::Purge(const std::string& name) {
    Forget(name);
    return _cache.ClearAllCachedVersions(name);
}

std::shared_ptr<AssetBundleLoadAssetOperation>
AssetBundleManager::LoadAssetAsync(const std::string& bundleName, std::string assetName, const std::type_info& type) {
    // New fetches enter the queue ahead of the operation that needs them. Update therefore reaches
    // them first, and the operation can find a bundle in the same pass that finished it.
    LoadAssetBundle(bundleName);
    auto operation = std::make_shared<AssetBundleLoadAssetOperation>(*this, bundleName, std::move(assetName), type);
    _inProgressOperations.push_back(operation);
    return operation;
}

std::shared_ptr<AssetBundleLoadLevelOperation>
AssetBundleManager::LoadLevelAsync(const std::string& bundleName, std::string sceneName, LoadSceneBundleMode mode) {
    LoadAssetBundle(bundleName);
    auto operation = std::make_shared<AssetBundleLoadLevelOperation>(*this, bundleName, std::move(sceneName), mode);
    _inProgressOperations.push_back(operation);
    return operation;
}

// Requests ------------------------------------------------------------------------------------------------------------

std::string AssetBundleManager::Transformed(std::string name) const {
    return Data.TransformNamesToLowercase ? ToLower(name) : name;
}

void AssetBundleManager::StartRoutine(Routine routine) {
    // Dropping ended routines at each start keeps the list from growing; Dispose needs just those
    // that still run.
    std::erase_if(_routines, [](const RoutineHandle& started) { return started.IsOver(); });
    const RoutineHandle started = _routineRunner->StartRoutine(std::move(routine));
    _routines.push_back(started);
}

Routine AssetBundleManager::WaitForReady(Priority priority) {
    // The limit is looked at before a start, and dependencies come on top of it: with a limit of 2
    // and one bundle in flight, a bundle with three missing dependencies brings the number to
    // five. Packaged bundles being opened count as well.
    const auto hasRoom = [this] { return _downloadingBundles.size() < MaxConcurrentDownloads; };
    if (priority == Priority::High) {
        ++_waitingPriorityOperations;
        co_await Until(hasRoom);
        // A background request may have set the count to 0 in the meantime. Without the floor it
        // would drop to -1, and the next waiter would bring it to 0 and go unnoticed.
        _waitingPriorityOperations = std::max(_waitingPriorityOperations - 1, 0);
    } else {
        co_await Until([this, hasRoom] {
            // With nothing in flight, somebody who really waits has room and goes ahead unaided. A
            // count above 0 then doesn't hold background work back, or a cancelled waiter could
            // block it for good.
            const bool givesWay = _waitingPriorityOperations > 0 && !_downloadingBundles.empty();
            return _allowLowPriorityOperations && !givesWay && hasRoom();
        });
        _waitingPriorityOperations = 0; // waiters that were cancelled never take themselves off
    }
}

void AssetBundleManager::DownloadPngAsyncRequestAndForget(const std::string& assetName) {
    if (!assetName.empty())
        DownloadBundleAsyncRequestAndForget(BundleNameOf(assetName, "_png"));
}

void AssetBundleManager::DownloadBundleAsyncRequestAndForget(const std::string& name) {
    // Spares a routine that would have nothing to do. A request that is still waiting for room
    // isn't seen here but in the routine itself.
    if (name.empty() || !IsListed(name) || IsAssetBundleDownloaded(name) || _downloadingBundles.contains(name))
        return;
    StartRoutine(DownloadBundleAsyncRequest(name));
}

Routine AssetBundleManager::DownloadBundleAsyncRequest(std::string name) {
    name = Transformed(std::move(name));
    // Covers the wait for room, during which _downloadingBundles doesn't know the name yet. A
    // second request ends here at once and doesn't wait for the first. The cleanup shares
    // ownership of the set, so it can run even after the manager is gone.
    if (!_downloadBundleRequested->insert(name).second)
        co_return;
    // Also when the routine is stopped.
    const Subscription request([requested = _downloadBundleRequested, name] { requested->erase(name); });
    co_await WaitForReady(Priority::Low);
    LoadAssetBundle(name);
    const auto operation = std::make_shared<AssetBundleDownloadedOperation>(*this, name);
    _inProgressOperations.push_back(operation);
    co_await UntilDone(operation);
}

// The names are taken by value because the routine can outlive the caller's strings. The type may
// stay a reference, as type_info objects last until the program ends.
Routine AssetBundleManager::LoadAssetAsyncRequest(std::string bundleName, std::string assetName,
                                                  const std::type_info& type,
                                                  Callback<AssetBundleLoadAssetOperation&> callback) {
    bundleName = Transformed(std::move(bundleName));
    // Only a bundle that must come from the server waits for room. An unlisted name goes straight
    // on, and LoadAssetBundle records the error for it.
    if (IsListed(bundleName) && !IsAssetBundleDownloaded(bundleName))
        co_await WaitForReady(Priority::High);
    const auto operation = LoadAssetAsync(bundleName, Transformed(std::move(assetName)), type);
    co_await UntilDone(operation);
    callback(*operation);
}

Routine AssetBundleManager::LoadLevelAsyncRequest(std::string bundleName, std::string sceneName,
                                                  LoadSceneBundleMode mode,
                                                  Callback<AssetBundleLoadLevelOperation&> callback) {
    // Waits for room even when the bundle is already on the device. The scene name keeps its case,
    // whatever TransformNamesToLowercase says.
    co_await WaitForReady(Priority::High);
    const auto operation = LoadLevelAsync(bundleName, std::move(sceneName), mode);
    co_await UntilDone(operation);
    callback(*operation);
}

Task<std::shared_ptr<Asset>> AssetBundleManager::LoadAsset(std::string bundleName, std::string assetName,
                                                           const std::type_info& type) {
    // The callback holds its own copy, which completes the task returned below, because this call
    // may return long before the routine gets that far.
    const TaskCompletion<std::shared_ptr<Asset>> completion;
    StartRoutine(LoadAssetAsyncRequest(std::move(bundleName), std::move(assetName), type,
                                       [completion](AssetBundleLoadAssetOperation& operation) {
                                           completion.TrySetResult(operation.GetAsset<Asset>());
                                       }));
    return completion.GetTask();
}

} // namespace Brindle::AssetBundlesClient
