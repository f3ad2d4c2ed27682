#pragma once

#include "framework/config/GameDataProviders.h"
#include "framework/config/service/ConfigService.h"
#include "framework/config/tabular/ConfigMappingOperation.h"
#include "framework/core/json/setup/JsonInstaller.h"
#include "framework/login/IGameDataLoadComponent.h"

#include <memory>
#include <vector>

namespace Brindle::Config {
class IConfigCache;
}

namespace Brindle::TabularData {

enum class TableMappingMode {
    /// Greedy tables lose the elements that have no row.
    Smart,
    /// All tables lose the elements that have no row.
    Replace,
    /// No element is lost.
    Update
};
ENUM_NAMES(TableMappingMode, Smart, Replace, Update)

/// The tables of the game's configuration.
class IConfigDescriptorProvider {
public:
    virtual ~IConfigDescriptorProvider() = default;
    /// Read off once; none while there is no configuration.
    virtual std::shared_ptr<const ConfigDescriptor> Config() = 0;
    /// Has the tables read off again.
    virtual void CleanCachedData() = 0;
};

class ConfigDescriptorProvider : public Object, public IConfigDescriptorProvider, public Dependency::IInjectable {
public:
    std::shared_ptr<const ConfigDescriptor> Config() override;
    void CleanCachedData() override { _config = nullptr; }
    void InjectMembers(Dependency::Injector& injector) override;

private:
    GameData::IBaseGameConfigProvider* _baseGameConfigProvider = nullptr;
    MainLoader* _loader = nullptr;
    std::shared_ptr<const ConfigDescriptor> _config;
};

/// Brings the catalog's tables into the game's configuration.
class TableMapping : public Object,
                     public GameData::IGameDataLoadComponent,
                     public Dependency::IInjectable,
                     private ITableMappingDelegate {
public:
    TableMappingMode Mode = TableMappingMode::Smart;
    /// Pauses for a frame after every `AsyncTableUpdateBatch` rows.
    bool EnableAsync = false;
    int AsyncTableUpdateBatch = 0;

    int Priority() const override { return 1; }
    Task<Login::GameDataParseResult> LoadRemote(GameData::ConfigCatalog* catalog,
                                                CancellationToken cancellation) override;
    Task<Login::GameDataParseResult> LoadLocal(GameData::ConfigCatalog* catalog,
                                               CancellationToken cancellation) override;

    /// Maps one set of documents, {"map_v3": {"map": [...]}}. None are an error only where the server's are needed.
    Task<Login::GameDataParseResult> LoadConfig(std::shared_ptr<const JsonToken> documents,
                                                CancellationToken cancellation = {});
    /// For one table of the present configuration, which it keeps in memory; none for an unknown one.
    std::shared_ptr<TableOperation> CreateTableMappingOperation(const std::string& docName, const std::string& tabName,
                                                                ITableMappingDelegate* delegate = nullptr);

    /// Cells that didn't fit in the last load, each column once: "map_v3.map: prize".
    const std::vector<std::string>& ColumnsWithExceptions() const { return _columnsWithExceptions; }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    Task<Login::GameDataParseResult> LoadConfigs(std::vector<Config::rpc::Config> configs,
                                                 CancellationToken cancellation);
    GameData::ConfigLoadingModeEnum LoadingMode() const;
    /// Raises an `InvalidOperationException` before a load, and after a restart.
    std::shared_ptr<const ConfigDescriptor> Descriptor() const;
    /// `tables` are those that have come: "map_v3.map".
    void NameSlips(const std::vector<std::string>& tables) const;
    TableUpdateMode GetTableUpdateMode(const TableDescriptor& table) override;
    void OnError(const TableDescriptor& table, const std::string& message) override;
    void OnException(const TableDescriptor& table, const JsonToken& row, const std::string& id,
                     const ColumnDescriptor& column, const std::exception_ptr& error) override;

    GameData::IBaseGameConfigProvider* _configProvider = nullptr;
    GameData::IGameConfigLoadingSetup* _configLoadingSetup = nullptr;
    Json::IJsonSerializerProvider* _jsonSerializerProvider = nullptr;
    Config::IConfigService* _configService = nullptr;
    Config::IConfigCache* _configCache = nullptr;
    IConfigDescriptorProvider* _configDescriptorProvider = nullptr;
    IComparerProvider* _comparers = nullptr;

    std::vector<std::string> _columnsWithExceptions;
};

class TabularDataInstaller : public Dependency::Installer {
public:
    struct SettingsData {
        Brindle::TabularData::TableMappingMode TableMappingMode = TableMappingMode::Smart;
        bool AsyncTableMapping = false;
        int AsyncTableUpdateBatch = 0;
        /// What unknown values of enumerations become.
        std::string TolerantJsonConverterFallback = "Unknown";

        void VisitFields(FieldVisitor& fields);
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::TabularData
