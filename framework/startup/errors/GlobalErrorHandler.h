/*
 * Declares the error handler with its texts, its popup description and the state that lasts from
 * one error to the next. The public methods fill a Popup and hand it to the protected Show, which
 * derived classes can also call with content of their own. The signature set last is shared by the
 * popups that follow, while the alert list owns those still open. The other services arrive
 * through InjectMembers as plain pointers that this class does not own.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/startup/errors/IGlobalErrorHandler.h"

#include "engine/base/Object.h"

#include <memory>
#include <vector>

namespace Brindle::Alert {
// Only forward-declared, which keeps the alert headers out of here; in return the destructor must
// be defined where IAlertView is complete.
class IAlertView;
class IAlertViewFactory;
} // namespace Brindle::Alert

namespace Brindle::AppEvents {
class IAppEvents;
class IRestarter;
} // namespace Brindle::AppEvents

namespace Brindle::GameLoading {

class ICustomerSupportService;

/// Shows every error as an alert. A game that wants popups of its own derives from this class.
class GlobalErrorHandler : public Object, public IGlobalErrorHandler, public Dependency::IInjectable {
public:
    GlobalErrorHandler();
    ~GlobalErrorHandler() override;

    void InjectMembers(Dependency::Injector& injector) override;

    const std::string& Signature() const { return _signature; }
    // Depends on the service's CanHelp and may change while the game runs, so ask at the moment of
    // use.
    bool IsCustomerSupportAvailable() const;

    // IGlobalErrorHandler
    void SetSignature(std::string signature) override { _signature = std::move(signature); }
    bool Debug() const override { return _isDebug; }
    void SetDebug(bool isDebug) override { _isDebug = isDebug; }
    void ShowForceUpgrade(const ForceUpgrade& error, Finished finished) override;
    void ShowSuggestedUpgrade(const Login::SuggestedUpgrade& data, Answered finished) override;
    void ShowSync(const ErrorPtr& error) override;
    void ShowMaintenance(const Maintenance& error, Finished finished) override;
    // Final, so a derived class can't replace this popup as it can the others.
    void ShowGenericLoginMessage(const Login::GenericMessage& message, Answered finished) final;
    void ShowConnection(Finished finished) override;
    void ShowInvalidSecurityToken(Finished finished) override;
    // Even with showSupportButton set, the button is left out when no support is available.
    void ShowLogin(bool showSupportButton, Finished finished) override;
    // This class uses only the callback; the account details are there for overrides that show
    // them.
    void ShowLink(std::uint64_t userId, Login::ILink* link, Login::LinkType type, const Login::LinkInfo& data,
                  std::function<void(Login::Decision)> callback) override;
    void ShowLoginRequired(Finished finished) override;
    void ShowAccessRestricted() override;

protected:
    using TextKey = Locale::LocalizeTextKey;

    // Shared by the popups for connection, security token, login and required login, so a change
    // shows in all four.
    TextKey RetryButtonKey{"game_errors.retry_button", "Retry"};
    TextKey SupportButtonKey{"game_errors.support_button", "Support"};
    TextKey UpgradeButtonKey{"game_errors.upgrade_button", "Upgrade"};
    // Stands in when the error brings no title of its own; the same goes for the message below.
    TextKey ForceUpgradeTitleKey{"game_errors.force_upgrade_title", "Force Upgrade"};
    TextKey ForceUpgradeMessageKey{"game_errors.force_upgrade_message",
                                   "A new version of the game has been released.\n"
                                   "It is mandatory to upgrade to continue playing."};
    TextKey SuggestedUpgradeTitleKey{"game_errors.suggested_upgrade_title", "Suggested Upgrade"};
    TextKey SuggestedUpgradeMessageKey{"game_errors.suggested_upgrade_message",
                                       "A new version of the game has been released.\nIt is recommended to upgrade."};
    TextKey UpgradeLaterButtonKey{"game_errors.upgrade_later_button", "Later"};
    TextKey SyncTitleKey{"game_errors.sync_title", "Synchronization Error"};
    TextKey SyncMessageKey{
        "game_errors.sync_message",
        "There was a problem synchronizing the game state with the server. The game will be restarted."};
    // Also the button of the access-restricted popup while no support is available.
    TextKey SyncButtonKey{"game_errors.sync_button", "Ok"};
    // The three maintenance texts are replaced one by one: an error with only a title still gets
    // its message and button from here.
    TextKey MaintenanceModeTitleKey{"game_errors.maintenance_mode_title", "Maintenance Mode"};
    TextKey MaintenanceModeMessageKey{"game_errors.maintenance_mode_message",
                                      "We are performing scheduled maintenance.\nWe should be back online shortly."};
    TextKey MaintenanceModeButtonKey{"game_errors.maintenance_mode_button", "Ok"};
    // There is no key for the message itself, since the body comes from the login message alone.
    TextKey GenericMessageTitleKey{"gameloading.generic_message_title", "We have some news!"};
    TextKey GenericMessageButtonKey{"gameloading.generic_message_button", "Ok"};
    TextKey ConnectionErrorTitleKey{"game_errors.connection_error_title", "Connection Error"};
    TextKey ConnectionErrorMessageKey{"game_errors.connection_error_message",
                                      "Could not reach the server. Please check your connection and try again."};
    TextKey ResponseErrorTitleKey{"gameloading.response_error_title", "Login Error"};
    TextKey ResponseErrorMessageKey{"gameloading.response_error_message",
                                    "There was an unknown error logging in. Please try again later."};
    TextKey ConfirmLinkTitleKey{"game_errors.confirm_link_title", "Confirm Link accounts"};
    TextKey ConfirmLinkMessageKey{"game_errors.confirm_link_message", "Choose which account should be linked"};
    // Declared first but shown last, as button 2; the answer depends on the button order in
    // ShowLink, not on the order here.
    TextKey ConfirmLinkButtonCancelKey{"game_errors.confirm_link_button_cancel", "Cancel"};
    TextKey ConfirmLinkButtonKeepKey{"game_errors.confirm_link_button_keep", "Keep"};
    TextKey ConfirmLinkButtonChangeKey{"game_errors.confirm_link_button_change", "Change"};
    TextKey InvalidSecurityTokenTitleKey{"gameloading.invalid_security_token_title", "Invalid Security token"};
    TextKey InvalidSecurityTokenMessageKey{"gameloading.invalid_security_token_message",
                                           "The game state has been corrupted and cannot be recovered automatically.\n"
                                           "Please contact our support team or restart the game."};
    TextKey LoginRequiredTitleKey{"game_errors.login_required_title", "Login Required"};
    TextKey LoginRequiredMessageKey{"game_errors.login_required_message",
                                    "The game needs to connect to our servers before continue playing. "
                                    "Please check your connection and try again."};
    TextKey LoginAccessRestrictedTitleKey{"game_errors.login_access_restricted_title", "Access Restricted"};
    TextKey LoginAccessRestrictedMessageKey{
        "game_errors.login_access_restricted_message",
        "Your access to the game has been restricted due to violations of our fair play policy. "
        "Please visit our FAQ for more details."};

    struct Popup {
        std::string Title;
        std::string Message;
        // A button's place here is the number that the answer gets: with "Retry" and "Support",
        // Support is 1.
        std::vector<std::string> Buttons;
        // A copy taken when the popup is built, so a later SetSignature leaves an open popup
        // unchanged.
        std::string Signature;
    };

    /// `answered` hears the place of the pressed button.
    void Show(Popup popup, std::function<void(int button)> answered);

private:
    void Init();
    /// One button that ends the popup, and one that leads to the support when there is any.
    void ShowRetry(TextKey& title, TextKey& message, bool showSupportButton, Finished finished);
    /// A fresh start leaves the old errors behind.
    void ClosePopups();

    Alert::IAlertViewFactory* _alertViewFactory = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    AppEvents::IRestarter* _restarter = nullptr;
    // Null when no support service is bound; check IsCustomerSupportAvailable before using it.
    ICustomerSupportService* _customerSupportService = nullptr;
    std::string _signature;
    bool _isDebug = false;
    // Owns the open alerts: removing an entry destroys its view. The unique_ptr keeps a view's
    // address the same when the vector grows, which Show needs to find it again.
    std::vector<std::unique_ptr<Alert::IAlertView>> _openAlerts;
};

} // namespace Brindle::GameLoading
