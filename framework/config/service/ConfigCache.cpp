#include "framework/config/service/ConfigCache.h"

#include "framework/backend/messages/SerializedStoredMessage.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"

#include "BR/Rpc/Config/config.pb.h"

#include <algorithm>

namespace Brindle::Config {
namespace {

using IO::PathsManager;
using StoredCatalog = GRPC::SerializedStoredMessage<rpc::ConfigCatalog>;
using StoredConfig = GRPC::SerializedStoredMessage<rpc::Config>;

constexpr const char* kExtension = ".bin";
constexpr const char* kCatalogFile = "Catalog.bin";

bool AreSame(const Metadata& a, const Metadata& b) { return a.SerializeAsString() == b.SerializeAsString(); }

bool Lists(const rpc::ConfigCatalog& catalog, const Metadata& config) {
    return std::ranges::any_of(catalog.config_metadatas(), [&](const auto& listed) { return AreSame(listed, config); });
}

bool ListsAnyVersion(const rpc::ConfigCatalog& catalog, const Metadata& config) {
    return std::ranges::any_of(catalog.config_metadatas(), [&](Metadata listed) {
        listed.set_version(config.version());
        return AreSame(listed, config);
    });
}

std::string FileNameOf(const Metadata& config) { return config.name() + "-" + config.version() + kExtension; }

/// Names and versions come from outside: none may lead into another folder.
bool IsFileName(const std::string& name) {
    return name.find_first_of(std::string_view("/\\\0", 3)) == std::string::npos;
}

} // namespace

std::optional<rpc::Config> ConfigCacheExtensions::GetConfig(IConfigCache& cache, const Metadata& config) {
    const auto found = cache.GetConfigs({config});
    return found.empty() ? std::nullopt : std::optional(found.front());
}

void ConfigCacheExtensions::Add(IConfigCache& cache, const std::vector<rpc::Config>& configs) {
    for (const rpc::Config& config : configs)
        cache.Add(config);
}

void ConfigCacheExtensions::Clear(IConfigCache& cache, const std::vector<Metadata>& configs) {
    for (const Metadata& config : configs)
        cache.Clear(config);
}

void ConfigCacheExtensions::Clear(IConfigCache& cache, const std::vector<rpc::Config>& configs) {
    for (const rpc::Config& config : configs)
        cache.Clear(config.metadata());
}

void ConfigCache::InjectMembers(Dependency::Injector& injector) { injector.Required(_userService); }

rpc::ConfigCatalog& ConfigCache::Catalog() {
    if (const std::uint64_t userId = _userService->UserId(); !_configCatalog || userId != _userId) {
        _userId = userId;
        _configCatalog = StoredCatalog::TryGet(PathOf(kCatalogFile));
        if (!_configCatalog)
            _configCatalog = std::make_shared<rpc::ConfigCatalog>();
    }
    return *_configCatalog;
}

std::string ConfigCache::PathOf(const std::string& fileName) const {
    std::string path = PathsManager::AppPersistentDataPath();
    for (const std::string& part :
         {std::string("Keystone"), std::to_string(_userId), std::string("ConfigCache"), fileName})
        path = PathsManager::Combine(path, part);
    return path;
}

std::string ConfigCache::PathOf(const Metadata& config) const { return PathOf(FileNameOf(config)); }

void ConfigCache::StoreCatalog() const { StoredCatalog::TryStore(_configCatalog.get(), PathOf(kCatalogFile)); }

bool ConfigCache::IsCached(const Metadata& config) { return Lists(Catalog(), config); }

const rpc::ConfigCatalog& ConfigCache::CachedCatalog() { return Catalog(); }

std::vector<rpc::Config> ConfigCache::GetConfigs(const std::vector<Metadata>& configs) {
    std::vector<rpc::Config> found;
    for (const Metadata& config : configs) {
        if (!IsCached(config))
            continue;
        // Two names can share a file: "a" in version "b-1" and "a-b" in version "1".
        if (const auto stored = StoredConfig::TryGet(PathOf(config)); stored && AreSame(stored->metadata(), config))
            found.push_back(std::move(*stored));
    }
    return found;
}

void ConfigCache::Add(const rpc::Config& config) {
    const Metadata& added = config.metadata();
    if (!IsFileName(FileNameOf(added))) {
        Log::e("ConfigCache", "The config '" + added.name() + "' is not kept: its name or version is no file name");
        return;
    }
    auto& listed = *Catalog().mutable_config_metadatas();
    if (const auto old = std::ranges::find(listed, added.name(), &Metadata::name); old != listed.end()) {
        StoredConfig::TryRemove(PathOf(*old));
        listed.erase(old);
    }
    *listed.Add() = added;
    StoredConfig::TryStore(&config, PathOf(added));
    StoreCatalog();
}

void ConfigCache::Clear(const Metadata& config) {
    auto& listed = *Catalog().mutable_config_metadatas();
    const auto found = std::ranges::find_if(listed, [&](const auto& other) { return AreSame(other, config); });
    if (found == listed.end())
        return;
    StoredConfig::TryRemove(PathOf(*found));
    listed.erase(found);
    StoreCatalog();
}

void ConfigCache::ClearAllBut(const rpc::ConfigCatalog& catalog) {
    const rpc::ConfigCatalog cached = Catalog();
    for (const Metadata& config : cached.config_metadatas())
        if (!ListsAnyVersion(catalog, config))
            Clear(config);
}

} // namespace Brindle::Config
