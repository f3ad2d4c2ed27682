/*
 * Downloads a set of distinct keys: they are added, their sizes summed, and then one download is
 * started for each key with bytes to fetch. Measuring closes the batch, and downloading measures
 * first if that hasn't happened. A started download sits in the pending list until its
 * continuation removes it, while the coroutine reports progress once a frame until that list is
 * empty. One failed key marks the batch as failed, but the others go on.
 */
#include "framework/content/downloads/DownloadRequestsBatch.h"

#include "framework/core/logging/Log.h"
#include "framework/runtime/platform/TaskExtensions.h"

namespace Brindle::ContentAssets {

void DownloadRequestsBatch::Add(const std::string& key) {
    if (_closed)
        throw InvalidOperationException("Download Request Batch is already closed for requests");
    if (std::ranges::count(_fetchedKeys, key) == 0)
        _fetchedKeys.push_back(key);
}

std::int64_t DownloadRequestsBatch::ComputeRequiredDownloadSize() {
    _closed = true;
    _downloadTotalSize = 0;
    _downloadKeys.clear();
    for (const std::string& key : _fetchedKeys) {
        const auto size = _content->GetDownloadSize(key);
        if (!size) {
            Log::e("The download can't be measured: no catalog has the key '" + key + "'.");
            // Keys measured before this one stay in the list, but a negative total makes
            // `Download` fail before it reads them.
            return _downloadTotalSize = -1;
        }
        _downloadTotalSize += *size;
        if (*size > 0)
            _downloadKeys.push_back({key, *size});
    }
    return _downloadTotalSize;
}

Task<> DownloadRequestsBatch::Download(CancellationToken cancellationToken) {
    // Held in the coroutine's frame, so the batch outlasts the wait even when its caller drops it.
    const auto self = shared_from_this();
    if (!_closed)
        ComputeRequiredDownloadSize();
    if (_downloadTotalSize < 0) {
        _failedToDownload = true;
        DownloadFailed();
        co_return;
    }
    for (const KeySize& request : _downloadKeys)
        Start(request);
    while (!_pendingHandles.empty()) {
        if (cancellationToken.IsCancelled() || !_content)
            throw TaskCancelledException("Download request was cancelled");
        // Finished keys count in full, running ones by what has come: with keys of 10 and 30
        // bytes, the first done and the second at 12, this gives 22 of 40.
        std::int64_t downloaded = _downloadCompleted;
        for (const KeyDownload& pending : _pendingHandles)
            downloaded += _content->DownloadedBytes(pending);
        DownloadProgress(downloaded, _downloadTotalSize);
        co_await UntilNextFrame();
    }
}

void DownloadRequestsBatch::Start(const KeySize& request) {
    try {
        _pendingHandles.push_back(_content->DownloadDependencies(request.Key));
    } catch (const InvalidKeyException&) {
        Log::x(std::current_exception());
        return;
    }
    // List iterators stay valid while other entries come and go, so each continuation can keep its
    // own.
    const auto download = std::prev(_pendingHandles.end());
    download->Result.Then([self = shared_from_this(), download, request](const Task<bool>& result) {
        if (!result.IsCancelled()) // else the services are going
            Guard([&] { self->OnDownloadCompleted(download, request); });
    });
    for (IContentDownloadListener* listener : _downloadListeners)
        listener->OnAssetDownload(request.Key, request.Size);
}

void DownloadRequestsBatch::OnDownloadCompleted(Pending::iterator download, const KeySize& request) {
    const bool hasSucceeded = download->Result.IsCompleted() && download->Result.Result();
    _pendingHandles.erase(download);
    // Added after a failure, too: the count covers the keys that are over, not only what arrived.
    _downloadCompleted += request.Size;
    if (hasSucceeded) {
        for (IContentDownloadListener* listener : _downloadListeners)
            listener->OnAssetDownloadCompleted(request.Key, request.Size);
        DownloadProgress(_downloadCompleted, _downloadTotalSize);
    } else {
        _failedToDownload = true;
        for (IContentDownloadListener* listener : _downloadListeners)
            listener->OnAssetDownloadFailed(request.Key, request.Size);
        DownloadFailed();
    }
}

} // namespace Brindle::ContentAssets
