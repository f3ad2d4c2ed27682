#include "framework/content/ContentAssetsInstaller.h"

#include "framework/backend/http/CurlHttpClient.h"
#include "framework/content/ContentAssetsEnvironmentManager.h"
#include "framework/content/ContentAssetsService.h"
#include "framework/content/ContentCache.h"
#include "framework/content/downloads/ContentAssetsDownloader.h"
#include "framework/content/downloads/ContentCheckpointDownloader.h"
#include "framework/content/downloads/ContentTrackers.h"

#include "engine/assets/Template.h"
#include "platform/SystemInfo.h"

namespace Brindle::ContentAssets {

void ContentConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("remoteCatalogName", RemoteCatalogName);
    fields.Field("promptUserBeforeBlockingDownload", PromptUserBeforeBlockingDownload);
    fields.Field("blockingDownloadSizeThreshold", BlockingDownloadSizeThreshold);
    fields.Field("waitForWifiBeforeNonBlockingDownload", WaitForWifiBeforeNonBlockingDownload);
    fields.Field("disableConnectionErrorLogs", DisableConnectionErrorLogs);
    fields.Field("cacheExpirationDays", CacheExpirationDays);
    fields.Field("maxBackgroundDownloadSlots", MaxBackgroundDownloadSlots);
    fields.Field("defaultLoadingTemplate", DefaultLoadingTemplate);
}

void ContentAssetsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    SystemInfo::Current().assetCacheSize = [] { return ContentCache().Size(); };

    // The game's client serves one request at a time, and would keep all others waiting behind a bundle.
    container.BindDefault<Network::IHttpClient>(ContentSystem::HttpClientTag).ToSingle<Network::CurlHttpClient>();
    container.Bind<ContentSystem>().ToSingle();

    container.Bind<ContentAssetsService>().ToSingle();
    container.Bind<IContentAssetsService>().ToLookup<ContentAssetsService>();
    container.Bind<IAssetsLoader>().ToLookup<ContentAssetsService>();
    container.Bind<ContentAssetsEnvironmentManager>().ToSingle();
    container.Bind<IResourceLocationTransformer>().ToLookup<ContentAssetsEnvironmentManager>();
    container.Bind<Dependency::IDisposable>().ToLookup<ContentAssetsEnvironmentManager>();

    container.Bind<ContentAssetsDownloader>().ToSingle();
    container.Bind<ContentDownloadTracker>().ToSingle();
    container.Bind<IContentDownloadListener>().ToLookup<ContentDownloadTracker>();
    container.Bind<ContentCheckpointDownloader>().ToSingle();
    container.Bind<IContentCheckpointDownloader>().ToLookup<ContentCheckpointDownloader>();
    container.Bind<ContentCheckpointTracker>().ToSingle();
    container.Bind<IContentCheckpointListener>().ToLookup<ContentCheckpointTracker>();

    container.Bind<IInitializable>().ToInstance(this);
    if (Settings.UseStaticContentConfiguration)
        container.BindDefault<IContentConfigProvider>().ToInstance(&Settings.StaticContentConfiguration);
}

void ContentAssetsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<ContentAssetsService>()->Initialize();
    // It gets its slots when the game has loaded, so it must be there by then.
    container.Resolve<ContentCheckpointDownloader>();
}

void ContentAssetsInstaller::VisitFields(FieldVisitor& fields) {
    Installer::VisitFields(fields);
    fields.Field("useStaticContentConfiguration", Settings.UseStaticContentConfiguration);
    fields.Field("staticContentConfiguration", static_cast<ContentConfig&>(Settings.StaticContentConfiguration));
}

} // namespace Brindle::ContentAssets
