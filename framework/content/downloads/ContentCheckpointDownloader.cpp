/*
 * Downloads checkpoints in the background, a few at a time, and runs those the player waits for. A
 * request goes from AddPreDownloadToQueue into _downloadQueue, StartNextIn moves it into a free
 * slot, and RunPreDownload loads it, frees the slot and starts the next.
 * DownloadBlockingCheckpoint first sends running requests back to the queue and serves the queue
 * again at its end. Outcomes are kept by checkpoint name in _downloadsCompleted and
 * _downloadsFailed. Listeners and resumed coroutines can change this state between two steps, so
 * the order of the lines matters.
 */
#include "framework/content/downloads/ContentCheckpointDownloader.h"

#include "framework/content/ContentConfig.h"
#include "framework/content/IContentAssetsService.h"
#include "framework/content/catalogs/ContentSystem.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/platform/TaskExtensions.h"

namespace Brindle::ContentAssets {
namespace {

/// Listeners may come and go meanwhile, and the error of one leaves no slot taken.
template <class Listener, class Call, class... Args>
void Tell(const std::vector<Listener*>& listeners, Call call, Args&&... args) {
    // Loops over a copy, so the list may change during a call, and looks into the live list before
    // each one: a listener removed meanwhile is skipped, one added waits for the next event. The
    // arguments aren't forwarded, as they are used repeatedly.
    for (Listener* listener : std::vector(listeners))
        if (listener && std::ranges::count(listeners, listener) > 0)
            Guard([&] { (listener->*call)(args...); });
}

// Takes out one entry: a listener added twice has to be removed twice, and one that isn't there is
// no error.
template <class Listener>
void RemoveFirst(std::vector<Listener*>& listeners, Listener* listener) {
    if (const auto found = std::ranges::find(listeners, listener); found != listeners.end())
        listeners.erase(found);
}

} // namespace

// One request with its state and its own listeners. The caller shares it, and can still read the
// state after the downloader has let go of it.
class ContentCheckpointDownloader::PreDownloadRequestHandle : public IPreDownloadRequestHandle {
public:
    explicit PreDownloadRequestHandle(CheckpointDownloadRequest request) : _checkpointRequest(std::move(request)) {}

    const std::string& Name() const { return _checkpointRequest.Checkpoint; }
    PreDownloadState State() const override { return _preDownloadState; }
    const CheckpointDownloadRequest& CheckpointRequest() const override { return _checkpointRequest; }
    void AddListener(IPreDownloadRequestListener* listener) override { _listeners.push_back(listener); }
    void RemoveListener(IPreDownloadRequestListener* listener) override { RemoveFirst(_listeners, listener); }

    void SetState(PreDownloadState state) {
        const PreDownloadState before = std::exchange(_preDownloadState, state);
        // A request that goes Started, Paused, Started tells its listeners of the first Started
        // alone; Scheduled and Paused are not told at all.
        if (state == PreDownloadState::Started && before != PreDownloadState::Paused)
            Tell(_listeners, &IPreDownloadRequestListener::OnCheckpointPreDownloadStarted, *this);
        else if (state == PreDownloadState::Completed)
            Tell(_listeners, &IPreDownloadRequestListener::OnCheckpointPreDownloadCompleted, *this);
        else if (state == PreDownloadState::Failed)
            Tell(_listeners, &IPreDownloadRequestListener::OnCheckpointPreDownloadFailed, *this);
    }

private:
    CheckpointDownloadRequest _checkpointRequest;
    PreDownloadState _preDownloadState = PreDownloadState::NotScheduled;
    std::vector<IPreDownloadRequestListener*> _listeners;
};

/// Never asks the player, and says nothing of a download that was stopped.
class ContentCheckpointDownloader::PreDownloadOperationDelegate : public IDownloadContentDelegate {
public:
    PreDownloadOperationDelegate(ContentCheckpointDownloader& downloader, std::string checkpointName,
                                 CancellationToken token)
        : _downloader(&downloader), _checkpointName(std::move(checkpointName)), _token(std::move(token)) {}

