#pragma once

// The keys of one download: added, measured, then all downloaded at the same time.

#include "framework/content/catalogs/ContentSystem.h"

#include <list>

namespace Brindle::ContentAssets {

/// Every service that is bound as one hears of all downloads. Sizes are bytes, unless they say otherwise.
class IContentDownloadListener {
public:
    virtual ~IContentDownloadListener() = default;

    virtual void OnRequiredDownloadPrompt(float sizeInMegabytes) = 0;
    virtual void OnAssetDownload(const std::string& key, std::int64_t size) = 0;
    virtual void OnAssetDownloadCompleted(const std::string& key, std::int64_t size) = 0;
    virtual void OnAssetDownloadFailed(const std::string& key, std::int64_t size) = 0;
};

/// Made with `make_shared`: it stays until the downloads that it has started are over.
class DownloadRequestsBatch : public std::enable_shared_from_this<DownloadRequestsBatch> {
public:
    DownloadRequestsBatch(ContentSystem& content, std::vector<IContentDownloadListener*> downloadListeners)
        : _content(&content), _downloadListeners(std::move(downloadListeners)) {}

    /// Bytes downloaded, of how many.
    Event<std::int64_t, std::int64_t> DownloadProgress;
    /// For each key that fails.
    Event<> DownloadFailed;

    /// Raises an `InvalidOperationException` once it is measured.
    void Add(const std::string& key);
    /// -1 when a key can't be measured.
    std::int64_t ComputeRequiredDownloadSize();
    /// Cancelling ends the wait; what was started goes on, and the listeners hear of its end.
    Task<> Download(CancellationToken cancellationToken);
    bool Failed() const { return _failedToDownload; }

private:
    struct KeySize {
        std::string Key;
        std::int64_t Size;
    };
    using Pending = std::list<KeyDownload>;

    void Start(const KeySize& request);
    void OnDownloadCompleted(Pending::iterator download, const KeySize& request);

    Ref<ContentSystem> _content;
    std::vector<IContentDownloadListener*> _downloadListeners;
    std::vector<std::string> _fetchedKeys;
    std::vector<KeySize> _downloadKeys;
    Pending _pendingHandles;
    bool _closed = false;
    bool _failedToDownload = false;
    std::int64_t _downloadCompleted = 0;
    std::int64_t _downloadTotalSize = 0;
};

} // namespace Brindle::ContentAssets
