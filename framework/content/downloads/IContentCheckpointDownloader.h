#pragma once

// Content ahead of need, in the background:
//
//     _checkpoints->AddPreDownloadToQueue({"winter_event", {KeyOf("winter_art")}});
//     ...
//     if (!_checkpoints->IsDownloadCompleted("winter_event"))
//         co_await _checkpoints->DownloadBlockingCheckpoint({"winter_event", {KeyOf("winter_art")}}, popup, token);

#include "framework/content/ContentKeys.h"
#include "framework/content/IDownloadContentDelegate.h"

#include "engine/base/Task.h"

#include <vector>

namespace Brindle::ContentAssets {

enum class PreDownloadState { NotScheduled, Scheduled, Started, Paused, Failed, Completed };
ENUM_NAMES(PreDownloadState, NotScheduled, Scheduled, Started, Paused, Failed, Completed)

struct CheckpointDownloadRequest {
    /// Tells requests apart.
    std::string Checkpoint;
    std::vector<ContentKey> Requests;

    /// For references in a configuration.
    const std::string& GetId() const { return Checkpoint; }
};

class IPreDownloadRequestHandle;

class IPreDownloadRequestListener {
public:
    virtual ~IPreDownloadRequestListener() = default;

    /// Not again after a pause.
    virtual void OnCheckpointPreDownloadStarted(IPreDownloadRequestHandle& handle) = 0;
    virtual void OnCheckpointPreDownloadCompleted(IPreDownloadRequestHandle& handle) = 0;
    virtual void OnCheckpointPreDownloadFailed(IPreDownloadRequestHandle& handle) = 0;
};

class IPreDownloadRequestHandle {
public:
    virtual ~IPreDownloadRequestHandle() = default;

    virtual PreDownloadState State() const = 0;
    virtual const CheckpointDownloadRequest& CheckpointRequest() const = 0;
    /// Whoever adds a listener removes it before it goes.
    virtual void AddListener(IPreDownloadRequestListener* listener) = 0;
    virtual void RemoveListener(IPreDownloadRequestListener* listener) = 0;
};

/// Hears of every background download. Sizes are megabytes: all of it at the start, what has come at the end.
class IContentCheckpointListener {
public:
    virtual ~IContentCheckpointListener() = default;

    virtual void OnCheckpointPreDownloadStarted(const std::string& checkpointName, float size) = 0;
    virtual void OnCheckpointPreDownloadCompleted(const std::string& checkpointName, float size) = 0;
    virtual void OnCheckpointPreDownloadFailed(const std::string& checkpointName, float size) = 0;
    virtual void OnCheckpointsUpdated() = 0;
};

class ICheckpointRegisterListener {
public:
    virtual ~ICheckpointRegisterListener() = default;
    virtual void OnPreDownloadRegistered(const CheckpointDownloadRequest& requests) = 0;
};

/// When one is bound, it may replace each key that is queued.
class IKeyPreprocessor {
public:
    virtual ~IKeyPreprocessor() = default;
    virtual void Preprocess(ContentKey& key) = 0;
};

/// Leads a download that the player waits for.
class IDownloadOperationDelegate : public IDownloadContentDelegate {
public:
    /// Before each attempt.
    virtual void InitDownload() = 0;
    /// Whether the finished download is accepted.
    virtual Task<bool> WaitOperationCompleted() = 0;
    /// Whether to try again.
    virtual Task<bool> WaitForRetry() = 0;
};

class IContentCheckpointDownloader {
public:
    virtual ~IContentCheckpointDownloader() = default;

    virtual bool IsDownloadCompleted(const std::string& checkpointName) const = 0;
    virtual bool IsDownloadFailed(const std::string& checkpointName) const = 0;
    virtual PreDownloadState GetDownloadStatus(const std::string& checkpointName) const = 0;

    /// The handle of a checkpoint that is queued or runs is given again. Nothing starts before the game has loaded, and
    /// what waits from before, or was paused by a restart, starts with the next new checkpoint.
    virtual std::shared_ptr<IPreDownloadRequestHandle>
    AddPreDownloadToQueue(CheckpointDownloadRequest checkpointRequest) = 0;
    /// The background downloads pause meanwhile.
    virtual Task<DownloadResult>
    DownloadBlockingCheckpoint(CheckpointDownloadRequest checkpoint,
                               std::shared_ptr<IDownloadOperationDelegate> downloadOperationDelegate,
                               CancellationToken cancellationToken) = 0;
    /// Takes a completed checkpoint's content off the device.
    virtual Task<> CleanPreDownloadCache(std::string checkpoint) = 0;

    virtual void AddListener(IContentCheckpointListener* listener) = 0;
    virtual void RemoveListener(IContentCheckpointListener* listener) = 0;
};

} // namespace Brindle::ContentAssets
