/*
 * Shows one agreement popup at a time and turns its outcome into a task. `ShowPopup` picks a view
 * through the factory, gives it a shared `PendingPopup` as its delegate, and returns the task that
 * this completes. The installer supplies the templates and the theme to the default factory.
 */
#include "framework/login/services/legal/UserAgreementDelegate.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

namespace Brindle::Login::UserAgreement {
namespace {

constexpr const char* kNoView =
    "User agreement popup templates must be set and have BaseUserAgreementViewController component!";

/// Ends with the view's answer, with its token, or with the view.
class PendingPopup : public IUserAgreementViewControllerDelegate {
public:
    // Does nothing after an answer. Otherwise it ends the wait when the last owner, normally the
    // view, lets go of the popup.
    ~PendingPopup() override { Result.TrySetCanceled(); }
    void OnResult(bool accepted, int age) override { Result.TrySetResult({accepted, age}); }

    TaskCompletion<UserAgreementPopupResult> Result;
    Subscription Cancellation;
};

// Hands the error over in a task, so the caller meets it when awaiting, as with other outcomes.
Task<UserAgreementPopupResult> Failure(const char* message) {
    return Task<UserAgreementPopupResult>::FromException(std::make_exception_ptr(InvalidOperationException(message)));
}

} // namespace

BaseUserAgreementViewController* DefaultUserAgreementViewsFactory::Create(const std::shared_ptr<Template>& view) {
    // The component is looked for on the template itself, so an unfit one leaves no stray copy in
    // the scene.
    if (!view || !view->Root().Get<BaseUserAgreementViewController>())
        return nullptr;
    return view->Instantiate(nullptr, CopyName::Same).Get<BaseUserAgreementViewController>();
}

void UserAgreementDelegate::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_legalConsent);
    injector.Required(_viewsFactory);
}

Task<UserAgreementPopupResult> UserAgreementDelegate::ShowPopup(UserAgreementPopupConfig config,
                                                                CancellationToken cancellationToken) {
    // The last task is kept after its end, so it's the state that counts and not its presence.
    if (_lastPopup && !_lastPopup->IsOver())
        return Failure("popup currently being shown");
    const Ref<BaseUserAgreementViewController> view = CreateView(config);
    if (!view)
        return Failure(kNoView);

    const auto popup = std::make_shared<PendingPopup>();
    _lastPopup = popup->Result.GetTask();
    // All of these are set before `Init` and `Show`, which may already use them or end the popup.
    view->Delegate = popup;
    view->Skippable = config.Skippable;
    view->DefaultAge = config.DefaultAge;
    view->Cancellation = cancellationToken;
    view->Init(_viewsFactory->PopupThemeConfig());
    if (!view->IsDying()) // it may have handed over to a screen
        view->Show();
    // Captures the result and not the popup: the popup owns this subscription, and a callback
    // holding it would keep it alive, so that its destructor could no longer end the wait. The
    // view may be gone by then, hence the tests.
    popup->Cancellation = cancellationToken.Register([view, result = popup->Result] {
        if (view && !view->IsDying())
            view->Remove();
        result.TrySetCanceled();
    });
    return *_lastPopup;
}

// The order decides. A wish for the age wins even over an earlier acceptance; with `DisplayAge`
// false, an earlier acceptance gets the update view; with both false, only a program for children
// gets the view with the age.
BaseUserAgreementViewController* UserAgreementDelegate::CreateView(const UserAgreementPopupConfig& config) const {
    if (config.DisplayAge)
        return _viewsFactory->CreateConfirmationView();
    if (config.UserAgreementAccepted)
        return _viewsFactory->CreateUpdateView();
    return _legalConsent->AppTargetsChildren() ? _viewsFactory->CreateConfirmationView()
                                               : _viewsFactory->CreateConfirmationNoAgeView();
}

void UserAgreementPopupInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<UserAgreementUrls>().ToInstance(_urls);
    container.BindDefault<IUserAgreementDelegate>().ToSingle<UserAgreementDelegate>();
    // The delegate requires a views factory, so with this switched off another installer has to
    // bind one.
    if (!_useDefaultUserAgreementViewsFactory)
        return;
    // A missing template is only logged here. `ShowPopup` fails later, and just when that view is
    // the one chosen.
    if (!_confirmationView || !_confirmationNoAgeView || !_updateView)
        Log::e(kNoView);
    container.BindDefault<IUserAgreementViewsFactory>().ToSingle<DefaultUserAgreementViewsFactory>(
        [this](auto&, DefaultUserAgreementViewsFactory& factory) {
            factory.ConfirmationViewTemplate = _confirmationView;
            factory.ConfirmationNoAgeViewTemplate = _confirmationNoAgeView;
            factory.UpdateViewTemplate = _updateView;
            factory.Theme = _popupThemeConfig;
        });
}

void UserAgreementPopupInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("useDefaultUserAgreementViewsFactory", _useDefaultUserAgreementViewsFactory);
    fields.Field("confirmationView", _confirmationView);
    fields.Field("confirmationNoAgeView", _confirmationNoAgeView);
    fields.Field("updateView", _updateView);
    fields.Field("popupThemeConfig", _popupThemeConfig);
    fields.Field("legalSite", _urls.LegalSite);
    fields.Field("mainSite", _urls.MainSite);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Login::UserAgreement
