/*
 * These tests check which popups GlobalErrorHandler shows, with what texts and buttons, and what
 * each button leads to. The fixture is itself the alert factory and the restarter: the views it
 * creates copy their content and callback into its fields, and a test plays the player by calling
 * press with a button's index. Support is bound only where a test wants it, since the handler must
 * also work without. The last tests cover the error signatures and the wiring that lets the
 * command queue and the event tracker raise popups.
 */
#include "tests/framework/backend/sync/FakeCommandQueue.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/login/FakeUserService.h"

#include "framework/backend/events/IEventTrackerErrors.h"
#include "framework/runtime/device/EngineDeviceInfo.h"
#include "framework/runtime/lifecycle/AppEvents.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/startup/errors/GlobalErrorHandler.h"
#include "framework/startup/errors/GlobalErrorHandlerExtensions.h"
#include "framework/startup/errors/ICustomerSupportService.h"
#include "framework/startup/errors/UrlCustomerSupportService.h"
#include "framework/ui/alerts/IAlertView.h"

#include "engine/base/Console.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::GameLoading;
using br::rpc::cindral::User;
using RpcError = br::rpc::cindral::Error;

namespace {

struct Support : Object, ICustomerSupportService {
    void ShowFAQ() override { ++shown; }
    bool CanHelp() const override { return canHelp; }
    int shown = 0;
    bool canHelp = true;
};

class GlobalErrorHandlerTest : public testing::Test, public Alert::IAlertViewFactory, public AppEvents::IRestarter {
protected:
    // A view keeps nothing itself. Each Show overwrites the fixture's fields, so tests see only
    // the latest popup, and can press its buttons without holding the view.
    struct View : Alert::IAlertView {
        explicit View(GlobalErrorHandlerTest& test) : test(test) {}
        void Show(std::function<void(int)> callback) override {
            // The bar marks where the title ends, so a check for "Login Error|" covers the whole
            // title and one without the bar just its beginning.
            test.alert = Title() + "|" + Message();
            test.signature = Signature();
            test.buttons = Buttons();
            test.press = callback;
        }
        void Hide() override {}
        GlobalErrorHandlerTest& test;
    };

    std::unique_ptr<Alert::IAlertView> Create(const std::string&) override { return std::make_unique<View>(*this); }
    void RestartGame() override { ++restarts; }

    // Call this before the first Handler(), as the tests do, so that the support is there when the
    // handler is resolved.
    void BindSupport() { container->Bind<ICustomerSupportService>().ToInstance(&support); }
    GlobalErrorHandler& Handler() { return *container->Resolve<GlobalErrorHandler>(); }
    IGlobalErrorHandler::Finished Count() {
        return [this] { ++finished; };
    }
    IGlobalErrorHandler::Answered Keep() {
        return [this](bool isAccepted) { answer = isAccepted; };
    }

    std::string alert; // title|message
    std::string signature;
    std::vector<std::string> buttons;
    std::function<void(int)> press;
    Support support;
    int restarts = 0;
    int finished = 0;
    // Empty until a button has answered, which keeps "no answer" apart from a refusal.
    std::optional<bool> answer;

    // This must stay above services. Members are initialised in order of declaration, and the
    // lambda below sets this pointer while services is built; placed after it, the nullptr here
    // would wipe the pointer out again.
    Tests::TestServices::Container* container = nullptr;
    const Tests::TestServices services{[this](auto& bindings) {
        container = &bindings;
        bindings.template Bind<Alert::IAlertViewFactory>().ToInstance(static_cast<Alert::IAlertViewFactory*>(this));
        bindings.template Bind<AppEvents::IRestarter>().ToInstance(static_cast<AppEvents::IRestarter*>(this));
        bindings.template Bind<AppEvents::IAppEvents>().template ToSingle<AppEvents::AppEvents>();
        bindings.template Bind<bool>("debug_error_handling").ToInstance(false);
        bindings.template Bind<GlobalErrorHandler>().ToSingle();
    }};
};

using Buttons = std::vector<std::string>;

} // namespace

