#pragma once

// The backend's configuration: a catalog, and the configs that it lists.
//
//     const auto catalog = co_await _configService->GetCatalog(cancellation);
//     const auto configs = co_await _configService->GetConfigs(
//         CatalogExtensions::GetConfigsForGameRuntime(catalog), cancellation);

#include "framework/config/service/Catalog.h"
#include "framework/dependency/IInjectable.h"

#include <optional>
#include <vector>

namespace Brindle::Config {

class IConfigCache;

/// What the configuration service itself has to say about a failed call. `Details` is its text.
class ConfigErrorException : public GRPC::ServiceErrorException {
public:
    ConfigErrorException(const GRPC::PlatformError& error, const std::string& rpcName, std::string details)
        : ServiceErrorException(error, rpcName), Details(std::move(details)) {}

    const std::string Details;
};

ENGINE_EXCEPTION(NotFoundErrorException, ConfigErrorException);
ENGINE_EXCEPTION(InvalidParameterErrorException, ConfigErrorException);
ENGINE_EXCEPTION(OperationFailedErrorException, ConfigErrorException);

/// Failed calls raise one of the above, or what all calls raise (RpcException.h); cancelled ones a
/// `TaskCancelledException`.
class IConfigService {
public:
    virtual ~IConfigService() = default;

    virtual Task<rpc::ConfigCatalog> GetCatalog(CancellationToken cancellation) = 0;
    /// First those that are on the device, then those that had to be fetched, which stay there. For a damaged one the
    /// version that was there before counts, if any.
    virtual Task<std::vector<rpc::Config>> GetConfigs(std::vector<Metadata> configs,
                                                      CancellationToken cancellation) = 0;
};

struct ConfigServiceExtensions {
    /// None when the service has no such config.
    static Task<std::optional<rpc::Config>> GetConfig(IConfigService& service, Metadata config,
                                                      CancellationToken cancellation = {});
};

class ConfigService : public Object, public IConfigService, public Dependency::IInjectable {
public:
    Task<rpc::ConfigCatalog> GetCatalog(CancellationToken cancellation) override;
    Task<std::vector<rpc::Config>> GetConfigs(std::vector<Metadata> configs, CancellationToken cancellation) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    std::optional<rpc::Config> FormerVersion(const Metadata& config) const;

    ConfigServiceClient* _client = nullptr;
    IConfigCache* _configCache = nullptr;
};

} // namespace Brindle::Config
