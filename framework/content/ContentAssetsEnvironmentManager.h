#pragma once

// Which content server the catalogs mean. Testers switch with a link, and the device remembers it:
//
//     lexmoor://contentassets?environment=integration          # or production

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/dependency/settings/BuildTimeSettings.h"

#include <optional>
#include <string>

namespace Brindle::AppEvents {
class AppSource;
class IAppEvents;
} // namespace Brindle::AppEvents
namespace Brindle::Backend {
class IBackendEnvironment;
}

namespace Brindle::ContentAssets {

/// `Default` is production.
enum class Environment { Default, Integration, Production };

class IResourceLocationTransformer {
public:
    virtual ~IResourceLocationTransformer() = default;

    /// The address in place of a catalog's; none leaves it to the next transformer.
    virtual std::optional<std::string> Handle(const std::string& internalId) const = 0;
};

class ContentAssetsBuildTimeSettings : public Dependency::BuildTimeSettings {
public:
    std::string IntegrationRemotePath;
    std::string ProductionRemotePath;

    void VisitFields(FieldVisitor& fields) override;
};

class ContentAssetsEnvironmentManager : public EngineObject,
                                        public IResourceLocationTransformer,
                                        public Dependency::IInjectable,
                                        public Dependency::IDisposable {
public:
    /// Stands for `EnvironmentURL` in catalogs.
    static constexpr std::string_view TargetEnvironment = "REMOTE_ENVIRONMENT";

    Environment CurrentEnvironment() const { return _environment; }
    void SetCurrentEnvironment(Environment environment);
    /// Raises an `ArgumentOutOfRangeException` when the device remembers an environment that there isn't.
    const std::string& EnvironmentURL() const;

    std::optional<std::string> Handle(const std::string& internalId) const override;
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    void InitService();
    void AppSourceReceived(const AppEvents::AppSource& source);
    void OnGameWillRestart();

    AppEvents::IAppEvents* _appEvents = nullptr;
    Backend::IBackendEnvironment* _backendEnvironment = nullptr;

    Environment _environment = Environment::Default;
    std::string _integrationRemotePath;
    std::string _productionRemotePath;
};

} // namespace Brindle::ContentAssets
