/*
 * Turns download callbacks into tracked events. ContentDownloadTracker passes on the figures it is
 * given and keeps nothing between calls. ContentCheckpointTracker starts a timer under the
 * checkpoint's name at the start and takes it out at the end, so an end event carries the time in
 * between.
 */
#include "framework/content/downloads/ContentTrackers.h"

#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/INetworkInfo.h"

#include <nlohmann/json.hpp>

namespace Brindle::ContentAssets {

using ServerEvents::TrackOptions;

void ContentDownloadTracker::InjectMembers(Dependency::Injector& injector) { injector.Required(_eventTracker); }

void ContentDownloadTracker::OnRequiredDownloadPrompt(float sizeInMegabytes) {
    _eventTracker->Track("content.required_download_popup_shown", {{"required_download_size", sizeInMegabytes}},
                         TrackOptions::System);
}

void ContentDownloadTracker::OnAssetDownload(const std::string& key, std::int64_t size) {
    TrackAsset("content.download_started", key, size);
}

void ContentDownloadTracker::OnAssetDownloadCompleted(const std::string& key, std::int64_t size) {
    TrackAsset("content.download_completed", key, size);
}

void ContentDownloadTracker::OnAssetDownloadFailed(const std::string& key, std::int64_t size) {
    TrackAsset("content.download_failed", key, size);
}

void ContentDownloadTracker::TrackAsset(const char* eventName, const std::string& key, std::int64_t size) {
    _eventTracker->Track(eventName, {{"asset_key", key}, {"asset_size", size}}, TrackOptions::System);
}

void ContentCheckpointTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_eventTracker);
    injector.Required(_networkInfo);
}

// A second start replaces the timer, so the time counts from the latest one: starts at 0 s and 100
// s with the end at 130 s give 30.
void ContentCheckpointTracker::OnCheckpointPreDownloadStarted(const std::string& checkpointName, float size) {
    (_preDownloadTimers[checkpointName] = {}).Start();
    _eventTracker->Track("content.predownload_started", {{"content", Describe(checkpointName, size)}},
                         TrackOptions::System);
}

void ContentCheckpointTracker::OnCheckpointPreDownloadCompleted(const std::string& checkpointName, float size) {
    TrackEnd("content.predownload_completed", checkpointName, size);
}

void ContentCheckpointTracker::OnCheckpointPreDownloadFailed(const std::string& checkpointName, float size) {
    TrackEnd("content.predownload_failed", checkpointName, size);
}

// The connection is read at the moment of the event, so the start and the end of one download can
// name different ones.
Json::JsonToken ContentCheckpointTracker::Describe(const std::string& checkpointName, float size) const {
    return {{"checkpoint", checkpointName},
            {"download_size_mb", size},
            {"connection_type", EnumName(_networkInfo->Connectivity())}};
}

void ContentCheckpointTracker::TrackEnd(const char* eventName, const std::string& checkpointName, float size) {
    // The timer leaves the map as it is read: a second end without a new start finds none and
    // isn't tracked.
    const auto timer = _preDownloadTimers.extract(checkpointName);
    if (!timer) // all was there already
        return;
    Json::JsonToken content = Describe(checkpointName, size);
    // The cast drops the fraction: 12.9 seconds are tracked as 12.
    content["time_sec"] = static_cast<std::int64_t>(timer.mapped().ElapsedSeconds());
    _eventTracker->Track(eventName, {{"content", content}}, TrackOptions::System);
}

} // namespace Brindle::ContentAssets
