#pragma once

#include "framework/core/reporting/ILogSource.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/integrations/crash/CrashReporter.h"

#include "engine/base/Routine.h"
#include "platform/services/CrashClient.h"

namespace Brindle::AppEvents {
class AppSource;
}
namespace Brindle::FirebaseApp {
class IFirebaseApp;
}
namespace Brindle::Hardware {
class IMemoryInfo;
}
namespace Brindle::Platform {
class IThreadsInfo;
}

namespace Brindle::FirebaseCrashlytics {

class IFirebaseCrashlytics {
public:
    virtual ~IFirebaseCrashlytics() = default;
    virtual bool DidCrashInPreviousExecution() = 0;
};

class EmptyFirebaseCrashlytics : public Object, public IFirebaseCrashlytics {
public:
    bool DidCrashInPreviousExecution() override { return false; }
};

/// The platform's side of the service, as far as it isn't the same on all of them.
class IPlatformFirebaseCrashlytics {
public:
    virtual ~IPlatformFirebaseCrashlytics() = default;
    virtual bool DidCrashInPreviousExecution() = 0;
};

class AndroidFirebaseCrashlytics : public Object, public IPlatformFirebaseCrashlytics {
public:
    bool DidCrashInPreviousExecution() override;
};

/// Leaves a trace of each event of the program's life, with the free memory.
class IFirebaseCrashlyticsEvents {
public:
    virtual ~IFirebaseCrashlyticsEvents() = default;
    virtual void Register() = 0;
    virtual void Unregister() = 0;
};

class FirebaseCrashlyticsEvents : public Object, public IFirebaseCrashlyticsEvents, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void Register() override;
    void Unregister() override;

private:
    void Log(const std::string& label);
    void OnWillGoBackground() { Log("WillGoBackground"); }
    void OnWasOnBackground() { Log("WasOnBackground"); }
    void OnGameWasLoaded() { Log("GameWasLoaded"); }
    Routine OnAfterGameWasLoaded();
    void OnMainTutorialFinished() { Log("MainTutorialFinished"); }
    void OnGameWillRestart() { Log("GameWillRestart"); }
    void OnReceivedMemoryWarning() { Log("ReceivedMemoryWarning"); }
    void OnReceivedAppSource(const AppEvents::AppSource& source);
    void OnApplicationQuit() { Log("ApplicationQuit"); }

    AppEvents::IAppEvents* _appEvents = nullptr;
    Hardware::IMemoryInfo* _memoryInfo = nullptr;
};

/// Feeds the crash-reporting service with the program's log, and asks it how the last run ended. All calls wait until
/// the service can be used, and are dropped when it can't.
class FirebaseCrashlytics : public Object,
                            public IFirebaseCrashlytics,
                            public Crash::ICrashReporterKeysHandler,
                            public Crash::ICrashTypeSource,
                            public Crash::ICrashReporterSender,
                            public Logging::ILogger,
                            public Dependency::IInjectable,
                            public Dependency::IDisposable {
public:
    /// Report errors that the program logs.
    bool HandleApplicationLogs = true;
    /// Report runs that ended for want of memory.
    bool HandleMemoryCrashes = false;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

    bool DidCrashInPreviousExecution() override { return _platform->DidCrashInPreviousExecution(); }

    // ICrashReporterKeysHandler
    void SetUserId(const std::string& userId) override;
    void SetKey(const std::string& key, const std::string& value) override;

    Crash::CrashType Crash() override;
    void SendCrash(const Crash::CrashData& crash) override;

    // ILogger
    void Log(std::string_view, const Object*) override {}
    void LogBreadcrumb(std::string_view message, const Object* context) override;
    void LogWarning(std::string_view, const Object*) override {}
    void LogError(std::string_view, const Object*) override {}
    void LogException(const std::exception_ptr&, const Object*) override {}

private:
    void Init();
    void ConfigureCustomKeys();
    void HandleLog(int threadId, Logging::LogKind kind, const std::string& message, const std::string& stackTrace);
    void RecordException(const char* type, const std::string& message, const std::string& stackTrace = {});
    Task<> WhenReady(std::function<void(ICrashClient&)> call);

    // Filled first: the crash reporter asks how the last run ended while the others are still missing.
    IPlatformFirebaseCrashlytics* _platform = nullptr;
    FirebaseApp::IFirebaseApp* _firebaseApp = nullptr;
    ICrashClient* _client = nullptr;
    IFirebaseCrashlyticsEvents* _crashlyticsEvents = nullptr;
    std::vector<Crash::ICrashReporterKeysConfigurer*> _keysConfigurers;
    Platform::IThreadsInfo* _threadsInfo = nullptr;
    std::vector<Logging::ILogSource*> _logSources;
};

class FirebaseCrashlyticsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        bool UseEmpty = false;
        bool HandleApplicationLogs = true;
        bool HandleMemoryCrashes = false;
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;
};

} // namespace Brindle::FirebaseCrashlytics
