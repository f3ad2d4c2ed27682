#pragma once

// Brings the content of some keys on the device: measures it, tells the size, asks the player where that is allowed,
// downloads. Any number of downloads may run; each has a batch of its own.

#include "framework/content/ContentKeys.h"
#include "framework/content/IDownloadContentDelegate.h"
#include "framework/content/downloads/DownloadRequestsBatch.h"

namespace Brindle::Alert {
class IAlertViewFactory;
}
namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Hardware {
class INetworkInfo;
}
namespace Brindle::Locale {
class ILocalization;
}

namespace Brindle::ContentAssets {

class IContentConfigProvider;

/// Bind one to have content downloaded at a checkpoint; the start's is "game_loading".
class IContentDownloadRequester {
public:
    virtual ~IContentDownloadRequester() = default;
    virtual std::vector<ContentKey> GetDownloadRequests(const std::string& checkpoint) = 0;
};

class ContentAssetsDownloader : public EngineObject, public Dependency::IInjectable {
public:
    using DownloadDelegate = std::shared_ptr<IDownloadContentDelegate>;

    /// True also when the configuration names none.
    Task<bool> LoadCatalog(std::string catalogPath, CancellationToken cancellationToken);

    // `del` may be none. A restart cancels what hasn't begun to download.
    Task<DownloadResult> DownloadRemoteContent(std::string checkpoint, CancellationToken cancellationToken,
                                               DownloadDelegate del);
    Task<DownloadResult> DownloadRemoteContent(std::vector<ContentKey> requests, CancellationToken cancellationToken,
                                               DownloadDelegate del);

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Initialize();
    void SetupAssetsCache();
    void Cleanup();

    Task<DownloadResult> PerformDownload(std::vector<ContentKey> keys, CancellationToken cancellationToken,
                                         DownloadDelegate del);
    Task<> Announce(std::int64_t size, CancellationToken cancellationToken, CancellationToken restart,
                    DownloadDelegate del);
    Task<int> ShowBlockingDownloadMessage(float sizeInMegabytes, const CancellationToken& cancellationToken);
    Task<DownloadResult> DownloadBlockingRequests(std::shared_ptr<DownloadRequestsBatch> batch,
                                                  CancellationToken cancellationToken, DownloadDelegate del);

    Alert::IAlertViewFactory* _alertViewFactory = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    ContentSystem* _content = nullptr;
    IContentConfigProvider* _contentConfigProvider = nullptr;
    Locale::ILocalization* _localization = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    std::vector<IContentDownloadRequester*> _downloadRequesters;
    std::vector<IContentDownloadListener*> _downloadListeners;

    CancellationSource _untilRestart;
};

} // namespace Brindle::ContentAssets
