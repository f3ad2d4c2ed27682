/*
 * Builds what a game runs on after a login: the player's model and the configuration tree. Each
 * load copies the templates anew, chooses between the server's document and the device's copy,
 * lets the load components fill the configuration by priority, then prepares it and passes it to
 * the data loader. A remote load that succeeds notes the program's version, and a local load uses
 * the cached catalog only under that same version. Loads can be overtaken by a reset or by another
 * load, so they hold on to the root they began with and compare it after waiting. Saves go to a
 * folder that belongs to one user id.
 */
#include "framework/config/gamedata/GameDataLoader.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/config/service/ConfigCache.h"
#include "framework/config/service/ConfigService.h"
#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/JsonStorageExtensions.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/monitoring/ITrace.h"

#include "engine/assets/DataAssets.h"
#include "engine/assets/FieldJson.h"
#include "engine/assets/Resources.h"

#include "BR/Rpc/Config/config.pb.h"

#include <nlohmann/json.hpp>

namespace Brindle::GameData {
namespace {

using IO::PathsManager;
using Json::JsonToken;
using Login::GameDataParseResult;
using Monitoring::TraceExtensions;

constexpr const char* kModelField = "user";
constexpr const char* kVersionKey = "VersionLastOnlineLogin";

// Each id has its own folder, so accounts on one device don't share progress: for id 42 the model
// lies in "SavedData/42/model.json" below the persistent path.
std::string FolderOf(std::uint64_t userId) {
    return PathsManager::Combine(PathsManager::Combine(PathsManager::AppPersistentDataPath(), "SavedData"),
                                 std::to_string(userId));
}

void ReadModel(BaseGameModel& model, const std::string& json) {
    ReadFieldJson(model, json);
    // Set after the read, because the flag is itself a field of the document and may come in as
    // true.
    model.IsFirstLoading = false;
}

/// Of a document that another version of the game has written some may not fit: there the template's value stays. False
/// when there was such.
bool ReadWhatFits(BaseGameModel& model, const std::string& json) {
    const std::vector<std::string> misfits = ReadFittingFieldJson(model, json);
    for (const std::string& misfit : misfits)
        Log::e("GameDataLoader", "The player's document: " + misfit);
    model.IsFirstLoading = false;
    return misfits.empty();
}

} // namespace

std::shared_ptr<GameDataLoaderAsset> GameDataLoaderAsset::Load() {
    auto asset = Resources::Require<GameDataLoaderAsset>(ResourcePath);
    // Checked here so that callers can dereference both templates without asking again.
    if (!asset->GameModelTemplate || !asset->GameConfigTemplate)
        throw InvalidOperationException("GameDataLoader needs a template of the model and of the configuration");
    return asset;
}

void GameDataLoaderAsset::VisitFields(FieldVisitor& fields) {
    fields.Field("_gameModelTemplate", GameModelTemplate);
    fields.Field("_gameConfigTemplate", GameConfigTemplate);
    fields.Field("_sharedSaveStates", SharedSaveStates);
}

void GameDataLoader::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_userService);
    injector.Required(_traceService);
    injector.Required(_configService);
    injector.Required(_configCache);
    injector.Required(_gameConfig);
    injector.Required(_dataLoader);
    injector.Required(_appInfo);
    injector.Required(_storage, Storage::VolatileTag);
}

std::unique_ptr<Monitoring::ITrace> GameDataLoader::TraceComponent(const std::string& name,
                                                                   const std::string& step) const {
    return TraceExtensions::CreateAndStart(*_traceService, "GameDataLoadComponent: " + name + " " + step);
}

// The map sorts by priority, so a component with 10 loads before one with 20. It keeps plain
// pointers: a component has to outlive the loads.
void GameDataLoader::AddLoadComponent(IGameDataLoadComponent* component) {
    if (!_loadComponents.try_emplace(component->Priority(), component).second)
        throw ArgumentException("Two load components have the priority " + std::to_string(component->Priority()));
}

// Has to run before `ResetData`, which drops the model. For another user's model nothing changes,
// and what was kept earlier stays.
void GameDataLoader::KeepModel() {
    if (!IsModelOfThisUser())
        return;
    // Both pointers share one object until the reset; `ReadLocalModel` makes the copy for the next
    // load.
    _keptModel = _gameModel;
    _keptModel->IsFirstLoading = false;
    Guard([this] { SaveModelLocally(); }); // the program may end before the next load
}

