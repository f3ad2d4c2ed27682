/*
 * Connects the Crashlytics service with the app's logs, app events and crash records. Calls for
 * the crash client pass through WhenReady, which waits for Firebase and drops the call if it is
 * not available. Init sets the custom keys and subscribes to events and logs, and Dispose undoes
 * the subscriptions. The service also plays two parts for the crash reporter: it says whether the
 * previous run crashed, and it records memory crashes that the reporter passes on. The installer
 * binds one instance for all these roles and creates it at startup.
 */
#include "framework/integrations/crash/FirebaseCrashlytics.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/analytics/FirebaseApp.h"
#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/runtime/device/InfoToStringExtension.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/platform/ThreadsInfo.h"

#include "engine/base/Fields.h"
#include "platform/services/LocalCrashReports.h"

namespace Brindle::FirebaseCrashlytics {

using Crash::CrashType;

// Asks the Java SDK. If the class or a call fails, the error is logged and the answer is false, so
// the crash reporter falls back on its own flags.
bool AndroidFirebaseCrashlytics::DidCrashInPreviousExecution() {
    try {
        return JavaClass::Find("com.google.firebase.crashlytics.FirebaseCrashlytics")
            .Call<JavaObjectPtr>("getInstance")
            ->Call<bool>("didCrashOnPreviousExecution");
    } catch (...) {
        Logging::Log::x(std::current_exception());
        return false;
    }
}

// --- Events ----------------------------------------------------------------------------------------------------------

void FirebaseCrashlyticsEvents::InjectMembers(Dependency::Injector& injector) {
    // Optional: without app events, Register and Unregister do nothing.
    injector.Optional(_appEvents);
    injector.Required(_memoryInfo);
}

// Each handler added here needs its counterpart in Unregister, or the event keeps a binding to
// this object after the service is disposed.
void FirebaseCrashlyticsEvents::Register() {
    if (!_appEvents)
        return;
    _appEvents->WillGoBackground().Add(Bind<&FirebaseCrashlyticsEvents::OnWillGoBackground>(this));
    _appEvents->WasOnBackground().Add(Bind<&FirebaseCrashlyticsEvents::OnWasOnBackground>(this));
    _appEvents->GameWasLoaded().Add(Bind<&FirebaseCrashlyticsEvents::OnGameWasLoaded>(this));
    _appEvents->AfterGameWasLoaded().Add(Bind<&FirebaseCrashlyticsEvents::OnAfterGameWasLoaded>(this));
    _appEvents->MainTutorialFinished().Add(Bind<&FirebaseCrashlyticsEvents::OnMainTutorialFinished>(this));
    _appEvents->GameWillRestart().Add(Bind<&FirebaseCrashlyticsEvents::OnGameWillRestart>(this));
    _appEvents->ReceivedMemoryWarning().Add(Bind<&FirebaseCrashlyticsEvents::OnReceivedMemoryWarning>(this));
    _appEvents->ReceivedAppSource().Add(Bind<&FirebaseCrashlyticsEvents::OnReceivedAppSource>(this));
    _appEvents->ApplicationQuit().Add(Bind<&FirebaseCrashlyticsEvents::OnApplicationQuit>(this));
}

void FirebaseCrashlyticsEvents::Unregister() {
    if (!_appEvents)
        return;
    _appEvents->WillGoBackground().Remove(Bind<&FirebaseCrashlyticsEvents::OnWillGoBackground>(this));
    _appEvents->WasOnBackground().Remove(Bind<&FirebaseCrashlyticsEvents::OnWasOnBackground>(this));
    _appEvents->GameWasLoaded().Remove(Bind<&FirebaseCrashlyticsEvents::OnGameWasLoaded>(this));
    _appEvents->AfterGameWasLoaded().Remove(Bind<&FirebaseCrashlyticsEvents::OnAfterGameWasLoaded>(this));
    _appEvents->MainTutorialFinished().Remove(Bind<&FirebaseCrashlyticsEvents::OnMainTutorialFinished>(this));
    _appEvents->GameWillRestart().Remove(Bind<&FirebaseCrashlyticsEvents::OnGameWillRestart>(this));
    _appEvents->ReceivedMemoryWarning().Remove(Bind<&FirebaseCrashlyticsEvents::OnReceivedMemoryWarning>(this));
    _appEvents->ReceivedAppSource().Remove(Bind<&FirebaseCrashlyticsEvents::OnReceivedAppSource>(this));
    _appEvents->ApplicationQuit().Remove(Bind<&FirebaseCrashlyticsEvents::OnApplicationQuit>(this));
}

// The line is logged at once; the empty Routine leaves nothing to run later.
Routine FirebaseCrashlyticsEvents::OnAfterGameWasLoaded() {
    Log("AfterGameWasLoaded");
    return {};
}

void FirebaseCrashlyticsEvents::OnReceivedAppSource(const AppEvents::AppSource& source) {
    Log("ReceivedAppSource " + source.ToString());
}

// Reads the free memory at the moment of the event and yields lines such as "[AfterGameWasLoaded]
// Free Memory " followed by the readable amount.
void FirebaseCrashlyticsEvents::Log(const std::string& label) {
    Logging::Log::b("[" + label + "] Free Memory " +
                    Hardware::MemoryInfoHelper::GetBytesReadable(_memoryInfo->FreeMemory()));
}

// --- The service -----------------------------------------------------------------------------------------------------

void FirebaseCrashlytics::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_platform);
    injector.Required(_firebaseApp);
    injector.Required(_client);
    injector.Required(_crashlyticsEvents);
    // There may be no configurers at all; the loop in ConfigureCustomKeys then sets nothing.
    injector.OptionalList(_keysConfigurers);
    injector.Required(_threadsInfo);
    injector.RequiredList(_logSources);
    injector.Initializer<&FirebaseCrashlytics::Init>(this);
}

