#pragma once

// Configuration without the engine's assets, for programs that hold the documents already:
//
//     service->Load(catalog, configs);
//     container.Resolve<DataLoader>("standalone")->Load(config);
//
// Records of shared configs become the plain objects that the program asks for (`BindConfigNode`), then the tables
// fill them.

#include "framework/config/objects/ConfigNode.h"
#include "framework/config/objects/GameConfig.h"
#include "framework/config/service/Catalog.h"
#include "framework/config/tabular/TableOperation.h"
#include "framework/core/json/setup/JsonInstaller.h"

#include <memory>
#include <unordered_map>
#include <vector>

namespace Brindle::GameData {

class StandaloneConfigService : public Object {
public:
    StandaloneConfigService();

    /// Replaces what was there.
    void Load(const Config::rpc::ConfigCatalog& catalog, std::vector<Config::rpc::Config> configs);
    const Config::rpc::ConfigCatalog& GetCatalog() const { return *_catalog; }
    /// The configs of exactly these versions.
    std::vector<Config::rpc::Config> GetConfigs(const std::vector<Config::Metadata>& configs) const;

private:
    std::shared_ptr<Config::rpc::ConfigCatalog> _catalog;
    std::vector<Config::rpc::Config> _configs;
};

class StandaloneStructuredDataConfigSource : public Object, public IConfigSource, public Dependency::IInjectable {
public:
    /// A damaged record, a second one of its identifier or a list that names an unknown one is an exception.
    void Load(GameConfigBuilder& builder) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    StandaloneConfigService* _configService = nullptr;
    Json::IJsonSerializerProvider* _jsonSerializerProvider = nullptr;
    IStandaloneSerializerService* _standaloneSerializer = nullptr;
};

class StandaloneTabularDataConfigSource : public Object,
                                          public IConfigSource,
                                          public Dependency::IInjectable,
                                          private TabularData::ITableMappingDelegate {
public:
    void Load(GameConfigBuilder& builder) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    TabularData::TableUpdateMode GetTableUpdateMode(const TabularData::TableDescriptor& table) override;
    void OnError(const TabularData::TableDescriptor& table, const std::string& message) override;

    StandaloneConfigService* _configService = nullptr;
    Json::IJsonSerializerProvider* _jsonSerializerProvider = nullptr;
    TabularData::MainLoader* _mainLoader = nullptr;
};

class GameDataStandaloneInstaller : public Dependency::SubInstaller {
public:
    static constexpr const char* Tag = "standalone";
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::GameData
