/*
 * Builds a configuration from documents in memory, with two sources that read from one shared
 * service. The structured source turns records into plain objects, hands the builder those of the
 * types it asks for and links their shared lists by identifier. The tabular source then parses the
 * table documents and maps them onto the components that the builder has by then. Both ask only
 * for configs that the service's catalog names, so the service has to be loaded before the loader
 * runs.
 */
#include "framework/config/gamedata/Standalone.h"

#include "framework/config/objects/StandaloneSerializer.h"
#include "framework/config/tabular/ConfigMappingOperation.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

#include "BR/Rpc/Config/config.pb.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::GameData {

using Config::CatalogExtensions;

// Starts with an empty catalog and not with null, since GetCatalog dereferences the pointer even
// before the first Load.
StandaloneConfigService::StandaloneConfigService() : _catalog(std::make_shared<Config::rpc::ConfigCatalog>()) {}

// The catalog is assigned into the existing object, so a reference from GetCatalog stays valid and
// shows the new content.
void StandaloneConfigService::Load(const Config::rpc::ConfigCatalog& catalog,
                                   std::vector<Config::rpc::Config> configs) {
    *_catalog = catalog;
    _configs = std::move(configs);
}

std::vector<Config::rpc::Config>
StandaloneConfigService::GetConfigs(const std::vector<Config::Metadata>& configs) const {
    // The result keeps the order of the held configs, not that of the request, and a config that
    // isn't held is left out silently. With A, B and C held, asking for C, A and D gives A and C.
    // The whole metadata is compared in serialized form, so a difference in one field is enough
    // for no match.
    std::vector<Config::rpc::Config> found;
    std::ranges::copy_if(_configs, std::back_inserter(found), [&](const Config::rpc::Config& held) {
        return std::ranges::any_of(configs, [&](const Config::Metadata& asked) {
            return asked.SerializeAsString() == held.metadata().SerializeAsString();
        });
    });
    return found;
}

void StandaloneStructuredDataConfigSource::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_configService);
    injector.Required(_jsonSerializerProvider);
    injector.Required(_standaloneSerializer);
}

void StandaloneStructuredDataConfigSource::Load(GameConfigBuilder& builder) {
    // Two passes are needed because a list may name a record that comes later: all records are
    // read and indexed first, and only then are lists filled.
    std::vector<PlainObject> objects;
    std::unordered_map<std::string, PlainObject> byIdentifier;
    for (const auto& config :
         _configService->GetConfigs(CatalogExtensions::GetStructuredConfigs(_configService->GetCatalog()))) {
        const auto record = _jsonSerializerProvider->Serializer().DeserializeText<SerializedConfig>(config.data());
        objects.push_back(_standaloneSerializer->DeserializeWeak(record.Data, record.DataFormat()));
        // try_emplace leaves the first record in place and reports false when the identifier is
        // taken.
        if (!byIdentifier.try_emplace(record.Identifier, objects.back()).second)
            throw ArgumentException("Two records have the identifier " + record.Identifier);
    }
    for (const PlainObject& object : objects) {
        // An object of a type that the builder doesn't ask for isn't added, but lists can still
        // reach it through the index.
        if (!builder.HasComponent(object.Type()))
            continue;
        builder.AddInstance(object);
        for (SharedConfigList* list : GetSharedLists(object))
            for (const std::string& identifier : list->Identifiers()) {
                const auto found = byIdentifier.find(identifier);
                if (found == byIdentifier.end())
                    throw KeyNotFoundException("There is no record " + identifier);
                list->AddWeak(found->second);
            }
    }
}

void StandaloneTabularDataConfigSource::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_configService);
    injector.Required(_jsonSerializerProvider);
    injector.Required(_mainLoader);
}

void StandaloneTabularDataConfigSource::Load(GameConfigBuilder& builder) {
    // Keyed by the config's name. If two configs share a name, the later one is kept.
    Json::JsonToken documents = Json::JsonToken::object();
    for (const auto& config :
         _configService->GetConfigs(CatalogExtensions::GetTabularConfigs(_configService->GetCatalog())))
        documents[config.metadata().name()] = Json::ParseToken(config.data());
    // Only components that are already in the builder get table data, which is why the structured
    // source has to run first.
    for (const PlainObject& component : builder.Components()) {
        const TabularData::ConfigDescriptor descriptor(component, *_mainLoader);
        TabularData::ConfigMappingOperation(component, descriptor, _jsonSerializerProvider->Serializer(), this)
            .UpdateConfig(documents, true);
    }
}

TabularData::TableUpdateMode
StandaloneTabularDataConfigSource::GetTableUpdateMode(const TabularData::TableDescriptor& table) {
    return table.Greedy ? TabularData::TableUpdateMode::Replace : TabularData::TableUpdateMode::Apply;
}

// Returns normally after logging, so this handler doesn't end the load over a table error. A bad
// structured record does, with an exception.
void StandaloneTabularDataConfigSource::OnError(const TabularData::TableDescriptor& table, const std::string& message) {
    Log::e("StandaloneTableMapping", table.Name + ": " + message);
}

void GameDataStandaloneInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.BindDefault<GameConfig>().ToSingle();
    container.BindDefault<IGameConfig>().ToLookup<GameConfig>();
    container.BindDefault<IStandaloneSerializerService>().ToSingle<StandaloneSerializer>();
    container.BindDefault<TabularData::MainLoader>().ToSingle();
    container.Bind<StandaloneConfigService>().ToSingle();
    container.Bind<StandaloneStructuredDataConfigSource>().ToSingle();
    container.Bind<StandaloneTabularDataConfigSource>().ToSingle();
    // The tag keeps this loader apart from one bound without it, so it has to be resolved by the
    // same tag.
    container.Bind<DataLoader>(Tag).ToSingle([](Dependency::IResolutionContainer& services, DataLoader& loader) {
        // The order matters: the tables fill the components that the structured source adds.
        loader.SetupConfigSources({services.Resolve<StandaloneStructuredDataConfigSource>(),
                                   services.Resolve<StandaloneTabularDataConfigSource>()});
    });
}

} // namespace Brindle::GameData
