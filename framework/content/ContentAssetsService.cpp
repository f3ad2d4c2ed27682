/*
 * Joins the content system to the rest of the game: loads go through the context manager,
 * downloads and the remote catalog through the downloader. Injection fills the pointers,
 * HookIntoContentSystem then builds the context manager and sets the callbacks, and Initialize
 * comes last, so that the callbacks are in place when the content system starts. After that, app
 * events decide when the exception handler is set and taken away.
 */
#include "framework/content/ContentAssetsService.h"

#include "framework/content/ContentAssetsEnvironmentManager.h"
#include "framework/content/ContentConfig.h"
#include "framework/content/downloads/ContentAssetsDownloader.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/platform/TaskExtensions.h"

#include "engine/scene/World.h"

namespace Brindle::ContentAssets {
namespace {

constexpr const char* kTag = "ContentAssetsService";

// Rethrows the error to sort it by type, since an exception_ptr can't be asked directly. A
// RemoteProviderException ends in the empty handler, anything else is logged. The error mustn't be
// null.
void LogUnlessConnectionError(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const RemoteProviderException&) {
    } catch (...) {
        Log::x(error);
    }
}

} // namespace

void ContentAssetsService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_content);
    injector.Required(_contentConfigProvider);
    injector.Required(_downloader);
    injector.Required(_environmentManager);
    injector.OptionalList(_locationTransformers);
    // Must run after _content is filled, as the hook dereferences it.
    injector.Initializer<&ContentAssetsService::HookIntoContentSystem>(this);
}

void ContentAssetsService::HookIntoContentSystem() {
    _contextManager.emplace(*_content);
    _content->InternalIdTransformFunc = std::bind_front(&ContentAssetsService::TransformFunc, this);
    _content->OperationFailed.Add(Bind<&ContentAssetsService::OnDiagnostic>(this));
}

void ContentAssetsService::Initialize() {
    // A failed start is only logged; the event handlers are added all the same.
    if (!_content->Initialize())
        Log::e(kTag, "Failed to initialize ContentAssets Service");
    _appEvents->GameWasLoaded().Add(Bind<&ContentAssetsService::FilterConnectionErrors>(this));
    // From a restart until the next load there is no handler; FilterConnectionErrors then decides
    // anew.
    _appEvents->GameWillRestart().Add(Bind(this, [this] { _content->ExceptionHandler = nullptr; }));
}

// The first transformer that gives a value wins, and its result isn't handed to the others, so
// their order counts. When none answers, the id comes back unchanged.
std::string ContentAssetsService::TransformFunc(const std::string& internalId) const {
    for (const IResourceLocationTransformer* transformer : _locationTransformers)
        if (auto transformed = transformer->Handle(internalId))
            return *transformed;
    return internalId;
}

void ContentAssetsService::OnDiagnostic(const std::string& error) const { Log::e(kTag, error); }

// Reads the flag at the moment of the event, so a later change has no effect until the game is
// loaded again.
void ContentAssetsService::FilterConnectionErrors() {
    _content->ExceptionHandler =
        _contentConfigProvider->Config().DisableConnectionErrorLogs ? LogUnlessConnectionError : nullptr;
}

IAssetLoaderContext& ContentAssetsService::GetAssetLoaderContext(const std::string& contextName) {
    return _contextManager->GetOrCreateContext(contextName);
}

Task<Ref<SceneObject>> ContentAssetsService::Instantiate(ContentKey key, InstantiationParameters parameters,
                                                         CancellationToken token) {
    return _contextManager->DefaultManagedContext.Instantiate(std::move(key), std::move(parameters), std::move(token));
}

std::shared_ptr<AssetHandleBase> ContentAssetsService::FindOrCreateHandle(const ContentKey& key,
                                                                          const HandleType& type) {
    return _contextManager->DefaultManagedContext.FindOrCreateHandle(key, type);
}

Task<bool> ContentAssetsService::LoadCatalog(CancellationToken cancellationToken) {
    co_return co_await _downloader->LoadCatalog(_environmentManager->EnvironmentURL(), cancellationToken);
}

Task<DownloadResult> ContentAssetsService::DownloadContent(std::string checkpoint, CancellationToken cancellationToken,
                                                           std::shared_ptr<IDownloadContentDelegate> del) {
    return _downloader->DownloadRemoteContent(std::move(checkpoint), std::move(cancellationToken), std::move(del));
}

Task<DownloadResult> ContentAssetsService::DownloadContent(std::vector<ContentKey> requests,
                                                           CancellationToken cancellationToken,
                                                           std::shared_ptr<IDownloadContentDelegate> del) {
    return _downloader->DownloadRemoteContent(std::move(requests), std::move(cancellationToken), std::move(del));
}

Task<> ContentAssetsService::AwaitContentAssetsInSceneLoading(CancellationToken cancellationToken) {
    const auto found = World::Current().FindComponents<ISceneInitializer>();
    // Holds its own Refs, since the scenes can change while this coroutine is suspended between
    // frames.
    const std::vector<Ref<ISceneInitializer>> initializers(found.begin(), found.end());
    // Waiting for one after the other takes no longer than the slowest. A Ref that turns empty is
    // passed over, and components that appear after the search aren't waited for.
    for (const Ref<ISceneInitializer>& initializer : initializers)
        while (initializer && !initializer->IsInitialized() && !cancellationToken.IsCancelled())
            co_await UntilNextFrame();
}

} // namespace Brindle::ContentAssets
