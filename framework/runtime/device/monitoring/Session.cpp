/*
 * Runs one measurement from Start to Stop. Start records the device, registers two handlers with
 * the scheduler and takes the first samples; from then on the handlers feed the frame rates and
 * the memory and storage samples. Stop condenses the samples into SessionData, copies the main
 * figures to the trace and raises the stopped event last, so its handlers see complete data. The
 * status only moves forward, from Waiting through Started to Finished, so a session cannot be run
 * twice.
 */
#include "framework/runtime/device/monitoring/Session.h"

#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/runtime/device/IStorageInfo.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Exception.h"
#include "engine/ui/canvas/Screen.h"
#include "platform/SystemInfo.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>

namespace Brindle::Monitoring {
namespace {

// Reported as the total cache size in RecordFigures; it is a constant, not a measurement.
constexpr double kUnlimitedCache = 4096; // MB

double ToMegabytes(std::uint64_t bytes) { return static_cast<double>(bytes) / (1024 * 1024); }

/// 0 means that the figure is unknown.
void AddBytes(SampledData& samples, std::uint64_t bytes) {
    // Skipping unknown figures keeps a 0 from pulling down the average and the minimum.
    if (bytes > 0)
        samples.AddSample(ToMegabytes(bytes));
}

/// The last frame's rate, at most `target`.
int MeasureFrameRate(int target) {
    // A frame of 0.02 s gives 50. One of 0.015 s gives 67 after rounding, which a target of 60
    // cuts to 60.
    const float rate = std::nearbyint(1 / Clock::Current().RealDeltaTime());
    return static_cast<int>(std::clamp(rate, 0.0f, static_cast<float>(target)));
}

} // namespace

Session::Session(std::string name, std::unique_ptr<ITrace> trace, const SessionServices& services)
    : _services(services), _trace(std::move(trace)) {
    _sessionData.Name = std::move(name);
}

// Covers a session dropped without Stop: the scheduler must not keep the addresses of handlers
// that die here. No stopped event is raised in that case. After a regular Stop, or without a
// Start, this removes handlers that are not registered, so Remove has to accept that.
Session::~Session() { StopUpdates(); }

void Session::SetAdditionalData(const nlohmann::ordered_json& data) {
    // Stores a copy, so later changes to the caller's object have no effect, and a second call
    // replaces the first. Reserved keys are only detected in ToJsonObject.
    _sessionData.AdditionalData = std::make_shared<nlohmann::ordered_json>(data);
}

void Session::SetPlayerLevel(int level) {
    _sessionData.PlayerLevel = level;
    _trace->SetAttribute("PlayerLevel", std::to_string(level));
}

void Session::Start() {
    if (_sessionData.Status != SessionStatus::Waiting)
        return;
    _sessionData.Status = SessionStatus::Started;
    // Has to come before the attributes, which read the quality level and GPU type it fills in.
    RecordDevice();
    _trace->SetAttribute("QualityLevel", _sessionData.QualityLevelName);
    _trace->SetAttribute("GPUType", _sessionData.DeviceGPUType);
    _services.Scheduler->Add(&_deltaTimeUpdateHandler);
    _services.Scheduler->Add(&_lowFrequencyUpdateHandler, LowFrequencyUpdateInterval);
    _trace->Start();
    _timer.Start();
    _started.Raise(_sessionData);
    // Sampling at once gives figures even to a session shorter than the low frequency interval.
    UpdateLowFrequency();
    UpdateFrame();
}

// Takes a snapshot at the start. The target frame rate kept here is the one of that moment, while
// UpdateFrame reads the current one for every frame.
void Session::RecordDevice() {
    const SystemInfo& system = SystemInfo::Current();
    const Screen& screen = Screen::Current();
    SessionData& data = _sessionData;
    data.Date = DateTime::UtcNow();
    data.TargetFrameRate = Application::Current().targetFrameRate;
    data.QualityLevelName = system.qualityLevel;
    data.DeviceModel = system.model;
    data.DeviceOperatingSystem = system.operatingSystem;
    data.DeviceCPUModel = system.processorType;
    data.DeviceCPUArchitecture = _services.DeviceInfo->Architecture();
    data.DeviceCPUCores = system.processorCount;
    data.DeviceGPUModel = system.graphicsName;
    data.DeviceGPUType = system.graphicsApi;
    data.DeviceGPUShaderLevel = system.graphicsShaderLevel;
    data.DeviceGPUSupportsInstancing = system.supportsInstancing;
    data.DeviceScreenWidth = static_cast<int>(screen.Width());
    data.DeviceScreenHeight = static_cast<int>(screen.Height());
    data.DeviceScreenDpi = screen.Dpi();
    const Display display = system.display();
    data.DeviceScreenResolutionWidth = display.width;
    data.DeviceScreenResolutionHeight = display.height;
    data.DeviceScreenResolutionRefreshRate = display.refreshRate;
}

void Session::UpdateFrame() {
    const int target = Application::Current().targetFrameRate;
    // Checked before measuring, because the clamp in MeasureFrameRate needs an upper limit that is
    // not below 0.
    if (target < 0)
        throw NotSupportedException("The session does not support an unset target frame rate.");
    _frames.SetTarget(target);
    const int rate = MeasureFrameRate(target);
    _frames.Add(rate);
    // Variability is the average step between neighbouring frames: rates of 60, 50 and 55 add 10
    // and 5, which gives 7.5. The first frame has no predecessor, and a frame after a rate of 0
    // adds no step either.
    if (_previousFrameRate > 0)
        _frameRateVariability.AddSample(std::abs(rate - _previousFrameRate));
    _previousFrameRate = rate;
}

void Session::UpdateLowFrequency() {
    AddBytes(_usedMemory, _services.MemoryInfo->UsedMemory());
    AddBytes(_usedStorage, _services.StorageInfo->UsedStorage());
    AddBytes(_usedAssetBundlesCache, SystemInfo::Current().assetCacheSize());
}

void Session::Stop() {
    if (_sessionData.Status != SessionStatus::Started)
        return;
    // Set first, so that a second call, even from a handler of the stopped event, returns at once.
    _sessionData.Status = SessionStatus::Finished;
    // The timer may still run here, since ElapsedSeconds counts the open stretch up to now.
    // ReportToTrace reads what this call fills in, so the order matters.
    RecordFigures();
    ReportToTrace();
    _trace->Stop();
    _timer.Stop();
    StopUpdates();
    _stopped.Raise(_sessionData);
}

void Session::StopUpdates() {
    _services.Scheduler->Remove(&_deltaTimeUpdateHandler);
    _services.Scheduler->Remove(&_lowFrequencyUpdateHandler);
}

void Session::RecordFigures() {
    // Read once, so that status and level belong to the same moment. The level is a fraction: 0.8
    // becomes 80 percent.
    const Battery battery = SystemInfo::Current().battery();
    SessionData& data = _sessionData;
    data.ElapsedTimeInSeconds = _timer.ElapsedSeconds();
    data.AverageFrameRate = _frames.Average();
    data.MedianFrameRate = _frames.Median();
    data.FrameRateStability = _frames.Stability();
    data.TargetFrameRateStability = _frames.TargetStability();
    data.FrameRateVariability = _frameRateVariability.Average();
    data.DeviceThermalStatus = EnumName(_services.DeviceInfo->ThermalStatus());
    data.BatteryStatus = battery.status;
    data.BatteryLevel = battery.level * 100;
    data.TotalMemory = ToMegabytes(_services.MemoryInfo->TotalMemory());
    data.MinimumUsedMemory = _usedMemory.Minimum();
    data.AverageUsedMemory = _usedMemory.Average();
    data.MaximumUsedMemory = _usedMemory.Maximum();
    data.TotalStorage = ToMegabytes(_services.StorageInfo->TotalStorage());
    data.AverageUsedStorage = _usedStorage.Average();
    data.TotalAssetBundleCache = kUnlimitedCache;
    data.AverageAssetBundleCacheUsage = _usedAssetBundlesCache.Average();
}

void Session::ReportToTrace() {
    const SessionData& data = _sessionData;
    const auto report = [this](const char* metric, double value) {
        // Metrics are whole numbers and the cast drops the fraction, so a variability of 7.5
        // arrives as 7.
        _trace->IncrementMetric(metric, static_cast<int>(value));
    };
    report("Average FPS", data.AverageFrameRate);
    report("Median FPS", data.MedianFrameRate);
    report("FPS Stability", static_cast<double>(data.FrameRateStability));
    report("Target FPS Stability", static_cast<double>(data.TargetFrameRateStability));
    report("FPS Variability", data.FrameRateVariability);
    report("Average used memory (MB)", data.AverageUsedMemory);
    report("Minimum used memory (MB)", data.MinimumUsedMemory);
    report("Maximum used memory (MB)", data.MaximumUsedMemory);
    report("Average used storage", data.AverageUsedStorage);
    report("Average used asset bundles cache", data.AverageAssetBundleCacheUsage);
    _trace->SetAttribute("LowPowerMode", "False");
}

} // namespace Brindle::Monitoring
