// What the game and its framework have to tell: errors, notices and questions.

#include "game/errors/GameErrorHandler.h"
#include "game/map/bottom_bar/BottomBar.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/map/MapTest.h"

#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/login/services/legal/AdTrackingService.h"
#include "framework/login/services/legal/UserAgreementService.h"
#include "framework/startup/errors/ICustomerSupportService.h"
#include "framework/ui/alerts/AlertViewExtensions.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Lexmoor {
namespace {

struct SupportDesk : Object, GameLoading::ICustomerSupportService {
    void ShowFAQ() override {}
};

/// A service that outlives the game.
struct WithSupport {
    SupportDesk Support;
};

// WithSupport comes first in the list of bases because C++ builds bases in that order and destroys
// them in reverse. Support is thus still alive while the Gallery part is torn down; with the bases
// swapped it would die first.
class Messages : protected WithSupport, public Gallery<MapTest> {
protected:
    // The service is registered before the map opens, so a lookup made from then on finds it.
    void SetUp() override {
        GiveService<GameLoading::ICustomerSupportService>(Support);
        OpenMapAt(34);
    }

    static GameErrorHandler& Errors() { return Service<GameErrorHandler>(); }
    // After the look it taps the button and waits until the panel has gone, so that the next alert
    // doesn't open over this one. An alert with a single button, such as LookAtAlert makes, is
    // reached by the same path.
    void LookAndAnswer(const std::string& name) {
        Look(name, 0.3);
        Play("tap alert/buttons/1\ngone alert/panel");
    }
    // Goes to the alert factory directly instead of through GameErrorHandler, so the texts are
    // localized here. The callback ignores its argument, since the caller only needs the alert to
    // appear and go away again.
    void LookAtAlert(const std::string& name, LocalizeTextKey title, LocalizeTextKey message, LocalizeTextKey button) {
        const auto alert = Alert::AlertViewFactoryExtension::Create(Service<Alert::IAlertViewFactory>(),
                                                                    title.Localize(), message.Localize());
        alert->SetButtons({button.Localize()});
        alert->Show([](int) {});
        LookAndAnswer(name);
    }
};

TEST_F(Messages, Errors) {
    // Each message is closed before the next is shown, so that every look has one popup. The
    // callbacks are empty because no later step depends on the answer.
    Errors().ShowSync(nullptr);
    LookAndClose("sync");
    Errors().ShowConnection([] {});
    LookAndClose("connection");
    Errors().ShowLogin(false, [] {});
    LookAndClose("login");
    Errors().ShowInvalidSecurityToken([] {});
    LookAndClose("token");
    Errors().TryShowOfflineError();
    LookAndClose("offline");
    Errors().OnLowStorageSpace(1'000'000, 50'000'000);
    // Waits for the popup by name, so the look can't come before it is on the screen.
    Play("wait ConfirmationPopup");
    LookAndClose("storage");
    Errors().ShowSuggestedUpgrade({}, [](bool) {});
    LookAndClose("suggested-upgrade");
}

TEST_F(Messages, Notices) {
    struct Notice {
        const char *Name, *Title, *Description;
    };
    for (const Notice& notice : {
             Notice{"not-deleted", "delete_account.error_title", "delete_account.error_description"},
             Notice{"restored", "restore_purchases_success_title", "restore_purchases_success"},
             Notice{"not-restored", "shop_error_title", "game_errors.restore_purchase_error"},
             Notice{"not-paid", "store.unpaid_title", "store.unpaid_message"},
             Notice{"for-a-time", " achievement_temporal_popup_title", "  achievement_temporal_popup_description"},
         }) {
        ConfirmationPopupController::SpawnNotice(notice.Title, notice.Description);
        LookAndClose(notice.Name);
    }
    // This popup may stay open, as nothing is shown after it.
    BottomBarRewardPopupController::SpawnPopup(
        [](auto& popup) { popup.Init(LXEconomy::RewardType::DefaultCompensationReward, {}); });
    Look("gift");
}

TEST_F(Messages, Alerts) {
    // The signature stays set for the four alerts that follow and is replaced by an empty one
    // before the account conflict.
    Errors().SetSignature("login-12-1A2B3C4D5E6F7081:5f3a09c1");
    Errors().ShowForceUpgrade({}, {});
    LookAndAnswer("forced-upgrade");
    Errors().ShowMaintenance({}, {});
    LookAndAnswer("maintenance");
    Errors().ShowLoginRequired({});
    LookAndAnswer("login-required");
    Errors().ShowAccessRestricted();
    LookAndAnswer("access-restricted");

    Errors().SetSignature({});
    Errors().ShowLink(1, nullptr, {}, {}, [](Login::Decision) {});
    LookAndAnswer("account-conflict");
    Login::GenericMessage news;
    news.set_message(LocalizeTextKey("gdpr_v9_main_text").Localize());
    Errors().ShowGenericLoginMessage(news, {});
    LookAndAnswer("news");
    // Each pass joins the text to itself with a blank line between, so the copies go 1, 2, 4, 8,
    // 16, 32. Five passes leave 32 copies and 31 gaps of two line breaks each.
    for (int doubled = 0; doubled < 5; ++doubled)
        news.set_message(news.message() + "\n\n" + news.message());
    Errors().ShowGenericLoginMessage(news, {});
    LookAndAnswer("endless-news");

    // Nothing reads this variable, but it keeps the returned value to the end of the test. A
    // temporary would be destroyed at the end of the statement, before the look.
    const auto explained = Service<Login::AdTracking::IAdTrackingServiceDelegate>().ShowExplanation(
        {.Description = {}, .ConfirmButton = {}, .DeclineButton = "ad_tracking.explanation.negative"}, {});
    LookAndAnswer("ad-tracking");
    // F2 asks for two decimals, so 12.5 goes into the message as 12.50.
    LookAtAlert("download", LocalizeTextKey("content.download_required_title"),
                LocalizeTextKey("content.download_required_message").AddParamText(Format("{0:F2}", 12.5)),
                LocalizeTextKey("content.continue_button"));
    LookAtAlert("weak-device", LocalizeTextKey("alert_invalid_device_title"),
                LocalizeTextKey("alert_invalid_device_message"), LocalizeTextKey("alert_ok"));
}

TEST_F(Messages, Agreement) {
    // One flag feeds both Skippable and UserAgreementAccepted: the popup can be skipped just when
    // an agreement was accepted before. Accepting at the end and waiting for the popup to go lets
    // the next call start from a clear screen.
    const auto look = [this](const std::string& name, bool asksAge, bool wasAccepted) {
        Service<Login::UserAgreement::IUserAgreementDelegate>().ShowPopup(
            {.Skippable = wasAccepted, .DefaultAge = 18, .UserAgreementAccepted = wasAccepted, .DisplayAge = asksAge},
            {});
        Look(name);
        Play("tap agreement/accept\ngone agreement");
    };
    look("with-age", true, false);
    look("without-age", false, false);
    look("changed", false, true);
}

} // namespace
} // namespace Lexmoor
