/*
 * Carries out what the buttons of the settings do. SettingButtonController::OnStart asks
 * IsOffered: a button that isn't offered is switched off, the others play a sound on each click
 * and go on to OnPressed. From there control passes to a screen, a service or a link. Restoring
 * purchases and deleting the account take time, so they run behind a loading blocker and can end
 * in a notice.
 */
#include "game/settings/SettingButtons.h"

#include "game/contracts/store/Store.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/settings/languages/LanguageChoice.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/PopupBehaviours.h"
#include "game/ui/popups/Popups.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/integrations/IConsentManagementPlatform.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/login/IAccountDeleter.h"
#include "framework/runtime/device/INativeUtils.h"
#include "framework/startup/errors/ICustomerSupportService.h"

#include "engine/audio/Audio.h"
#include "engine/ui/controls/Button.h"
#include "platform/OpenUrl.h"

namespace Lexmoor {
namespace {

constexpr float kRestoringTimeOut = 5;
constexpr float kDeletingTimeOut = 10; // the request gives up before

void ReportRestore(const ErrorPtr& error) {
    // No error object and an empty one both count as success.
    if (ErrorHandling::Error::IsNullOrEmpty(error))
        return ConfirmationPopupController::SpawnNotice("restore_purchases_success_title", "restore_purchases_success");
    // The log gets the full error, the player only a general text.
    Log::e(Format("Couldn't restore the purchases: {0}", error->ToString()));
    ConfirmationPopupController::SpawnNotice("shop_error_title", "game_errors.restore_purchase_error");
}

// Takes the Ref by value, so the coroutine holds its own copy: it may run on after the lambda that
// started it has returned.
Task<> DeleteAccount(Ref<LoadingBlockerController> blocker) {
    try {
        // On success a restart is asked for, so the blocker is not finished here and no notice
        // appears.
        co_await Service<Login::IAccountDeleter>().RemoveUser({}, Login::IAccountDeleter::ActionAfterDeletion::Restart);
    } catch (const GRPC::RpcErrorException&) {
        // The blocker may be gone by the time the request fails; the notice is shown either way.
        if (blocker)
            blocker->Finish();
        ConfirmationPopupController::SpawnNotice("delete_account.error_title", "delete_account.error_description");
    }
}

} // namespace

void SettingButtonController::OnStart() {
    // Returns before the click is bound, so OnPressed can count on IsOffered having been true at
    // the start.
    if (!IsOffered())
        return Object().SetActive(false);
    Get<Button>()->clicked.Add(Bind(this, [this] {
        Audio::Play("btn_close");
        OnPressed();
    }));
}

// --- Languages -------------------------------------------------------------------------------------------------------

void LanguageButtonController::ShowLanguage(const std::string& id) {
    // An id that isn't in the collection leaves the label as it was.
    if (const LanguageModel* language = Service<GameModel>().LanguageModelCollection.GetLanguage(id))
        _label->SetTextKey(language->TidCode);
}

void LanguageButtonController::VisitFields(FieldVisitor& fields) { fields.Required("label", _label); }

void PuzzleLanguageButtonController::OnStart() {
    // The base binds the click; without this call the label would be right but a press would do
    // nothing.
    LanguageButtonController::OnStart();
    _languageChanged = Service<PlayerModel>().OnCampaignLanguageChanged.Subscribe([this] { Refresh(); });
    // The subscription covers later changes, this call the language that is set already.
    Refresh();
}

void PuzzleLanguageButtonController::Refresh() { ShowLanguage(Service<PlayerModel>().CampaignLanguage()); }

void PuzzleLanguageButtonController::OnPressed() { UI::OpenScreen(CampaignLanguageChoiceController::kTemplate); }

void UiLanguageButtonController::OnStart() {
    LanguageButtonController::OnStart();
    // A language that is still being downloaded comes after its popup was closed.
    _languageLoaded = Service<Locale::ILocalizationManager>().LanguageDataLoaded().Subscribe([this] { Refresh(); });
    // Needed for the first label, as the event may not come while the button is shown.
    Refresh();
}

void UiLanguageButtonController::Refresh() { ShowLanguage(Service<Locale::ILocalizationManager>().ActiveLanguage()); }

void UiLanguageButtonController::OnPressed() { UI::Screens().PushAndShow(_popup, false); }

void UiLanguageButtonController::VisitFields(FieldVisitor& fields) {
    // The base brings in the label, which Refresh needs.
    LanguageButtonController::VisitFields(fields);
    fields.Required("popup", _popup);
}

// --- Out of the game -------------------------------------------------------------------------------------------------

void RateButtonController::OnPressed() { Service<Hardware::INativeUtils>().OpenReview(); }

bool HelpshiftButtonController::IsOffered() const {
    // FindService allows for the service being absent. OnPressed can use Service, since the button
    // is hidden without it.
    const auto* support = FindService<GameLoading::ICustomerSupportService>();
    return support && support->CanHelp();
}

void HelpshiftButtonController::OnPressed() { Service<GameLoading::ICustomerSupportService>().ShowFAQ(); }

bool AdConsentButtonController::IsOffered() const {
    const auto* consent = FindService<CMP::IConsentManagementPlatform>();
    // Hidden both when no consent platform is bound and when the bound one is not enabled.
    return consent && consent->Enabled;
}

void AdConsentButtonController::OnPressed() { Service<CMP::IConsentManagementPlatform>().ShowConsentSettings(); }

// An empty address in the configuration hides the button. The press reads the address anew, so it
// follows a value that has changed since.
bool LinkButtonController::IsOffered() const { return !Url(Service<ConfigModel>()).empty(); }

void LinkButtonController::OnPressed() { OpenUrl(Url(Service<ConfigModel>())); }

std::string PrivacyButtonController::Url(const ConfigModel& config) const {
    return config.GetGlobal<std::string>("r5_privacy_policy_url");
}

std::string ToSButtonController::Url(const ConfigModel& config) const {
    return config.GetGlobal<std::string>("r5_term_of_service_url");
}

std::string DoNotSellMyInfoButtonController::Url(const ConfigModel& config) const {
    return config.GetGlobal<std::string>("r5_dont_sell_my_info_url");
}

std::string AdPartnersButtonController::Url(const ConfigModel& config) const {
    return config.GetGlobal<std::string>("brindle_ad_partners_url");
}

// --- The account -----------------------------------------------------------------------------------------------------

bool RestorePurchasesButtonController::IsOffered() const { return Service<ISubscriptions>().IsEnabled(); }

void RestorePurchasesButtonController::OnPressed() {
    LoadingBlockerController::StartLoading(
        [](LoadingBlockerController& created) {
            // The callback holds a Ref, not the plain reference, because the answer may come after
            // the blocker has gone at its time limit. The result is reported even then.
            Service<IPurchaseRestorer>().RestorePurchases([blocker = Ref(&created)](const ErrorPtr& error) {
                if (blocker)
                    blocker->Finish();
                ReportRestore(error);
            });
        },
        kRestoringTimeOut);
}

bool DeleteAccountButtonController::IsOffered() const { return Service<Login::IAccountDeleter>().Enabled(); }

// The press only asks. Blocker and request start in the confirmation callback, so cancelling
// leaves the account untouched.
void DeleteAccountButtonController::OnPressed() {
    ConfirmationPopupController::SpawnPopup([](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription("delete_account.popup_title", "delete_account.popup_description")
            .SetConfirmationCallback(
                [] {
                    LoadingBlockerController::StartLoading(
                        [](LoadingBlockerController& blocker) { DeleteAccount(&blocker).Forget(); }, kDeletingTimeOut);
                },
                "delete_account.popup_confirmation_button_text")
            .SetCancelTid("delete_account.popup_cancel_button_text")
            .SetRedConfirmButton();
    });
}

} // namespace Lexmoor
