/*
 * Two listeners that receive download callbacks and hold the services to report them with. One is
 * told of single assets, with sizes in bytes, and of the prompt, whose size is in megabytes; the
 * other is told of whole checkpoints, in megabytes throughout. Their service pointers start out
 * null, so injection has to run before the first callback that uses them.
 */
#pragma once

// Downloads as analytics events.

#include "framework/content/downloads/DownloadRequestsBatch.h"
#include "framework/content/downloads/IContentCheckpointDownloader.h"
#include "framework/runtime/device/monitoring/Stopwatch.h"

namespace Brindle::Hardware {
class INetworkInfo;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Brindle::ContentAssets {

class ContentDownloadTracker : public Object, public IContentDownloadListener, public Dependency::IInjectable {
public:
    void OnRequiredDownloadPrompt(float sizeInMegabytes) override;
    void OnAssetDownload(const std::string& key, std::int64_t size) override;
    void OnAssetDownloadCompleted(const std::string& key, std::int64_t size) override;
    void OnAssetDownloadFailed(const std::string& key, std::int64_t size) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void TrackAsset(const char* eventName, const std::string& key, std::int64_t size);

    ServerEvents::IEventTracker* _eventTracker = nullptr;
};

class ContentCheckpointTracker : public Object, public IContentCheckpointListener, public Dependency::IInjectable {
public:
    void OnCheckpointPreDownloadStarted(const std::string& checkpointName, float size) override;
    void OnCheckpointPreDownloadCompleted(const std::string& checkpointName, float size) override;
    void OnCheckpointPreDownloadFailed(const std::string& checkpointName, float size) override;
    // The interface declares this as pure virtual, so the class needs a body to be created at all,
    // though an update isn't reported.
    void OnCheckpointsUpdated() override {}

    void InjectMembers(Dependency::Injector& injector) override;

private:
    Json::JsonToken Describe(const std::string& checkpointName, float size) const;
    void TrackEnd(const char* eventName, const std::string& checkpointName, float size);

    ServerEvents::IEventTracker* _eventTracker = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    // Keyed by checkpoint name, so downloads that overlap can each have a time of their own.
    std::map<std::string, Monitoring::Stopwatch> _preDownloadTimers;
};

} // namespace Brindle::ContentAssets
