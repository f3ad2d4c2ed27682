#pragma once

// Makes the game's configuration and the player's model out of what a login brings, for games that have no loader of
// their own. Both begin as copies of the templates in the asset "GameData/GameDataLoader"; load components fill the
// configuration, and of the server's model and the device's the better one is taken. A new player's counts only where
// there is neither.

#include "framework/config/GameDataProviders.h"
#include "framework/config/objects/BaseGameConfig.h"
#include "framework/config/objects/GameConfig.h"
#include "framework/dependency/IDisposable.h"
#include "framework/login/IAccountDeleter.h"
#include "framework/login/IGameDataLoadComponent.h"

#include <map>
#include <memory>
#include <string>

namespace Brindle::Config {
class IConfigCache;
class IConfigService;
} // namespace Brindle::Config
namespace Brindle::Hardware {
class IAppInfo;
}
namespace Brindle::Login {
class IUserService;
}
namespace Brindle::Monitoring {
class ITrace;
class ITraceService;
} // namespace Brindle::Monitoring
namespace Brindle::Storage {
class IJsonStorage;
}

namespace Brindle::GameData {

class GameDataLoaderAsset : public DataAsset {
public:
    static constexpr const char* ResourcePath = "GameData/GameDataLoader";

    std::shared_ptr<BaseGameModel> GameModelTemplate;
    std::shared_ptr<BaseGameConfig> GameConfigTemplate;
    /// Only code sets another one.
    ConfigLoadingModeEnum ConfigLoadingMode = ConfigLoadingModeEnum::UseNewest;
    /// Prepared models that a developer can play on from.
    std::vector<std::shared_ptr<BaseGameModel>> SharedSaveStates;

    /// Raises an `InvalidOperationException` when the asset or one of its templates is missing.
    static std::shared_ptr<GameDataLoaderAsset> Load();
    void VisitFields(FieldVisitor& fields) override;
    void AfterRead() override { std::erase(SharedSaveStates, nullptr); }
};

class GameDataLoader : public Object,
                       public Login::IGameDataLoader,
                       public Login::IAccountDeletionListener,
                       public IBaseGameConfigProvider,
                       public IBaseGameModelProvider,
                       public IGameConfigLoadingSetup,
                       public Dependency::IDisposable,
                       public Dependency::IInjectable {
public:
    /// Nothing is asked of the configuration service.
    bool DisableConfigService = false;
    /// Off: the device keeps no copy of the model.
    bool AllowLocalModel = true;

    Task<Login::GameDataParseResult> LoadRemote(const google::protobuf::Any& data, bool forced,
                                                CancellationToken cancellation) override;
    Task<Login::GameDataParseResult> LoadRemote(const Json::JsonToken& modelData, bool forceRemote,
                                                CancellationToken cancellation) override;
    Task<Login::GameDataParseResult> LoadLocal(CancellationToken cancellation) override;
    void OnUserIdReplaced(std::uint64_t oldUserId) override;
    /// The model stays until the next load, as somebody may still show it, but belongs to nobody.
    void OnAccountDeleted() override;

    /// `LoadLocal` at once, for scenes that developers start in. Raises an `InvalidOperationException` when it fails.
    void LoadLocalGameData();

    /// A second component of the same priority is an `ArgumentException`.
    void AddLoadComponent(IGameDataLoadComponent* component);

    /// Empty without a model.
    std::string ModelToJson(bool prettyPrint = false) const;
    /// The same JSON, which is also written to the device unless the model is another user's. Without room there it is
    /// a `WriteException`.
    std::string SaveModelLocally() const;
    /// `SaveModelLocally` with another file.
    std::string SerializeModelToJson(const std::string& path, bool prettyPrint = false) const;

    // For developers: states to play on from, and the way to make one.
    /// The model becomes a copy; false without a state.
    bool TryLoadSaveState(const BaseGameModel* saveState);
    /// `TryLoadSaveState`, and the copy belongs to the user of this device.
    bool TrySaveStateModelOverwrite(const BaseGameModel* saveState);
    /// New players begin with the model as it is now.
    void CopyCurrentModelToTemplate() const;

    /// False without a model, and for another user's after a change of account.
    bool IsModelOfThisUser() const { return IsOfThisUser(_gameModel.get()); }
    BaseGameConfig* GameConfig() const override { return _gameConfigRoot.get(); }
    BaseGameModel* GameModel() const override { return _gameModel.get(); }
    ConfigLoadingModeEnum Mode() const override { return _mode; }

    /// For a restart: stores the model, and the next load takes it for the device's copy, which there may not be.
    void KeepModel();
    void ForgetKeptModel() { _keptModel = nullptr; }
    /// Forgets what was loaded.
    void ResetData();
    void Dispose() override { ResetData(); }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    /// Ends a load whose game restarts meanwhile: another one fills the next configuration.
    void ThrowIfForgotten(const std::shared_ptr<BaseGameConfig>& root) const;
    void LoadModel(const Json::JsonToken* modelData, bool forceRemote);
    /// None when the device has none.
    std::shared_ptr<BaseGameModel> ReadLocalModel() const;
    Task<ConfigCatalog> LoadCatalog(CancellationToken cancellation);
    Task<Login::GameDataParseResult> DoLoadLocal(CancellationToken cancellation);
    std::unique_ptr<Monitoring::ITrace> TraceComponent(const std::string& name, const std::string& step) const;
    std::string ModelFilePath() const;
    bool IsOfThisUser(const BaseGameModel* model) const;

    Login::IUserService* _userService = nullptr;
    Monitoring::ITraceService* _traceService = nullptr;
    Config::IConfigService* _configService = nullptr;
    Config::IConfigCache* _configCache = nullptr;
    GameData::GameConfig* _gameConfig = nullptr;
    DataLoader* _dataLoader = nullptr;
    Hardware::IAppInfo* _appInfo = nullptr;
    Storage::IJsonStorage* _storage = nullptr;

    std::map<int, IGameDataLoadComponent*> _loadComponents;
    std::shared_ptr<BaseGameModel> _gameModelTemplate;
    std::shared_ptr<BaseGameConfig> _gameConfigRoot;
    std::shared_ptr<BaseGameModel> _gameModel;
    /// Counts in place of the device's copy until the game is loaded.
    std::shared_ptr<BaseGameModel> _keptModel;
    ConfigLoadingModeEnum _mode = ConfigLoadingModeEnum::UseNewest;
};

} // namespace Brindle::GameData