void FirebaseCrashlytics::Init() {
    // Only starts the work: the keys are set once Firebase is ready, and Init does not wait for
    // that.
    ConfigureCustomKeys();
    _crashlyticsEvents->Register();
    for (Logging::ILogSource* source : _logSources)
        source->RegisterMessageHandler(Bind<&FirebaseCrashlytics::HandleLog>(this));
    Logging::Log::AddLogger(this);
}

// Mirrors Init. The handlers are removed with the same bindings they were added with, so a change
// to one list belongs in the other.
void FirebaseCrashlytics::Dispose() {
    _crashlyticsEvents->Unregister();
    for (Logging::ILogSource* source : _logSources)
        source->UnregisterMessageHandler(Bind<&FirebaseCrashlytics::HandleLog>(this));
    Logging::Log::RemoveLogger(this);
}

// Takes the function by value, because it must live in the coroutine while that waits. A call made
// when Firebase turns out to be unavailable is not kept for later.
Task<> FirebaseCrashlytics::WhenReady(std::function<void(ICrashClient&)> call) {
    if (co_await _firebaseApp->IsReady() == DependencyStatus::Available)
        call(*_client);
}

void FirebaseCrashlytics::ConfigureCustomKeys() {
    // The client goes unused here, since the configurers talk to this object as their key handler.
    // Each key they set passes through WhenReady again by way of SetKey.
    WhenReady([this](ICrashClient&) {
        for (Crash::ICrashReporterKeysConfigurer* configurer : _keysConfigurers)
            configurer->Configure(*this);
    }).Forget();
}

void FirebaseCrashlytics::SetUserId(const std::string& userId) {
    // Captures a copy, as the call may run after the caller's string is gone.
    WhenReady([userId](ICrashClient& client) { client.SetUserId(userId); }).Forget();
}

void FirebaseCrashlytics::SetKey(const std::string& key, const std::string& value) {
    WhenReady([key, value](ICrashClient& client) { client.SetCustomKey(key, value); }).Forget();
}

void FirebaseCrashlytics::LogBreadcrumb(std::string_view message, const Object*) {
    // A string_view owns nothing, so the text is copied before the wait.
    WhenReady([line = std::string(message)](ICrashClient& client) { client.Log(line); }).Forget();
}

void FirebaseCrashlytics::RecordException(const char* type, const std::string& message, const std::string& stackTrace) {
    // The capture copies both strings but only the pointer of type, so callers must pass a literal
    // or another string that lasts. The callers here pass literals.
    WhenReady([=](ICrashClient& client) { client.RecordException(type, message, stackTrace); }).Forget();
}

