/*
 * Turns start-up and connection errors into popups: the public methods pick texts and buttons,
 * copy the current signature and pass it all to Show, which creates the alert and keeps it until a
 * button is pressed. The number of that button, counted from 0, then goes to a callback that
 * translates it into the caller's answer. The dependencies must be injected before a popup is
 * shown, and SetSignature has to come before the call it is meant for. When the game is about to
 * restart, the open alerts are dropped together.
 */
#include "framework/startup/errors/GlobalErrorHandler.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/startup/errors/ICustomerSupportService.h"
#include "framework/ui/alerts/IAlertView.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::GameLoading {
namespace {

using br::rpc::cindral::User;

// The text that came with the error or message wins; the key is localized only when that text is
// empty.
std::string TextOr(const std::string& text, Locale::LocalizeTextKey& key) {
    return text.empty() ? key.Localize() : text;
}

/// Hands on that the popup was answered, whatever the answer was.
std::function<void(int)> AnyButton(IGlobalErrorHandler::Finished finished) {
    return [finished = std::move(finished)](int) {
        if (finished)
            finished();
    };
}

// True only for button 0: with "Upgrade" and "Later", 0 gives true and 1 gives false. An empty
// callback is skipped.
std::function<void(int)> FirstButton(IGlobalErrorHandler::Answered finished) {
    return [finished = std::move(finished)](int button) {
        if (finished)
            finished(button == 0);
    };
}

} // namespace

// Constructor and destructor stand here because the header only forward-declares IAlertView, and
// destroying the list of unique_ptr needs the complete type.
GlobalErrorHandler::GlobalErrorHandler() = default;
GlobalErrorHandler::~GlobalErrorHandler() = default;

void GlobalErrorHandler::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_alertViewFactory);
    injector.Required(_appEvents);
    injector.Required(_restarter);
    injector.Optional(_customerSupportService);
    injector.Required(_isDebug, "debug_error_handling");
    // Init uses _appEvents, so it can only run once that is injected.
    injector.Initializer<&GlobalErrorHandler::Init>(this);
}

void GlobalErrorHandler::Init() { _appEvents->GameWillRestart().Add(Bind<&GlobalErrorHandler::ClosePopups>(this)); }

void GlobalErrorHandler::ClosePopups() { _openAlerts.clear(); }

void GlobalErrorHandler::ShowForceUpgrade(const ForceUpgrade& error, Finished finished) {
    Show({.Title = TextOr(error.title(), ForceUpgradeTitleKey),
          .Message = TextOr(error.message(), ForceUpgradeMessageKey),
          .Buttons = {UpgradeButtonKey.Localize()},
          .Signature = _signature},
         AnyButton(std::move(finished)));
}

void GlobalErrorHandler::ShowSuggestedUpgrade(const Login::SuggestedUpgrade& data, Answered finished) {
    Show({.Title = SuggestedUpgradeTitleKey.Localize(),
          .Message = TextOr(data.message(), SuggestedUpgradeMessageKey),
          .Buttons = {UpgradeButtonKey.Localize(), UpgradeLaterButtonKey.Localize()},
          .Signature = _signature},
         FirstButton(std::move(finished)));
}

// Takes no callback, as any button restarts the game. The error's code is added to the signature,
// 0 for a null error: "queue-3" and code 3 show as "queue-3-3".
void GlobalErrorHandler::ShowSync(const ErrorPtr& error) {
    Show({.Title = SyncTitleKey.Localize(),
          .Message = SyncMessageKey.Localize(),
          .Buttons = {SyncButtonKey.Localize()},
          .Signature = _signature + "-" + std::to_string(error ? error->Code : 0)},
         [this](int) { _restarter->RestartGame(); });
}

void GlobalErrorHandler::ShowMaintenance(const Maintenance& error, Finished finished) {
    Show({.Title = TextOr(error.title(), MaintenanceModeTitleKey),
          .Message = TextOr(error.message(), MaintenanceModeMessageKey),
          .Buttons = {TextOr(error.button(), MaintenanceModeButtonKey)},
          .Signature = _signature},
         AnyButton(std::move(finished)));
}

