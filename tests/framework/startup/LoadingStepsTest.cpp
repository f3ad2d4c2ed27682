/*
 * These tests follow single loading steps through failures, delays, late answers and the player's
 * choices. The fake services are told by name which call fails or hangs, and with waitsForLogin
 * the login stays open until a test calls answerLogin. The fake popups append a word to shown for
 * each popup and keep the callback of the latest, so a test reads the one and presses the other.
 * Several cases often share one fixture, which is why shown and the switches are reset between
 * loads.
 */
#include "tests/framework/startup/LoadingTest.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

using namespace Tests;
using RpcError = br::rpc::cindral::Error;

namespace {

class LoadingStepsTest : public LoadingTest {
protected:
    /// The login fails as the real service lets it: its listeners hear of it first.
    void FailLogin(const RpcError& error) {
        // The listeners and the waiting step get the same record, as one failure reaches the
        // manager in two ways.
        const ErrorPtr record = Error::FromContext(error);
        Manager().OnLoginError(record);
        services.answerLogin(record);
        Frames(20);
    }
};

// The function picks the kind of error by touching its field, so the cases can be written as
// lambdas without captures.
RpcError MakeError(void (*set)(RpcError&)) {
    RpcError error;
    set(error);
    return error;
}

} // namespace

TEST_F(LoadingStepsTest, AFailingServiceNeverLeavesThePlayerWaiting) {
    BindOptionalServices();
    struct Case {
        const char* call;
        // A needed step stops the loading with a popup to try again; the failure of any other is
        // only logged and the loading goes on.
        bool isNeeded;
    };
    for (const Case& test :
         {Case{"crashes", false}, Case{"purchases", false}, Case{"consent", false}, Case{"agreement", true},
          Case{"service", true}, Case{"catalog", true}, Case{"download", true}, Case{"managers", true}}) {
        SCOPED_TRACE(test.call);
        popups.shown.clear();
        services.failing = test.call;
        {
            // The failure is logged in both kinds of case, and the block ends the expectation
            // before the retry.
            const ExpectedLog log(services.failing + " failed");
            Load();
        }
        EXPECT_EQ(popups.shown, test.isNeeded ? "connection " : "");
        EXPECT_EQ(IsLoaded(), !test.isNeeded);
        if (!test.isNeeded)
            continue;
        // The service must work again before the button is pressed, or the retry would fail in the
        // same way.
        services.failing.clear();
        popups.press(0);
        Frames(20);
        EXPECT_TRUE(IsLoaded());
    }
}

TEST_F(LoadingStepsTest, WhatAnAbandonedRunFindsOutIsIgnored) {
    BindOptionalServices();
    for (const char* call : {"purchases", "agreement", "consent", "service", "catalog", "download", "managers"}) {
        SCOPED_TRACE(call);
        services.slow = call;
        // A new completion for each call, so that no result of the previous turn ends this one
        // early.
        services.end = {};
        Load();
        // The test takes over the completion of the first run, which hangs in the slow call. The
        // second run then loads without hindrance, and the late failure must neither show a popup
        // nor undo it.
        const TaskCompletion<> late = std::exchange(services.end, {});
        services.slow.clear();
        Load();
        EXPECT_TRUE(IsLoaded());
        late.TrySetException(std::make_exception_ptr(IoException("too late")));
        Frames(2);
        EXPECT_TRUE(IsLoaded());
        EXPECT_EQ(popups.shown, "");
    }
}

TEST_F(LoadingStepsTest, AGameThatRestartsLoadsNoFurther) {
    services.waitsForLogin = true;
    Load();
    // The restart comes while the login is open. The successful answer afterwards must not set the
    // remaining steps going.
    container.Resolve<AppEvents::IAppEventsInternal>()->TriggerGameWillRestart();
    services.answerLogin(nullptr);
    Frames(20);
    EXPECT_FALSE(IsLoaded());
}

TEST_F(LoadingStepsTest, ButtonsOfAnAbandonedRunDoNothing) {
    services.waitsForLogin = true;
    Load();
    FailLogin(MakeError([](RpcError& error) { error.mutable_timeout_error(); }));
    // The copy is needed because the field holds only the latest popup's callback, while the
    // button of the old one is to be pressed after the second run has ended.
    const auto pressOld = popups.press;
    services.waitsForLogin = false;
    Load();
    EXPECT_TRUE(IsLoaded());
    pressOld(0);
    EXPECT_TRUE(IsLoaded());
}

