#include "framework/startup/LoadingInstaller.h"

#include "framework/backend/events/IEventTrackerErrors.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/core/logging/Log.h"
#include "framework/integrations/ICrashReporter.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/login/EmptyLinkingService.h"
#include "framework/login/EmptyLoginService.h"
#include "framework/startup/LoadingManager.h"
#include "framework/startup/LoadingTimeHandler.h"
#include "framework/startup/errors/GlobalErrorHandler.h"
#include "framework/startup/errors/GlobalErrorHandlerExtensions.h"
#include "framework/startup/steps/IGameLoadingService.h"

#include "engine/base/Application.h"
#include "engine/base/Fields.h"

namespace Brindle::GameLoading {
namespace {

/// What the steps can't do without, for games that have no backend.
void BindEmptyServices(Dependency::IBindingContainer& container) {
    // These are bound as defaults, and so is the error handler in InstallBindings, unlike the
    // plain bindings of the manager.
    container.BindDefault<Crash::ICrashReporter>().ToSingle<Crash::EmptyCrashReporter>();
    container.BindDefault<Login::ILoginService>().ToSingle<Login::EmptyLoginService>();
    container.BindDefault<Login::ILinkingService>().ToSingle<Login::EmptyLinkingService>();
}

template <class T>
void WatchErrorsOf(Dependency::IBindingContainer& container) {
    // Pairs the error handler with a source of type T and lets Setup connect the two, so neither
    // has to know the other.
    container.Listen<IGlobalErrorHandler, T>().Then(
        [](auto&, IGlobalErrorHandler* handler, T* source) { GlobalErrorHandlerExtensions::Setup(*handler, *source); });
}

} // namespace

void LoadingInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Binds the installer itself, so that Initialize is called through the interface once there is
    // a container to resolve from.
    container.Bind<IInitializable>().ToInstance(this);
    // A bare bool says nothing about its purpose, so the tag tells it apart from other bools. The
    // value is read once, at installation.
    container.Bind<bool>(DebugHandlingTag).ToInstance(Application::Current().isDevelopment);
    container.BindDefault<IGlobalErrorHandler>().ToSingle<GlobalErrorHandler>();
    BindEmptyServices(container);

    // Runs on the new manager and copies the settings into it; later changes of _settings don't
    // reach a manager that already exists.
    container.Bind<LoadingManager>().ToSingle([this](auto&, LoadingManager& manager) {
        manager.OperationFinishDelay = _settings.OperationFinishDelay;
        manager.Steps().Login().RetriesToShowSupportButton = _settings.RetriesToShowSupportButton;
        manager.Steps().SyncActiveLanguageIfMissing = _settings.SyncActiveLanguageIfMissing;
    });
    // The interfaces are looked up through LoadingManager instead of being bound to a class of
    // their own, so that login, linking and disposal work on the same manager that runs the steps.
    container.Bind<ILoadingManager>().ToLookup<LoadingManager>();
    container.Bind<Login::ILoginErrorListener>().ToLookup<LoadingManager>();
    container.Bind<Login::ILoginDataListener>().ToLookup<LoadingManager>();
    container.BindDefault<Login::ILinkingHandler>().ToLookup<LoadingManager>();
    container.Bind<Dependency::IDisposable>().ToLookup<LoadingManager>();
    // Game services needn't know the manager. AddService ignores a service it already has, and a
    // new one gets its step at the next start of the loading.
    container.Listen<LoadingManager, IGameLoadingService>().Then(
        [](auto&, LoadingManager* manager, IGameLoadingService* service) { manager->AddService(service); });

    container.Bind<ILoadingTimeHandler>().ToSingle<LoadingTimeHandler>();
    // Made by a method because the constructor takes the funnel settings, which it copies.
    container.Bind<LoadingManagerFunnelTracker>().ToMethod(
        [this] { return std::make_unique<LoadingManagerFunnelTracker>(_settings.FunnelSettings); });
    container.Bind<Dependency::IDisposable>().ToLookup<LoadingManagerFunnelTracker>();

    WatchErrorsOf<ServerEvents::IEventTrackerErrors>(container);
    WatchErrorsOf<ServerSync::ICommandQueue>(container);
}

void LoadingInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // A missing localization is logged and nothing more: the game still starts.
    if (!container.Resolve<Locale::ILocalizationManager>())
        Log::e("LoadingInstaller", "No LocaleInstaller is listed, so all texts show their keys");
    // The result is dropped on purpose: resolving creates the handler, whose Init hooks it to the
    // scheduler and the app events. Without this line the launch would not be timed unless
    // somebody else asked for it in time.
    container.Resolve<ILoadingTimeHandler>();
    // The tracker is resolved for its effect as well, so with funnels disabled this line creates
    // none and its listeners are not added.
    if (_settings.FunnelsEnabled)
        container.Resolve<LoadingManagerFunnelTracker>();
}

void LoadingInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("retriesToShowSupportButton", _settings.RetriesToShowSupportButton);
    fields.Field("operationFinishDelay", _settings.OperationFinishDelay);
    fields.Field("syncActiveLanguageIfMissing", _settings.SyncActiveLanguageIfMissing);
    fields.Field("funnelsEnabled", _settings.FunnelsEnabled);
    fields.Field("funnel", _settings.FunnelSettings);
    Installer::VisitFields(fields);
}

} // namespace Brindle::GameLoading
