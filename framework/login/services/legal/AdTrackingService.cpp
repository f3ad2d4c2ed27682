/*
 * Asks for consent to ad tracking in two stages and tells the backend how it ended. Login data
 * leaves the keys of the explanation's texts in `_explanation`; `Trigger` then runs `Show`, which
 * awaits the delegate's alert, the request of `_consent` and a report, and tells the listeners
 * last. A new trigger, a restart of the game and the destructor all cancel the run through
 * `_cancellation`. The installer binds one service behind its interfaces, and resolves it early.
 */
#include "framework/login/services/legal/AdTrackingService.h"

#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/ILocalization.h"
#include "framework/dependency/Injector.h"
#include "framework/login/services/Clients.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/alerts/AlertInstaller.h"
#include "framework/ui/alerts/AlertViewExtensions.h"

#include "engine/base/Fields.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

#include <nlohmann/json.hpp>

namespace Brindle::Login::AdTracking {
namespace {

using Locale::LocalizedStringData;

// Each entry pairs a localization key with the text to use where that key has no translation.
const LocalizedStringData kDefaultTitle{"ad_tracking.explanation.title", "Allow Personalized Ads"};
const LocalizedStringData kDefaultMessage{"ad_tracking.explanation.body",
                                          "Thank you for playing!\nNext you will get a pop-up where you can click "
                                          "<b>ALLOW</b> to help this game remain <b>free</b>"};
const LocalizedStringData kDefaultConfirmButton{"ad_tracking.explanation.positive", "Continue"};
const LocalizedStringData kDefaultDeclineButton{"ad_tracking.explanation.negative", "Not now"};

} // namespace

void DefaultAdTrackingServiceDelegate::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_alerts, Alert::AlertViewServiceTags::Engine);
    injector.Required(_localization);
}

Task<bool> DefaultAdTrackingServiceDelegate::ShowExplanation(ExplanationData data,
                                                             CancellationToken cancellationToken) {
    // A key from the backend counts as untranslated when the lookup gives nothing or the key
    // itself: "promo.body" coming back as "promo.body" leads to the default entry. An empty key
    // goes there without a lookup.
    const auto text = [this](const std::string& key, const LocalizedStringData& otherwise) {
        const std::string found = key.empty() ? "" : _localization->Get(key);
        return found.empty() || found == key ? _localization->Get(otherwise.Key, otherwise.DefaultText) : found;
    };
    // The backend sends no key for a title, so the empty key picks the default one.
    auto alert = Alert::AlertViewFactoryExtension::Create(*_alerts, text("", kDefaultTitle),
                                                          text(data.Description, kDefaultMessage));
    std::vector<std::string> buttons{text(data.ConfirmButton, kDefaultConfirmButton)};
    if (!data.DeclineButton.empty())
        buttons.push_back(text(data.DeclineButton, kDefaultDeclineButton));
    alert->SetButtons(std::move(buttons));
    // The confirm button was put in first and has index 0; another result, such as 1 for the
    // decline button, means no.
    co_return co_await Alert::AlertViewExtensions::ShowAsync(std::move(alert), cancellationToken) == 0;
}

void AdTrackingService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_requestContext);
    injector.Required(_consent);
    injector.Required(_eventTracker);
    injector.Required(_client);
    injector.Optional(_delegate);
    injector.Initializer<&AdTrackingService::Init>(this);
}

/// The dialogs outlive the scene, and would lie over the next start.
void AdTrackingService::Init() { _appEvents->GameWillRestart().Add(Bind<&AdTrackingService::Cancel>(this)); }

void AdTrackingService::OnNewGenericData(const GenericData& data) {
    // Data without this part leaves the explanation received before as it is.
    if (!data.terms_of_service().data().has_ad_tracking_consent())
        return;
    const auto& texts = data.terms_of_service().data().ad_tracking_consent();
    _explanation = {texts.explanation(), texts.confirm_button(), texts.decline_button()};
}

Task<> AdTrackingService::Trigger() {
    // Puts a fresh source in place before it cancels the old one, so the token taken below belongs
    // to this run alone.
    Cancel();
    try {
        // A status that is already settled skips the questions and the report, but the listeners
        // still hear of it.
        if (_consent->Status() == StatusType::NotDetermined)
            co_await Show(_cancellation.Token());
        _listeners.Tell(&IAdTrackingListener::OnAdTrackingUpdated, _consent->Status());
    } catch (const TaskCancelledException&) {
        // The next trigger has taken over.
    }
}

// Without a description the device asks at once. A player who declines the explanation never sees
// the device's question; the status is reported all the same and, if still `NotDetermined`, lets
// the next trigger ask again.
Task<> AdTrackingService::Show(CancellationToken token) {
    bool goesOn = _explanation.Description.empty();
    if (!goesOn && _delegate) {
        Track("adtracking_consent.explanation_shown");
        goesOn = co_await _delegate->ShowExplanation(_explanation, token);
        // The destructor cancels this token too, so after each wait it is checked before a member
        // is touched.
        token.ThrowIfCancelled();
        Track("adtracking_consent.explanation_dismissed", goesOn);
    }
    if (goesOn) {
        Track("adtracking_consent.real_shown");
        co_await _consent->Request(token);
        token.ThrowIfCancelled();
        Track("adtracking_consent.real_dismissed", _consent->Status() == StatusType::Authorized);
    }
    co_await Report(token);
    // `Report` swallows an `RpcException`, even one that comes from cancelling the call. This
    // check keeps a cancelled run from telling the listeners.
    token.ThrowIfCancelled();
}

Task<> AdTrackingService::Report(CancellationToken token) {
    cindral::TermsOfService::AdTracking::Request request;
    *request.mutable_context() = _requestContext->Create();
    request.set_ad_tracking_status(ToEventString(_consent->Status()));
    try {
        co_await _client->AdTrackingAsync(request, {.Cancellation = token});
    } catch (const GRPC::RpcException& failure) {
        GRPC::RpcExceptionExtensions::Log(failure, "AdTracking");
    }
}

void AdTrackingService::Track(const std::string& eventName, std::optional<bool> result) {
    // The status is read at the time of the event, so "explanation_dismissed" still carries the
    // one from before the device's question. `result` is present only for the two dismissals.
    nlohmann::ordered_json data{{"adtracking_status", ToEventString(_consent->Status())}};
    if (result)
        data["result"] = *result;
    _eventTracker->Track(eventName, data, ServerEvents::TrackOptions::System).Forget();
}

void AdTrackingServiceInstaller::SettingsData::VisitFields(FieldVisitor& fields) { fields.Field("enable", Enable); }

void AdTrackingServiceInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    if (!Settings.Enable)
        return;
    container.Bind<IInitializable>().ToInstance(this);
    // The lookups below lead to this single instance, so the login data reaches the same object
    // that `Trigger` runs on.
    container.Bind<AdTrackingService>().ToSingle();
    container.Bind<IAdTrackingService>().ToLookup<AdTrackingService>();
    container.Bind<ILoginDataListener>().ToLookup<AdTrackingService>();
    container.BindDefault<IAdTrackingServiceDelegate>().ToSingle<DefaultAdTrackingServiceDelegate>();
    container.Listen<AdTrackingService, IAdTrackingListener>().Then(
        [](auto&, AdTrackingService* service, IAdTrackingListener* listener) { service->AddListener(listener); });
}

/// The service must be there when the login's answer arrives.
void AdTrackingServiceInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<AdTrackingService>();
}

} // namespace Brindle::Login::AdTracking
