#include "framework/config/service/Catalog.h"

#include "BR/Rpc/Config/config.pb.h"

#include <algorithm>

namespace Brindle::Config {
namespace {

bool HasLabel(const Metadata& config, const char* label) {
    return std::ranges::find(config.labels(), label) != config.labels().end();
}

bool HasPrefix(const Metadata& config) { return config.name().starts_with(ConfigConventions::StructuredConfigPrefix); }

template <class... Tests>
std::vector<Metadata> Select(const rpc::ConfigCatalog& catalog, Tests... tests) {
    std::vector<Metadata> selection;
    std::ranges::copy_if(catalog.config_metadatas(), std::back_inserter(selection),
                         [&](const Metadata& config) { return (tests(config) && ...); });
    return selection;
}

} // namespace

bool ConfigExtensions::TargetsGameRuntime(const Metadata& config) {
    return config.labels().empty() || HasLabel(config, ConfigConventions::GameRuntimeTargetConfigLabel);
}

bool ConfigExtensions::IsStructuredConfig(const Metadata& config) {
    return HasPrefix(config) || HasLabel(config, ConfigConventions::StructuredConfigLabel);
}

bool ConfigExtensions::IsTabularConfig(const Metadata& config) { return !HasPrefix(config) && !IsBuildsConfig(config); }

bool ConfigExtensions::IsBuildsConfig(const Metadata& config) {
    return config.name() == ConfigConventions::BuildsConfigName;
}

std::string ConfigExtensions::GetUnprefixedName(const Metadata& config) {
    constexpr std::string_view kPrefix = ConfigConventions::StructuredConfigPrefix;
    return HasPrefix(config) ? config.name().substr(kPrefix.size()) : config.name();
}

std::vector<Metadata> CatalogExtensions::GetConfigsForGameRuntime(const rpc::ConfigCatalog& catalog) {
    return Select(catalog, ConfigExtensions::TargetsGameRuntime);
}

std::vector<Metadata> CatalogExtensions::GetStructuredConfigs(const rpc::ConfigCatalog& catalog) {
    return Select(catalog, ConfigExtensions::IsStructuredConfig);
}

std::vector<Metadata> CatalogExtensions::GetTabularConfigs(const rpc::ConfigCatalog& catalog) {
    return Select(catalog, ConfigExtensions::IsTabularConfig);
}

std::vector<Metadata> CatalogExtensions::GetStructuredConfigsForGameRuntime(const rpc::ConfigCatalog& catalog) {
    return Select(catalog, ConfigExtensions::IsStructuredConfig, ConfigExtensions::TargetsGameRuntime);
}

std::vector<Metadata> CatalogExtensions::GetTabularConfigsForGameRuntime(const rpc::ConfigCatalog& catalog) {
    return Select(catalog, ConfigExtensions::IsTabularConfig, ConfigExtensions::TargetsGameRuntime);
}

} // namespace Brindle::Config
