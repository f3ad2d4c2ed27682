#pragma once

// The configs that were fetched, a file each, for every user of the device apart.

#include "framework/config/service/Catalog.h"
#include "framework/dependency/IInjectable.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Brindle::Login {
class IUserService;
}

namespace Brindle::Config {

class IConfigCache {
public:
    virtual ~IConfigCache() = default;

    /// Whether this very version is listed, with the same labels.
    virtual bool IsCached(const Metadata& config) = 0;
    /// Good until the next change.
    virtual const rpc::ConfigCatalog& CachedCatalog() = 0;
    /// Leaves out what isn't there, or is damaged.
    virtual std::vector<rpc::Config> GetConfigs(const std::vector<Metadata>& configs) = 0;
    /// Takes the place of any other version.
    virtual void Add(const rpc::Config& config) = 0;
    virtual void Clear(const Metadata& config) = 0;
    /// Clears all that the catalog lists in no version. An older one stays only where the listed one is damaged.
    virtual void ClearAllBut(const rpc::ConfigCatalog& catalog) = 0;
};

struct ConfigCacheExtensions {
    /// None when it isn't there, or is damaged.
    static std::optional<rpc::Config> GetConfig(IConfigCache& cache, const Metadata& config);
    static void Add(IConfigCache& cache, const std::vector<rpc::Config>& configs);
    static void Clear(IConfigCache& cache, const std::vector<Metadata>& configs);
    static void Clear(IConfigCache& cache, const std::vector<rpc::Config>& configs);
};

class ConfigCache : public Object, public IConfigCache, public Dependency::IInjectable {
public:
    bool IsCached(const Metadata& config) override;
    const rpc::ConfigCatalog& CachedCatalog() override;
    std::vector<rpc::Config> GetConfigs(const std::vector<Metadata>& configs) override;
    void Add(const rpc::Config& config) override;
    void Clear(const Metadata& config) override;
    void ClearAllBut(const rpc::ConfigCatalog& catalog) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    /// Of the user who is logged in now.
    rpc::ConfigCatalog& Catalog();
    std::string PathOf(const std::string& fileName) const;
    std::string PathOf(const Metadata& config) const;
    void StoreCatalog() const;

    Login::IUserService* _userService = nullptr;
    std::uint64_t _userId = 0;
    std::shared_ptr<rpc::ConfigCatalog> _configCatalog;
};

} // namespace Brindle::Config