// The kept model survives this, which is how progress crosses a restart. Clearing the root also
// ends a load that is still waiting, at its next `ThrowIfForgotten`.
void GameDataLoader::ResetData() {
    _gameModel = nullptr;
    _gameConfigRoot = nullptr;
}

void GameDataLoader::ThrowIfForgotten(const std::shared_ptr<BaseGameConfig>& root) const {
    // Compares identity, not content. The waiting load owns its root, so a newer one can't turn up
    // at the same address and pass for it.
    if (_gameConfigRoot != root)
        throw TaskCancelledException("The game restarts");
}

// Replaces the root, so a former load that still waits ends as forgotten. The mode and the model's
// template are taken here as well, hence this comes before `LoadModel`.
void GameDataLoader::Init() {
    const auto asset = GameDataLoaderAsset::Load();
    _mode = asset->ConfigLoadingMode;
    _gameModelTemplate = asset->GameModelTemplate;
    // The components fill this copy; the template has to stay as it is for the next load.
    _gameConfigRoot = CopyOf(*asset->GameConfigTemplate);
    _gameConfigRoot->InstantiateAndRegisterAllConfigs();
    _gameConfigRoot->Init();
}

std::string GameDataLoader::ModelFilePath() const {
    return PathsManager::Combine(FolderOf(_userService->UserId()), "model.json");
}

bool GameDataLoader::IsOfThisUser(const BaseGameModel* model) const {
    return model && model->PlayerData.UserId == _userService->UserId();
}

// Expects the user service to give the new id already. The document in the moved folder may still
// name the old one; `LoadModel` sets the id after reading.
void GameDataLoader::OnUserIdReplaced(std::uint64_t oldUserId) {
    const std::uint64_t userId = _userService->UserId();
    if (_keptModel && _keptModel->PlayerData.UserId == oldUserId)
        _keptModel->PlayerData.UserId = userId;
    // With an error code a failed rename doesn't throw, and the login can go on. Without an old
    // folder it stays clear and nothing is logged.
    std::error_code error;
    if (FileUtils::ExistsDirectory(FolderOf(oldUserId)))
        std::filesystem::rename(FolderOf(oldUserId), FolderOf(userId), error);
    if (error)
        Log::e("GameDataLoader", "The progress stays with the old id: " + error.message());
}

// Has to run while the user service still gives the deleted id, since the folder is found by it.
// With the owner set to 0, a later `SaveModelLocally` doesn't take the model for the user's and
// write the folder again.
void GameDataLoader::OnAccountDeleted() {
    _keptModel = nullptr;
    if (_gameModel)
        _gameModel->PlayerData.UserId = 0;
    FileUtils::DeleteDirectory(FolderOf(_userService->UserId()));
}

// The kept model comes before the file, as it may be newer or the file may not exist. It is handed
// out as a copy, so that a load that fails can be repeated from the same state.
std::shared_ptr<BaseGameModel> GameDataLoader::ReadLocalModel() const {
    if (IsOfThisUser(_keptModel.get()))
        return CopyOf(*_keptModel);
    const std::string path = ModelFilePath();
    if (FileUtils::ExistsFile(path)) {
        try {
            // Begins with the template, so that fields the file doesn't have keep a new player's
            // values.
            auto model = CopyOf(*_gameModelTemplate);
            if (!ReadWhatFits(*model, FileUtils::ReadAllText(path)))
                Guard([&] { FileUtils::CopyAside(path); }); // the next save writes over the rest
            return model;
        } catch (...) {
            Log::x(std::current_exception());
            FileUtils::MoveAside(path); // the next save would write over what may still be rescued
        }
    }
    return nullptr;
}