// The message has no local text to fall back on, so an empty one stays empty. The only button is
// number 0, so pressing it answers true.
void GlobalErrorHandler::ShowGenericLoginMessage(const Login::GenericMessage& message, Answered finished) {
    Show({.Title = TextOr(message.title(), GenericMessageTitleKey),
          .Message = message.message(),
          .Buttons = {TextOr(message.button(), GenericMessageButtonKey)},
          .Signature = _signature},
         FirstButton(std::move(finished)));
}

void GlobalErrorHandler::ShowConnection(Finished finished) {
    ShowRetry(ConnectionErrorTitleKey, ConnectionErrorMessageKey, false, std::move(finished));
}

// The service is an optional dependency, so null counts as no support.
bool GlobalErrorHandler::IsCustomerSupportAvailable() const {
    return _customerSupportService && _customerSupportService->CanHelp();
}

void GlobalErrorHandler::ShowInvalidSecurityToken(Finished finished) {
    ShowRetry(InvalidSecurityTokenTitleKey, InvalidSecurityTokenMessageKey, true, std::move(finished));
}

void GlobalErrorHandler::ShowLogin(bool showSupportButton, Finished finished) {
    ShowRetry(ResponseErrorTitleKey, ResponseErrorMessageKey, showSupportButton, std::move(finished));
}

void GlobalErrorHandler::ShowLoginRequired(Finished finished) {
    ShowRetry(LoginRequiredTitleKey, LoginRequiredMessageKey, true, std::move(finished));
}

void GlobalErrorHandler::ShowAccessRestricted() {
    // Without support the popup still needs a button to close it, so it borrows the one of the
    // sync popup.
    TextKey& button = IsCustomerSupportAvailable() ? SupportButtonKey : SyncButtonKey;
    Show({.Title = LoginAccessRestrictedTitleKey.Localize(),
          .Message = LoginAccessRestrictedMessageKey.Localize(),
          .Buttons = {button.Localize()},
          .Signature = _signature},
         [this](int) {
             // Asked again at the press, since the answer may have changed while the popup was
             // open. Without support the press only closes the popup.
             if (IsCustomerSupportAvailable())
                 _customerSupportService->ShowFAQ();
         });
}

void GlobalErrorHandler::ShowLink(std::uint64_t, Login::ILink*, Login::LinkType, const Login::LinkInfo&,
                                  std::function<void(Login::Decision)> callback) {
    Show({.Title = ConfirmLinkTitleKey.Localize(),
          .Message = ConfirmLinkMessageKey.Localize(),
          .Buttons = {ConfirmLinkButtonKeepKey.Localize(), ConfirmLinkButtonChangeKey.Localize(),
                      ConfirmLinkButtonCancelKey.Localize()},
          .Signature = _signature},
         [callback = std::move(callback)](int button) {
             // Follows the order of Buttons above: 0 keeps, 1 changes, and 2 or any other number
             // cancels. The callback must be set, as it is called without a check.
             callback(button == 0 ? User::Link::KEEP : button == 1 ? User::Link::CHANGE : User::Link::CANCEL);
         });
}

void GlobalErrorHandler::ShowRetry(TextKey& title, TextKey& message, bool showSupportButton, Finished finished) {
    std::vector<std::string> buttons{RetryButtonKey.Localize()};
    // The press handler below relies on this condition: button 1 exists only if the service was
    // there, so it uses the pointer directly.
    if (showSupportButton && IsCustomerSupportAvailable())
        buttons.push_back(SupportButtonKey.Localize());
    Show({.Title = title.Localize(),
          .Message = message.Localize(),
          .Buttons = std::move(buttons),
          .Signature = _signature},
         [this, finished = std::move(finished)](int button) {
             if (finished)
                 finished();
             if (button == 1)
                 _customerSupportService->ShowFAQ();
         });
}

void GlobalErrorHandler::Show(Popup popup, std::function<void(int)> answered) {
    const auto& alert = _openAlerts.emplace_back(_alertViewFactory->Create({}));
    alert->SetTitle(std::move(popup.Title));
    alert->SetMessage(std::move(popup.Message));
    alert->SetSignature(std::move(popup.Signature));
    alert->SetButtons(std::move(popup.Buttons));
    // The alert is found again by its address, since its place in the list shifts when older ones
    // close.
    alert->Show([this, view = alert.get(), answered = std::move(answered)](int button) {
        std::erase_if(_openAlerts, [view](const auto& open) { return open.get() == view; });
        answered(button);
    });
}

} // namespace Brindle::GameLoading
