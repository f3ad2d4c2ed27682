#pragma once

#include "framework/core/json/JsonToken.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/runtime/scheduler/IUpdateable.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::GameLoading {
class ILoadingTimeHandler;
}
namespace Brindle::Hardware {
class IAppInfo;
class IDeviceInfo;
class IMemoryInfo;
class INetworkInfo;
class IStorageInfo;
} // namespace Brindle::Hardware
namespace Brindle::Scheduler {
class IUpdateScheduler;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Brindle::QualityStats {

/// Reports how the program fares on this device, each time it goes to the background.
class BrindleQualityStats : public Object,
                            public Scheduler::IUpdateable,
                            public Dependency::IInjectable,
                            public Dependency::IDisposable {
public:
    static constexpr const char* ClientPerformanceStats = "client_performance.stats";

    /// Only the first report after the loading has the loading time.
    Json::JsonToken GetStats();
    /// Of all frames so far, in seconds.
    double GetAverageFrameTime() const { return _frameTimeSum / _numSessionSamples; }
    double GetVarianceFrameTime() const { return _frameTimeVarianceSum / _numSessionSamples; }

    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    void Init();
    void OnAppWillGoBackground();
    Json::JsonToken GetMemoryData() const;
    Json::JsonToken GetStorageData() const;
    Json::JsonToken GetAppData() const;
    Json::JsonToken GetNetworkData() const;
    Json::JsonToken GetPerformanceData();
    Json::JsonToken GetDeviceData() const;

    ServerEvents::IEventTracker* _eventTracker = nullptr;
    Hardware::IDeviceInfo* _deviceInfo = nullptr;
    Hardware::IMemoryInfo* _memoryInfo = nullptr;
    Hardware::IStorageInfo* _storageInfo = nullptr;
    Hardware::IAppInfo* _appInfo = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    GameLoading::ILoadingTimeHandler* _loadingTimeHandler = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;

    bool _launchLoadingTimeTracked = false;
    double _frameTimeSum = 0;
    double _frameTimeVarianceSum = 0;
    int _numSessionSamples = 1;
};

class QualityStatsInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    struct SettingsData {
        /// No reports.
        bool UseEmpty = false;

        void VisitFields(FieldVisitor& fields);
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::QualityStats