void GameDataLoader::LoadModel(const JsonToken* modelData, bool forceRemote) {
    const auto remote = CopyOf(*_gameModelTemplate);
    // An empty object counts as no document. Otherwise a bare copy of the template could be
    // compared with real progress and win.
    const bool isKnown = modelData && modelData->is_object() && !modelData->empty();
    if (isKnown)
        ReadWhatFits(*remote, Json::WriteToken(*modelData));
    const auto local = ReadLocalModel();
    // If forced, the server's side wins, even as a bare template. Without a local model it is
    // taken too, filled or not. With both, the server's must be known and better: for `{}` or a
    // tie the local one stays.
    _gameModel = forceRemote || !local || (isKnown && remote->IsBetterThan(*local)) ? remote : local;
    // Comes after the choice, because either side may carry another id, and saving depends on this
    // one.
    _gameModel->PlayerData.UserId = _userService->UserId();
}

Task<GameDataParseResult> GameDataLoader::LoadRemote(const google::protobuf::Any& data, bool forced,
                                                     CancellationToken cancellation) {
    const auto trace = TraceExtensions::CreateAndStart(*_traceService, "GameDataLoader: Load Remote");
    const auto payload = GRPC::AnyExtensions::TryGetPayload(data);
    if (!payload) {
        Log::e("Unable to get memory stream from the gamedata protocol buffer message.");
        co_return GameDataParseResult::ParseError;
    }
    // Stays null when the document has no "user" field; `LoadModel` then treats the player as
    // unknown to the server. Errors up to here leave the present model and configuration
    // untouched.
    JsonToken model;
    try {
        const auto reading = TraceExtensions::CreateAndStart(*_traceService, "GameDataLoader: Deserialize GameData");
        const JsonToken document = Json::ParseToken(*payload);
        if (!document.is_object())
            throw JsonException("The game data is no JSON object");
        if (const auto user = document.find(kModelField); user != document.end())
            model = *user;
    } catch (const JsonException&) {
        Log::x(std::current_exception());
        co_return GameDataParseResult::ParseError;
    }
    // Awaited here and not just passed on: the other overload reads `model` by reference, and this
    // frame keeps it alive until the end.
    co_return co_await LoadRemote(model, forced, cancellation);
}

Task<GameDataParseResult> GameDataLoader::LoadRemote(const JsonToken& modelData, bool forceRemote,
                                                     CancellationToken cancellation) {
    const auto trace = TraceExtensions::CreateAndStart(*_traceService, "GameDataLoader: Load Game Config");
    Init();
    {
        const auto choosing = TraceExtensions::CreateAndStart(*_traceService, "GameDataLoader: Load Game Model");
        // The model is chosen before the first wait, so the components already find it.
        LoadModel(&modelData, forceRemote);
        _keptModel = CopyOf(*_gameModel); // without a configuration from the server, a local load follows
    }
    const auto root = _gameConfigRoot;
    ConfigCatalog catalog = co_await LoadCatalog(cancellation);
    ThrowIfForgotten(root);
    GameDataParseResult result = GameDataParseResult::Success;
    for (const auto& [priority, component] : _loadComponents) {
        const auto loading = TraceComponent(ShortTypeName(typeid(*component)), "Load Remote");
        result = co_await component->LoadRemote(&catalog, cancellation);
        ThrowIfForgotten(root);
        // Leaves the loop only: what has been filled is still prepared and loaded below, and the
        // component's result is returned after that.
        if (result != GameDataParseResult::Success)
            break;
    }
    _gameConfigRoot->PrepareAllData();
    if (!_dataLoader->Load(*_gameConfig))
        co_return GameDataParseResult::ParseError;
    if (result != GameDataParseResult::Success)
        co_return result;
    // Reached only after full success. A failed load returns earlier, so the cache and the noted
    // version stay for a local load.
    _configCache->ClearAllBut(catalog);
    Guard([&] { SaveValue(*_storage, kVersionKey, _appInfo->ShortVersion()); }); // else the next load fetches it anew
    co_return GameDataParseResult::Success;
}

Task<ConfigCatalog> GameDataLoader::LoadCatalog(CancellationToken cancellation) {
    // The components still run, with an empty catalog.
    if (DisableConfigService)
        co_return ConfigCatalog();
    const ConfigCatalog catalog = co_await _configService->GetCatalog(cancellation);
    // All in one request: the components then find everything on the device.
    co_await _configService->GetConfigs(Config::CatalogExtensions::GetConfigsForGameRuntime(catalog), cancellation);
    co_return catalog;
}