    bool AllowInteraction() const override { return false; }
    void OnDownloadStarted(float sizeInMegabytes) override {
        Report(&IContentCheckpointListener::OnCheckpointPreDownloadStarted, sizeInMegabytes);
    }
    void OnDownloadPaused() override {}
    void OnDownloadResumed() override {}
    void OnDownloadProgress(std::int64_t downloadedBytes, std::int64_t) override {
        // Keeps the latest progress for the report at the end; it stays 0 when no progress came.
        _downloadedAmount = static_cast<float>(downloadedBytes) / ContentAssetsConstants::BytesPerMegabyte;
    }
    void OnDownloadFailed() override {}
    void OnDownloadComplete(DownloadResult result) override {
        if (result == DownloadResult::Succeeded)
            Report(&IContentCheckpointListener::OnCheckpointPreDownloadCompleted, _downloadedAmount);
        else if (result == DownloadResult::Failed)
            Report(&IContentCheckpointListener::OnCheckpointPreDownloadFailed, _downloadedAmount);
    }

private:
    // The delegate may still be called after StopDownloadsFrom has cancelled its token; the check
    // keeps such late calls from the listeners.
    void Report(void (IContentCheckpointListener::*call)(const std::string&, float), float size) const {
        if (_downloader && !_token.IsCancelled())
            Tell(_downloader->_checkpointListeners, call, _checkpointName, size);
    }

    Ref<ContentCheckpointDownloader> _downloader;
    std::string _checkpointName;
    CancellationToken _token;
    float _downloadedAmount = 0;
};

void ContentCheckpointDownloader::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_content);
    injector.Required(_contentAssetsService);
    injector.Required(_contentConfigProvider);
    injector.Optional(_keyPreprocessor);
    injector.OptionalList(_checkpointListeners);
    injector.OptionalList(_listeners);
    injector.Initializer<&ContentCheckpointDownloader::Initialize>(this);
}

void ContentCheckpointDownloader::Initialize() {
    _appEvents->GameWasLoaded().Add(Bind<&ContentCheckpointDownloader::InitDownloadSlots>(this));
    _appEvents->GameWillRestart().Add(Bind<&ContentCheckpointDownloader::StopDownloadsInProgress>(this));
}

void ContentCheckpointDownloader::AddListener(IContentCheckpointListener* listener) {
    _checkpointListeners.push_back(listener);
}

void ContentCheckpointDownloader::RemoveListener(IContentCheckpointListener* listener) {
    RemoveFirst(_checkpointListeners, listener);
}

// What is where -------------------------------------------------------------------------------------------------------

bool ContentCheckpointDownloader::IsDownloadCompleted(const std::string& checkpointName) const {
    return _downloadsCompleted.contains(checkpointName);
}

bool ContentCheckpointDownloader::IsDownloadFailed(const std::string& checkpointName) const {
    return _downloadsFailed.contains(checkpointName);
}

// The queue and the slots are asked first, as they are more recent than the sets: a failed
// checkpoint queued again is Scheduled, though its name stays in _downloadsFailed until
// StartNextIn erases it.
PreDownloadState ContentCheckpointDownloader::GetDownloadStatus(const std::string& checkpointName) const {
    if (const Handle managed = FindManagedRequest(checkpointName))
        return managed->State();
    if (IsDownloadCompleted(checkpointName))
        return PreDownloadState::Completed;
    return IsDownloadFailed(checkpointName) ? PreDownloadState::Failed : PreDownloadState::NotScheduled;
}

ContentCheckpointDownloader::Handle ContentCheckpointDownloader::FindInProgress(const std::string& name) const {
    for (const Slot& slot : _downloadsInProgress)
        if (slot.Request && slot.Request->Name() == name)
            return slot.Request;
    return nullptr;
}

ContentCheckpointDownloader::Handle ContentCheckpointDownloader::FindManagedRequest(const std::string& name) const {
    const auto queued = std::ranges::find(_downloadQueue, name, &PreDownloadRequestHandle::Name);
    return queued != _downloadQueue.end() ? *queued : FindInProgress(name);
}

// In the background ---------------------------------------------------------------------------------------------------