TEST_F(LoadingStepsTest, EveryLoginErrorHasItsPopup) {
    services.waitsForLogin = true;
    struct Case {
        void (*set)(RpcError&);
        const char* popup;
        const char* signature;
        bool isLogged;
        // Tells whether the first button leads to another login. It does not for a forced upgrade
        // or a restricted player, who would only meet the same error again.
        bool leadsOn;
    };
    for (const Case& test : {
             Case{[](RpcError& e) { e.mutable_force_upgrade_error(); }, "force-upgrade ", "login-15", false, false},
             Case{[](RpcError& e) { e.mutable_maintenance_error(); }, "maintenance ", "login-14", false, true},
             Case{[](RpcError& e) { e.mutable_invalid_security_token_error(); }, "token ", "login-12", true, true},
             Case{[](RpcError& e) { e.mutable_unavailable_error(); }, "connection ", "login-2", false, true},
             Case{[](RpcError& e) { e.mutable_timeout_error(); }, "connection ", "login-5", false, true},
             Case{[](RpcError& e) { e.mutable_login_required_error(); }, "login-required ", "login-16", true, true},
             Case{[](RpcError& e) { e.mutable_access_restricted_error(); }, "restricted ", "login-21", true, false},
             Case{[](RpcError& e) { e.mutable_game_data_error(); }, "login ", "login-17", true, true},
         }) {
        SCOPED_TRACE(test.signature);
        popups.shown.clear();
        Load();
        {
            // The expectation exists only for kinds that are logged, hence the optional.
            std::optional<ExpectedLog> log;
            if (test.isLogged)
                log.emplace("Login Error");
            FailLogin(MakeError(test.set));
        }
        EXPECT_EQ(popups.shown, test.popup);
        EXPECT_EQ(popups.signature, test.signature);
        EXPECT_FALSE(IsLoaded());

        // A new login fills this field again, so after the press a value here proves that another
        // attempt was made.
        services.answerLogin = nullptr;
        popups.press(0);
        Frames(20);
        EXPECT_EQ(services.answerLogin != nullptr, test.leadsOn);
    }
}

// No step is waiting for a login any more, so the popup must come from the report to the manager
// alone.
TEST_F(LoadingStepsTest, ALoginOfTheLoadedGameHasItsPopupToo) {
    Load();
    EXPECT_TRUE(IsLoaded());
    Manager().OnLoginError(Error::FromContext(MakeError([](RpcError& error) { error.mutable_timeout_error(); })));
    EXPECT_EQ(popups.shown, "connection ");
}

TEST_F(LoadingStepsTest, OffersHelpAfterSeveralUnexplainedFailures) {
    services.waitsForLogin = true;
    // Two failures show the plain popup and the third adds the support button.
    Manager().Steps().Login().RetriesToShowSupportButton = 2;
    const RpcError unexplained = MakeError([](RpcError& error) { error.mutable_rpc_error(); });
    const ExpectedLog log("Login Error");
    Load();
    for (int i = 0; i < 3; ++i) {
        FailLogin(unexplained);
        popups.press(0);
        Frames(20);
    }
    EXPECT_EQ(popups.shown, "login login login+support ");

    // A login that works sets the count back, so the next failure is the first again and comes
    // without support.
    services.answerLogin(nullptr); // a login that works
    Load();
    FailLogin(unexplained);
    EXPECT_EQ(popups.shown, "login login login+support login ");
}

TEST_F(LoadingStepsTest, ALoginThatNobodyExplainsCanBeTriedAgain) {
    services.waitsForLogin = true;
    Load();
    // Unlike FailLogin, this does not tell the manager's listeners about the error. The step sees
    // only the failed answer and falls back to the connection popup.
    services.answerLogin(std::make_shared<Error>("cancelled"));
    EXPECT_EQ(popups.shown, "connection ");
    popups.press(0);
    Frames(20);
    // Dropping the callback unused ends the wait as well, and the step treats it as another
    // failure instead of waiting for ever.
    services.answerLogin = nullptr; // the service has given up without an answer
    EXPECT_EQ(popups.shown, "connection connection ");
    services.waitsForLogin = false;
    popups.press(0);
    Frames(20);
    EXPECT_TRUE(IsLoaded());
}

