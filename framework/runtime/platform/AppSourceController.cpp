/*
 * Carries app sources to the event service, each platform in its own way. On Android the
 * controller pulls: UpdateSource asks the Java handler for a JSON list and raises one event per
 * entry. On iOS single JSON texts are pushed in and go through TryJson to NotifyAppSource. Text
 * that can't be read ends without an event.
 */
#include "framework/runtime/platform/AppSourceController.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/AndroidContext.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Exception.h"
#include "engine/base/MainThread.h"

namespace Brindle::AppEvents {

void AndroidAppSourceController::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_events);
    injector.Initializer<&AndroidAppSourceController::Init>(this);
}

void AndroidAppSourceController::Init() {
    _appEventHandler =
        Platform::AndroidContext::GetKeystoneComponent("es.brindle.keystone.appevents.KeystoneAppSourceHandler");
    _events->WasOnBackground().Add(Bind<&AndroidAppSourceController::UpdateSource>(this));
    // The first request waits in the main thread's queue. The controller may be gone by the time
    // it runs, so the task holds a Ref and checks it.
    MainThread::Post([self = Ref(this)] {
        if (self)
            self->UpdateSource();
    });
}

void AndroidAppSourceController::UpdateSource() {
    if (!_appEventHandler)
        return;
    const auto sources = AppSource::TryJsonList(_appEventHandler->Call<std::string>("collectAppSources"));
    if (!sources)
        return;
    // The phone gives each source out once, so none may be lost to the error of a handler.
    ErrorCollector errors;
    for (const AppSource& source : *sources)
        errors.Try([&] { _events->TriggerAppSource(source); });
    errors.RaiseAll();
}

void EngineAppSourceController::InjectMembers(Dependency::Injector& injector) { injector.Required(_events); }

void EngineAppSourceController::NotifyAppSource(const AppSource& source) { _events->TriggerAppSource(source); }

void IosAppSourceController::OnAppSource(const std::string& json) {
    if (const auto source = AppSource::TryJson(json))
        NotifyAppSource(*source);
}

} // namespace Brindle::AppEvents
