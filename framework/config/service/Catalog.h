#pragma once

// What the names and labels of the configuration service's catalog say.

#include "framework/config/service/Clients.h"

#include <string>
#include <vector>

namespace Brindle::Config {

using Metadata = rpc::ConfigMetadata;

struct ConfigConventions {
    static constexpr const char* BuildsConfigName = "builds";
    static constexpr const char* StructuredConfigPrefix = "structured-";
    static constexpr const char* StructuredConfigLabel = "structured";
    static constexpr const char* TabularConfigLabel = "tabular";
    static constexpr const char* GameRuntimeTargetConfigLabel = "game";
    static constexpr const char* SharedTargetConfigLabel = "shared";
};

struct ConfigExtensions {
    /// One without labels is for everybody.
    static bool TargetsGameRuntime(const Metadata& config);
    /// Its data is a record of one config object.
    static bool IsStructuredConfig(const Metadata& config);
    /// Its data are tables. A config that only a label calls structured is both.
    static bool IsTabularConfig(const Metadata& config);
    static bool IsBuildsConfig(const Metadata& config);
    static std::string GetUnprefixedName(const Metadata& config);
};

/// In the catalog's order.
struct CatalogExtensions {
    static std::vector<Metadata> GetConfigsForGameRuntime(const rpc::ConfigCatalog& catalog);
    static std::vector<Metadata> GetStructuredConfigs(const rpc::ConfigCatalog& catalog);
    static std::vector<Metadata> GetTabularConfigs(const rpc::ConfigCatalog& catalog);
    static std::vector<Metadata> GetStructuredConfigsForGameRuntime(const rpc::ConfigCatalog& catalog);
    static std::vector<Metadata> GetTabularConfigsForGameRuntime(const rpc::ConfigCatalog& catalog);
};

} // namespace Brindle::Config
