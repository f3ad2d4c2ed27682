#pragma once

#include "framework/content/IDownloadContentDelegate.h"
#include "framework/startup/steps/LoadingOperation.h"

namespace Brindle::GameLoading {

/// Shows on the step how the download goes.
class RemoteContentOperationDelegate : public ContentAssets::IDownloadContentDelegate {
public:
    explicit RemoteContentOperationDelegate(std::shared_ptr<LoadingOperation> operation)
        : _operation(std::move(operation)) {}

    bool AllowInteraction() const override { return true; }
    void OnDownloadStarted(float) override {}
    void OnDownloadPaused() override { _operation->SetWaitingForUserInteraction(true); }
    void OnDownloadResumed() override { _operation->SetWaitingForUserInteraction(false); }
    void OnDownloadProgress(std::int64_t downloadedBytes, std::int64_t totalBytes) override {
        _operation->SetMessage(std::to_string(downloadedBytes) + "/" + std::to_string(totalBytes));
    }
    // What the download's result says, too.
    void OnDownloadFailed() override {}
    void OnDownloadComplete(ContentAssets::DownloadResult) override {}

private:
    std::shared_ptr<LoadingOperation> _operation;
};

} // namespace Brindle::GameLoading
