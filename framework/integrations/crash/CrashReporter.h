#pragma once

#include "framework/core/logging/ILogger.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/integrations/crash/CrashData.h"

namespace Brindle::ServerEvents {
class IEventTracker;
}
namespace Brindle::Storage {
class IJsonStorage;
}

namespace Brindle::Crash {

/// Hears of every crash once the server knows of it.
class ICrashReporterSender {
public:
    virtual ~ICrashReporterSender() = default;
    virtual void SendCrash(const CrashData& crash) = 0;
};

/// Knows whether the last run crashed.
class ICrashTypeSource {
public:
    virtual ~ICrashTypeSource() = default;
    virtual CrashType Crash() = 0;
};

/// Keeps a record of this run, and finds out from those of earlier ones how they ended.
class CrashReporter : public Object,
                      public ICrashReporter,
                      public Logging::ILogger,
                      public Dependency::IInjectable,
                      public Dependency::IDisposable {
public:
    static constexpr const char* LogTag = "CrashReporter";
    static constexpr const char* StorageKey = "keystone_crash_reporter_json_data";
    static constexpr const char* EventNameMobileCrashTriggered = "errors.mobile_crash_triggered";
    static constexpr const char* EventNameAdAppClosed = "ads.app_closed_ad_running";
    static constexpr size_t MaxStoredCrashes = 10;

    /// Each breadcrumb is a write to the disk.
    bool RecordBreadcrumbs = false;
    int MaxBreadcrumbs = 30;
    int MaxBreadcrumbLength = 100;

    CrashReporter();
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

    void AddSender(ICrashReporterSender* sender) { _crashSenders.push_back(sender); }

    // ICrashReporter
    std::string ExecutionId() const override { return _executionId; }
    void GameStateStart(CrashGameStateType state, const Json::JsonToken& data) override;
    void GameStateEnd(CrashGameStateType state) override;
    Task<> SendCrashes() override;

    // ILogger
    void Log(std::string_view, const Object*) override {}
    void LogBreadcrumb(std::string_view message, const Object* context) override;
    void LogWarning(std::string_view, const Object*) override {}
    void LogError(std::string_view, const Object*) override {}
    void LogException(const std::exception_ptr& e, const Object* context) override;

private:
    using Crashes = std::vector<std::shared_ptr<CrashData>>;

    void Init();
    void Load();
    void Save();
    void AddBreadcrumb(std::string text);
    Task<> SendCrash(std::shared_ptr<CrashData> crash);

    Hardware::IAppInfo* _appInfo = nullptr;
    Hardware::IDeviceInfo* _deviceInfo = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Storage::IJsonStorage* _storage = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    ICrashTypeSource* _typeSource = nullptr;
    std::vector<ICrashReporterSender*> _crashSenders;

    std::string _executionId;
    /// Of this run; none before the start and after the end.
    std::shared_ptr<CrashData> _current;
    /// The records of earlier runs that crashed, and of this run; the oldest first.
    Crashes _crashes;
    bool _didSavingFail = false;
};

} // namespace Brindle::Crash
