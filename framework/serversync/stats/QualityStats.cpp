#include "framework/serversync/stats/QualityStats.h"

#include "framework/content/ContentCache.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/device/IStorageInfo.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/EngineUpdateRunner.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/startup/LoadingTimeHandler.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "platform/SystemInfo.h"

#include <nlohmann/json.hpp>

namespace Brindle::QualityStats {

using Json::JsonToken;

namespace {

double Kilobytes(std::uint64_t bytes) { return static_cast<double>(bytes) / 1024; }

/// Of "scheme://user:password@host:port/"; the credentials are nobody's business.
std::pair<std::string, int> HostAndPort(std::string address) {
    if (address.empty())
        return {"", -1};
    const int usualPort = address.starts_with("https") ? 443 : 80;
    if (const size_t scheme = address.find("://"); scheme != std::string::npos)
        address.erase(0, scheme + 3);
    address.erase(0, address.rfind('@') + 1);
    address = address.substr(0, address.find('/'));
    const size_t colon = address.rfind(':');
    if (colon == std::string::npos || address.ends_with(']'))
        return {address, usualPort};
    return {address.substr(0, colon), std::atoi(address.c_str() + colon + 1)};
}

} // namespace

void BrindleQualityStats::InjectMembers(Dependency::Injector& injector) {
    injector.Optional(_eventTracker);
    injector.Required(_deviceInfo);
    injector.Required(_memoryInfo);
    injector.Required(_storageInfo);
    injector.Required(_appInfo);
    injector.Required(_networkInfo);
    injector.Required(_loadingTimeHandler);
    injector.Required(_appEvents);
    injector.Required(_scheduler);
    injector.Initializer<&BrindleQualityStats::Init>(this);
}

void BrindleQualityStats::Init() {
    _appEvents->WillGoBackground().Add(100, Bind<&BrindleQualityStats::OnAppWillGoBackground>(this));
    _scheduler->Add(this);
}

void BrindleQualityStats::Dispose() {
    _appEvents->WillGoBackground().Remove(Bind<&BrindleQualityStats::OnAppWillGoBackground>(this));
    _scheduler->Remove(this);
}

void BrindleQualityStats::Update() {
    // What the device took, with its hitches, which the game's own time leaves out.
    const double time = std::min(Clock::Current().RealDeltaTime(), Scheduler::EngineUpdateRunner::kMaxUnscaledDelta);
    _frameTimeSum += time;
    const double deviation = time - GetAverageFrameTime();
    _frameTimeVarianceSum += deviation * deviation;
    ++_numSessionSamples;
}

void BrindleQualityStats::OnAppWillGoBackground() {
    const JsonToken stats = GetStats();
    if (_eventTracker)
        _eventTracker->Track(ClientPerformanceStats, stats, ServerEvents::TrackOptions::System);
}

JsonToken BrindleQualityStats::GetStats() {
    return {{"client",
             {{"memory_stats", GetMemoryData()},
              {"storage_stats", GetStorageData()},
              {"app_info", GetAppData()},
              {"mobile", {{"arch_info", _deviceInfo->Architecture()}}},
              {"network_stats", GetNetworkData()},
              {"performance", GetPerformanceData()},
              {"device_stats", GetDeviceData()}}}};
}

JsonToken BrindleQualityStats::GetMemoryData() const {
    return {{"free_memory", Kilobytes(_memoryInfo->FreeMemory())},
            {"total_memory", Kilobytes(_memoryInfo->TotalMemory())},
            {"user_memory", Kilobytes(_memoryInfo->UsedMemory())}};
}

JsonToken BrindleQualityStats::GetStorageData() const {
    return {{"free_storage", Kilobytes(_storageInfo->FreeStorage())},
            {"total_storage", Kilobytes(_storageInfo->TotalStorage())},
            {"used_storage", Kilobytes(_storageInfo->UsedStorage())}};
}

JsonToken BrindleQualityStats::GetAppData() const {
    return {{"seed_id", _appInfo->SeedId()},       {"id", _appInfo->Id()},
            {"version", _appInfo->Version()},      {"short_version", _appInfo->ShortVersion()},
            {"language", _deviceInfo->Language()}, {"country", _deviceInfo->Country()},
            {"stored_id", _appInfo->StoreId()}};
}

JsonToken BrindleQualityStats::GetNetworkData() const {
    const auto [host, port] = HostAndPort(_networkInfo->Proxy());
    return {{"connectivity", EnumName(_networkInfo->Connectivity())}, {"proxy_host", host}, {"port_proxy", port}};
}

JsonToken BrindleQualityStats::GetPerformanceData() {
    JsonToken data = {{"size_cache_dir", ContentAssets::ContentCache().Size()}};
    if (const double time = _loadingTimeHandler->Time(); time > 0 && !std::exchange(_launchLoadingTimeTracked, true)) {
        data["launch_loading_time"] = time;
        data["time_to_map"] = time;
    }
    data["avg_frame"] = GetAverageFrameTime();
    data["variance_frame"] = GetVarianceFrameTime();
    data["target_frame_rate"] = Application::Current().targetFrameRate;
    data["quality_level"] = SystemInfo::Current().qualityLevel;
    return data;
}

JsonToken BrindleQualityStats::GetDeviceData() const {
    return {{"max_texture_size", _deviceInfo->MaxTextureSize()},
            {"screen_width", static_cast<int>(_deviceInfo->ScreenSize().x)},
            {"screen_height", static_cast<int>(_deviceInfo->ScreenSize().y)},
            {"screen_dpi", static_cast<int>(_deviceInfo->ScreenDpi())},
            {"cpu_cores", _deviceInfo->CpuCores()},
            {"cpu_freq", _deviceInfo->CpuFreq()},
            {"cpu_model", _deviceInfo->CpuModel()},
            {"cpu_arch", _deviceInfo->CpuArchitecture()},
            {"opengl_vendor", _deviceInfo->OpenglVendor()},
            {"opengl_renderer", _deviceInfo->OpenglRenderer()},
            {"opengl_shading", _deviceInfo->OpenglShadingVersion()},
            {"opengl_version", _deviceInfo->OpenglVersion()},
            {"opengl_memory", _deviceInfo->OpenglMemorySize()},
            {"supports_instancing", SystemInfo::Current().supportsInstancing}};
}

void QualityStatsInstaller::SettingsData::VisitFields(FieldVisitor& fields) { fields.Field("useEmpty", UseEmpty); }

void QualityStatsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    if (Settings.UseEmpty)
        return;
    container.Bind<BrindleQualityStats>().ToSingle();
    container.Bind<Dependency::IDisposable>().ToLookup<BrindleQualityStats>();
    container.Bind<IInitializable>().ToInstance(this);
}

void QualityStatsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<BrindleQualityStats>();
}

} // namespace Brindle::QualityStats
