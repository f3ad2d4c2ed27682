#include "framework/config/service/ConfigService.h"

#include "framework/config/service/ConfigCache.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Config/config_service.pb.h"
#include "BR/Rpc/Config/errors.pb.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::Config {
namespace {

constexpr double kTimeout = 60;

template <class Message, class Exception>
void ThrowIf(const GRPC::PlatformError& error, const std::string& rpcName) {
    if (Message message; error.service_error().data().UnpackTo(&message))
        throw Exception(error, rpcName, message.message());
}

/// All that a game reads are objects.
bool IsDamaged(const rpc::Config& config) {
    return !ConfigExtensions::IsBuildsConfig(config.metadata()) &&
           !nlohmann::json::parse(config.data(), nullptr, false).is_object();
}

[[noreturn]] void ThrowException(const GRPC::RpcException& failure, const std::string& rpcName) {
    const GRPC::PlatformError error = GRPC::RpcExceptionExtensions::GetError(failure);
    if (error.has_cancelled_error())
        throw TaskCancelledException("The configuration's fetch was cancelled");
    if (error.has_service_error()) {
        ThrowIf<rpc::NotFoundError, NotFoundErrorException>(error, rpcName);
        ThrowIf<rpc::InvalidParameterError, InvalidParameterErrorException>(error, rpcName);
        ThrowIf<rpc::OperationFailedError, OperationFailedErrorException>(error, rpcName);
    }
    GRPC::RpcExceptionExtensions::ThrowErrorException(failure, rpcName);
}

} // namespace

Task<std::optional<rpc::Config>> ConfigServiceExtensions::GetConfig(IConfigService& service, Metadata config,
                                                                    CancellationToken cancellation) {
    const auto found = co_await service.GetConfigs({config}, cancellation);
    co_return found.empty() ? std::nullopt : std::optional(found.front());
}

void ConfigService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_configCache);
}

Task<rpc::ConfigCatalog> ConfigService::GetCatalog(CancellationToken cancellation) {
    try {
        const auto response =
            co_await _client->GetCatalogAsync({}, {.Timeout = kTimeout, .Cancellation = cancellation});
        co_return response.config_catalog();
    } catch (const GRPC::RpcException& failure) {
        ThrowException(failure, "GetCatalogAsync");
    }
}

std::optional<rpc::Config> ConfigService::FormerVersion(const Metadata& config) const {
    const auto& listed = _configCache->CachedCatalog().config_metadatas();
    const auto former = std::ranges::find(listed, config.name(), &Metadata::name);
    return former == listed.end() ? std::nullopt : ConfigCacheExtensions::GetConfig(*_configCache, Metadata(*former));
}

Task<std::vector<rpc::Config>> ConfigService::GetConfigs(std::vector<Metadata> configs,
                                                         CancellationToken cancellation) {
    std::vector<rpc::Config> found;
    rpc::GetConfigsRequest request;
    for (const Metadata& config : configs) {
        if (auto cached = ConfigCacheExtensions::GetConfig(*_configCache, config))
            found.push_back(std::move(*cached));
        else
            request.add_requested_configs(config.name());
    }
    if (request.requested_configs().empty())
        co_return found;
    try {
        const auto response =
            co_await _client->GetConfigsAsync(request, {.Timeout = kTimeout, .Cancellation = cancellation});
        for (const rpc::Config& fetched : response.configs()) {
            if (!IsDamaged(fetched)) {
                _configCache->Add(fetched);
                found.push_back(fetched);
                continue;
            }
            Log::e("ConfigService", "The config '" + fetched.metadata().name() + "' is damaged");
            if (auto former = FormerVersion(fetched.metadata()))
                found.push_back(std::move(*former));
        }
        co_return found;
    } catch (const GRPC::RpcException& failure) {
        ThrowException(failure, "GetConfigsAsync");
    }
}

} // namespace Brindle::Config
