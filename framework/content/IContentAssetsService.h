#pragma once

// Content that is asked for by key and need not ship with the program: catalogs name it, servers keep it.
// assets/README.md says how it gets there. Screens show it with the components of `ContentComponents.h`.

#include "framework/content/IDownloadContentDelegate.h"
#include "framework/content/loading/IAssetsLoader.h"

#include <vector>

namespace Brindle::ContentAssets {

/// Its own loads go into a context that is never released.
class IContentAssetsService : public IAssetsLoader {
public:
    /// A new one at each call without a name.
    virtual IAssetLoaderContext& GetAssetLoaderContext(const std::string& contextName) = 0;

    /// Loads the catalog from the server; true also when the game has none there.
    virtual Task<bool> LoadCatalog(CancellationToken cancellationToken) = 0;
    /// Asks the catalogs in the opposite order from now on, so that the one loaded last is the first to answer.
    virtual void ReverseCatalogs() = 0;

    /// Brings what the game needs at a point of its course on the device. `del` may be none.
    virtual Task<DownloadResult> DownloadContent(std::string checkpoint, CancellationToken cancellationToken,
                                                 std::shared_ptr<IDownloadContentDelegate> del) = 0;
    virtual Task<DownloadResult> DownloadContent(std::vector<ContentKey> requests, CancellationToken cancellationToken,
                                                 std::shared_ptr<IDownloadContentDelegate> del) = 0;

    /// Until every `ISceneInitializer` of the scenes is ready. A cancelled token just ends the wait.
    virtual Task<> AwaitContentAssetsInSceneLoading(CancellationToken cancellationToken) = 0;
};

/// A component that a loading scene may wait for.
class ISceneInitializer {
public:
    virtual ~ISceneInitializer() = default;
    virtual bool IsInitialized() const = 0;
};

} // namespace Brindle::ContentAssets