TEST_F(LoadingStepsTest, NewsWaitForThePlayer) {
    struct Case {
        bool isBlocking;
        int button;
        const char* opened;
    };
    Login::GenericData data;
    data.mutable_message()->set_url("https://example.com/news");
    // Button 0 opens the page and button 1 goes on without it. Blocking news do not let the player
    // past: after the page is opened they appear again and the loading stays where it is.
    for (const Case& test : {Case{false, 0, "Opening https://example.com/news"}, Case{false, 1, ""},
                             Case{true, 0, "Opening https://example.com/news"}}) {
        std::string log;
        const auto listener = Console::Listen([&](auto text, auto, auto) { log += text; });
        data.mutable_message()->set_blocking(test.isBlocking);
        // The data arrives during the login, as fresh news from the server would.
        services.onLogin = [&] { Manager().OnNewGenericData(data); };
        Load();
        EXPECT_TRUE(Manager().CurrentOperation()->IsWaitingForUserInteraction());
        // Cleared before the press, so that shown tells whether the popup came back.
        popups.shown.clear();
        popups.press(test.button);
        Frames(20);
        EXPECT_EQ(log, test.opened);
        EXPECT_EQ(IsLoaded(), !test.isBlocking);
        EXPECT_EQ(popups.shown, test.isBlocking ? "news " : "");
    }
    services.onLogin = nullptr; // from the device's own data
    popups.shown.clear();
    Load();
    EXPECT_EQ(popups.shown, "");
    EXPECT_TRUE(IsLoaded());
}

TEST_F(LoadingStepsTest, AnUpgradeIsOpenedWhenThePlayerWantsIt) {
    Login::GenericData data;
    data.mutable_suggested_upgrade()->set_store_url("market://details?id=lexmoor");
    services.onLogin = [&] { Manager().OnNewGenericData(data); };
    // The first button opens the store and the second does not, but the loading ends in both
    // cases, since the upgrade is only suggested.
    for (const int button : {0, 1}) {
        std::string log;
        const auto listener = Console::Listen([&](auto text, auto, auto) { log += text; });
        Load();
        popups.press(button);
        Frames(20);
        EXPECT_EQ(log, button == 0 ? "Opening market://details?id=lexmoor" : "");
        EXPECT_TRUE(IsLoaded());
    }
}

TEST_F(LoadingStepsTest, TheAnswerToTheConsentBelongsToThePlayer) {
    BindOptionalServices();
    // The stored id is handed to the consent service and survives a consent that is given. A
    // refusal empties it, so it is not used for the next loading.
    services.model.ConsentManagementPlatformUserId = "known";
    Load();
    EXPECT_EQ(services.platformUserId, "known");
    EXPECT_EQ(services.model.ConsentManagementPlatformUserId, "known");
    services.isConsentGiven = false;
    Load();
    EXPECT_EQ(services.model.ConsentManagementPlatformUserId, "");
}

TEST_F(LoadingStepsTest, ContentThatCantBeHadIsTriedAgain) {
    using enum ContentAssets::DownloadResult;
    BindOptionalServices();
    // Every result here other than success leads to the same popup, even an update that is already
    // going on.
    for (const auto result : {Failed, Cancelled, Updating}) {
        popups.shown.clear();
        services.downloadResult = result;
        Load();
        EXPECT_EQ(popups.shown, "connection ");
    }
    popups.shown.clear();
    services.hasCatalog = false;
    Load();
    EXPECT_EQ(popups.shown, "connection ");
}

TEST_F(LoadingStepsTest, ADownloadShowsHowFarItIsAndEndsInTime) {
    BindOptionalServices();
    services.slow = "download";
    Load();
    const auto step = Manager().CurrentOperation();
    services.download->OnDownloadProgress(1048576, 5242880);
    // The message is the plain pair of done and total, here 1048576 of 5242880.
    EXPECT_EQ(step->Message(), "1048576/5242880");
    services.download->OnDownloadPaused();
    // A paused download counts as waiting for the player, and resuming it takes that back.
    EXPECT_TRUE(step->IsWaitingForUserInteraction());
    services.download->OnDownloadResumed();
    EXPECT_FALSE(step->IsWaitingForUserInteraction());

    // Eighty seconds without news from the download are still accepted, and ten more are not, so
    // the limit lies between the two. The frames after each jump let the step notice the time.
    clock.PassOutsideFrames(80);
    Frames(2);
    EXPECT_EQ(popups.shown, "");
    clock.PassOutsideFrames(10);
    Frames(2);
    EXPECT_EQ(popups.shown, "connection ");
}