void ContentCheckpointDownloader::InitDownloadSlots() {
    // What was started while the game loaded again keeps its slot.
    const auto count = static_cast<size_t>(std::max(_contentConfigProvider->Config().MaxBackgroundDownloadSlots, 0));
    // Has to precede resize, which would otherwise drop a running request without cancelling it.
    // Going from 3 slots to 2 sends the request in the third back to the queue. With a count of 0,
    // which a negative setting also gives, nothing runs in the background.
    StopDownloadsFrom(count);
    _downloadsInProgress.resize(count);
}

void ContentCheckpointDownloader::StopDownloadsFrom(size_t firstSlot) {
    for (size_t i = firstSlot; i < _downloadsInProgress.size(); ++i) {
        // The slot is emptied before the cancelling, so whatever Cancel wakes finds it free.
        // RunPreDownload then sees its cancelled token and leaves the slots alone.
        const Slot stopped = std::exchange(_downloadsInProgress[i], {});
        if (!stopped.Request)
            continue;
        stopped.Request->SetState(PreDownloadState::Paused);
        // With A in slot 0, B in slot 1 and C waiting, the queue becomes B, A, C: stopped requests
        // go ahead of waiting ones.
        _downloadQueue.push_front(stopped.Request);
        stopped.Cancellation.Cancel();
    }
}

std::shared_ptr<IPreDownloadRequestHandle>
ContentCheckpointDownloader::AddPreDownloadToQueue(CheckpointDownloadRequest checkpointRequest) {
    Tell(_listeners, &ICheckpointRegisterListener::OnPreDownloadRegistered, checkpointRequest);
    // One name has one live request: a second call gets the first handle, and the keys it brought
    // are dropped.
    if (const Handle managed = FindManagedRequest(checkpointRequest.Checkpoint))
        return managed;

    const bool isCompleted = IsDownloadCompleted(checkpointRequest.Checkpoint);
    if (!isCompleted && _keyPreprocessor)
        for (ContentKey& key : checkpointRequest.Requests)
            _keyPreprocessor->Preprocess(key);
    const auto handle = std::make_shared<PreDownloadRequestHandle>(std::move(checkpointRequest));
    // The new handle has no listeners yet, so nobody is told of an immediate Completed; the caller
    // has to read State().
    handle->SetState(isCompleted ? PreDownloadState::Completed : PreDownloadState::Scheduled);
    if (!isCompleted) {
        _downloadQueue.push_back(handle);
        ConsumeQueue();
    }
    return handle;
}

void ContentCheckpointDownloader::ConsumeQueue() {
    for (size_t slot = 0; slot < _downloadsInProgress.size(); ++slot)
        StartNextIn(slot);
}

void ContentCheckpointDownloader::StartNextIn(size_t slot) {
    // RunPreDownload relies on this check: the listeners it calls before may have filled the slot
    // already through AddPreDownloadToQueue.
    if (_downloadQueue.empty() || slot >= _downloadsInProgress.size() || _downloadsInProgress[slot].Request)
        return;
    const Handle request = _downloadQueue.front();
    _downloadQueue.pop_front();
    _downloadsFailed.erase(request->Name());
    // The slot is taken before RunPreDownload tells any listener, so a call from one of them can't
    // start a second request in it.
    _downloadsInProgress[slot].Request = request;
    RunPreDownload(request, slot, _downloadsInProgress[slot].Cancellation.Token()).Forget();
}

Task<> ContentCheckpointDownloader::RunPreDownload(Handle request, size_t slot, CancellationToken token) {
    request->SetState(PreDownloadState::Started);
    // A resumed request gets a new delegate, so checkpoint listeners may hear of its start again,
    // unlike the listeners of the handle.
    const auto del = std::make_shared<PreDownloadOperationDelegate>(*this, request->Name(), token);
    DownloadResult result = DownloadResult::Failed;
    try {
        result = co_await _contentAssetsService->DownloadContent(request->CheckpointRequest().Requests, token, del);
    } catch (const TaskCancelledException&) {
        throw; // the services are going
    } catch (...) {
        // The exception may have kept the delegate from hearing the end, so it is told here;
        // result is still Failed, as the assignment wasn't reached.
        Log::x(std::current_exception());
        del->OnDownloadComplete(result);
    }
    if (token.IsCancelled()) // stopped: the slot is somebody else's by now
        co_return;

    // The slot and the sets are settled before SetState calls the listeners, so one that asks for
    // the status or queues a request sees the finished state.
    _downloadsInProgress[slot] = {};
    if (result == DownloadResult::Succeeded)
        _downloadsCompleted.emplace(request->Name(), request->CheckpointRequest());
    else
        _downloadsFailed.insert(request->Name());
    request->SetState(result == DownloadResult::Succeeded ? PreDownloadState::Completed : PreDownloadState::Failed);
    StartNextIn(slot);
    Tell(_checkpointListeners, &IContentCheckpointListener::OnCheckpointsUpdated);
}

