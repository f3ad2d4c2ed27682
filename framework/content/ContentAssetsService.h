/*
 * Declares the service that the game asks for content. It owns the context manager, while its
 * other collaborators are plain pointers that InjectMembers asks for. An instance is usable once
 * it has been injected, hooked into the content system and initialized, in this order, since its
 * methods don't test the pointers.
 */
#pragma once

#include "framework/content/IContentAssetsService.h"
#include "framework/content/loading/AssetsLoaderContext.h"

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Brindle::ContentAssets {

class ContentAssetsDownloader;
class ContentAssetsEnvironmentManager;
class IContentConfigProvider;
class IResourceLocationTransformer;

class ContentAssetsService : public EngineObject, public IContentAssetsService, public Dependency::IInjectable {
public:
    /// Reads the packaged catalog.
    void Initialize();

    IAssetLoaderContext& GetAssetLoaderContext(const std::string& contextName) override;
    using IAssetsLoader::Instantiate;
    Task<Ref<SceneObject>> Instantiate(ContentKey key, InstantiationParameters parameters,
                                       CancellationToken token) override;
    std::shared_ptr<AssetHandleBase> FindOrCreateHandle(const ContentKey& key, const HandleType& type) override;

    Task<bool> LoadCatalog(CancellationToken cancellationToken) override;
    void ReverseCatalogs() override { _content->ReverseCatalogs(); }
    Task<DownloadResult> DownloadContent(std::string checkpoint, CancellationToken cancellationToken,
                                         std::shared_ptr<IDownloadContentDelegate> del) override;
    Task<DownloadResult> DownloadContent(std::vector<ContentKey> requests, CancellationToken cancellationToken,
                                         std::shared_ptr<IDownloadContentDelegate> del) override;
    Task<> AwaitContentAssetsInSceneLoading(CancellationToken cancellationToken) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    // Binds this object's address into the content system, so the service must live as long as
    // that may call back.
    void HookIntoContentSystem();
    std::string TransformFunc(const std::string& internalId) const;
    void OnDiagnostic(const std::string& error) const;
    void FilterConnectionErrors();

    AppEvents::IAppEvents* _appEvents = nullptr;
    ContentSystem* _content = nullptr;
    IContentConfigProvider* _contentConfigProvider = nullptr;
    ContentAssetsDownloader* _downloader = nullptr;
    ContentAssetsEnvironmentManager* _environmentManager = nullptr;
    // May stay empty. Its order is the order of asking in TransformFunc.
    std::vector<IResourceLocationTransformer*> _locationTransformers;

    // Empty until HookIntoContentSystem, because the manager is built on the injected _content.
    // Asking for a context, an instance or a handle before that would dereference an empty
    // optional.
    std::optional<AssetsLoaderContextManager> _contextManager;
};

} // namespace Brindle::ContentAssets