void FirebaseCrashlytics::HandleLog(int threadId, Logging::LogKind kind, const std::string& message,
                                    const std::string& stackTrace) {
    // The switch covers all the log kinds below; breadcrumbs arrive through LogBreadcrumb and
    // don't depend on it.
    if (!HandleApplicationLogs)
        return;
    // Each kind is recorded under its own exception type. An exception counts only if it comes
    // from a thread other than the main one; those of the main thread are passed over here.
    if (kind == Logging::LogKind::Error)
        RecordException("LogErrorException", message, stackTrace);
    else if (kind == Logging::LogKind::Assert)
        RecordException("LogAssertException", message, stackTrace);
    else if (kind == Logging::LogKind::Exception && threadId != _threadsInfo->MainThreadId())
        RecordException("ThreadedException", message, stackTrace);
}

// Tells only a crash from no crash; OutOfMemory is worked out by CrashData from its memory
// warning.
CrashType FirebaseCrashlytics::Crash() { return DidCrashInPreviousExecution() ? CrashType::Crash : CrashType::None; }

void FirebaseCrashlytics::SendCrash(const Crash::CrashData& crash) {
    // Other crash types are left alone here, so only runs classified as OutOfMemory are recorded,
    // and only while the setting is on.
    if (!HandleMemoryCrashes || crash.Type() != CrashType::OutOfMemory)
        return;
    // Copies the breadcrumbs, because the crash is only a reference and may be gone when the
    // client is ready.
    WhenReady([breadcrumbs = crash.Breadcrumbs()](ICrashClient& client) {
        // Logged before the exception, since Crashlytics attaches earlier log lines to a report.
        // The prefix sets them apart from the lines of the present run.
        for (const std::string& breadcrumb : breadcrumbs)
            client.Log("[MemoryCrashBreadcrumb] " + breadcrumb);
        // The stack trace is empty, as the record of the earlier run holds none.
        client.RecordException("MemoryCrashException", "Memory Crash", {});
    }).Forget();
}

// --- The installer ---------------------------------------------------------------------------------------------------

void FirebaseCrashlyticsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Precedes the branch, so Initialize is reached with either implementation.
    container.Bind<IInitializable>().ToInstance(this);
    if (Settings.UseEmpty) {
        container.Bind<IFirebaseCrashlytics>().ToSingle<EmptyFirebaseCrashlytics>();
        return;
    }
    // Only a HostRuntime gets this step; with another Java runtime the cast gives null.
    if (auto* host = As<HostRuntime>(&JavaRuntime::Current()))
        AddHostCrashReports(*host);
    container.BindDefault<ICrashClient>().ToSingle<LocalCrashReports>();
    container.Bind<IPlatformFirebaseCrashlytics>().ToSingle<AndroidFirebaseCrashlytics>();
    // The settings are copied when the service is created, through a callback that needs this
    // installer to be alive.
    container.Bind<FirebaseCrashlytics>().ToSingle([this](auto&, FirebaseCrashlytics& service) {
        service.HandleApplicationLogs = Settings.HandleApplicationLogs;
        service.HandleMemoryCrashes = Settings.HandleMemoryCrashes;
    });
    // These lookups share the one service. Separate instances would each register with the log
    // sources and record the same error more than once.
    container.Bind<IFirebaseCrashlytics>().ToLookup<FirebaseCrashlytics>();
    container.Bind<Crash::ICrashTypeSource>().ToLookup<FirebaseCrashlytics>();
    container.Bind<Crash::ICrashReporterSender>().ToLookup<FirebaseCrashlytics>();
    container.Bind<Dependency::IDisposable>().ToLookup<FirebaseCrashlytics>();
    container.Bind<IFirebaseCrashlyticsEvents>().ToSingle<FirebaseCrashlyticsEvents>();
}

void FirebaseCrashlyticsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved only to create the service, whose Init then registers the handlers at startup.
    container.Resolve<IFirebaseCrashlytics>();
}

void FirebaseCrashlyticsInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmpty", Settings.UseEmpty);
    fields.Field("handleApplicationLogs", Settings.HandleApplicationLogs);
    fields.Field("handleMemoryCrashes", Settings.HandleMemoryCrashes);
    Installer::VisitFields(fields);
}

} // namespace Brindle::FirebaseCrashlytics