TEST_F(GlobalErrorHandlerTest, OffersHelpWhereThereIsSomeToGive) {
    struct Case {
        // Plain function pointers are enough because the lambdas in the table capture nothing.
        void (*show)(GlobalErrorHandler&, IGlobalErrorHandler::Finished);
        const char* title;
        bool mayHelp;
    };
    const std::vector<Case> cases{
        {[](auto& handler, auto finished) { handler.ShowConnection(finished); }, "Connection Error|", false},
        {[](auto& handler, auto finished) { handler.ShowInvalidSecurityToken(finished); }, "Invalid Security", true},
        {[](auto& handler, auto finished) { handler.ShowLogin(false, finished); }, "Login Error|", false},
        {[](auto& handler, auto finished) { handler.ShowLogin(true, finished); }, "Login Error|", true},
        {[](auto& handler, auto finished) { handler.ShowLoginRequired(finished); }, "Login Required|", true},
    };
    // Support is bound for all cases, so a missing button is the handler's choice and not a lack
    // of the service. For a login it follows the flag passed to ShowLogin.
    BindSupport();
    for (const Case& test : cases) {
        SCOPED_TRACE(test.title);
        test.show(Handler(), Count());
        EXPECT_TRUE(alert.starts_with(test.title)) << alert;
        // The parentheses keep the comma inside the braces from splitting the macro's arguments.
        EXPECT_EQ(buttons, test.mayHelp ? (Buttons{"Retry", "Support"}) : Buttons{"Retry"});
        // The counters carry over from one case to the next and have to start at zero.
        finished = support.shown = 0;
        // This presses the last button: with "Retry" and "Support" that is 2 - 1 = 1, the support,
        // and with "Retry" alone 1 - 1 = 0. Either way the popup must report its end exactly once.
        press(static_cast<int>(buttons.size()) - 1);
        EXPECT_EQ(finished, 1);
        EXPECT_EQ(support.shown, test.mayHelp ? 1 : 0);
    }
}

// An empty callback is allowed, so pressing a button must not try to call it. The restricted
// popup, which has no retry to offer, falls back to "Ok".
TEST_F(GlobalErrorHandlerTest, EveryPopupHasAWayOutWithoutSupport) {
    Handler().ShowInvalidSecurityToken(nullptr);
    EXPECT_EQ(buttons, Buttons{"Retry"});
    press(0);
    Handler().ShowAccessRestricted();
    EXPECT_EQ(buttons, Buttons{"Ok"});
    press(0);
}

// A bound service that says it cannot help counts the same as none at all.
TEST_F(GlobalErrorHandlerTest, SupportThatCannotHelpIsNotOffered) {
    BindSupport();
    support.canHelp = false;
    Handler().ShowLogin(true, nullptr);
    EXPECT_EQ(buttons, Buttons{"Retry"});
    Handler().ShowAccessRestricted();
    EXPECT_EQ(buttons, Buttons{"Ok"});
}

// With support at hand its button replaces "Ok" instead of joining it.
TEST_F(GlobalErrorHandlerTest, ARestrictedPlayerFindsTheReasons) {
    BindSupport();
    Handler().ShowAccessRestricted();
    EXPECT_EQ(buttons, Buttons{"Support"});
    press(0);
    EXPECT_EQ(support.shown, 1);
}

// The comparison is exact, so opening the page must write this text and nothing else to the
// console.
TEST(UrlCustomerSupportService, OpensItsPage) {
    std::string log;
    const auto listener = Console::Listen([&](std::string_view text, auto, auto) { log += text; });
    UrlCustomerSupportService("https://lexmoor.example/help").ShowFAQ();
    EXPECT_EQ(log, "Opening https://lexmoor.example/help");
}

TEST_F(GlobalErrorHandlerTest, TextsOfTheServerTakeThePlaceOfItsOwn) {
    RpcError::ForceUpgrade upgrade;
    // An upgrade with no fields set brings out the handler's own texts.
    Handler().ShowForceUpgrade(upgrade, Count());
    EXPECT_EQ(alert, "Force Upgrade|A new version of the game has been released.\n"
                     "It is mandatory to upgrade to continue playing.");
    upgrade.set_title("Version 2");
    upgrade.set_message("With cats");
    Handler().ShowForceUpgrade(upgrade, Count());
    EXPECT_EQ(alert, "Version 2|With cats");
    EXPECT_EQ(buttons, Buttons{"Upgrade"});

    RpcError::Maintenance maintenance;
    // Each field is replaced on its own: with only the button set, title and message stay the
    // handler's.
    maintenance.set_button("Fine");
    Handler().ShowMaintenance(maintenance, Count());
    EXPECT_TRUE(alert.starts_with("Maintenance Mode|We are")) << alert;
    EXPECT_EQ(buttons, Buttons{"Fine"});
    press(0);
    EXPECT_EQ(finished, 1);

    Login::SuggestedUpgrade suggestion;
    suggestion.set_message("With dogs");
    Handler().ShowSuggestedUpgrade(suggestion, Keep());
    EXPECT_EQ(alert, "Suggested Upgrade|With dogs");
    EXPECT_EQ(buttons, (Buttons{"Upgrade", "Later"}));
    // The second button passes false to the callback, which still counts as an answer.
    press(1);
    EXPECT_EQ(answer, false);

    // There is a default title for news but no default message, hence nothing after the bar.
    Handler().ShowGenericLoginMessage({}, Keep());
    EXPECT_EQ(alert, "We have some news!|");
    EXPECT_EQ(buttons, Buttons{"Ok"});
    press(0);
    EXPECT_EQ(answer, true);
}

