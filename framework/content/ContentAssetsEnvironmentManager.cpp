#include "framework/content/ContentAssetsEnvironmentManager.h"

#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Fields.h"
#include "engine/base/Preferences.h"

namespace Brindle::ContentAssets {
namespace {

constexpr const char* kPreferenceKey = "addr_env";
constexpr std::string_view kAction = "contentassets";

Environment StoredEnvironment() { return static_cast<Environment>(Preferences::GetInteger(kPreferenceKey)); }

/// Empty for a link that is meant for somebody else.
std::string EnvironmentNamedBy(std::string_view url) {
    const size_t scheme = url.find("://"), query = url.find('?');
    if (query == url.npos || scheme > query || url.substr(scheme + 3, query - scheme - 3) != kAction)
        return {};
    return StringUtils::ToQueryDictionary(url.substr(query))["environment"];
}

} // namespace

void ContentAssetsBuildTimeSettings::VisitFields(FieldVisitor& fields) {
    fields.Field("integrationRemotePath", IntegrationRemotePath);
    fields.Field("productionRemotePath", ProductionRemotePath);
}

void ContentAssetsEnvironmentManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Optional(_backendEnvironment);
    injector.Initializer<&ContentAssetsEnvironmentManager::InitService>(this);
}

void ContentAssetsEnvironmentManager::InitService() {
    _environment = StoredEnvironment();
    const auto settings = Dependency::BuildTimeSettings::Load<ContentAssetsBuildTimeSettings>();
    // A server that the command line names brings the content, too.
    const std::string files = _backendEnvironment ? _backendEnvironment->Environment().FilesUrl() : "";
    _integrationRemotePath = files.empty() ? settings->IntegrationRemotePath : files + "/content/integration";
    _productionRemotePath = files.empty() ? settings->ProductionRemotePath : files + "/content/production";
    _appEvents->ReceivedAppSource().Add(Bind<&ContentAssetsEnvironmentManager::AppSourceReceived>(this));
    _appEvents->GameWillRestart().Add(Bind<&ContentAssetsEnvironmentManager::OnGameWillRestart>(this));
}

void ContentAssetsEnvironmentManager::Dispose() {
    if (auto* appEvents = std::exchange(_appEvents, nullptr)) {
        appEvents->ReceivedAppSource().Remove(Bind<&ContentAssetsEnvironmentManager::AppSourceReceived>(this));
        appEvents->GameWillRestart().Remove(Bind<&ContentAssetsEnvironmentManager::OnGameWillRestart>(this));
    }
}

void ContentAssetsEnvironmentManager::SetCurrentEnvironment(Environment environment) {
    _environment = environment;
    Preferences::SetInteger(kPreferenceKey, static_cast<int>(environment));
}

const std::string& ContentAssetsEnvironmentManager::EnvironmentURL() const {
    switch (_environment) {
    case Environment::Default:
    case Environment::Production:
        return _productionRemotePath;
    case Environment::Integration:
        return _integrationRemotePath;
    }
    throw ArgumentOutOfRangeException("There is no content environment " +
                                      std::to_string(static_cast<int>(_environment)) + ".");
}

std::optional<std::string> ContentAssetsEnvironmentManager::Handle(const std::string& internalId) const {
    size_t place = internalId.find(TargetEnvironment);
    if (place == std::string::npos)
        return std::nullopt;
    const std::string& url = EnvironmentURL();
    std::string transformed = internalId;
    for (; place != std::string::npos; place = transformed.find(TargetEnvironment, place + url.size()))
        transformed.replace(place, TargetEnvironment.size(), url);
    return transformed;
}

void ContentAssetsEnvironmentManager::AppSourceReceived(const AppEvents::AppSource& source) {
    const std::string name = EnvironmentNamedBy(source.Url());
    if (!name.empty())
        SetCurrentEnvironment(name == "integration"  ? Environment::Integration
                              : name == "production" ? Environment::Production
                                                     : StoredEnvironment());
}

void ContentAssetsEnvironmentManager::OnGameWillRestart() { SetCurrentEnvironment(StoredEnvironment()); }

} // namespace Brindle::ContentAssets
