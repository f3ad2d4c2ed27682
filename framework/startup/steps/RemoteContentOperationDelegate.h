/*
 * Passes the events of a content download on to its loading step and gives the download a token
 * that is cancelled with the run or when the clock runs out. A pause takes the clock out of play
 * and resuming starts a new one.
 */
#pragma once

#include "framework/content/IDownloadContentDelegate.h"
#include "framework/startup/steps/LoadingOperation.h"

#include "engine/base/Task.h"

namespace Brindle::GameLoading {

/// Shows on the step how the download goes, and cancels one that takes too long. The player may take their time.
class RemoteContentOperationDelegate : public ContentAssets::IDownloadContentDelegate {
public:
    RemoteContentOperationDelegate(std::shared_ptr<LoadingOperation> operation, const CancellationToken& run,
                                   double timeout)
        : _operation(std::move(operation)), _cancellation(run), _timeout(timeout) {
        // The time counts from construction, not from OnDownloadStarted.
        StartClock();
    }

    CancellationToken Token() const { return _cancellation.Token(); }

    bool AllowInteraction() const override { return true; }
    void OnDownloadStarted(float) override {}
    void OnDownloadPaused() override {
        _operation->SetWaitingForUserInteraction(true);
        // Without the subscription the old clock may run out and cancel nothing.
        _expiry.Reset();
    }
    void OnDownloadResumed() override {
        _operation->SetWaitingForUserInteraction(false);
        StartClock();
    }
    void OnDownloadProgress(std::int64_t downloadedBytes, std::int64_t totalBytes) override {
        _operation->SetMessage(std::to_string(downloadedBytes) + "/" + std::to_string(totalBytes));
    }
    // What the download's result says, too.
    void OnDownloadFailed() override {}
    void OnDownloadComplete(ContentAssets::DownloadResult) override {}

private:
    void StartClock() {
        // A fresh source gives the full time again: with 90 seconds, a download paused after 60
        // has another 90 once resumed. Progress does not extend it.
        _clock = {};
        _clock.CancelAfter(_timeout);
        _expiry = _clock.Token().Register([this] { _cancellation.Cancel(); });
    }

    std::shared_ptr<LoadingOperation> _operation;
    CancellationSource _cancellation;
    double _timeout;
    CancellationSource _clock;
    // Declared last and so destroyed first, before the _cancellation that its callback uses.
    Subscription _expiry;
};

} // namespace Brindle::GameLoading
