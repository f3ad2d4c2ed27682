/*
 * Measures the content behind a list of keys, asks the player first when the download is large and
 * the delegate allows it, then loads it. Both DownloadRemoteContent overloads lead to
 * PerformDownload, which fills a batch, computes its size, announces it and downloads. The
 * delegate hears the steps on the way and the result at the end. Runs share the token of
 * _untilRestart, which Cleanup cancels at a restart. Injection has to come first, as the injected
 * pointers start out null.
 */
#include "framework/content/downloads/ContentAssetsDownloader.h"

#include "framework/content/ContentConfig.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/ILocalization.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/platform/TaskExtensions.h"
#include "framework/ui/alerts/AlertViewExtensions.h"

namespace Brindle::ContentAssets {
namespace {

const Locale::LocalizedStringData kDownloadRequiredTitleKey{"content.download_required_title", "Content Download"};
const Locale::LocalizedStringData kDownloadRequiredMessageKey{
    "content.download_required_message", "The latest content version ({0} MB) needs to be downloaded. You may want to "
                                         "connect your device to a WiFi network!"};
const Locale::LocalizedStringData kContinueButtonKey{"content.continue_button", "Download"};

} // namespace

void ContentAssetsDownloader::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_alertViewFactory);
    injector.Required(_appEvents);
    injector.Required(_content);
    injector.Required(_contentConfigProvider);
    injector.Required(_localization);
    injector.Required(_networkInfo);
    injector.OptionalList(_downloadRequesters);
    injector.OptionalList(_downloadListeners);
    injector.Initializer<&ContentAssetsDownloader::Initialize>(this);
}

void ContentAssetsDownloader::Initialize() {
    _appEvents->GameWasLoaded().Add(Bind<&ContentAssetsDownloader::SetupAssetsCache>(this));
    _appEvents->GameWillRestart().Add(Bind<&ContentAssetsDownloader::Cleanup>(this));
}

void ContentAssetsDownloader::SetupAssetsCache() {
    constexpr int kForever = 36'500; // files' times don't reach much further back
    // At 86,400 seconds a day the cap of 36,500 days gives 3,153,600,000 seconds, more than a
    // 32-bit int holds, so the product needs the 64-bit days. A configured 100,000 is cut to
    // 36,500.
    const std::int64_t days = std::min(_contentConfigProvider->Config().CacheExpirationDays, kForever);
    _content->RemoveUnusedFor(std::chrono::seconds(days * ContentAssetsConstants::SecondsPerDay));
}

// The fresh source is in place before the old one is cancelled, so a download that begins in
// reaction to the cancelling gets a token that is still live.
void ContentAssetsDownloader::Cleanup() { std::exchange(_untilRestart, {}).Cancel(); }

Task<bool> ContentAssetsDownloader::LoadCatalog(std::string catalogPath, CancellationToken cancellationToken) {
    const std::string& name = _contentConfigProvider->Config().RemoteCatalogName;
    if (name.empty())
        return Task<bool>::FromResult(true);
    return WithCancellation(_content->LoadCatalog(catalogPath + "/" + name), cancellationToken);
}

Task<DownloadResult> ContentAssetsDownloader::DownloadRemoteContent(std::string checkpoint,
                                                                    CancellationToken cancellationToken,
                                                                    DownloadDelegate del) {
    std::vector<ContentKey> keys;
    // A key named by two requesters is in the list twice. If nobody names one, the empty list
    // still goes through the other overload, so the delegate hears of the completion.
    for (IContentDownloadRequester* requester : _downloadRequesters)
        std::ranges::copy(requester->GetDownloadRequests(checkpoint), std::back_inserter(keys));
    co_return co_await DownloadRemoteContent(keys, cancellationToken, del);
}

Task<DownloadResult> ContentAssetsDownloader::DownloadRemoteContent(std::vector<ContentKey> requests,
                                                                    CancellationToken cancellationToken,
                                                                    DownloadDelegate del) {
    DownloadResult result;
    // Only a cancellation becomes a result here. Another exception, such as the one for a null
    // key, goes on to the caller, and the delegate then gets no OnDownloadComplete.
    try {
        result = co_await PerformDownload(requests, cancellationToken, del);
    } catch (const TaskCancelledException&) {
        result = DownloadResult::Cancelled;
    }
    if (del)
        del->OnDownloadComplete(result);
    co_return result;
}