Task<GameDataParseResult> GameDataLoader::LoadLocal(CancellationToken cancellation) {
    const auto trace = TraceExtensions::CreateAndStart(*_traceService, "GameDataLoader: Load Local");
    co_return co_await DoLoadLocal(cancellation);
}

// Works without the server. The model is the kept one, the device's or a new player's, in that
// order.
Task<GameDataParseResult> GameDataLoader::DoLoadLocal(CancellationToken cancellation) {
    Init();
    LoadModel(nullptr, false);
    // Stays empty when the versions differ or none was noted. After an update from 1.4 to 1.5 the
    // components get no cached entries until a remote load has noted 1.5.
    ConfigCatalog catalog;
    {
        const auto reading = TraceExtensions::CreateAndStart(*_traceService, "GameDataLoader: Load Game Config");
        // Another version of the program may not understand what this one has fetched.
        if (LoadValue<std::string>(*_storage, kVersionKey, "") == _appInfo->ShortVersion())
            catalog = _configCache->CachedCatalog();
    }
    const auto root = _gameConfigRoot;
    for (const auto& [priority, component] : _loadComponents) {
        const auto loading = TraceComponent(TypeName(typeid(*component)), "Load Local");
        const auto result = co_await component->LoadLocal(&catalog, cancellation);
        ThrowIfForgotten(root);
        // Unlike the remote load, this one returns at the first failure, before anything is
        // prepared.
        if (result != GameDataParseResult::Success)
            co_return result;
    }
    _gameConfigRoot->PrepareAllData();
    co_return _dataLoader->Load(*_gameConfig) ? GameDataParseResult::Success : GameDataParseResult::ParseError;
}

void GameDataLoader::LoadLocalGameData() {
    const auto trace = TraceExtensions::CreateAndStart(*_traceService, "GameDataLoader: Load Local Game Data");
    // Nothing waits here: a load that isn't over when the call returns counts as failed. The
    // components' `LoadLocal` must therefore finish without suspending.
    const auto load = DoLoadLocal({});
    if (!load.IsOver() || load.Result() != GameDataParseResult::Success)
        throw InvalidOperationException("Failed to load");
}

// The copy keeps the prepared state unchanged while it is played. It also keeps the state's user
// id, so it is saved to the device only if that happens to be this user's.
bool GameDataLoader::TryLoadSaveState(const BaseGameModel* saveState) {
    if (saveState)
        _gameModel = CopyOf(*saveState);
    return saveState != nullptr;
}

bool GameDataLoader::TrySaveStateModelOverwrite(const BaseGameModel* saveState) {
    if (!TryLoadSaveState(saveState))
        return false;
    // From here on the copy passes `IsModelOfThisUser`, so the next save writes it over the
    // player's own file.
    _gameModel->PlayerData.UserId = _userService->UserId();
    return true;
}

void GameDataLoader::CopyCurrentModelToTemplate() const {
    // Goes by way of JSON into the existing template, so only what `VisitFields` names is carried
    // over.
    if (_gameModel)
        ReadModel(*GameDataLoaderAsset::Load()->GameModelTemplate, WriteFieldJson(*_gameModel));
    else
        Log::e("GameDataLoader", "Trying to copy model to template but current model is empty");
}

std::string GameDataLoader::ModelToJson(bool prettyPrint) const {
    using Engine::JsonLayout;
    return _gameModel ? WriteFieldJson(*_gameModel, prettyPrint ? JsonLayout::Indented : JsonLayout::Compact) : "";
}

/// After a change of account the next login would take the old progress for the new user's, and the support's next look
/// that of the last one for the player's.
std::string GameDataLoader::SaveModelLocally() const {
    const bool isOwn = IsModelOfThisUser() && _userService->PrivilegedToken().empty();
    return isOwn ? SerializeModelToJson(ModelFilePath()) : ModelToJson();
}

std::string GameDataLoader::SerializeModelToJson(const std::string& path, bool prettyPrint) const {
    const std::string json = ModelToJson(prettyPrint);
    // Returns before the file is touched; otherwise an empty text would replace the last save.
    if (!_gameModel)
        return json;
    if (AllowLocalModel)
        FileUtils::WriteAllText(path, json);
    else
        FileUtils::DeleteFile(path);
    return json;
}

} // namespace Brindle::GameData
