#include "framework/content/bundles/AssetBundleManagerInstaller.h"

#include "framework/dependency/IResolutionContainer.h"

#include "engine/base/Fields.h"

namespace Brindle::AssetBundlesClient {

void AssetBundleEndpoint::VisitFields(FieldVisitor& fields) {
    fields.Field("name", Name);
    fields.Field("type", Type);
    fields.Field("url", Url);
}

const AssetBundleEndpoint& AssetBundleSettings::GetEnvironment(EnvironmentType type) const {
    return type == EnvironmentType::Production ? ProductionAndroidEndpoint : IntegrationEndpoint;
}

void AssetBundleSettings::VisitFields(FieldVisitor& fields) {
    fields.Field("integrationEndpoint", IntegrationEndpoint);
    fields.Field("productionIosEndpoint", ProductionIosEndpoint);
    fields.Field("productionAndroidEndpoint", ProductionAndroidEndpoint);
    fields.Field("transformNamesToLowercase", TransformNamesToLowercase);
}

void AssetBundleManagerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<AssetBundleManager>().ToSingle<AssetBundleManager>(
        [settings = Settings](Dependency::IResolutionContainer& services, AssetBundleManager& manager) {
            const auto* backend = services.Resolve<Backend::IBackendEnvironment>();
            manager.Data = settings;
            manager.Setup(backend ? backend->Environment().Type : EnvironmentType::Development);
        });
    container.Bind<Dependency::IDisposable>().ToLookup<AssetBundleManager>();
}

void AssetBundleManagerInstaller::VisitFields(FieldVisitor& fields) {
    Installer::VisitFields(fields);
    fields.Field("settings", Settings);
}

} // namespace Brindle::AssetBundlesClient
