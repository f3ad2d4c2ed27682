/*
 * Binds one bundle manager that is configured as it is made. The installer's settings are copied
 * into the binding, a server address from the backend environment may replace two of their
 * endpoints, and only then does Setup run with the environment's type. The field visitors name the
 * settings for reading and writing.
 */
#include "framework/content/bundles/AssetBundleManagerInstaller.h"

#include "framework/dependency/IResolutionContainer.h"

#include "engine/base/Fields.h"

namespace Brindle::AssetBundlesClient {

void AssetBundleEndpoint::VisitFields(FieldVisitor& fields) {
    fields.Field("name", Name);
    fields.Field("type", Type);
    fields.Field("url", Url);
}

// Production gives the Android endpoint; any other type gives the integration one.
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
            // Without a bound backend a default Environment stands in, so the manager still gets a
            // type and the check of FilesUrl.
            const auto* backend = services.Resolve<Backend::IBackendEnvironment>();
            const Backend::Environment environment = backend ? backend->Environment() : Backend::Environment();
            manager.Data = settings;
            // A server that the command line names brings the content, too.
            if (const std::string files = environment.FilesUrl(); !files.empty())
                manager.Data.IntegrationEndpoint.Url = manager.Data.ProductionAndroidEndpoint.Url = files;
            // Comes last, once Data holds its final addresses.
            manager.Setup(environment.Type);
        });
    // Looks up the manager bound above, so no second one is made for disposal.
    container.Bind<Dependency::IDisposable>().ToLookup<AssetBundleManager>();
}

void AssetBundleManagerInstaller::VisitFields(FieldVisitor& fields) {
    Installer::VisitFields(fields);
    fields.Field("settings", Settings);
}

} // namespace Brindle::AssetBundlesClient
