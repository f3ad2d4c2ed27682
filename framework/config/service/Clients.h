#pragma once

#include "framework/backend/grpc/ServiceClient.h"

namespace br::rpc::config {
class Config;
class ConfigCatalog;
class ConfigMetadata;
class GenerateConfigRequest;
class GenerateConfigResponse;
class GetCatalogRequest;
class GetCatalogResponse;
class GetConfigsByClientVersionRequest;
class GetConfigsByClientVersionResponse;
class GetConfigsRequest;
class GetConfigsResponse;
class GetStaticConfigsRequest;
class GetStaticConfigsResponse;
} // namespace br::rpc::config

namespace Brindle::Config {

namespace rpc = br::rpc::config;

struct ConfigServiceClient : GRPC::ServiceClient {
    explicit ConfigServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.config.ConfigService";

    Unary<rpc::GetCatalogRequest, rpc::GetCatalogResponse> GetCatalogAsync{this, "GetCatalog"};
    Unary<rpc::GetConfigsRequest, rpc::GetConfigsResponse> GetConfigsAsync{this, "GetConfigs"};
};

/// For tools; no installer binds it.
struct AdminConfigServiceClient : GRPC::ServiceClient {
    explicit AdminConfigServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.config.AdminConfigService";

    Unary<rpc::GenerateConfigRequest, rpc::GenerateConfigResponse> GenerateConfigAsync{this, "GenerateConfig"};
    Unary<rpc::GetStaticConfigsRequest, rpc::GetStaticConfigsResponse> GetStaticConfigsAsync{this, "GetStaticConfigs"};
    Unary<rpc::GetConfigsByClientVersionRequest, rpc::GetConfigsByClientVersionResponse> GetConfigsByClientVersionAsync{
        this, "GetConfigsByClientVersion"};
};

} // namespace Brindle::Config