Task<DownloadResult> ContentAssetsDownloader::PerformDownload(std::vector<ContentKey> keys,
                                                              CancellationToken cancellationToken,
                                                              DownloadDelegate del) {
    // Taken before the first wait, since Cleanup replaces the source: a token fetched after a
    // restart would not show that this run is outdated.
    const CancellationToken restart = _untilRestart.Token();
    const auto batch = std::make_shared<DownloadRequestsBatch>(*_content, _downloadListeners);
    for (const ContentKey& key : keys) {
        if (!key)
            throw ArgumentNullException("requests");
        batch->Add(key->RuntimeKey());
    }
    if (!keys.empty()) // who tries again at each failure must not hold up the frame
        co_await UntilNextFrame();

    const std::int64_t size = batch->ComputeRequiredDownloadSize();
    // Comes before the network check, so content that needs no download succeeds offline, and the
    // delegate hears neither a start nor a pause.
    if (size == 0)
        co_return DownloadResult::Succeeded;
    restart.ThrowIfCancelled();
    if (size < 0 || _networkInfo->Connectivity() == Hardware::INetworkInfoStatus::NotReachable)
        co_return DownloadResult::Failed;
    if (del)
        co_await Announce(size, cancellationToken, restart, del);
    restart.ThrowIfCancelled();
    // The restart token isn't passed on, which is how a transfer that has begun outlasts a
    // restart; from here just the caller's token counts.
    co_return co_await DownloadBlockingRequests(batch, cancellationToken, del);
}

Task<> ContentAssetsDownloader::Announce(std::int64_t size, CancellationToken cancellationToken,
                                         CancellationToken restart, DownloadDelegate del) {
    const float sizeInMegabytes = static_cast<float>(size) / ContentAssetsConstants::BytesPerMegabyte;
    del->OnDownloadStarted(sizeInMegabytes);
    const ContentConfig& config = _contentConfigProvider->Config();
    // A size equal to the threshold doesn't ask: with a threshold of 50, 50.0 goes straight on and
    // 50.5 brings the alert.
    if (!del->AllowInteraction() || !config.PromptUserBeforeBlockingDownload ||
        sizeInMegabytes <= config.BlockingDownloadSizeThreshold)
        co_return;

    const CancellationSource prompt(cancellationToken);
    // Declared after prompt and so destroyed before it; the callback holds a reference to prompt
    // and must not outlive it.
    const Subscription closing = restart.Register([&prompt] { prompt.Cancel(); });
    del->OnDownloadPaused();
    // The alert has a single button, so its answer isn't looked at; the wait is only for the alert
    // to close.
    co_await ShowBlockingDownloadMessage(sizeInMegabytes, prompt.Token());
    del->OnDownloadResumed();
}

Task<int> ContentAssetsDownloader::ShowBlockingDownloadMessage(float sizeInMegabytes,
                                                               const CancellationToken& cancellationToken) {
    for (IContentDownloadListener* listener : _downloadListeners)
        listener->OnRequiredDownloadPrompt(sizeInMegabytes);
    const auto text = [this](const Locale::LocalizedStringData& data) {
        return _localization->Get(data.Key, data.DefaultText);
    };
    auto alert = Alert::AlertViewFactoryExtension::Create(
        *_alertViewFactory, text(kDownloadRequiredTitleKey),
        Format(text(kDownloadRequiredMessageKey), Format("{0:F2}", sizeInMegabytes)));
    alert->SetButtons({text(kContinueButtonKey)});
    return Alert::AlertViewExtensions::ShowAsync(std::move(alert), cancellationToken);
}

Task<DownloadResult> ContentAssetsDownloader::DownloadBlockingRequests(std::shared_ptr<DownloadRequestsBatch> batch,
                                                                       CancellationToken cancellationToken,
                                                                       DownloadDelegate del) {
    // The handlers keep del as a raw pointer. These locals are destroyed before the parameter del,
    // which keeps the object alive for as long as they are subscribed.
    Subscription progress, failures;
    if (del) {
        progress = batch->DownloadProgress.Subscribe(Bind<&IDownloadContentDelegate::OnDownloadProgress>(del.get()));
        failures = batch->DownloadFailed.Subscribe(Bind<&IDownloadContentDelegate::OnDownloadFailed>(del.get()));
    }
    co_await batch->Download(cancellationToken);
    co_return batch->Failed() ? DownloadResult::Failed : DownloadResult::Succeeded;
}

} // namespace Brindle::ContentAssets
