/*
 * Turns a session's measurements into one JSON object for reporting. ToJsonObject starts from a
 * copy of the additional data and appends four keys of its own, two of which hold the nested
 * client and device objects built by the helpers. Date, Status and PlayerLevel are not part of the
 * result.
 */
#include "framework/runtime/device/monitoring/SessionData.h"

#include "framework/core/json/JsonToken.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

namespace Brindle::Monitoring {
namespace {

// In these nested lists, a list made up of pairs that start with a string becomes a JSON object,
// so each entry has to keep the key and value form; otherwise the whole list turns into an array.
Json::JsonToken ClientToJson(const SessionData& data) {
    return {
        {"quality_level", data.QualityLevelName},
        {"render_frame_interval", data.RenderFrameInterval},
        {"target_frame_rate", data.TargetFrameRate},
        {"average_frame_rate", data.AverageFrameRate},
        {"median_frame_rate", data.MedianFrameRate},
        {"frame_rate_stability", data.FrameRateStability},
        {"target_frame_rate_stability", data.TargetFrameRateStability},
        {"frame_rate_variability", data.FrameRateVariability},
        {"asset_bundles_cache",
         {{"total_mb", data.TotalAssetBundleCache}, {"avg_used_mb", data.AverageAssetBundleCacheUsage}}},
    };
}

// The screen's own width and height come from Screen, those under "resolution" from the display,
// so the two pairs can differ.
Json::JsonToken DeviceToJson(const SessionData& data) {
    return {
        {"model", data.DeviceModel},
        {"os", data.DeviceOperatingSystem},
        {"screen",
         {{"width", data.DeviceScreenWidth},
          {"height", data.DeviceScreenHeight},
          {"dpi", data.DeviceScreenDpi},
          {"resolution",
           {{"width", data.DeviceScreenResolutionWidth},
            {"height", data.DeviceScreenResolutionHeight},
            {"refresh_rate", data.DeviceScreenResolutionRefreshRate}}}}},
        {"cpu",
         {{"model", data.DeviceCPUModel},
          {"architecture", data.DeviceCPUArchitecture},
          {"cores", data.DeviceCPUCores}}},
        {"gpu",
         {{"model", data.DeviceGPUModel},
          {"type", data.DeviceGPUType},
          {"shader_level", data.DeviceGPUShaderLevel},
          {"supports_instancing", data.DeviceGPUSupportsInstancing}}},
        {"memory",
         {{"total_mb", data.TotalMemory},
          {"min_used_mb", data.MinimumUsedMemory},
          {"avg_used_mb", data.AverageUsedMemory},
          {"max_used_mb", data.MaximumUsedMemory}}},
        {"storage", {{"total_mb", data.TotalStorage}, {"avg_used_mb", data.AverageUsedStorage}}},
        {"battery",
         {{"status", data.BatteryStatus}, {"level", data.BatteryLevel}, {"low_power_mode", data.LowPowerModeEnabled}}},
        {"thermal", {{"status", data.DeviceThermalStatus}}},
    };
}

} // namespace

Json::JsonToken SessionData::ToJsonObject() const {
    // Works on a copy, so the shared data stays unchanged and the method can be called again.
    // Without additional data it starts from an empty object; a JSON null becomes an object at the
    // first key, while an array or a number makes the library throw there.
    Json::JsonToken json = AdditionalData ? *AdditionalData : Json::JsonToken::object();
    const auto add = [&](const char* key, Json::JsonToken value) {
        // A clash is an error instead of a silent overwrite: additional data with a "time" member
        // throws when that key's turn comes.
        if (json.contains(key))
            throw ArgumentException(std::string("The additional data holds a '") + key + "' already.");
        json[key] = std::move(value);
    };
    add("name", Name);
    add("time", ElapsedTimeInSeconds);
    add("client", ClientToJson(*this));
    add("device", DeviceToJson(*this));
    return json;
}

} // namespace Brindle::Monitoring
