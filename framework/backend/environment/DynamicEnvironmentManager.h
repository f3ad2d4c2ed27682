#pragma once

// Development environments that are not built in. Their lists are downloaded: {"name": {"endpoint": "host"}}.

#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"
#include "engine/base/Task.h"

#include <optional>

namespace Brindle::Network {
class IHttpClient;
}

namespace Brindle::Backend {

class IDynamicEnvironmentManager {
public:
    virtual ~IDynamicEnvironmentManager() = default;

    /// The list only grows while the program runs.
    virtual std::vector<Environment> Environments() const = 0;
    virtual std::optional<Environment> TryGetEnvironment(const std::string& name) const = 0;
    /// Failures are logged.
    virtual Task<> DownloadDynamicEnvironmentsFromUrls(CancellationToken cancellationToken = {}) = 0;
};

/// Begins with the last list of an earlier run, and downloads at once.
class DynamicEnvironmentManager : public Object, public IDynamicEnvironmentManager, public Dependency::IInjectable {
public:
    static constexpr const char* LogTag = "DynamicEnvironmentManager";
    static constexpr const char* DynamicEnvironmentsCacheFile = "dynamic_environments.json";

    explicit DynamicEnvironmentManager(std::vector<std::string> dynamicEnvironmentUrls)
        : _dynamicEnvironmentUrls(std::move(dynamicEnvironmentUrls)) {}

    std::vector<Environment> Environments() const override { return _environments; }
    std::optional<Environment> TryGetEnvironment(const std::string& name) const override;
    Task<> DownloadDynamicEnvironmentsFromUrls(CancellationToken cancellationToken = {}) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Initialize();
    void LoadCache();
    Task<> Download(std::string url, CancellationToken cancellationToken);
    void Register(const std::vector<Environment>& environments);

    Network::IHttpClient* _httpClient = nullptr;
    std::vector<std::string> _dynamicEnvironmentUrls;
    std::vector<Environment> _environments;
};

} // namespace Brindle::Backend
