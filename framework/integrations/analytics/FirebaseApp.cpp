/*
 * Starts the Firebase core and publishes the outcome as one task that the other services await.
 * Init first creates the app, then InitFirebaseApp checks the dependencies and completes
 * _initialization with the status. FirebaseTracker awaits that same task and tracks an event if
 * the status isn't Available. Resolving IFirebaseApp in the installer's Initialize sets all this
 * going.
 */
#include "framework/integrations/analytics/FirebaseApp.h"

#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"

#include "platform/services/LocalAnalytics.h"

#include <nlohmann/json.hpp>

namespace Brindle::FirebaseApp {
namespace {

constexpr const char* kLogTag = "FirebaseApp";

/// Tells analytics when the core can't be used.
class FirebaseTracker : public Object, public Dependency::IInjectable {
public:
    static constexpr const char* InitFailedEventName = "firebase.init_failed";

    void InjectMembers(Dependency::Injector& injector) override {
        injector.Required(_firebaseApp);
        injector.Required(_eventTracker);
        injector.Initializer<&FirebaseTracker::Init>(this);
    }

private:
    void Init() { CheckFirebaseInitializationStatus().Forget(); }

    Task<> CheckFirebaseInitializationStatus() {
        const DependencyStatus status = co_await _firebaseApp->IsReady();
        if (status != DependencyStatus::Available)
            _eventTracker
                ->Track(InitFailedEventName, {{"firebase_dependency_status", EnumName(status)}},
                        ServerEvents::TrackOptions::System)
                .Forget();
    }

    IFirebaseApp* _firebaseApp = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
};

} // namespace

void FirebaseApp::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_core);
    injector.Initializer<&FirebaseApp::Init>(this);
}

void FirebaseApp::Init() {
    // The app has to be created first: UseDefaultApp compares it with the default one and does
    // nothing when there is none.
    CreateApp();
    InitFirebaseApp().Forget();
}

void FirebaseApp::CreateApp() {
    try {
        _firebaseInstance = _core->CreateApp();
    } catch (const std::exception&) {
        // The exception ends here so that Init still reaches InitFirebaseApp; _firebaseInstance
        // stays null.
        Logging::Log::e(kLogTag, "Failed to Create Firebase App");
    }
}

Task<> FirebaseApp::InitFirebaseApp() {
    // This is what waiters get if CheckAndFixDependencies throws.
    DependencyStatus status = DependencyStatus::UnavailableOther;
    try {
        status = co_await _core->CheckAndFixDependencies();
        if (status == DependencyStatus::Available)
            UseDefaultApp();
        else
            Logging::Log::e(kLogTag, "Firebase initialization failed with status: " + EnumName(status));
    } catch (...) {
        Logging::Log::x(std::current_exception());
    }
    // Stands behind the catch so that a failure gets here as well. Without a result, whoever
    // awaits IsReady would wait forever, including events held back in FirebaseAnalytics.
    _initialization.TrySetResult(status);
}

void FirebaseApp::UseDefaultApp() {
    if (!_firebaseInstance)
        return;
    const auto app = _core->DefaultApp();
    if (app != _firebaseInstance)
        Logging::Log::e(kLogTag, "Multiple FirebaseApp instances created during initialization");
    // The default app replaces the created one even when the two differ; the mismatch is just
    // logged.
    _firebaseInstance = app;
}

void FirebaseAppInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.BindDefault<IAppCore>().ToSingle<LocalAppCore>();
    container.Bind<FirebaseApp>().ToSingle();
    container.Bind<IFirebaseApp>().ToLookup<FirebaseApp>();
    container.Bind<FirebaseTracker>().ToSingle();
    // Brings the tracker to life along with the app, as Initialize doesn't resolve it by name.
    container.Listen<IFirebaseApp>().ThenResolve<FirebaseTracker>();
    container.Bind<IInitializable>().ToInstance(this);
}

void FirebaseAppInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<IFirebaseApp>();
}

} // namespace Brindle::FirebaseApp
