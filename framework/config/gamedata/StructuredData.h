/*
 * Declares the two ends of structured loading: one class writes a catalog's records into the
 * configuration, the other reads the components back out for a builder. They share no state but
 * the configuration that their providers give them.
 */
#pragma once

#include "framework/config/GameDataProviders.h"
#include "framework/config/objects/GameConfig.h"
#include "framework/config/service/ConfigService.h"
#include "framework/core/json/setup/JsonInstaller.h"
#include "framework/login/IGameDataLoadComponent.h"

namespace Brindle::Config {
class IConfigCache;
}

namespace Brindle::GameData {

/// Brings the catalog's records into the tree of the game's configuration.
class StructuredGameDataLoadComponent : public Object, public IGameDataLoadComponent, public Dependency::IInjectable {
public:
    int Priority() const override { return 0; }
    // Service errors come out as exceptions, a failed merge as ParseError.
    Task<Login::GameDataParseResult> LoadRemote(ConfigCatalog* catalog, CancellationToken cancellation) override;
    // Reads the cache without waiting for anything and ignores the token.
    Task<Login::GameDataParseResult> LoadLocal(ConfigCatalog* catalog, CancellationToken cancellation) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    // Const because it changes the provider's configuration and not this object.
    Login::GameDataParseResult LoadConfig(const std::vector<Config::rpc::Config>& configs) const;

    // These are null until InjectMembers has run, so neither load may be called earlier.
    Json::IJsonSerializerProvider* _jsonSerializer = nullptr;
    IBaseGameConfigProvider* _configProvider = nullptr;
    IGameConfigLoadingSetup* _loadingSetup = nullptr;
    Config::IConfigService* _configService = nullptr;
    Config::IConfigCache* _configCache = nullptr;
};

/// Registers the components that the configuration's root names.
class StructuredDataConfigSource : public Object, public IConfigSource, public Dependency::IInjectable {
public:
    void Load(GameConfigBuilder& builder) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    IBaseGameConfigProvider* _configProvider = nullptr;
};

} // namespace Brindle::GameData