TEST_F(GlobalErrorHandlerTest, ThePlayerChoosesBetweenAccounts) {
    const std::vector decisions{User::Link::KEEP, User::Link::CHANGE, User::Link::CANCEL};
    for (int button = 0; button < 3; ++button) {
        // A fresh optional for each turn, so that a decision left from the previous button cannot
        // satisfy the check.
        std::optional<Login::Decision> decision;
        Handler().ShowLink(7, nullptr, User::Link::LINKED_TO_LINKED, {}, [&](Login::Decision d) { decision = d; });
        EXPECT_EQ(buttons, (Buttons{"Keep", "Change", "Cancel"}));
        press(button);
        EXPECT_EQ(decision, decisions[static_cast<size_t>(button)]);
    }
}

// A signature joins a prefix, the error's code and, for all but the login, the player and the
// device. The user id appears in upper-case hex, 0x1a2b as 1A2B, and the device id is cut to its
// first eight characters, "abcdef1234" to "abcdef12".
TEST_F(GlobalErrorHandlerTest, SignaturesNameTheErrorThePlayerAndTheDevice) {
    Login::FakeUserService user;
    user.userId = 0x1a2b;
    struct Device : Hardware::EngineDeviceInfo {
        std::string Uid() override { return uid; }
        std::string uid = "abcdef1234";
    } device;
    RpcError rpcError;
    rpcError.mutable_login_required_error();
    const ErrorPtr error = Error::FromContext(rpcError);
    using Signatures = GlobalErrorHandlerExtensions;
    // Neither user nor device is bound yet, and the login signature does without them.
    EXPECT_EQ(Signatures::GetLoginErrorSignature(error), "login-16");

    container->Bind<Login::IUserService>().ToInstance(&user);
    container->Bind<Hardware::IDeviceInfo>().ToInstance(&device);
    EXPECT_EQ(Signatures::GetCommandQueueCommandErrorSignature(error, "x"), "cmd-x-16-1A2B:abcdef12");
    EXPECT_EQ(Signatures::GetErrorSignature(std::make_shared<Error>(42)), "42-1A2B:abcdef12");
    // Six characters are too few for the cut to eight, so the device part stays empty and only the
    // colon remains.
    device.uid = "abcdef";
    EXPECT_EQ(Signatures::GetEventTrackerErrorSignature(error), "track-16-1A2B:");
}

TEST_F(GlobalErrorHandlerTest, LostStatesAndSessionsRestartTheGame) {
    Tests::FakeCommandQueue queue;
    struct Tracker : ServerEvents::IEventTrackerErrors {
        Event<const ErrorPtr&>& GeneralError() override { return errors; }
        Event<const ErrorPtr&> errors;
    } tracker;
    // Setup ties the popups to the error events; from here on, raising an event is all it takes.
    GlobalErrorHandlerExtensions::Setup(Handler(), queue);
    GlobalErrorHandlerExtensions::Setup(Handler(), tracker);

    queue.errors.Raise(std::make_shared<Error>(7));
    EXPECT_TRUE(queue.isStopped);
    // No player is bound in this test, so a number takes that place: 7 for Error(7), and 0 further
    // down for the error made from a context.
    EXPECT_EQ(signature, "queue-7-7");
    EXPECT_EQ(buttons, Buttons{"Ok"});
    press(0);
    EXPECT_EQ(restarts, 1);

    // The first error left the queue stopped, so the flag is reset to show that the next one stops
    // it again.
    queue.isStopped = false;
    GlobalErrorHandlerExtensions::HandleSyncError(Handler(), queue, std::make_shared<Error>(8), "buy");
    EXPECT_TRUE(queue.isStopped);
    EXPECT_EQ(signature, "cmd-buy-8-8");

    // Clearing the callback makes a popup detectable: it stays empty only if the timeout shows
    // none. A lost session, by contrast, does bring one.
    press = nullptr;
    RpcError rpcError;
    rpcError.mutable_timeout_error();
    tracker.errors.Raise(Error::FromContext(rpcError));
    EXPECT_FALSE(press);
    rpcError.mutable_session_lost_error();
    tracker.errors.Raise(Error::FromContext(rpcError));
    EXPECT_EQ(signature, "track-6-0");
}
