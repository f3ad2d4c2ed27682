#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"

#include <cstdint>

namespace Brindle::ContentAssets {

enum class DownloadResult { Succeeded, Failed, Cancelled, Updating };
ENUM_NAMES(DownloadResult, Succeeded, Failed, Cancelled, Updating)

/// Follows one download.
class IDownloadContentDelegate {
public:
    virtual ~IDownloadContentDelegate() = default;

    /// Whether the player may be asked before it starts.
    virtual bool AllowInteraction() const = 0;
    virtual void OnDownloadStarted(float sizeInMegabytes) = 0;
    /// The download waits for the player, who has agreed when it is resumed.
    virtual void OnDownloadPaused() = 0;
    virtual void OnDownloadResumed() = 0;
    virtual void OnDownloadProgress(std::int64_t downloadedBytes, std::int64_t totalBytes) = 0;
    /// A part of it could not be had.
    virtual void OnDownloadFailed() = 0;
    virtual void OnDownloadComplete(DownloadResult result) = 0;
};

} // namespace Brindle::ContentAssets
