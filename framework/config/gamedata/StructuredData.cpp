/*
 * Loads the structured records that a catalog names into the game's configuration, from the config
 * service or from the cache, and hands the configuration's components to a builder. Both ways of
 * loading end in LoadConfig, which leaves out records it can't read and turns a failed merge into
 * a result value. The builder's source reads the same configuration through the same provider, so
 * it has to run after the load to see the loaded records.
 */
#include "framework/config/gamedata/StructuredData.h"

#include "framework/config/objects/BaseGameConfig.h"
#include "framework/config/service/ConfigCache.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

#include "BR/Rpc/Config/config.pb.h"

#include <set>

namespace Brindle::GameData {

using Config::CatalogExtensions;
using Login::GameDataParseResult;

void StructuredGameDataLoadComponent::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_jsonSerializer);
    injector.Required(_configProvider);
    injector.Required(_loadingSetup);
    injector.Required(_configService);
    injector.Required(_configCache);
}

Task<GameDataParseResult> StructuredGameDataLoadComponent::LoadRemote(ConfigCatalog* catalog,
                                                                      CancellationToken cancellation) {
    std::vector<Config::rpc::Config> configs;
    // In DataAssets mode nothing is requested, but LoadConfig still runs with an empty list.
    if (_loadingSetup->Mode() != ConfigLoadingModeEnum::DataAssets) {
        try {
            configs = co_await _configService->GetConfigs(
                CatalogExtensions::GetStructuredConfigsForGameRuntime(*catalog), cancellation);
        } catch (const Config::ConfigErrorException& error) {
            // The details are logged here, and the error then leaves as an exception and not as
            // ParseError, so the caller has to expect both.
            Log::e(error.Details);
            throw;
        }
    }
    // Names are compared without their prefix, so two that differ only in it count as the same.
    // Both records are still passed on.
    std::set<std::string> names;
    for (const Config::rpc::Config& config : configs)
        if (const std::string name = Config::ConfigExtensions::GetUnprefixedName(config.metadata());
            !names.insert(name).second)
            Log::e("There are two records " + name); // an upload's slip keeps nobody out
    co_return LoadConfig(configs);
}

Task<GameDataParseResult> StructuredGameDataLoadComponent::LoadLocal(ConfigCatalog* catalog, CancellationToken) {
    co_return LoadConfig(_configCache->GetConfigs(CatalogExtensions::GetStructuredConfigsForGameRuntime(*catalog)));
}

GameDataParseResult StructuredGameDataLoadComponent::LoadConfig(const std::vector<Config::rpc::Config>& configs) const {
    std::vector<EngineSerializedConfig> records;
    // Each record has its own try, so of three records with an unreadable second one, the first
    // and third are still loaded.
    for (const Config::rpc::Config& config : configs) {
        try {
            records.push_back(_jsonSerializer->Serializer().DeserializeText<EngineSerializedConfig>(config.data()));
        } catch (const std::exception& error) { // the packaged one is better than no game
            Log::e("The record " + config.metadata().name() + " is left out: " + error.what());
        }
    }
    try {
        if (!_configProvider->GameConfig())
            throw InvalidOperationException("There is no configuration yet");
        // The second argument is false for UseNewest alone and true for the other modes,
        // DataAssets included.
        _configProvider->GameConfig()->LoadFromJson(records, _loadingSetup->Mode() != ConfigLoadingModeEnum::UseNewest);
        return GameDataParseResult::Success;
    } catch (const std::exception& error) {
        Log::e(error.what());
        return GameDataParseResult::ParseError;
    }
}

void StructuredDataConfigSource::InjectMembers(Dependency::Injector& injector) { injector.Required(_configProvider); }

void StructuredDataConfigSource::Load(GameConfigBuilder& builder) {
    // Here a missing configuration is an exception for the caller, while LoadConfig answers it
    // with ParseError.
    if (!_configProvider->GameConfig())
        throw InvalidOperationException("There is no configuration yet");
    for (const PlainObject& component : _configProvider->GameConfig()->Components())
        builder.AddInstance(component);
}

} // namespace Brindle::GameData
