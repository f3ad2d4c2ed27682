#pragma once

#include "framework/content/IDownloadContentDelegate.h"

#include "engine/base/Task.h"

#include <memory>
#include <string>

namespace Brindle::ContentAssets {

/// Content that does not ship with the program: catalogs name it, servers keep it.
class IContentAssetsService {
public:
    virtual ~IContentAssetsService() = default;

    /// Loads the catalog from the server; true also when the game has none there.
    virtual Task<bool> LoadCatalog(CancellationToken cancellationToken) = 0;
    /// Asks the catalogs in the opposite order from now on, so that the one loaded last is the first to answer.
    virtual void ReverseCatalogs() = 0;
    /// Brings what the game needs at a point of its course on the device.
    virtual Task<DownloadResult> DownloadContent(std::string checkpoint, CancellationToken cancellationToken,
                                                 std::shared_ptr<IDownloadContentDelegate> del) = 0;
};

} // namespace Brindle::ContentAssets
