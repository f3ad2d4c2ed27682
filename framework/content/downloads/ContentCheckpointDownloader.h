/*
 * Schedules checkpoint downloads over a limited number of slots, with a way to load one checkpoint
 * while the player waits. Handles are shared with the callers, while services and listeners are
 * plain pointers the class doesn't own. No lock guards the members, so calls and resumed tasks
 * belong on one thread.
 */
#pragma once

#include "framework/content/downloads/IContentCheckpointDownloader.h"
#include "framework/dependency/IInjectable.h"

#include <deque>
#include <map>
#include <set>

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Brindle::ContentAssets {

class ContentSystem;
class IContentAssetsService;
class IContentConfigProvider;

class ContentCheckpointDownloader : public EngineObject,
                                    public IContentCheckpointDownloader,
                                    public Dependency::IInjectable {
public:
    bool IsDownloadCompleted(const std::string& checkpointName) const override;
    bool IsDownloadFailed(const std::string& checkpointName) const override;
    PreDownloadState GetDownloadStatus(const std::string& checkpointName) const override;

    std::shared_ptr<IPreDownloadRequestHandle>
    AddPreDownloadToQueue(CheckpointDownloadRequest checkpointRequest) override;
    Task<DownloadResult>
    DownloadBlockingCheckpoint(CheckpointDownloadRequest checkpoint,
                               std::shared_ptr<IDownloadOperationDelegate> downloadOperationDelegate,
                               CancellationToken cancellationToken) override;
    Task<> CleanPreDownloadCache(std::string checkpoint) override;

    void AddListener(IContentCheckpointListener* listener) override;
    void RemoveListener(IContentCheckpointListener* listener) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    class PreDownloadRequestHandle;
    class PreDownloadOperationDelegate;
    using Handle = std::shared_ptr<PreDownloadRequestHandle>;

    // Request and source are replaced together, so cancelling one run doesn't touch the next one
    // in the same slot.
    struct Slot {
        /// None while the slot is empty.
        Handle Request;
        CancellationSource Cancellation;
    };

    void Initialize();
    void InitDownloadSlots();
    void StopDownloadsInProgress() { StopDownloadsFrom(0); }
    void StopDownloadsFrom(size_t firstSlot);

    void ConsumeQueue();
    void StartNextIn(size_t slot);
    Task<> RunPreDownload(Handle request, size_t slot, CancellationToken token);
    Task<DownloadResult> DownloadUntilGivenUp(CheckpointDownloadRequest checkpoint,
                                              std::shared_ptr<IDownloadOperationDelegate> del,
                                              CancellationToken cancellationToken);

    Handle FindInProgress(const std::string& name) const;
    Handle FindManagedRequest(const std::string& name) const;

    AppEvents::IAppEvents* _appEvents = nullptr;
    ContentSystem* _content = nullptr;
    IContentAssetsService* _contentAssetsService = nullptr;
    IContentConfigProvider* _contentConfigProvider = nullptr;
    IKeyPreprocessor* _keyPreprocessor = nullptr;
    std::vector<IContentCheckpointListener*> _checkpointListeners;
    // Filled by injection alone; AddListener and RemoveListener work on _checkpointListeners.
    std::vector<ICheckpointRegisterListener*> _listeners;

    // New requests join at the back, stopped ones at the front. A handle leaves the queue before
    // it enters a slot and the slot before it returns, so it is never in both.
    std::deque<Handle> _downloadQueue;
    // Empty until the game was loaded; before that, requests just wait in the queue.
    std::vector<Slot> _downloadsInProgress;
    std::multiset<std::string> _blockingDownloadsRunning;
    // Holds the whole request, as CleanPreDownloadCache needs the keys again.
    std::map<std::string, CheckpointDownloadRequest> _downloadsCompleted;
    std::set<std::string> _downloadsFailed;
};

} // namespace Brindle::ContentAssets