Task<> ContentCheckpointDownloader::CleanPreDownloadCache(std::string checkpoint) {
    if (!IsDownloadCompleted(checkpoint) || FindInProgress(checkpoint) ||
        _blockingDownloadsRunning.contains(checkpoint))
        co_return;
    // A copy, as the entry could be gone while the cleaning waits. The entry is erased last, so
    // after an exception the checkpoint still counts as completed and can be cleaned again.
    const std::vector<ContentKey> keys = _downloadsCompleted.at(checkpoint).Requests;
    for (const ContentKey& key : keys)
        co_await _content->ClearDependencyCache(key->RuntimeKey());
    _downloadsCompleted.erase(checkpoint);
}

// While the player waits ----------------------------------------------------------------------------------------------

Task<DownloadResult> ContentCheckpointDownloader::DownloadBlockingCheckpoint(
    CheckpointDownloadRequest checkpoint, std::shared_ptr<IDownloadOperationDelegate> downloadOperationDelegate,
    CancellationToken cancellationToken) {
    if (!downloadOperationDelegate)
        throw ArgumentNullException("downloadOperationDelegate");
    // The iterator marks this call's own entry: when the same checkpoint runs twice at once, the
    // first to end erases one, and the other still keeps CleanPreDownloadCache off.
    const auto running = _blockingDownloadsRunning.insert(checkpoint.Checkpoint);
    StopDownloadsInProgress();

    DownloadResult result = DownloadResult::Failed;
    std::exception_ptr error;
    // The exception is held back so that the entry is erased and the queue served after a failure
    // too; otherwise the stopped requests would stay paused.
    try {
        result = co_await DownloadUntilGivenUp(checkpoint, downloadOperationDelegate, cancellationToken);
    } catch (...) {
        error = std::current_exception();
    }
    _blockingDownloadsRunning.erase(running);
    ConsumeQueue();
    if (error)
        std::rethrow_exception(error);
    co_return result;
}

Task<DownloadResult> ContentCheckpointDownloader::DownloadUntilGivenUp(CheckpointDownloadRequest checkpoint,
                                                                       std::shared_ptr<IDownloadOperationDelegate> del,
                                                                       CancellationToken cancellationToken) {
    DownloadResult result = DownloadResult::Failed;
    while (!cancellationToken.IsCancelled()) {
        del->InitDownload();
        result = co_await _contentAssetsService->DownloadContent(checkpoint.Requests, cancellationToken, del);
        if (result == DownloadResult::Succeeded)
            break;
        // Updating isn't put to the player: the next round comes a frame later, and that wait
        // keeps the loop from spinning.
        if (result == DownloadResult::Updating) {
            co_await UntilNextFrame();
            continue;
        }
        const bool triesAgain = co_await del->WaitForRetry();
        if (!triesAgain)
            break;
    }
    if (result != DownloadResult::Succeeded)
        co_return result;

    // A finished download counts only once the delegate accepts it; a refusal is noted and
    // returned as Failed, although the content was loaded.
    const bool isAccepted = co_await del->WaitOperationCompleted();
    if (isAccepted)
        _downloadsCompleted.emplace(checkpoint.Checkpoint, checkpoint);
    else
        _downloadsFailed.insert(checkpoint.Checkpoint);
    co_return isAccepted ? DownloadResult::Succeeded : DownloadResult::Failed;
}

} // namespace Brindle::ContentAssets
