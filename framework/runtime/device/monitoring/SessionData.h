#pragma once

#include "framework/core/utils/DateTime.h"

#include <nlohmann/json_fwd.hpp>

#include <memory>
#include <string>

namespace Brindle::Monitoring {

enum class SessionStatus { Waiting, Started, Finished };

/// What a session measured, and on which device. Sizes are in MB.
struct SessionData {
    std::string Name;
    /// An object whose members go along with the measurements.
    std::shared_ptr<const nlohmann::ordered_json> AdditionalData;
    DateTime Date;
    SessionStatus Status = SessionStatus::Waiting;
    int PlayerLevel = 0;
    double ElapsedTimeInSeconds = 0;

    int TargetFrameRate = 0;
    int AverageFrameRate = 0;
    int MedianFrameRate = 0;
    float FrameRateStability = 0;
    float TargetFrameRateStability = 0;
    double FrameRateVariability = 0;
    int RenderFrameInterval = 1;
    std::string QualityLevelName;

    std::string DeviceModel;
    std::string DeviceOperatingSystem;
    std::string DeviceCPUModel;
    std::string DeviceCPUArchitecture;
    int DeviceCPUCores = 0;
    std::string DeviceGPUModel;
    std::string DeviceGPUType;
    int DeviceGPUShaderLevel = 0;
    bool DeviceGPUSupportsInstancing = false;
    int DeviceScreenWidth = 0;
    int DeviceScreenHeight = 0;
    float DeviceScreenDpi = 0;
    int DeviceScreenResolutionWidth = 0;
    int DeviceScreenResolutionHeight = 0;
    int DeviceScreenResolutionRefreshRate = 0;
    std::string DeviceThermalStatus;
    bool LowPowerModeEnabled = false;
    std::string BatteryStatus;
    float BatteryLevel = 0; // percent

    double TotalMemory = 0;
    double MinimumUsedMemory = 0;
    double AverageUsedMemory = 0;
    double MaximumUsedMemory = 0;
    double TotalStorage = 0;
    double AverageUsedStorage = 0;
    double TotalAssetBundleCache = 0;
    double AverageAssetBundleCacheUsage = 0;

    /// The additional data with "name", "time", "client" and "device" behind it; it must not hold these itself.
    nlohmann::ordered_json ToJsonObject() const;
};

} // namespace Brindle::Monitoring
